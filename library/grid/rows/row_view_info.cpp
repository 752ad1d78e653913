#include "library/grid/rows/row_view_info.h"

#include "library/base/geometry.h"
#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/rows.h"
#include "library/grid/layout/indicator_view_info.h"
#include "library/grid/layout/row_footers_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_view.h"

namespace kwv {

TqvCustomGridRowViewInfo::TqvCustomGridRowViewInfo(TqvCustomGridRecordsViewInfo& records, TqvCustomGridRow& row)
    : TqvCustomGridRecordViewInfo(records, row) {}

TqvCustomGridRowViewInfo::~TqvCustomGridRowViewInfo() = default;

void TqvCustomGridRowViewInfo::Initialize() {
    TqvCustomGridRecordViewInfo::Initialize();
    for (int level = 0; HasFooters() && !footers_ && level <= GridRecord().Level(); ++level)
        if (HasFooter(level))
            footers_ = CreateFootersViewInfo();
}

void TqvCustomGridRowViewInfo::BeforeDestruction() {
    if (footers_)
        footers_->Leave();
    TqvCustomGridRecordViewInfo::BeforeDestruction();
}

LatePtr<TqvGridRowFootersViewInfo> TqvCustomGridRowViewInfo::CreateFootersViewInfo() {
    return MakeLate<TqvGridRowFootersViewInfo>(*this);
}

TqvGridRowsViewInfo& TqvCustomGridRowViewInfo::RecordsViewInfo() const {
    return static_cast<TqvGridRowsViewInfo&>(TqvCustomGridRecordViewInfo::RecordsViewInfo());
}

TqvCustomGridRow& TqvCustomGridRowViewInfo::GridRecord() const {
    return static_cast<TqvCustomGridRow&>(TqvCustomGridRecordViewInfo::GridRecord());
}

TqvGridTableViewInfo& TqvCustomGridRowViewInfo::GridViewInfo() const {
    return static_cast<TqvGridTableViewInfo&>(TqvCustomGridViewCellViewInfo::GridViewInfo());
}

TqvGridTableView& TqvCustomGridRowViewInfo::GridView() const { return GridViewInfo().GridView(); }
bool TqvCustomGridRowViewInfo::GetAutoHeight() const { return RecordsViewInfo().GetAutoCellHeight(); }

bool TqvCustomGridRowViewInfo::IsTransparent(const TqvGridTableCellViewInfo& cell) const {
    return TqvCustomGridRecordViewInfo::IsTransparent(cell) && !cell.Selected();
}

// --- layout

void TqvCustomGridRowViewInfo::Calculate(int left, int top, int width, int height) {
    TqvCustomGridRecordViewInfo::Calculate(left, top, width, height);
    if (footers_)
        footers_->Calculate(Bounds().Left, Bounds().Bottom - GetNonBaseHeight());
}

void TqvCustomGridRowViewInfo::Offset(int dx, int dy) {
    TqvCustomGridRecordViewInfo::Offset(dx, dy);
    if (footers_)
        footers_->Offset(dx, dy);
}

int TqvCustomGridRowViewInfo::CalculateWidth() { return RecordsViewInfo().GetDataWidth(); }
int TqvCustomGridRowViewInfo::GetLevelCount() const { return GridViewInfo().GetVisibleLevel(GridRecord().Level()); }
int TqvCustomGridRowViewInfo::GetIndentWidth() const { return GetLevelCount() * GridViewInfo().LevelIndent(); }

int TqvCustomGridRowViewInfo::GetContentWidth() const {
    return std::max(RecordsViewInfo().GetDataWidth() - GetIndentWidth(), 0);
}

int TqvCustomGridRowViewInfo::GetNonBaseHeight() const {
    return GetSeparatorWidth() + (footers_ ? footers_->Height() : 0) +
           (HasLastHorzGridLine() ? GridViewInfo().GetGridLineWidth() : 0);
}

int TqvCustomGridRowViewInfo::GetHorzLineWidth() const {
    return GridViewInfo().HasHorzGridLines() ? GridViewInfo().GetGridLineWidth() : 0;
}

TRect TqvCustomGridRowViewInfo::CalculateContentBounds() const {
    return {GetContentLeft(), Bounds().Top, Bounds().Right, Bounds().Top + GetContentHeight()};
}

TRect TqvCustomGridRowViewInfo::CalculateExpandButtonBounds(const TRect& area) const {
    if (Bounds().IsEmpty())
        return {};
    const int size = LookAndFeelPainter().ExpanderExtent();
    // Measured from the top of the area, so that the rounding is the same wherever the row stands.
    return RectFromBounds(area.Left + GridViewInfo().ExpandButtonIndent(), area.Top + (area.Height() - size) / 2, size,
                          size);
}

TRect TqvCustomGridRowViewInfo::GetFocusRectBounds() const {
    TRect bounds = GetContentBounds();
    bounds.Left = GetCellsAreaLeft();
    if (GridView().OptionsView().GridLines() != TqvGridLines::None)
        bounds.Right -= GridViewInfo().GetGridLineWidth();
    bounds.Bottom -= GetHorzLineWidth();
    return bounds;
}

TRect TqvCustomGridRowViewInfo::GetBoundsForItem(const TqvCustomGridTableItem* item) const {
    TRect bounds = TqvCustomGridRecordViewInfo::GetBoundsForItem(item);
    const TRect indicator = item ? TRect() : GridViewInfo().IndicatorViewInfo().GetRowItemBounds(*this);
    if (!indicator.IsEmpty()) {
        bounds.Left = std::min(bounds.Left, indicator.Left);
        bounds.Right = std::max(bounds.Right, indicator.Right);
    }
    return bounds;
}

// --- below the content

// Where footers always show, level 0 is that of a group's own row.
bool TqvCustomGridRowViewInfo::HasFooter(int level) const {
    const TqvGridGroupFootersMode mode = GridView().OptionsView().GroupFooters();
    if (mode == TqvGridGroupFootersMode::Invisible)
        return false;
    const int depth = mode == TqvGridGroupFootersMode::AlwaysVisible ? level - 1 : level;
    const int group_level = GridRecord().Level() - depth - 1;
    return depth >= 0 && group_level >= 0 && group_level < GridView().GroupedColumnCount() &&
           GridRecord().IsLastAtLevel(depth) && GridView().GroupedColumn(group_level).CanShowGroupFooters();
}

int TqvCustomGridRowViewInfo::GetSeparatorWidth() const {
    return HasSeparator() ? RecordsViewInfo().GetRowSeparatorWidth() : 0;
}

TColor TqvCustomGridRowViewInfo::GetSeparatorColor() const { return GridView().OptionsView().GetRowSeparatorColor(); }

// It also runs below the indents of the groups that end with the row.
TRect TqvCustomGridRowViewInfo::GetSeparatorBounds() const {
    const int open_levels = GridViewInfo().GetVisibleLevel(GridRecord().Level() - GridRecord().GetLastLevelCount());
    const TRect& row = Bounds();
    return {row.Left + open_levels * GridViewInfo().LevelIndent(), row.Bottom - GetSeparatorWidth(), row.Right,
            row.Bottom};
}

bool TqvCustomGridRowViewInfo::HasLastHorzGridLine() const {
    return RecordsViewInfo().HasLastHorzGridLine(GetSeparatorWidth()) && GridRecord().IsLast();
}

TRect TqvCustomGridRowViewInfo::GetLastHorzGridLineBounds() const {
    TRect line = Bounds();
    line.Top = line.Bottom - GridViewInfo().GetGridLineWidth();
    return line;
}

// --- indents

TRect TqvCustomGridRowViewInfo::GetLevelIndentBounds(int level) const {
    const int width = GridViewInfo().LevelIndent();
    TRect bounds = RectFromBounds(Bounds().Left + level * width, Bounds().Top, width, Bounds().Height());
    if (footers_)
        bounds.Bottom = footers_->GetFooterTop(GridRecord().Level() - level).value_or(bounds.Bottom);
    return bounds;
}

// The indent without the line at its right, and where its group ends, without what closes that.
TRect TqvCustomGridRowViewInfo::GetIndentInside(int level, const TRect& bounds) const {
    TRect inside = bounds;
    inside.Right -= GetHorzLineWidth();
    const int depth = GridRecord().Level() - level - 1;
    if (depth >= 0 && GridRecord().IsLastAtLevel(depth)) {
        const bool ends_at_footer = bounds.Bottom < Bounds().Bottom;
        inside.Bottom -= GetHorzLineWidth() + (ends_at_footer ? 0 : GetSeparatorWidth());
    }
    return inside;
}

void TqvCustomGridRowViewInfo::FillAsIndent(TCanvas& canvas, int level, const TRect& rect) const {
    if (const TBitmap* const bitmap = RecordsViewInfo().GetGroupBackgroundBitmap())
        return FillRectWithBitmap(canvas, rect, bitmap);
    const TColor color = GridView().Styles().GetGroupParams(nullptr, level).Color;
    StopIfOutdated();
    canvas.FillRect(rect, color);
}

// --- painting

void TqvCustomGridRowViewInfo::DoPaint(TCanvas& canvas) {
    DrawIndentParts(canvas);
    DrawFooters(canvas);
    if (HasLastHorzGridLine())
        DrawLastHorzGridLine(canvas);
    if (GetSeparatorWidth() > 0)
        DrawSeparator(canvas);
    TqvCustomGridRecordViewInfo::DoPaint(canvas);
}

void TqvCustomGridRowViewInfo::DrawFooters(TCanvas& canvas) {
    if (footers_)
        footers_->Paint(canvas);
}

void TqvCustomGridRowViewInfo::DrawIndentParts(TCanvas& canvas) {
    for (int level = 0, count = GetLevelCount(); level < count; ++level)
        DrawIndentPart(canvas, level, GetLevelIndentBounds(level));
}

void TqvCustomGridRowViewInfo::DrawIndentPart(TCanvas& canvas, int level, const TRect& bounds) {
    const TRect inside = GetIndentInside(level, bounds);
    const TColor line_color = GridViewInfo().GetGridLineColor();
    const int line_bottom = std::min(inside.Bottom + GridViewInfo().GetGridLineWidth(), bounds.Bottom);
    FillAsIndent(canvas, level, inside);
    canvas.FillRect({inside.Right, bounds.Top, bounds.Right, inside.Bottom}, line_color);
    canvas.FillRect({bounds.Left, inside.Bottom, bounds.Right, line_bottom}, line_color);
}

void TqvCustomGridRowViewInfo::DrawLastHorzGridLine(TCanvas& canvas) {
    canvas.FillRect(GetLastHorzGridLineBounds(), GridViewInfo().GetGridLineColor());
}

void TqvCustomGridRowViewInfo::DrawSeparator(TCanvas& canvas) {
    canvas.FillRect(GetSeparatorBounds(), GetSeparatorColor());
}

// --- mouse

std::optional<TqvGridHitTest> TqvCustomGridRowViewInfo::GetHitTest(TPoint at) {
    std::optional<TqvGridHitTest> hit = TqvCustomGridRecordViewInfo::GetHitTest(at);
    if (!hit)
        return {};
    if (std::optional<TqvGridHitTest> in_footer = footers_ ? footers_->GetHitTest(at) : std::nullopt)
        return in_footer;
    if (at.X < GetContentLeft())
        hit->Code = TqvGridHitCode::RowLevelIndent;
    return hit;
}

bool TqvCustomGridRowViewInfo::ProcessMouseDownFocus(ShiftState shift) {
    if (!TqvCustomGridRecordViewInfo::ProcessMouseDownFocus(shift))
        return false;
    if (shift & Shift::Double && !IsDestroying() && GridRecord().ExpandsOnDoubleClick())
        GridRecord().ToggleExpanded();
    return !GridView().IsDestroying();
}

// --- a cell of a row

TqvCustomGridRowViewInfo& TqvGridCellViewInfo::RecordViewInfo() const {
    return static_cast<TqvCustomGridRowViewInfo&>(TqvGridTableCellViewInfo::RecordViewInfo());
}

int TqvGridCellViewInfo::GetBorderWidth(Sides) const { return GridViewInfo().GetGridLineWidth(); }
TColor TqvGridCellViewInfo::GetBorderColor(Sides) const { return GridViewInfo().GetGridLineColor(); }
SideSet TqvGridCellViewInfo::GetBorders() const { return GridViewInfo().GetCellBorders(true); }

TqvViewParams TqvGridCellViewInfo::GetViewParams() {
    return GridView().Styles().GetDataCellParams(&GridRecord(), nullptr, Selected());
}

}  // namespace kwv

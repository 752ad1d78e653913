#include "library/grid/rows/group_row_view_info.h"

#include "library/base/auto_widths.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/rows.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/styles/table_view_styles.h"
#include "library/grid/table/table_view.h"

namespace kwv {

namespace {

using Layout = TqvGridGroupSummaryLayout;

// Between the caption, with the summaries behind it, and the first summary above a column.
constexpr int RunDistance = 4;

// Places summaries side by side in an area, and answers where they end. Those that don't fit are cut off.
int PlaceRun(std::span<TqvGridGroupSummaryCellViewInfo* const> run, const TRect& area, Alignment alignment,
             Layout layout) {
    const auto last = std::ranges::find_if(run.rbegin(), run.rend(), &TqvGridGroupSummaryCellViewInfo::HasText);
    std::vector<TqvAutoWidthItem> widths;
    int total = 0;
    for (TqvGridGroupSummaryCellViewInfo* const cell : run) {
        cell->SetIsLast(!cell->HasText() || cell == *last);
        const int width = cell->CalculateWidth();
        widths.push_back({.BaseWidth = width, .MinimumWidth = width, .ResultWidth = width});
        total += width;
    }
    int left = area.Left;
    if (layout == Layout::AlignWithColumnsAndDistribute)
        CalculateAutoWidths(widths, area.Width());
    else if (total < area.Width())
        left += AlignedStart(alignment, area.Width(), total);
    for (std::size_t i = 0; i < run.size(); ++i) {
        const int right = std::max(std::min(left + widths[i].ResultWidth, area.Right), left);
        run[i]->CalculateFromBounds({left, area.Top, right, area.Bottom});
        left = right;
    }
    return left;
}

}  // namespace

// --- its cells

TqvGridGroupRowViewInfo::TqvGridGroupRowViewInfo(TqvCustomGridRecordsViewInfo& records, TqvGridGroupRow& row)
    : TqvCustomGridRowViewInfo(records, row) {}

void TqvGridGroupRowViewInfo::ForEachPart(const PartVisit& visit) const {
    if (cell_)
        visit(*cell_);
    if (beginning_)
        visit(*beginning_);
    for (const auto& summary : summaries_)
        visit(*summary);
    if (ending_)
        visit(*ending_);
}

void TqvGridGroupRowViewInfo::Initialize() {
    TqvCustomGridRowViewInfo::Initialize();
    cell_ = CreateCellViewInfo();
    CreateSummaries();
}

LatePtr<TqvGridGroupCellViewInfo> TqvGridGroupRowViewInfo::CreateCellViewInfo() {
    return MakeLate<TqvGridGroupCellViewInfo>(*this);
}

LatePtr<TqvGridGroupSummaryCellViewInfo> TqvGridGroupRowViewInfo::CreateSummaryCellViewInfo(TqvDataSummaryItem& item,
                                                                                            const Variant& value) {
    return MakeLate<TqvGridGroupSummaryCellViewInfo>(*this, item, value);
}

void TqvGridGroupRowViewInfo::CreateSummaries() {
    const auto summary = GridView().DataController().Summary().GetGroupRowSummary(GridRecord().Index());
    if (!summary)
        return;
    const auto& [items, values] = *summary;
    for (int index = 0; index < std::min(items.Count(), int(values.size())); ++index)
        if (items[index].Position() == TqvSummaryPosition::Group)
            summaries_.push_back(CreateSummaryCellViewInfo(items[index], values[std::size_t(index)]));
    if (RunOf(nullptr).empty())
        return;
    beginning_ = MakeLate<TqvGridGroupRowSpacerViewInfo>(*this, u' ' + items.BeginText());
    ending_ = MakeLate<TqvGridGroupRowSpacerViewInfo>(*this, items.EndText());
}

TqvGridGroupRow& TqvGridGroupRowViewInfo::GridRecord() const {
    return static_cast<TqvGridGroupRow&>(TqvCustomGridRowViewInfo::GridRecord());
}

bool TqvGridGroupRowViewInfo::HasOffice11Style() const {
    return GridView().OptionsView().GroupRowStyle() == TqvGridGroupRowStyle::Office11;
}

const TBitmap* TqvGridGroupRowViewInfo::GetBackgroundBitmap() const {
    return RecordsViewInfo().GetGroupBackgroundBitmap();
}

// --- layout

int TqvGridGroupRowViewInfo::CalculateHeight() {
    const TqvGridRowsViewInfo& rows = RecordsViewInfo();
    int height = rows.GroupRowHeight();
    if (GridView().OptionsView().GroupRowHeight() == 0) {
        TqvViewParams params = GridView().Styles().GetGroupParams(&GridRecord(), -1);
        for (std::size_t index = 0; index < summaries_.size(); ++index) {
            const TFont font =
                GridView().Styles().GetGroupSummaryCellParams(&GridRecord(), summaries_[index]->SummaryItem()).Font;
            if (FontHeight(font) > FontHeight(params.Font))
                params.Font = font;
        }
        StopIfOutdated();
        height = rows.GetGroupRowHeight(TqvGridRowsViewInfo::GroupHeight::Usual, params);
    }
    return height + TqvCustomGridRowViewInfo::CalculateHeight();
}

// The expand button stands in the line of the caption, which depends on the cell's font and borders.
void TqvGridGroupRowViewInfo::Calculate(int left, int top, int width, int height) {
    cell_->CheckCalculateParams();
    TqvCustomGridRowViewInfo::Calculate(left, top, width, height);
    cell_->CalculateFromBounds(GetContentBounds());
    if (!summaries_.empty())
        PlaceSummaries();
}

TRect TqvGridGroupRowViewInfo::GetCaptionLineBounds() const {
    TRect line = GetContentBounds();
    line.Right -= cell_->GetBorderSize(Sides::Right);
    line.Bottom -= cell_->GetBorderSize(Sides::Bottom);
    if (HasOffice11Style()) {
        const int height =
            std::max(GridViewInfo().GetFontHeight(cell_->Params.Font), LookAndFeelPainter().ExpanderExtent());
        line.Top = std::max(line.Top, line.Bottom - cell_->GetCellHeight(height));
    }
    return line;
}

TRect TqvGridGroupRowViewInfo::GetExpandButtonAreaBounds() const {
    TRect area = GetCaptionLineBounds();
    area.Right = area.Left + GridViewInfo().LevelIndent();
    return area;
}

TRect TqvGridGroupRowViewInfo::GetFocusRectBounds() const { return GetCaptionLineBounds(); }

bool TqvGridGroupRowViewInfo::HasFooter(int level) const {
    if (level != 0 || GridView().OptionsView().GroupFooters() != TqvGridGroupFootersMode::AlwaysVisible)
        return TqvCustomGridRowViewInfo::HasFooter(level);
    const TqvGridColumn* const column = GridRecord().GroupedColumn();
    return !Expanded() && column && column->CanShowGroupFooters();
}

TRect TqvGridGroupRowViewInfo::GetSeparatorBounds() const {
    TRect bounds = TqvCustomGridRowViewInfo::GetSeparatorBounds();
    if (Expanded())
        bounds.Left += GridViewInfo().LevelIndent();
    return bounds;
}

// --- summaries

TqvGridGroupRowViewInfo::Run TqvGridGroupRowViewInfo::RunOf(const TqvGridColumn* column) const {
    const bool follow_caption = GridView().OptionsView().GetGroupSummaryLayout() == Layout::Standard;
    Run run;
    for (const auto& summary : summaries_)
        if ((follow_caption ? nullptr : summary->Column()) == column)
            run.push_back(summary.get());
    return run;
}

void TqvGridGroupRowViewInfo::PlaceSummaries() {
    const TRect text_area = cell_->GetTextAreaBounds();
    TRect area = cell_->GetContentBounds();
    area.Right = text_area.Right;
    area.Left = std::min(text_area.Left + cell_->TextWidth(), area.Right);
    area.Left = (beginning_ ? PlaceBehindCaption(area) : area.Left) + RunDistance;
    if (GridView().OptionsView().GetGroupSummaryLayout() != Layout::Standard)
        PlaceAboveColumns(area);
}

int TqvGridGroupRowViewInfo::PlaceBehindCaption(const TRect& area) {
    const Run run = RunOf(nullptr);
    const bool has_text = std::ranges::any_of(run, &TqvGridGroupSummaryCellViewInfo::HasText);
    const auto width_of = [&](TqvGridGroupRowSpacerViewInfo& bracket) {
        return has_text ? bracket.CalculateWidth() : 0;
    };
    const auto place = [&](TqvGridGroupRowSpacerViewInfo& bracket, int left) {
        bracket.CalculateFromBounds({left, area.Top, std::min(left + width_of(bracket), area.Right), area.Bottom});
        return bracket.Bounds().Right;
    };
    TRect between = area;
    between.Left = place(*beginning_, area.Left);
    between.Right = std::max(area.Right - width_of(*ending_), between.Left);
    return place(*ending_, PlaceRun(run, between, Alignment::Left, Layout::Standard));
}

void TqvGridGroupRowViewInfo::PlaceAboveColumns(const TRect& area) {
    for (const auto& header : GridViewInfo().HeaderViewInfo().Items()) {
        const TqvGridColumn& column = header->Column();
        const Run run = RunOf(&column);
        if (run.empty())
            continue;
        const TRect span = header->GetAreaBounds().Inflated(-GridCellTextOffset, 0);
        PlaceRun(run, {std::max(area.Left, span.Left), area.Top, std::min(area.Right, span.Right), area.Bottom},
                 column.GroupSummaryAlignment(), GridView().OptionsView().GetGroupSummaryLayout());
    }
}

// --- painting and hit test

void TqvGridGroupRowViewInfo::DrawContent(TCanvas& canvas) {
    ForEachPart([&](TqvCustomGridCellViewInfo& part) { part.Paint(canvas); });
}

// The indent that an expanded group opens begins beside its separator.
void TqvGridGroupRowViewInfo::DrawIndentParts(TCanvas& canvas) {
    TqvCustomGridRowViewInfo::DrawIndentParts(canvas);
    if (!Expanded() || GetSeparatorWidth() == 0)
        return;
    TRect beside = GetLevelIndentBounds(GridRecord().Level());
    beside.Top = GetSeparatorBounds().Top;
    DrawIndentPart(canvas, GridRecord().Level(), beside);
}

std::optional<TqvGridHitTest> TqvGridGroupRowViewInfo::GetHitTest(TPoint at) {
    for (const auto& summary : summaries_)
        if (std::optional<TqvGridHitTest> hit = summary->IsCalculated() ? summary->GetHitTest(at) : std::nullopt)
            return hit;
    return TqvCustomGridRowViewInfo::GetHitTest(at);
}

// --- sizing by a person

bool TqvGridGroupRowViewInfo::CanSize() const { return GridView().OptionsCustomize().GroupRowSizing(); }

int TqvGridGroupRowViewInfo::CheckHeight(int value) const {
    const int rest = GetNonDataHeight();
    return GridView().OptionsView().CheckGroupRowHeight(std::max(value - rest, 1)) + rest;
}

void TqvGridGroupRowViewInfo::SetSizingHeight(int value) {
    if (value != GetSizingHeight())
        GridView().OptionsView().SetGroupRowHeight(value - GetNonDataHeight());
}

}  // namespace kwv

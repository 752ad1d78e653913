#include "library/grid/layout/table_view_info.h"

#include "library/foundation/look/painter.h"
#include "library/grid/columns/column.h"
#include "library/grid/data/view_data.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/layout/group_by_box_view_info.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/indicator_view_info.h"
#include "library/grid/layout/row_footers_view_info.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/row_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/site.h"
#include "platform/windows/desk.h"

namespace kwv {

TqvGridTableViewInfo::TqvGridTableViewInfo(TqvGridTableView& view) : TqvCustomGridTableViewInfo(view) {}

// The cells take leave while all that they may ask is still there.
TqvGridTableViewInfo::~TqvGridTableViewInfo() { TqvGridTableViewInfo::DestroyViewInfos(); }

TqvGridTableView& TqvGridTableViewInfo::GridView() const {
    return static_cast<TqvGridTableView&>(TqvCustomGridTableViewInfo::GridView());
}

TqvGridTableController& TqvGridTableViewInfo::Controller() const { return GridView().Controller(); }

TqvGridRowsViewInfo& TqvGridTableViewInfo::RecordsViewInfo() const {
    return static_cast<TqvGridRowsViewInfo&>(TqvCustomGridTableViewInfo::RecordsViewInfo());
}

// --- its cells

LatePtr<TqvGridGroupByBoxViewInfo> TqvGridTableViewInfo::CreateGroupByBoxViewInfo() {
    return MakeLate<TqvGridGroupByBoxViewInfo>(*this);
}

LatePtr<TqvGridHeaderViewInfo> TqvGridTableViewInfo::CreateHeaderViewInfo() {
    return MakeLate<TqvGridHeaderViewInfo>(*this);
}

LatePtr<TqvGridFooterViewInfo> TqvGridTableViewInfo::CreateFooterViewInfo() {
    return MakeLate<TqvGridFooterViewInfo>(*this);
}

LatePtr<TqvGridIndicatorViewInfo> TqvGridTableViewInfo::CreateIndicatorViewInfo() {
    return MakeLate<TqvGridIndicatorViewInfo>(*this);
}

LatePtr<TqvCustomGridRecordsViewInfo> TqvGridTableViewInfo::CreateRecordsViewInfo() {
    return MakeLate<TqvGridRowsViewInfo>(*this);
}

void TqvGridTableViewInfo::CreateViewInfos() {
    data_width_.reset();
    group_by_box_ = CreateGroupByBoxViewInfo();
    header_ = CreateHeaderViewInfo();
    footer_ = CreateFooterViewInfo();
    indicator_ = CreateIndicatorViewInfo();
    AddPart(*group_by_box_);
    TqvCustomGridTableViewInfo::CreateViewInfos();  // its filter box comes to lie outside of header and footer
    AddPart(*header_);
    AddPart(*footer_);
}

void TqvGridTableViewInfo::DestroyViewInfos() {
    if (indicator_)
        indicator_->Leave();
    TqvCustomGridTableViewInfo::DestroyViewInfos();
}

void TqvGridTableViewInfo::DoCalculate() {
    TqvCustomGridTableViewInfo::DoCalculate();
    if (indicator_->GetVisible() && !OnlyMeasures())
        indicator_->Calculate(SiteClientBounds().Left, GetRecordsAreaBoundsWithParts().Top);
}

// While the top row is being set the coordinates aren't checked. A handler may have made the columns narrower, though.
void TqvGridTableViewInfo::AfterCalculating() {
    TqvCustomGridTableViewInfo::AfterCalculating();
    if (!ChecksCoordinates && !IsInternalUseInChain() && !IsOutdated())
        Controller().SetLeftPos(Controller().LeftPos());
    if (!IsInternalUseInChain())
        GridView().Details().ShowInLayout();
}

TqvGridHitTest TqvGridTableViewInfo::GetDefaultHitTest(TPoint at) {
    const auto hit = SiteClientBounds().Contains(at) ? indicator_->GetHitTest(at) : std::nullopt;
    return hit ? *hit : TqvCustomGridTableViewInfo::GetDefaultHitTest(at);
}

// --- columns

int TqvGridTableViewInfo::DataWidth() const {
    if (!data_width_)
        data_width_ = CalculateDataWidth();
    return *data_width_;
}

int TqvGridTableViewInfo::CalculateDataWidth() const {
    const int width = header_->GetWidth();
    return width == 0 && header_->IsAutoWidth() ? GetContentWidth() : width;
}

// Header and footer are measured by cells of their own, since the layout may lag behind the column's settings.
int TqvGridTableViewInfo::GetPartsBestFitWidth(TqvGridColumn& column) {
    int width = 0;
    if (header_->GetVisible())
        width = header_->CreateItem(column)->GetBestFitWidth();
    if (footer_->GetVisible())
        width = std::max(width, CreateFooterViewInfo()->GetColumnBestFitWidth(column));
    WorkOnCells([&] {
        const TqvGridRowsViewInfo& rows = RecordsViewInfo();
        for (int position = 0; position < rows.Count(); ++position)
            if (TqvGridRowFootersViewInfo* const footers = rows.Item(position).FootersViewInfo())
                width = std::max(width, footers->GetColumnBestFitWidth(column));
    });
    return width;
}

// --- indents

int TqvGridTableViewInfo::LevelIndent() const {
    return LookAndFeelPainter().ExpanderExtent() + 2 * ExpandButtonIndent();
}

// In the style Office11 the data rows stand right below the row of their group.
int TqvGridTableViewInfo::GetVisibleLevel(int level) const {
    const bool is_flush = level > 0 && GridView().OptionsView().GroupRowStyle() == TqvGridGroupRowStyle::Office11 &&
                          level == GridView().GroupedColumnCount();
    return is_flush ? level - 1 : level;
}

int TqvGridTableViewInfo::GetVisibleLevelCount() const {
    return GetVisibleLevel(GridView().GroupedColumnCount()) + (GridView().IsMaster() ? 1 : 0);
}

// --- grid lines

TColor TqvGridTableViewInfo::GetGridLineColor() const { return GridView().OptionsView().GetGridLineColor(); }

bool TqvGridTableViewInfo::HasHorzGridLines() const {
    const TqvGridLines lines = GridView().OptionsView().GridLines();
    return lines == TqvGridLines::Both || lines == TqvGridLines::Horizontal;
}

SideSet TqvGridTableViewInfo::GetCellBorders(bool is_most_right) const {
    switch (GridView().OptionsView().GridLines()) {
        case TqvGridLines::Both: return Sides::Right | Sides::Bottom;
        case TqvGridLines::Vertical: return Sides::Right;
        case TqvGridLines::Horizontal: return is_most_right ? Sides::Right | Sides::Bottom : Sides::Bottom;
        default: return {};
    }
}

// --- areas

TRect TqvGridTableViewInfo::GetClientBounds() const {
    TRect bounds = TqvCustomGridTableViewInfo::GetClientBounds();
    bounds.Left += indicator_->Width();
    return bounds;
}

TRect TqvGridTableViewInfo::GetPartBounds(TqvCustomGridPartViewInfo& part) const {
    return TqvCustomGridTableViewInfo::GetPartBounds(part).MovedBy(part.IsScrollable() ? -Controller().LeftPos() : 0,
                                                                   0);
}

int TqvGridTableViewInfo::GetNonRecordsAreaHeight() const {
    return TqvCustomGridTableViewInfo::GetNonRecordsAreaHeight() + RecordsViewInfo().SpecialRowsHeight();
}

TRect TqvGridTableViewInfo::GetRecordsAreaBoundsWithParts() const {
    TRect bounds = TqvCustomGridTableViewInfo::GetRecordsAreaBoundsWithParts();
    bounds.Top -= header_->PartHeight();
    bounds.Bottom += footer_->PartHeight();
    return bounds;
}

TRect TqvGridTableViewInfo::GetRecordsAreaBoundsForScrolling() const {
    TRect bounds = TqvCustomGridTableViewInfo::GetRecordsAreaBoundsForScrolling();
    bounds.Left -= indicator_->Width();
    bounds.Top = RecordsViewInfo().ContentBounds().Top;
    return bounds;
}

// --- heights, and rows that fit into them

int TqvGridTableViewInfo::GetPageRecordCount() const {
    if (RecordsViewInfo().DataRowHeight() <= 0)
        return 1;
    const int room = SiteClientBounds().Height() - GetNonRecordsAreaHeight();
    return std::max(room / RecordsViewInfo().GetRowDataHeight(), 1);
}

int TqvGridTableViewInfo::GetMaxRecordCountOnScreen() const {
    const int row = RecordsViewInfo().DataRowHeight();
    return row <= 0 ? 0 : Desk::Get().WorkArea(Site().ClientToScreen({})).Height() / row + 2;
}

int TqvGridTableViewInfo::GetNearestViewHeight(int height, int extra_records) const {
    const int around = GetNonRecordsAreaHeight() + HScrollBarHeight() + NavigatorStripHeight();
    const int row = RecordsViewInfo().DataRowHeight();
    if (row <= 0)
        return height;
    return around + row * std::min(std::max((height - around) / row, 1), ViewData().RecordCount() + extra_records);
}

int TqvGridTableViewInfo::GetViewHeightForRecordCount(int count) const {
    return GetNonRecordsAreaHeight() + HScrollBarHeight() + NavigatorStripHeight() +
           count * RecordsViewInfo().DataRowHeight() + (HasHorzGridLines() ? GetGridLineWidth() : 0);
}

// It is measured from its first row on and without the scroll bars that it has now, so that the answer doesn't depend
// on the room that it was given last time.
TqvGridViewHeight TqvGridTableViewInfo::GetHeight(TSize max_size) {
    const std::unique_ptr<TqvCustomGridViewInfo> made = GridView().CreateTrialViewInfo();
    auto& trial = static_cast<TqvGridTableViewInfo&>(*made);
    const TRect client = Site().GetClientBounds();
    trial.SetFirstRecordIndex(0);
    trial.Calculate(
        {0, 0, max_size.Width + Site().Width() - client.Width(), max_size.Height + Site().Height() - client.Height()});

    const TqvGridRowsViewInfo& rows = trial.RecordsViewInfo();
    const ScrollStyle bars = Site().ScrollBars();
    const bool scrolls = bars == ScrollStyle::Both || bars == ScrollStyle::Horizontal;
    const bool has_bar =
        GridView().OptionsView().Navigator() || (scrolls && trial.DataWidth() > trial.GetContentWidth());
    if (has_bar && scrolls && !Site().Parent())  // so that its first layout needs no second one for the bar
        Site().ScrollBar(ScrollBarKind::Horizontal)->SetVisible(true);
    const int around =
        trial.GetNonRecordsAreaHeight() + (has_bar ? Site().ScrollBar(ScrollBarKind::Horizontal)->Height() : 0);
    const int least = around + rows.DataRowHeight();
    if (rows.IsEmpty() || trial.IsOutdated())
        return {.Height = least, .LeastHeight = least};
    return {.Height = around + rows.VisibleRowsHeight(),
            .IsFullyVisible = rows.Count() == ViewData().RecordCount() && rows.IsFirstRowFullyVisible() &&
                              rows.Item(rows.Count() - 1).GetFullyVisible(),
            .LeastHeight = least};
}

int TqvGridTableViewInfo::GetWidth(TSize max_size, int content_width) {
    const int own = header_->IsAutoWidth() ? SiteClientBounds().Width() : indicator_->Width() + DataWidth();
    return TqvCustomGridTableViewInfo::GetWidth(max_size, content_width + own);
}

// --- scrolling

// Merged cells are found from the first row in view on, and only in the columns in view.
bool TqvGridTableViewInfo::CanOffset(int record_delta, int dx, int dy) const {
    return TqvCustomGridTableViewInfo::CanOffset(record_delta, dx, dy) && !GridView().HasCellMergingColumns() &&
           RecordsViewInfo().Bounds().Left + dx == GetContentBounds().Left - Controller().LeftPos();
}

int TqvGridTableViewInfo::OffsetRecords(int delta) {
    const int dy = TqvCustomGridTableViewInfo::OffsetRecords(delta);
    if (indicator_->IsCalculated())
        indicator_->CalculateRowItems();
    return dy;
}

}  // namespace kwv

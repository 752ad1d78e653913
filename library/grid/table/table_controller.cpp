// The controller of the table view: its scroll bars and the horizontal position.
#include "library/grid/table/table_controller.h"

#include "library/grid/columns/column.h"
#include "library/grid/data/view_data.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/cell_selection.h"
#include "library/grid/table/table_view.h"

namespace kwv {

namespace {

constexpr int HorzScrollStep = 10;

// The bar's page is the number of rows in view now, and the last page may hold more or fewer. The thumb must neither
// pass that page nor end before it. A master's bar has a rule of its own for its end.
int TopRowOfThumb(TqvGridTableController& controller, int position) {
    if (controller.GridView().IsMaster())
        return position;
    const int count = controller.ViewData().RecordCount();
    const bool is_at_end = position > 0 && position >= count - controller.ViewInfo().VisibleRecordCount();
    return controller.CheckTopRowIndex(is_at_end ? count : position);
}

}  // namespace

TqvGridTableController::TqvGridTableController(TqvGridTableView& view) : TqvCustomGridTableController(view) {}

TqvGridTableView& TqvGridTableController::GridView() const {
    return static_cast<TqvGridTableView&>(TqvCustomGridController::GridView());
}

TqvGridViewData& TqvGridTableController::ViewData() const { return GridView().ViewData(); }

TqvGridTableViewInfo& TqvGridTableController::ViewInfo() const { return GridView().ViewInfo(); }

TqvGridColumn* TqvGridTableController::FocusedColumn() const { return static_cast<TqvGridColumn*>(FocusedItem()); }

TqvCustomGridRow* TqvGridTableController::FocusedRow() const { return static_cast<TqvCustomGridRow*>(FocusedRecord()); }

GridCellSelection& TqvGridTableController::Selection() {
    return static_cast<GridCellSelection&>(TqvCustomGridTableController::Selection());
}

std::unique_ptr<GridRecordSelection> TqvGridTableController::CreateSelection() {
    return std::make_unique<GridCellSelection>(*this);
}

bool TqvGridTableController::KeepsColumnWidth(const TqvGridColumn& column) const {
    const TqvCustomGridTableItem* const forced = ForcedWidthItem.Get();
    return forced && (forced == &column || (!forced->IsLast() && column.VisibleIndex() < forced->VisibleIndex()));
}

// --- the horizontal position

int TqvGridTableController::LeftPos() const {
    GridView().BringUpToDate();
    return left_pos_;
}

int TqvGridTableController::CheckLeftPos(int value) const {
    return std::max(std::min(value, ViewInfo().DataWidth() - ViewInfo().GetContentWidth()), 0);
}

void TqvGridTableController::SetLeftPos(int value) {
    value = CheckLeftPos(value);
    const int dx = std::exchange(left_pos_, value) - value;
    if (dx == 0)
        return;
    if (GridView().CanOffsetHorz())
        GridView().ScrollContent(0, dx, 0);
    else
        RelayoutAfterHorzScroll();
    GridView().DoLeftPosChanged();
}

void TqvGridTableController::RelayoutAfterHorzScroll() { GridView().PostScrolledLayout(); }

void TqvGridTableController::CheckCoordinates() {
    TqvCustomGridTableController::CheckCoordinates();
    SetLeftPos(left_pos_);
}

// A column that is wider than the view shows its left edge. During an update the layout lags behind LeftPos, so the
// column's place is measured from the first one.
void TqvGridTableController::MakeItemVisible(TqvCustomGridTableItem* item) {
    if (!item || item->VisibleIndex() < 0)
        return;
    MakeFocusedRecordVisible();
    const TqvGridHeaderViewInfo& headers = ViewInfo().HeaderViewInfo();
    const TqvGridColumnHeaderViewInfo* const cell = headers.FindItem(static_cast<TqvGridColumn&>(*item));
    if (!cell || !cell->IsCalculated() || !item->CanScroll() || !ViewInfo().HasClientArea())
        return;

    const TRect area = ViewInfo().GetRecordsAreaBoundsWithParts();
    const TRect header = cell->Bounds().MovedBy(area.Left - left_pos_ - headers.Item(0).GetAreaBounds().Left, 0);
    if (header.Width() >= area.Width() || header.Left < area.Left)
        SetLeftPos(left_pos_ + header.Left - area.Left);
    else if (header.Right > area.Right)
        SetLeftPos(left_pos_ + header.Right - area.Right);
}

// --- the scroll bars

void TqvGridTableController::InitScrollBarsParameters() {
    const bool has_room = ViewInfo().GetRecordsAreaBoundsWithParts().Width() > 0;
    SetScrollBarInfo(ScrollBarKind::Horizontal, {.Max = ViewInfo().DataWidth() - 1,
                                                 .Step = HorzScrollStep,
                                                 .Page = ViewInfo().GetContentWidth(),
                                                 .Position = has_room ? left_pos_ : -1,
                                                 .MayHide = !GridView().OptionsView().Navigator()});
    SetScrollBarInfo(
        ScrollBarKind::Vertical,
        {.Max = GetScrollBarRecordCount() - 1, .Page = ViewInfo().VisibleRecordCount(), .Position = GetScrollBarPos()});
}

void TqvGridTableController::Scroll(ScrollBarKind kind, ScrollCode code, int& position) {
    if (kind == ScrollBarKind::Horizontal) {
        ScrollColumns(code, position);
        position = left_pos_;
        return;
    }
    // In grid mode other records are loaded only once, when the thumb is released. Until then it stays with the mouse.
    const bool is_grid_mode = DataController().IsGridMode();
    if (is_grid_mode && code == ScrollCode::Track)
        return;
    if (is_grid_mode && code == ScrollCode::Position)
        SetScrollBarPos(position);
    else
        ScrollRows(code, position);
    position = GetScrollBarPos();
}

void TqvGridTableController::ScrollColumns(ScrollCode code, int position) {
    const int page = ViewInfo().GetRecordsAreaBoundsWithParts().Width();
    // clang-format off
    switch (code) {
    case ScrollCode::LineUp:   return ScrollInDirection(ScrollDirection::Left);
    case ScrollCode::LineDown: return ScrollInDirection(ScrollDirection::Right);
    case ScrollCode::PageUp:   return SetLeftPos(left_pos_ - page);
    case ScrollCode::PageDown: return SetLeftPos(left_pos_ + page);
    case ScrollCode::Track:    return SetLeftPos(position);
    default:                   return;
    }
    // clang-format on
}

void TqvGridTableController::ScrollRows(ScrollCode code, int position) {
    // clang-format off
    switch (code) {
    case ScrollCode::LineUp:   return ScrollInDirection(ScrollDirection::Up);
    case ScrollCode::LineDown: return ScrollInDirection(ScrollDirection::Down);
    case ScrollCode::PageUp:   return ScrollPage(Way::Backward);
    case ScrollCode::PageDown: return ScrollPage(Way::Forward);
    case ScrollCode::Track:    return SetScrollBarPos(TopRowOfThumb(*this, position));
    default:                   return;
    }
    // clang-format on
}

bool TqvGridTableController::IsAllDataVisible(bool from_master) {
    return TqvCustomGridTableController::IsAllDataVisible(from_master) &&
           ViewInfo().RecordsViewInfo().IsFirstRowFullyVisible() && !LastMasterRowDetailsCut(from_master);
}

// --- steps and pages

bool TqvGridTableController::CanScrollInDirection(ScrollDirection direction) {
    // clang-format off
    switch (direction) {
    case ScrollDirection::Left:  return left_pos_ > 0;
    case ScrollDirection::Right: return CheckLeftPos(left_pos_ + HorzScrollStep) != left_pos_;
    case ScrollDirection::Up:    return TopRowIndex() > 0 || GetScrollBarOffsetBegin() > 0;
    case ScrollDirection::Down:  return CheckTopRowIndex(TopRowIndex() + 1) != TopRowIndex() || GetScrollBarOffsetEnd() > 0;
    default:                     return false;
    }
    // clang-format on
}

void TqvGridTableController::ScrollInDirection(ScrollDirection direction) {
    // clang-format off
    switch (direction) {
    case ScrollDirection::Left:  return SetLeftPos(left_pos_ - HorzScrollStep);
    case ScrollDirection::Right: return SetLeftPos(left_pos_ + HorzScrollStep);
    case ScrollDirection::Up:    return ScrollRecords(Way::Backward, 1);
    case ScrollDirection::Down:  return ScrollRecords(Way::Forward, 1);
    default:                     return;
    }
    // clang-format on
}

// Two pages in a row have one row in common.
void TqvGridTableController::ScrollPageDown() {
    if (TopRowIndex() >= 0)
        ScrollRecords(Way::Forward, std::max(ViewInfo().VisibleRecordCount() - 1, 1));
}

void TqvGridTableController::ScrollPageUp() {
    if (DataController().IsGridMode())
        return ScrollRecords(Way::Backward, std::max(ViewInfo().VisibleRecordCount() - 1, 1));
    if (const int top = TopRowIndex(); top > 0)
        SetTopRowIndex(top - std::max(GetPageRecordCount(top, Way::Backward) - 1, 1));
}

}  // namespace kwv

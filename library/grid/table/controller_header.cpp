// A click on a column's header, which sorts and, with OptionsCustomize.GroupBySorting, groups.
#include "library/foundation/controls/cursors.h"
#include "library/grid/columns/column.h"
#include "library/grid/layout/group_by_box_view_info.h"
#include "library/grid/layout/header_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "library/grid/view/design.h"
#include "library/grid/view/site.h"

namespace kwv {

// --- press and release

TqvGridColumn* TqvGridTableController::HeaderPressedColumn() const { return pressed_column_.Get(); }

void TqvGridTableController::SetHeaderPressedColumn(TqvGridColumn* column) {
    TqvGridColumn* const before = std::exchange(pressed_column_, column).Get();
    if (before == column || ViewInfo().IsCalculating() || ViewInfo().IsOutdated())
        return;
    for (const TqvGridColumn* const changed : {before, column})
        if (changed)
            InvalidateHeadersOf(*changed);
}

void TqvGridTableController::InvalidateHeadersOf(const TqvGridColumn& column) {
    for (const TqvGridColumnHeaderViewInfo* const header :
         {ViewInfo().GroupByBoxViewInfo().FindItem(column), ViewInfo().HeaderViewInfo().FindItem(column)})
        if (header)
            GridView().PostRepaintRect(header->Bounds());
}

void TqvGridTableController::MouseUp(MouseButton button, ShiftState shift, TPoint at) {
    const WeakLink<TqvGridColumn> clicked = pressed_column_;
    SetHeaderPressedColumn(nullptr);
    TqvCustomGridTableController::MouseUp(button, shift, at);
    if (clicked && Site().IsNearLastPressPoint(at))
        ClickHeader(*clicked, shift);
}

void TqvGridTableController::CancelMouseOperations() {
    TqvCustomGridTableController::CancelMouseOperations();
    SetHeaderPressedColumn(nullptr);
}

// --- what the click does

void TqvGridTableController::ClickHeader(TqvGridColumn& column, ShiftState shift) {
    if (!column.CanSort() || !PostFinished())
        return;
    {
        const HourglassCursor hourglass;
        const Updating update(GridView());
        if (shift.testFlag(Shift::Ctrl))
            StopSortingBy(column);
        else
            SortBy(column, shift);
    }
    MakeFocusedRecordVisible();
    GridDesigner(GridView()).Modified();
}

void TqvGridTableController::SortBy(TqvGridColumn& column, ShiftState shift) {
    using enum TqvDataSortOrder;
    const TqvDataSortOrder order = column.SortOrder() == Ascending ? Descending : Ascending;
    const bool groups = GridView().OptionsCustomize().GroupBySorting() && column.CanGroup();
    if (!shift.testFlag(Shift::Shift) && column.GroupIndex() < 0) {
        if (groups)
            UngroupAllColumns();
        DataController().ClearSorting(true);
    }
    column.SetSortOrder(order);
    if (groups && column.SortIndex() == 0 && GridView().GroupedColumnCount() == 0)
        column.SetGroupIndex(0);
}

void TqvGridTableController::StopSortingBy(TqvGridColumn& column) {
    TqvGridTableView& view = GridView();
    const bool groups = view.OptionsCustomize().GroupBySorting();
    if (groups && column.GroupIndex() == 0 && column.CanGroup()) {
        column.SetGroupIndex(-1);
        column.SetVisible(true);
    }
    column.SetSortOrder(TqvDataSortOrder::None);
    for (int index = 0; groups && index < view.SortedItemCount(); ++index)
        if (view.SortedItem(index).CanGroup())
            return view.SortedItem(index).SetGroupIndex(0);
}

void TqvGridTableController::UngroupAllColumns() {
    TqvGridTableView& view = GridView();
    const Updating update(view);
    for (int level = 0; level < view.GroupedColumnCount(); ++level)
        view.GroupedColumn(level).SetVisible(true);
    DataController().ClearGrouping();
}

}  // namespace kwv

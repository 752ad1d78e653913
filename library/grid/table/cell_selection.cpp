#include "library/grid/table/cell_selection.h"

#include "library/grid/columns/column.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/windows/keys.h"

#include <algorithm>

namespace kwv {

GridCellSelection::GridCellSelection(TqvGridTableController& controller) : GridRecordSelection(controller) {}

TqvGridTableController& GridCellSelection::Controller() const {
    return static_cast<TqvGridTableController&>(GridRecordSelection::Controller());
}

bool GridCellSelection::IsCellMultiSelect() const {
    return Controller().GridView().OptionsSelection().CellMultiSelect();
}

// --- the selected columns

TqvGridColumn& GridCellSelection::SelectedColumn(int index) const {
    CheckListIndex(index, SelectedColumnCount());
    return *columns_[std::size_t(index)];
}

bool GridCellSelection::IsColumnSelected(const TqvGridColumn& column) const {
    return std::ranges::find(columns_, &column) != columns_.end();
}

void GridCellSelection::AddSelectedColumn(TqvGridColumn& column) {
    if (IsColumnSelected(column) || Controller().GridView().IndexOfItem(&column) < 0)
        return;
    columns_.push_back(&column);
    Controller().InvalidateSelection();
}

void GridCellSelection::RemoveSelectedColumn(TqvGridColumn& column) {
    if (std::erase(columns_, &column) > 0)
        Controller().InvalidateSelection();
}

void GridCellSelection::ClearColumnSelection() { SetColumns({}); }

bool GridCellSelection::SetColumns(std::vector<TqvGridColumn*> columns) {
    if (std::ranges::is_permutation(columns, columns_))
        return false;
    columns_ = std::move(columns);
    const Updating update(Controller().GridView());
    Controller().InvalidateSelection();
    return true;
}

TqvGridColumn* GridCellSelection::ColumnSelectionAnchor() const { return anchor_.Get(); }

void GridCellSelection::SetColumnSelectionAnchor(TqvGridColumn* column) { anchor_ = column; }

void GridCellSelection::SelectColumnRange(TqvGridColumn* from, TqvGridColumn* to) {
    TqvGridTableView& view = Controller().GridView();
    const auto index_of = [&](const TqvGridColumn* column, int otherwise) {
        return view.IndexOfItem(column) >= 0 && column->VisibleIndex() >= 0 ? column->VisibleIndex() : otherwise;
    };
    const int count = view.VisibleColumnCount(), one_end = index_of(from, 0), other_end = index_of(to, count - 1);
    std::vector<TqvGridColumn*> columns;
    for (int index = std::min(one_end, other_end); count > 0 && index <= std::max(one_end, other_end); ++index)
        columns.push_back(&view.VisibleColumn(index));
    if (SetColumns(std::move(columns)))
        view.FireSelectionChanged();
}

void GridCellSelection::SelectColumnsFromAnchor() { SelectColumnRange(anchor_.Get(), Controller().FocusedColumn()); }

void GridCellSelection::ResetColumnSelection() {
    SelectFocusedRecordOnly();
    SetSelectionAnchorRow(Controller().FocusedRowIndex());
}

void GridCellSelection::FocusedItemChanged() {
    if (!anchor_)
        anchor_ = Controller().FocusedColumn();
}

// When it has the focus too, the anchor follows the focus to its next column.
void GridCellSelection::ItemHidden(TqvCustomGridTableItem& item) {
    if (item.Index() < 0)
        std::erase(columns_, &item);
    if (anchor_.Get() == &item)
        anchor_ = Controller().FocusedItem() == &item ? nullptr : Controller().FocusedColumn();
}

// --- rows and columns together

void GridCellSelection::ClearSelection() {
    const Updating update(Controller().GridView());
    ClearColumnSelection();
    GridRecordSelection::ClearSelection();
}

void GridCellSelection::SelectAll() {
    const Updating update(Controller().GridView());
    GridRecordSelection::SelectAll();
    if (IsCellMultiSelect())
        SelectAllColumns();
}

void GridCellSelection::SelectFocusedRecordOnly() {
    GridRecordSelection::SelectFocusedRecordOnly();
    if (!IsCellMultiSelect())
        return;
    TqvGridColumn* const focused = Controller().FocusedColumn();
    anchor_ = focused;
    if (SetColumns(focused ? std::vector{focused} : std::vector<TqvGridColumn*>()))
        Controller().GridView().FireSelectionChanged();
}

void GridCellSelection::SelectRange(OtherRows others, const TqvGridHitTest& start) {
    GridRecordSelection::SelectRange(others, start);
    if (IsCellMultiSelect() && start.Code == TqvGridHitCode::RowIndicator)
        SelectAllColumns();
    else if (IsCellMultiSelect())
        SelectColumnsFromAnchor();
}

// --- keys

// Tab and Enter have been used up by now. They take the selection along, and never extend it.
void GridCellSelection::FollowKey(int key, ShiftState shift, const FocusedCell& before) {
    GridRecordSelection::FollowKey(key, shift, before);
    if (!IsCellMultiSelect() || before.Item == Controller().FocusedItem())
        return;
    if (key != 0 && shift.testFlag(Shift::Shift))
        SelectColumnsFromAnchor();
    else
        ResetColumnSelection();
}

// These keys also select when the focus is at their end already.
bool GridCellSelection::IsSelectionKey(int key, ShiftState shift, bool has_row_changed) const {
    return GridRecordSelection::IsSelectionKey(key, shift, has_row_changed) || key == VK_UP || key == VK_DOWN ||
           ((key == VK_HOME || key == VK_END) && !Controller().FocusedRecordHasFocusableCells());
}

void GridCellSelection::ChangeSelectionByKey(int key, ShiftState shift) {
    if (!IsCellMultiSelect())
        return GridRecordSelection::ChangeSelectionByKey(key, shift);
    if (key == 0 || !shift.testFlag(Shift::Shift))
        return ResetColumnSelection();
    SelectRangeFromAnchor(OtherRows::Clear);
    if (columns_.empty())
        SelectColumnsFromAnchor();
}

// --- mouse

// The other buttons leave a block alone when they press inside it, so that a menu can act on it.
bool GridCellSelection::ShouldSelectOnClick(const TqvGridHitTest& hit, ShiftState shift) const {
    if (!GridRecordSelection::ShouldSelectOnClick(hit, shift) || hit.RecordKind == TqvGridRecordKind::Filter)
        return false;
    const bool is_in_block = IsCellMultiSelect() && hit.Is(TqvGridHitCode::Cell) && hit.Item &&
                             IsColumnSelected(static_cast<TqvGridColumn&>(*hit.Item)) &&
                             Controller().DataController().IsRowSelected(hit.RowIndex);
    return !is_in_block || shift.testFlag(Shift::Left);
}

void GridCellSelection::SelectOnPlainClick(const TqvGridHitTest& hit) {
    GridRecordSelection::SelectOnPlainClick(hit);
    if (IsCellMultiSelect() && hit.Code == TqvGridHitCode::RowIndicator)
        SelectAllColumns();
}

bool GridCellSelection::CanPostponeUnselect(ShiftState shift) const {
    return !IsCellMultiSelect() && GridRecordSelection::CanPostponeUnselect(shift);
}

}  // namespace kwv

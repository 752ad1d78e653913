// What the site and the grid tell the controller of a table view, and the selection.
#include "library/grid/table/custom_table_controller.h"

#include "library/grid/data/view_data.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/site.h"
#include "platform/base/scope.h"
#include "platform/windows/keys.h"

namespace kwv {

TqvCustomGridTableController::TqvCustomGridTableController(TqvCustomGridTableView& view)
    : TqvCustomGridController(view) {}

TqvCustomGridTableView& TqvCustomGridTableController::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridController::GridView());
}

TqvCustomGridTableViewData& TqvCustomGridTableController::ViewData() const { return GridView().ViewData(); }

TqvCustomGridTableViewInfo& TqvCustomGridTableController::ViewInfo() const { return GridView().ViewInfo(); }

// --- keys and mouse

// A key that is held down scrolls faster than paint jobs get their turn.
void TqvCustomGridTableController::KeyDown(int& key, ShiftState shift) {
    const int top_before = top_row_;
    TqvCustomGridController::KeyDown(key, shift);
    if (GridView().IsReleased())
        key = 0;
    else if (top_row_ != top_before)
        Site().Update();
}

void TqvCustomGridTableController::DoKeyDown(int& key, ShiftState shift) {
    TqvCustomGridController::DoKeyDown(key, shift);
    if (TqvCustomGridRecord* const record = FocusedRecord())
        record->KeyDown(key, shift);
    if (key == VK_PRIOR)
        FocusFirstVisibleRecord();
    else if (key == VK_NEXT)
        FocusLastVisibleRecord();
}

void TqvCustomGridTableController::MouseUp(MouseButton button, ShiftState shift, TPoint at) {
    const AtScopeEnd forget([this] { MouseDownCell = {}; });
    TqvCustomGridController::MouseUp(button, shift, at);
}

void TqvCustomGridTableController::CancelMouseOperations() {
    TqvCustomGridController::CancelMouseOperations();
    MouseDownCell = {};
}

// --- the focus of the view and of the grid

void TqvCustomGridTableController::DoFocusChanged() {
    TqvCustomGridController::DoFocusChanged();
    InvalidateFocusedRecord();
}

void TqvCustomGridTableController::ViewLostFocus() {
    TqvCustomGridController::ViewLostFocus();
    InvalidateFocusedRecord();
}

void TqvCustomGridTableController::ControlFocusChanged() {
    TqvCustomGridController::ControlFocusChanged();
    InvalidateSelection();
}

// --- the selection

bool TqvCustomGridTableController::MultiSelect() const { return DataController().IsMultiSelect(); }

int TqvCustomGridTableController::SelectedRecordCount() const { return DataController().GetSelectedCount(); }

TqvCustomGridRecord* TqvCustomGridTableController::SelectedRecord(int index) const {
    return ViewData().RecordAt(DataController().GetSelectedRowIndex(index));
}

void TqvCustomGridTableController::ClearSelection() { DataController().ClearSelection(); }

void TqvCustomGridTableController::SelectAll() { DataController().SelectAll(); }

void TqvCustomGridTableController::InvalidateFocusedRecord() {
    if (TqvCustomGridRecord* const record = FocusedRecord())
        record->Invalidate();
}

// Only the rows in view are asked, the one that is cut off too: a million may be selected.
void TqvCustomGridTableController::InvalidateSelection() {
    const int first = top_row_, last = first + ViewInfo().VisibleRecordCount();
    for (int row = first; row <= last; ++row)
        if (TqvCustomGridRecord* const record = ViewData().GetRecordFromList(row); record && record->Selected())
            record->Invalidate();
    InvalidateFocusedRecord();
}

}  // namespace kwv

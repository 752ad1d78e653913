#include "library/grid/table/record_selection.h"

#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/windows/keys.h"

namespace kwv {

namespace {

// The keys, and whether it is a double click.
ShiftState WithoutButtons(ShiftState shift) { return shift & ~AnyButton; }

}  // namespace

// --- selecting

bool GridRecordSelection::IsInFocusedMultiSelectView() const {
    return controller_.MultiSelect() && controller_.GridView().Focused();
}

void GridRecordSelection::ClearSelection() { controller_.DataController().ClearSelection(); }

void GridRecordSelection::SelectAll() { controller_.DataController().SelectAll(); }

void GridRecordSelection::SelectFocusedRecordOnly() {
    TqvCustomDataController& data = controller_.DataController();
    const bool is_so = data.GetSelectedCount() == 1 && data.IsRowSelected(data.GetFocusedRowIndex());
    if (controller_.MultiSelect() && !is_so)
        data.SelectFocusedRowOnly();
}

void GridRecordSelection::SelectFocusedIfMultiSelect() {
    if (!IsInFocusedMultiSelectView())
        return;
    SetSelectionAnchorRow(controller_.FocusedRowIndex());
    SelectFocusedRecordOnly();
}

// To a special row, being selected means having the focus.
void GridRecordSelection::ToggleFocusedSelection() {
    TqvCustomGridRecord* const record = controller_.FocusedRecord();
    if (record && !record->IsSpecial())
        record->SetSelected(!record->Selected());
}

// Deselecting the anchor's row makes the data controller forget it. Then the range begins anew.
void GridRecordSelection::SelectRangeFromAnchor(OtherRows others) {
    TqvCustomDataController& data = controller_.DataController();
    const int row = data.GetFocusedRowIndex();
    if (row < 0)
        return;
    if (!data.IsSelectionAnchorSet())
        SetSelectionAnchorRow(row);
    data.SelectFromAnchor(row, others == OtherRows::Keep);
}

void GridRecordSelection::SelectRange(OtherRows others, const TqvGridHitTest&) { SelectRangeFromAnchor(others); }

void GridRecordSelection::SetSelectionAnchorRow(int row) {
    if (controller_.ViewData().IsRowIndexInRange(row))
        controller_.DataController().SetSelectionAnchor(row);
}

void GridRecordSelection::UnselectFocusedOnExit(TqvCustomGridRecord* record) {
    if (record && controller_.MultiSelect() &&
        controller_.GridView().OptionsSelection().UnselectFocusedRecordOnExit() &&
        controller_.SelectedRecordCount() == 1 && record->Selected())
        record->SetSelected(false);
}

// --- keys

void GridRecordSelection::FollowKey(int key, ShiftState shift, const FocusedCell& before) {
    if (IsInFocusedMultiSelectView() && IsSelectionKey(key, shift, controller_.FocusedRowIndex() != before.Row))
        ChangeSelectionByKey(key, shift);
}

bool GridRecordSelection::IsSelectionKey(int key, ShiftState shift, bool has_row_changed) const {
    const bool copies = shift == Shift::Ctrl && (key == VK_INSERT || key == 'C');
    return key == VK_SPACE || key == VK_PRIOR || key == VK_NEXT || (has_row_changed && !copies);
}

// Shift+Tab has been used up by now, and extends nothing.
void GridRecordSelection::ChangeSelectionByKey(int key, ShiftState shift) {
    if (key == VK_SPACE && shift == Shift::Ctrl) {
        ToggleFocusedSelection();
    } else if (key != 0 && shift.testFlag(Shift::Shift)) {
        SelectRangeFromAnchor(OtherRows::Clear);
    } else if (shift == Shift::Ctrl) {
        SetSelectionAnchorRow(controller_.FocusedRowIndex());
    } else {
        SelectFocusedIfMultiSelect();
    }
}

// --- mouse

// The second press of a double click leaves alone what the first has selected with Ctrl or Shift.
void GridRecordSelection::FollowMouseDown(const TqvGridHitTest& hit, ShiftState shift) {
    const bool is_repeated = shift.testFlag(Shift::Double) && shift & (Shift::Ctrl | Shift::Shift);
    if (!is_repeated && ShouldSelectOnClick(hit, shift))
        SelectOnMouseDown(hit, shift);
}

void GridRecordSelection::FollowMouseUp(const TqvGridHitTest& hit, ShiftState shift) {
    if (ShouldSelectOnClick(hit, shift))
        SelectOnMouseUp(hit, shift);
}

// Who drags the edge of a row keeps what is selected.
bool GridRecordSelection::ShouldSelectOnClick(const TqvGridHitTest& hit, ShiftState) const {
    return controller_.MultiSelect() && hit.CanFocusRecordOnClick() && !hit.Is(TqvGridHitCode::RowSizingEdge) &&
           hit.Record() && hit.Record() == controller_.FocusedRecord();
}

bool GridRecordSelection::IsToggling(ShiftState shift) const {
    return WithoutButtons(shift) == Shift::Ctrl && CtrlClickToggles();
}

// Who marks one row more and drags all of them away at once has pressed for a double click.
bool GridRecordSelection::CanPostponeUnselect(ShiftState shift) const {
    if (shift.testFlag(Shift::Left) && controller_.EditingController().IsEditing())
        return false;
    const bool may_drag = shift.testFlag(Shift::Right) || controller_.GridView().DragMode() == DragMode::Automatic;
    return !shift.testFlag(Shift::Double) || may_drag;
}

void GridRecordSelection::SelectOnMouseDown(const TqvGridHitTest& hit, ShiftState shift) {
    const ShiftState keys = WithoutButtons(shift);
    if (!keys || keys == Shift::Ctrl)
        SetSelectionAnchorRow(hit.RowIndex);

    if (keys == Shift::Shift)
        SelectRange(OtherRows::Clear, hit);
    else if (keys == (Shift::Shift | Shift::Ctrl))
        SelectRange(ShiftCtrlKeepsSelection() ? OtherRows::Keep : OtherRows::Clear, hit);
    else if (CanPostponeUnselect(shift) && controller_.DataController().IsRowSelected(hit.RowIndex))
        is_unselect_postponed_ = true;
    else if (IsToggling(shift))
        ToggleFocusedSelection();
    else
        SelectOnPlainClick(hit);
}

void GridRecordSelection::SelectOnMouseUp(const TqvGridHitTest& hit, ShiftState shift) {
    if (!is_unselect_postponed_ || !controller_.MouseAim().IsAt(*hit.Record()))
        return;
    if (IsToggling(shift))
        ToggleFocusedSelection();
    else
        SelectFocusedRecordOnly();
}

}  // namespace kwv

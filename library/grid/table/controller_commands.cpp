// The keys of every table view, and the commands on records that they give. A key is offered to these in turn:
//
//     1. the incremental search, while one is going on
//     2. the focused record, which opens its editor, expands or collapses
//     3. the moves and commands below, and those of a descendant
//     4. the selection, which follows the focus
#include "library/foundation/controls/input.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/editing/typed_numbers.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/record_selection.h"
#include "library/grid/view/grid_strings.h"
#include "library/grid/view/site.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/keys.h"

namespace kwv {

namespace {

bool ConfirmDeleting(bool are_several) {
    const MessageDialog question{.Text = are_several ? GridString("sqvGridDeletingSelectedConfirmationText")
                                                     : GridString("sqvGridDeletingFocusedConfirmationText"),
                                 .Caption = GridString("sqvGridDeletingConfirmationCaption"),
                                 .Kind = DialogKind::Confirmation,
                                 .Buttons = {DialogButton::Ok, DialogButton::Cancel}};
    return SystemDialogs().ShowMessage(question) == DialogButton::Ok;
}

}  // namespace

// --- keys

void TqvCustomGridTableController::KeyDown(int& key, ShiftState shift) {
    const int top_before = top_row_;
    IgnoreNextChar = false;
    if (IsIncSearching())
        ProcessIncSearchKey(key, shift);
    const GridRecordSelection::FocusedCell before{FocusedRowIndex(), FocusedItem()};
    const bool may_delete = key == VK_DELETE;  // which leaves no row marked, wherever the focus is then
    if (!GridView().IsReleased())
        TqvCustomGridController::KeyDown(key, shift);
    if (!GridView().IsReleased() && !may_delete)
        Selection().FollowKey(key, shift, before);

    if (GridView().IsReleased())
        key = 0;
    else if (top_row_ != top_before)
        Site().Update();  // a key that is held down scrolls faster than paint jobs get their turn
}

void TqvCustomGridTableController::DoKeyDown(int& key, ShiftState shift) {
    TqvCustomGridController::DoKeyDown(key, shift);
    if (TqvCustomGridRecord* const record = RecordKeysSuppressed ? nullptr : FocusedRecord())
        record->KeyDown(key, shift);
    if (GridView().IsReleased())
        return;
    MoveOnByKey(key, shift);
    RunCommandOfKey(key, shift);
}

void TqvCustomGridTableController::MoveOnByKey(int& key, ShiftState shift) {
    const TqvCustomGridTableOptionsBehavior& options = GridView().OptionsBehavior();
    const Way way = shift.testFlag(Shift::Shift) ? Way::Backward : Way::Forward;
    const ShiftState other_keys = shift & ~ShiftState(Shift::Shift);
    if (key == VK_PRIOR) {
        FocusFirstVisibleRecord();
    } else if (key == VK_NEXT) {
        FocusLastVisibleRecord();
    } else if (key == VK_RETURN && options.GoToNextCellOnEnter() && !other_keys) {
        key = 0;
        FocusNextCell(way, CellMove::FromAnyRow);
    } else if (key == VK_TAB && options.FocusCellOnTab()) {
        if (!other_keys && FocusNextCell(way, CellMove::FromAnyRow))
            key = 0;
        else if (Control() && (other_keys == Shift::Ctrl || (!other_keys && !EditingController().IsEditing())))
            Control()->FocusNextControl(way == Way::Forward);
    }
}

void TqvCustomGridTableController::RunCommandOfKey(int& key, ShiftState shift) {
    const bool is_alone = !shift, is_with_ctrl = shift == Shift::Ctrl;
    if (key == VK_ESCAPE && DataController().IsEditing()) {
        key = 0;
        CancelRecordInEdit();
    } else if (key == VK_INSERT && is_alone && CanInsert(AskOptions::Yes)) {
        InsertOrAppend(NewRecordPlace::BeforeFocused);
    } else if (key == VK_DELETE && (is_alone || is_with_ctrl) && CanDelete(AskOptions::Yes)) {
        key = 0;
        DeleteSelection();
    } else if (key == 'A' && is_with_ctrl) {
        SelectAll();
    } else if ((key == 'C' || key == VK_INSERT) && is_with_ctrl && !EditingController().IsEditing()) {
        GridView().CopyRecordsToClipboard(CopiedRows::Selected);
    } else if (key == VK_DECIMAL && is_alone && FocusedItem() && TypeDecimalSeparator(*FocusedItem(), Site())) {
        key = 0;
    }
}

void TqvCustomGridTableController::KeyPress(QChar& key) {
    TqvCustomGridController::KeyPress(key);
    if (std::exchange(IgnoreNextChar, false))
        return;
    if (TypeIntoSearch(key))
        key = {};
    else if (IsTextModifyingChar(key) && FocusedRecordHasCells() && FocusedItem())
        EditingController().ShowEditorByKey(FocusedItem(), std::exchange(key, {}));
}

// Not every key has a character, and an input method sends characters without a key.
void TqvCustomGridTableController::KeyUp(int& key, ShiftState shift) {
    IgnoreNextChar = false;
    TqvCustomGridController::KeyUp(key, shift);
}

// Keys that move always have a use, and the others as far as the cell can be edited or looked for.
bool TqvCustomGridTableController::HasUseFor(int key, ShiftState shift) const {
    const bool is_with_ctrl = shift == Shift::Ctrl, types = key == VK_SPACE || key == VK_BACK || key >= VK_INSERT;
    if (!types || (is_with_ctrl && (key == 'A' || key == 'C' || key == VK_INSERT)))
        return true;
    const TqvCustomGridRecord* const record = FocusedRecord();
    const bool is_special = record && record->IsSpecial();
    if (key == VK_INSERT)
        return !shift && CanInsert(AskOptions::Yes);
    if (key == VK_DELETE)
        return (!shift || is_with_ctrl) && (is_special || CanDelete(AskOptions::Yes));
    if ((key == VK_ADD || key == VK_SUBTRACT || key == VK_MULTIPLY) && record && record->Expandable())
        return true;
    if (is_with_ctrl && key != 'V' && key != 'X')
        return false;
    const TqvCustomGridTableItem* const searched = is_with_ctrl ? nullptr : GetIncSearchItem();
    return (FocusedRecordHasCells() && FocusedItem() && FocusedItem()->CanEdit()) ||
           (searched && searched->CanIncSearch() && !is_special && !DataController().IsEditing());
}

// Whoever passes an empty cell by Enter, or takes back a record by Escape, doesn't mean a button.
bool TqvCustomGridTableController::ComesBeforeButtons(int key, ShiftState shift) const {
    const bool leads_on = GridView().OptionsBehavior().GoToNextCellOnEnter() && !(shift & ~ShiftState(Shift::Shift));
    return (key == VK_RETURN && leads_on) || (key == VK_ESCAPE && DataController().IsEditing());
}

bool TqvCustomGridTableController::IsEditorNavigationKey(int key, ShiftState) const {
    constexpr int Always[] = {VK_TAB, VK_ESCAPE, VK_PRIOR, VK_NEXT, VK_UP, VK_DOWN, VK_INSERT};
    if (key == VK_LEFT || key == VK_RIGHT)
        return GridView().OptionsBehavior().AlwaysShowEditor();
    return std::ranges::find(Always, key) != std::end(Always);
}

// --- commands

void TqvCustomGridTableController::CancelRecordInEdit() {
    DataController().Cancel();
    if (TqvCustomGridRecord* const record = MultiSelect() && !DataController().IsEditing() ? FocusedRecord() : nullptr)
        record->SetSelected(true);
}

void TqvCustomGridTableController::InsertOrAppend(NewRecordPlace place) {
    TqvCustomDataController& data = DataController();
    GridView().SetFocused(true);
    if (GridView().IsReleased())
        return;
    const bool had_editor = EditingController().IsEditing();
    // While there is a new-item row, a record that is appended begins in that.
    const bool can_append = ViewData().HasNewItemRecord() ? TqvCustomGridTableController::CanAppend(AskOptions::No)
                                                          : CanAppend(AskOptions::No);
    if (place == NewRecordPlace::AtEnd && can_append)
        data.Append();
    else if (place == NewRecordPlace::BeforeFocused && CanInsert(AskOptions::No))
        data.Insert();
    if (GridView().IsReleased() || !data.GetEditState().testFlag(TqvDataEditState::Inserting))
        return;
    MakeFocusedRecordVisible();  // it may have the row of the one that had the focus out of view
    if (GridView().IsReleased() || !GridView().OptionsBehavior().FocusFirstCellOnNewRecord())
        return;
    FocusFirstCell();
    if (had_editor)
        EditingController().ShowEditor();
}

// The row of a group stands for all its records, and the question says so.
void TqvCustomGridTableController::DeleteSelection(const std::function<bool()>& confirm) {
    TqvCustomDataController& data = DataController();
    const int selected = MultiSelect() ? SelectedRecordCount() : 0, row = FocusedRowIndex();
    const bool means_selection = selected > 1 || (selected == 1 && !data.IsRowSelected(row));
    if (!CanDelete(AskOptions::No) || (!means_selection && row < 0))
        return;
    const bool are_several = means_selection || data.RecordsOfRow(row).size() > 1;
    const bool asks = GridView().OptionsData().DeletingConfirmation();
    const auto ask = [&] {
        return (!confirm || confirm()) && !GridView().IsReleased() && (!asks || ConfirmDeleting(are_several)) &&
               !GridView().IsReleased();
    };
    if (means_selection)
        data.DeleteSelection(ask);
    else
        data.DeleteFocused(ask);
}

}  // namespace kwv

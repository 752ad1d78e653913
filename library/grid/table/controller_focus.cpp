// The focus of a table view: which row and which item have it, and how it moves on.
#include "library/editors/control/custom_edit.h"
#include "library/grid/columns/table_item.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/record_selection.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

FoundIndex FindNextIndex(int from, int count, Way way, Cycle cycle, const std::function<bool(int)>& test) {
    FoundIndex found;
    const bool enters_from_behind = way == Way::Backward && (from < 0 ? cycle == Cycle::Yes : from >= count);
    int index = enters_from_behind ? count : std::max(from, -1);
    for (int tests = 0; tests < count; ++tests) {
        index += int(way);
        if (index < 0 || index >= count) {
            if (cycle == Cycle::No)
                break;
            index = way == Way::Forward ? 0 : count - 1;
            found.Wrapped = true;
        }
        if (test(index))
            return {index, found.Wrapped};
    }
    return found;
}

// --- the focused row

int TqvCustomGridTableController::FocusedRowIndex() const { return DataController().GetFocusedRowIndex(); }

int TqvCustomGridTableController::GetStartOfStep(Way way) const {
    const int lost = GridView().DataController().GetLostFocusRowIndex();
    if (lost < 0)
        return FocusedRowIndex();
    return way == Way::Forward ? std::min(lost, ViewData().RecordCount() - 1) - 1 : std::max(lost, 1);
}

void TqvCustomGridTableController::SetFocusedRowIndex(int row) {
    if (EditingController().ExitFailed())
        return;
    TqvCustomGridRecord* const record = ViewData().RecordAt(row);
    if ((record && !record->CanFocus()) || GridView().IsReleased())
        return;
    const int before = FocusedRowIndex();
    if (const TqvCustomEdit* const editor = EditingController().Editor();
        row != before && editor && editor->HasShownPopupWindow())
        EditingController().HideEditor(TypedValue::Accept);  // the data doesn't know yet what was typed into the popup
    if (!DataController().ChangeFocusedRowIndex(row) || GridView().IsReleased() || !FocusViewOnRecordFocus)
        return;
    const bool enters_detail = GridView().IsDetail() && !GridView().Focused();
    if (FocusedRecord())
        GridView().SetFocused(true);
    if (FocusedRowIndex() == before || enters_detail)
        MakeFocusedRecordVisible();
}

TqvCustomGridRecord* TqvCustomGridTableController::FocusedRecord() const {
    return ViewData().RecordAt(FocusedRowIndex());
}

void TqvCustomGridTableController::SetFocusedRecord(TqvCustomGridRecord* record) {
    SetFocusedRowIndex(record ? record->Index() : -1);
}

bool TqvCustomGridTableController::IsRecordFocused(const TqvCustomGridRecord& record) const {
    return record.IsFocused();
}

bool TqvCustomGridTableController::FocusedRecordHasCells() const {
    const TqvCustomGridRecord* const record = FocusedRecord();
    return record && record->HasCells();
}

bool TqvCustomGridTableController::FocusedRecordHasFocusableCells() const {
    return FocusedRecordHasCells() && FocusedRecord()->CanFocusCells();
}

void TqvCustomGridTableController::FocusedRecordChanged(const TqvGridFocusMove& move) {
    keeps_focused_row_in_view_ = false;  // it is brought into view, wherever it was
    EditingController().FollowFocusMove(move);
    if (move.Row >= 0 && move.Row == FocusedRowIndex() && !DataController().IsSelectionAnchorSet())
        DataController().SetSelectionAnchor(move.Row);
    // Moves that wait are joined, but a row in between may have been laid out while it had the focus.
    if (const TqvGridControl* const grid = GridView().Control(); grid && grid->IsChangeLocked())
        if (TqvCustomGridRecord* const left = ViewData().GetRecordFromList(move.PreviousRow))
            left->Invalidate();
    TqvGridChange change(TqvGridChange::FocusedRecord, &GridView());
    change.Focus = move;
    GridView().PostChange(change);
}

FoundIndex TqvCustomGridTableController::FindNextRecord(int from, Way way, Cycle cycle) const {
    return FindNextIndex(from, ViewData().RecordCount(), way, cycle, [this](int row) {
        TqvCustomGridRecord* const record = ViewData().RecordAt(row);
        return record && record->CanFocus();
    });
}

bool TqvCustomGridTableController::IsAtFirstRecord() const { return GridView().DataController().IsAtFirstRecord(); }

bool TqvCustomGridTableController::IsAtLastRecord() const { return GridView().DataController().IsAtLastRecord(); }

bool TqvCustomGridTableController::FocusRowIndex(int row) {
    SetFocusedRowIndex(row);
    return FocusedRowIndex() == row;
}

bool TqvCustomGridTableController::FocusNextRecord(int from, Way way, Cycle cycle, DetailMove details) {
    const KeepLateObjects keep;
    const TqvGridDataController& data = GridView().DataController();
    const bool is_new_at_end = from >= 0 && ((data.IsEditingUnsaved() && IsAtLastRecord()) || data.IsSavedAtEnd());
    // Where the order takes a new record away from the end, others follow it. Whoever types one after the other means
    // to begin the next, and would write over those.
    const bool begins_another = way == Way::Forward && is_new_at_end && CanAppend(AskOptions::Yes);
    if (PrepareFocusChange(from, way, begins_another))
        return true;
    SelectTypedText();
    if (begins_another && !DataController().IsEditing()) {
        InsertOrAppend(NewRecordPlace::AtEnd);
        return true;
    }
    from = LoadNextRow(from, way, cycle);
    if (TqvCustomGridRecord* const next = FindRecordToFocus(from, way, cycle, details)) {
        MoveFocusTo(*next);
        return true;
    }
    const bool is_in_empty_record = DataController().GetEditState() == TqvDataEditState::Inserting;
    if (way == Way::Backward || is_in_empty_record || !CanAppend(AskOptions::Yes))
        return details != DetailMove::Stay && FocusOutOfDetail(way, cycle);
    InsertOrAppend(NewRecordPlace::AtEnd);
    return true;
}

void TqvCustomGridTableController::SelectTypedText() {
    if (TqvCustomEdit* const edit = EditingController().Editor())
        edit->SelectAll();
}

int TqvCustomGridTableController::LoadNextRow(int from, Way way, Cycle cycle) {
    TqvCustomDataController& data = DataController();
    if (!data.IsGridMode())
        return from;
    const int last = way == Way::Forward ? ViewData().RecordCount() - 1 : 0;
    if (from >= 0)
        return from == last ? from - data.ScrollGridMode(int(way)) : from;
    if (way == Way::Forward)
        data.GotoFirst();
    else if (cycle == Cycle::Yes)
        data.GotoLast();
    return from;
}

// --- the focused item

void TqvCustomGridTableController::SetFocusedItem(TqvCustomGridTableItem* item) {
    const KeepLateObjects keep;
    if (item && (GridView().IndexOfItem(item) < 0 || !item->CanFocus(FocusedRecord())))
        return;
    if (item == focused_item_)
        return MakeFocusedItemVisible();
    EditingController().HideEditor(TypedValue::Accept);
    if (item == focused_item_ || (item && GridView().IndexOfItem(item) < 0))  // by a handler
        return;
    FocusedItemChanged(std::exchange(focused_item_, item));
    CheckEditing();
}

int TqvCustomGridTableController::FocusedItemIndex() const {
    return focused_item_ ? focused_item_->VisibleIndex() : -1;
}

void TqvCustomGridTableController::FocusedItemChanged(TqvCustomGridTableItem* previous) {
    Selection().FocusedItemChanged();
    if (GridView().IsLoading() || GridView().IsDestroying())
        return;
    CancelIncSearch();
    MakeFocusedItemVisible();
    for (TqvCustomGridTableItem* const item : {previous, focused_item_})
        if (TqvCustomGridRecord* const record = FocusedRecord())
            record->Invalidate(item);
    if (!previous || !focused_item_)
        GridView().RefreshNavigators();
    GridView().FireFocusedItemChanged(previous, focused_item_);
}

FoundIndex TqvCustomGridTableController::FindNextItem(int from, Way way, Cycle cycle,
                                                      TqvCustomGridRecord* record) const {
    const TqvCustomGridTableView& view = GridView();
    return FindNextIndex(from, view.VisibleItemCount(), way, cycle,
                         [&](int index) { return view.VisibleItem(index).CanFocus(record); });
}

// No record follows a special row: behind its last cell comes its first.
bool TqvCustomGridTableController::FocusNextItem(int from, Way way, AtRowEnd at_end) {
    const FoundIndex next = FindNextItem(from, way, at_end == AtRowEnd::Stop ? Cycle::No : Cycle::Yes, FocusedRecord());
    if (next.Index < 0 || !CanFocusNextItem(from, next.Index, way, at_end))
        return false;
    TqvCustomGridTableItem& item = GridView().VisibleItem(next.Index);
    if (next.Wrapped && at_end == AtRowEnd::NextRecord) {
        const TqvCustomGridRecord* const record = FocusedRecord();
        // Such a record was begun in the new-item row, and saved while somebody looked elsewhere.
        const bool begins_another =
            way == Way::Forward && GridView().DataController().IsSavedAtEnd() && ViewData().NewItemRecord();
        const auto focus_next = [&] {
            if (!begins_another)
                return FocusNextRecord(FocusedRowIndex(), way);
            const KeysWait wait;
            SetFocusedRecord(ViewData().NewItemRecord());
            return NewItemRowFocused();
        };
        const TqvCustomGridTableItem* const left = focused_item_;
        if (NewItemRowFocused())
            DataController().Post();  // and the row is ready for the next record
        else if (!(record && record->IsSpecial()) && !focus_next())
            return false;
        if (focused_item_ != left)  // somebody has clicked on another cell meanwhile
            return true;
    }
    SetFocusedItem(&item);
    return true;
}

bool TqvCustomGridTableController::FocusNextCell(Way way, CellMove reach) {
    const bool may_leave_row = reach != CellMove::InRow && GridView().OptionsBehavior().FocusCellOnCycle();
    if (FocusedRecordHasFocusableCells()) {
        const bool goes_on =
            FocusNextItem(FocusedItemIndex(), way, may_leave_row ? AtRowEnd::NextRecord : AtRowEnd::Stop);
        if (!goes_on || FocusedRecord())  // else its source has taken the record away, with the value
            return goes_on;
    }
    if (!may_leave_row || reach != CellMove::FromAnyRow || !FocusNextRecord(GetStartOfStep(way), way))
        return false;
    if (FocusedRecordHasFocusableCells())
        FocusNextItem(-1, way, AtRowEnd::Cycle);
    return true;
}

}  // namespace kwv

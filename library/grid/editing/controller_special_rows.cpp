// The focus of the table view in its special rows. From the top it goes: filter row, new-item row, records.
#include "library/data/controller/filtering/data_filter.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/special_rows.h"
#include "library/grid/editing/table_editing_controller.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"

namespace kwv {

std::unique_ptr<TqvGridEditingController> TqvGridTableController::CreateEditingController() {
    return std::make_unique<TqvGridTableEditingController>(*this);
}

// --- which row has the focus

bool TqvGridTableController::IsFilterRowFocused() const {
    const TqvGridFilterRow* const row = ViewData().FilterRow();
    return row && row->Selected();
}

bool TqvGridTableController::IsNewItemRowRecordFocused() const {
    return ViewData().HasNewItemRecord() && NewItemRowFocused() && !IsFilterRowFocused();
}

TqvCustomGridRecord* TqvGridTableController::FocusedRecord() const {
    if (IsFilterRowFocused())
        return ViewData().FilterRow();
    return IsNewItemRowRecordFocused() ? ViewData().NewItemRecord() : TqvCustomGridTableController::FocusedRecord();
}

void TqvGridTableController::SetFocusedRecord(TqvCustomGridRecord* record) {
    const KeepLateObjects keep;
    TqvCustomGridRecord* const focused = FocusedRecord();
    if (focused && focused->IsSpecial() && focused != record && (!record || IsFilterRowFocused())) {
        focused->SetSelected(false);
        if (record && !record->IsSpecial())  // the filter may have changed the rows
            record = ViewData().RecordAt(record->Index());
        if (!record || GridView().IsDestroying())
            return;
    }
    if (!record || !record->IsSpecial())
        return TqvCustomGridTableController::SetFocusedRecord(record);
    if (EditingController().ExitFailed())
        return;
    record->SetSelected(true);
    if (!record->Selected() || GridView().IsDestroying())
        return;
    GridView().SetFocused(true);
    if (!FocusedItem())
        FocusFirstCell();
}

// Applying a condition moves the data controller's focus, and must not take the keys from the filter row. Neither must
// others who delete the record that has it, or change it so that the filter hides it.
void TqvGridTableController::FocusedRecordChanged(const TqvGridFocusMove& move) {
    if (IsFilterRowFocused() && ViewData().FilterRow()->IsApplyingValue())
        return;
    const bool is_other_record = move.Record != move.PreviousRecord || move.NewItemRowChanged;
    const bool has_gone = move.PreviousRow >= 0 && !move.NewItemRowChanged &&
                          (move.PreviousRecord < 0 || DataController().GetFilteredIndex(move.PreviousRecord) < 0);
    if (IsFilterRowFocused() && is_other_record && !has_gone)
        ViewData().FilterRow()->SetSelected(false);
    TqvCustomGridTableController::FocusedRecordChanged(move);
}

void TqvGridTableController::ViewLostFocus() {
    if (IsSpecialRowFocused() && !GridView().IsDestroying())
        SetFocusedRecord(nullptr);
    TqvCustomGridTableController::ViewLostFocus();
}

// --- the filter row, of whose focus the data controller knows nothing

void TqvGridTableController::PrepareFilterRowFocusChange(bool focusing) {
    const bool is_gone = GridView().IsDestroying() || !ViewData().IsFilterRowVisible();
    EditingController().HideEditor(is_gone ? TypedValue::Discard : TypedValue::Accept);
    if (focusing && DataController().PostIfEditing())
        SetNewItemRowFocused(false);
}

// A column that can be filtered need not take the focus in the records.
void TqvGridTableController::AnnounceFilterRowFocus() {
    const int row = FocusedRowIndex(), record = DataController().GetFocusedRecordIndex();
    TqvCustomGridTableController::FocusedRecordChanged({row, row, record, record, NewItemRowFocused()});
    if (!IsFilterRowFocused() && FocusedItem() && !FocusedItem()->CanFocus(FocusedRecord()))
        FocusedItem()->SetFocused(false);
    GridView().RefreshNavigators();
}

void TqvGridTableController::AppendFilterWildcard(Variant& value) const {
    const QChar wildcard = DataController().Filter().PercentWildcard();
    if (const QString text = value.IsText() ? value.ToString() : QString(); !text.isEmpty() && !text.endsWith(wildcard))
        value = Variant::Text(text + wildcard);
}

void TqvGridTableController::StripFilterWildcard(Variant& value) const {
    if (value.IsText() && value.ToString().endsWith(DataController().Filter().PercentWildcard()))
        value = Variant::Text(value.ToString().chopped(1));
}

// --- steps

bool TqvGridTableController::FocusIntoSpecialRows() {
    if (IsFilterRowFocused())
        return false;
    TqvCustomGridRecord* above = ViewData().NewItemRecord();
    if (!above || IsNewItemRowRecordFocused())
        above = ViewData().FilterRow();
    if (!above || !(IsNewItemRowRecordFocused() || IsAtFirstRecord()))
        return false;
    SetFocusedRecord(above);
    return true;
}

// The editor of the filter row closes first: its value decides which row is on top.
bool TqvGridTableController::FocusOutOfSpecialRows() {
    if (!IsSpecialRowFocused())
        return false;
    TqvCustomGridRecord* below = nullptr;
    if (IsFilterRowFocused()) {
        EditingController().HideEditor(TypedValue::Accept);
        below = ViewData().NewItemRecord();
    }
    if (!below)
        below = ViewData().RecordAt(FindNextRecord(TopRowIndex() - 1, Way::Forward, Cycle::No).Index);
    if (!below || GridView().IsDestroying())
        return false;
    SetFocusedRecord(below);
    return true;
}

// --- permissions

bool TqvGridTableController::CanAppend(AskOptions ask) const {
    return TqvCustomGridTableController::CanAppend(ask) && !ViewData().HasNewItemRecord();
}

bool TqvGridTableController::CanInsert(AskOptions ask) const {
    return TqvCustomGridTableController::CanInsert(ask) && !IsFilterRowFocused();
}

bool TqvGridTableController::CanDelete(AskOptions ask) const {
    return TqvCustomGridTableController::CanDelete(ask) && !IsSpecialRowFocused();
}

bool TqvGridTableController::CanEditData() const {
    return TqvCustomGridTableController::CanEditData() && !IsFilterRowFocused();
}

}  // namespace kwv

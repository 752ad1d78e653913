// How the records that a data controller shows are edited, made and deleted.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"

namespace kwv {

// ---- editing ----

void TqvCustomDataController::Append() { editing_.Append(); }
void TqvCustomDataController::Insert() { editing_.Insert(); }
void TqvCustomDataController::Edit() { editing_.Edit(); }
void TqvCustomDataController::Post(bool force) { editing_.Post(force); }
void TqvCustomDataController::Cancel() { editing_.Cancel(); }

bool TqvCustomDataController::PostIfEditing() {
    const WeakLink<TqvCustomDataController> alive(*this);
    editing_.Post(false);
    return bool(alive);
}

int TqvCustomDataController::GetEditingRecordIndex() const {
    if (editing_.IsEditing())
        return editing_.Edited().Record;
    return focus_.Record >= 0 ? focus_.Record : NoRecord;
}

bool TqvCustomDataController::EditItem(int item) {
    const bool has_values = FieldOf(item).ValueDef() || CustomDataSource();
    if (!has_values || !IsItemEditable(item))
        return false;
    editing_.EditRecord();
    return editing_.IsEditing();
}

bool TqvCustomDataController::SetEditValue(int item, const Variant& value, TqvEditValueSource source) {
    if (!EditItem(item))
        return false;
    const WeakLink<TqvCustomDataController> alive(*this);
    editing_.SetValue(item, value, source);
    if (alive && options_.testFlag(TqvDataControllerOption::ImmediatePost))
        Post();
    return true;
}

Variant TqvCustomDataController::GetEditValue(int item) const {
    const int record = GetEditingRecordIndex();
    return is_new_item_row_focused_ && !IsEditing() ? Variant::Null() : GetValue(record, item);
}

// ---- the row for a new record ----

void TqvCustomDataController::SetUseNewItemRowForEditing(bool value) {
    if (uses_new_item_row_ == value)
        return;
    const WeakLink<TqvCustomDataController> alive(*this);
    const Updating update(*this);
    Cancel();
    if (!alive)
        return;
    ClearSelection();
    uses_new_item_row_ = value;
    DataChanged(DataChangeKind::Everything);
}

void TqvCustomDataController::SetNewItemRowFocused(bool value) {
    if (is_new_item_row_focused_ == value)
        return;
    const WeakLink<TqvCustomDataController> alive(*this);
    MoveFocusToNewItemRow(value);
    const bool inserts = alive && value && uses_new_item_row_ && !editing_.IsInserting() &&
                         options_.testFlag(TqvDataControllerOption::InsertOnNewItemRowFocusing);
    if (inserts)
        Insert();
}

void TqvCustomDataController::MoveFocusToNewItemRow(bool value) {
    if (is_new_item_row_focused_ == value)
        return;
    const WeakLink<TqvCustomDataController> alive(*this);
    const Updating update(*this);
    if (value)
        FocusRow(-1);
    else if (!IsOwnerDestroying())
        PostIfEditing();
    if (!alive)
        return;
    is_new_item_row_focused_ = value;
    focus_.NewItemRowChanged = true;
    Change(ViewChange::NewItemRow);
}

// ---- deleting ----

void TqvCustomDataController::DeleteFocused() {
    if (focus_.Row >= 0)
        DeleteRows({focus_.Row});
}

void TqvCustomDataController::DeleteSelection() {
    std::vector<int> rows;
    for (int i = 0; i < GetSelectedCount(); ++i)
        rows.push_back(GetSelectedRowIndex(i));
    DeleteRows(rows);
}

void TqvCustomDataController::DeleteRows(const std::vector<int>& rows) {
    if (rows.empty())
        return;
    std::vector<int> records;
    for (const int row : rows)
        std::ranges::copy(RecordsOfRow(row), std::back_inserter(records));
    std::ranges::sort(records);
    records.erase(std::ranges::unique(records).begin(), records.end());

    const WeakLink<TqvCustomDataController> alive(*this);
    const Updating update(*this);
    focus_after_delete_ = FocusWithout(records);
    selection_.Clear();
    for (auto record = records.rbegin(); record != records.rend(); ++record) {
        events_.OnBeforeDelete(*this, *record);
        if (!alive)
            return;
        if (*record < RecordCount())  // the handler may have deleted some itself
            DeleteRecord(*record);
        events_.OnAfterDelete(*this);
        if (!alive)
            return;
    }
    focus_.Record = focus_after_delete_.Record;
    focus_.Level = focus_after_delete_.Level;
}

// What has the focus when these records are gone: the focused row itself if it stays, else the next or the previous
// one. With groups it is rather the one that stands at the same level.
TqvCustomDataController::RowFocus TqvCustomDataController::FocusWithout(const std::vector<int>& deleted) const {
    const auto after = [&](int row) -> RowFocus {  // with a record that stays; −1: none in this row does
        const auto stays = [&](int record) { return !std::ranges::binary_search(deleted, record); };
        const std::vector<int> records = RecordsOfRow(row);
        const auto found = std::ranges::find_if(records, stays);
        return {.Row = row, .Record = found == records.end() ? -1 : *found, .Level = GetRowInfo(row).Level};
    };
    if (focus_.Row < 0)
        return {};
    RowFocus next, previous;
    for (int row = focus_.Row; row < RowCount() && next.Record < 0; ++row)
        next = after(row);
    for (int row = focus_.Row - 1; row >= 0 && previous.Record < 0; --row)
        previous = after(row);
    const bool next_is_best = next.Row == focus_.Row || next.Level == focus_.Level || previous.Level != focus_.Level;
    return previous.Record < 0 || (next.Record >= 0 && next_is_best) ? next : previous;
}

// ---- bookmark ----

void TqvCustomDataController::SaveBookmark() {
    if (bookmark_ == focus_.Record)
        return;
    bookmark_ = focus_.Record;
    Send(Report::Bookmark);
}

void TqvCustomDataController::ClearBookmark() {
    if (std::exchange(bookmark_, -1) >= 0)
        Send(Report::Bookmark);
}

// ---- what refers to records ----

void TqvCustomDataController::RecordsMoved(const RecordShift& shift) {
    editing_.RecordsMoved(shift);
    selection_.ShiftRecords(shift);
    if (shift.HasDeleted(bookmark_))
        ClearBookmark();
    for (int* const record :
         {&focus_.Record, &reported_focus_.Record, &focus_after_delete_.Record, &focus_after_post_.Record, &bookmark_})
        *record = shift.HasDeleted(*record) ? -1 : shift.NumberOf(*record);
    details_->RecordsMoved(shift);
}

void TqvCustomDataController::RecordsReplaced() {
    editing_.Reset();
    selection_.Clear();
    details_->Clear();
    RecordsMoved({RecordCount(), RecordCount() - std::numeric_limits<int>::max()});
    DataChanged(DataChangeKind::Added);
}

// It has its former values again. They may concern all that is shown.
void TqvCustomDataController::RecordRestored(int record) {
    data_change_ = TqvDataChangedInfo();
    RecordChanged(record, nullptr);
}

}  // namespace kwv

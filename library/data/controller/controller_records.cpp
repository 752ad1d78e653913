// The records of a data controller: their values, their coming and going, and which one is edited.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/data_details.h"
#include "library/data/data_strings.h"
#include "library/data/values/text_match.h"
#include "platform/base/scope.h"

using Kind = DataChangeKind;

// ---- values ----

Variant TqvCustomDataController::GetValue(int record, int item) const {
    CheckRecord(record);
    return GetRecordValue(record, FieldOf(item));
}

bool TqvCustomDataController::IsOfSource(int record, const TqvCustomDataField& field) const {
    return record >= 0 && CustomDataSource() && !field.IsInternal();
}

Variant TqvCustomDataController::GetRecordValue(int record, const TqvCustomDataField& field) const {
    if (IsOfSource(record, field))
        return source_records_.GetValue(record, field.Index());
    return field.ValueDef() ? storage_.GetValue(record, *field.ValueDef()) : Variant::Null();
}

Variant TqvCustomDataController::GetSortingValue(int record, const TqvCustomDataField& field, SortPurpose) const {
    return GetRecordValue(record, field);
}

Variant TqvCustomDataController::GetFilterRecordValue(int record, const TqvCustomDataField& field) const {
    return GetRecordValue(record, field);
}

QString TqvCustomDataController::GetDisplayText(int record, int item) const {
    CheckRecord(record);
    return GetRecordDisplayText(record, FieldOf(item));
}

QString TqvCustomDataController::GetRecordDisplayText(int record, const TqvCustomDataField& field) const {
    if (IsOfSource(record, field))
        return source_records_.GetDisplayText(record, field.Index());
    return field.ValueDef() ? storage_.GetDisplayText(record, *field.ValueDef()) : QString();
}

void TqvCustomDataController::StoreRecordValue(int record, const TqvCustomDataField& field, const Variant& value) {
    if (IsOfSource(record, field))
        source_records_.SetValue(record, field.Index(), value);
    else if (field.ValueDef())
        storage_.StoreValue(record, *field.ValueDef(), value);
}

void TqvCustomDataController::SetValue(int record, int item, const Variant& value) {
    CheckRecord(record);
    StoreRecordValue(record, FieldOf(item), value);
    DataChanged(Kind::Value, item, record);
}

void TqvCustomDataController::SetDisplayText(int record, int item, const QString& text) {
    CheckRecord(record);
    if (const TqvValueDef* const def = FieldOf(item).ValueDef())
        storage_.StoreDisplayText(record, *def, text);
    DataChanged(Kind::Value, item, record);
}

int TqvCustomDataController::FindRecordByDisplayText(int start, int item, const QString& text, bool partial, bool wrap,
                                                     bool forward) const {
    const int count = list_.Count();
    if (start < 0 || start >= count)
        return -1;
    const int last = forward ? count - 1 : 0;
    int left = std::abs(last - start) + 1;
    if (wrap && start != 0)
        left = count;
    for (int place = start; left > 0; --left) {
        if (TextMatchesPattern(GetDisplayText(list_[place], item), text, partial))
            return list_[place];
        place = place == last ? count - 1 - last : place + (forward ? 1 : -1);
    }
    return -1;
}

// ---- coming and going ----

void TqvCustomDataController::SetRecordCount(int count) {
    const int old_count = RecordCount();
    count = std::max(count, 0);
    if (count == old_count)
        return;
    const DataUpdate update(*this);
    if (CustomDataSource()) {
        while (RecordCount() < count)
            AppendRecord();
        while (RecordCount() > count)
            DeleteRecord(RecordCount() - 1);
        return;
    }
    storage_.SetRecordCount(count);
    for (int record = old_count - 1; record >= count; --record)
        RecordsMoved(record, -1);
    DataChanged(count > old_count ? Kind::Added : Kind::Deleted);
}

int TqvCustomDataController::AppendRecord() {
    source_records_.Insert(RecordCount());
    const int record = storage_.AppendRecord();
    DataChanged(Kind::Added);
    return record;
}

int TqvCustomDataController::InsertRecord(int record) {
    if (record == RecordCount() || (CustomDataSource() && !CustomDataSource()->CanInsert()))
        return AppendRecord();
    CheckRecord(record);
    source_records_.Insert(record);
    storage_.InsertRecordAt(record);
    RecordsMoved(record, 1);
    DataChanged(Kind::Added);
    return record;
}

void TqvCustomDataController::DeleteRecord(int record) {
    CheckRecord(record);
    if (record < 0)
        return editing_.Reset();
    source_records_.Delete(record);
    storage_.DeleteRecord(record);
    RecordsMoved(record, -1);
    DataChanged(Kind::Deleted);
}

void TqvCustomDataController::LoadRecords(int count, TqvValueDefReader& reader) {
    RequireOwnRecords();
    const DataUpdate update(*this);
    ForgetRecords();                                // what was read stays when the reader throws
    storage_.BeginBulkLoad(count);
    const AtScopeEnd loaded([this] { storage_.EndBulkLoad(); });
    for (int record = 0; record < count; ++record)
        storage_.FillRecordFromReader(storage_.AppendRecord(), reader);
}

void TqvCustomDataController::ForgetRecords() {
    editing_.Reset();
    storage_.Clear();
    details_->Clear();
    focus_ = {};
    selection_.Clear();
    ClearBookmark();
    DataChanged(Kind::Added);
}

// ---- records of a source ----

void TqvCustomDataController::RequireOwnRecords() const {
    if (CustomDataSource())
        throw EqvInvalidDataControllerOperation(DataString("qvSDataProviderModeError"));
}

void TqvCustomDataController::SetCustomDataSource(TqvCustomRecordSource* source) {
    if (CustomDataSource() == source)
        return;
    const DataUpdate update(*this);
    source_records_.Attach(source);
    ForgetRecords();
    storage_.SetKeptValuesOnly(source != nullptr);
    ReloadData();
}

void TqvCustomDataController::ReloadData() {
    if (!CustomDataSource() || source_records_.IsBusy())
        return;
    const DataUpdate update(*this);
    const int old_count = RecordCount();
    source_records_.Load();
    storage_.SetRecordCount(source_records_.Count());
    RecordsReplaced(old_count);
}

// By others. Their place says which ones are still selected or focused.
void TqvCustomDataController::RecordsReplaced(int old_count) {
    editing_.Reset();
    selection_.Clear();
    details_->Clear();
    for (int record = old_count - 1; record >= RecordCount(); --record)
        RecordsMoved(record, -1);
    DataChanged(Kind::Added);
}

void TqvCustomDataController::SourceValueChanged(int number, int item) {
    const int record = source_records_.IsBusy() ? -1 : source_records_.Find(number);
    if (record >= 0)
        DataChanged(Kind::Value, item, record);
}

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
    if (!FieldOf(item).ValueDef() || !IsItemEditable(item))
        return false;
    editing_.EditRecord();
    return editing_.IsEditing();
}

void TqvCustomDataController::SetEditValue(int item, const Variant& value, TqvEditValueSource source) {
    if (!EditItem(item))
        return;
    const WeakLink<TqvCustomDataController> alive(*this);
    editing_.SetValue(item, value, source);
    if (alive && options_.testFlag(TqvDataControllerOption::ImmediatePost))
        Post();
}

Variant TqvCustomDataController::GetEditValue(int item) const {
    const int record = GetEditingRecordIndex();
    return is_new_item_row_focused_ && !IsEditing() ? Variant::Null() : GetValue(record, item);
}

// ---- the row for a new record ----

int TqvCustomDataController::GetNewItemRecordIndex() {
    if (new_item_record_ == 0)
        new_item_record_ = storage_.AppendInternalRecord();
    return new_item_record_;
}

void TqvCustomDataController::SetUseNewItemRowForEditing(bool value) {
    if (uses_new_item_row_ == value)
        return;
    const WeakLink<TqvCustomDataController> alive(*this);
    const DataUpdate update(*this);
    Cancel();
    if (!alive)
        return;
    ClearSelection();
    uses_new_item_row_ = value;
    DataChanged(Kind::Everything);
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
    const DataUpdate update(*this);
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
    const DataUpdate update(*this);
    focus_after_delete_ = FocusWithout(records);
    ClearSelection();
    for (auto record = records.rbegin(); record != records.rend(); ++record) {
        if (const RecordEvent event = events_.OnBeforeDelete)
            event(*this, *record);
        if (!alive)
            return;
        if (*record < RecordCount())                // the handler may have deleted some itself
            DeleteRecord(*record);
        if (const NotifyEvent event = events_.OnAfterDelete)
            event(*this);
        if (!alive)
            return;
    }
    is_focused_row_selected_ = true;
    focus_.Record = focus_after_delete_.Record;
    focus_.Level = focus_after_delete_.Level;
}

// What has the focus when these records are gone: the focused row itself if it stays, else the next or the previous one.
// With groups it is rather the one that stands at the same level.
TqvCustomDataController::RowFocus TqvCustomDataController::FocusWithout(const std::vector<int>& deleted) const {
    const auto after = [&](int row) -> RowFocus {   // with a record that stays; −1: none in this row does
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

// Records from this one on have other numbers now, or it was deleted.
void TqvCustomDataController::RecordsMoved(int from, int by) {
    editing_.RecordsMoved(from, by);
    selection_.ShiftRecords(from, by);
    if (by < 0 && bookmark_ == from)
        ClearBookmark();
    for (int* const record : {&focus_.Record, &reported_focus_.Record, &focus_after_delete_.Record,
                              &focus_after_post_.Record, &bookmark_})
        if (by < 0 && *record == from)
            *record = -1;
        else if (*record >= from)
            *record += by;
    details_->RecordsMoved(from, by);
}

// It has its former values again. They may concern all that is shown.
void TqvCustomDataController::RecordRestored(int record) {
    data_change_ = TqvDataChangedInfo();
    RecordChanged(record, nullptr);
}

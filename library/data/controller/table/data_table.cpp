#include "library/data/controller/table/data_table.h"

#include "library/data/data_strings.h"
#include "platform/base/guard.h"
#include "platform/base/scope.h"
#include "platform/objects/component.h"

namespace kwv {

using Kind = DataChangeKind;

namespace {

[[noreturn]] void Fail(StringOf<DataStrings> text) { throw EqvInvalidDataControllerOperation(DataString(text)); }

// The field that a source knows: an internal one may show the values of an item.
const TqvCustomDataField& KnownField(const TqvCustomDataField& field) {
    return field.IsInternal() && field.Reference() ? *field.Reference() : field;
}

}  // namespace

// ---- items ----

TqvCustomDataField& DataTable::AddItem(TPersistent* item) {
    if (fields_.FindByItem(item))
        Fail("qvSDataItemExistError");
    return fields_.Add(item);
}

void DataTable::RemoveItem(TPersistent* item) {
    TqvCustomDataField* const field = fields_.FindByItem(item);
    if (!field)
        return;
    const Updating update(*this);
    ItemRemovedListeners.Tell(item);
    FieldRemoving(*field);
    fields_.Remove(*field);
}

void DataTable::SyncItemIndexes() {
    for (int i = 0; i < ItemCount(); ++i)
        fields_.Place(GetItem(i), i);
    ItemsMoved();
}

TqvCustomDataField& DataTable::FieldOf(int item) const {
    if (item < 0 || item >= ItemCount())
        Fail("qvSDataItemIndexError");
    return fields_[item];
}

void DataTable::SetItemValueTypeClass(int item, const TqvValueType* type) {
    TqvCustomDataField& field = FieldOf(item);
    if (field.ValueType() == type)
        return;
    const Updating update(*this);
    field.SetValueType(type);
    DataChanged(Kind::Everything, item);
    ItemValueTypeChanged(item);
}

void DataTable::SetItemTextStored(int item, bool value) {
    if (FieldOf(item).IsTextStored() == value)
        return;
    FieldOf(item).SetTextStored(value);
    DataChanged(Kind::Everything, item);
}

void DataTable::SetItemCustomCompare(int item, bool value) {
    if (std::exchange(FieldOf(item).IsCustomCompared, value) != value)
        DataChanged(Kind::Everything, item);
}

int DataTable::GetItemID(const TPersistent* item) const {
    const TqvCustomDataField* const field = fields_.FindByItem(item);
    return field ? field->Index() : -1;
}

QString DataTable::GetItemName(const TPersistent* item) const {
    const auto* const component = dynamic_cast<const TComponent*>(item);
    return component ? component->Name() : QString();
}

TPersistent* DataTable::FindItemByID(int id) const {
    for (int i = 0; id >= 0 && i < ItemCount(); ++i)
        if (GetItemID(fields_[i].Item()) == id)
            return fields_[i].Item();
    return nullptr;
}

TPersistent* DataTable::FindItemByName(const QString& name) const {
    for (int i = 0; !name.isEmpty() && i < ItemCount(); ++i)
        if (GetItemName(fields_[i].Item()).compare(name, Qt::CaseInsensitive) == 0)
            return fields_[i].Item();
    return nullptr;
}

void DataTable::CheckRecord(int record) const {
    if (!storage_.HasRecord(record))
        Fail("qvSDataRecordIndexError");
}

// ---- values ----

Variant DataTable::GetValue(int record, int item) const {
    CheckRecord(record);
    return GetRecordValue(record, FieldOf(item));
}

bool DataTable::IsOfSource(int record, const TqvCustomDataField& field) const {
    return record >= 0 && CustomDataSource() && !KnownField(field).IsInternal();
}

Variant DataTable::GetRecordValue(int record, const TqvCustomDataField& field) const {
    if (IsOfSource(record, field))
        return source_records_.GetValue(record, KnownField(field).Index());
    return field.ValueDef() ? storage_.GetValue(record, *field.ValueDef()) : Variant::Null();
}

QString DataTable::GetDisplayText(int record, int item) const {
    CheckRecord(record);
    return GetRecordDisplayText(record, FieldOf(item));
}

QString DataTable::GetRecordDisplayText(int record, const TqvCustomDataField& field) const {
    if (IsOfSource(record, field))
        return source_records_.GetDisplayText(record, KnownField(field).Index());
    return field.ValueDef() ? storage_.GetDisplayText(record, *field.ValueDef()) : QString();
}

bool DataTable::MayChangeWith(const TqvCustomDataField& field, const TqvCustomDataField& changed) const {
    return field.ValueDef() == changed.ValueDef() || CustomDataSource();
}

// Has the source make a change. It may fail when it has told of other records already, and these are loaded then.
template <class Change>
auto DataTable::AskSource(const Change& change) {
    try {
        return change();
    } catch (...) {
        if (source_records_.IsOutdated())
            Guarded([this] { ReloadData(); });
        throw;
    }
}

int DataTable::StoreRecordValue(int record, const TqvCustomDataField& field, const Variant& value) {
    if (!IsOfSource(record, field)) {
        if (field.ValueDef())
            storage_.StoreValue(record, *field.ValueDef(), value);
        return record;
    }
    AskSource([&] { source_records_.SetValue(record, KnownField(field).Index(), value); });
    if (!source_records_.IsOutdated())
        return record;
    const RecordShift shift = LoadFromSource();
    shift.Follow(record);
    return record;
}

void DataTable::SetValue(int record, int item, const Variant& value) {
    CheckRecord(record);
    std::optional<Updating<DataTable>> update;  // a source may tell of more changes
    if (CustomDataSource())
        update.emplace(*this);
    const TqvCustomDataField& field = FieldOf(item);
    const Variant before = is_telling_of_change_ ? GetRecordValue(record, field) : Variant();
    record = ChangeRecordValue(record, field, value);
    if (!is_telling_of_change_ || record == NoRecord || !GetRecordValue(record, field).IsSameAs(before))
        DataChanged(Kind::Value, item, record);
}

void DataTable::SetDisplayText(int record, int item, const QString& text) {
    CheckRecord(record);
    if (const TqvValueDef* const def = FieldOf(item).ValueDef())
        storage_.StoreDisplayText(record, *def, text);
    DataChanged(Kind::Value, item, record);
}

// ---- records ----

void DataTable::SetRecordCount(int count) {
    const int old_count = RecordCount();
    count = std::max(count, 0);
    if (count == old_count || source_records_.IsWindow())
        return;
    const Updating update(*this);
    if (CustomDataSource()) {
        if (source_records_.SetCount(count))
            return ReloadData();
        while (RecordCount() < count)
            AppendNewRecord();
        while (RecordCount() > count)
            DeleteRecordAt(RecordCount() - 1);
        return;
    }
    storage_.SetRecordCount(count);
    if (count < old_count)
        RecordsMoved({count, count - old_count});
    DataChanged(count > old_count ? Kind::Added : Kind::Deleted);
}

int DataTable::AppendNewRecord() { return InsertNewRecord(RecordCount()); }

int DataTable::InsertNewRecord(int before) {
    if (before < 0 || before > RecordCount())
        Fail("qvSDataRecordIndexError");
    int record = CustomDataSource() && !CustomDataSource()->CanInsert() ? RecordCount() : before;
    const Updating update(*this);
    const int number = AskSource([&] { return source_records_.Insert(record); });
    storage_.InsertRecordAt(record);
    if (record < RecordCount() - 1)
        RecordsMoved({record, 1});
    bool is_told = false;
    Guarded([&] {  // the record has come, even when the source can't list the others now
        if (auto others = source_records_.AskForOthers(number)) {
            LoadFromSource(std::move(others), number);
            record = source_records_.Find(number);
            is_told = true;
        }
    });
    if (!is_told)
        RecordAdded(record);
    return record;
}

void DataTable::DeleteRecordAt(int record) {
    if (record < 0 || record >= RecordCount())
        Fail("qvSDataRecordIndexError");
    const Updating update(*this);
    AskSource([&] { source_records_.Delete(record); });
    storage_.DeleteRecord(record);
    RecordDeleted();
    RecordsMoved({record, -1});
    Guarded([&] {  // the record has gone, likewise
        if (source_records_.IsWindow())
            ReloadData();
        else if (auto others = source_records_.AskForOthers())
            LoadFromSource(std::move(others));
    });
}

void DataTable::SetUsesRecordIDs(bool value) {
    if (UsesRecordIDs() == value)
        return;
    storage_.SetWithRecordIDs(value);
    DataChanged(Kind::Everything);
}

Variant DataTable::GetRecordID(int record) const {
    CheckRecord(record);
    if (record >= 0 && CustomDataSource())
        return source_records_.GetRecordID(record);
    return record >= 0 && UsesRecordIDs() ? Variant(storage_.GetRecordID(record)) : Variant::Null();
}

Variant DataTable::GetRecordKeyValue(int record, const std::vector<int>& items) const {
    if (items.empty())
        return GetRecordID(record);
    Variant::Array values;
    for (const int item : items)
        values.push_back(GetValue(record, item));
    return values.size() == 1 ? std::move(values.front()) : Variant(std::move(values));
}

void DataTable::LoadRecords(int count, TqvValueDefReader& reader) {
    RequireOwnRecords();
    const Updating update(*this);
    Clear();
    BeginLoadRecords(count);
    const AtScopeEnd loaded([this] { EndLoadRecords(); });  // what was read stays when the reader throws
    for (int record = 0; record < count; ++record)
        storage_.FillRecordFromReader(storage_.AppendRecord(), reader);
}

void DataTable::BeginLoadRecords(int expected_count) {
    RequireOwnRecords();
    BeginUpdate();
    is_loading_ = true;
    storage_.BeginBulkLoad(expected_count);
}

int DataTable::AddRecordFromReader(TqvValueDefReader& reader) {
    RequireOwnRecords();
    const Updating update(*this);
    const int record = storage_.AppendRecord();
    if (!is_loading_)  // else all are reported together
        RecordAdded(record);
    storage_.FillRecordFromReader(record, reader);
    return record;
}

void DataTable::EndLoadRecords() {
    is_loading_ = false;
    storage_.EndBulkLoad();
    DataChanged(Kind::Added);
    EndUpdate();
}

void DataTable::Clear() {
    storage_.Clear();
    RecordsReplaced();
}

int DataTable::GetNewItemRecordIndex() {
    if (!new_item_record_)
        new_item_record_ = storage_.AppendInternalRecord();
    return *new_item_record_;
}

// ---- records of a source ----

void DataTable::RequireOwnRecords() const {
    if (CustomDataSource())
        Fail("qvSDataProviderModeError");
}

void DataTable::SetCustomDataSource(TqvCustomRecordSource* source) {
    if (CustomDataSource() == source)
        return;
    const Updating update(*this);
    source_records_.Attach(source);
    Clear();
    storage_.SetKeptValuesOnly(source != nullptr);
    ReloadData();
}

void DataTable::ReloadData() {
    if (!CustomDataSource())
        return;
    if (source_records_.IsAsked())  // when it has returned
        return source_records_.MarkOutdated();
    LoadFromSource();
}

// Answers where the records are now. One that was just made is told by its number.
RecordShift DataTable::LoadFromSource(std::optional<SourceRecords::Listed> listed, std::optional<int> made) {
    const Updating update(*this);
    const InScope loading(*this, is_loading_, true);
    RecordShift shift = source_records_.Load(std::move(listed));
    storage_.SetRecordCount(source_records_.Count());
    RecordsMoved(shift);
    DataChanged(Kind::Added, -1, made ? source_records_.Find(*made) : -1);
    return shift;
}

void DataTable::SourceValueChanged(int number, int handle) {
    const int record = source_records_.IsBusy() ? -1 : source_records_.Find(number);
    const int item = record < 0 ? -1 : source_records_.FindItem(handle);
    if (item >= 0)
        DataChanged(Kind::Value, item, record);
}

void DataTable::SourceRecordChanged(int number) {
    const int record = source_records_.IsBusy() ? -1 : source_records_.Find(number);
    if (record >= 0)
        DataChanged(Kind::Record, -1, record);
}

void DataTable::SourceRecordAdded(int number) {
    if (source_records_.IsBusy())
        return source_records_.MarkOutdated();
    if (source_records_.IsWindow())
        return;
    const Updating update(*this);
    source_records_.Register(number);
    RecordAdded(storage_.AppendRecord());
}

void DataTable::SourceRecordsInserted(int first, int count) {
    if (!source_records_.MakeRoom(first, count))
        return ReloadData();
    const Updating update(*this);
    for (int record = first; record < first + count; ++record)
        storage_.InsertRecordAt(record);
    if (first + count < RecordCount())
        RecordsMoved({first, count});
    for (int record = first; record < first + count; ++record)
        RecordAdded(record);
}

void DataTable::SourceRecordsDeleted(int first, int count) {
    if (!source_records_.CloseGap(first, count))
        return ReloadData();
    const Updating update(*this);
    for (int record = first + count - 1; record >= first; --record) {
        storage_.DeleteRecord(record);
        RecordDeleted();
    }
    RecordsMoved({first, -count});
}

}  // namespace kwv

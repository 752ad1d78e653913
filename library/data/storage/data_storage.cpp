#include "library/data/storage/data_storage.h"

#include "library/data/data_strings.h"

namespace kwv {

namespace {

const ObjectColumn& Objects(const TqvColumn& column) { return dynamic_cast<const ObjectColumn&>(column); }
ObjectColumn& Objects(TqvColumn& column) { return dynamic_cast<ObjectColumn&>(column); }

}  // namespace

// ---- fields ----

TqvValueDef& TqvDataStorage::AddDef(const TqvValueType& type, const TqvValueDef::Options& options) {
    TqvValueDef& def = *defs_.emplace_back(std::make_unique<TqvValueDef>(type, options, DefCount()));
    records_.AddField(def, def.KeepValue || !kept_values_only_);
    internal_.AddField(def, true);
    return def;
}

void TqvDataStorage::RemoveDef(TqvValueDef& def) {
    // Their objects go last, when the storage is in order again.
    const RecordRows::Field values = records_.TakeField(def), internal_values = internal_.TakeField(def);
    const auto removed = defs_.begin() + def.Index();
    for (auto next = removed + 1; next != defs_.end(); ++next)
        --(*next)->index_;
    defs_.erase(removed);
    if (!with_record_ids_ && !records_.KeepsValues())
        SetAllToNull();
}

void TqvDataStorage::SetKeptValuesOnly(bool value) {
    if (kept_values_only_ == value)
        return;
    kept_values_only_ = value;
    SetAllToNull();
}

RecordRows TqvDataStorage::EmptyRows() const {
    RecordRows rows;
    for (const auto& def : defs_)
        rows.AddField(*def, def->KeepValue || !kept_values_only_);
    return rows;
}

// ---- records ----

TqvDataStorage::Place TqvDataStorage::PlaceOf(int record) const {
    if (record < 0) {
        CheckListIndex(-1 - record, internal_.SlotCount());
        return {internal_, -1 - record};
    }
    CheckListIndex(record, RecordCount());
    return {records_, slots_[record]};
}

void TqvDataStorage::SetRecordCount(int count) {
    while (RecordCount() > std::max(count, 0))
        DeleteRecord(RecordCount() - 1);
    if (count > 0)
        records_.MakeRoomFor(count - 1);
    while (RecordCount() < count)
        AppendRecord();
}

int TqvDataStorage::AppendRecord() {
    InsertRecordAt(RecordCount());
    return RecordCount() - 1;
}

void TqvDataStorage::InsertRecordAt(int index) {
    CheckListIndex(index, RecordCount() + 1);
    const int slot = slots_.Insert(index);
    records_.MakeRoomFor(slot);
    if (with_record_ids_)
        AssignRecordID(index, NextRecordID());
}

int TqvDataStorage::AppendInternalRecord() {
    int slot = 0;
    while (slot < internal_.SlotCount() && internal_.Exists(slot))
        ++slot;
    internal_.MakeRoomFor(slot);
    internal_.Create(slot);
    return -1 - slot;
}

void TqvDataStorage::DeleteRecord(int record) {
    RowsOf(record).Clear(PlaceOf(record).Slot);
    if (record < 0)
        return;
    slots_.Remove(record);
    if (RecordCount() == 0)
        next_record_id_ = 1;
}

void TqvDataStorage::Clear(bool keep_internal_records) {
    if (!keep_internal_records) {
        for (int slot = 0; slot < internal_.SlotCount(); ++slot)
            internal_.Clear(slot);
        OnInternalRecordsCleared();
    }
    slots_.Reset(0);
    next_record_id_ = 1;
    SetAllToNull();
}

// The records stay, without a row.
void TqvDataStorage::SetAllToNull() {
    const RecordRows old = std::exchange(records_, EmptyRows());
    slots_.Reset(RecordCount());
    records_.SetSlotCount(RecordCount());
    for (int record = 0; with_record_ids_ && record < RecordCount(); ++record)
        AssignRecordID(record, NextRecordID());
}

void TqvDataStorage::BeginBulkLoad(int expected_records) {
    records_.SetSlotCount(std::max(records_.SlotCount(), slots_.SlotCount() + expected_records));
}

void TqvDataStorage::EndBulkLoad() {
    records_.SetSlotCount(slots_.SlotCount());
    records_.GiveBackMemory();
}

void TqvDataStorage::SetWithRecordIDs(bool value) {
    if (with_record_ids_ == value)
        return;
    with_record_ids_ = value;
    SetAllToNull();
}

int TqvDataStorage::GetRecordID(int record) const {
    const Place place = PlaceOf(record);
    return place.Rows.ID(place.Slot);
}

void TqvDataStorage::AssignRecordID(int record, int id) {
    const int slot = PlaceOf(record).Slot;
    RowsOf(record).Create(slot);
    RowsOf(record).SetID(slot, id);
}

int TqvDataStorage::NextRecordID() {
    const int id = next_record_id_;
    CountPast(id);
    return id;
}

void TqvDataStorage::CountPast(int id) {
    if (id >= next_record_id_)
        next_record_id_ = id == std::numeric_limits<int>::max() ? 1 : id + 1;
}

// ---- values ----

Variant TqvDataStorage::GetValue(int record, const TqvValueDef& def) const {
    const Place place = PlaceOf(record);
    const TqvColumn* values = place.Values(def);
    return values ? values->Get(place.Slot) : Variant::Null();
}

void TqvDataStorage::StoreValue(int record, const TqvValueDef& def, const Variant& value) {
    const int slot = PlaceOf(record).Slot;
    RecordRows& rows = RowsOf(record);
    if (const auto& values = rows[def].Values)
        values->Set(slot, value);
    rows.Create(slot);
}

QString TqvDataStorage::GetDisplayText(int record, const TqvValueDef& def) const {
    const Place place = PlaceOf(record);
    const auto& [values, texts] = place.Rows[def];
    const TqvColumn* shown = texts ? texts.get() : values.get();
    return shown ? shown->GetText(place.Slot) : QString();
}

void TqvDataStorage::StoreDisplayText(int record, const TqvValueDef& def, const QString& text) {
    const int slot = PlaceOf(record).Slot;
    RecordRows& rows = RowsOf(record);
    if (const auto& texts = rows[def].Texts)
        texts->Set(slot, text);
    rows.Create(slot);
}

void TqvDataStorage::FillRecordFromReader(int record, TqvValueDefReader& reader) {
    const int slot = PlaceOf(record).Slot;
    RecordRows& rows = RowsOf(record);
    rows.Create(slot);
    for (const auto& def : defs_) {
        const auto& [values, texts] = rows[*def];
        if (!values || reader.IsSkipped(*def))
            continue;
        values->Set(slot, reader.ProvideValue(*def));
        if (texts)
            texts->Set(slot, reader.ProvideText(*def));
    }
}

std::weak_ordering TqvDataStorage::CompareRecords(int record1, int record2, const TqvValueDef& def) const {
    const Place place1 = PlaceOf(record1), place2 = PlaceOf(record2);
    const TqvColumn *values1 = place1.Values(def), *values2 = place2.Values(def);
    if (values1 && values2)
        return values1->Compare(place1.Slot, *values2, place2.Slot);
    const bool has_value1 = values1 && values1->HasValue()[place1.Slot];
    const bool has_value2 = values2 && values2->HasValue()[place2.Slot];
    return has_value1 <=> has_value2;
}

TPersistent* TqvDataStorage::GetObject(int record, const TqvValueDef& def) const {
    const Place place = PlaceOf(record);
    return Objects(*place.Values(def)).Object(place.Slot);
}

void TqvDataStorage::StoreObject(int record, const TqvValueDef& def, std::unique_ptr<TPersistent> object) {
    const int slot = PlaceOf(record).Slot;
    RecordRows& rows = RowsOf(record);
    rows.Create(slot);
    Objects(*rows[def].Values).SetObject(slot, std::move(object));
}

// ---- streams ----

void TqvDataStorage::SaveRecord(int record, TStream& stream, Defs defs) const {
    const Place place = PlaceOf(record);
    place.Rows.Write(place.Slot, stream, defs, with_record_ids_);
}

void TqvDataStorage::LoadRecords(int count, TStream& stream, Defs defs) {
    if (count < 0 || count > stream.Left())  // each record takes a byte at least
        throw EReadError(DataString("qvSDataReadError"));
    RecordRows loaded = EmptyRows();
    for (int record = 0; record < count; ++record) {
        loaded.MakeRoomFor(record);
        loaded.Read(record, stream, defs, with_record_ids_);
    }
    loaded.SetSlotCount(count);
    loaded.GiveBackMemory();

    std::swap(records_, loaded);
    slots_.Reset(count);
    next_record_id_ = 1;
    for (int record = 0; record < count; ++record)
        CountPast(GetRecordID(record));
}

}  // namespace kwv

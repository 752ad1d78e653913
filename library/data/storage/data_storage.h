// The records of a data controller, in memory.
//
// Records are counted from 0. Internal records have the numbers −1, −2 and so on: a new one that isn't among the others
// yet, or the copy of the one in edit.
//
// A record has no row until its first value is stored. All its values are Null, and a stream shows the difference.
#pragma once

#include "library/data/storage/record_rows.h"
#include "library/data/storage/record_slots.h"
#include "platform/base/event.h"

namespace kwv {

class TqvDataStorage {
public:
    Event<> OnInternalRecordsCleared;

    // ---- fields ----

    int DefCount() const { return int(defs_.size()); }
    TqvValueDef& Def(int index) const { return *defs_[std::size_t(index)]; }
    TqvValueDef& AddDef(const TqvValueType& type, const TqvValueDef::Options& options = {});  // Null in every record
    void RemoveDef(TqvValueDef& def);                                                         // and destroys it

    bool KeptValuesOnly() const { return kept_values_only_; }
    void SetKeptValuesOnly(bool value);  // a change clears the records

    // ---- records ----

    int RecordCount() const { return slots_.Count(); }
    bool HasRecord(int record) const {  // or that internal one
        return record < 0 ? -1 - record < internal_.SlotCount() && internal_.Exists(-1 - record)
                          : record < RecordCount();
    }
    void SetRecordCount(int count);
    int AppendRecord();
    void InsertRecordAt(int index);
    int AppendInternalRecord();  // the first number that is free
    void DeleteRecord(int record);
    void Clear(bool keep_internal_records = false);

    // Between these calls memory is kept for records to come.
    void BeginBulkLoad(int expected_records);
    void EndBulkLoad();

    bool WithRecordIDs() const { return with_record_ids_; }
    void SetWithRecordIDs(bool value);  // a change clears the records
    int GetRecordID(int record) const;  // 0: none yet
    void AssignRecordID(int record, int id);

    // ---- values ----

    Variant GetValue(int record, const TqvValueDef& def) const;
    void StoreValue(int record, const TqvValueDef& def, const Variant& value);  // EVariantError: the old value stays
    QString GetDisplayText(int record, const TqvValueDef& def) const;           // the kept text, or that of the value
    void StoreDisplayText(int record, const TqvValueDef& def, const QString& text);
    void FillRecordFromReader(int record, TqvValueDefReader& reader);
    std::weak_ordering CompareRecords(int record1, int record2, const TqvValueDef& def) const;

    TPersistent* GetObject(int record, const TqvValueDef& def) const;
    void StoreObject(int record, const TqvValueDef& def, std::unique_ptr<TPersistent> object);

    // ---- columns, for loops over many records ----

    const RecordSlots& Slots() const { return slots_; }
    // Null where the records keep none.
    const TqvColumn* Values(const TqvValueDef& def) const { return records_[def].Values.get(); }
    const TextColumn* Texts(const TqvValueDef& def) const { return records_[def].Texts.get(); }

    // ---- streams ----
    // Only the given fields are written and read, in their order. A damaged stream ends with an EReadError and leaves
    // the records as they were.

    using Defs = RecordRows::Defs;
    void SaveRecord(int record, TStream& stream, Defs defs) const;
    void LoadRecords(int count, TStream& stream, Defs defs);  // in place of all that are there

private:
    struct Place {
        const RecordRows& Rows;
        int Slot;
        const TqvColumn* Values(const TqvValueDef& def) const { return Rows[def].Values.get(); }
    };
    Place PlaceOf(int record) const;  // EListError
    RecordRows& RowsOf(int record) { return record < 0 ? internal_ : records_; }
    RecordRows EmptyRows() const;
    void SetAllToNull();
    int NextRecordID();
    void CountPast(int id);

    std::vector<std::unique_ptr<TqvValueDef>> defs_;
    RecordRows records_;
    RecordRows internal_;  // record −1 in slot 0, −2 in slot 1 …
    RecordSlots slots_;
    bool kept_values_only_ = false;
    bool with_record_ids_ = false;
    int next_record_id_ = 1;
};

}  // namespace kwv

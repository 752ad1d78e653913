// The table of a data controller: items (columns), records, and a value for each of them. The records are kept here, or
// by the application.
//
// An item index is the place of an item, a record index that of a record. Wrong ones are an
// EqvInvalidDataControllerOperation.
#pragma once

#include "library/data/controller/data_changes.h"
#include "library/data/controller/table/data_field.h"
#include "library/data/controller/table/record_shift.h"
#include "library/data/controller/table/source_records.h"
#include "platform/base/change_lock.h"
#include "platform/base/listeners.h"
#include "platform/objects/persistent.h"

namespace kwv {

class EqvInvalidDataControllerOperation : public Exception {
public:
    using Exception::Exception;
};

class DataTable : public TPersistent {
public:
    explicit DataTable(TqvCustomDataController& controller) : source_records_(controller) {}
    DataTable(const DataTable&) = delete;
    DataTable& operator=(const DataTable&) = delete;

    // Changes in between are reported together. See Updating.
    virtual void BeginUpdate() = 0;
    virtual void EndUpdate() = 0;

    // ---- items ----

    virtual TPersistent* GetItem(int item) const = 0;
    int ItemCount() const { return fields_.ItemCount(); }
    TqvCustomDataField& AddItem(TPersistent* item);
    void RemoveItem(TPersistent* item);
    void SyncItemIndexes();  // after the items have changed places
    TqvCustomDataField& FieldOf(int item) const;
    TqvCustomDataFieldList& Fields() { return fields_; }
    const TqvCustomDataFieldList& Fields() const { return fields_; }

    const TqvValueType* GetItemValueTypeClass(int item) const { return FieldOf(item).ValueType(); }
    void SetItemValueTypeClass(int item, const TqvValueType* type);  // a change loses its values
    void SetItemTextStored(int item, bool value);

    virtual int GetItemID(const TPersistent* item) const;  // its index, unless the control has numbers of its own
    virtual QString GetItemName(const TPersistent* item) const;
    virtual QString GetItemCaption(const TPersistent*) const { return {}; }
    virtual QString GetItemFieldName(const TPersistent* item) const { return GetItemCaption(item); }
    TPersistent* FindItemByID(int id) const;  // null when there is none
    TPersistent* FindItemByName(const QString& name) const;
    Listeners<TPersistent*> ItemRemovedListeners;  // while it is still there

    // ---- values ----

    Variant GetValue(int record, int item) const;
    virtual QString GetDisplayText(int record, int item) const;
    void SetValue(int record, int item, const Variant& value);
    void SetDisplayText(int record, int item, const QString& text);
    Variant GetRecordValue(int record, const TqvCustomDataField& field) const;
    QString GetRecordDisplayText(int record, const TqvCustomDataField& field) const;

    // ---- records ----

    int RecordCount() const { return storage_.RecordCount(); }
    void SetRecordCount(int count);
    int AppendRecord();
    int InsertRecord(int record);  // before that one. Answers where it is
    void DeleteRecord(int record);
    int GetNewItemRecordIndex();  // a record that isn't among the others yet

    void LoadRecords(int count, TqvValueDefReader& reader);  // in place of all that are there
    void WriteRecordsToStream(TStream& stream) const;
    void ReadRecordsFromStream(TStream& stream);  // in place of all; EReadError: the old ones stay

    TqvDataStorage& Storage() { return storage_; }  // changes there have to be reported by DataChanged
    const TqvDataStorage& Storage() const { return storage_; }
    virtual void DataChanged(DataChangeKind kind, int item = -1, int record = -1) = 0;

    // Records that the application keeps. Null: they are kept here.
    TqvCustomRecordSource* CustomDataSource() const { return source_records_.Source(); }
    void SetCustomDataSource(TqvCustomRecordSource* source);
    void ReloadData();  // from the source

protected:
    virtual void ItemValueTypeChanged(int /*item*/) {}

    // Others refer to items and records as well.
    virtual void FieldRemoving(TqvCustomDataField& field) = 0;
    virtual void ItemsMoved() = 0;
    virtual void RecordsMoved(const RecordShift& shift) = 0;
    virtual void RecordsReplaced() = 0;  // all of them, by others

    void CheckRecord(int record) const;  // the new record passes as well
    bool IsOfSource(int record, const TqvCustomDataField& field) const;
    void StoreRecordValue(int record, const TqvCustomDataField& field, const Variant& value);

    TqvDataStorage storage_;
    TqvCustomDataFieldList fields_{storage_};
    SourceRecords source_records_;
    int new_item_record_ = 0;  // 0: there is none

private:
    friend class TqvCustomRecordSource;

    void CheckItem(int item) const;
    void RequireOwnRecords() const;
    void Clear();
    void SourceValueChanged(int number, int item);
};

}  // namespace kwv

// The table of a data controller: items (columns), records, and a value for each of them. The records are kept here, or
// by the application.
//
// Items and records are counted from 0. A wrong index is an EqvInvalidDataControllerOperation.
#pragma once

#include "library/base/errors.h"
#include "library/data/controller/table/data_change.h"
#include "library/data/controller/table/data_field.h"
#include "library/data/controller/table/record_shift.h"
#include "library/data/controller/table/source_records.h"
#include "platform/base/change_lock.h"
#include "platform/base/listeners.h"
#include "platform/objects/persistent.h"

namespace kwv {

class EqvInvalidDataControllerOperation : public EqkException {
public:
    using EqkException::EqkException;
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

    // The control's own object for an item, such as a column of a grid.
    virtual TPersistent* GetItem(int item) const = 0;
    int ItemCount() const { return fields_.ItemCount(); }
    TqvCustomDataField& AddItem(TPersistent* item);
    void RemoveItem(TPersistent* item);
    // The control calls this after its items have changed places.
    void SyncItemIndexes();
    TqvCustomDataField& FieldOf(int item) const;
    TqvCustomDataFieldList& Fields() { return fields_; }
    const TqvCustomDataFieldList& Fields() const { return fields_; }

    // A change of either of these two loses the item's values.
    const TqvValueType* GetItemValueTypeClass(int item) const { return FieldOf(item).ValueType(); }
    void SetItemValueTypeClass(int item, const TqvValueType* type);
    bool GetItemTextStored(int item) const { return FieldOf(item).IsTextStored(); }
    void SetItemTextStored(int item, bool value);
    bool GetItemCustomCompare(int item) const { return FieldOf(item).IsCustomCompared; }
    void SetItemCustomCompare(int item, bool value);

    // Stored filters and summaries find their items by these two. The ID is the index, unless the control has its own.
    virtual int GetItemID(const TPersistent* item) const;
    virtual QString GetItemName(const TPersistent* item) const;
    // How a filter calls the item: for people, and in an expression.
    virtual QString GetItemCaption(const TPersistent*) const { return {}; }
    virtual QString GetItemFieldName(const TPersistent* item) const { return GetItemCaption(item); }
    TPersistent* FindItemByID(int id) const;  // null when there is none
    TPersistent* FindItemByName(const QString& name) const;
    // The own item that corresponds to one of another controller of the same class.
    TPersistent* FindItemWithSameID(const DataTable& other, const TPersistent* item) const {
        return FindItemByID(other.GetItemID(item));
    }
    Listeners<TPersistent*> ItemRemovedListeners;  // told while it is still there

    // ---- values ----

    Variant GetValue(int record, int item) const;
    void SetValue(int record, int item, const Variant& value);
    // A control may supply its own texts here. It is asked for internal records as well.
    virtual QString GetDisplayText(int record, int item) const;
    // Only an item whose texts are stored keeps it.
    void SetDisplayText(int record, int item, const QString& text);
    // What the storage or the source has, without a check of the index.
    Variant GetRecordValue(int record, const TqvCustomDataField& field) const;
    QString GetRecordDisplayText(int record, const TqvCustomDataField& field) const;
    // Whether a change of one field's value may change that of the other in the same record. A source may compute some.
    bool MayChangeWith(const TqvCustomDataField& field, const TqvCustomDataField& changed) const;

    // ---- records ----

    int RecordCount() const { return storage_.RecordCount(); }
    void SetRecordCount(int count);  // does nothing in grid mode
    // Both answer the index of the new record. A source that can't insert appends it.
    int AppendNewRecord();
    int InsertNewRecord(int before);
    void DeleteRecordAt(int record);
    // The internal record of the new-item row. It is made when it is first asked for.
    int GetNewItemRecordIndex();
    bool IsNewItemRecord(int record) const { return record == new_item_record_; }

    // With IDs each stored record has a number that stays with it, also in a stream. A change loses all values.
    bool UsesRecordIDs() const { return storage_.WithRecordIDs(); }
    void SetUsesRecordIDs(bool value);
    // That number, or what the source calls the record. Null when there is neither.
    Variant GetRecordID(int record) const;
    // What tells a record apart by these items: the value of one, or an array of several. Without any it is its ID.
    Variant GetRecordKeyValue(int record, const std::vector<int>& items) const;

    // Both put other records in place of all that are there. A stream of records with other fields ends with an
    // EqvInvalidDataControllerOperation, a damaged one with an EReadError. The old records stay then. A stream has the
    // items in the order that they had when it was written. So restore a view before you read its records.
    void LoadRecords(int count, TqvValueDefReader& reader);
    void ReadRecordsFromStream(TStream& stream);
    void WriteRecordsToStream(TStream& stream) const;
    // Appends a record and answers its index.
    int AddRecordFromReader(TqvValueDefReader& reader);
    // What is appended between these two is reported as one change.
    void BeginLoadRecords(int expected_count = 0);
    void EndLoadRecords();
    // True while records are loaded from a reader or the source, and the table is half filled.
    bool IsProviderLocked() const { return is_loading_; }

    // Whoever changes the storage itself has to call DataChanged.
    TqvDataStorage& Storage() { return storage_; }
    const TqvDataStorage& Storage() const { return storage_; }
    virtual void DataChanged(DataChangeKind kind, int item = -1, int record = -1) = 0;

    // Records that the application keeps. Null: they are kept here.
    TqvCustomRecordSource* CustomDataSource() const { return source_records_.Source(); }
    bool IsProviderMode() const { return CustomDataSource() != nullptr; }
    void SetCustomDataSource(TqvCustomRecordSource* source);
    // Asks the source anew which records it has.
    void ReloadData();

protected:
    virtual void ItemValueTypeChanged(int /*item*/) {}

    // Others refer to items and records as well. Those about records are called inside an update.
    virtual void FieldRemoving(TqvCustomDataField& field) = 0;
    virtual void ItemsMoved() = 0;
    virtual void RecordsMoved(const RecordShift& shift) = 0;
    virtual void RecordAdded(int record) = 0;
    virtual void RecordDeleted() = 0;
    virtual void RecordsReplaced() = 0;  // all of them, by others

    void CheckRecord(int record) const;
    bool IsOfSource(int record, const TqvCustomDataField& field) const;
    // Answers the record's number afterwards, because a source may then have its records in another order. NoRecord: it
    // has gone.
    int StoreRecordValue(int record, const TqvCustomDataField& field, const Variant& value);
    // The same for a value that a person or the program gives, and not one that is copied.
    virtual int ChangeRecordValue(int record, const TqvCustomDataField& field, const Variant& value) {
        return StoreRecordValue(record, field, value);
    }

    TqvDataStorage storage_;
    TqvCustomDataFieldList fields_{storage_};
    SourceRecords source_records_;
    std::optional<int> new_item_record_;
    // While the application hears of a change. It may write a sum each time, and that ends when the sum is there
    // already.
    bool is_telling_of_change_ = false;

private:
    friend class TqvCustomRecordSource;

    void RequireOwnRecords() const;
    RecordShift LoadFromSource(std::optional<SourceRecords::Listed> listed = {}, std::optional<int> made = {});
    template <class Change>
    auto AskSource(const Change& change);
    void Clear();
    // The source calls records and items by its own numbers.
    void SourceValueChanged(int number, int handle);
    void SourceRecordChanged(int number);
    void SourceRecordAdded(int number);
    void SourceRecordsInserted(int first, int count);
    void SourceRecordsDeleted(int first, int count);

    bool is_loading_ = false;
};

}  // namespace kwv

// The rows of a table view as objects. Only rows that were asked for have one, so nothing here costs by the number of
// records.
#pragma once

#include "library/grid/data/rows.h"
#include "library/grid/view/view_handler.h"

#include <unordered_map>

namespace kwv {

class TqvGridFilterRow;
class TqvGridFilterValueList;

// What a value is needed for.
enum class TqvGridDataOperation : std::uint8_t { Sorting, Grouping, Filtering };

class TqvGridMasterDataRow;

class TqvCustomGridTableViewData : public TqvCustomGridViewData {
public:
    explicit TqvCustomGridTableViewData(TqvCustomGridTableView& view);

    TqvCustomGridTableView& GridView() const;

    // The number of rows, those of groups included.
    int RecordCount() const;
    bool IsRowIndexInRange(int row) const { return row >= 0 && row < RecordCount(); }
    // Makes the record when it isn't there yet. A row that doesn't exist is an error.
    TqvCustomGridRecord& GetRecord(int row);
    // The same, but null for a row that doesn't exist.
    TqvCustomGridRecord* RecordAt(int row) { return IsRowIndexInRange(row) ? &GetRecord(row) : nullptr; }
    // Only a record that has been made already, or null.
    TqvCustomGridRecord* GetRecordFromList(int row) const;
    // The row of a record of the data controller, or null while it has none. During an update only records that have
    // been made already are found.
    TqvCustomGridRecord* GetRecordByRecordIndex(int record);
    TqvCustomGridRecord* GetRecordByKind(TqvGridRecordKind kind, int row) override;
    virtual TqvGridRecordKind GetRecordKind(const TqvCustomGridRecord& record) const;
    // The row of the record in edit, or null.
    TqvCustomGridRecord* GetEditingRecord();

    virtual bool HasNewItemRecord() const { return false; }
    // Null while the view has none.
    TqvCustomGridRecord* NewItemRecord();

    // Expands all groups, whatever their level, and all master rows. With recursion the details do the same.
    virtual void ExpandAll(Recurse recurse);
    // Without recursion it leaves alone the groups that are hidden inside a collapsed one.
    virtual void CollapseAll(Recurse recurse);

    // The text that the item's editor makes of a value. None where the editor shows the data's own text.
    virtual std::optional<QString> GetItemDisplayText(int record, TqvCustomGridTableItem& item) const;

    virtual std::unique_ptr<TqvGridFilterValueList> CreateFilterValueList() const;

    // Whether something else stands in for the item's values: the range that a date lies in, or its day.
    virtual bool HasCustomDataHandling(const TqvCustomGridTableItem& item, TqvGridDataOperation operation) const;
    // What stands in for this one.
    virtual Variant PrepareValue(const TqvCustomGridTableItem& item, const Variant& value,
                                 TqvGridDataOperation operation) const;
    // The name of the range, or else the text that the item's editor makes of what stands in.
    virtual QString GetGroupOrFilterDisplayText(int record, TqvCustomGridTableItem& item,
                                                TqvGridDataOperation operation) const;

    // Called when the rows have changed. It keeps the records that are still right; of many, only those in view.
    virtual void RefreshRecords();
    void DestroyRecord(int row) { records_.erase(row); }
    void RecordsMoved(const RecordShift& shift);
    void DestroyRecords() { records_.clear(); }

protected:
    virtual LatePtr<TqvCustomGridRecord> CreateRecord(int row, const TqvRowInfo& info) = 0;
    virtual LatePtr<TqvCustomGridRecord> CreateNewItemRecord() { return nullptr; }

private:
    void KeepFewRecords();

    std::unordered_map<int, LatePtr<TqvCustomGridRecord>> records_;  // by row
    LatePtr<TqvCustomGridRecord> new_item_record_;                   // made when first asked for
};

class TqvGridViewData : public TqvCustomGridTableViewData {
public:
    explicit TqvGridViewData(TqvCustomGridTableView& view);
    ~TqvGridViewData() override;

    TqvCustomGridRow& Row(int row) { return static_cast<TqvCustomGridRow&>(GetRecord(row)); }
    // Null unless there is such a row, and it is a master row.
    TqvGridMasterDataRow* MasterRow(int row);
    // The first expanded master row in view. Without one it expands the first from the top row on.
    virtual TqvGridMasterDataRow* GetDesignMasterRow();
    TqvCustomGridView* GetRecordDetailView(TqvGridLevel& level) override;

    virtual bool IsFilterRowVisible() const;
    // Null while it is hidden, once it has given up the focus.
    TqvGridFilterRow* FilterRow();
    bool HasNewItemRecord() const override;
    TqvCustomGridRecord* GetRecordByKind(TqvGridRecordKind kind, int row) override;
    TqvGridRecordKind GetRecordKind(const TqvCustomGridRecord& record) const override;

protected:
    LatePtr<TqvCustomGridRecord> CreateRecord(int row, const TqvRowInfo& info) override;
    LatePtr<TqvCustomGridRecord> CreateNewItemRecord() override;
    virtual LatePtr<TqvGridFilterRow> CreateFilterRow();

private:
    LatePtr<TqvGridFilterRow> filter_row_;  // made when first asked for
};

}  // namespace kwv

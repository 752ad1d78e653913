// The rows of a table view as objects. Only rows that were asked for have one, so nothing here costs by the number of
// records.
#pragma once

#include "library/grid/data/rows.h"
#include "library/grid/view/view_handler.h"

#include <unordered_map>

namespace kwv {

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
    virtual TqvGridRecordKind GetRecordKind(const TqvCustomGridRecord&) const { return TqvGridRecordKind::Normal; }

    // Expands all groups, whatever their level.
    virtual void ExpandAll(Recurse recurse);
    // Without recursion it leaves alone the groups that are hidden inside a collapsed one.
    virtual void CollapseAll(Recurse recurse);

    // The text that the item's editor makes of a value. None where the editor shows the data's own text.
    virtual std::optional<QString> GetItemDisplayText(int record, TqvCustomGridTableItem& item) const;

    // Called when the rows have changed. It keeps the records that are still right; of many, only those in view.
    virtual void RefreshRecords();
    void DestroyRecord(int row) { records_.erase(row); }
    void RecordsMoved(const RecordShift& shift);
    void DestroyRecords() { records_.clear(); }

protected:
    virtual LatePtr<TqvCustomGridRecord> CreateRecord(int row, const TqvRowInfo& info) = 0;

private:
    void KeepFewRecords();

    std::unordered_map<int, LatePtr<TqvCustomGridRecord>> records_;  // by row
};

class TqvGridViewData : public TqvCustomGridTableViewData {
public:
    using TqvCustomGridTableViewData::TqvCustomGridTableViewData;

    TqvCustomGridRow& Row(int row) { return static_cast<TqvCustomGridRow&>(GetRecord(row)); }

protected:
    LatePtr<TqvCustomGridRecord> CreateRecord(int row, const TqvRowInfo& info) override;
};

}  // namespace kwv

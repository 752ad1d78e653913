// The kinds of row that a table view with columns has.
#pragma once

#include "library/grid/data/record.h"

namespace kwv {

class TqvGridColumn;
class TqvGridTableView;

class TqvCustomGridRow : public TqvCustomGridRecord {
public:
    using TqvCustomGridRecord::TqvCustomGridRecord;

    TqvGridTableView& GridView() const;
    virtual bool ExpandsOnDoubleClick() const { return Expandable(); }
    // Left collapses the row, Right expands it, and * on the number pad expands all inside it too.
    void KeyDown(int& key, ShiftState shift) override;
};

// Shows one record, a cell for each column.
class TqvGridDataRow : public TqvCustomGridRow {
public:
    using TqvCustomGridRow::TqvCustomGridRow;

    bool HasCells() const override { return true; }
    LatePtr<TqvCustomGridRecordViewInfo> CreateViewInfo(TqvCustomGridRecordsViewInfo& records) override;
};

// Heads the records that have the same value in a grouped column. It answers that value for every item.
class TqvGridGroupRow : public TqvCustomGridRow {
public:
    using TqvCustomGridRow::TqvCustomGridRow;

    // Null while a change of the grouping waits for the end of an update.
    TqvGridColumn* GroupedColumn() const;
    virtual Variant GetGroupedValue() const;
    // "City : Wuhan"
    virtual QString BuildGroupCaption() const;
    // The caption and the summaries behind it: "City : Wuhan (25)".
    virtual QString BuildGroupText() const;

    bool IsData() const override { return false; }
    bool IsParent() const override;
    bool Expandable() const override;
    bool Expanded() const override { return RowInfo().IsExpanded; }
    QString DisplayText(int item) const override;
    void SetValue(int, const Variant&) override {}
    void SetDisplayText(int, const QString&) override {}
    LatePtr<TqvCustomGridRecordViewInfo> CreateViewInfo(TqvCustomGridRecordsViewInfo& records) override;

protected:
    void DoExpand(Recurse recurse) override { ChangeExpanding(true, recurse); }
    void DoCollapse(Recurse recurse) override { ChangeExpanding(false, recurse); }

private:
    void ChangeExpanding(bool expanded, Recurse recurse);
};

}  // namespace kwv

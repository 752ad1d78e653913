// The row of a record that can show details, since there are levels below its view's. An index counts those levels.
#pragma once

#include "library/grid/data/rows.h"

namespace kwv {

class GridDetails;
class TqvCustomGridView;
class TqvGridLevel;

class TqvGridMasterDataRow : public TqvGridDataRow {
public:
    using TqvGridDataRow::TqvGridDataRow;

    // The view is made when it is first asked for. Null when the level is hidden or has none.
    TqvCustomGridView* DetailGridView(int index) const;
    bool DetailHasData(int index) const;
    // Whether any level has records for this row.
    virtual bool HasDetailData() const;

    // What the row shows while it is expanded. Without anything to show these are −1 and null.
    int ActiveDetailIndex() const;
    void SetActiveDetailIndex(int index);
    TqvGridLevel* ActiveDetailLevel() const;
    TqvCustomGridView* ActiveDetailGridView() const { return DetailGridView(ActiveDetailIndex()); }

    bool Expandable() const override;
    bool Expanded() const override;
    bool ExpandsOnDoubleClick() const override;
    TqvCustomGridRecord* GetFirstChildToFocus() const override;
    TqvCustomGridRecord* GetLastChildToFocus(Recurse recurse) const override;
    LatePtr<TqvCustomGridRecordViewInfo> CreateViewInfo(TqvCustomGridRecordsViewInfo& records) override;

protected:
    void DoExpand(Recurse recurse) override;
    void DoCollapse(Recurse recurse) override;

private:
    GridDetails& Details() const;
    // −1 once the row is gone.
    int OwnRecord() const { return HasRecordInStorage() ? RecordIndex() : -1; }
    // Null unless the row is expanded, and what it shows has records to step through.
    TqvCustomGridTableView* ShownTable() const;
};

}  // namespace kwv

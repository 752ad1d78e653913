// The selection of the table view. With OptionsSelection.CellMultiSelect it is a block of cells: the selected rows by
// the selected columns. Like the rows, the columns reach from an anchor to the focused one.
#pragma once

#include "library/grid/table/record_selection.h"

#include <vector>

namespace kwv {

class TqvGridColumn;
class TqvGridTableController;

class GridCellSelection : public GridRecordSelection {
public:
    explicit GridCellSelection(TqvGridTableController& controller);

    virtual bool IsCellMultiSelect() const;

    // In the order in which they were selected.
    int SelectedColumnCount() const { return int(columns_.size()); }
    TqvGridColumn& SelectedColumn(int index) const;
    bool IsColumnSelected(const TqvGridColumn& column) const;
    // These three fire no event.
    void AddSelectedColumn(TqvGridColumn& column);
    void RemoveSelectedColumn(TqvGridColumn& column);
    void ClearColumnSelection();

    TqvGridColumn* ColumnSelectionAnchor() const;
    void SetColumnSelectionAnchor(TqvGridColumn* column);
    // Selects the visible columns between these two, and no others. Null stands for the first, and for the last.
    void SelectColumnRange(TqvGridColumn* from, TqvGridColumn* to);
    void SelectAllColumns() { SelectColumnRange(nullptr, nullptr); }
    void SelectColumnsFromAnchor();
    // Leaves only the focused cell selected, with both anchors in it.
    void ResetColumnSelection();

    void ClearSelection() override;
    void SelectAll() override;
    void SelectFocusedRecordOnly() override;
    // From a row's indicator it takes all columns.
    void SelectRange(OtherRows others, const TqvGridHitTest& start) override;

    void FollowKey(int key, ShiftState shift, const FocusedCell& before) override;
    void FocusedItemChanged() override;
    void ItemHidden(TqvCustomGridTableItem& item) override;
    bool NeedsPullFocusing() const override { return IsCellMultiSelect(); }

protected:
    TqvGridTableController& Controller() const;

    bool IsSelectionKey(int key, ShiftState shift, bool has_row_changed) const override;
    void ChangeSelectionByKey(int key, ShiftState shift) override;

    bool ShouldSelectOnClick(const TqvGridHitTest& hit, ShiftState shift) const override;
    void SelectOnPlainClick(const TqvGridHitTest& hit) override;
    bool CanPostponeUnselect(ShiftState shift) const override;
    bool CtrlClickToggles() const override { return !IsCellMultiSelect(); }
    bool ShiftCtrlKeepsSelection() const override { return !IsCellMultiSelect(); }

private:
    // Answers whether these are others than before.
    bool SetColumns(std::vector<TqvGridColumn*> columns);

    std::vector<TqvGridColumn*> columns_;  // a column that leaves the view is taken out
    WeakLink<TqvGridColumn> anchor_;
};

}  // namespace kwv

// The cell of a column in a data row. Equal cells below one another can be merged: the first of them, the merging cell,
// then grows over the others and paints for them. These stay where they are, so that a hit test tells their row.
#pragma once

#include "library/grid/rows/data_cell_view_info.h"

#include <vector>

namespace kwv {

class TqvGridColumn;
class TqvGridDataRowViewInfo;
class TqvGridTableView;
class TqvGridTableViewInfo;

class TqvGridDataCellViewInfo : public TqvGridTableDataCellViewInfo {
public:
    TqvGridDataCellViewInfo(TqvGridDataRowViewInfo& row, TqvGridColumn& column);

    TqvGridDataRowViewInfo& RecordViewInfo() const;
    TqvGridColumn& Item() const;
    TqvGridTableViewInfo& GridViewInfo() const;
    TqvGridTableView& GridView() const;

    // --- merging

    bool IsMerging() const { return !merged_cells_.empty(); }
    bool IsMerged() const { return merging_cell_ != nullptr; }
    // The cells that it covers, from the top.
    const std::vector<TqvGridDataCellViewInfo*>& MergedCells() const { return merged_cells_; }
    // The cell that covers it, or null.
    TqvGridDataCellViewInfo* MergingCell() const { return merging_cell_; }
    // Grows over the cells below that equal it, unless it is merged already.
    void CalculateMerging();
    // Parts the cells that it belongs with, and gives the first its own height again.
    void ClearMerging();
    // Its place in its own row.
    TRect GetAreaBounds() const override { return unmerged_bounds_; }
    // The bounds of the cell that is seen there.
    TRect GetMergedBounds() const { return IsMerged() ? merging_cell_->Bounds() : Bounds(); }

    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    int CalculateWidth() override;
    int GetBorderWidth(Sides side) const override;
    TColor GetBorderColor(Sides side) const override;
    bool IsFocused() const override;
    bool IsIncSearchCell() const override;

    bool MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;
    bool MouseMove(const TqvGridHitTest& hit, ShiftState shift) override;
    bool MouseUp(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;

protected:
    void BeforeDestruction() override;
    bool CalculateSelected() const override;
    SideSet GetBorders() const override;
    void AfterCalculateBounds(TRect& bounds) override;
    void Offset(int dx, int dy) override;
    bool CanDraw() const override { return !IsMerged() && TqvGridTableDataCellViewInfo::CanDraw(); }

private:
    // Null at the end of the data rows that are laid out.
    TqvGridDataCellViewInfo* CellBelow() const;
    // Answers the cell that was merging, or null.
    TqvGridDataCellViewInfo* Unlink();

    TRect unmerged_bounds_;
    std::vector<TqvGridDataCellViewInfo*> merged_cells_;
    TqvGridDataCellViewInfo* merging_cell_ = nullptr;
};

}  // namespace kwv

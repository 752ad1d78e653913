// The row of a record: a cell for each column that is in view, and the preview. Cells are made as their columns come
// into view and end as they leave it, so a row costs the same however many columns the table has.
#pragma once

#include "library/grid/rows/preview_cell_view_info.h"
#include "library/grid/rows/row_view_info.h"

namespace kwv {

class TqvGridDataRow;

// Stands where the cells would, while the view has no visible column.
class TqvGridDataRowCellsAreaViewInfo : public TqvGridCellViewInfo {
public:
    using TqvGridCellViewInfo::TqvGridCellViewInfo;
};

class TqvGridDataRowViewInfo : public TqvCustomGridRowViewInfo {
public:
    TqvGridDataRowViewInfo(TqvCustomGridRecordsViewInfo& records, TqvGridDataRow& row);

    TqvGridDataRow& GridRecord() const;
    // By the index among the visible columns. Null while that column is out of view.
    TqvGridDataCellViewInfo* CellViewInfo(int index) const;
    TqvGridTableDataCellViewInfo* GetCellViewInfoByItem(const TqvCustomGridTableItem& item) const override;
    // Each is null while the row has none.
    TqvGridPreviewCellViewInfo* PreviewViewInfo() const { return preview_.get(); }
    TqvGridDataRowCellsAreaViewInfo* CellsAreaViewInfo() const { return cells_area_.get(); }

    // The content without the preview.
    const TRect& CellsAreaBounds() const { return cells_area_bounds_; }
    // The cell of the first column leaves out the indents, over which its header reaches.
    virtual int GetCellLeft(int index) const;
    virtual int GetCellWidth(int index) const;

    // Whether its cells may be merged with those of the row below.
    virtual bool AllowsCellMerging() const { return true; }
    void CalculateCellMerging() override;
    void ClearCellMerging() override;

    bool CanSize() const override;
    int CheckHeight(int value) const override;
    void SetSizingHeight(int value) override;
    int GetDataHeight() const override { return cells_area_bounds_.Height(); }

    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    int CalculateHeight() override;
    // It reaches down to the end of its merging cells.
    TRect GetPaintBounds() const override;
    // It takes in all of the merged cells to which its own belong.
    TRect GetBoundsForItem(const TqvCustomGridTableItem* item) const override;
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;

protected:
    void Initialize() override;
    // The cells, and then the cells area and the preview.
    void ForEachPart(const PartVisit& visit) const override;
    virtual LatePtr<TqvGridDataCellViewInfo> CreateCellViewInfo(TqvGridColumn& column);
    virtual LatePtr<TqvGridPreviewCellViewInfo> CreatePreviewViewInfo(TqvGridColumn& column);
    virtual LatePtr<TqvGridDataRowCellsAreaViewInfo> CreateCellsAreaViewInfo();

    // The height of the cells, with their grid line.
    virtual int CalculateCellHeight();
    void Offset(int dx, int dy) override;
    TRect GetItemAreaBounds(const TqvCustomGridTableItem& item) const override;

    void DrawContent(TCanvas& canvas) override;
    virtual void DrawCells(TCanvas& canvas);

private:
    // Has cells for the columns that are in view, and for no others. The new ones are not yet calculated.
    void MatchCellsToView();
    void CalculateCell(TqvGridDataCellViewInfo& cell);

    std::vector<LatePtr<TqvGridDataCellViewInfo>> cells_;
    int first_cell_ = 0;  // the index of its column
    LatePtr<TqvGridDataRowCellsAreaViewInfo> cells_area_;
    LatePtr<TqvGridPreviewCellViewInfo> preview_;
    TRect cells_area_bounds_;
};

}  // namespace kwv

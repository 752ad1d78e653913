// The records of the table view: rows, one below the other, and the heights that they share.
#pragma once

#include "library/foundation/drawing/canvas.h"
#include "library/grid/rows/records_view_info.h"

namespace kwv {

class TqvCustomGridRowViewInfo;
class TqvGridTableView;
class TqvGridTableViewInfo;

class TqvGridRowsViewInfo : public TqvCustomGridRecordsViewInfo {
public:
    // A group row of the style Office11 is twice as high as its text needs, unless its least height is asked for.
    enum class GroupHeight : std::uint8_t { Usual, Least };

    explicit TqvGridRowsViewInfo(TqvGridTableViewInfo& view_info);
    ~TqvGridRowsViewInfo() override;

    TqvGridTableViewInfo& GridViewInfo() const;
    TqvGridTableView& GridView() const;
    TqvCustomGridRowViewInfo& Item(int position) const;

    // --- the special rows, which stand above the content bounds. Each is null while it is hidden.

    TqvCustomGridRowViewInfo* FilterRowViewInfo() const { return filter_row_.get(); }
    TqvCustomGridRowViewInfo* NewItemRowViewInfo() const { return new_item_row_.get(); }
    // Those that are shown, from the top.
    std::vector<TqvCustomGridRowViewInfo*> SpecialRows() const;
    int SpecialRowsHeight() const { return ContentBounds().Top - Bounds().Top; }

    TqvCustomGridRecordViewInfo* GetRecordViewInfo(const TqvCustomGridRecord& record) const override;
    std::vector<TqvGridTableDataCellViewInfo*> CellsOf(const TqvCustomGridTableItem& item) const override;
    void Offset(int dx, int dy) override;
    void Paint(TCanvas& canvas) override;
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;

    // False when the first row is higher than the area.
    bool IsFirstRowFullyVisible() const { return is_first_row_fully_visible_; }
    // The height of the rows that VisibleCount counts.
    int VisibleRowsHeight() const { return visible_rows_height_; }

    // --- heights as the last calculation found them, with the grid line. Before the first they are 0.

    int DataRowHeight() const { return data_row_height_; }
    int GroupRowHeight() const { return group_row_height_; }
    // A data row with its separator.
    virtual int GetRowDataHeight() const { return data_row_height_ + GetRowSeparatorWidth(); }

    // --- heights as the fonts need them. These don't depend on a calculation.

    virtual int CalculateDefaultDataRowHeight() const;
    virtual int GetDefaultGroupRowHeight(GroupHeight kind) const;
    virtual int GetGroupRowHeight(GroupHeight kind, const TqvViewParams& params) const;
    virtual bool IsDataRowHeightAssigned() const;

    // --- what its rows ask

    virtual int GetDataWidth() const;
    virtual int GetRowSeparatorWidth() const;
    // The line below a group row of the style Office11.
    virtual int GetGroupRowSeparatorWidth() const;
    // Whether the last row is closed by a line, if its separator is so wide.
    virtual bool HasLastHorzGridLine(int separator_width) const;
    // Null when there is none.
    virtual const TBitmap* GetGroupBackgroundBitmap() const;
    virtual bool CanDataRowSizing() const;

    bool GetAutoDataCellHeight() const override;
    bool GetItemAutoHeight(const TqvCustomGridTableItem& item) const override;
    int RowHeightOfContentHeight(int height) const override;

protected:
    void BeforeDestruction() override;
    virtual int CalculateDataRowHeight() const;
    virtual int CalculateGroupRowHeight() const;
    // Whether the rows move sideways with the columns.
    virtual bool IsScrollable() const;

    void CalculateConstants() override;
    TRect CalculateBounds() const override;
    TRect CalculateContentBounds() const override;
    void CalculateItems() override;

private:
    void CreateSpecialRows();
    void PlaceSpecialRows();

    LatePtr<TqvCustomGridRowViewInfo> filter_row_, new_item_row_;
    int data_row_height_ = 0, group_row_height_ = 0, visible_rows_height_ = 0;
    bool is_first_row_fully_visible_ = true;
};

}  // namespace kwv

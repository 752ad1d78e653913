// The records that are in view, wholly or in part: a view info for each, from the layout's first row on.
#pragma once

#include "library/grid/view/hit_test.h"
#include "library/grid/view/late_object.h"

#include <optional>
#include <vector>

namespace kwv {

class TBitmap;
class TCanvas;
class TqvCustomGridCellViewInfo;
class TqvCustomGridRecordViewInfo;
class TqvCustomGridTableItem;
class TqvCustomGridTableView;
class TqvCustomGridTableViewInfo;
class TqvGridTableDataCellViewInfo;

class TqvCustomGridRecordsViewInfo : public LateObject {
public:
    explicit TqvCustomGridRecordsViewInfo(TqvCustomGridTableViewInfo& view_info);
    ~TqvCustomGridRecordsViewInfo() override;

    TqvCustomGridTableViewInfo& GridViewInfo() const { return view_info_; }
    TqvCustomGridTableView& GridView() const;

    // --- its items. A position counts from 0 in this list, a row in the view.

    int Count() const { return int(items_.size()); }
    bool IsEmpty() const { return items_.empty(); }
    TqvCustomGridRecordViewInfo& Item(int position) const { return *items_.at(std::size_t(position)); }
    // How many of them are wholly in view. It is at least 1 when there is a row.
    int VisibleCount() const { return visible_count_; }
    // The row of the first item.
    int FirstRow() const { return first_row_; }
    // −1 for a row that has no item.
    int PositionOfRow(int row) const;
    // Null for a record that has no item.
    virtual TqvCustomGridRecordViewInfo* GetRecordViewInfo(const TqvCustomGridRecord& record) const;
    // The cells of that item, from top to bottom.
    virtual std::vector<TqvGridTableDataCellViewInfo*> CellsOf(const TqvCustomGridTableItem& item) const;

    // --- layout

    void Calculate();
    const TRect& Bounds() const { return bounds_; }
    // The part of the bounds in which the items stand.
    const TRect& ContentBounds() const { return content_bounds_; }
    virtual bool CanOffsetRecords(int delta) const;
    // Begins so many rows further on, and keeps the items that stay. Answers by how many pixels these have moved down.
    int OffsetRecords(int delta);
    virtual void Offset(int dx, int dy);

    virtual void Paint(TCanvas& canvas);
    virtual std::optional<TqvGridHitTest> GetHitTest(TPoint at);
    virtual void ControlFocusChanged();

    // --- what its items ask

    // Null when there is none.
    const TBitmap* BackgroundBitmap() const { return background_bitmap_; }
    // Outside of it a cell can't be seen.
    virtual TRect GetCellAreaBounds(const TqvCustomGridCellViewInfo& cell) const;
    // Whether the options or a handler ask for heights that follow the content.
    virtual bool GetAutoCellHeight() const;
    // Whether data cells, and so their rows, get such heights.
    virtual bool GetAutoDataCellHeight() const { return GetAutoCellHeight(); }
    virtual bool GetAutoDataRecordHeight() const { return GetAutoDataCellHeight(); }
    // Whether the item's texts wrap also without that.
    virtual bool GetItemAutoHeight(const TqvCustomGridTableItem&) const { return false; }
    // Adds the border below.
    virtual int RowHeightOfContentHeight(int height) const { return height; }

protected:
    void BeforeDestruction() override;
    virtual const TBitmap* GetBackgroundBitmap() const;

    // The steps of Calculate, in this order. OffsetRecords takes only the last.
    virtual void CalculateConstants() {}
    virtual TRect CalculateBounds() const;
    virtual TRect CalculateContentBounds() const { return bounds_; }
    // Asks for one item after the other until the area is full, and places or moves each.
    virtual void CalculateItems() = 0;

    // How many items there could be, from the first row to the end of the rows, or upwards to their beginning.
    int GetMaxCount() const;
    // Makes the item if it is the next one.
    TqvCustomGridRecordViewInfo& ProvideItem(int position);
    // The room that an item takes. It is at least 1, so that any area gets full.
    static int HeightOf(TqvCustomGridRecordViewInfo& item);
    // Ends CalculateItems, and drops the items behind the count.
    void SetCounts(int count, int visible_count);

private:
    LatePtr<TqvCustomGridRecordViewInfo> CreateItem(int position);

    TqvCustomGridTableViewInfo& view_info_;
    std::vector<LatePtr<TqvCustomGridRecordViewInfo>> items_;
    int first_row_ = -1, visible_count_ = 0;
    TRect bounds_, content_bounds_;
    const TBitmap* background_bitmap_ = nullptr;
};

}  // namespace kwv

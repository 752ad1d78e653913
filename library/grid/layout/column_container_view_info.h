// A part whose items each stand for a column: the header, the group-by box and the footers.
#pragma once

#include "library/grid/layout/column_header_view_info.h"
#include "library/grid/layout/part_view_info.h"

namespace kwv {

class TqvGridColumnContainerViewInfo : public TqvCustomGridPartViewInfo {
public:
    using ItemList = std::vector<LatePtr<TqvGridColumnHeaderViewInfo>>;

    explicit TqvGridColumnContainerViewInfo(TqvGridTableViewInfo& view_info);

    TqvGridTableViewInfo& GridViewInfo() const;
    TqvGridTableView& GridView() const;
    virtual TqvGridItemContainerKind GetKind() const = 0;

    const ItemList& Items() const { return items_; }
    int Count() const { return int(items_.size()); }
    TqvGridColumnHeaderViewInfo& Item(int index) const { return *items_.at(std::size_t(index)); }
    // The first item of the column, or null.
    virtual TqvGridColumnHeaderViewInfo* FindItem(const TqvGridColumn& column) const;
    // The height of each item. It is measured once.
    int ItemHeight();
    // The index of the item before which a column would go if it were dropped here. Behind the last it is the count.
    virtual std::optional<int> GetInsertionZone(TPoint at) const;
    // The arrows that show such a zone stand above and below the left edge of this.
    virtual TRect GetZoneMarkBounds(int zone);

    // --- what its items ask

    // The first column also covers the indents of the rows.
    int GetColumnIndent(const TqvGridColumn& column) const;
    virtual int GetColumnWidth(const TqvGridColumn& column) const;
    virtual int GetColumnMinWidth(const TqvGridColumn& column) const;
    virtual int GetItemBorderWidth() const;
    // The sides on which another item touches the column's.
    virtual SideSet GetItemNeighbours(const TqvGridColumn&) const { return {}; }
    // Whether their texts wrap when they are measured, and whether they do when they are drawn in any case.
    virtual bool GetItemMultiLine() const { return false; }
    virtual bool GetItemMultiLinePainting() const { return false; }
    // Outside of it an item is hidden. Without one, none is.
    virtual std::optional<TRect> GetItemVisibleBounds() const;

    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;

protected:
    void Initialize() override {
        TqvCustomGridPartViewInfo::Initialize();
        CreateItems();
    }
    void ForEachPart(const PartVisit& visit) const override;
    // Calls AddItem for each.
    virtual void CreateItems() = 0;
    TqvGridColumnHeaderViewInfo& AddItem(LatePtr<TqvGridColumnHeaderViewInfo> item);

    // The height of the highest item, or without any that of a text in the part's font.
    virtual int CalculateItemHeight();
    // Places the items. The part has its own place by now.
    virtual void CalculateItems() = 0;
    virtual TRect GetItemsAreaBounds() const { return Bounds(); }
    // Where a column can be dropped into it.
    virtual TRect GetZoneBounds() const;
    void InitHitTest(TqvGridHitTest& hit) override;

    void DrawContent(TCanvas& canvas) override;
    virtual void DrawItems(TCanvas& canvas);
    // Whether the items come before the background, which then leaves them out.
    virtual bool DrawItemsFirst() const { return true; }
    bool ExcludeFromClipping() const override { return true; }

private:
    ItemList items_;
    std::optional<int> item_height_;
};

}  // namespace kwv

// The row of column headers. Its items are the visible columns, by their visible index, and they are laid out also
// while it is hidden: rows and footers take the places of their cells from them.
#pragma once

#include "library/grid/layout/column_container_view_info.h"

namespace kwv {

class TqvGridHeaderViewInfo : public TqvGridColumnContainerViewInfo {
public:
    using TqvGridColumnContainerViewInfo::TqvGridColumnContainerViewInfo;

    // Makes a header. It is also used outside of a layout, to measure a column.
    virtual LatePtr<TqvGridColumnHeaderViewInfo> CreateItem(TqvGridColumn& column);
    TqvGridColumnHeaderViewInfo* FindItem(const TqvGridColumn& column) const override;
    // Gives each column the width that it is shown with. Nothing while the layout is outdated.
    void AssignColumnWidths();
    // Whether the columns share the view's width.
    virtual bool IsAutoWidth() const;
    // Null when the headers have none.
    virtual const TBitmap* GetItemsBackgroundBitmap() const;

    bool GetVisible() const override;
    int CalculateWidth() override;
    int CalculateHeight() override { return ItemHeight(); }
    // The sum of its items.
    int GetWidth() override;
    TqvGridItemContainerKind GetKind() const override { return TqvGridItemContainerKind::Header; }
    TqvGridPartAlignment GetAlignment() const override { return TqvGridPartAlignment::Top; }
    bool IsFullWidth() const override { return false; }
    bool IsScrollable() const override { return true; }
    SideSet GetItemNeighbours(const TqvGridColumn& column) const override;
    bool GetItemMultiLine() const override;
    bool GetItemMultiLinePainting() const override { return IsHeightAssigned(); }

protected:
    virtual bool IsHeightAssigned() const;
    virtual void CalculateAutoWidths();

    void CreateItems() override;
    void CalculateVisible() override;
    void CalculateInvisible() override;
    int CalculateItemHeight() override;
    void CalculateItems() override;
    TRect GetZoneBounds() const override;
    TqvViewParams GetViewParams() override;
    bool DrawItemsFirst() const override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::Header; }
};

}  // namespace kwv

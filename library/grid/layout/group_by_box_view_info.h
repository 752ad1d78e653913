// The box above the header, in which the headers of the grouped columns stand as a flight of stairs.
#pragma once

#include "library/grid/layout/column_container_view_info.h"

namespace kwv {

// A header that is just as wide as its caption and its filter button need.
class TqvGridGroupByBoxColumnHeaderViewInfo : public TqvGridColumnHeaderViewInfo {
public:
    using TqvGridColumnHeaderViewInfo::TqvGridColumnHeaderViewInfo;

    int CalculateWidth() override;

protected:
    QString GetCaption() const override;
    bool ReservesFilterButtonSpace() const override { return is_measuring_; }

private:
    bool is_measuring_ = false;
};

class TqvGridGroupByBoxViewInfo : public TqvGridColumnContainerViewInfo {
public:
    using TqvGridColumnContainerViewInfo::TqvGridColumnContainerViewInfo;

    // A piece of the line that leads from an item down and then right to the next one.
    TRect GetLinkLineBounds(int index, Qt::Orientation piece) const;
    TRect GetZoneMarkBounds(int zone) override;

    bool GetVisible() const override;
    int CalculateWidth() override;
    int CalculateHeight() override;
    TRect GetTextAreaBounds() const override;
    const TBitmap* GetBackgroundBitmap() const override;
    TqvGridItemContainerKind GetKind() const override { return TqvGridItemContainerKind::GroupByBox; }
    TqvGridPartAlignment GetAlignment() const override { return TqvGridPartAlignment::Top; }
    bool IsFullWidth() const override { return true; }
    bool IsScrollable() const override { return false; }
    std::optional<TRect> GetItemVisibleBounds() const override { return {}; }

protected:
    virtual LatePtr<TqvGridColumnHeaderViewInfo> CreateItem(TqvGridColumn& column);
    void CreateItems() override;
    void CalculateItems() override;
    VerticalAlignment GetAlignmentVert() const override { return VerticalAlignment::Center; }
    TqvViewParams GetViewParams() override;
    QString GetText() override;

    void DrawContent(TCanvas& canvas) override;
    void DrawBackgroundRect(TCanvas& canvas, const TRect& rect) override;
    bool DrawItemsFirst() const override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::GroupByBox; }

private:
    // How much lower each item stands than the one before it.
    int StepHeight() { return ItemHeight() / 2; }
};

}  // namespace kwv

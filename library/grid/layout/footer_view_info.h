// The footer: a cell for each summary, below its column. Where a column has several, they stand below one another.
#pragma once

#include "library/grid/layout/column_container_view_info.h"

namespace kwv {

class TqvCustomGridRow;
class TqvDataSummaryItem;
class TqvDataSummaryItems;
class TqvGridFooterViewInfo;

class TqvGridFooterCellViewInfo : public TqvGridColumnHeaderViewInfo {
public:
    TqvGridFooterCellViewInfo(TqvGridFooterViewInfo& footer, TqvGridColumn& column, TqvDataSummaryItem& summary);

    TqvGridFooterViewInfo& Container() const;
    // Null once it has been deleted.
    TqvDataSummaryItem* SummaryItem() const;

    // Its width and its bounds leave out the spacing around it. The best fit is that of its column, and doesn't.
    int CalculateWidth() override;
    int GetBestFitWidth() override;
    bool IsPressed() const override { return false; }
    const TBitmap* GetBackgroundBitmap() const override;

protected:
    std::vector<Area> GetAreas() override { return {}; }
    bool HasFilterButton() const override { return false; }
    bool CanPress() const override { return false; }
    Alignment GetAlignmentHorz() const override;
    TqvViewParams GetViewParams() override;
    SideSet GetBorders() const override { return Sides::All; }
    QString GetText() override;

    void DrawContent(TCanvas& canvas) override;
    bool HasCustomDraw() const override;
    bool CustomDraw(TCanvas& canvas) override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override;
    void InitHitTest(TqvGridHitTest& hit) override;
    bool IsPressable() const override { return false; }
    TPersistent* DesignObject() const override;

private:
    WeakLink<TqvDataSummaryItem> summary_;
};

class TqvGridFooterViewInfo : public TqvGridColumnContainerViewInfo {
public:
    using TqvGridColumnContainerViewInfo::TqvGridColumnContainerViewInfo;

    // The row below which it stands, and the level of the group that it sums up. The view's own has null and −1.
    virtual TqvCustomGridRow* Row() const { return nullptr; }
    virtual int GroupLevel() const { return -1; }
    // It throws when the value can't be formatted.
    virtual QString GetSummaryText(const TqvDataSummaryItem& summary) const;
    virtual TqvGridHitCode GetItemHitTestCode() const { return TqvGridHitCode::FooterCell; }

    // The number of cells that the fullest column has, and at least 1.
    int RowCount() const { return row_count_; }
    // What the column's cells need, or 0.
    virtual int GetColumnBestFitWidth(const TqvGridColumn& column);

    // --- the line between it and the rows
    virtual bool HasSeparator() const { return true; }
    int GetSeparatorWidth() const;
    // Draws that line and the frame below it, in its own bounds or in those of the indicator's cell beside it.
    void DrawFrame(TCanvas& canvas, const TRect& bounds) const;

    bool GetVisible() const override;
    int CalculateWidth() override;
    int CalculateHeight() override;
    int GetBorderWidth(Sides side) const override;
    const TBitmap* GetBackgroundBitmap() const override;
    // An empty place below a column counts as a cell of that column without a summary item.
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;
    TqvGridItemContainerKind GetKind() const override { return TqvGridItemContainerKind::Footer; }
    TqvGridPartAlignment GetAlignment() const override { return TqvGridPartAlignment::Bottom; }
    bool IsFullWidth() const override { return false; }
    bool IsScrollable() const override;
    int GetColumnWidth(const TqvGridColumn& column) const override;
    int GetItemBorderWidth() const override;
    bool GetItemMultiLine() const override;

protected:
    // Null when there are none.
    virtual TqvDataSummaryItems* GetSummaryItems() const;
    virtual bool CanShowMultipleSummaries() const;
    // A descendant may change which summaries get a cell, and their order.
    virtual void PrepareSummaryItems(std::vector<TqvDataSummaryItem*>&) {}
    virtual LatePtr<TqvGridColumnHeaderViewInfo> CreateItem(TqvGridColumn& column, TqvDataSummaryItem& summary);
    // The place of a column's cell in one of the rows, with the spacing around it.
    virtual TRect GetItemBounds(const TqvGridColumn& column, int row);

    void CreateItems() override;
    int CalculateItemHeight() override;
    void CalculateItems() override;
    TRect GetItemsAreaBounds() const override;
    TqvViewParams GetViewParams() override;
    SideSet GetBorders() const override;

    void DrawBackgroundRect(TCanvas& canvas, const TRect& rect) override;
    void DrawBorders(TCanvas& canvas) override { DrawFrame(canvas, Bounds()); }
    bool DrawItemsFirst() const override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::Footer; }

private:
    std::vector<TqvDataSummaryItem*> ChooseSummaries() const;
    // What the frame takes of a column at the left or the right end.
    int GetFrameWidthIn(const TqvGridColumn& column) const;

    // For each item, the row in which it stands.
    std::vector<int> item_rows_;
    int row_count_ = 1;
};

}  // namespace kwv

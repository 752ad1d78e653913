// The indicator, the narrow column at the left of the table. It has a cell beside the header, one beside the footer,
// and one for each row, which shows the row's state. It makes these itself: the rows know nothing of it.
#pragma once

#include "library/grid/view/view_cell_view_info.h"

#include <vector>

namespace kwv {

class TqvCustomGridRowViewInfo;
class TqvGridTableView;
class TqvGridTableViewInfo;

class TqvCustomGridIndicatorItemViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    explicit TqvCustomGridIndicatorItemViewInfo(TqvGridTableViewInfo& view_info);

    TqvGridTableViewInfo& GridViewInfo() const;
    TqvGridTableView& GridView() const;

protected:
    TqvViewParams GetViewParams() override;
    // For a look, which draws the cell's bitmap with it.
    PaintsBackground BitmapPainter();
    bool HasCustomDraw() const override;
    bool CustomDraw(TCanvas& canvas) override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::Indicator; }
};

// With OptionsCustomize.ColumnsQuickCustomization it is a button.
class TqvGridIndicatorHeaderItemViewInfo : public TqvCustomGridIndicatorItemViewInfo {
public:
    using TqvCustomGridIndicatorItemViewInfo::TqvCustomGridIndicatorItemViewInfo;

    virtual bool IsColumnsQuickCustomization() const;
    const TBitmap* GetBackgroundBitmap() const override;

protected:
    TqvViewParams GetViewParams() override;
    QString GetText() override;
    void DrawContent(TCanvas& canvas) override;
    virtual void DrawQuickCustomizationMark(TCanvas& canvas);
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::IndicatorHeader; }

    // The popup stays open while each tick in it has this cell replaced.
    bool HasPopup() const override { return IsColumnsQuickCustomization(); }
    TqvCustomGridPopup* GetPopup() override;
    TqvCustomGridPopup* FindPopup() const override;
    bool ClosePopupWhenDetached() const override { return false; }

    // The text is a hint only, which opens below the cell.
    bool HasHint() const override { return IsColumnsQuickCustomization(); }
    bool IsHintForTruncatedText() const override { return false; }
    TRect GetHintAreaBounds() const override { return Bounds(); }
    TRect GetHintTextRect(TPoint) const override { return Bounds().MovedBy(0, Bounds().Height() + 5); }
};

class TqvGridIndicatorRowItemViewInfo : public TqvCustomGridIndicatorItemViewInfo {
public:
    TqvGridIndicatorRowItemViewInfo(TqvGridTableViewInfo& view_info, TqvCustomGridRowViewInfo& row);

    // Each is null once the row has ended.
    TqvCustomGridRowViewInfo* RowViewInfo() const;
    TqvCustomGridRecord* GridRecord() const;
    virtual IndicatorGlyph GetIndicatorKind() const;
    // Where the row is sized: a band across its lower edge. Empty while it can't be.
    virtual TRect GetSizingEdgeBounds() const;
    const TBitmap* GetBackgroundBitmap() const override;
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;
    // A double click on the sizing edge makes the height automatic.
    bool MouseDown(const TqvGridHitTest& hit, MouseButton button, ShiftState shift) override;

protected:
    void DrawContent(TCanvas& canvas) override;
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::RowIndicator; }
    void InitHitTest(TqvGridHitTest& hit) override;

private:
    WeakLink<TqvCustomGridRowViewInfo> row_;
};

// It looks like an empty footer, or like a header if a painter of the application draws it.
class TqvGridIndicatorFooterItemViewInfo : public TqvCustomGridIndicatorItemViewInfo {
public:
    using TqvCustomGridIndicatorItemViewInfo::TqvCustomGridIndicatorItemViewInfo;

    int GetBorderWidth(Sides side) const override;
    const TBitmap* GetBackgroundBitmap() const override;

protected:
    SideSet GetBorders() const override;
    void DrawBorders(TCanvas& canvas) override;
    void DrawContent(TCanvas& canvas) override;
};

class TqvGridIndicatorViewInfo : public TqvCustomGridViewCellViewInfo {
public:
    using ItemList = std::vector<LatePtr<TqvCustomGridIndicatorItemViewInfo>>;

    explicit TqvGridIndicatorViewInfo(TqvGridTableViewInfo& view_info);

    TqvGridTableViewInfo& GridViewInfo() const;
    TqvGridTableView& GridView() const;
    // The cells beside header and footer come first: they lie over a row that is cut off.
    const ItemList& Items() const { return items_; }

    // The rows must have their places by now.
    void Calculate(int left, int top, int width = OwnSize, int height = OwnSize) override;
    // Called when the rows have scrolled. It makes their cells anew.
    void CalculateRowItems();
    // Empty while the indicator is hidden.
    TRect GetRowItemBounds(const TqvCustomGridRowViewInfo& row) const;

    bool GetVisible() const override;
    // 0 while it is hidden.
    int Width() const;
    int CalculateWidth() override { return Width(); }
    int CalculateHeight() override;
    const TBitmap* GetBackgroundBitmap() const override;
    std::optional<TqvGridHitTest> GetHitTest(TPoint at) override;

protected:
    void ForEachPart(const PartVisit& visit) const override;
    virtual LatePtr<TqvCustomGridIndicatorItemViewInfo> CreateHeaderItem();
    virtual LatePtr<TqvCustomGridIndicatorItemViewInfo> CreateFooterItem();
    virtual LatePtr<TqvCustomGridIndicatorItemViewInfo> CreateRowItem(TqvCustomGridRowViewInfo& row);

    TqvViewParams GetViewParams() override;
    void DrawContent(TCanvas& canvas) override;
    virtual void DrawItems(TCanvas& canvas);
    bool ExcludeFromClipping() const override { return true; }
    std::optional<TqvGridHitCode> GetHitTestCode() const override { return TqvGridHitCode::Indicator; }

private:
    void AddItemAt(int top, int height, LatePtr<TqvCustomGridIndicatorItemViewInfo> item);

    ItemList items_;
    std::size_t first_row_item_ = 0;
};

}  // namespace kwv

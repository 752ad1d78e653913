// Flat tabs on light rows, with thin lines between them. Only the current tab has an outline; a band in its colour
// joins it to the page.
#pragma once

#include "library/pagecontrol/painters/standard_tab_painter.h"

namespace kwv {

class TqvPCExtraFlatPainter : public TqvPCStandardPainter {
public:
    using TqvPCStandardPainter::TqvPCStandardPainter;

    int MeasureTabHeight() const override;
    int MeasureTabWidth(const TqvTab& tab) const override;
    int GetMinTabWidth(const TqvTab* tab) const override;
    TPoint GetTabSpacing() const override;
    TqvPCTabsArea CalculateTabsArea(TqvPCNavigatorButtons buttons) const override;
    TRect GetTabRectAdjustment(const TqvTab& tab) const override;

protected:
    // Left and upper lines have the light colour, right and lower ones the dark one.
    struct EdgeColors {
        TColor Light;
        TColor Dark;
    };

    int MeasureTabContentHeight() const override;
    int GetMinTabHeight() const override { return 17; }
    int GetTabNonTextWidth(int image_room) const override { return image_room > 0 ? image_room + 4 : 0; }
    TabMargins GetTabMargins(const TqvTab& tab) const override;

    // --- rows
    // Whether the background shows as a line around the rows.
    virtual bool HasTabsAreaBorder() const { return false; }
    virtual TColor GetTabsAreaColor() const;
    // The whole length of the row that holds the tab, with its band lines.
    TRect GetTabRowRect(const TqvTab& tab) const;
    virtual void FillTabsRowArea(TCanvas& canvas, const TRect& rect) const;
    // The lines that close a row towards the page. Drawing them answers the rest of the row.
    virtual int GetRowBandLineCount() const { return 3; }
    virtual TRect DrawRowBandLines(TCanvas& canvas, const TRect& rect, int row) const;
    void DrawTabs(TCanvas& canvas) const override;

    // --- tabs
    TColor GetDefaultTabColor(const TqvTab& tab) const override;
    void DrawTabBody(TCanvas& canvas, const TqvTab& tab) const override;
    // Fills a tab, or what the outline leaves of the current one.
    virtual void FillTab(TCanvas& canvas, const TqvTab& tab, const TRect& rect) const;
    virtual EdgeColors GetActiveTabEdgeColors() const { return {clWhite, clBlack}; }
    TRect GetTabFocusBounds(const TqvTab& tab, const TabContentData& content) const override;
    // The width of the separator between two tabs, and how much shorter than they it is at its upper or left end and at
    // the other one.
    virtual int GetTabGap() const { return 1; }
    virtual MarginPair GetTabSeparatorMargins() const { return {2, 2}; }
    virtual void DrawTabSeparator(TCanvas& canvas, const TRect& rect) const;

    // --- the navigator
    NavigatorMetrics GetNavigatorMetrics() const override;
    TRect DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const override;
    TColor GetNavigatorButtonColor(ButtonState state) const override;
    TColor GetNavigatorGlyphColor(ButtonState state) const override;
    TqvPCNavigatorGlyphInfo GetNavigatorGlyphInfo(ButtonState state) const override;
    TPoint GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize button) const override;

    // --- the page
    int GetFrameThickness() const override { return 1; }
    TRect GetTabRowsInsets() const override;
    TRect GetPageAreaInsets() const override;
    // Whether the frame has no line on the side of the tabs.
    virtual bool IsFrameOpen() const { return true; }
    virtual EdgeColors GetFrameColors() const { return {clBtnHighlight, clBtnShadow}; }
    TColor GetBackgroundColor() const override { return clBtnFace; }
    TColor GetPageAreaColor() const override;
    virtual TRect GetActiveTabBandBounds() const;
    // The colour of the band where the current tab has none of its own.
    virtual TColor GetDefaultBandColor() const { return clBtnFace; }
    void PaintParts(TCanvas& canvas) const override;
    void PaintPageAreaAndFrame(TCanvas& canvas) const override;
    void DrawFrame(TCanvas& canvas) const override;

    static constexpr int BandWidth = 2;

private:
    TRect DrawActiveTabHighlight(TCanvas& canvas, const TqvTab& tab) const;
    TRect GetSeparatorRect(const TqvTab& tab) const;
};

}  // namespace kwv

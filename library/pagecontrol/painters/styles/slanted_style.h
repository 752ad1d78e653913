// Tabs as polygons, with ends that are slanted or cut as the control's TabSlants say. Slanted neighbours overlap, and
// so do rows; the current tab lies on top.
#pragma once

#include "library/pagecontrol/painters/figures.h"
#include "library/pagecontrol/painters/standard_tab_painter.h"

namespace kwv {

class TqvPCSlantedPainter : public TqvPCStandardPainter {
public:
    using TqvPCStandardPainter::TqvPCStandardPainter;

    int MeasureTabWidth(const TqvTab& tab) const override;
    int GetMinTabWidth(const TqvTab* tab) const override;
    TPoint GetTabSpacing() const override;
    bool IsTabHit(const TqvTab& tab, TPoint at) const override;

protected:
    static constexpr int RowOverlap = 3;

    // --- measures
    // How much of a tab's length a slanted or cut end takes.
    virtual int SlantWidth() const;
    // The ends at which tabs overlap, and the lines of the rows run on to the edge of the control.
    virtual TqvTabSlantPositions GetRowEndSlants() const;
    virtual int GetMinSlantedFrameWidth() const;
    // The margins of a tab whose caption begins at its left end or, when it is rotated, at the page.
    virtual TabMargins GetUprightMargins() const;
    TabMargins GetTabMargins(const TqvTab& tab) const override;
    int MeasureTabContentHeight() const override;
    int GetMinTabHeight() const override { return 0; }
    int GetTabNonTextWidth(int image_room) const override;
    TRect GetTabsAreaMargins() const override;
    TRect GetEmbeddedTabsOffset() const override;

    // --- tabs
    bool IsTabDisplayedActive(const TqvTab&) const override { return false; }
    bool TakesTabColorFromPage() const override { return true; }
    TColor GetDefaultTabColor(const TqvTab& tab) const override;
    // The colour of outlines, of the lines of the rows, and of the frame.
    virtual TColor GetBorderColor() const { return clBtnShadow; }
    virtual QRegion GetTabFigureRegion(const TqvTab& tab, FigurePart part) const;
    QRegion GetTabClipRegion(const TqvTab& tab) const override;
    void DrawTabs(TCanvas& canvas) const override;
    void DrawTabBody(TCanvas& canvas, const TqvTab& tab) const override;
    virtual void DrawTabOutline(TCanvas& canvas, const TqvTab& tab) const;
    // Whether the current tab, which is otherwise of one colour, has a gradient while the mouse is over it.
    virtual bool UsesHotMainTabGradient() const { return false; }
    virtual void DrawHotTabMark(TCanvas& canvas, const TqvTab& tab) const;
    // Opens the line between the current tab and the page.
    virtual void DrawMainTabJoint(TCanvas& canvas, const TqvTab& tab) const;
    TRect GetTabFocusBounds(const TqvTab& tab, const TabContentData& content) const override;

    // --- the navigator
    NavigatorMetrics GetNavigatorMetrics() const override;
    TRect DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const override;
    TColor GetNavigatorButtonColor(ButtonState state) const override;
    TColor GetNavigatorGlyphColor(ButtonState state) const override;
    TqvPCNavigatorGlyphInfo GetNavigatorGlyphInfo(ButtonState state) const override;

    // --- the page
    int GetFrameThickness() const override { return 1; }
    TRect GetPageAreaInsets() const override;
    TColor GetPageAreaColor() const override;
    void DrawFrame(TCanvas& canvas) const override;
    void FillPageArea(TCanvas& canvas) const override;

private:
    bool HasCutCorners() const;
    Figure GetTabFigure(const TqvTab& tab) const;
    void FillTabBackground(TCanvas& canvas, const TqvTab& tab) const;
    void DrawTabRow(TCanvas& canvas, TabRange row) const;
    void DrawRowLines(TCanvas& canvas, const TqvTab& first, const TqvTab& last) const;
    TRect GetFilledPageRect() const;
};

}  // namespace kwv

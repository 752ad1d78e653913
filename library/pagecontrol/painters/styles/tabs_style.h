// The classic style: raised tabs with cut corners, the current one larger and joined to a raised page. Where the look
// and feel asks for it, the native look draws the same tabs.
#pragma once

#include "library/pagecontrol/painters/standard_tab_painter.h"
#include "platform/drawing/visual_style.h"

namespace kwv {

class TqvPCTabsPainter : public TqvPCStandardPainter {
public:
    using TqvPCStandardPainter::TqvPCStandardPainter;

    bool IsNativePainting() const override;
    TqvPCTabsArea CalculateTabsArea(TqvPCNavigatorButtons buttons) const override;
    TRect GetTabRectAdjustment(const TqvTab& tab) const override;
    TColor GetTabTextColor(const TqvTab& tab) const override;
    void PaintPageBackground(TCanvas& canvas, const TControl& page) const override;

protected:
    int MeasureTabContentHeight() const override;
    TabMargins GetTabMargins(const TqvTab& tab) const override;
    TRect GetEmbeddedTabsOffset() const override { return {2, 2, 2, 0}; }

    QRegion GetTabClipRegion(const TqvTab& tab) const override;
    void DrawTabBody(TCanvas& canvas, const TqvTab& tab) const override;
    virtual void DrawClassicTabOutline(TCanvas& canvas, const TqvTab& tab) const;
    void DrawTabText(TCanvas& canvas, const TqvTab& tab, const TRect& rect) const override;
    TRect GetTabFocusBounds(const TqvTab& tab, const TabContentData& content) const override;

    NavigatorMetrics GetNavigatorMetrics() const override;
    TPoint GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize button) const override;
    void DrawNavigatorButton(TCanvas& canvas, TqvPCNavigatorButton button, const TRect& rect) const override;

    bool HasFrame() const override { return true; }
    int GetMinFrameSize() const override;
    TRect GetTabRowsInsets() const override;
    TRect GetPageAreaInsets() const override;
    void PaintParts(TCanvas& canvas) const override;
    void DrawFrame(TCanvas& canvas) const override;

private:
    void DrawTabCorners(TCanvas& canvas, const TqvTab& tab) const;
    void DrawMainTabJoint(TCanvas& canvas, const TqvTab& tab) const;

    StylePart GetTabThemeState(const TqvTab& tab) const;
    TRect GetThemedContentOffset() const;
    void DrawNativePageFrame(TCanvas& canvas) const;
};

}  // namespace kwv

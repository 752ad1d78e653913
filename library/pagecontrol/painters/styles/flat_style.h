// The classic tabs, drawn with single lines. It never paints natively.
#pragma once

#include "library/pagecontrol/painters/styles/tabs_style.h"

namespace kwv {

class TqvPCFlatPainter : public TqvPCTabsPainter {
public:
    using TqvPCTabsPainter::TqvPCTabsPainter;

    bool IsNativePainting() const override { return false; }

protected:
    QRegion GetTabClipRegion(const TqvTab& tab) const override;
    void DrawClassicTabOutline(TCanvas& canvas, const TqvTab& tab) const override;

    NavigatorMetrics GetNavigatorMetrics() const override;
    TPoint GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize button) const override;
    TRect DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const override;

    int GetFrameThickness() const override { return 1; }
    void DrawFrameBorder(TCanvas& canvas, const TRect& rect) const override;
};

}  // namespace kwv

// The extra flat tabs with lines in the colour of texts, which also stand out in a dark window, and framed navigator
// buttons.
#pragma once

#include "library/pagecontrol/painters/styles/extra_flat_style.h"

namespace kwv {

class TqvPCUltraFlatPainter : public TqvPCExtraFlatPainter {
public:
    using TqvPCExtraFlatPainter::TqvPCExtraFlatPainter;

protected:
    TRect DrawRowBandLines(TCanvas& canvas, const TRect& rect, int row) const override;
    EdgeColors GetActiveTabEdgeColors() const override { return {clBtnText, clBtnText}; }
    EdgeColors GetFrameColors() const override { return {clBtnShadow, clBtnShadow}; }
    TRect GetTabFocusBounds(const TqvTab& tab, const TabContentData& content) const override;

    NavigatorMetrics GetNavigatorMetrics() const override;
    TRect DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const override;
    TColor GetNavigatorButtonColor(ButtonState state) const override;
    TqvPCNavigatorGlyphInfo GetNavigatorGlyphInfo(ButtonState state) const override;
    TPoint GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize button) const override;
};

}  // namespace kwv

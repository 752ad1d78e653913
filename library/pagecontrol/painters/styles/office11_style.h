// The ultra flat tabs with gradients, in the colours of the Office11 look.
#pragma once

#include "library/pagecontrol/painters/styles/ultra_flat_style.h"

namespace kwv {

class TqvPCOffice11Painter : public TqvPCUltraFlatPainter {
public:
    using TqvPCUltraFlatPainter::TqvPCUltraFlatPainter;

    bool NeedsRedrawOnResize() const override;
    static TColor GetTabBorderColor();

protected:
    bool HasTabsAreaBorder() const override { return HasFrame(); }
    void FillTabsRowArea(TCanvas& canvas, const TRect& rect) const override;
    int GetRowBandLineCount() const override { return 1; }
    TRect DrawRowBandLines(TCanvas& canvas, const TRect& rect, int row) const override;

    // Tabs without a colour of their own show a gradient.
    TColor GetDefaultTabColor(const TqvTab&) const override { return clDefault; }
    void FillTab(TCanvas& canvas, const TqvTab& tab, const TRect& rect) const override;
    EdgeColors GetActiveTabEdgeColors() const override { return {GetTabBorderColor(), GetTabBorderColor()}; }
    int GetTabGap() const override { return 2; }
    MarginPair GetTabSeparatorMargins() const override;
    void DrawTabSeparator(TCanvas& canvas, const TRect& rect) const override;

    TRect DrawNavigatorButtonBorder(TCanvas& canvas, const TRect& rect, ButtonState state) const override;
    void DrawNavigatorButtonBackground(TCanvas& canvas, const TRect& rect, ButtonState state) const override;
    TColor GetNavigatorGlyphColor(ButtonState state) const override;

    TRect GetPageAreaInsets() const override;
    bool IsFrameOpen() const override { return false; }
    TColor GetBackgroundColor() const override { return GetTabBorderColor(); }
    TRect GetActiveTabBandBounds() const override;
    TColor GetDefaultBandColor() const override;
    void DrawFrame(TCanvas& canvas) const override;
    void FillPageArea(TCanvas& canvas) const override;
};

}  // namespace kwv

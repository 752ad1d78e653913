// The two styles whose tabs are push buttons: raised ones, and flat ones with grooves between them.
#pragma once

#include "library/pagecontrol/painters/standard_tab_painter.h"

namespace kwv {

class TqvPCButtonedPainter : public TqvPCStandardPainter {
public:
    using TqvPCStandardPainter::TqvPCStandardPainter;

protected:
    TRect GetTabRowsInsets() const override;
    TRect GetEmbeddedTabsOffset() const override { return {2, 2, 2, 0}; }
    TabMargins GetTabMargins(const TqvTab& tab) const override;
    TColor GetDefaultTabColor(const TqvTab& tab) const override;
    bool IsTabDisplayedActive(const TqvTab& tab) const override;
    NavigatorMetrics GetNavigatorMetrics() const override;
    TPoint GetNavigatorGlyphOffset(NavigatorGlyph glyph, ButtonState state, TSize button) const override;
};

class TqvPCButtonsPainter : public TqvPCButtonedPainter {
public:
    using TqvPCButtonedPainter::TqvPCButtonedPainter;

protected:
    bool IsTabDisplayedActive(const TqvTab& tab) const override;
    void DrawTabBody(TCanvas& canvas, const TqvTab& tab) const override;
};

class TqvPCFlatButtonsPainter : public TqvPCButtonedPainter {
public:
    using TqvPCButtonedPainter::TqvPCButtonedPainter;

protected:
    void DrawTab(TCanvas& canvas, const TqvTab& tab) const override;
    void DrawTabBody(TCanvas& canvas, const TqvTab& tab) const override;
    TRect GetTabFocusBounds(const TqvTab& tab, const TabContentData& content) const override;

private:
    bool IsFollowedInLine(const TqvTab& tab) const;
};

}  // namespace kwv

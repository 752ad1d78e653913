// Tabs as in a notebook: one long slope, a soft shoulder, and an outline of two lines. The control's TabSlants don't
// count here.
#pragma once

#include "library/pagecontrol/painters/styles/slanted_style.h"

namespace kwv {

class TqvPCOneNotePainter : public TqvPCSlantedPainter {
public:
    using TqvPCSlantedPainter::TqvPCSlantedPainter;

    TPoint GetTabSpacing() const override { return {5 - SlantWidth(), -RowOverlap}; }

protected:
    int SlantWidth() const override;
    TqvTabSlantPositions GetRowEndSlants() const override { return TqvTabSlantPosition::Left; }
    int GetMinSlantedFrameWidth() const override { return SlantWidth() + 4; }
    TabMargins GetUprightMargins() const override;
    TRect GetTabsAreaMargins() const override;
    TRect GetEmbeddedTabsOffset() const override { return {0, 2, 0, 0}; }
    NavigatorMetrics GetNavigatorMetrics() const override;

    TColor GetBorderColor() const override;
    QRegion GetTabFigureRegion(const TqvTab& tab, FigurePart part) const override;
    void DrawTabOutline(TCanvas& canvas, const TqvTab& tab) const override;
    bool UsesHotMainTabGradient() const override { return true; }
    void DrawHotTabMark(TCanvas&, const TqvTab&) const override {}
    void DrawMainTabJoint(TCanvas& canvas, const TqvTab& tab) const override;

private:
    TColor GetColorAt(TPoint at) const;
};

}  // namespace kwv

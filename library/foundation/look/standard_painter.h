// The three-dimensional look: two edges around everything.
#pragma once

#include "library/foundation/look/painters.h"

namespace kwv {

class TqvStandardLookAndFeelPainter : public TqvCustomLookAndFeelPainter {
public:
    TColor Color(PainterColor which) const override;

    int ControlBorderWidth() const override { return 2; }
    void DrawControlBorder(TCanvas& canvas, const TRect& rect) const override;
    void DrawSeparatorLine(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation) const override;

    int ButtonBorderWidth(TqvButtonState state) const override { return state == TqvButtonState::Default ? 3 : 2; }
    TRect ButtonGroupBorderWidths(int, int) const override { return {2, 2, 2, 2}; }
    int ButtonTextIndent() const override { return 1; }
    int ButtonPressedShift() const override { return 1; }
    void DrawButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;
    void DrawFilterDropDownGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool active) const override;

    void DrawCheckBoxFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;
    int ExpanderExtent() const override { return 12; }
    void DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor color) const override;
    void DrawGroupExpander(TCanvas& canvas, const TRect& rect, bool expanded, TqvButtonState state) const override;

    int HeaderBorderWidth() const override { return 1; }
    void DrawHeaderFrame(TCanvas& canvas, const TRect& rect, SideSet neighbors, SideSet borders) const override;
    int HeaderSectionBorderWidth(TqvButtonState state) const override {
        return state == TqvButtonState::Pressed ? 1 : 2;
    }
    void DrawHeaderSectionFrame(TCanvas& canvas, const TRect& rect, SideSet sides, TqvButtonState state) const override;
    TSize SortMarkExtent() const override { return {8, 7}; }
    void DrawSortMark(TCanvas& canvas, const TRect& rect, bool ascending) const override;
    int TabBorderWidth() const override { return 1; }
    void DrawTabFrame(TCanvas& canvas, const TRect& strip, Sides side, SideSet borders, bool vertical) const override;
    void DrawTabsArea(TCanvas& canvas, const TRect& rect, SideSet borders, bool vertical) const override;

    int FooterBorderWidth() const override { return 1; }
    int FooterCellBorderWidth() const override { return 1; }
    int FooterCellSpacing() const override { return 1; }
    void DrawFooterFrame(TCanvas& canvas, const TRect& rect) const override;
    void DrawFooterCellFrame(TCanvas& canvas, const TRect& rect) const override;

    void PaintScrollBarElement(TCanvas& canvas, const TRect& rect, ScrollBarKind kind, ScrollBarPart part,
                               TqvButtonState state) const override;
    void DrawGroupBoxBorder(TCanvas& canvas, const TRect& rect, bool enabled, SideSet sides) const override;
    void DrawSplitterBorder(TCanvas& canvas, const TRect& rect, const TqvViewParams& params,
                            Qt::Orientation orientation) const override;
    void DrawTrackBarTrackFrame(TCanvas& canvas, const TRect& rect) const override;
    void DrawTrackBarThumbFrame(TCanvas& canvas, const TRect& rect) const override;
    ThumbEdges EdgesOfThumb() const override { return {clBtnHighlight, clBtnShadow, cl3DDkShadow}; }
    void DrawCalendarMonthHeader(TCanvas& canvas, const MonthHeader& header) const override;
};

}  // namespace kwv

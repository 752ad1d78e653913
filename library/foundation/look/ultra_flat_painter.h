// The look with frames of one colour. What is hot or pressed is tinted in the colour of selections.
#pragma once

#include "library/foundation/look/painters.h"

namespace kwv {

class TqvUltraFlatLookAndFeelPainter : public TqvCustomLookAndFeelPainter {
public:
    kwv::PainterStyle PainterStyle() const override { return PainterStyle::UltraFlat; }
    TColor Color(PainterColor which) const override;

    int ControlBorderWidth() const override { return 1; }
    void DrawControlBorder(TCanvas& canvas, const TRect& rect) const override;
    void DrawDarkBackground(TCanvas& canvas, const TRect& rect) const override;
    void DrawSeparatorLine(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation) const override;

    int ButtonBorderWidth(TqvButtonState state) const override { return state == TqvButtonState::Default ? 2 : 1; }
    int ButtonTextIndent() const override { return 2; }
    bool ButtonsHotTrack() const override { return true; }
    TColor ButtonFaceColor(TqvButtonState state) const override;
    TColor ButtonGlyphColor(TqvButtonState state, TColor color) const override;
    TqvButtonState ButtonGlyphState(TqvButtonState) const override { return TqvButtonState::Normal; }
    TRect ButtonFocusBounds(TCanvas& canvas, const TRect& rect) const override;
    void DrawButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;
    virtual TColor ButtonBorderColor(TqvButtonState state) const;

    TRect ButtonGroupBorderWidths(int count, int index) const override;
    void DrawButtonInGroup(TCanvas& canvas, const TRect& rect, TqvButtonState state, int count, int index,
                           TColor color) const override;
    void DrawButtonGroupFrame(TCanvas& canvas, const TRect& rect, bool focused, bool hot) const override;

    void DrawNavigatorButton(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;
    TSize FilterCloseButtonExtent() const override { return {16, 15}; }
    void DrawFilterDropDownGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool active) const override;

    void DrawCheckBoxFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;
    int ExpanderExtent() const override { return 11; }
    void DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor color) const override;

    int HeaderBorderWidth() const override { return 1; }
    SideSet HeaderBorderSides(SideSet neighbors) const override {
        return Sides::All & ~(neighbors & (Sides::Left | Sides::Top));
    }
    void DrawHeaderCellSimple(TCanvas& canvas, const HeaderCell& cell) const override;
    void DrawHeaderFrame(TCanvas& canvas, const TRect& rect, SideSet neighbors, SideSet borders) const override;
    void DrawHeaderSectionFrame(TCanvas& canvas, const TRect& rect, SideSet sides, TqvButtonState state) const override;
    void DrawHeaderSectionContent(TCanvas& canvas, const TextCell& cell) const override;
    TSize SortMarkExtent() const override { return {7, 8}; }
    void DrawSortMark(TCanvas& canvas, const TRect& rect, bool ascending) const override;
    int TabBorderWidth() const override { return 1; }
    void DrawTabFrame(TCanvas& canvas, const TRect& strip, Sides side, SideSet borders, bool vertical) const override;
    void DrawTabsArea(TCanvas& canvas, const TRect& rect, SideSet borders, bool vertical) const override;

    int FooterBorderWidth() const override { return 1; }
    SideSet FooterBorderSides() const override { return Sides::Right | Sides::Bottom; }
    int FooterCellBorderWidth() const override { return 1; }
    int FooterCellSpacing() const override { return 2; }
    void DrawFooterPanel(TCanvas& canvas, const TRect& rect, SideSet borders) const override;
    void DrawFooterFrame(TCanvas& canvas, const TRect& rect) const override;
    void DrawFooterCellFrame(TCanvas& canvas, const TRect& rect) const override;

    void PaintScrollBarElement(TCanvas& canvas, const TRect& rect, ScrollBarKind kind, ScrollBarPart part,
                               TqvButtonState state) const override;
    void DrawGroupBoxBorder(TCanvas& canvas, const TRect& rect, bool enabled, SideSet sides) const override;
    void DrawSplitterBorder(TCanvas& canvas, const TRect& rect, const TqvViewParams& params,
                            Qt::Orientation orientation) const override;
    void DrawTrackBarTrackFrame(TCanvas& canvas, const TRect& rect) const override;
    void DrawTrackBarThumbFrame(TCanvas& canvas, const TRect& rect) const override;
    ThumbEdges EdgesOfThumb() const override { return {clWindowText, clNone, clWindowText}; }
    TSize SplitterGripExtent(Qt::Orientation orientation) const override;
    void DrawNavigationButtonContent(TCanvas& canvas, const NavigationButton& button) const override;
};

}  // namespace kwv

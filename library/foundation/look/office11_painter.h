// The look of gradients, in the colours of the system's scheme.
#pragma once

#include "library/foundation/look/ultra_flat_painter.h"

namespace kwv {

class TqvOffice11LookAndFeelPainter : public TqvUltraFlatLookAndFeelPainter {
public:
    kwv::PainterStyle PainterStyle() const override { return PainterStyle::Office11; }
    bool IsModernStyle() const override { return true; }
    TColor Color(PainterColor which) const override;

    void DrawControlBorder(TCanvas& canvas, const TRect& rect) const override;
    void DrawPanelBorder(TCanvas& canvas, const TRect& rect) const override;
    void DrawSeparatorLine(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation) const override;
    void DrawTextCell(TCanvas& canvas, const TextCell& cell) const override;
    TRect DrawRaisedFace(TCanvas& canvas, const TRect& rect) const override;

    TColor ButtonFaceColor(TqvButtonState state) const override;
    TColor ButtonGlyphColor(TqvButtonState state, TColor color) const override;
    void DrawButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;
    void DrawNavigatorButton(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;

    TColor CheckBoxFaceColor(TqvButtonState state) const override;
    bool PaintsExpanderFirst() const override { return false; }
    void DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor color) const override;
    int SmallExpanderExtent() const override { return ExpanderExtent(); }
    void DrawSmallExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor border_color,
                           TColor color) const override;

    SideSet HeaderBorderSides(SideSet) const override { return Sides::All; }
    bool HeadersHotTrack() const override { return true; }
    void DrawHeaderCell(TCanvas& canvas, const HeaderCell& cell) const override;
    void DrawHeaderFrame(TCanvas& canvas, const TRect& rect, SideSet neighbors, SideSet borders) const override;
    void DrawHeaderSection(TCanvas& canvas, const HeaderCell& cell) const override;
    void DrawSortMark(TCanvas& canvas, const TRect& rect, bool ascending) const override;
    void DrawItemFace(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                      Qt::Orientation orientation) const override;

    void PaintScrollBarElement(TCanvas& canvas, const TRect& rect, ScrollBarKind kind, ScrollBarPart part,
                               TqvButtonState state) const override;
    void DrawSizeGripGlyph(TCanvas& canvas, const TRect& rect) const override;

    void DrawGroupBoxBorder(TCanvas& canvas, const TRect& rect, bool enabled, SideSet sides) const override;
    TColor GroupBoxCaptionTextColor(bool enabled) const override;
    TSize SplitterGripExtent(Qt::Orientation orientation) const override;
    ThumbEdges EdgesOfThumb() const override { return {clBtnText, clNone, clBtnText}; }
    void DrawNavigationButtonContent(TCanvas& canvas, const NavigationButton& button) const override;
    void DrawCalendarMonthHeader(TCanvas& canvas, const MonthHeader& header) const override;
    void FillSpareColorAM(TCanvas& canvas, const TRect& rect) const override;
    void DrawGroupBoxBackground(TCanvas& canvas, TWinControl& control, const TRect& rect, TColor from,
                                TColor to) const override;
};

}  // namespace kwv

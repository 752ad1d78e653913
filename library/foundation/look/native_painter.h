// The look of the system, drawn part by part by the engine of visual_style.h. What the engine doesn't know, or all
// when there is none, looks as in the Standard look.
#pragma once

#include "library/foundation/look/standard_painter.h"
#include "platform/drawing/visual_style.h"

namespace kwv {

class TqvWinXPLookAndFeelPainter : public TqvStandardLookAndFeelPainter {
public:
    kwv::PainterStyle PainterStyle() const override { return PainterStyle::Native; }
    bool IsModernStyle() const override { return VisualStyle() != nullptr; }
    TColor Color(PainterColor which) const override;

    int ControlBorderWidth() const override;
    void DrawControlBorder(TCanvas& canvas, const TRect& rect) const override;
    void DrawSeparatorLine(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation) const override;
    TRect DrawRaisedFace(TCanvas& canvas, const TRect& rect) const override;

    int ButtonBorderWidth(TqvButtonState state) const override;
    int ButtonTextIndent() const override;
    int ButtonPressedShift() const override;
    bool ButtonsHotTrack() const override { return true; }
    TColor ButtonFaceColor(TqvButtonState state) const override;
    TColor ButtonGlyphColor(TqvButtonState state, TColor color) const override;
    TRect ButtonFocusBounds(TCanvas& canvas, const TRect& rect) const override;
    void DrawPushButton(TCanvas& canvas, const PushButton& button) const override;
    TRect AdjustButtonInGroupBounds(const TRect& rect, int count, int index) const override;
    TRect ButtonGroupBorderWidths(int count, int index) const override;

    void DrawArrowButton(TCanvas& canvas, const TRect& rect, TqvButtonState state, ArrowDirection direction,
                         bool framed) const override;
    void DrawArrowButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;
    void DrawNavigatorButton(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;
    TSize FilterCloseButtonExtent() const override;
    void DrawFilterCloseGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;
    TSize SmallCloseButtonExtent() const override;
    TSize FilterActivateButtonExtent() const override;
    void DrawFilterDropDownGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool active) const override;

    int CheckBoxBorderWidth() const override;
    TSize CheckBoxExtent() const override;
    void DrawCheckBoxFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const override;
    void DrawCheckMark(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool checked,
                       TColor color) const override;
    TSize RadioButtonExtent() const override;
    void DrawRadioButton(TCanvas& canvas, int x, int y, const RadioButton& button) const override;

    int ExpanderExtent() const override;
    bool PaintsExpanderFirst() const override { return false; }
    void DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor color) const override;
    int SmallExpanderExtent() const override;
    void DrawSmallExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor border_color,
                           TColor color) const override;
    int GroupExpanderExtent() const override;
    void DrawGroupExpander(TCanvas& canvas, const TRect& rect, bool expanded, TqvButtonState state) const override;
    bool IsPointOverGroupExpander(const TRect& rect, TPoint point) const override;

    int HeaderBorderWidth() const override;
    bool HeadersHotTrack() const override { return true; }
    void DrawHeaderCell(TCanvas& canvas, const HeaderCell& cell) const override;
    void DrawHeaderPressedEffect(TCanvas& canvas, const TRect& rect) const override;
    int HeaderSectionBorderWidth(TqvButtonState state) const override;
    void DrawHeaderSection(TCanvas& canvas, const HeaderCell& cell) const override;
    TSize SortMarkExtent() const override;
    void DrawSortMark(TCanvas& canvas, const TRect& rect, bool ascending) const override;
    void DrawIndicatorCell(TCanvas& canvas, const TRect& rect, IndicatorGlyph glyph, TColor color,
                           const PaintsBackground& on_background) const override;

    bool CanDrawTabs() const override { return VisualStyleFor(StyleClass::Tab) != nullptr; }
    void DrawTabItem(TCanvas& canvas, const TabItem& tab) const override;
    void DrawItemFace(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                      Qt::Orientation orientation) const override;
    void DrawTabFrame(TCanvas& canvas, const TRect& strip, Sides side, SideSet borders, bool vertical) const override;
    void DrawTabsArea(TCanvas& canvas, const TRect& rect, SideSet borders, bool vertical) const override;

    int FooterCellBorderWidth() const override;
    bool PaintsFooterCellsFirst() const override { return false; }
    void DrawFooterFrame(TCanvas& canvas, const TRect& rect) const override;
    void DrawFooterCell(TCanvas& canvas, const TextCell& cell) const override;

    int ScrollBarMinThumbSize(ScrollBarKind kind) const override;
    void PaintScrollBarElement(TCanvas& canvas, const TRect& rect, ScrollBarKind kind, ScrollBarPart part,
                               TqvButtonState state) const override;
    TSize SizeGripExtent() const override;
    void DrawSizeGripGlyph(TCanvas& canvas, const TRect& rect) const override;

    void DrawGroupBoxBorder(TCanvas& canvas, const TRect& rect, bool enabled, SideSet sides) const override;
    TColor GroupBoxCaptionTextColor(bool enabled) const override;
    void DrawGroupBoxBackground(TCanvas& canvas, TWinControl& control, const TRect& rect, TColor from,
                                TColor to) const override;

    TRect ProgressOffsets() const override;
    void DrawProgressBar(TCanvas& canvas, const TRect& rect, const TRect& bar,
                         const TqvViewParams& params) const override;
    void DrawSplitterBar(TCanvas& canvas, const TRect& rect, bool highlighted,
                         Qt::Orientation orientation) const override;
    void DrawSplitterBorder(TCanvas& canvas, const TRect& rect, const TqvViewParams& params,
                            Qt::Orientation orientation) const override;
    TRect TrackBarThumbBounds(const TrackBarThumb& thumb) const override;
    void DrawTrackBarTrack(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation,
                           TColor color) const override;
    void DrawTrackBarThumb(TCanvas& canvas, const TrackBarThumb& thumb) const override;
    void DrawNavigationButtonContent(TCanvas& canvas, const NavigationButton& button) const override;
    void DrawCalendarMonthHeader(TCanvas& canvas, const MonthHeader& header) const override;
};

}  // namespace kwv

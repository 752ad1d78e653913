// How controls draw themselves: the colours, sizes and drawings of one look. A painter has no state, there is one
// constant object of each, and a control gets it from its look-and-feel (look_and_feel.h).
//
// What stands here draws nothing, or in the plainest way; the looks override it. One drawing calls the next through
// the painter itself, so that a look which changes only the frame of its buttons changes everything that is a button.
#pragma once

#include "library/foundation/drawing/rotation.h"
#include "library/foundation/look/painter_arguments.h"
#include "library/foundation/look/painter_colors.h"

class QTime;

namespace kwv {

class TCustomImageList;

class TqvCustomLookAndFeelPainter {
public:
    virtual ~TqvCustomLookAndFeelPainter() = default;

    virtual kwv::PainterStyle PainterStyle() const { return PainterStyle::Standard; }
    virtual bool IsModernStyle() const { return false; }  // of the time of Office11
    virtual TColor Color(PainterColor which) const;

    // --- Borders of controls, separators, backgrounds (painter_controls.cpp)
    virtual int ControlBorderWidth() const { return 0; }
    virtual void DrawControlBorder(TCanvas&, const TRect&) const {}
    virtual int ThinBorderWidth() const { return 1; }
    virtual void DrawPanelBorder(TCanvas& canvas, const TRect& rect) const { DrawControlBorder(canvas, rect); }
    // Lines along the top and bottom (horizontal) or the left and right side. With clDefault they look sunken.
    virtual void DrawEdgeFrame(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation,
                               TColor left_top = clDefault, TColor right_bottom = clDefault) const;
    // The frame of an editor. With clDefault the editor chooses.
    virtual TColor ContainerBorderColor(bool /*highlighted*/) const { return clDefault; }
    virtual TqvEditPopupBorderStyle DefaultPopupBorderStyle() const { return TqvEditPopupBorderStyle::Single; }
    virtual void FillWindowContent(TCanvas& canvas, const TRect& rect) const { canvas.FillRect(rect, clBtnFace); }
    virtual void DrawDarkBackground(TCanvas& canvas, const TRect& rect) const { canvas.FillRect(rect, clBtnShadow); }
    virtual void DrawImageListItem(TCanvas& canvas, const TRect& rect, const TCustomImageList& images, int index,
                                   TqvButtonState state) const;
    virtual TColor SwatchColor(int index) const;  // of a calculator's keys; beyond them that of texts
    // A sample of SwatchColor(index) with an outline. It stands on a light frame while it is selected.
    virtual void DrawColorSwatch(TCanvas& canvas, const TRect& rect, const TRect& frame, int index,
                                 bool selected) const;
    virtual void DrawSeparatorLine(TCanvas&, const TRect&, Qt::Orientation) const {}
    // A bitmap shows only where the background is transparent.
    virtual void FillBackground(TCanvas& canvas, const TRect& rect, bool transparent, TColor color,
                                const TBitmap* bitmap) const;
    virtual void DrawTextCell(TCanvas& canvas, const TextCell& cell) const;
    // The head of a calendar. Answers what is left of the rectangle.
    virtual TRect DrawRaisedFace(TCanvas& canvas, const TRect& rect) const;
    virtual void DrawClockFace(TCanvas& canvas, const TRect& rect, QTime time, TColor color) const;

    // --- Push buttons, also those that stand in a row (painter_buttons.cpp)
    virtual int ButtonBorderWidth(TqvButtonState) const { return 0; }
    virtual int ButtonTextIndent() const { return 0; }
    virtual int ButtonPressedShift() const { return 0; }  // of what is drawn on it
    virtual bool ButtonsHotTrack() const { return false; }
    virtual TColor ButtonFaceColor(TqvButtonState) const { return clBtnFace; }
    virtual TColor ButtonGlyphColor(TqvButtonState state, TColor color = clDefault) const;
    virtual TqvButtonState ButtonGlyphState(TqvButtonState state) const { return state; }
    virtual TRect ButtonFocusBounds(TCanvas& canvas, const TRect& rect) const;
    virtual void DrawPushButton(TCanvas& canvas, const PushButton& button) const;
    virtual void DrawButtonFrame(TCanvas&, const TRect&, TqvButtonState) const {}

    virtual TRect AdjustButtonInGroupBounds(const TRect& rect, int /*count*/, int /*index*/) const { return rect; }
    virtual TRect ButtonGroupBorderWidths(int count, int index) const;
    virtual void DrawButtonInGroup(TCanvas& canvas, const TRect& rect, TqvButtonState state, int count, int index,
                                   TColor color) const;
    virtual void DrawButtonGroupFrame(TCanvas&, const TRect&, bool /*focused*/, bool /*hot*/) const {}

    // --- Buttons of editors, which ask only a painter that an application has added (painter_buttons.cpp)
    // Unless it is overridden, it draws a push button with a sign on it.
    virtual void DrawEditButton(TCanvas& canvas, const EditorButton& button) const;
    virtual TSize EditButtonExtent() const { return {}; }  // empty: the editor chooses
    virtual int EditButtonTextIndent() const { return 0; }
    virtual TColor EditorButtonCaptionColor() const { return clDefault; }

    // --- Arrows, navigators, close buttons (painter_buttons.cpp)
    virtual void DrawDropDownTriangle(TCanvas& canvas, const TRect& rect, TColor color) const;
    virtual void DrawArrowGlyph(TCanvas& canvas, const TRect& rect, ArrowDirection direction, TColor color) const;
    virtual void DrawArrowButton(TCanvas& canvas, const TRect& rect, TqvButtonState state, ArrowDirection direction,
                                 bool framed = true) const;
    virtual void DrawArrowButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const;
    virtual void DrawScrollBarArrow(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                    ArrowDirection direction) const;
    virtual void DrawNavigatorButton(TCanvas& canvas, const TRect& rect, TqvButtonState state) const;
    virtual TSize NavigatorGlyphSize() const { return {}; }  // empty: as its images
    virtual TSize FilterCloseButtonExtent() const { return {16, 14}; }
    virtual void DrawFilterCloseGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state) const;
    virtual TSize SmallCloseButtonExtent() const { return {14, 15}; }
    virtual void DrawSmallCloseButton(TCanvas& canvas, const TRect& rect, TqvButtonState state) const;
    virtual TSize FilterActivateButtonExtent() const { return {13, 13}; }
    virtual void DrawFilterActivateButton(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool checked) const;
    virtual TSize FilterDropDownButtonExtent() const { return {15, 0}; }  // as high as its row
    virtual void DrawFilterDropDownGlyph(TCanvas&, const TRect&, TqvButtonState, bool /*active*/) const {}

    // --- Check boxes and radio buttons (painter_checks.cpp)
    virtual int CheckBoxBorderWidth() const { return 2; }
    virtual TSize CheckBoxExtent() const { return {13, 13}; }
    virtual TColor CheckBoxFaceColor(TqvButtonState state) const;
    virtual void DrawCheckBox(TCanvas& canvas, const TRect& rect, TqvButtonState state, TqvCheckBoxState check) const;
    virtual void DrawCheckBoxByFlag(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool checked) const;
    virtual void DrawCheckBoxFrame(TCanvas&, const TRect&, TqvButtonState) const {}
    virtual void DrawCheckMark(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool checked,
                               TColor color) const;
    virtual TSize RadioButtonExtent() const;
    virtual void DrawRadioButton(TCanvas& canvas, int x, int y, const RadioButton& button) const;

    // --- Expand buttons of branches and of groups (painter_expanders.cpp)
    virtual int ExpanderExtent() const { return 0; }
    virtual bool PaintsExpanderFirst() const { return true; }  // before what lies around it, which leaves it out
    virtual void DrawExpander(TCanvas&, const TRect&, bool /*expanded*/, TColor /*color*/ = clDefault) const {}
    virtual int SmallExpanderExtent() const { return 9; }
    virtual void DrawSmallExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor border_color,
                                   TColor color = clDefault) const;
    virtual int GroupExpanderExtent() const { return 15; }
    virtual void DrawGroupExpander(TCanvas& canvas, const TRect& rect, bool expanded, TqvButtonState state) const;
    // Only the face and the mark, without a frame.
    virtual void DrawGroupExpanderRotated(TCanvas& canvas, const TRect& rect, bool expanded, TqvButtonState state,
                                          Rotation rotation) const;
    virtual bool IsPointOverGroupExpander(const TRect& rect, TPoint point) const { return rect.Contains(point); }

    // --- Headers, header sections, sort marks (painter_headers.cpp)
    virtual int HeaderBorderWidth() const { return 0; }
    virtual SideSet HeaderBorderSides(SideSet /*neighbors*/) const { return Sides::All; }
    virtual bool HeadersHotTrack() const { return false; }
    virtual TRect HeaderContentBounds(const TRect& rect, SideSet neighbors, SideSet borders) const;
    virtual TRect HeaderTextAreaBounds(const TRect& rect, SideSet borders) const;
    virtual int HeaderWidthForText(int text_width) const { return text_width + 2 * HeaderBorderWidth() + 4; }
    virtual int HeaderTextWidth(const QString& text, const TFont& font, SideSet borders) const;
    virtual bool PaintsHeaderItemsFirst() const { return PaintsGroupByBoxItemsFirst(); }
    virtual void DrawHeaderCell(TCanvas& canvas, const HeaderCell& cell) const;
    // The same, but never as the last header of a row. The UltraFlat look draws its frame one pixel further in.
    virtual void DrawHeaderCellSimple(TCanvas& canvas, const HeaderCell& cell) const;
    // A band in the colour, which begins and ends with an indent that is filled from the view parameters.
    virtual void DrawHeaderSeparatorBand(TCanvas& canvas, const TRect& rect, int indent, TColor color,
                                         const TqvViewParams& params) const;
    virtual void DrawHeaderFrame(TCanvas&, const TRect&, SideSet /*neighbors*/, SideSet /*borders*/) const {}
    virtual void DrawHeaderPressedEffect(TCanvas& canvas, const TRect& rect) const { canvas.InvertRect(rect); }

    virtual int HeaderSectionBorderWidth(TqvButtonState) const { return 1; }
    virtual TRect HeaderSectionContentBounds(const TRect& rect, TqvButtonState state) const;
    virtual void DrawHeaderSection(TCanvas& canvas, const HeaderCell& cell) const;
    virtual void DrawHeaderSectionFrame(TCanvas&, const TRect&, SideSet, TqvButtonState) const {}
    virtual void DrawHeaderSectionContent(TCanvas& canvas, const TextCell& cell) const;
    virtual TRect HeaderSectionTextAreaBounds(const TRect& rect, TqvButtonState state) const;
    virtual void DrawHeaderSectionText(TCanvas& canvas, const TextCell& cell) const;

    virtual TSize SortMarkExtent() const { return {0, 0}; }
    virtual TSize SortMarkAreaExtent() const { return {16, SortMarkExtent().Height}; }
    virtual void DrawSortMark(TCanvas&, const TRect&, bool /*ascending*/) const {}

    // --- The indicator at the left of rows (painter_headers.cpp)
    virtual void DrawIndicatorCell(TCanvas& canvas, const TRect& rect, IndicatorGlyph glyph, TColor color,
                                   const PaintsBackground& on_background = {}) const;
    virtual void DrawIndicatorCellSimple(TCanvas& canvas, const TRect& rect, IndicatorGlyph glyph, TColor color,
                                         const PaintsBackground& on_background = {}) const;
    virtual bool PaintsIndicatorItemsFirst() const { return true; }
    virtual void DrawIndicatorGlyph(TCanvas& canvas, const TRect& rect, IndicatorGlyph glyph) const;
    virtual void DrawIndicatorCustomizeGlyph(TCanvas& canvas, const TRect& rect, TColor color) const;

    // --- The group-by box, the filter panel, and items that look like group rows (painter_items.cpp)
    // Whether the items are painted before the background, which then leaves them out.
    virtual bool PaintsGroupByBoxItemsFirst() const { return true; }
    virtual void DrawGroupByBoxBackground(TCanvas& canvas, const TRect& rect, bool transparent, TColor color,
                                          const TBitmap* bitmap) const;
    virtual void DrawFilterPanelBackground(TCanvas& canvas, const TRect& rect, bool transparent, TColor color,
                                           const TBitmap* bitmap) const;
    virtual void FillItemFace(TCanvas& canvas, const TRect& rect, TqvButtonState state) const;
    virtual void DrawItemFace(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                              Qt::Orientation orientation) const;
    virtual void DrawItemFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state, SideSet sides) const;
    virtual void DrawItemFrameAndFace(TCanvas& canvas, const TRect& rect, TqvButtonState state, SideSet sides) const;
    virtual TRect ItemContentOffsets() const { return {}; }
    virtual TRect ItemTextOffsets() const { return {}; }

    // --- Footers (painter_footers.cpp)
    virtual int FooterBorderWidth() const { return 0; }
    virtual SideSet FooterBorderSides() const { return Sides::All; }
    virtual int FooterCellBorderWidth() const { return 0; }
    virtual int FooterCellSpacing() const { return 0; }
    virtual int FooterSeparatorWidth() const { return 1; }
    virtual bool PaintsFooterCellsFirst() const { return true; }
    virtual TRect FooterCellContentBounds(const TRect& rect) const;
    virtual TRect FooterCellTextBounds(const TRect& rect) const {
        return FooterCellContentBounds(rect).Inflated(-2, -2);
    }
    virtual void DrawFooterPanel(TCanvas& canvas, const TRect& rect, SideSet borders) const;
    virtual void DrawFooterFrame(TCanvas&, const TRect&) const {}
    virtual void DrawFooterSeparator(TCanvas& canvas, const TRect& rect) const;
    virtual void DrawFooterBackground(TCanvas& canvas, const TRect& rect, const TqvViewParams& params) const;
    virtual void DrawFooterCell(TCanvas& canvas, const TextCell& cell) const;  // its text rectangle isn't read
    virtual void DrawFooterCellContent(TCanvas& canvas, const TextCell& cell) const;
    virtual void DrawFooterCellFrame(TCanvas&, const TRect&) const {}

    // --- Tabs. Who can't draw a whole one draws its sides, each a strip of one pixel (edges.h)
    virtual int TabBorderWidth() const { return 0; }
    virtual bool CanDrawTabs() const { return false; }
    virtual bool TabsHotTrack() const { return CanDrawTabs(); }
    virtual void DrawTabItem(TCanvas&, const TabItem&) const {}
    virtual void DrawTabFrame(TCanvas&, const TRect&, Sides /*side*/, SideSet /*borders*/, bool /*vertical*/) const {}
    virtual void DrawTabsArea(TCanvas&, const TRect&, SideSet /*borders*/, bool /*vertical*/) const {}

    // --- Scroll bars and size grips (painter_scroll_bars.cpp)
    virtual int ScrollBarMinThumbSize(ScrollBarKind) const { return 8; }
    virtual void PaintScrollBarElement(TCanvas&, const TRect&, ScrollBarKind, ScrollBarPart, TqvButtonState) const {}
    virtual void PaintScrollBarElementDefault(TCanvas& canvas, const TRect& rect, ScrollBarKind kind) const;
    virtual TSize SizeGripExtent() const;
    virtual void DrawSizeGripGlyph(TCanvas& canvas, const TRect& rect) const;
    // For a corner of a window. Without a colour (clNone) what is there stays behind it.
    virtual void DrawSizeGrip(TCanvas& canvas, const TRect& rect, TColor color,
                              GripCorner corner = GripCorner::BottomRight) const;

    // --- Group boxes (painter_controls.cpp)
    virtual void DrawGroupBoxBorder(TCanvas&, const TRect&, bool /*enabled*/, SideSet = Sides::All) const {}
    virtual TColor GroupBoxCaptionTextColor(bool enabled) const { return enabled ? clWindowText : clBtnShadow; }
    virtual TColor GroupBoxTextColor() const { return GroupBoxCaptionTextColor(true); }
    // These take the side on which the caption stands, and are asked only of a painter that an application has added.
    // The widths are those around the caption, or around what is in the box.
    virtual TRect GroupBoxBorderWidths(bool of_caption, Sides) const;
    virtual int GroupBoxCaptionTailExtent(Sides) const { return 0; }
    virtual void DrawGroupBoxCaptionBackground(TCanvas&, const TRect&, Sides) const {}
    virtual void DrawGroupBoxCaptionFrame(TCanvas& canvas, const TRect& rect, Sides) const;
    virtual TRect GroupBoxContentOffsets() const { return {}; }
    virtual void FillGroupBoxContent(TCanvas& canvas, const TRect& rect) const { canvas.FillRect(rect, clBtnFace); }
    // From one colour to the other; clDefault for the first shows the parent, for the second is a plain fill.
    virtual void DrawGroupBoxBackground(TCanvas&, TWinControl&, const TRect&, TColor /*from*/, TColor /*to*/) const {}

    // --- Captions, progress bars, splitters (painter_controls.cpp)
    virtual TRect CaptionOffsets() const { return {}; }
    virtual TColor CaptionTextColor() const { return CaptionTextColorEx(false); }
    // The colour of a caption, or of the shadow of a disabled one. A shadow of clDefault makes it look engraved.
    virtual TColor CaptionTextColorEx(bool shadow) const { return shadow ? clDefault : clWindowText; }
    virtual void DrawRotatedCaption(TCanvas& canvas, const TRect& rect, const QString& text, bool vertical,
                                    bool enabled, TColor color = clDefault) const;
    virtual TRect ProgressOffsets() const { return {2, 2, 2, 2}; }  // of the bar within its frame
    // Without a colour (clNone) only the frame and the bar.
    virtual void DrawProgressBar(TCanvas& canvas, const TRect& rect, const TRect& bar,
                                 const TqvViewParams& params) const;
    virtual TSize SplitterGripExtent(Qt::Orientation orientation) const;
    virtual void DrawSplitterBar(TCanvas& canvas, const TRect& rect, bool highlighted,
                                 Qt::Orientation orientation) const;
    virtual void DrawSplitterBorder(TCanvas&, const TRect&, const TqvViewParams&, Qt::Orientation) const {}

    // --- Track bars (painter_track_bars.cpp)
    virtual TSize TrackBarThumbExtent(Qt::Orientation) const { return {}; }
    virtual TRect TrackBarThumbBounds(const TrackBarThumb& thumb) const;
    virtual void DrawTrackBarTrack(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation, TColor color) const;
    virtual void DrawTrackBarTrackFrame(TCanvas&, const TRect&) const {}
    virtual void DrawTrackBarThumb(TCanvas& canvas, const TrackBarThumb& thumb) const;
    virtual void DrawTrackBarThumbFrame(TCanvas&, const TRect&) const {}
    virtual ThumbEdges EdgesOfThumb() const { return {}; }  // of a pointed one

    // --- Turning pages, and months of a calendar (painter_navigation.cpp)
    virtual NavigationMetrics NavigationButtonMetrics(bool is_next) const;
    // With clNone the button has no text.
    virtual TColor NavigationButtonTextColor(bool is_next, TqvButtonState state, TColor color = clDefault) const;
    virtual void CalculateNavigationButtonLayout(NavigationButton& button, bool with_text, int min_text_height) const;
    virtual void DrawNavigationButton(TCanvas& canvas, const NavigationButton& button) const;
    virtual void DrawNavigationButtonContent(TCanvas& canvas, const NavigationButton& button) const;
    virtual void DrawNavigationArrow(TCanvas& canvas, const TRect& rect, bool is_next, TColor color) const;
    virtual void DrawCalendarMonthHeader(TCanvas& canvas, const MonthHeader& header) const;

    // --- For an application's own controls, as the spare colours are. No control of the library asks for these.
    virtual int SpareMetric() const { return 2; }
    virtual TSize SpareExtent() const { return {}; }
    virtual TRect SpareOffsets() const { return {2, 2, 4, 4}; }
    virtual void FillSpareColorAM(TCanvas& canvas, const TRect& rect) const;

protected:
    TColor Resolve(const PainterColorValue& value) const;
};

}  // namespace kwv

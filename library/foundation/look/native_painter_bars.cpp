// The native look of tabs, progress bars, splitters, track bars, page buttons and months.
#include "library/base/geometry.h"
#include "library/foundation/drawing/rotation.h"
#include "library/foundation/look/edges.h"
#include "library/foundation/look/native_painter.h"
#include "library/foundation/look/native_parts.h"
#include "library/foundation/look/navigation.h"

namespace kwv {

// --- Tabs

// Where a tab has no border it goes on below its neighbour; the selected one also below its page.
void TqvWinXPLookAndFeelPainter::DrawTabItem(TCanvas& canvas, const TabItem& tab) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Tab);
    if (!engine)
        return;
    constexpr int Overlap = 2;
    const bool is_selected = tab.State == TqvButtonState::Pressed;
    const StylePart part{StyleClass::Tab, 1, StateIn(PlainStates, tab.State)};
    const Sides begin = tab.Vertical ? Sides::Top : Sides::Left, end = tab.Vertical ? Sides::Bottom : Sides::Right;
    DrawRotated(canvas, tab.Rect, tab.Vertical ? Rotation::Right : Rotation::None,
                [&](TCanvas& upright, const TRect& place) {
                    const TRect whole = InflateRectEdges(place, tab.Borders & begin ? 0 : Overlap, 0,
                                                         tab.Borders & end ? 0 : Overlap, is_selected ? 1 : 0);
                    const TRect shown = InflateRectEdges(place, 0, 0, 0, is_selected ? 0 : -1);
                    engine->Draw(upright, part, whole, &shown);
                    TextCell text = tab;
                    text.TextRect = InflateRectEdges(place, 0, 0, 0, is_selected ? -Overlap : 0);
                    text.Horz = Alignment::Center;
                    text.Vert = VerticalAlignment::Center;
                    DrawPartText(upright, *engine, part, text, tab.ShowPrefix);
                });
}

void TqvWinXPLookAndFeelPainter::DrawItemFace(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                              Qt::Orientation orientation) const {
    if (!CanDrawTabs())
        return TqvStandardLookAndFeelPainter::DrawItemFace(canvas, rect, state, orientation);
    DrawItemFrame(canvas, rect, state, Sides::All);
    TabItem face;
    face.Rect = rect.Inflated(-1, -1);
    face.State = state;
    face.Vertical = orientation == Qt::Vertical;
    DrawTabItem(canvas, face);
}

void TqvWinXPLookAndFeelPainter::DrawTabFrame(TCanvas& canvas, const TRect& strip, Sides side, SideSet borders,
                                              bool vertical) const {
    if (!VisualStyleFor(StyleClass::Tab))
        TqvStandardLookAndFeelPainter::DrawTabFrame(canvas, strip, side, borders, vertical);
}

// A page of which only the edge towards the tabs is to be seen.
void TqvWinXPLookAndFeelPainter::DrawTabsArea(TCanvas& canvas, const TRect& rect, SideSet borders,
                                              bool vertical) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Tab);
    if (!engine)
        return TqvStandardLookAndFeelPainter::DrawTabsArea(canvas, rect, borders, vertical);
    constexpr StylePart Pane = {StyleClass::Tab, 9, 0};
    constexpr int Hidden = 10;
    const TRect content = engine->ContentRect(Pane, rect);
    TRect pane = rect;
    if (vertical) {
        pane.Right += Hidden;
        pane.Bottom += rect.Top + rect.Bottom - content.Bottom - content.Top;
    } else {
        pane.Right += rect.Left + rect.Right - content.Right - content.Left;
        pane.Bottom += Hidden;
    }
    engine->Draw(canvas, Pane, pane, &rect);
}

// --- Progress bars, splitters

TRect TqvWinXPLookAndFeelPainter::ProgressOffsets() const {
    return VisualStyleFor(StyleClass::Progress) ? TRect{3, 3, 3, 3} : TqvStandardLookAndFeelPainter::ProgressOffsets();
}

void TqvWinXPLookAndFeelPainter::DrawProgressBar(TCanvas& canvas, const TRect& rect, const TRect& bar,
                                                 const TqvViewParams& params) const {
    if (DrawPart(canvas, {StyleClass::Progress, 1, 0}, rect))
        DrawPart(canvas, {StyleClass::Progress, 3, 0}, bar);
    else
        TqvStandardLookAndFeelPainter::DrawProgressBar(canvas, rect, bar, params);
}

void TqvWinXPLookAndFeelPainter::DrawSplitterBar(TCanvas& canvas, const TRect& rect, bool highlighted,
                                                 Qt::Orientation orientation) const {
    if (!VisualStyle())
        TqvStandardLookAndFeelPainter::DrawSplitterBar(canvas, rect, highlighted, orientation);
}

void TqvWinXPLookAndFeelPainter::DrawSplitterBorder(TCanvas& canvas, const TRect& rect, const TqvViewParams& params,
                                                    Qt::Orientation orientation) const {
    const TColor line = ColorOr(DropDownPart(TqvButtonState::Normal), StyleColor::Border, clNone);
    if (line == clNone || !VisualStyleFor(StyleClass::ListView))
        return TqvStandardLookAndFeelPainter::DrawSplitterBorder(canvas, rect, params, orientation);
    FillFrom(canvas, DrawSplitterLines(canvas, rect, orientation, line, line), params);
}

// --- Track bars

TRect TqvWinXPLookAndFeelPainter::TrackBarThumbBounds(const TrackBarThumb& thumb) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::TrackBar);
    const auto size = engine
                          ? engine->PartSize(TrackBarThumbPart(thumb.Kind, thumb.Orientation, TqvButtonState::Normal))
                          : std::nullopt;
    return size ? CenterRectInRect(thumb.Rect, *size) : TqvStandardLookAndFeelPainter::TrackBarThumbBounds(thumb);
}

void TqvWinXPLookAndFeelPainter::DrawTrackBarTrack(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation,
                                                   TColor color) const {
    if (!DrawPart(canvas, {StyleClass::TrackBar, orientation == Qt::Horizontal ? 1 : 2, 1}, rect))
        TqvStandardLookAndFeelPainter::DrawTrackBarTrack(canvas, rect, orientation, color);
}

void TqvWinXPLookAndFeelPainter::DrawTrackBarThumb(TCanvas& canvas, const TrackBarThumb& thumb) const {
    if (!DrawPart(canvas, TrackBarThumbPart(thumb.Kind, thumb.Orientation, thumb.State), thumb.Rect))
        TqvStandardLookAndFeelPainter::DrawTrackBarThumb(canvas, thumb);
}

// --- Page buttons, months

// A tab that lies on its side, with its open edge towards the page.
void TqvWinXPLookAndFeelPainter::DrawNavigationButtonContent(TCanvas& canvas, const NavigationButton& button) const {
    const StylePart part{StyleClass::Tab, 1, StateIn(PlainStates, button.State)};
    if (!VisualStyleFor(part.Class))
        return TqvStandardLookAndFeelPainter::DrawNavigationButtonContent(canvas, button);
    DrawRotated(canvas, button.Rect, button.IsNext ? Rotation::Left : Rotation::Right,
                [&](TCanvas& upright, const TRect& place) { DrawPart(upright, part, place); });
    DrawNavigationArrow(canvas, button.ArrowRect, button.IsNext, ButtonGlyphColor(button.State, clDefault));
}

void TqvWinXPLookAndFeelPainter::DrawCalendarMonthHeader(TCanvas& canvas, const MonthHeader& header) const {
    if (!VisualStyleFor(StyleClass::Header))
        return TqvStandardLookAndFeelPainter::DrawCalendarMonthHeader(canvas, header);
    DrawHeaderCell(canvas, CellOf(header, Sides::All));
    DrawMonthArrows(canvas, header, ControlBorderWidth());
}

}  // namespace kwv

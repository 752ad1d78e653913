#include "library/foundation/look/flat_painter.h"

#include "library/foundation/look/edges.h"
#include "library/foundation/look/scroll_bar_patterns.h"
#include "library/foundation/look/shapes.h"

namespace kwv {

const TqvCustomLookAndFeelPainter& FlatPainter() {
    static const TqvFlatLookAndFeelPainter painter;
    return painter;
}

TColor TqvFlatLookAndFeelPainter::Color(PainterColor which) const {
    return which == PainterColor::HotSplitter ? cl3DDkShadow : TqvCustomLookAndFeelPainter::Color(which);
}

void TqvFlatLookAndFeelPainter::DrawControlBorder(TCanvas& canvas, const TRect& rect) const {
    DrawSunkenRing(canvas, rect);
}

void TqvFlatLookAndFeelPainter::DrawSeparatorLine(TCanvas& canvas, const TRect& rect,
                                                  Qt::Orientation orientation) const {
    StandardPainter().DrawSeparatorLine(canvas, rect, orientation);
}

TRect TqvFlatLookAndFeelPainter::DrawRaisedFace(TCanvas& canvas, const TRect& rect) const {
    canvas.FillRect(rect, Color(PainterColor::CalendarHeader));
    FrameRect(canvas, rect, clBtnFace, 1, Sides::Bottom);
    return {rect.Left, rect.Top, rect.Right, rect.Bottom - 1};
}

// --- Buttons, checks, expanders

void TqvFlatLookAndFeelPainter::DrawButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (state == TqvButtonState::Pressed)
        DrawSunkenRing(canvas, rect);
    else
        DrawRaisedRing(canvas, state == TqvButtonState::Default ? DrawPlainRing(canvas, rect, clBlack) : rect);
}

void TqvFlatLookAndFeelPainter::DrawFilterDropDownGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                        bool active) const {
    DrawRaisedFilterButton(canvas, *this, rect, state, active);
}

void TqvFlatLookAndFeelPainter::DrawCheckBoxFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    DrawPlainRing(canvas, DrawSunkenRing(canvas, rect), CheckBoxFaceColor(state));
}

void TqvFlatLookAndFeelPainter::DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor color) const {
    DrawPushButton(canvas, {.Rect = rect, .Color = color});
    DrawExpanderCross(canvas, rect.Inflated(-1, -1), expanded);
    canvas.ExcludeClip(rect);
}

// --- Headers and footers

void TqvFlatLookAndFeelPainter::DrawHeaderFrame(TCanvas& canvas, const TRect& rect, SideSet neighbors, SideSet) const {
    DrawRaisedHeaderFrame(canvas, rect, neighbors);
}

void TqvFlatLookAndFeelPainter::DrawHeaderSectionFrame(TCanvas& canvas, const TRect& rect, SideSet sides,
                                                       TqvButtonState state) const {
    if (state == TqvButtonState::Pressed)
        DrawSunkenRing(canvas, rect, sides);
    else
        DrawRaisedRing(canvas, rect, sides);
}

void TqvFlatLookAndFeelPainter::DrawSortMark(TCanvas& canvas, const TRect& rect, bool ascending) const {
    DrawSortMarkOutline(canvas, rect, SortMarkExtent(), ascending, clBtnHighlight, clBtnShadow);
}

void TqvFlatLookAndFeelPainter::DrawFooterFrame(TCanvas& canvas, const TRect& rect) const {
    DrawRaisedRing(canvas, rect);
}
void TqvFlatLookAndFeelPainter::DrawFooterCellFrame(TCanvas& canvas, const TRect& rect) const {
    DrawSunkenRing(canvas, rect);
}

// --- Scroll bars, group boxes

void TqvFlatLookAndFeelPainter::PaintScrollBarElement(TCanvas& canvas, const TRect& rect, ScrollBarKind kind,
                                                      ScrollBarPart part, TqvButtonState state) const {
    if (rect.IsEmpty() || (part == ScrollBarPart::Thumb && state == TqvButtonState::Disabled))
        return;
    if (IsPage(part))
        return FillScrollBarPage(canvas, rect, state == TqvButtonState::Pressed);
    const TqvButtonState shown = state == TqvButtonState::Hot ? TqvButtonState::Normal : state;
    DrawPushButton(canvas, {.Rect = rect, .State = shown});
    if (part != ScrollBarPart::Thumb)
        DrawScrollBarArrow(canvas, rect.Inflated(-1, -1), shown, ArrowOf(kind, part));
}

void TqvFlatLookAndFeelPainter::DrawGroupBoxBorder(TCanvas& canvas, const TRect& rect, bool, SideSet sides) const {
    DrawPlainRing(canvas, DrawPlainRing(canvas, rect, clBtnShadow, sides), clBtnHighlight, sides);
}

// --- Tabs, splitters, track bars

void TqvFlatLookAndFeelPainter::DrawTabFrame(TCanvas& canvas, const TRect& strip, Sides side, SideSet borders,
                                             bool vertical) const {
    DrawRaisedTabFrame(canvas, strip, side, borders, vertical);
}

void TqvFlatLookAndFeelPainter::DrawTabsArea(TCanvas& canvas, const TRect& rect, SideSet borders, bool) const {
    DrawRaisedRing(canvas, rect, borders);
}

void TqvFlatLookAndFeelPainter::DrawSplitterBorder(TCanvas& canvas, const TRect& rect, const TqvViewParams& params,
                                                   Qt::Orientation orientation) const {
    FillFrom(canvas, DrawSplitterLines(canvas, rect, orientation, clBtnHighlight, clBtnShadow), params);
}

void TqvFlatLookAndFeelPainter::DrawTrackBarTrackFrame(TCanvas& canvas, const TRect& rect) const {
    DrawPlainRing(canvas, DrawSunkenRing(canvas, rect), clBtnFace);
}

void TqvFlatLookAndFeelPainter::DrawTrackBarThumbFrame(TCanvas& canvas, const TRect& rect) const {
    DrawRaisedRing(canvas, rect);
}

}  // namespace kwv

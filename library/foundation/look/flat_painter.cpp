#include "library/foundation/look/flat_painter.h"

#include "library/foundation/look/edges.h"
#include "library/foundation/look/scroll_bar_patterns.h"
#include "library/foundation/look/shapes.h"

namespace kwv {

const TqvPainter& FlatPainter() {
    static const TqvFlatPainter painter;
    return painter;
}

TColor TqvFlatPainter::Color(PainterColor which) const {
    return which == PainterColor::HotSplitter ? cl3DDkShadow : TqvPainter::Color(which);
}

void TqvFlatPainter::DrawControlBorder(TCanvas& canvas, const TRect& rect) const { DrawSunkenRing(canvas, rect); }

void TqvFlatPainter::DrawSeparatorLine(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation) const {
    StandardPainter().DrawSeparatorLine(canvas, rect, orientation);
}

TRect TqvFlatPainter::DrawRaisedFace(TCanvas& canvas, const TRect& rect) const {
    canvas.FillRect(rect, Color(PainterColor::CalendarHeader));
    FrameRect(canvas, rect, clBtnFace, 1, Sides::Bottom);
    return {rect.Left, rect.Top, rect.Right, rect.Bottom - 1};
}

// --- Buttons, checks, expanders

void TqvFlatPainter::DrawButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (state == TqvButtonState::Pressed)
        DrawSunkenRing(canvas, rect);
    else
        DrawRaisedRing(canvas, state == TqvButtonState::Default ? DrawPlainRing(canvas, rect, clBlack) : rect);
}

void TqvFlatPainter::DrawFilterDropDownButton(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                              bool active) const {
    DrawRaisedFilterButton(canvas, rect, state, active);
}

void TqvFlatPainter::DrawCheckBoxFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    DrawPlainRing(canvas, DrawSunkenRing(canvas, rect), CheckBoxFaceColor(state));
}

void TqvFlatPainter::DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor color) const {
    DrawPushButton(canvas, {.Rect = rect, .Color = color});
    DrawExpanderCross(canvas, rect.Inflated(-1, -1), expanded);
    canvas.ExcludeClip(rect);
}

// --- Headers and footers

void TqvFlatPainter::DrawHeaderFrame(TCanvas& canvas, const TRect& rect, SideSet neighbors, SideSet) const {
    DrawRaisedHeaderFrame(canvas, rect, neighbors);
}

void TqvFlatPainter::DrawHeaderSectionFrame(TCanvas& canvas, const TRect& rect, SideSet sides,
                                            TqvButtonState state) const {
    if (state == TqvButtonState::Pressed)
        DrawSunkenRing(canvas, rect, sides);
    else
        DrawRaisedRing(canvas, rect, sides);
}

void TqvFlatPainter::DrawSortMark(TCanvas& canvas, const TRect& rect, bool ascending) const {
    DrawSortMarkOutline(canvas, rect, SortMarkExtent(), ascending, clBtnHighlight, clBtnShadow);
}

void TqvFlatPainter::DrawFooterFrame(TCanvas& canvas, const TRect& rect) const { DrawRaisedRing(canvas, rect); }
void TqvFlatPainter::DrawFooterCellFrame(TCanvas& canvas, const TRect& rect) const { DrawSunkenRing(canvas, rect); }

// --- Scroll bars, group boxes

void TqvFlatPainter::PaintScrollBarElement(TCanvas& canvas, const TRect& rect, ScrollBarKind kind, ScrollBarPart part,
                                           TqvButtonState state) const {
    if (rect.IsEmpty() || (part == ScrollBarPart::Thumb && state == TqvButtonState::Disabled))
        return;
    if (IsPage(part))
        return FillScrollBarPage(canvas, rect, state == TqvButtonState::Pressed);
    const TqvButtonState shown = state == TqvButtonState::Hot ? TqvButtonState::Normal : state;
    DrawPushButton(canvas, {.Rect = rect, .State = shown});
    if (part != ScrollBarPart::Thumb)
        DrawScrollBarArrow(canvas, rect.Inflated(-1, -1), shown, ArrowOf(kind, part));
}

void TqvFlatPainter::DrawGroupBoxBorder(TCanvas& canvas, const TRect& rect, bool, SideSet sides) const {
    DrawPlainRing(canvas, DrawPlainRing(canvas, rect, clBtnShadow, sides), clBtnHighlight, sides);
}

// --- Tabs, splitters, track bars

void TqvFlatPainter::DrawTabFrame(TCanvas& canvas, const TRect& strip, Sides side, SideSet borders,
                                  bool vertical) const {
    DrawRaisedTabFrame(canvas, strip, side, borders, vertical);
}

void TqvFlatPainter::DrawTabsArea(TCanvas& canvas, const TRect& rect, SideSet borders, bool) const {
    DrawRaisedRing(canvas, rect, borders);
}

void TqvFlatPainter::DrawSplitterBorder(TCanvas& canvas, const TRect& rect, const TqvViewParams& params,
                                        Qt::Orientation orientation) const {
    FillFrom(canvas, DrawSplitterLines(canvas, rect, orientation, clBtnHighlight, clBtnShadow), params);
}

void TqvFlatPainter::DrawTrackBarTrackFrame(TCanvas& canvas, const TRect& rect) const {
    DrawPlainRing(canvas, DrawSunkenRing(canvas, rect), clBtnFace);
}

void TqvFlatPainter::DrawTrackBarThumbFrame(TCanvas& canvas, const TRect& rect) const { DrawRaisedRing(canvas, rect); }

}  // namespace kwv

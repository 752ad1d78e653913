#include "library/foundation/look/standard_painter.h"

#include "library/foundation/look/edges.h"
#include "library/foundation/look/navigation.h"
#include "library/foundation/look/scroll_bar_patterns.h"
#include "library/foundation/look/shapes.h"

namespace kwv {

const TqvCustomLookAndFeelPainter& StandardPainter() {
    static const TqvStandardLookAndFeelPainter painter;
    return painter;
}

// The native look, which derives from this one, keeps the common colour.
TColor TqvStandardLookAndFeelPainter::Color(PainterColor which) const {
    const bool is_own = which == PainterColor::SpareColorM && PainterStyle() == PainterStyle::Standard;
    return is_own ? clWindow : TqvCustomLookAndFeelPainter::Color(which);
}

void TqvStandardLookAndFeelPainter::DrawControlBorder(TCanvas& canvas, const TRect& rect) const {
    DrawTwoColorFrame(canvas, DrawSunkenRing(canvas, rect), cl3DDkShadow, cl3DLight);
}

void TqvStandardLookAndFeelPainter::DrawSeparatorLine(TCanvas& canvas, const TRect& rect,
                                                      Qt::Orientation orientation) const {
    TRect line = CenterBandInRect(rect, ControlBorderWidth(), orientation);
    --line.Right;
    --line.Bottom;
    canvas.FillRect(line, clBtnShadow);
    canvas.FillRect(line.MovedBy(1, 1), clBtnHighlight);
}

// --- Buttons, checks, expanders

void TqvStandardLookAndFeelPainter::DrawButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (state == TqvButtonState::Pressed)
        DrawPlainRing(canvas, DrawPlainRing(canvas, rect, clBlack), clBtnShadow);
    else
        DrawRaisedEdge(canvas, state == TqvButtonState::Default ? DrawPlainRing(canvas, rect, clBlack) : rect);
}

void TqvStandardLookAndFeelPainter::DrawFilterDropDownGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                            bool active) const {
    DrawRaisedFilterButton(canvas, *this, rect, state, active);
}

void TqvStandardLookAndFeelPainter::DrawCheckBoxFrame(TCanvas& canvas, const TRect& rect, TqvButtonState) const {
    DrawTwoColorFrame(canvas, rect, cl3DDkShadow, cl3DLight);
    DrawSunkenRing(canvas, rect.Inflated(-1, -1));
}

void TqvStandardLookAndFeelPainter::DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded,
                                                 TColor color) const {
    DrawTwoColorFrame(canvas, rect, clBtnHighlight, cl3DDkShadow);
    TRect face = rect.Inflated(-1, -1);
    FrameRect(canvas, face, clBtnShadow, 1, Sides::Right | Sides::Bottom);
    --face.Right;
    --face.Bottom;
    canvas.FillRect(face, color == clDefault ? clBtnFace : color);
    DrawExpanderCross(canvas, face, expanded);
    canvas.ExcludeClip(rect);
}

void TqvStandardLookAndFeelPainter::DrawGroupExpander(TCanvas& canvas, const TRect& rect, bool expanded,
                                                      TqvButtonState state) const {
    FlatPainter().DrawGroupExpander(canvas, rect, expanded, state);
}

// --- Headers and footers

void TqvStandardLookAndFeelPainter::DrawHeaderFrame(TCanvas& canvas, const TRect& rect, SideSet neighbors,
                                                    SideSet) const {
    DrawRaisedHeaderFrame(canvas, rect, neighbors);
}

void TqvStandardLookAndFeelPainter::DrawHeaderSectionFrame(TCanvas& canvas, const TRect& rect, SideSet sides,
                                                           TqvButtonState state) const {
    if (state == TqvButtonState::Pressed)
        DrawPlainRing(canvas, rect, clBtnShadow, sides);
    else
        DrawRaisedEdge(canvas, rect, sides);
}

void TqvStandardLookAndFeelPainter::DrawSortMark(TCanvas& canvas, const TRect& rect, bool ascending) const {
    DrawSortMarkOutline(canvas, rect, SortMarkExtent(), ascending, clBtnHighlight, clBtnShadow);
}

void TqvStandardLookAndFeelPainter::DrawFooterFrame(TCanvas& canvas, const TRect& rect) const {
    DrawRaisedRing(canvas, rect);
}
void TqvStandardLookAndFeelPainter::DrawFooterCellFrame(TCanvas& canvas, const TRect& rect) const {
    DrawSunkenRing(canvas, rect);
}

// --- Scroll bars, group boxes

namespace {

constexpr FrameControl ScrollButtonOf(ArrowDirection direction) {
    return FrameControl(int(FrameControl::ScrollUp) + int(direction));
}

void DrawScrollButtonBorder(TCanvas& canvas, const TRect& rect, bool pressed) {
    const TRect inside = rect.Inflated(-1, -1);
    if (pressed) {
        DrawPlainRing(canvas, rect, clBtnShadow);
        DrawPlainRing(canvas, inside, clBtnFace);
    } else {
        DrawTwoColorFrame(canvas, rect, clBtnFace, cl3DDkShadow);
        DrawRaisedRing(canvas, inside);
    }
}

}  // namespace

void TqvStandardLookAndFeelPainter::PaintScrollBarElement(TCanvas& canvas, const TRect& rect, ScrollBarKind kind,
                                                          ScrollBarPart part, TqvButtonState state) const {
    const bool is_pressed = state == TqvButtonState::Pressed, is_disabled = state == TqvButtonState::Disabled;
    const bool is_thumb = part == ScrollBarPart::Thumb;
    if (rect.IsEmpty() || (is_thumb && is_disabled))
        return;
    if (IsPage(part))
        return FillScrollBarPage(canvas, rect, is_pressed);
    if (is_thumb)
        canvas.FillRect(rect, clBtnFace);
    else
        canvas.DrawFrameControl(rect.MovedBy(is_pressed, is_pressed), ScrollButtonOf(ArrowOf(kind, part)),
                                {.Disabled = is_disabled, .Flat = is_pressed});
    DrawScrollButtonBorder(canvas, rect, is_pressed && !is_thumb);  // a thumb stays up while it is dragged
}

void TqvStandardLookAndFeelPainter::DrawGroupBoxBorder(TCanvas& canvas, const TRect& rect, bool, SideSet sides) const {
    const TRect frame{rect.Left, rect.Top, rect.Right - 1, rect.Bottom - 1};
    FrameRect(canvas, frame, clBtnShadow, 1, sides);
    FrameRect(canvas, frame.MovedBy(1, 1), clBtnHighlight, 1, sides);
}

// --- Tabs, splitters, track bars, months

void TqvStandardLookAndFeelPainter::DrawTabFrame(TCanvas& canvas, const TRect& strip, Sides side, SideSet borders,
                                                 bool vertical) const {
    DrawRaisedTabFrame(canvas, strip, side, borders, vertical);
}

void TqvStandardLookAndFeelPainter::DrawTabsArea(TCanvas& canvas, const TRect& rect, SideSet borders, bool) const {
    DrawRaisedRing(canvas, rect, borders);
}

void TqvStandardLookAndFeelPainter::DrawSplitterBorder(TCanvas& canvas, const TRect& rect, const TqvViewParams& params,
                                                       Qt::Orientation orientation) const {
    const TRect between = DrawSplitterLines(canvas, rect, orientation, clBtnFace, cl3DDkShadow);
    FillFrom(canvas, DrawSplitterLines(canvas, between, orientation, clBtnHighlight, clBtnShadow), params);
}

void TqvStandardLookAndFeelPainter::DrawTrackBarTrackFrame(TCanvas& canvas, const TRect& rect) const {
    DrawControlBorder(canvas, rect);
}
void TqvStandardLookAndFeelPainter::DrawTrackBarThumbFrame(TCanvas& canvas, const TRect& rect) const {
    DrawRaisedEdge(canvas, rect);
}

// Months that touch have no line between them.
void TqvStandardLookAndFeelPainter::DrawCalendarMonthHeader(TCanvas& canvas, const MonthHeader& header) const {
    const SideSet lines = Sides::All & ~(header.Neighbors & (Sides::Left | Sides::Right));
    FrameRect(canvas, header.Rect, clBlack, 1, lines);
    HeaderCell cell = CellOf(header, Sides::All);
    cell.Rect = cell.TextRect = {header.Rect.Left + (lines & Sides::Left ? 1 : 0), header.Rect.Top + 1,
                                 header.Rect.Right - (lines & Sides::Right ? 1 : 0), header.Rect.Bottom - 1};
    DrawHeaderCell(canvas, cell);
    DrawMonthArrows(canvas, header, ControlBorderWidth());
}

}  // namespace kwv

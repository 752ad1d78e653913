#include "library/foundation/look/ultra_flat_painter.h"

#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/look/cell_text.h"
#include "library/foundation/look/edges.h"
#include "library/foundation/look/navigation.h"
#include "library/foundation/look/scroll_bar_patterns.h"
#include "library/foundation/look/shapes.h"
#include "platform/drawing/pixels.h"

namespace kwv {

const TqvCustomLookAndFeelPainter& UltraFlatPainter() {
    static const TqvUltraFlatLookAndFeelPainter painter;
    return painter;
}

TColor TqvUltraFlatLookAndFeelPainter::Color(PainterColor which) const {
    const PainterColorValue* const own = FindPainterColor(UltraFlatPainterColors(), which);
    return own ? Resolve(*own) : TqvCustomLookAndFeelPainter::Color(which);
}

void TqvUltraFlatLookAndFeelPainter::DrawControlBorder(TCanvas& canvas, const TRect& rect) const {
    DrawPlainRing(canvas, rect, clBtnShadow);
}

void TqvUltraFlatLookAndFeelPainter::DrawDarkBackground(TCanvas& canvas, const TRect& rect) const {
    const QRgb shadow = ToPixel(clBtnShadow);
    const auto lighter = [](int part) { return part + (255 - part) / 3; };
    canvas.FillRect(rect, Rgb(lighter(qRed(shadow)), lighter(qGreen(shadow)), lighter(qBlue(shadow))));
}

void TqvUltraFlatLookAndFeelPainter::DrawSeparatorLine(TCanvas& canvas, const TRect& rect,
                                                       Qt::Orientation orientation) const {
    canvas.FillRect(CenterBandInRect(rect, ControlBorderWidth(), orientation), clBtnShadow);
}

// --- Buttons

TColor TqvUltraFlatLookAndFeelPainter::ButtonFaceColor(TqvButtonState state) const {
    if (state == TqvButtonState::Hot)
        return HotHighlightColor();
    if (state == TqvButtonState::Pressed)
        return PressedHighlightColor();
    return clBtnFace;
}

TColor TqvUltraFlatLookAndFeelPainter::ButtonGlyphColor(TqvButtonState state, TColor color) const {
    return state == TqvButtonState::Pressed ? clHighlightText
                                            : TqvCustomLookAndFeelPainter::ButtonGlyphColor(state, color);
}

TRect TqvUltraFlatLookAndFeelPainter::ButtonFocusBounds(TCanvas&, const TRect& rect) const {
    const TRect inside = rect.Inflated(-3, -3);
    return inside.IsEmpty() ? rect : inside;
}

void TqvUltraFlatLookAndFeelPainter::DrawButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    switch (state) {
        case TqvButtonState::Default: return FrameRect(canvas, rect, clWindowFrame, 2);
        case TqvButtonState::Normal: return FrameRect(canvas, rect, clBtnText);
        case TqvButtonState::Disabled: return FrameRect(canvas, rect, clBtnShadow);
        case TqvButtonState::Hot:
        case TqvButtonState::Pressed: return FrameRect(canvas, rect, clHighlight);
    }
}

TColor TqvUltraFlatLookAndFeelPainter::ButtonBorderColor(TqvButtonState state) const {
    return Color(state == TqvButtonState::Normal ? PainterColor::TabBorder : PainterColor::HotBorder);
}

TRect TqvUltraFlatLookAndFeelPainter::ButtonGroupBorderWidths(int count, int index) const {
    TRect widths{1, 2, 1, 2};
    if (index == 0)
        widths.Left = 2;
    else if (index == count - 1)
        widths.Right = 2;
    return widths;
}

// The frame around the whole group is already there. Lit buttons have lines towards their neighbours.
void TqvUltraFlatLookAndFeelPainter::DrawButtonInGroup(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                       int count, int index, TColor color) const {
    const bool is_first = index == 0, is_last = index == count - 1;
    TRect face{rect.Left + (is_first ? 1 : 0), rect.Top + 1, rect.Right - (is_last ? 1 : 0), rect.Bottom - 1};
    if (state == TqvButtonState::Hot || state == TqvButtonState::Pressed) {
        SideSet lines;
        lines.setFlag(Sides::Left, !is_first);
        lines.setFlag(Sides::Right, !is_last);
        FrameRect(canvas, face, Color(PainterColor::HotBorder), 1, lines);
        face.Left += is_first ? 0 : 1;
        face.Right -= is_last ? 0 : 1;
    } else {
        face = DrawPlainRing(canvas, face, color);
    }
    canvas.FillRect(face, ButtonFaceColor(state));
}

void TqvUltraFlatLookAndFeelPainter::DrawButtonGroupFrame(TCanvas& canvas, const TRect& rect, bool focused,
                                                          bool hot) const {
    FrameRect(canvas, rect, focused ? clBtnText : hot ? Color(PainterColor::HotBorder) : clBtnShadow);
}

void TqvUltraFlatLookAndFeelPainter::DrawNavigatorButton(TCanvas& canvas, const TRect& rect,
                                                         TqvButtonState state) const {
    const bool is_lit = state == TqvButtonState::Hot || state == TqvButtonState::Pressed;
    DrawPushButton(canvas, {.Rect = rect, .State = state, .Framed = is_lit});
}

void TqvUltraFlatLookAndFeelPainter::DrawFilterDropDownGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                             bool active) const {
    const TRect face = DrawPlainRing(canvas, rect, ButtonBorderColor(state));
    canvas.FillRect(face, ButtonFaceColor(state));
    DrawDropDownTriangle(canvas, face, active ? clBlue : ButtonGlyphColor(state, clDefault));
}

void TqvUltraFlatLookAndFeelPainter::DrawCheckBoxFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    DrawPlainRing(canvas, DrawPlainRing(canvas, rect, clBtnText), CheckBoxFaceColor(state));
}

void TqvUltraFlatLookAndFeelPainter::DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded,
                                                  TColor color) const {
    const TRect face = DrawPlainRing(canvas, rect, clBtnShadow);
    canvas.FillRect(face, color == clDefault ? clBtnFace : color);
    DrawExpanderCross(canvas, face, expanded);
    canvas.ExcludeClip(rect);
}

// --- Headers

void TqvUltraFlatLookAndFeelPainter::DrawHeaderCellSimple(TCanvas& canvas, const HeaderCell& cell) const {
    TextCell face = cell;
    face.TextRect = cell.TextRect.Inflated(-1, -1);
    DrawTextCell(canvas, face);
    DrawHeaderFrame(canvas, cell.Rect.Inflated(-1, -1), cell.Neighbors, cell.Borders);
}

void TqvUltraFlatLookAndFeelPainter::DrawHeaderFrame(TCanvas& canvas, const TRect& rect, SideSet,
                                                     SideSet borders) const {
    FrameRect(canvas, rect, clBtnText, 1, (borders & (Sides::Left | Sides::Top)) | Sides::Right | Sides::Bottom);
}

void TqvUltraFlatLookAndFeelPainter::DrawHeaderSectionFrame(TCanvas& canvas, const TRect& rect, SideSet sides,
                                                            TqvButtonState state) const {
    FrameRect(canvas, rect, state == TqvButtonState::Disabled ? clBtnShadow : clBlack, 1, sides);
}

void TqvUltraFlatLookAndFeelPainter::DrawHeaderSectionContent(TCanvas& canvas, const TextCell& cell) const {
    TextCell tinted = cell;
    if (cell.State != TqvButtonState::Normal && cell.State != TqvButtonState::Default)
        tinted.Color = ButtonFaceColor(cell.State);
    TqvCustomLookAndFeelPainter::DrawHeaderSectionContent(canvas, tinted);
}

void TqvUltraFlatLookAndFeelPainter::DrawSortMark(TCanvas& canvas, const TRect& rect, bool ascending) const {
    DrawSortMarkOutline(canvas, rect, SortMarkExtent(), ascending, clBtnShadow, clBtnShadow);
}

// --- Footers

void TqvUltraFlatLookAndFeelPainter::DrawFooterPanel(TCanvas& canvas, const TRect& rect, SideSet borders) const {
    FrameRect(canvas, rect, Color(PainterColor::FooterSeparator), FooterSeparatorWidth(), borders);
}

void TqvUltraFlatLookAndFeelPainter::DrawFooterFrame(TCanvas& canvas, const TRect& rect) const {
    DrawFooterPanel(canvas, rect, Sides::Right | Sides::Bottom);
}

void TqvUltraFlatLookAndFeelPainter::DrawFooterCellFrame(TCanvas& canvas, const TRect& rect) const {
    FrameRect(canvas, rect, Color(PainterColor::FooterSeparator));
}

// --- Scroll bars, group boxes

void TqvUltraFlatLookAndFeelPainter::PaintScrollBarElement(TCanvas& canvas, const TRect& rect, ScrollBarKind kind,
                                                           ScrollBarPart part, TqvButtonState state) const {
    if (rect.IsEmpty() || (part == ScrollBarPart::Thumb && state == TqvButtonState::Disabled))
        return;
    if (IsPage(part))
        return FillScrollBarPage(canvas, rect, state == TqvButtonState::Pressed);
    DrawPushButton(canvas, {.Rect = rect, .State = state});
    if (part != ScrollBarPart::Thumb)
        DrawScrollBarArrow(canvas, rect, state, ArrowOf(kind, part));
}

void TqvUltraFlatLookAndFeelPainter::DrawGroupBoxBorder(TCanvas& canvas, const TRect& rect, bool enabled,
                                                        SideSet sides) const {
    FrameRect(canvas, rect, enabled ? clHighlight : clBtnShadow, 1, sides);
}

// --- Tabs, splitters, track bars, page buttons

void TqvUltraFlatLookAndFeelPainter::DrawTabFrame(TCanvas& canvas, const TRect& strip, Sides side, SideSet,
                                                  bool vertical) const {
    const bool is_last = side == (vertical ? Sides::Bottom : Sides::Right);
    TRect line = strip;
    if (is_last && !vertical)
        line.Bottom -= TabBorderWidth();
    canvas.FillRect(line, Color(is_last ? PainterColor::TabText : PainterColor::TabBorder));
}

void TqvUltraFlatLookAndFeelPainter::DrawTabsArea(TCanvas& canvas, const TRect& rect, SideSet borders, bool) const {
    FrameRect(canvas, rect, Color(PainterColor::TabBorder), TabBorderWidth(), borders);
}

void TqvUltraFlatLookAndFeelPainter::DrawSplitterBorder(TCanvas& canvas, const TRect& rect, const TqvViewParams& params,
                                                        Qt::Orientation orientation) const {
    const TColor line = Color(PainterColor::Border);
    FillFrom(canvas, DrawSplitterLines(canvas, rect, orientation, line, line), params);
}

TSize TqvUltraFlatLookAndFeelPainter::SplitterGripExtent(Qt::Orientation orientation) const {
    return orientation == Qt::Horizontal ? TSize{17, 1} : TSize{1, 17};
}

void TqvUltraFlatLookAndFeelPainter::DrawTrackBarTrackFrame(TCanvas& canvas, const TRect& rect) const {
    FrameRect(canvas, rect, EdgesOfThumb().Light);
}

void TqvUltraFlatLookAndFeelPainter::DrawTrackBarThumbFrame(TCanvas& canvas, const TRect& rect) const {
    FrameRect(canvas, rect, EdgesOfThumb().Light);
}

void TqvUltraFlatLookAndFeelPainter::DrawNavigationButtonContent(TCanvas& canvas,
                                                                 const NavigationButton& button) const {
    const TColor border = Color(button.State == TqvButtonState::Hot ? PainterColor::TabBorder : PainterColor::TabText);
    // The light arrow of a pressed one would vanish on the common face.
    const TColor face = button.State == TqvButtonState::Pressed ? ButtonFaceColor(button.State) : clBtnFace;
    DrawPlainNavigationButton(canvas, *this, button, face, border);
}

}  // namespace kwv

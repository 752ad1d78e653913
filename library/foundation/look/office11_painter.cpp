#include "library/foundation/look/office11_painter.h"

#include "library/base/native_look.h"
#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/drawing/expand_button.h"
#include "library/foundation/drawing/gradients.h"
#include "library/foundation/drawing/parent_background.h"
#include "library/foundation/look/cell_text.h"
#include "library/foundation/look/edges.h"
#include "library/foundation/look/navigation.h"
#include "library/foundation/look/shapes.h"

namespace kwv {

TColor Office11HeaderColor() {
    return BlendColorsPercent(Office11Color(Office11::TabArea1), Office11Color(Office11::TabArea2), 50);
}

TColor Office11HeaderBottomColor() { return Office11Color(Office11::TabArea2); }

const TqvCustomLookAndFeelPainter& Office11Painter() {
    static const TqvOffice11LookAndFeelPainter painter;
    return painter;
}

TColor TqvOffice11LookAndFeelPainter::Color(PainterColor which) const {
    if (which == PainterColor::Header)
        return Office11HeaderColor();
    const PainterColorValue* const own = FindPainterColor(Office11PainterColors(), which);
    return own ? Resolve(*own) : TqvUltraFlatLookAndFeelPainter::Color(which);
}

void TqvOffice11LookAndFeelPainter::DrawControlBorder(TCanvas& canvas, const TRect& rect) const {
    FrameRect(canvas, rect, Office11Color(Office11::ControlBorder));
}

void TqvOffice11LookAndFeelPainter::DrawPanelBorder(TCanvas& canvas, const TRect& rect) const {
    FrameRect(canvas, rect, Color(PainterColor::Border));
}

void TqvOffice11LookAndFeelPainter::DrawSeparatorLine(TCanvas& canvas, const TRect& rect,
                                                      Qt::Orientation orientation) const {
    TRect line = CenterBandInRect(rect, 2, orientation);
    --line.Right;
    --line.Bottom;
    canvas.FillRect(line, Office11Color(Office11::SeparatorDark));
    canvas.FillRect(line.MovedBy(1, 1), Office11Color(Office11::SeparatorLight));
}

// A header of one colour that gets darker in its last rows. A hot one has a warm line below.
void TqvOffice11LookAndFeelPainter::DrawTextCell(TCanvas& canvas, const TextCell& cell) const {
    constexpr int GradientHeight = 4;
    const TRect& rect = cell.Rect;
    const bool is_hot = cell.State == TqvButtonState::Hot;
    if (!cell.OnBackground || !cell.OnBackground(canvas, rect)) {
        const TColor top = is_hot ? Office11Color(Office11::TabArea1) : Office11HeaderColor();
        canvas.FillRect(rect, top);
        if (!cell.Solid)
            FillRectWithGradient(canvas,
                                 {rect.Left, std::max(rect.Top, rect.Bottom - GradientHeight), rect.Right, rect.Bottom},
                                 top, is_hot ? top : Office11HeaderBottomColor(), false);
    }
    DrawTextOf(canvas, cell, cell.TextColor);
    if (is_hot)
        FillRectWithGradient(canvas, {rect.Left - 1, rect.Bottom - 2, rect.Right, rect.Bottom + 1},
                             Office11Color(Office11::Selected1), Office11Color(Office11::Selected2), false);
}

TRect TqvOffice11LookAndFeelPainter::DrawRaisedFace(TCanvas& canvas, const TRect& rect) const {
    canvas.FillRect(rect, Color(PainterColor::CalendarHeader));
    return rect;
}

// --- Buttons, checks, expanders

TColor TqvOffice11LookAndFeelPainter::ButtonFaceColor(TqvButtonState state) const {
    switch (state) {
        case TqvButtonState::Hot: return Office11Color(Office11::Selected1);
        case TqvButtonState::Pressed: return Office11Color(Office11::Pressed1);
        case TqvButtonState::Disabled: return clBtnFace;
        default: return Office11Color(Office11::Button);
    }
}

TColor TqvOffice11LookAndFeelPainter::ButtonGlyphColor(TqvButtonState state, TColor) const {
    if (state == TqvButtonState::Disabled)
        return Office11Color(Office11::DisabledText);
    if (state == TqvButtonState::Pressed && !Office11UsesThemeColors())
        return clHighlightText;
    return Office11Color(Office11::Text);
}

void TqvOffice11LookAndFeelPainter::DrawButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    switch (state) {
        case TqvButtonState::Default: return TqvUltraFlatLookAndFeelPainter::DrawButtonFrame(canvas, rect, state);
        case TqvButtonState::Normal: return FrameRect(canvas, rect, clBtnText);
        case TqvButtonState::Disabled: return FrameRect(canvas, rect, Office11Color(Office11::DisabledText));
        case TqvButtonState::Hot:
        case TqvButtonState::Pressed: return FrameRect(canvas, rect, Office11Color(Office11::HotBorder));
    }
}

void TqvOffice11LookAndFeelPainter::DrawNavigatorButton(TCanvas& canvas, const TRect& rect,
                                                        TqvButtonState state) const {
    NativePainter().DrawNavigatorButton(canvas, rect, state);
}

TColor TqvOffice11LookAndFeelPainter::CheckBoxFaceColor(TqvButtonState state) const {
    const bool is_plain = state == TqvButtonState::Default || state == TqvButtonState::Normal;
    return is_plain ? clWindow : ButtonFaceColor(state);
}

// Each corner blends with what lies behind it. Another corner's pixel might be clipped away, and so not be painted yet.
void TqvOffice11LookAndFeelPainter::DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor) const {
    TBitmap button = Office11ExpandButton(expanded);
    const int last = button.Width() - 1;
    for (const TPoint corner : {TPoint{0, 0}, TPoint{last, 0}, TPoint{0, last}, TPoint{last, last}}) {
        const TColor own = corner == TPoint{0, 0} ? ExpandButtonLight : ExpandButtonDark;
        const TColor behind = canvas.Pixel(rect.Left + corner.X, rect.Top + corner.Y);
        button.Canvas().SetPixel(corner.X, corner.Y, BlendColorsPercent(own, behind, 25));
    }
    canvas.Draw(rect.Left, rect.Top, button);
}

void TqvOffice11LookAndFeelPainter::DrawSmallExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor,
                                                      TColor color) const {
    DrawExpander(canvas, rect, expanded, color);
}

// --- Headers

// Nobody else paints its background.
void TqvOffice11LookAndFeelPainter::DrawHeaderCell(TCanvas& canvas, const HeaderCell& cell) const {
    HeaderCell own = cell;
    own.OnBackground = {};
    TqvUltraFlatLookAndFeelPainter::DrawHeaderCell(canvas, own);
}

void TqvOffice11LookAndFeelPainter::DrawHeaderFrame(TCanvas& canvas, const TRect& rect, SideSet neighbors,
                                                    SideSet borders) const {
    const TColor top = Office11HeaderColor(), bottom = Office11HeaderBottomColor(),
                 between = BlendColorsPercent(top, bottom, 25);
    const TColor dark = Office11Color(Office11::SeparatorDark), light = Office11Color(Office11::SeparatorLight);
    if (borders & Sides::Top)
        FrameRect(canvas, rect, top, 1, Sides::Top);
    if (borders & Sides::Bottom)
        FrameRect(canvas, rect, dark, 1, Sides::Bottom);

    // Between neighbours the line is shorter, and the header's own colours go on above and below it.
    const auto draw_side = [&](int x, bool has_neighbor, TColor upper, TColor lower, TColor line) {
        const int inset = has_neighbor ? 2 : 1;
        canvas.SetPixel(x, rect.Top + 1, upper);
        if (has_neighbor)
            canvas.SetPixel(x, rect.Bottom - 3, between);
        canvas.SetPixel(x, rect.Bottom - 2, lower);
        canvas.FillRect({x, rect.Top + inset, x + 1, rect.Bottom - 1 - inset}, line);
    };
    if (borders & Sides::Left)
        draw_side(rect.Left, bool(neighbors & Sides::Left), top, bottom, light);
    if (borders & Sides::Right) {
        const bool has_neighbor(neighbors & Sides::Right);
        if (!has_neighbor)
            canvas.SetPixel(rect.Right - 1, rect.Top, BlendColorsPercent(top, dark, 50));
        draw_side(rect.Right - 1, has_neighbor, top, has_neighbor ? bottom : BlendColorsPercent(bottom, dark, 50),
                  dark);
    }
}

void TqvOffice11LookAndFeelPainter::DrawHeaderSection(TCanvas& canvas, const HeaderCell& cell) const {
    DrawHeaderCell(canvas, cell);
    if (cell.State == TqvButtonState::Pressed)
        DrawHeaderPressedEffect(canvas, cell.Rect);
}

void TqvOffice11LookAndFeelPainter::DrawSortMark(TCanvas& canvas, const TRect& rect, bool ascending) const {
    DrawSortMarkOutline(canvas, rect, SortMarkExtent(), ascending, Office11Color(Office11::SeparatorLight),
                        Office11Color(Office11::SeparatorDark));
}

// Only a vertical item has the gradient.
void TqvOffice11LookAndFeelPainter::DrawItemFace(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                 Qt::Orientation orientation) const {
    DrawItemFrame(canvas, rect, state, Sides::All);
    const TRect face = rect.Inflated(-1, -1);
    DrawTextCell(canvas, {.Rect = face, .TextRect = face, .State = state, .Solid = orientation == Qt::Horizontal});
}

// --- Scroll bars and group boxes are those of the native look

void TqvOffice11LookAndFeelPainter::PaintScrollBarElement(TCanvas& canvas, const TRect& rect, ScrollBarKind kind,
                                                          ScrollBarPart part, TqvButtonState state) const {
    NativePainter().PaintScrollBarElement(canvas, rect, kind, part, state);
}

void TqvOffice11LookAndFeelPainter::DrawSizeGripGlyph(TCanvas& canvas, const TRect& rect) const {
    DrawOffice11SizeGrip(canvas, rect);
}

void TqvOffice11LookAndFeelPainter::DrawGroupBoxBorder(TCanvas& canvas, const TRect& rect, bool enabled,
                                                       SideSet sides) const {
    if (CanUseThemeTypes({StyleClass::Button}))
        NativePainter().DrawGroupBoxBorder(canvas, rect, enabled, sides);
    else
        TqvUltraFlatLookAndFeelPainter::DrawGroupBoxBorder(canvas, rect, enabled, sides);
}

TColor TqvOffice11LookAndFeelPainter::GroupBoxCaptionTextColor(bool enabled) const {
    return CanUseThemeTypes({StyleClass::Button}) ? NativePainter().GroupBoxCaptionTextColor(enabled)
                                                  : TqvUltraFlatLookAndFeelPainter::GroupBoxCaptionTextColor(enabled);
}

void TqvOffice11LookAndFeelPainter::DrawGroupBoxBackground(TCanvas& canvas, TWinControl& control, const TRect& rect,
                                                           TColor from, TColor to) const {
    if (from == clDefault)
        DrawParentBackground(control, canvas, rect);
    else if (to == clDefault)
        canvas.FillRect(rect, from);
    else
        FillRectWithGradient(canvas, rect, from, to, false);
}

// --- Splitters, page buttons, months

TSize TqvOffice11LookAndFeelPainter::SplitterGripExtent(Qt::Orientation orientation) const {
    return TqvCustomLookAndFeelPainter::SplitterGripExtent(orientation);
}

void TqvOffice11LookAndFeelPainter::DrawNavigationButtonContent(TCanvas& canvas, const NavigationButton& button) const {
    const bool is_disabled = button.State == TqvButtonState::Disabled;
    const TColor face = ButtonFaceColor(is_disabled ? TqvButtonState::Normal : button.State);
    DrawPlainNavigationButton(canvas, *this, button, face, Office11Color(Office11::Border));
}

void TqvOffice11LookAndFeelPainter::DrawCalendarMonthHeader(TCanvas& canvas, const MonthHeader& header) const {
    HeaderCell cell = CellOf(header, Sides::None);
    cell.Rect = cell.TextRect = header.Rect.Inflated(-1, -1);
    if (!header.OnBackground || !header.OnBackground(canvas, cell.Rect))
        FillFrom(canvas, cell.Rect, header.Params);
    DrawTextOf(canvas, cell, cell.TextColor);
    DrawMonthArrows(canvas, header, ControlBorderWidth());
}

void TqvOffice11LookAndFeelPainter::FillSpareColorAM(TCanvas& canvas, const TRect& rect) const {
    FillRectWithGradient(canvas, rect, Office11Color(Office11::TabArea1), Office11Color(Office11::TabArea2), false);
}

}  // namespace kwv

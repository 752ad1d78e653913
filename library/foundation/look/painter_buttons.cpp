// Push buttons, and everything that is one: navigators, arrows, close buttons.
#include "library/base/geometry.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/look/painter.h"
#include "library/foundation/look/shapes.h"

namespace kwv {

TColor TqvCustomLookAndFeelPainter::ButtonGlyphColor(TqvButtonState state, TColor color) const {
    if (state == TqvButtonState::Disabled)
        return clBtnShadow;
    return color == clDefault ? clBtnText : color;
}

TRect TqvCustomLookAndFeelPainter::ButtonFocusBounds(TCanvas&, const TRect& rect) const {
    const TRect inside = rect.Inflated(-4, -4);
    return inside.IsEmpty() ? rect : inside;
}

void TqvCustomLookAndFeelPainter::DrawPushButton(TCanvas& canvas, const PushButton& button) const {
    TRect face = button.Rect;
    if (button.Framed) {
        DrawButtonFrame(canvas, face, button.State);
        const int width = ButtonBorderWidth(button.State);
        face = face.Inflated(-width, -width);
    }
    canvas.FillRect(face, button.Color == clDefault ? ButtonFaceColor(button.State) : button.Color);
    if (button.Caption.isEmpty())
        return;

    // A row of text stands better a little above the middle.
    TRect text = face;
    if (text.Height() % 2 != 0)
        --text.Bottom;
    if (text.Height() < 18)
        --text.Top;
    if (button.State == TqvButtonState::Pressed)
        text = text.MovedBy(ButtonPressedShift(), ButtonPressedShift());
    canvas.Font.Color = button.TextColor == clDefault ? ButtonGlyphColor(button.State) : button.TextColor;
    using enum CanvasTextFlag;
    DrawText(canvas, button.Caption, text,
             CenterHorz | CenterVert | ShowPrefix | (button.WordWrap ? WordWrap : SingleLine),
             button.State != TqvButtonState::Disabled);
}

TRect TqvCustomLookAndFeelPainter::ButtonGroupBorderWidths(int, int) const {
    const int width = ButtonBorderWidth(TqvButtonState::Normal);
    return {width, width, width, width};
}

void TqvCustomLookAndFeelPainter::DrawButtonInGroup(TCanvas& canvas, const TRect& rect, TqvButtonState state, int, int,
                                                    TColor) const {
    DrawPushButton(canvas, {.Rect = rect, .State = state});
}

void TqvCustomLookAndFeelPainter::DrawDropDownTriangle(TCanvas& canvas, const TRect& rect, TColor color) const {
    const int width = rect.Width() / 2 | 1;
    const int depth = width / 2 + 1;
    const int top = RangeMidpoint(rect.Top, rect.Bottom - depth + 1);
    FillArrow(canvas, {RangeMidpoint(rect.Left, rect.Right - width), top}, depth, ArrowDirection::Down, color);
}

void TqvCustomLookAndFeelPainter::DrawEditButton(TCanvas& canvas, const EditorButton& button) const {
    DrawPushButton(canvas, {.Rect = button.Rect, .State = button.State});
    const int shift = button.State == TqvButtonState::Pressed ? ButtonPressedShift() : 0;
    const TRect face = button.Rect.MovedBy(shift, shift);
    const TColor color = ButtonGlyphColor(button.State);
    if (button.Sign <= EditorButtonSign::Right)
        DrawArrowGlyph(canvas, face, ArrowDirection(button.Sign), color);
    if (button.Sign == EditorButtonSign::Close)
        DrawFilterCloseGlyph(canvas, button.Rect, button.State);
    if (button.Sign == EditorButtonSign::Ellipsis)
        for (const int dot : {-3, 0, 3})
            canvas.FillRect(
                RectFromBounds(RangeMidpoint(face.Left, face.Right) + dot, RangeMidpoint(face.Top, face.Bottom), 1, 1),
                color);
}

void TqvCustomLookAndFeelPainter::DrawArrowGlyph(TCanvas& canvas, const TRect& rect, ArrowDirection direction,
                                                 TColor color) const {
    DrawArrow(canvas, rect, direction, color);
}

void TqvCustomLookAndFeelPainter::DrawArrowButton(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                  ArrowDirection direction, bool framed) const {
    if (framed)
        DrawArrowButtonFrame(canvas, rect, state);
    else
        canvas.FillRect(rect, ButtonFaceColor(state));
    DrawArrow(canvas, rect, direction, ButtonGlyphColor(state), false);
}

void TqvCustomLookAndFeelPainter::DrawArrowButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    canvas.FillRect(rect, ButtonFaceColor(state));
    DrawButtonFrame(canvas, rect, state);
}

void TqvCustomLookAndFeelPainter::DrawScrollBarArrow(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                     ArrowDirection direction) const {
    const int shift = state == TqvButtonState::Pressed ? ButtonPressedShift() : 0;
    const TRect arrow = rect.MovedBy(shift, shift);
    if (state == TqvButtonState::Disabled)
        DrawArrow(canvas, arrow.MovedBy(1, 1), direction, clBtnHighlight);
    DrawArrow(canvas, arrow, direction, state == TqvButtonState::Disabled ? clBtnShadow : ButtonGlyphColor(state));
}

void TqvCustomLookAndFeelPainter::DrawNavigatorButton(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    DrawPushButton(canvas, {.Rect = rect, .State = state});
}

void TqvCustomLookAndFeelPainter::DrawFilterCloseGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    DrawButtonFrame(canvas, rect, state);
    const int width = ButtonBorderWidth(TqvButtonState::Normal);
    const TRect face = rect.Inflated(-width, -width);
    canvas.FillRect(face, ButtonFaceColor(state));
    const int size = (FilterCloseButtonExtent().Width / 2 - 1) | 1;  // odd
    const int shift = ButtonGlyphState(state) == TqvButtonState::Pressed ? 1 : 0;
    DrawCloseCross(canvas, face.MovedBy(shift, shift), size, ButtonGlyphColor(state));
}

void TqvCustomLookAndFeelPainter::DrawSmallCloseButton(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    DrawFilterCloseGlyph(canvas, rect, state);
}

void TqvCustomLookAndFeelPainter::DrawFilterActivateButton(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                           bool checked) const {
    DrawCheckBoxByFlag(canvas, rect, state, checked);
}

}  // namespace kwv

#include "library/foundation/look/native_painter.h"

#include "library/foundation/look/native_parts.h"
#include "platform/drawing/text.h"

namespace kwv {

const TqvCustomLookAndFeelPainter& NativePainter() {
    static const TqvWinXPLookAndFeelPainter painter;
    return painter;
}

TColor TqvWinXPLookAndFeelPainter::Color(PainterColor which) const {
    const TColor color = TqvStandardLookAndFeelPainter::Color(which);
    return which == PainterColor::Border ? ColorOr(DropDownPart(TqvButtonState::Normal), StyleColor::Border, color)
                                         : color;
}

int TqvWinXPLookAndFeelPainter::ControlBorderWidth() const {
    return VisualStyleFor(StyleClass::ListView) ? 1 : TqvStandardLookAndFeelPainter::ControlBorderWidth();
}

void TqvWinXPLookAndFeelPainter::DrawControlBorder(TCanvas& canvas, const TRect& rect) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::ListView);
    if (!engine)
        return TqvStandardLookAndFeelPainter::DrawControlBorder(canvas, rect);
    const SavedState restore(canvas);
    canvas.ExcludeClip(rect.Inflated(-1, -1));
    engine->Draw(canvas, {StyleClass::ListView, 5, 0}, rect);
}

void TqvWinXPLookAndFeelPainter::DrawSeparatorLine(TCanvas& canvas, const TRect& rect,
                                                   Qt::Orientation orientation) const {
    if (!DrawPart(canvas, SeparatorPart(orientation), rect))
        TqvStandardLookAndFeelPainter::DrawSeparatorLine(canvas, rect, orientation);
}

TRect TqvWinXPLookAndFeelPainter::DrawRaisedFace(TCanvas& canvas, const TRect& rect) const {
    return DrawPart(canvas, {StyleClass::Header, 2, 1}, rect)
               ? rect
               : TqvStandardLookAndFeelPainter::DrawRaisedFace(canvas, rect);
}

// --- Push buttons

int TqvWinXPLookAndFeelPainter::ButtonBorderWidth(TqvButtonState state) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Button);
    return engine ? InsetsOf(*engine, PushButtonPart(state)).Left
                  : TqvStandardLookAndFeelPainter::ButtonBorderWidth(state);
}

int TqvWinXPLookAndFeelPainter::ButtonTextIndent() const {
    return VisualStyle() ? 2 : TqvStandardLookAndFeelPainter::ButtonTextIndent();
}
int TqvWinXPLookAndFeelPainter::ButtonPressedShift() const {
    return VisualStyle() ? 0 : TqvStandardLookAndFeelPainter::ButtonPressedShift();
}

TColor TqvWinXPLookAndFeelPainter::ButtonFaceColor(TqvButtonState state) const {
    return ColorOr(PushButtonPart(state), StyleColor::Face, TqvStandardLookAndFeelPainter::ButtonFaceColor(state));
}

TColor TqvWinXPLookAndFeelPainter::ButtonGlyphColor(TqvButtonState state, TColor color) const {
    return ColorOr(PushButtonPart(state), StyleColor::Text,
                   TqvStandardLookAndFeelPainter::ButtonGlyphColor(state, color));
}

TRect TqvWinXPLookAndFeelPainter::ButtonFocusBounds(TCanvas& canvas, const TRect& rect) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Button);
    return engine ? engine->ContentRect(PushButtonPart(TqvButtonState::Normal), rect)
                  : TqvStandardLookAndFeelPainter::ButtonFocusBounds(canvas, rect);
}

void TqvWinXPLookAndFeelPainter::DrawPushButton(TCanvas& canvas, const PushButton& button) const {
    const StylePart part = PushButtonPart(button.State, button.InToolBar);
    VisualStyleEngine* const engine = VisualStyleFor(part.Class);
    if (!engine)
        return TqvStandardLookAndFeelPainter::DrawPushButton(canvas, button);
    engine->Draw(canvas, part, button.Rect);
    if (button.Caption.isEmpty())
        return;
    canvas.Font.Color = button.TextColor == clDefault ? ButtonGlyphColor(button.State, clDefault) : button.TextColor;
    engine->DrawText(canvas, part, button.Caption, button.Rect,
                     int(TextFormat::Center | TextFormat::VCenter | TextFormat::SingleLine));
}

// Buttons with round corners stand closer together.
TRect TqvWinXPLookAndFeelPainter::AdjustButtonInGroupBounds(const TRect& rect, int, int) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Button);
    return engine && engine->IsPartlyTransparent(PushButtonPart(TqvButtonState::Normal)) ? rect.Inflated(1, 1) : rect;
}

TRect TqvWinXPLookAndFeelPainter::ButtonGroupBorderWidths(int count, int index) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Button);
    if (!engine)
        return TqvStandardLookAndFeelPainter::ButtonGroupBorderWidths(count, index);
    const StylePart part = PushButtonPart(TqvButtonState::Normal);
    const TRect widths = InsetsOf(*engine, part);
    const int less = engine->IsPartlyTransparent(part) ? 1 : 0;
    return {widths.Left - less, widths.Top - less, widths.Right - less, widths.Bottom - less};
}

// --- Arrows, navigators, close buttons

void TqvWinXPLookAndFeelPainter::DrawArrowButton(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                 ArrowDirection direction, bool framed) const {
    if (!DrawPart(canvas, ScrollArrowPart(direction, state), rect))
        TqvStandardLookAndFeelPainter::DrawArrowButton(canvas, rect, state, direction, framed);
}

void TqvWinXPLookAndFeelPainter::DrawArrowButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (!DrawPart(canvas, PushButtonPart(state), rect))
        TqvStandardLookAndFeelPainter::DrawArrowButtonFrame(canvas, rect, state);
}

void TqvWinXPLookAndFeelPainter::DrawNavigatorButton(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (!DrawPart(canvas, {StyleClass::ToolBar, 1, StateIn(NavigatorStates, state)}, rect))
        TqvStandardLookAndFeelPainter::DrawNavigatorButton(canvas, rect, state);
}

TSize TqvWinXPLookAndFeelPainter::SmallCloseButtonExtent() const {
    return SizeOr(VisualStyleFor(StyleClass::Window), SmallClosePart(TqvButtonState::Normal),
                  TqvStandardLookAndFeelPainter::SmallCloseButtonExtent());
}

TSize TqvWinXPLookAndFeelPainter::FilterCloseButtonExtent() const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Window);
    const auto size = engine ? engine->PartSize(SmallClosePart(TqvButtonState::Normal)) : std::nullopt;
    return size ? TSize{size->Width + 4, size->Height + 4} : TqvStandardLookAndFeelPainter::FilterCloseButtonExtent();
}

void TqvWinXPLookAndFeelPainter::DrawFilterCloseGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (!DrawPart(canvas, SmallClosePart(state), rect))
        TqvStandardLookAndFeelPainter::DrawFilterCloseGlyph(canvas, rect, state);
}

TSize TqvWinXPLookAndFeelPainter::FilterActivateButtonExtent() const {
    return SizeOr(VisualStyleFor(StyleClass::Button), CheckBoxPart(TqvButtonState::Normal, true),
                  TqvStandardLookAndFeelPainter::FilterActivateButtonExtent());
}

void TqvWinXPLookAndFeelPainter::DrawFilterDropDownGlyph(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                         bool active) const {
    if (!DrawPart(canvas, DropDownPart(state), rect))
        TqvStandardLookAndFeelPainter::DrawFilterDropDownGlyph(canvas, rect, state, active);
}

// --- Check boxes, radio buttons. A whole box is one part, so there is no frame around it.

int TqvWinXPLookAndFeelPainter::CheckBoxBorderWidth() const {
    return VisualStyleFor(StyleClass::Button) ? 0 : TqvStandardLookAndFeelPainter::CheckBoxBorderWidth();
}

TSize TqvWinXPLookAndFeelPainter::CheckBoxExtent() const {
    return SizeOr(VisualStyleFor(StyleClass::Button), CheckBoxPart(TqvButtonState::Normal, true),
                  TqvStandardLookAndFeelPainter::CheckBoxExtent());
}

void TqvWinXPLookAndFeelPainter::DrawCheckBoxFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (!VisualStyleFor(StyleClass::Button))
        TqvStandardLookAndFeelPainter::DrawCheckBoxFrame(canvas, rect, state);
}

void TqvWinXPLookAndFeelPainter::DrawCheckMark(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool checked,
                                               TColor color) const {
    if (!DrawPart(canvas, CheckBoxPart(state, checked), rect))
        TqvStandardLookAndFeelPainter::DrawCheckMark(canvas, rect, state, checked, color);
}

TSize TqvWinXPLookAndFeelPainter::RadioButtonExtent() const {
    return SizeOr(VisualStyleFor(StyleClass::Button), RadioButtonPart(TqvButtonState::Normal, false),
                  TqvStandardLookAndFeelPainter::RadioButtonExtent());
}

void TqvWinXPLookAndFeelPainter::DrawRadioButton(TCanvas& canvas, int x, int y, const RadioButton& button) const {
    const TSize size = RadioButtonExtent();
    const TRect rect = RectFromBounds(x, y, size.Width, size.Height);
    if (!VisualStyleFor(StyleClass::Button))
        return TqvStandardLookAndFeelPainter::DrawRadioButton(canvas, x, y, button);
    if (button.Background != clDefault)
        canvas.FillRect(rect, button.Background);
    DrawPart(canvas, RadioButtonPart(button.State, button.Checked), rect);
}

// --- Expanders

int TqvWinXPLookAndFeelPainter::ExpanderExtent() const {
    const int otherwise = TqvStandardLookAndFeelPainter::ExpanderExtent();
    return SizeOr(VisualStyleFor(StyleClass::TreeView), TreeExpanderPart(true), {otherwise, otherwise}).Width;
}

void TqvWinXPLookAndFeelPainter::DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor color) const {
    if (!DrawPart(canvas, TreeExpanderPart(expanded), rect))
        return TqvStandardLookAndFeelPainter::DrawExpander(canvas, rect, expanded, color);
    canvas.ExcludeClip(rect);
}

int TqvWinXPLookAndFeelPainter::SmallExpanderExtent() const {
    return VisualStyleFor(StyleClass::TreeView) ? ExpanderExtent()
                                                : TqvStandardLookAndFeelPainter::SmallExpanderExtent();
}

void TqvWinXPLookAndFeelPainter::DrawSmallExpander(TCanvas& canvas, const TRect& rect, bool expanded,
                                                   TColor border_color, TColor color) const {
    if (VisualStyleFor(StyleClass::TreeView))
        DrawExpander(canvas, rect, expanded, clDefault);
    else
        TqvStandardLookAndFeelPainter::DrawSmallExpander(canvas, rect, expanded, border_color, color);
}

int TqvWinXPLookAndFeelPainter::GroupExpanderExtent() const {
    const int otherwise = TqvStandardLookAndFeelPainter::GroupExpanderExtent();
    return SizeOr(VisualStyleFor(StyleClass::ExplorerBar), GroupExpanderPart(false, TqvButtonState::Normal),
                  {otherwise, otherwise})
        .Width;
}

void TqvWinXPLookAndFeelPainter::DrawGroupExpander(TCanvas& canvas, const TRect& rect, bool expanded,
                                                   TqvButtonState state) const {
    if (!DrawPart(canvas, GroupExpanderPart(expanded, state), rect))
        TqvStandardLookAndFeelPainter::DrawGroupExpander(canvas, rect, expanded, state);
}

bool TqvWinXPLookAndFeelPainter::IsPointOverGroupExpander(const TRect& rect, TPoint point) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::ExplorerBar);
    return engine ? engine->Region(GroupExpanderPart(false, TqvButtonState::Hot), rect).contains(point.ToQt())
                  : TqvStandardLookAndFeelPainter::IsPointOverGroupExpander(rect, point);
}

}  // namespace kwv

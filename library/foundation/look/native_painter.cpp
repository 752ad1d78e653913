#include "library/foundation/look/native_painter.h"

#include "library/foundation/look/native_parts.h"
#include "platform/drawing/text.h"

namespace kwv {

const TqvPainter& NativePainter() {
    static const TqvNativePainter painter;
    return painter;
}

TColor TqvNativePainter::Color(PainterColor which) const {
    const TColor color = TqvStandardPainter::Color(which);
    return which == PainterColor::Border ? ColorOr(DropDownPart(TqvButtonState::Normal), StyleColor::Border, color)
                                         : color;
}

int TqvNativePainter::ControlBorderWidth() const {
    return VisualStyleFor(StyleClass::ListView) ? 1 : TqvStandardPainter::ControlBorderWidth();
}

void TqvNativePainter::DrawControlBorder(TCanvas& canvas, const TRect& rect) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::ListView);
    if (!engine)
        return TqvStandardPainter::DrawControlBorder(canvas, rect);
    const SavedState restore(canvas);
    canvas.ExcludeClip(rect.Inflated(-1, -1));
    engine->Draw(canvas, {StyleClass::ListView, 5, 0}, rect);
}

void TqvNativePainter::DrawSeparatorLine(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation) const {
    if (!DrawPart(canvas, SeparatorPart(orientation), rect))
        TqvStandardPainter::DrawSeparatorLine(canvas, rect, orientation);
}

TRect TqvNativePainter::DrawRaisedFace(TCanvas& canvas, const TRect& rect) const {
    return DrawPart(canvas, {StyleClass::Header, 2, 1}, rect) ? rect : TqvStandardPainter::DrawRaisedFace(canvas, rect);
}

// --- Push buttons

int TqvNativePainter::ButtonBorderWidth(TqvButtonState state) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Button);
    return engine ? InsetsOf(*engine, PushButtonPart(state)).Left : TqvStandardPainter::ButtonBorderWidth(state);
}

int TqvNativePainter::ButtonTextIndent() const { return VisualStyle() ? 2 : TqvStandardPainter::ButtonTextIndent(); }
int TqvNativePainter::ButtonPressedShift() const {
    return VisualStyle() ? 0 : TqvStandardPainter::ButtonPressedShift();
}

TColor TqvNativePainter::ButtonFaceColor(TqvButtonState state) const {
    return ColorOr(PushButtonPart(state), StyleColor::Face, TqvStandardPainter::ButtonFaceColor(state));
}

TColor TqvNativePainter::ButtonGlyphColor(TqvButtonState state, TColor color) const {
    return ColorOr(PushButtonPart(state), StyleColor::Text, TqvStandardPainter::ButtonGlyphColor(state, color));
}

TRect TqvNativePainter::ButtonFocusBounds(TCanvas& canvas, const TRect& rect) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Button);
    return engine ? engine->ContentRect(PushButtonPart(TqvButtonState::Normal), rect)
                  : TqvStandardPainter::ButtonFocusBounds(canvas, rect);
}

void TqvNativePainter::DrawPushButton(TCanvas& canvas, const PushButton& button) const {
    const StylePart part = PushButtonPart(button.State, button.InToolBar);
    VisualStyleEngine* const engine = VisualStyleFor(part.Class);
    if (!engine)
        return TqvStandardPainter::DrawPushButton(canvas, button);
    engine->Draw(canvas, part, button.Rect);
    if (button.Caption.isEmpty())
        return;
    canvas.Font.Color = button.TextColor == clDefault ? ButtonGlyphColor(button.State, clDefault) : button.TextColor;
    engine->DrawText(canvas, part, button.Caption, button.Rect,
                     int(TextFormat::Center | TextFormat::VCenter | TextFormat::SingleLine));
}

// Buttons with round corners stand closer together.
TRect TqvNativePainter::AdjustButtonInGroupBounds(const TRect& rect) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Button);
    return engine && engine->IsPartlyTransparent(PushButtonPart(TqvButtonState::Normal)) ? rect.Inflated(1, 1) : rect;
}

TRect TqvNativePainter::ButtonGroupBorderWidths(int count, int index) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Button);
    if (!engine)
        return TqvStandardPainter::ButtonGroupBorderWidths(count, index);
    const StylePart part = PushButtonPart(TqvButtonState::Normal);
    const TRect widths = InsetsOf(*engine, part);
    const int less = engine->IsPartlyTransparent(part) ? 1 : 0;
    return {widths.Left - less, widths.Top - less, widths.Right - less, widths.Bottom - less};
}

// --- Arrows, navigators, close buttons

void TqvNativePainter::DrawArrowButton(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                       ArrowDirection direction, bool framed) const {
    if (!DrawPart(canvas, ScrollArrowPart(direction, state), rect))
        TqvStandardPainter::DrawArrowButton(canvas, rect, state, direction, framed);
}

void TqvNativePainter::DrawArrowButtonFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (!DrawPart(canvas, PushButtonPart(state), rect))
        TqvStandardPainter::DrawArrowButtonFrame(canvas, rect, state);
}

void TqvNativePainter::DrawNavigatorButton(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (!DrawPart(canvas, {StyleClass::ToolBar, 1, StateIn(NavigatorStates, state)}, rect))
        TqvStandardPainter::DrawNavigatorButton(canvas, rect, state);
}

TSize TqvNativePainter::SmallCloseButtonExtent() const {
    return SizeOr(VisualStyleFor(StyleClass::Window), SmallClosePart(TqvButtonState::Normal),
                  TqvStandardPainter::SmallCloseButtonExtent());
}

TSize TqvNativePainter::FilterCloseButtonExtent() const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::Window);
    const auto size = engine ? engine->PartSize(SmallClosePart(TqvButtonState::Normal)) : std::nullopt;
    return size ? TSize{size->Width + 4, size->Height + 4} : TqvStandardPainter::FilterCloseButtonExtent();
}

void TqvNativePainter::DrawFilterCloseButton(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (!DrawPart(canvas, SmallClosePart(state), rect))
        TqvStandardPainter::DrawFilterCloseButton(canvas, rect, state);
}

TSize TqvNativePainter::FilterActivateButtonExtent() const {
    return SizeOr(VisualStyleFor(StyleClass::Button), CheckBoxPart(TqvButtonState::Normal, true),
                  TqvStandardPainter::FilterActivateButtonExtent());
}

void TqvNativePainter::DrawFilterDropDownButton(TCanvas& canvas, const TRect& rect, TqvButtonState state,
                                                bool active) const {
    if (!DrawPart(canvas, DropDownPart(state), rect))
        TqvStandardPainter::DrawFilterDropDownButton(canvas, rect, state, active);
}

// --- Check boxes, radio buttons. A whole box is one part, so there is no frame around it.

int TqvNativePainter::CheckBoxBorderWidth() const {
    return VisualStyleFor(StyleClass::Button) ? 0 : TqvStandardPainter::CheckBoxBorderWidth();
}

TSize TqvNativePainter::CheckBoxExtent() const {
    return SizeOr(VisualStyleFor(StyleClass::Button), CheckBoxPart(TqvButtonState::Normal, true),
                  TqvStandardPainter::CheckBoxExtent());
}

void TqvNativePainter::DrawCheckBoxFrame(TCanvas& canvas, const TRect& rect, TqvButtonState state) const {
    if (!VisualStyleFor(StyleClass::Button))
        TqvStandardPainter::DrawCheckBoxFrame(canvas, rect, state);
}

void TqvNativePainter::DrawCheckMark(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool checked,
                                     TColor color) const {
    if (!DrawPart(canvas, CheckBoxPart(state, checked), rect))
        TqvStandardPainter::DrawCheckMark(canvas, rect, state, checked, color);
}

TSize TqvNativePainter::RadioButtonExtent() const {
    return SizeOr(VisualStyleFor(StyleClass::Button), RadioButtonPart(TqvButtonState::Normal, false),
                  TqvStandardPainter::RadioButtonExtent());
}

void TqvNativePainter::DrawRadioButton(TCanvas& canvas, int x, int y, const RadioButton& button) const {
    const TSize size = RadioButtonExtent();
    const TRect rect{x, y, x + size.Width, y + size.Height};
    if (!VisualStyleFor(StyleClass::Button))
        return TqvStandardPainter::DrawRadioButton(canvas, x, y, button);
    if (button.Background != clDefault)
        canvas.FillRect(rect, button.Background);
    DrawPart(canvas, RadioButtonPart(button.State, button.Checked), rect);
}

// --- Expanders

int TqvNativePainter::ExpanderExtent() const {
    const int otherwise = TqvStandardPainter::ExpanderExtent();
    return SizeOr(VisualStyleFor(StyleClass::TreeView), TreeExpanderPart(true), {otherwise, otherwise}).Width;
}

void TqvNativePainter::DrawExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor color) const {
    if (!DrawPart(canvas, TreeExpanderPart(expanded), rect))
        return TqvStandardPainter::DrawExpander(canvas, rect, expanded, color);
    canvas.ExcludeClip(rect);
}

int TqvNativePainter::SmallExpanderExtent() const {
    return VisualStyleFor(StyleClass::TreeView) ? ExpanderExtent() : TqvStandardPainter::SmallExpanderExtent();
}

void TqvNativePainter::DrawSmallExpander(TCanvas& canvas, const TRect& rect, bool expanded, TColor border_color,
                                         TColor color) const {
    if (VisualStyleFor(StyleClass::TreeView))
        DrawExpander(canvas, rect, expanded, clDefault);
    else
        TqvStandardPainter::DrawSmallExpander(canvas, rect, expanded, border_color, color);
}

int TqvNativePainter::GroupExpanderExtent() const {
    const int otherwise = TqvStandardPainter::GroupExpanderExtent();
    return SizeOr(VisualStyleFor(StyleClass::ExplorerBar), GroupExpanderPart(false, TqvButtonState::Normal),
                  {otherwise, otherwise})
        .Width;
}

void TqvNativePainter::DrawGroupExpander(TCanvas& canvas, const TRect& rect, bool expanded,
                                         TqvButtonState state) const {
    if (!DrawPart(canvas, GroupExpanderPart(expanded, state), rect))
        TqvStandardPainter::DrawGroupExpander(canvas, rect, expanded, state);
}

bool TqvNativePainter::IsPointOverGroupExpander(const TRect& rect, TPoint point) const {
    VisualStyleEngine* const engine = VisualStyleFor(StyleClass::ExplorerBar);
    return engine ? engine->Region(GroupExpanderPart(false, TqvButtonState::Hot), rect).contains(point.ToQt())
                  : TqvStandardPainter::IsPointOverGroupExpander(rect, point);
}

}  // namespace kwv

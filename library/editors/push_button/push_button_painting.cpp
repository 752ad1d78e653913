// How a push button is painted: face, glyph and caption, the arrow of a split button, the focus rectangle.
#include "library/editors/push_button/push_button.h"
#include "library/foundation/drawing/parent_background.h"
#include "library/foundation/look/painters.h"
#include "platform/drawing/text.h"

namespace kwv {

namespace {

// The borders of the two parts of a split button lie on each other.
constexpr int SplitOverlap = 2;
// A caption that stands alone has this much room to its left and right, together.
constexpr int LoneCaptionMargins = 3;

}  // namespace

const TqvCustomLookAndFeelPainter& TqvCustomButton::Painter() const {
    return look_and_feel_.PainterFor({StyleClass::Button});
}

bool TqvCustomButton::IsToolButton() const { return !CanBeFocused() && (options_.Flat() || options_.Transparent()); }

TqvButtonState TqvCustomButton::StateOf(ButtonState item) const {
    if (item.Disabled)
        return TqvButtonState::Disabled;
    const bool holds_menu = menu_state_ == Menu::Showing && kind_ == TqvButtonKind::DropDown;
    if ((item.Pressed && pressed_ != Part::Arrow) || holds_menu || Down())
        return TqvButtonState::Pressed;
    if (is_mouse_inside_ && Painter().ButtonsHotTrack())
        return TqvButtonState::Hot;
    const bool is_default = item.Focused || item.Default || (Default() && Is(ComponentState::Designing));
    return is_default && CanBeFocused() ? TqvButtonState::Default : TqvButtonState::Normal;
}

void TqvCustomButton::DrawItem(TCanvas& canvas, ButtonState item) {
    const TqvButtonState state = StateOf(item);
    TColor color = colors_.FaceColorOf(state);
    TFont font = Font();
    const TColor text_color = colors_.TextColorOf(state);
    font.Color = text_color == clDefault ? Painter().ButtonGlyphColor(state, font.Color) : text_color;
    OnGetDrawParams(*this, state, color, font);

    const TqvCustomLookAndFeelPainter& painter = Painter();
    if (IsToolButton() || &painter == &NativePainter() || look_and_feel_.AddedPainter())
        DrawParentBackground(*this, canvas, ClientRect());
    TRect main = ClientRect();
    const TRect arrow = kind_ == TqvButtonKind::DropDownButton ? DropDownArea() : TRect();
    if (!arrow.IsEmpty())
        main.Right = arrow.Left + SplitOverlap;
    DrawFace(canvas, main, state, color);
    canvas.Font = font;
    DrawContent(canvas, main, state);

    if (!arrow.IsEmpty()) {
        TqvButtonState arrow_state = state;
        if (menu_state_ == Menu::Showing)
            arrow_state = TqvButtonState::Pressed;
        else if (state == TqvButtonState::Pressed)
            arrow_state = item.Default ? TqvButtonState::Hot : TqvButtonState::Normal;
        DrawFace(canvas, arrow, arrow_state, color);
        painter.DrawScrollBarArrow(canvas, arrow, arrow_state, ArrowDirection::Down);
    }
    if (item.Focused && CanFocus() && menu_state_ != Menu::Showing)
        canvas.DrawFocusRect(painter.ButtonFocusBounds(canvas, main));
}

void TqvCustomButton::DrawFace(TCanvas& canvas, TRect rect, TqvButtonState state, TColor color) {
    const TqvCustomLookAndFeelPainter& painter = Painter();
    if (!IsToolButton())
        return painter.DrawPushButton(canvas, {.Rect = rect, .State = state, .Color = color});

    const bool is_enabled = state != TqvButtonState::Disabled;
    const bool is_raised = is_enabled && (is_mouse_inside_ || state != TqvButtonState::Normal);
    const bool has_own_border = &painter != &NativePainter() && &painter != &Office11Painter();
    if (has_own_border && (!options_.Flat() || is_raised || Is(ComponentState::Designing))) {
        painter.DrawButtonFrame(canvas, rect, state);
        const int width = painter.ButtonBorderWidth(state);
        rect = rect.Inflated(-width, -width);
    }
    if (options_.Transparent() && !(is_mouse_inside_ ? painter.ButtonsHotTrack() : is_raised))
        return;
    const SavedState saved(canvas);
    canvas.IntersectClip(rect);
    painter.DrawPushButton(
        canvas, {.Rect = rect, .State = state, .Framed = false, .Color = color, .InToolBar = options_.Flat()});
}

void TqvCustomButton::DrawContent(TCanvas& canvas, const TRect& rect, TqvButtonState state) {
    const TqvCustomLookAndFeelPainter& painter = Painter();
    const auto inside = [&](TqvButtonState border) {
        const int width = painter.ButtonBorderWidth(border);
        return rect.Inflated(-width, -width);
    };
    // The content keeps its place when the border gets thicker.
    const int shift = state == TqvButtonState::Pressed ? painter.ButtonPressedShift() : 0;
    const TRect room = inside(TqvButtonState::Normal).MovedBy(shift, shift);

    const TSize glyph = paint_style_ == TqvButtonPaintStyle::Caption ? TSize() : glyph_.Size();
    const QString caption = paint_style_ == TqvButtonPaintStyle::Glyph ? QString() : Caption();
    TextFormats format = TextFormat::Center | TextFormat::VCenter;
    format.setFlag(TextFormat::WordBreak, WordWrap());
    format.setFlag(TextFormat::RtlReading, UseRightToLeftReading());
    TSize text;
    if (!caption.isEmpty()) {
        const int beside = glyph.Width > 0 && arrangement_.IsSideBySide() ? glyph.Width + std::max(0, Spacing()) : 0;
        text = TextSize(canvas.Font, caption, format, room.Width() - beside);
        text.Width += glyph.Width > 0 ? 0 : LoneCaptionMargins;
    }
    const ButtonContentLayout layout = LayOutButtonContent(room, glyph, text, arrangement_);

    const SavedState saved(canvas);
    canvas.IntersectClip(inside(state));
    if (!layout.Glyph.IsEmpty())
        glyph_.Draw(canvas, layout.Glyph, state);
    canvas.TextBackground = clNone;
    const TColor text_color = canvas.Font.Color;
    if (state == TqvButtonState::Disabled && !look_and_feel_.AddedPainter()) {
        canvas.Font.Color = clBtnHighlight;
        DrawText(canvas, caption, layout.Text.MovedBy(1, 1), format);
    }
    canvas.Font.Color = text_color;
    DrawText(canvas, caption, layout.Text, format);
}

}  // namespace kwv

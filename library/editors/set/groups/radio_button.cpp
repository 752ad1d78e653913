#include "library/editors/set/groups/radio_button.h"

#include "library/base/geometry.h"
#include "library/editors/set/groups/button_group_view.h"
#include "library/foundation/drawing/parent_background.h"
#include "platform/controls/published.h"

namespace kwv {

namespace {

// The margins of a caption, in the room beside the mark.
// clang-format off
constexpr TRect CaptionMargins[2 /*native*/][2 /*wraps*/][2 /*at the right*/] = {
    {{{2, -1, 1, 0}, {5, -1, 0, 0}},
     {{2, -1, 6, 0}, {5, -1, 2, 0}}},
    {{{0, -1, 1, 0}, {3, -1, 0, 0}},
     {{0, -1, 3, 0}, {3, -1, 0, 0}}},
};
constexpr TRect InplaceCaptionMargins[2 /*native*/] = {{5, 0, 1, 0}, {3, 0, 0, 0}};
// clang-format on

}  // namespace

const ClassInfo& TqvRadioButton::Info() {
    using Own = TqvRadioButton;
    static const ClassInfo info =
        Describe<Own>("TqvRadioButton", TRadioButton::Info())
            .Object("LookAndFeel", &Own::LookAndFeel)
            .Property("ParentBackground", &Own::ParentBackground, &Own::SetParentBackground, true)
            .Property("Transparent", &Own::Transparent, &Own::SetTransparent, false);
    return info;
}

TqvRadioButton::TqvRadioButton(TComponent* owner) : TRadioButton(owner) {
    Style.ParentBackground = true;
    look_and_feel_.OnChanged = [this](TqvLookAndFeel&, TqvLookAndFeelValues) { Invalidate(); };
}

void TqvRadioButton::SetTransparent(bool value) {
    if (std::exchange(transparent_, value) != value)
        Invalidate();
}

// --- Its state

TqvButtonState TqvRadioButton::PainterState() const {
    if (!IsEnabledInEffect(*this))
        return TqvButtonState::Disabled;
    if (Is(ComponentState::Designing))
        return TqvButtonState::Normal;
    if (State().Pressed)
        return TqvButtonState::Pressed;
    return is_hot_ || MouseCapture() ? TqvButtonState::Hot : TqvButtonState::Normal;
}

void TqvRadioButton::SetHot(bool value) {
    if (std::exchange(is_hot_, value) != value)
        InvalidateRect(ButtonBounds().Inflated(1, 1));
}

void TqvRadioButton::Dispatch(TMessage& message) {
    TRadioButton::Dispatch(message);
    switch (message.Msg) {
        case WM_MOUSEMOVE:
        case WM_LBUTTONUP:
            return SetHot(ClientRect().Contains(message.At) && (MouseCapture() || !(message.Shift & AnyButton)));
        case CM_MOUSELEAVE:
        case CM_ENABLEDCHANGED: return SetHot(false);
        case WM_WINDOWPOSCHANGED:
        case CM_SYSCOLORCHANGE: return Invalidate();
        default: return;
    }
}

// --- Its layout

bool TqvRadioButton::IsNativeStyle() const { return TqvButtonGroupViewData::IsButtonNativeStyle(look_and_feel_); }

TRect TqvRadioButton::ButtonBounds() const {
    const TSize size = Painter().RadioButtonExtent();
    const int indent = IsNativeStyle() || IsInplace() ? 0 : 1;
    const int left = Alignment() == Alignment::Right ? indent : Width() - size.Width;
    return RectFromBounds(left, (Height() - size.Height) / 2, size.Width, size.Height);
}

TRect TqvRadioButton::GetTextRect() const {
    const bool is_native = IsNativeStyle(), is_at_right = Alignment() == Alignment::Right;
    TRect room = ClientRect();
    if (is_at_right)
        room.Left = ButtonBounds().Right;
    else
        room.Right = ButtonBounds().Left;
    return RectInsideMargins(
        room, IsInplace() ? InplaceCaptionMargins[is_native] : CaptionMargins[is_native][WordWrap()][is_at_right]);
}

// --- Painting

bool TqvRadioButton::IsBackgroundTransparent() const { return transparent_ || (ParentBackground() && IsNativeStyle()); }

void TqvRadioButton::DrawBackdrop(TCanvas& canvas) {
    if (IsBackgroundTransparent())
        PaintParentBackground(*this, canvas, ClientRect(), transparent_);
    else
        canvas.FillRect(ClientRect(), Color());
}

void TqvRadioButton::DrawItem(TCanvas& canvas, ButtonState state) {
    DrawBackdrop(canvas);
    const TRect mark = ButtonBounds();
    Painter().DrawRadioButton(canvas, mark.Left, mark.Top,
                              {.State = PainterState(),
                               .Checked = Checked(),
                               .Focused = state.Focused,
                               .Designing = Is(ComponentState::Designing)});
    if (!Caption().isEmpty())
        DrawCaptionAndFocus(canvas);
}

void TqvRadioButton::DrawCaptionAndFocus(TCanvas& canvas) const {
    const SavedState saved(canvas);
    const TRect room = GetTextRect();
    const CanvasTextFlags flags = ButtonCaptionFlags(WordWrap());
    canvas.Font = Font();
    canvas.Font.Color = GetCaptionColor();
    DrawText(canvas, Caption(), room, flags, IsEnabledInEffect(*this) || !EtchesDisabledCaption());
    if (!Focused())
        return;
    const TRect frame = InflateRectEdges(TextExtentInRect(canvas, Caption(), room, flags), 1, 1, 1, 2);
    canvas.DrawFocusRect(frame.Intersected(ClientRect().Inflated(0, IsInplace() ? -1 : 0)));
}

}  // namespace kwv

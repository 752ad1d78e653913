#include "platform/controls/button.h"

#include "platform/controls/notices.h"
#include "platform/controls/press_focus.h"
#include "platform/controls/published.h"
#include "platform/drawing/text.h"
#include "platform/windows/held_keys.h"

namespace kwv {

// --- from the press to the click

TButtonControl::TButtonControl(TComponent* owner) : TCustomControl(owner) {
    Style.ClickEvents = false;  // the click is a notice of its own
    SetTabStop(true);
}

void TButtonControl::SetWordWrap(bool value) {
    if (std::exchange(word_wrap_, value) != value)
        Invalidate();
}

void TButtonControl::Dispatch(TMessage& message) {
    switch (message.Msg) {
        case CN_COMMAND:
            if (message.WParam == BN_CLICKED)
                Clicked();
            return;
        case CM_DIALOGCHAR:
            if (!IsAccelerator(QChar(char16_t(message.WParam)), Caption()) || !CanFocus())
                break;
            message.Result = 1;
            StoreTypingAround();
            return IsReleased() ? void() : AcceleratorPressed();
        default: break;
    }
    TCustomControl::Dispatch(message);
}

// A key presses it without moving the focus. The handler reads what was typed, and what is refused keeps it from being
// pressed.
void TButtonControl::StoreTypingAround() {
    if (TCustomForm* const form = GetParentForm(this); form && !GivesUpTyping())
        form->StoreFocusedTyping();
}

bool TButtonControl::NeedsKey(int key, ShiftState shift) {
    const bool gives_up = key == VK_ESCAPE && held_by_ != HeldBy::Nobody;
    return key == VK_SPACE || gives_up || TCustomControl::NeedsKey(key, shift);
}

void TButtonControl::DefaultHandler(TMessage& message) {
    switch (message.Msg) {
        case WM_LBUTTONDOWN:
        case WM_LBUTTONDBLCLK:
        case WM_MOUSEMOVE:
        case WM_LBUTTONUP: return HandleMouse(message);
        case WM_KEYDOWN:
        case WM_KEYUP: return HandleKey(message);
        case WM_SETFOCUS: return Invalidate();
        case WM_KILLFOCUS: Invalidate(); return Hold(HeldBy::Nobody);
        case WM_CANCELMODE: return Hold(HeldBy::Nobody);
        default: return TCustomControl::DefaultHandler(message);
    }
}

void TButtonControl::HandleMouse(const TMessage& message) {
    const bool is_inside = ClientRect().Contains(message.At);
    switch (message.Msg) {
        case WM_MOUSEMOVE:
            if (held_by_ == HeldBy::Mouse)
                LookPressed(is_inside);
            return;
        case WM_LBUTTONUP: {
            const bool is_click = held_by_ == HeldBy::Mouse && is_inside;
            Hold(HeldBy::Nobody);
            if (is_click)
                NotifyParent(*this, BN_CLICKED);
            return;
        }
        default:
            TakeFocusForPress();
            Hold(HeldBy::Mouse);
            if (message.Msg == WM_LBUTTONDBLCLK)
                NotifyParent(*this, BN_DOUBLECLICKED);
            return;
    }
}

void TButtonControl::TakeFocusForPress() {
    try {
        FocusToAct(*this);
    } catch (const std::exception&) {
        if (IsReleased() || !GivesUpTyping())
            throw;
    }
}

// Escape gives up a press that is still held.
void TButtonControl::HandleKey(TMessage& message) {
    if (message.WParam == VK_ESCAPE && message.Msg == WM_KEYDOWN && held_by_ != HeldBy::Nobody) {
        message.Result = 1;
        Perform(WM_CANCELMODE);
        return;
    }
    if (message.WParam != VK_SPACE)
        return;
    message.Result = 1;
    if (message.Msg == WM_KEYDOWN)
        return held_by_ == HeldBy::Nobody && !IsRepetition(message) ? Hold(HeldBy::Key) : void();
    const bool is_click = held_by_ == HeldBy::Key;
    Hold(HeldBy::Nobody);
    if (is_click)
        NotifyParent(*this, BN_CLICKED);
}

void TButtonControl::Hold(HeldBy by) {
    held_by_ = by;
    LookPressed(by != HeldBy::Nobody);
}

void TButtonControl::LookPressed(bool value) {
    if (std::exchange(looks_pressed_, value) != value)
        Invalidate();
}

TRect TButtonControl::DrawCaption(TCanvas& canvas, const TRect& room, Alignment alignment, ButtonState state) {
    const TextFormats format = (word_wrap_ ? TextFormat::WordBreak : TextFormat::SingleLine) |
                               (alignment == Alignment::Center ? TextFormat::Center : TextFormat::Left);
    const TSize size = TextSize(canvas.Font, Caption(), format, room.Width());
    const int left = room.Left + AlignedStart(alignment, room.Width(), size.Width);
    const int top = room.Top + AlignedStart(Alignment::Center, room.Height(), size.Height);
    const TRect place = RectFromBounds(left, top, size.Width, size.Height);
    const SavedState saved(canvas);
    canvas.IntersectClip(room);
    if (state.Disabled)
        DrawDisabledText(canvas, Caption(), place, format);
    else
        DrawText(canvas, Caption(), place, format);
    return place;
}

// --- the push button

const ClassInfo& TButton::Info() {
    static const ClassInfo info = DescribeControl<TButton>("TButton", TWinControl::Info())
                                      .Reference("Action", &TButton::Action, &TButton::SetAction)
                                      .Field("Cancel", &TButton::Cancel, false)
                                      .Property("Default", &TButton::Default, &TButton::SetDefault, false)
                                      .Field("ModalResult", &TButton::ModalResult, mrNone)
                                      .Property("TabStop", &TButton::TabStop, &TButton::SetTabStop, true)
                                      .Property("WordWrap", &TButton::WordWrap, &TButton::SetWordWrap, false);
    return info;
}

TButton::TButton(TComponent* owner) : TButtonControl(owner) { SetBounds(0, 0, 75, 25); }

void TButton::DoClick() {
    if (TCustomForm* const form = GetParentForm(this); form && ModalResult != mrNone)
        form->Result = ModalResult;
    TButtonControl::DoClick();
}

void TButton::Dispatch(TMessage& message) {
    if (message.Msg == CM_FOCUSCHANGED)
        FollowFocus(message.Control);
    if (message.Msg != CM_DIALOGKEY || !IsItsKey(int(message.WParam), message.Shift) || !CanFocus())
        return TButtonControl::Dispatch(message);
    message.Result = 1;
    if (message.WParam == VK_RETURN)
        StoreTypingAround();
    if (!IsReleased())
        Click();
}

bool TButton::IsItsKey(int key, ShiftState shift) const {
    const bool is_plain = !(shift & (Shift::Shift | Shift::Ctrl | Shift::Alt));
    return is_plain && ((looks_default_ && key == VK_RETURN) || (Cancel && key == VK_ESCAPE));
}

bool TButton::AnswersKey(int key, ShiftState shift) {
    return IsItsKey(key, shift) || TButtonControl::AnswersKey(key, shift);
}

void TButton::SetDefault(bool value) {
    default_ = value;
    const TCustomForm* const form = GetParentForm(this);
    FollowFocus(form ? form->ActiveControl() : nullptr);
}

// While some button has the focus it is the default one.
void TButton::FollowFocus(const TControl* focused) {
    const bool is_default = dynamic_cast<const TButton*>(focused) ? focused == this : default_;
    if (is_default != looks_default_)
        SetButtonStyle(is_default);
}

void TButton::SetButtonStyle(bool is_default) {
    looks_default_ = is_default;
    Invalidate();
}

ButtonState TButton::State() const {
    ButtonState state = TButtonControl::State();
    state.Default = looks_default_;
    return state;
}

void TButton::DrawItem(TCanvas& canvas, ButtonState state) {
    constexpr int border = 3;
    TRect face = ClientRect();
    if (state.Default && !state.Disabled) {
        canvas.Brush.Color = clWindowFrame;
        canvas.FrameRect(face);
        face = face.Inflated(-1, -1);
    }
    canvas.DrawFrameControl(face, FrameControl::PushButton, {.Pressed = state.Pressed});
    const TRect inside = face.Inflated(-border, -border);
    const int sunk = state.Pressed ? 1 : 0;
    DrawCaption(canvas, inside.MovedBy(sunk, sunk), Alignment::Center, state);
    if (state.Focused)
        canvas.DrawFocusRect(inside);
}

}  // namespace kwv

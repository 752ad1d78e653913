// What a control does with its messages: presses become clicks, hovering and menus go on to the parent.
#include "platform/windows/control.h"

#include "platform/windows/action.h"
#include "platform/windows/menu.h"

namespace kwv {

std::int64_t TControl::Perform(int msg, std::int64_t wparam, std::int64_t lparam) {
    return Perform({.Msg = msg, .WParam = wparam, .LParam = lparam, .Shift = Desk::Get().Shift()});
}

std::int64_t TControl::Perform(TMessage& message) {
    if (!HasLeft())
        WndProc(message);
    return message.Result;
}

void TControl::WndProc(TMessage& message) {
    if (IsDoubleClick(message.Msg) && !Style.DoubleClicks)
        message.Msg = PressOf(ButtonOf(message.Msg));
    if (IsLeftPress(message.Msg) && drag_mode_ == kwv::DragMode::Automatic && !Is(ComponentState::Designing))
        PressToDrag(message);
    else
        Dispatch(message);
}

void TControl::PressToDrag(TMessage&) { BeginDrag(false); }

void TControl::Dispatch(TMessage& message) {
    if (IsButtonMessage(message.Msg))
        return HandleButton(message);

    switch (message.Msg) {
        case WM_MOUSEMOVE:
            DefaultHandler(message);
            MouseMove(message.Shift, message.At.X, message.At.Y);
            return;
        case WM_MOUSEWHEEL:
            message.Result = DoMouseWheel(message.Shift, int(message.WParam), ClientToScreen(message.At));
            if (message.Result == 0)
                DefaultHandler(message);
            return;
        case WM_CANCELMODE: ForgetPress(); return DefaultHandler(message);
        case WM_CONTEXTMENU: return HandleContextMenu(message);
        case WM_SIZE:
            DefaultHandler(message);
            Resize();
            return;
        case CM_MOUSEENTER:
        case CM_MOUSELEAVE: return HandleHover(message);
        case CM_DRAG: return HandleDrag(message);
        case CM_PARENTCOLORCHANGED:
        case CM_PARENTFONTCHANGED:
        case CM_PARENTBIDIMODECHANGED:
        case CM_PARENTCTL3DCHANGED:
        case CM_PARENTSHOWHINTCHANGED: return FollowParent(message.Msg);
        case CM_VISIBLECHANGED:
            if (parent_)
                parent_->InvalidateRect(BoundsRect());
            return visible_ ? void() : ReleaseInput(false);
        case CM_ENABLEDCHANGED: Invalidate(); return enabled_ ? void() : ReleaseInput(false);
        case CM_COLORCHANGED:
        case CM_FONTCHANGED:
        case CM_BIDIMODECHANGED:
        case CM_CTL3DCHANGED:
        case CM_TEXTCHANGED:
        case CM_SYSCOLORCHANGE: return Invalidate();
        default: return DefaultHandler(message);
    }
}

// A press of the left button takes the capture before the handler runs, which may let it go. Its release ends it first:
// a button clicks in its DefaultHandler, and what is pressed while that works is meant for others. Then it clicks, and
// only then is told as a release. The other buttons leave the capture alone.
void TControl::HandleButton(TMessage& message) {
    const TPoint at = message.At;
    const MouseButton button = ButtonOf(message.Msg);
    const bool captures = button == MouseButton::Left && Style.CaptureMouse;
    if (captures && IsRelease(message.Msg))
        SetMouseCapture(false);
    DefaultHandler(message);

    if (IsRelease(message.Msg)) {
        const bool pressed_here = button == MouseButton::Left && std::exchange(clicked_, false);
        if (pressed_here && ClientRect().Contains(at))
            Click();
        MouseUp(button, message.Shift, at.X, at.Y);
        if (button == MouseButton::Right)
            AskForMenu(at);
        return;
    }

    if (captures)
        SetMouseCapture(true);  // whoever had it hears of its loss
    ShiftState shift = message.Shift;
    if (IsDoubleClick(message.Msg)) {
        shift |= Shift::Double;
        if (button == MouseButton::Left)
            DblClick();
    } else if (button == MouseButton::Left && Style.ClickEvents) {
        clicked_ = true;
    }
    MouseDown(button, shift, at.X, at.Y);
}

void TControl::AskForMenu(TPoint at) { Perform({.Msg = WM_CONTEXTMENU, .At = at}); }

void TControl::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    OnMouseDown(*this, button, shift, x, y);
}

void TControl::MouseMove(ShiftState shift, int x, int y) { OnMouseMove(*this, shift, x, y); }

void TControl::MouseUp(MouseButton button, ShiftState shift, int x, int y) { OnMouseUp(*this, button, shift, x, y); }

void TControl::Click() { DoClick(); }
void TControl::DoClick() {
    if (OnClick)
        OnClick(*this);
    else if (action_)
        action_->Execute();
}
void TControl::DblClick() { OnDblClick(*this); }

bool TControl::DoMouseWheel(ShiftState shift, int delta, TPoint screen) {
    bool handled = false;
    OnMouseWheel(*this, shift, delta, screen, handled);
    return handled || (delta < 0 ? DoMouseWheelDown(shift, screen) : DoMouseWheelUp(shift, screen));
}

bool TControl::DoMouseWheelDown(ShiftState shift, TPoint screen) {
    bool handled = false;
    OnMouseWheelDown(*this, shift, screen, handled);
    return handled;
}

bool TControl::DoMouseWheelUp(ShiftState shift, TPoint screen) {
    bool handled = false;
    OnMouseWheelUp(*this, shift, screen, handled);
    return handled;
}

// The parents hear of it too: their own child that holds the pointer is named to them.
void TControl::HandleHover(TMessage& message) {
    if (!message.Control)
        (message.Msg == CM_MOUSEENTER ? OnMouseEnter : OnMouseLeave)(*this);
    if (!parent_)
        return;
    parent_->Perform({.Msg = message.Msg, .Control = this});
}

// From the inside out until somebody shows a menu. Asked for by a key, the point is (−1, −1) for everyone.
void TControl::HandleContextMenu(TMessage& message) {
    const bool by_key = message.At == TPoint{-1, -1};
    const TPoint screen = ClientToScreen(by_key ? TPoint{0, 0} : message.At);
    bool handled = false;
    DoContextPopup(message.At, handled);
    message.Result = 1;
    if (handled || IsReleased())
        return;
    if (ShowPopupMenu(*this, popup_menu_, screen))
        return;
    message.Result = 0;
    if (!parent_)
        return;
    TMessage to_parent = message;
    if (!by_key)
        to_parent.At = parent_->ScreenToClient(screen);
    message.Result = parent_->Perform(to_parent);
}

void TControl::DoContextPopup(TPoint at, bool& handled) { OnContextPopup(*this, at, handled); }

void TControl::ReleaseInput(bool) {
    if (MouseCapture())
        Desk::Get().CancelCapture();
}

bool TControl::MouseCapture() const { return Desk::Get().Capture() == this; }

void TControl::SetMouseCapture(bool value) {
    if (MouseCapture() != value)
        Desk::Get().SetCapture(value ? this : nullptr);
}

}  // namespace kwv

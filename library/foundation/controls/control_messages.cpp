// The messages of a control, and what its descendants make of them.
#include "library/foundation/controls/control.h"
#include "platform/windows/desk.h"

namespace kwv {

void TqvControl::WndProc(TMessage& message) {
    if (IsDoubleClick(message.Msg) && !Style.DoubleClicks && !WindowlessReceiver(message))
        message.Msg = PressOf(ButtonOf(message.Msg));
    const int msg = message.Msg;
    const TPoint at = message.At;
    TCustomControl::WndProc(message);
    // Who clicks something and then drags it away at once has pressed for a double click.
    const bool may_drag = IsPress(msg) && (!IsDoubleClick(msg) || ButtonOf(msg) == MouseButton::Left);
    if (may_drag && !IsReleased())
        AfterMouseDown(ButtonOf(msg), at);
}

// An ordinary press nevertheless: it becomes a drag only when the mouse moves.
void TqvControl::PressToDrag(TMessage& press) {
    if (Desk::Get().Dragged())
        TCustomControl::PressToDrag(press);
    else
        Dispatch(press);
}

void TqvControl::Dispatch(TMessage& message) {
    const int msg = message.Msg;

    if (msg == WM_SETCURSOR && !ControlAtPos(message.At, false, true)) {
        if (const TCursor cursor = GetCurrentCursor(message.At); cursor != crDefault) {
            Desk::Get().ShowCursor(cursor);
            message.Result = 1;
            return;
        }
    }
    // During a drag inside the control any key cancels it. Esc also keeps a drag to another control from beginning, and
    // goes on as a key.
    if (msg == CN_KEYDOWN && drag_phase_ != DragPhase::None) {
        message.Result = 1;
        return FinishDragAndDrop(false);
    }
    if (msg == CN_KEYDOWN && message.WParam == VK_ESCAPE && IsDragging())
        EndDrag(false);
    // By the wheel. What a scroll bar on it sends has that as its control.
    if (msg == WM_HSCROLL && !message.Control && IsScrollBarVisible(ScrollBarKind::Horizontal)) {
        message.Result = 1;
        const bool is_back = message.WParam == SB_LINEUP || message.WParam == SB_PAGEUP;
        if (message.WParam <= SB_PAGEDOWN)
            ScrollContent(is_back ? ScrollDirection::Left : ScrollDirection::Right, message.WParam >= SB_PAGEUP);
        return;
    }

    TCustomControl::Dispatch(message);
    switch (msg) {
        case WM_SETFOCUS:
        case WM_KILLFOCUS: return FocusChanged();
        case WM_CANCELMODE: FinishDragAndDrop(false); return CancelMouseOperations();
        case CM_BIDIMODECHANGED: return BiDiModeChanged();
        case CM_COLORCHANGED: return ColorChanged();
        case CM_CTL3DCHANGED: return Ctl3DChanged();
        case CM_CURSORCHANGED: return CursorChanged();
        case CM_ENABLEDCHANGED: return EnabledChanged();
        case CM_FONTCHANGED: return FontChanged();
        case CM_TEXTCHANGED: return TextChanged();
        case CM_VISIBLECHANGED: return VisibleChanged();
        case CM_MOUSEENTER: return MouseEnter(message.Control);
        case CM_MOUSELEAVE: return MouseLeave(message.Control);
        default: return;
    }
}

// For the control itself TControl has fired them.
void TqvControl::MouseEnter(TControl* child) {
    if (child)
        OnMouseEnter(*this);
}

void TqvControl::MouseLeave(TControl* child) {
    if (child)
        OnMouseLeave(*this);
}

}  // namespace kwv

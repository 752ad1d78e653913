// What a window does with its messages: it passes the mouse on to children without a window, notices back to who
// sent them, and changes of its looks down to its children.
#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"
#include "platform/windows/window.h"

namespace kwv {

std::int64_t TWinControl::Perform(TMessage& message) {
    if (!HasLeft())
        Desk::Get().Send(*this, message);
    return message.Result;
}

TControl* TWinControl::WindowlessReceiver(const TMessage& message) const {
    if (!IsMouseMessage(message.Msg) || message.Msg == WM_MOUSEWHEEL)
        return nullptr;
    TControl* const capture = Desk::Get().Capture();
    if (!capture)
        return ControlAtPos(message.At, false, true);
    return capture != this && capture->Parent() == this && !dynamic_cast<TWinControl*>(capture) ? capture : nullptr;
}

void TWinControl::WndProc(TMessage& message) {
    TControl* const child = WindowlessReceiver(message);
    if (!child)
        return TControl::WndProc(message);
    const TPoint at = message.At;
    message.At = at - TPoint{child->Left(), child->Top()};
    child->Perform(message);
    message.At = at;
}

void TWinControl::Dispatch(TMessage& message) {
    switch (message.Msg) {
        case WM_KEYDOWN:
        case WM_SYSKEYDOWN:
        case WM_KEYUP:
        case WM_SYSKEYUP: return HandleKey(message);
        case WM_CHAR: return HandleCharacter(message);
        case CN_KEYDOWN:
        case CN_SYSKEYDOWN: return HandleKeyBefore(message);
        case CN_CHAR:
        case CN_SYSCHAR: return HandleCharacterBefore(message);
        case CM_DIALOGKEY:
        case CM_DIALOGCHAR:
        case CM_FOCUSCHANGED: return Broadcast(message);
        case WM_GETDLGCODE: message.Result = WantedKeys(message.Shift); return;

        case CM_ENTER: return DoEnter();
        case CM_EXIT: return DoExit();

        case WM_PAINT:
        case WM_PRINTCLIENT: return HandlePaint(message);
        case WM_ERASEBKGND:
            if (message.Canvas)
                EraseBackground(*message.Canvas);
            message.Result = 1;
            return;
        case WM_NCPAINT: return message.Canvas ? PaintFrame(*message.Canvas) : Invalidate();
        case WM_PRINT:
            if (message.Canvas)
                PaintOn(*message.Canvas, true);
            return;
        case WM_SETREDRAW:
            if (!window_)
                return;
            window_->Held = message.WParam == 0;
            return window_->Held ? void() : Invalidate();
        case WM_SETCURSOR: return HandleCursor(message);

        // A notice comes from a child and goes back to it first.
        case WM_COMMAND:
        case WM_HSCROLL:
        case WM_VSCROLL:
        case WM_DRAWITEM:
        case WM_MEASUREITEM:
            if (message.Control && message.Control->Parent() == this) {
                const InScope reflected(message.Msg, CN_BASE + message.Msg);
                message.Control->Perform(message);
            } else {
                DefaultHandler(message);
            }
            return;

        case WM_SIZE:
            Realign();
            TControl::Dispatch(message);
            return;
        case CM_RECREATEWND:
            DestroyWnd();
            UpdateShowing();
            if (!window_)
                HandleNeeded();
            return;
        case CM_VISIBLECHANGED:
            UpdateShowing();
            if (!Visible())
                ReleaseInput(false);
            else if (FormFocus* const focus = FormFocus::Around(*this))
                focus->GiveBack();
            return;
        case CM_SHOWINGCHANGED:
            ForgetPicture();
            if (Parent())
                Parent()->Expose(BoundsRect().MovedBy(Parent()->ClientOffset()).ToQt());
            Perform(WM_SHOWWINDOW, showing_);
            Perform(WM_WINDOWPOSCHANGED);
            return;
        case CM_ENABLEDCHANGED: {
            Invalidate();
            if (!message.Control) {
                if (!Enabled())
                    ReleaseInput(false);
                Perform(WM_ENABLE, Enabled());
            }
            TMessage to_children{.Msg = CM_ENABLEDCHANGED, .Control = this};
            Broadcast(to_children);
            if (FormFocus* const focus = Enabled() && !message.Control ? FormFocus::Around(*this) : nullptr)
                focus->GiveBack();
            return;
        }
        case CM_CONTROLCHANGE:
            if (message.Control)
                ControlsChanged(*message.Control, message.WParam != 0);
            return;

        case CM_COLORCHANGED: return ChangeWithChildren(CM_PARENTCOLORCHANGED);
        case CM_FONTCHANGED: return ChangeWithChildren(CM_PARENTFONTCHANGED);
        case CM_SHOWHINTCHANGED: return ChangeWithChildren(CM_PARENTSHOWHINTCHANGED);
        case CM_BIDIMODECHANGED: return ChangeWithChildren(CM_PARENTBIDIMODECHANGED);
        case CM_CTL3DCHANGED: return ChangeWithChildren(CM_PARENTCTL3DCHANGED);
        case CM_SYSCOLORCHANGE: return ChangeWithChildren(CM_SYSCOLORCHANGE);
        case WM_SETTINGCHANGE: return Broadcast(message);
        default: return TControl::Dispatch(message);
    }
}

// Those that grow with their font are aligned together.
void TWinControl::ChangeWithChildren(int msg) {
    Invalidate();
    const auto growing = AlignLater();
    TMessage to_children{.Msg = msg};
    Broadcast(to_children);
}

void TWinControl::DefaultHandler(TMessage& message) { TControl::DefaultHandler(message); }

void TWinControl::DoEnter() { OnEnter(*this); }
void TWinControl::DoExit() { OnExit(*this); }

// The cursor of the innermost control below the pointer that has one of its own.
void TWinControl::HandleCursor(TMessage& message) {
    const TControl* control = ControlAtPos(message.At, false, true);
    if (!control)
        control = this;
    while (control && control->Cursor() == crDefault)
        control = control->Parent();
    Desk::Get().ShowCursor(control ? control->Cursor() : crArrow);
    message.Result = 1;
}

}  // namespace kwv

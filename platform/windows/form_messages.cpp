// What a form does with its messages.
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"

namespace kwv {

void TCustomForm::Dispatch(TMessage& message) {
    switch (message.Msg) {
        case WM_CLOSE: return CloseWindow();
        case CM_ACTIVATE: return Activate();
        case CM_DEACTIVATE: return Deactivate();
        case CM_DIALOGKEY: return HandleDialogKey(message);
        case CM_RECREATEWND:
            if (hosted_ && !Parent())
                return;  // it has no frame that could change, and would lose its place in the host's layout
            return TWinControl::Dispatch(message);
        case WM_CONTEXTMENU:
            TWinControl::Dispatch(message);
            if (message.Result == 0 && surface_ && !Parent())
                surface_->AskHostForMenu(message.At == TPoint{-1, -1} ? Desk::Get().Pointer()
                                                                      : ClientToScreen(message.At));
            return;
        case WM_NEXTDLGCTL: return StepFocus(message.WParam == 0);
        case CM_TEXTCHANGED:
            if (surface_)
                surface_->SetTitle(GetText());
            return;
        case CM_VISIBLECHANGED:
            if (surface_ && !surface_->Widget())
                EndWindow();  // without its host it gets a window of its own
            return TWinControl::Dispatch(message);
        case CM_SHOWINGCHANGED:
            if (Parent())
                IsWindowVisible() ? DoShow() : DoHide();
            else
                IsWindowVisible() ? Appear() : Disappear();
            TWinControl::Dispatch(message);
            return;
        default: return TWinControl::Dispatch(message);
    }
}

// Shortcuts of menus that are closed, and the form's own.
bool TCustomForm::IsShortCut(TMessage& key) {
    bool handled = false;
    OnShortCut(*this, key, handled);
    return handled;
}

}  // namespace kwv

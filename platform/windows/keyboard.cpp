// Keys on their way from Qt to the focused control, and who may have them before it does.
//
// Qt asks first whether the control needs a key more than a shortcut of the program does. The key is handled then,
// since that alone answers the question for every control in each of its states.
//
// In order: a shortcut of a popup menu or the form; then, if the control doesn't want the key, the form's dialog keys;
// the form's key preview; the control. The character of a key waits in the queue while the key itself is handled, so
// that a handler can take it back. It goes to the control that got the key, wherever the focus is by then.
#include "platform/windows/desk.h"
#include "platform/windows/drag_and_drop.h"
#include "platform/windows/form.h"
#include "platform/windows/menu.h"

#include <QGuiApplication>

namespace kwv {

namespace {

// By which wish a control keeps one of the dialog keys for itself.
constexpr struct {
    int Key;
    int Wish;
    // clang-format off
} DialogKeys[] = {
    {VK_TAB, DLGC_WANTTAB},     {VK_LEFT, DLGC_WANTARROWS}, {VK_RIGHT, DLGC_WANTARROWS}, {VK_UP, DLGC_WANTARROWS},
    {VK_DOWN, DLGC_WANTARROWS}, {VK_RETURN, 0},             {VK_ESCAPE, 0},
};
// clang-format on

bool IsSystemKey(int key, ShiftState shift) {
    return (shift.testFlag(Shift::Alt) || key == VK_MENU) && !shift.testFlag(Shift::Ctrl);
}

}  // namespace

void Desk::ReadKeys() { shift_ = (shift_ & AnyButton) | ToShift(QGuiApplication::queryKeyboardModifiers()); }

void Desk::TakeKey(const QKeyEvent& event, bool down) {
    FollowInputMethod();
    input_used_ = false;
    shift_ = (shift_ & AnyButton) | ToShift(event.modifiers());
    const WeakLink<TWinControl> receiver(focus_);
    if (!receiver || !ActiveForm()->Enabled() || (!down && event.isAutoRepeat()))
        return;
    CancelHint();

    const int key = KeyCode(event);
    // A press that follows is a new one, and not the second of a double click: the key may have moved the focus.
    if (down && key != VK_SHIFT && key != VK_CONTROL && key != VK_MENU)
        last_press_.Button = MouseButton::None;
    const bool system = IsSystemKey(key, shift_);
    TMessage message{.Msg = down ? (system ? WM_SYSKEYDOWN : WM_KEYDOWN) : (system ? WM_SYSKEYUP : WM_KEYUP),
                     .WParam = key,
                     .Shift = shift_};
    const std::shared_ptr<DragOperation> drag = drag_;
    input_used_ = true;  // also by a handler that fails
    if (IsFilteredOut(receiver.Get(), message) || (drag && drag->Key(key, down)) || !receiver)
        return;
    fetched_hooks_.Tell({receiver.Get(), message});
    if (!receiver || message.Msg == WM_NULL || IsUsedBefore(*receiver, message) || !receiver)
        return;
    if (down)
        for (const QChar character : KeyCharacters(event))
            Post(*receiver, system ? WM_SYSCHAR : WM_CHAR, character.unicode());
    input_used_ = key != 0 && receiver->Perform(message) != 0;
}

// A key or character is first offered as a question, by which others can take it.
bool Desk::IsUsedBefore(TWinControl& receiver, const TMessage& message) {
    TMessage question = message;
    question.Msg += CN_BASE;
    return receiver.Perform(question) != 0;
}

// --- the control's side

void TWinControl::HandleKeyBefore(TMessage& message) {
    for (const TControl* control = this; control; control = control->Parent())
        if (control->PopupMenu() && control->PopupMenu()->IsShortCut(message)) {
            message.Result = 1;
            return;
        }
    TCustomForm* const form = GetParentForm(this);
    if (!form)
        return;
    if (form->IsShortCut(message) || IsReleased()) {
        message.Result = 1;
        return;
    }
    const auto row = std::ranges::find(DialogKeys, int(message.WParam), [](const auto& key) { return key.Key; });
    if (message.Msg == CN_SYSKEYDOWN || row == std::end(DialogKeys))
        return;
    TMessage question = message;
    question.Msg = CM_WANTSPECIALKEY;
    if (Perform(question) != 0 || IsReleased())
        return;
    question.Msg = WM_GETDLGCODE;
    if (Perform(question) & (row->Wish | DLGC_WANTALLKEYS))
        return;
    question.Msg = CM_DIALOGKEY;
    question.Result = 0;
    message.Result = form->Perform(question);
}

// Accelerators are looked for from here outwards. Without Alt they work where letters are of no other use.
void TWinControl::HandleCharacterBefore(TMessage& message) {
    if (message.WParam <= ' ')
        return;
    if (message.Msg == CN_CHAR && Perform(WM_GETDLGCODE) & (DLGC_WANTCHARS | DLGC_WANTALLKEYS))
        return;
    for (WeakLink<TWinControl> window(this); window && message.Result == 0; window = window->Parent()) {
        TMessage question = message;
        question.Msg = CM_DIALOGCHAR;
        message.Result = window->Perform(question);
        if (!window) {
            message.Result = 1;
            return;
        }
    }
}

void TWinControl::HandleKey(TMessage& message) {
    const bool down = message.Msg == WM_KEYDOWN || message.Msg == WM_SYSKEYDOWN;
    int key = int(message.WParam);
    const auto tell = [&](TWinControl& who) { down ? who.KeyDown(key, message.Shift) : who.KeyUp(key, message.Shift); };

    if (TCustomForm* const form = GetParentForm(this); form && form != this && form->KeyPreview)
        tell(*form);
    if (!IsReleased() && key != 0)
        tell(*this);
    if (IsReleased() || key == 0) {
        message.Result = 1;
        return;
    }
    message.WParam = key;
    DefaultHandler(message);
    if (IsReleased() || message.Result != 0 || !down)
        return;
    if (key == VK_APPS || (key == VK_F10 && message.Shift == Shift::Shift)) {
        message.Result = 1;
        AskForMenu({-1, -1});
    }
}

void TWinControl::HandleCharacter(TMessage& message) {
    QChar key(char16_t(message.WParam));
    if (TCustomForm* const form = GetParentForm(this); form && form != this && form->KeyPreview)
        form->KeyPress(key);
    if (!IsReleased() && !key.isNull())
        KeyPress(key);
    if (IsReleased() || key.isNull()) {
        message.Result = 1;
        return;
    }
    message.WParam = key.unicode();
    DefaultHandler(message);
}

void TWinControl::KeyDown(int& key, ShiftState shift) { OnKeyDown(*this, key, shift); }

void TWinControl::KeyUp(int& key, ShiftState shift) { OnKeyUp(*this, key, shift); }

void TWinControl::KeyPress(QChar& key) { OnKeyPress(*this, key); }

}  // namespace kwv

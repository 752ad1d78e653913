// Keys on their way from Qt to the focused control, and who may have them before and after it.
//
// In order:
//
//     a shortcut of the program, if nothing here needs the key and
//         no popup menu around it has the same one                   IsNeeded
//     with Alt, a caption's letter in a form beside it, in the
//         same window of a host                                      AnswersKeyInHost
//     nobody yet, while an earlier letter or value is on its way     KeysWait
//     a private loop, as while the middle button scrolls             IsFilteredOut
//     a running drag between controls                                DragOperation::Key
//     hooks, which may drop it                                       HookFetched
//     a shortcut of the control's own popup menu                     HandleKeyBefore
//     of a popup menu around it, if the control doesn't need the key the same, NeedsKey
//     a shortcut of the form                                         the same
//     the form's dialog keys, if the control doesn't need the key    the same, NeedsKey
//     the form's key preview, the control                            HandleKey
//     the popup that the control is in, unless it was used up        CM_UNUSEDKEY
//     the window of Qt's around the form, unless it was used up      KeyUse
//
// The character of a key waits in the queue while the key itself is handled, so that a handler can take it back. It
// goes to the control that got the key, wherever the focus is by then.
#include "platform/drawing/text.h"
#include "platform/windows/desk.h"
#include "platform/windows/drag_and_drop.h"
#include "platform/windows/form.h"
#include "platform/windows/menu.h"
#include "platform/windows/surface.h"

#include <QGuiApplication>

namespace kwv {

namespace {

// By which wish a control keeps a key for itself. The dialog keys have a use on each form.
constexpr struct {
    int Key;
    int Wish;
    bool IsDialogKey = false;
    // clang-format off
} KeyWishes[] = {
    {VK_TAB, DLGC_WANTTAB, true},     {VK_LEFT, DLGC_WANTARROWS, true}, {VK_RIGHT, DLGC_WANTARROWS, true},
    {VK_UP, DLGC_WANTARROWS, true},   {VK_DOWN, DLGC_WANTARROWS, true}, {VK_RETURN, 0, true}, {VK_ESCAPE, 0, true},
    {VK_PRIOR, DLGC_WANTARROWS},      {VK_NEXT, DLGC_WANTARROWS},       {VK_HOME, DLGC_WANTARROWS},
    {VK_END, DLGC_WANTARROWS},        {VK_BACK, DLGC_WANTCHARS},        {VK_DELETE, DLGC_WANTCHARS},
    {VK_INSERT, DLGC_WANTCHARS},
};
// clang-format on

auto WishFor(int key) {
    return std::ranges::find(KeyWishes, key, [](const auto& row) { return row.Key; });
}

bool IsDialogKey(int key) {
    const auto row = WishFor(key);
    return row != std::end(KeyWishes) && row->IsDialogKey;
}

// Whether the key is of use to who takes text: it types, or it is one of the commands that every edit knows. With Shift
// these are the program's.
bool IsOfText(int key, ShiftState shift) {
    if (shift.testFlag(Shift::Ctrl) && shift.testFlag(Shift::Shift))
        return false;
    if (shift.testFlag(Shift::Ctrl))
        return key == 'A' || key == 'C' || key == 'V' || key == 'X' || key == 'Z';
    const bool is_sign = key >= 186 && key <= 222, is_on_keypad = key >= VK_NUMPAD0 && key <= VK_DIVIDE;
    return key == VK_SPACE || (key >= '0' && key <= 'Z') || is_on_keypad || is_sign;
}

bool IsSystemKey(int key, ShiftState shift) {
    return (shift.testFlag(Shift::Alt) || key == VK_MENU) && !shift.testFlag(Shift::Ctrl);
}

// With another alphabet chosen, Alt and a key still mean the Latin letter that the key has on most keyboards. 0: it has
// none, or gives it anyway. X11 and Wayland number the keys alike.
char16_t LatinLetterOf(const QKeyEvent& event) {
    constexpr struct {
        quint32 FirstKey;
        QStringView Letters;
    } Rows[] = {{24, u"qwertyuiop"}, {38, u"asdfghjkl"}, {52, u"zxcvbnm"}};
    if (KeyCode(event) == 0)
        for (const auto& [first_key, letters] : Rows)
            if (const quint32 place = event.nativeScanCode() - first_key; place < letters.size())
                return letters[place].unicode();
    return 0;
}

// What is around the focus goes before what is around the window.
bool IsInMenuAround(const TControl* control, int key, ShiftState shift) {
    for (; control; control = control->Parent())
        if (control->PopupMenu() && control->PopupMenu()->FindShortCut(key, shift))
            return true;
    return false;
}

}  // namespace

void Desk::ReadKeys() { shift_ = (shift_ & AnyButton) | ToShift(QGuiApplication::queryKeyboardModifiers()); }

// Qt asks this before it looks for a shortcut of the program.
bool Desk::IsNeeded(const QKeyEvent& event) {
    const WeakLink<TCustomForm> form(ActiveForm());
    if (!form || !form->Enabled())
        return false;
    // The letters of other alphabets have no codes.
    const int code = KeyCode(event), latin = QChar(LatinLetterOf(event)).toUpper().unicode();
    const int key = code == 0 && !KeyCharacters(event).isEmpty() ? (latin ? latin : 'A') : code;
    const ShiftState shift = ToShift(event.modifiers());
    return (!IsSystemKey(key, shift) && focus_->NeedsKey(key, shift)) || (form && form->AnswersKey(key, shift)) ||
           IsInMenuAround(focus_, key, shift);
}

bool Desk::AnswersKeyInHost(const QWindow& window, const QKeyEvent& event) {
    const QString letter = KeyCharacters(event);
    const ShiftState shift = ToShift(event.modifiers());
    if (shift != Shift::Alt || letter.isEmpty())
        return false;
    // A form keeps the focus while a menu bar has the keys, as after Alt alone. It won't get this one then.
    TCustomForm* const active = ActiveForm();
    if (active && active->surface_->IsActive() && active->AnswersKey(KeyCode(event), shift))
        return false;
    TMessage message{.Msg = CM_DIALOGCHAR, .Shift = shift};
    bool has_failed = true;  // as when a typed value is refused: who has answered has had his message
    Enter([&] {
        for (const char16_t one : {letter[0].unicode(), LatinLetterOf(event)}) {
            message.WParam = one;
            ForEachForm([&](TCustomForm& form) {
                if (one != 0 && message.Result == 0 && form.IsHosted() && form.surface_->StandsIn(window) &&
                    form.Enabled() && form.CanTakeKeyboard())
                    form.Perform(message);
            });
        }
        has_failed = false;
    });
    return has_failed || message.Result != 0;
}

void Desk::TakeKey(const QKeyEvent& event, bool down) {
    FollowInputMethod();
    key_use_ = KeyUse::None;
    shift_ = (shift_ & AnyButton) | ToShift(event.modifiers());
    const WeakLink<TWinControl> receiver(focus_);
    if (!receiver || !ActiveForm()->Enabled() || (!down && event.isAutoRepeat()))
        return;
    CancelHint();

    const int key = KeyCode(event);
    if (down && key != VK_SHIFT && key != VK_CONTROL && key != VK_MENU)
        press_count_.Interrupt();
    const bool system = IsSystemKey(key, shift_);
    TMessage message{.Msg = down ? (system ? WM_SYSKEYDOWN : WM_KEYDOWN) : (system ? WM_SYSKEYUP : WM_KEYUP),
                     .WParam = key,
                     .LParam = event.isAutoRepeat(),  // see IsRepetition
                     .Shift = shift_};
    const std::shared_ptr<DragOperation> drag = drag_;
    key_use_ = KeyUse::Full;  // also by a handler that fails
    if (IsFilteredOut(receiver.Get(), message) || (drag && drag->Key(key, down)) || !receiver)
        return;
    fetched_hooks_.Tell({receiver.Get(), message});
    if (!receiver || message.Msg == WM_NULL || IsUsedBefore(*receiver, message) || !receiver)
        return;
    if (down)
        for (const QChar character : KeyCharacters(event))
            system ? Post(*receiver, WM_SYSCHAR, character.unicode(), LatinLetterOf(event))
                   : Post(*receiver, WM_CHAR, character.unicode());
    bool was_used = key != 0 && receiver->Perform(message) != 0;
    TCustomForm* const form = GetParentForm(receiver.Get());
    if (down && !was_used && key_use_ != KeyUse::Noted && form && form->Kind() == WindowKind::Popup) {
        message.Msg = CM_UNUSEDKEY;
        was_used = form->Perform(message) != 0;
    }
    if (key_use_ != KeyUse::Noted)
        key_use_ = was_used ? KeyUse::Full : KeyUse::None;
}

// A key or character is first offered as a question, by which others can take it.
bool Desk::IsUsedBefore(TWinControl& receiver, const TMessage& message) {
    TMessage question = message;
    question.Msg += CN_BASE;
    return receiver.Perform(question) != 0;
}

// --- the control's side

// The menus around a control leave it the keys that it needs: Delete takes a letter there, and not what the menu means.
void TWinControl::HandleKeyBefore(TMessage& message) {
    const int key = int(message.WParam);
    const auto is_shortcut_of = [&](const TControl& control) {
        return control.PopupMenu() && control.PopupMenu()->IsShortCut(message);
    };
    if (is_shortcut_of(*this)) {
        message.Result = 1;
        return;
    }
    const bool is_needed = message.Msg != CN_SYSKEYDOWN && NeedsKey(key, message.Shift);
    if (IsReleased())
        return;
    for (const TControl* control = Parent(); control && !is_needed; control = control->Parent())
        if (is_shortcut_of(*control)) {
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
    if (message.Msg == CN_SYSKEYDOWN || !IsDialogKey(key) || is_needed)
        return;
    TMessage question = message;
    question.Msg = CM_DIALOGKEY;
    message.Result = form->Perform(question);
}

// Whoever wants all keys still leaves Ctrl+Tab, which turns pages.
bool TWinControl::NeedsKey(int key, ShiftState shift) {
    const auto row = WishFor(key);
    const bool is_known = row != std::end(KeyWishes), turns_pages = key == VK_TAB && shift.testFlag(Shift::Ctrl);
    TMessage question{.Msg = CM_WANTSPECIALKEY, .WParam = key, .Shift = shift};
    if (IsDialogKey(key) && (Perform(question) != 0 || IsReleased()))
        return true;
    question.Msg = WM_GETDLGCODE;
    const auto wanted = Perform(question);
    if (is_known)
        return wanted & (row->Wish | (turns_pages ? 0 : DLGC_WANTALLKEYS));
    return wanted & DLGC_WANTCHARS && IsOfText(key, shift);
}

bool TWinControl::AnswersKey(int key, ShiftState shift) {
    const bool is_letter = IsSystemKey(key, shift) && key >= '0' && key <= 'Z' && !(WantedKeys({}) & DLGC_WANTCHARS);
    if (is_letter && IsAccelerator(QChar(key), GetText()))
        return true;
    return std::ranges::any_of(WindowedChildren(), [&](const WeakLink<TWinControl>& child) {
        return child && child->CanFocus() && child->AnswersKey(key, shift);
    });
}

// Accelerators are looked for from here outwards. Without Alt they work where letters are of no other use. With it the
// Latin letter of the key has its turn after the one of the alphabet that is chosen.
void TWinControl::HandleCharacterBefore(TMessage& message) {
    if (message.WParam <= ' ')
        return;
    // Who was typing into something that has just gone doesn't mean a button.
    if (message.Msg == CN_CHAR && GetParentForm(this) == this)
        return;
    if (message.Msg == CN_CHAR && Perform(WM_GETDLGCODE) & (DLGC_WANTCHARS | DLGC_WANTALLKEYS))
        return;
    const WeakLink<TWinControl> self(this);
    for (const std::int64_t letter : {message.WParam, message.LParam})
        for (WeakLink<TWinControl> window = self; letter != 0 && window && message.Result == 0;
             window = window->Parent()) {
            TMessage question = message;
            question.Msg = CM_DIALOGCHAR;
            question.WParam = letter;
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
    // Tab, Enter and Esc are often cleared only to keep them out of the text. Whether they were of use, the key has
    // said.
    if (IsReleased() || key.isNull()) {
        const bool is_of_key = message.WParam == VK_TAB || message.WParam == VK_RETURN || message.WParam == VK_ESCAPE;
        message.Result = IsReleased() || !is_of_key;
        return;
    }
    message.WParam = key.unicode();
    DefaultHandler(message);
}

void TWinControl::KeyDown(int& key, ShiftState shift) { OnKeyDown(*this, key, shift); }

void TWinControl::LeaveKeyToOthers() { Desk::Get().key_use_ = Desk::KeyUse::Noted; }

void TWinControl::KeyUp(int& key, ShiftState shift) { OnKeyUp(*this, key, shift); }

void TWinControl::KeyPress(QChar& key) { OnKeyPress(*this, key); }

}  // namespace kwv

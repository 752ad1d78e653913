// Keys, characters and the clipboard. A key goes to OnKeyDown, then to the editor, and what the editor has no use for
// to OnAfterKeyDown. Whatever would change the value asks DoEditing first.
#include "library/editors/control/custom_edit.h"
#include "library/editors/control/edit_observer.h"
#include "platform/controls/edit.h"
#include "platform/windows/desk.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/enabled_in_effect.h"
#include "platform/windows/form.h"

namespace kwv {

namespace {

constexpr bool IsNavigationKey(int key) { return key >= VK_PRIOR && key <= VK_DOWN; }

}  // namespace

// --- Keys

// Esc is the form's as soon as there is no typing that it could take back.
bool TqvCustomEdit::NeedsKey(int key, ShiftState shift) {
    if (key == VK_ESCAPE && (IsInplace() || (EditModified() && CanResetOnEscape())))
        return true;
    if (IsClearOrClickKey(key, shift))
        return true;
    if (!inner_edit_ || !IsNavigationKey(key))
        return TqvCustomEditContainer::NeedsKey(key, shift);
    const bool turns_pages = key == VK_PRIOR || key == VK_NEXT;  // of the program, unless the editor has some itself
    return !turns_pages || IsInplace() || HasShownPopupWindow() || IsValueChangingKey(key, shift);
}

void TqvCustomEdit::KeyDown(int& key, ShiftState shift) {
    is_escape_handled_ = false;
    if (!IsOwnKey(key, shift))
        TqvCustomEditContainer::KeyDown(key, shift);
    if (IsReleased())
        key = 0;
    if (key != 0)
        DoEditKeyDown(key, shift);
    if (key != 0 && NeedsAfterKeyDown(key, shift))
        DoAfterKeyDown(key, shift);
    if (key != 0 && !IsReleased())
        TellEditObserver(&TqvEditObserver::KeyDown, *this, key, shift);
}

void TqvCustomEdit::KeyUp(int& key, ShiftState shift) {
    TqvCustomEditContainer::KeyUp(key, shift);
    if (key != 0 && !IsReleased())
        DoEditKeyUp(key, shift);
    if (key != 0 && !IsReleased())
        TellEditObserver(&TqvEditObserver::KeyUp, *this, key, shift);
}

void TqvCustomEdit::DoEditKeyDown(int& key, ShiftState shift) {
    if (key == 0)
        return;
    const TqvCustomEditProperties& properties = ActiveProperties();
    if (MakeShortCut(key, shift) == properties.ClearKey)
        ClearByKey();
    else if (IsClickKey(key, shift))
        ClickByKey();
    else if (!CanKeyDownModifyEdit(key, shift))
        DoAfterKeyDown(key, shift);
    else if (key == VK_TAB && Focused() && !(shift & (Shift::Alt | Shift::Ctrl)) && !properties.AcceptsTabKey())
        MoveOnByTab(shift);
    else if (key == VK_RETURN && properties.ValidateOnEnter)
        StoreByEnter();
    else if (key == VK_ESCAPE && EditModified() && CanResetOnEscape())
        RevertByKey();
    else if (IsNavigationKey(key) && !WantsNavigationKeys())
        DoAfterKeyDown(key, shift);
    else
        return;
    key = 0;
}

bool TqvCustomEdit::CanKeyDownModifyEdit(int key, ShiftState shift) {
    return binding_->GetEditing() || !IsValueChangingKey(key, shift) || DoEditing();
}

bool TqvCustomEdit::IsClickKey(int key, ShiftState shift) const {
    return MakeShortCut(key, shift) == ActiveProperties().ClickKey && GetDefaultButtonIndex() >= 0;
}

bool TqvCustomEdit::IsClearOrClickKey(int key, ShiftState shift) const {
    return MakeShortCut(key, shift) == ActiveProperties().ClearKey || IsClickKey(key, shift);
}

void TqvCustomEdit::ClearByKey() {
    const auto lock = LockChangeEvents();
    const auto by_user = AsUserAction();
    ChangeEditValue(GetNullEditValue());
    PostIfImmediate(Validate::No);
    is_validated_ = true;
}

// The character of the key is not typed.
void TqvCustomEdit::ClickByKey() {
    Desk& desk = Desk::Get();
    if (desk.Focus())
        desk.RemovePending(*desk.Focus(), WM_CHAR);
    ClickDefaultButton();
}

// An editor that is handed the Tab key gives it back to the form, unless the owner of the cells uses it.
void TqvCustomEdit::MoveOnByTab(ShiftState shift) {
    TabPressed(shift);
    int key = VK_TAB;
    DoAfterKeyDown(key, shift);
    TCustomForm* const form = GetParentForm(this);
    if (key == 0 || !form)
        return;
    form->Perform({.Msg = CM_DIALOGKEY, .WParam = VK_TAB, .Shift = shift});
}

// A dialog around the editor has its default button pressed then.
void TqvCustomEdit::StoreByEnter() {
    if (ValidateAndPost(Post::Yes) && !IsInplace())
        LeaveKeyToOthers();
}

void TqvCustomEdit::RevertByKey() {
    is_escape_handled_ = true;
    const auto lock = LockChangeEvents();
    RevertState();
    SetModifiedAfterEnter(true);
}

// --- Characters

void TqvCustomEdit::KeyPress(QChar& key) {
    if (key.unicode() == VK_ESCAPE && std::exchange(is_escape_handled_, false)) {
        key = {};
        return;
    }
    const WeakLink<TCustomEdit> typed_into(Focused() && !IsInplace() ? inner_edit_ : nullptr);
    const QString text = typed_into ? typed_into->Text() : QString();
    const int caret = typed_into ? typed_into->Caret() : 0, start = typed_into ? typed_into->SelStart() : 0;
    const int anchor = typed_into && caret == start ? start + typed_into->SelLength() : start;
    TqvCustomEditContainer::KeyPress(key);
    if (IsReleased())
        key = {};
    // The handler has moved the focus on, and the text has its final form by now. The letter belongs into what was
    // typed.
    const bool is_late = !key.isNull() && typed_into && !Focused();
    if (is_late) {
        const auto lock = LockChangeEvents();
        typed_into->SetText(text);
        typed_into->Select(anchor, caret);
    }
    if (!key.isNull())
        TakeTyping([&] { DoEditKeyPress(key); });
    if (is_late && key.isNull() && !IsReleased())
        SynchronizeDisplayValue();
    if (!key.isNull() && !IsReleased())
        TellEditObserver(&TqvEditObserver::KeyPress, *this, key);
}

// OnKeyPress may move the focus, and the letter still arrives here. Nobody will leave the editor after that, so it is
// left once more at once: that checks and stores the text.
void TqvCustomEdit::TakeTyping(const std::function<void()>& take) {
    if (IsInplace() || Focused() || !inner_edit_)
        return take();
    const WeakLink<TqvCustomEdit> self(this);
    const QString before = inner_edit_->Text();
    take();
    if (!self || inner_edit_->Text() == before)
        return;
    const auto by_code = AsUserAction(false);
    SetModified(true);
    ValidateOnExit(FireExit::No);
}

bool TqvCustomEdit::CanKeyPressModifyEdit(QChar& key) {
    if (key >= u' ' && !IsValidChar(key)) {
        key = {};
        SystemDialogs().Beep();
    } else if (!binding_->GetEditing() && IsValueChangingChar(key) && !DoEditing()) {
        key = {};
    }
    return !key.isNull();
}

bool TqvCustomEdit::IsValidChar(QChar key) const {
    const TqvCustomEditDefaultValuesProvider& data = ActiveProperties().Defaults();
    return data.IsValidChar(key) || data.AllowsAnyChar();
}

// --- The clipboard. What may not be cut is copied.

void TqvCustomEdit::HandleClipboard(int msg) {
    const bool may_change = !ActiveProperties().ReadOnly() && binding_->IsDataAvailable();
    const auto by_user = AsUserAction();
    if (msg == WM_COPY || (msg == WM_CUT && !may_change))
        CopyToClipboard();
    else if (msg == WM_CUT)
        CutToClipboard();
    else if (may_change)
        PasteFromClipboard();
}

bool TqvCustomEdit::DoInnerControlDefaultHandler(TMessage& message) {
    if (TqvCustomEditContainer::DoInnerControlDefaultHandler(message))
        return true;
    const int msg = message.Msg;
    const bool changes_text = msg == WM_CUT || msg == WM_PASTE || msg == WM_UNDO;
    if (!changes_text || !inner_edit_ || inner_edit_->ReadOnly() || is_passing_to_inner_edit_)
        return false;
    if (msg == WM_UNDO)
        return inner_edit_->CanUndo() && !DoEditing();

    const auto by_user = AsUserAction();
    if (DoEditing())
        msg == WM_CUT ? CutToClipboard() : PasteFromClipboard();
    else if (msg == WM_CUT)
        CopyToClipboard();
    return true;
}

void TqvCustomEdit::PassToInnerEdit(int msg) {
    const InScope passing(is_passing_to_inner_edit_, true);
    inner_edit_->Perform(msg);
}

// --- Messages

void TqvCustomEdit::Dispatch(TMessage& message) {
    switch (message.Msg) {
        case WM_COPY:
        case WM_CUT:
        case WM_PASTE: return HandleClipboard(message.Msg);
        case WM_CONTEXTMENU:
            if (!IsInplace() || PopupMenu() || OnContextPopup)
                break;
            message.Result = 1;  // The menu of the cells' owner isn't for the editor.
            return;
        case CM_HINTSHOW: message.Result = PrepareHint(*message.Hint) ? 0 : -1; return;
        case CM_DIALOGCHAR:
            if (!ProcessButtonAccelerator(QChar(char16_t(message.WParam))))
                break;
            message.Result = 1;
            return;
        default: break;
    }
    TqvCustomEditContainer::Dispatch(message);
    const bool shows_again = message.Msg == CM_SHOWINGCHANGED && IsWindowVisible();  // perhaps in another parent
    const bool is_disabled = message.Msg == CM_ENABLEDCHANGED && !IsEnabledInEffect(*this);
    if ((shows_again || is_disabled) && !IsFocusedOrActive())
        DropRefused();
    if (shows_again)
        UpdateStateFromCursor();
}

}  // namespace kwv

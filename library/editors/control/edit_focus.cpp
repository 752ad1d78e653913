// Entering and leaving an editor. Entering remembers the value for Escape. Leaving validates and posts; when that
// raises, the editor has not been left.
#include "library/editors/control/custom_edit.h"
#include "library/editors/control/edit_observer.h"
#include "platform/controls/edit.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

bool TqvCustomEdit::IsFocusedOrActive() const {
    const TCustomForm* const form = GetParentForm(this);
    const TWinControl* const active = form ? form->ActiveControl() : nullptr;
    return Focused() || (active && (active == this || active == inner_edit_));
}

// --- Entering

void TqvCustomEdit::DoEnter() {
    if (Is(ComponentState::Destroying))
        return;
    if (!is_refocusing_)
        EnterEdit();
    // An input method doesn't start in a read-only edit, and some data is read-only until editing has begun.
    if (inner_edit_ && IsEditingAllowed() && binding_->CanEditData() && !ActiveProperties().ReadOnly())
        inner_edit_->SetReadOnly(false);
    UpdateStateFromCursor();
    if (!IsReleased())
        TellEditObserver(&TqvEditObserver::Entered, *this);
}

// The inner edit has the focus already. If that has selected its text, the text that takes its place is selected too.
void TqvCustomEdit::EnterEdit() {
    const AtScopeEnd unmodified([this] { SetEditModifiedFlag(false); });
    const auto state = PushModifiedState();
    TqvCustomEditContainer::DoEnter();
    const bool is_all_selected =
        inner_edit_ && inner_edit_->AutoSelect && inner_edit_->SelLength() == inner_edit_->Text().size();
    if (NeedsDisplayRefresh())
        binding_->RefreshDisplayValue();
    RememberValueOnEntry();
    if (is_all_selected)
        inner_edit_->SelectAll();
}

void TqvCustomEdit::RememberValueOnEntry() {
    has_posted_ = false;
    if (ActiveProperties().IsEditValueRestorable())
        value_on_entry_ = EditValue();
}

// --- Leaving

void TqvCustomEdit::DoExit() {
    const auto by_code = AsUserAction(false);
    if (!Is(ComponentState::Destroying))
        TellEditObserver(&TqvEditObserver::Exiting, *this);
    ValidateOnExit(FireExit::Yes);
}

void TqvCustomEdit::ValidateOnExit(FireExit fire_exit) {
    if (Is(ComponentState::Destroying) || is_refocusing_)
        return;
    {
        const auto state = PushModifiedState();
        if (!ValidateAndPost(IsInplace() ? Post::No : Post::Yes))
            return;
        if (NeedsDisplayRefresh())
            binding_->RefreshDisplayValue();
        RefreshDisplayText();
        UpdateStateFromCursor();
    }
    if (fire_exit == FireExit::Yes)
        TqvCustomEditContainer::DoExit();
    FinishChanges();
}

// What is stored may be saved by now, so Escape goes back no further than here. Nothing is being typed any more that a
// value set by the program would have to wait for.
void TqvCustomEdit::StoreOwnTyping() {
    const InScope saved(is_saved_meanwhile_, last_typed_ == Desk::Get().InputNumber());
    const auto by_code = AsUserAction(false);
    if (!ValidateAndPost(Post::Yes) || IsReleased())
        return;
    RememberValueOnEntry();
    FinishChanges();
}

// On a form the change events come last, so that their handlers find the value posted. In a cell they come first,
// however the person leaves it: there the former value is what a handler may need.
bool TqvCustomEdit::ValidateAndPost(Post post) {
    const KeysWait wait;
    if (IsInplace() && (!ValidateEdit() || IsReleased()))
        return false;
    const auto lock = LockChangeEvents();
    if (!ValidateEdit())
        return false;
    if (post == Post::Yes && CanPostEditValue())
        PostEditValue(Validate::No);
    return true;
}

// --- The focus itself, which also goes with the form or the application

void TqvCustomEdit::FocusChanged() {
    if (Is(ComponentState::Destroying) || is_refocusing_)
        return;
    const bool has_focus = Focused() && Desk::Get().ApplicationActive();
    if (std::exchange(had_focus_, has_focus) == has_focus)
        return;
    if (has_focus && is_refused_)
        is_validated_ = false;
    TqvCustomEditContainer::FocusChanged();
    EditFocusChanged();
}

void TqvCustomEdit::EditFocusChanged() { RefreshDisplayText(); }

}  // namespace kwv

// The value of an editor: who may change it, what counts as modified, and who hears of a change.
#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_utilities.h"
#include "platform/controls/edit.h"
#include "platform/windows/desk.h"
#include "platform/windows/tells_of_typing.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

// --- Reading

Variant TqvCustomEdit::GetCurrentValue() const {
    return Focused() && EditModified() && !is_validated_ ? GetEditingValue() : EditValue();
}

bool TqvCustomEdit::IsFocusedForValueConversion() const {
    return !ActiveProperties().DependsOnFocusForConversion() || Focused();
}

Variant TqvCustomEdit::ConvertToDisplayValue(const Variant& edit_value, EditFocus focus) const {
    return ActiveProperties().ConvertEditValueToDisplayValue(edit_value, focus);
}

// --- Setting

// The next record may have the very text that was typed for the last one. Undo must not bring that one's old text here.
void TqvCustomEdit::SetEditValue(const Variant& value) {
    const bool is_being_typed = IsUserAction() || EditModified() || IsPosting();
    const auto no_clicks = LockClick();
    TqvCustomEdit::ChangeEditValue(value);
    if (!is_being_typed && HasInnerEdit())
        InnerEdit()->ForgetUndo();
}

void TqvCustomEdit::ChangeEditValue(const Variant& value) {
    if (value_locks_ == 0 && !IsRefusedToUser())
        InternalSetEditValue(value, Validate::Yes);
}

void TqvCustomEdit::InternalSetEditValue(const Variant& value, Validate) {
    if (IsRefusedToUser())
        return;
    const bool is_same = IsVariantEqualSameType(value, edit_value_);
    edit_value_ = value;
    SynchronizeDisplayValue();
    ReportNewValue(!is_same);
}

void TqvCustomEdit::AdoptEditValue(const Variant& value) {
    const bool is_same = IsVariantEqualExact(value, edit_value_);
    edit_value_ = value;
    ReportNewValue(!is_same);
}

void TqvCustomEdit::ReportNewValue(bool is_different) {
    if (is_user_action_)
        SetModified(true);
    else
        SetModifiedAfterEnter(false);
    if (!is_different || !ActiveProperties().CanCompareEditValues())
        return;
    DoEditValueChanged();
    if (!ActiveProperties().IsChangeReportedByInnerEdit())
        DoChange();
}

void TqvCustomEdit::RestoreEditValue() {
    if (!EditModified() || !CanResetOnEscape())
        return;
    const auto lock = LockChangeEvents();
    SetEditModifiedFlag(false);
    ChangeEditValue(IsDataBound() ? binding_->GetStoredValue() : value_on_entry_);
    // What has been posted since the entry is to be taken back there, too.
    modified_ = {.ModifiedAfterEnter = true, .IsPostDue = has_posted_ && !IsInplace() && !IsDataBound()};
    SelectAll();
    PostIfImmediate(Validate::No);
}

// --- Permission

bool TqvCustomEdit::IsValueReadOnly() const { return ActiveProperties().ReadOnly() || binding_->ReadOnly(); }

// On a form, a read-only default of the data is the business of the data binding.
bool TqvCustomEdit::CanModify() const {
    const TqvCustomEditProperties& properties = ActiveProperties();
    if (IsInplace() || properties.IsAssigned(esReadOnly))
        return properties.CanModify();
    return properties.Defaults().IsModifiable() && properties.Defaults().CanStartEditing();
}

// Where nobody can type, a person still chooses by a button or in a popup, and its handler enters that.
bool TqvCustomEdit::IsRefusedToUser() { return is_user_action_ && !DoEditing() && !AwaitsAnswer(); }

bool TqvCustomEdit::DoEditing() {
    if (!IsEditingAllowed())
        return false;
    if (binding_->GetEditing())
        return true;
    if (!CanModify())
        return false;
    // What the program has set since the entry may be another record's value, and Escape is to bring that one back.
    if (!ModifiedAfterEnter())
        RememberValueOnEntry();

    const KeysWait wait;
    // When editing begins the data may send its value once more. That must not undo the change that is under way.
    const InScope asking(is_asking_to_edit_, true);
    if (IsInplace()) {
        const auto lock = LockEditValueSetting();
        return AskOnEditing();
    }
    const bool was_modified = binding_->GetModified();
    modified_.IsAllowed = modified_.IsAllowed || AskOnEditing();
    if (!modified_.IsAllowed)
        return false;
    if (was_modified) {
        binding_->DisplayTextChanged();
        return true;
    }
    const auto lock = LockEditValueSetting();
    return binding_->StartEditing();
}

bool TqvCustomEdit::AskOnEditing() {
    bool can_edit = true;
    const TellsOfTyping telling(this);
    OnEditing(*this, can_edit);
    return can_edit && !IsReleased();
}

// --- The modified flags

void TqvCustomEdit::SetModified(bool value) {
    modified_.EditModified = value;
    if (!value)
        return;
    modified_.ModifiedAfterEnter = modified_.IsPostDue = true;
    is_validated_ = is_refused_ = false;
}

void TqvCustomEdit::SetModifiedAfterEnter(bool value) {
    if (value)
        modified_.ModifiedAfterEnter = true;
    else
        modified_ = {};
}

void TqvCustomEdit::FinishChanges() { modified_ = {.ModifiedAfterEnter = modified_.ModifiedAfterEnter}; }

void TqvCustomEdit::DoModifiedByUser() {
    SetModified(true);
    Click();
}

void TqvCustomEdit::DoItemTyped() {
    SetModified(true);
    if (!IsChangeEventsLocked())
        Click();
    else if (!IsClickLocked())
        change_events_.DeferClick();
}

// --- The events

void TqvCustomEdit::InnerEditChanged() {
    if (Focused()) {
        last_typed_ = Desk::Get().InputNumber();
        SetModified(true);
    } else if (!ActiveProperties().IsChangingInEvent()) {
        binding_->DisplayTextChanged();
    }
    DoChange();
}

void TqvCustomEdit::DoChange() {
    if (!IsLive())
        return;
    if (IsChangeEventsLocked())
        change_events_.DeferChange();
    else if (HasHandler(&TqvCustomEditProperties::OnChange))
        FireAsModified(&TqvCustomEdit::FireOnChange);

    const TqvCustomEditProperties& properties = ActiveProperties();
    if (!properties.IsChangeReportedByInnerEdit() && !properties.CanCompareEditValues())
        DoEditValueChanged();
}

void TqvCustomEdit::DoEditValueChanged() {
    if (!IsLive())
        return;
    if (IsChangeEventsLocked())
        change_events_.DeferEditValueChanged();
    else if (HasHandler(&TqvCustomEditProperties::OnEditValueChanged))
        FireAsModified(&TqvCustomEdit::FireOnEditValueChanged);
}

void TqvCustomEdit::FireOnChange() {
    const TellsOfTyping telling(ModifiedAfterEnter() ? this : nullptr);
    Fire(&TqvCustomEditProperties::OnChange);
}

void TqvCustomEdit::FireOnEditValueChanged() {
    const TellsOfTyping telling(ModifiedAfterEnter() ? this : nullptr);
    Fire(&TqvCustomEditProperties::OnEditValueChanged);
}

// The handler of an in-place editor may have the cell's owner post the value, and the owner posts only what is
// modified.
void TqvCustomEdit::FireAsModified(void (TqvCustomEdit::*fire)()) {
    if (!IsInplace())
        return (this->*fire)();
    const InScope modified(modified_, {.ModifiedAfterEnter = true, .EditModified = true, .IsPostDue = true});
    (this->*fire)();
}

}  // namespace kwv

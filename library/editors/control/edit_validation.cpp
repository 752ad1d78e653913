// From the display to the value, and from the value to the data.
#include "library/editors/control/custom_edit.h"
#include "library/editors/description/edit_errors.h"
#include "platform/controls/edit.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/form_focus.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

// --- Validation

bool TqvCustomEdit::ValidateEdit(IfInvalid if_invalid) {
    if (!EditModified() || is_validated_)
        return true;
    const KeysWait wait;
    const InScope validating(is_validating_, true);
    TqvEditValidation validation;
    validation.DisplayValue = ComposeDisplayText();
    ValidateDisplayValue(validation);
    if (IsReleased())
        return false;

    if (validation.Error) {
        ShowRefused(validation.DisplayValue);
        is_refused_ = true;
        if (if_invalid == IfInvalid::Raise)
            HandleValidationError(validation.ErrorText);
        return false;
    }
    if (IsRefusedToUser())
        return true;
    StoreDisplayValue(validation.DisplayValue);
    if (!IsInplace() && !Focused())
        SetModified(false);
    is_validated_ = true;
    return true;
}

bool TqvCustomEdit::MayTypingGoOn() const { return is_saved_meanwhile_ || IsTakenAway(*this); }

void TqvCustomEdit::ValidateDisplayValue(TqvEditValidation& validation) {
    if (ActiveProperties().CanValidate())
        ActiveProperties().ValidateDisplayValue(validation, *this);
}

void TqvCustomEdit::DoOnValidate(TqvEditValidation& validation) {
    Fire(&TqvCustomEditProperties::OnValidate, validation.DisplayValue, validation.ErrorText, validation.Error);
}

void TqvCustomEdit::StoreDisplayValue(const Variant& display_value) {
    const auto state = PushModifiedState();
    InternalSetDisplayValue(display_value);
}

// --- When it fails

// The checks may have corrected the text that they refuse.
void TqvCustomEdit::ShowRefused(const Variant& display_value) {
    if (ComposeDisplayText() != display_value.ToString())
        SetInnerEditDisplayValue(display_value);
    if (!Visible())
        return;
    SelectAll();
    if (!InnerEditDisplaysValue())
        RefreshDisplayText();
}

void TqvCustomEdit::HandleValidationError(const QString& error_text) {
    ReturnToError();
    if (error_text.isEmpty())
        throw EAbort();
    throw EqvEditValidationError(error_text);
}

// Where nobody can return to a refused text, an editor on a form shows what it holds. What came from a popup is held
// already, and goes as by Escape.
void TqvCustomEdit::DropRefused() {
    if (IsInplace() || !std::exchange(is_refused_, false))
        return;
    const QString refused = ComposeDisplayText();
    binding_->RefreshDisplayValue();
    if (ComposeDisplayText() == refused)
        RestoreEditValue();
    else
        FinishChanges();
}

// Where nobody can correct the text, it counts as validated: otherwise the error would come again without end. In a
// cell it stays, until somebody is back to correct it.
void TqvCustomEdit::ReturnToError() {
    if (!CanFocusInForm()) {
        DropRefused();
        is_validated_ = true;
    } else {
        if (!Focused())
            TakeFocusBack();
        SelectAll();
    }
    if (ActiveProperties().BeepOnError)
        SystemDialogs().Beep();
}

// The editor isn't entered anew: it keeps its text, and the value that Escape brings back.
void TqvCustomEdit::TakeFocusBack() {
    {
        const InScope refocusing(is_refocusing_, true);
        if (inner_edit_)
            inner_edit_->SetFocus();
        else
            SetFocus();
    }
    FocusChanged();
}

// --- Posting

// After Escape nothing is being edited, but what was posted is still to be taken back.
bool TqvCustomEdit::CanPostEditValue() const {
    const bool is_due = binding_->GetEditingDefault() || (IsPostDue() && !IsDataBound());
    return is_due && !Is(ComponentState::Designing);
}

void TqvCustomEdit::PostIfImmediate(Validate validate) {
    if (ActiveProperties().ImmediatePost && CanPostEditValue())
        PostEditValue(validate);
}

void TqvCustomEdit::PostEditValue(Validate validate) {
    const KeysWait wait;
    if (validate == Validate::Yes) {
        const auto by_code = AsUserAction(false);
        if (!ValidateEdit())
            return;
    }
    if (IsReleased())
        return;

    const InScope posting(is_posting_, true);
    if (IsInplace()) {
        OnPostEditValue(*this);
        SetModifiedAfterEnter(false);
    } else if (CanPostEditValue()) {
        StoreInBinding();
    }
}

void TqvCustomEdit::StoreInBinding() {
    try {
        binding_->StoreValue(EditValue());
    } catch (...) {
        ReturnToError();
        throw;
    }
    modified_.IsPostDue = false;
    has_posted_ = true;
}

}  // namespace kwv

#include "library/editors/description/edit_data_binding.h"

#include "library/editors/control/custom_edit.h"

namespace kwv {

TqvEditDataBinding::TqvEditDataBinding(TqvCustomEdit& edit,
                                       std::unique_ptr<TqvCustomEditDefaultValuesProvider> provider)
    : edit_(edit), provider_(std::move(provider)) {}

TPersistent* TqvEditDataBinding::GetOwner() const { return &edit_; }

void TqvEditDataBinding::DefaultValuesChanged() {
    if (edit_.RepositoryItem())
        edit_.ApplyPropertiesChange();
    else
        edit_.Properties().Changed();
}

bool TqvEditDataBinding::StartEditing() {
    edit_.SetModified(true);
    return true;
}

// An editor that is left is validated first, and isn't modified then. Its value is still to be stored.
bool TqvEditDataBinding::GetEditing() const {
    return edit_.EditModified() || (edit_.IsDataBound() && edit_.IsPostDue());
}
bool TqvEditDataBinding::GetModified() const { return edit_.EditModified(); }

bool TqvEditDataBinding::IsValueUnmodified() const {
    return edit_.Is(ComponentState::Designing) || !edit_.EditModified();
}

void TqvEditDataBinding::DisplayTextChanged() {
    if (edit_.Focused())
        edit_.SetModified(true);
}

void TqvEditDataBinding::RevertState() { edit_.RestoreEditValue(); }

Variant TqvEditDataBinding::GetStoredValue() const { return edit_.EditValue(); }
Variant TqvEditDataBinding::GetStoredDisplayValue() const { return edit_.ComposeDisplayText(); }

void TqvEditDataBinding::StoreDisplayValue(const Variant& display_value) {
    edit_.SetInnerEditDisplayValue(display_value);
}

void TqvEditDataBinding::RefreshDisplayValue() { edit_.SynchronizeDisplayValue(); }

}  // namespace kwv

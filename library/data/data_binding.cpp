#include "library/data/data_binding.h"

namespace kwv {

namespace {

void Call(const std::function<void()>& event) {
    if (event)
        event();
}

}  // namespace

void TqvCustomDataBinding::SetInnerControl(TWinControl* control) {
    if (inner_control_ == control)
        return;
    inner_control_ = control;
    InnerControlAssigned();
}

void TqvCustomDataBinding::SetReadOnly(bool value) {
    if (is_read_only_ == value)
        return;
    is_read_only_ = value;
    NotifyStateChange();
}

void TqvCustomDataBinding::NotifyDataChange() { Call(OnDataChange); }
void TqvCustomDataBinding::NotifyStateChange() { Call(OnStateChange); }
void TqvCustomDataBinding::NotifyUpdateData() { Call(OnUpdateData); }

}  // namespace kwv

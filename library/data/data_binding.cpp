#include "library/data/data_binding.h"

namespace kwv {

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

void TqvCustomDataBinding::NotifyDataChange() { OnDataChange(); }
void TqvCustomDataBinding::NotifyStateChange() { OnStateChange(); }
void TqvCustomDataBinding::NotifyUpdateData() { OnUpdateData(); }

}  // namespace kwv

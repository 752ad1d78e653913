#include "library/foundation/controls/control_child_component.h"

#include "library/foundation/controls/control.h"
#include "platform/objects/class_info.h"

namespace kwv {

const ClassInfo& TqvControlChildComponent::Info() {
    static const ClassInfo info("TqvControlChildComponent", &TComponent::Info());
    return info;
}

void TqvControlChildComponent::SetControl(TqvControl* control) { control_ = control; }

TComponent* TqvControlChildComponent::GetParentComponent() const { return control_.Get(); }

void TqvControlChildComponent::SetParentComponent(TComponent* value) {
    if (auto* const control = dynamic_cast<TqvControl*>(value))
        control->AddChildComponent(*this);
}

void TqvControlChildComponent::BeforeDestruction() {
    if (control_)
        control_->RemoveChildComponent(*this);
    TComponent::BeforeDestruction();
}

}  // namespace kwv

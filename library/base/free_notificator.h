// Tells whoever isn't a component that a component dies.
#pragma once

#include "platform/base/event.h"
#include "platform/objects/component.h"

namespace kwv {

class TqvFreeNotificator : public TComponent {
public:
    using TComponent::TComponent;

    Event<TComponent& /*component*/> OnComponentFreed;

    void AddSender(TComponent* component) {
        if (component)
            component->FreeNotification(*this);
    }
    void RemoveSender(TComponent* component) {
        if (component)
            component->RemoveFreeNotification(*this);
    }

protected:
    void Notification(TComponent& component, Operation operation) override {
        TComponent::Notification(component, operation);
        if (operation == Operation::Remove && OnComponentFreed)
            OnComponentFreed(component);
    }
};

}  // namespace kwv

// A component that belongs to a control without being one: the views and levels of a grid.
#pragma once

#include "platform/objects/component.h"

namespace kwv {

class TqvControl;

class TqvControlChildComponent : public TComponent {
public:
    using TComponent::TComponent;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvControl* Control() const { return control_.Get(); }
    virtual void SetControl(TqvControl* control);

    TComponent* GetParentComponent() const override;
    void SetParentComponent(TComponent* value) override;

protected:
    void BeforeDestruction() override;

private:
    WeakLink<TqvControl> control_;
};

}  // namespace kwv

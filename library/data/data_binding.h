// What connects a list or another simple control to the value that it shows. This one has no value of its own: whatever
// a control can be bound to derives from it.
#pragma once

#include "library/base/interfaced_persistent.h"
#include "library/data/values/value_source.h"
#include "platform/base/event.h"
#include "platform/values/variant.h"

namespace kwv {

class TAction;
class TComponent;
class TWinControl;

class TqvCustomDataBinding : public TqvInterfacedPersistent {
public:
    TqvCustomDataBinding(TPersistent* owner, TComponent* bound_component)
        : TqvInterfacedPersistent(owner), bound_component_(bound_component) {}

    // The owner shows the value anew, follows what is allowed now, writes its value back.
    Event<> OnDataChange, OnStateChange, OnUpdateData;

    TComponent* BoundComponent() const { return bound_component_; }
    TWinControl* InnerControl() const { return inner_control_; }
    void SetInnerControl(TWinControl* control);

    virtual bool FetchReadOnly() const { return is_read_only_; }
    virtual void SetReadOnly(bool value);
    virtual bool IsModifiable() const { return !FetchReadOnly(); }
    virtual bool IsControlReadOnly() const { return FetchReadOnly(); }
    virtual bool TryModify() { return IsModifiable(); }  // false: the owner swallows the key

    virtual bool HasDataLink() const { return false; }
    virtual bool IsDataLinkActive() const { return false; }
    virtual bool HasStoredValue() const { return true; }
    virtual Variant ReadStoredValue(TqvEditValueSource, bool /*focused*/) { return Variant::Null(); }
    virtual void WriteStoredValue(TqvEditValueSource, const Variant&) {}
    virtual void RefreshDisplay() {}  // after Escape and after loading
    virtual void CommitOnExit() {}    // an exception keeps the focus in the owner

    // The owner offers its actions here first. Both answer whether the binding has dealt with the action.
    virtual bool ExecuteAction(TAction&) { return false; }
    virtual bool UpdateAction(TAction&) { return false; }

protected:
    virtual void NotifyDataChange();
    virtual void NotifyStateChange();
    virtual void NotifyUpdateData();
    virtual void InnerControlAssigned() {}

private:
    TComponent* bound_component_;
    TWinControl* inner_control_ = nullptr;
    bool is_read_only_ = false;
};

// The binding of a control that keeps its value itself.
class TqvDataBinding : public TqvCustomDataBinding {
public:
    using TqvCustomDataBinding::TqvCustomDataBinding;
};

}  // namespace kwv

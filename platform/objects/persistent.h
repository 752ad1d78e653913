// The root of everything that has published properties, can be assigned, stored and looked up by its class.
#pragma once

#include "platform/base/errors.h"
#include "platform/base/event.h"
#include "platform/base/weak_link.h"

#include <functional>

namespace kwv {

class ClassInfo;
class PropertyWriter;
class ExtraEntries;

class TPersistent : public EventOwner, public Linkable {
public:
    virtual ~TPersistent() = default;

    static const ClassInfo& Info();
    virtual const ClassInfo& Class() const { return Info(); }

    // Takes over the values of another object. A source that this class doesn't know is asked to write itself
    // into the target; if it can't either, that is an EConvertError.
    virtual void Assign(const TPersistent& source);

    virtual TPersistent* GetOwner() const { return nullptr; }

    // Names the entries of the stored form that are no properties. See object_text.h.
    virtual void DefineProperties(ExtraEntries&) {}

protected:
    virtual void AssignTo(TPersistent& target) const;
};

using TNotifyEvent = Event<TPersistent& /*sender*/>;

}  // namespace kwv

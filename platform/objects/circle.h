// A tree of components has no circles.
#pragma once

#include "platform/objects/component.h"

namespace kwv {

// Raises when the parent is the component itself, or stands in it. Ask before the component leaves its present place.
inline void RefuseCircle(const TComponent& component, const TComponent* parent) {
    for (; parent; parent = parent->GetParentComponent())
        if (parent == &component)
            throw EInvalidOperation(u"%1 can't stand in itself"_tr.arg(component.Name()));
}

}  // namespace kwv

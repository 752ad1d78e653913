// The usual published properties and events of a container, to begin the table of its class.
#pragma once

#include "library/foundation/containers/container.h"
#include "platform/controls/published.h"

namespace kwv {

// The four styles, which take the place of Color and Font. A container has no Caption.
const ClassInfo& UsualContainerProperties();

template <class T>
Describe<T> DescribeContainer(const char* name, const ClassInfo& parent) {
    return DescribeControl<T>(name, parent).Include(UsualContainerProperties());
}

}  // namespace kwv

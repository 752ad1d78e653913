// What editors and the library's list boxes have in common.
#pragma once

#include "library/foundation/containers/container.h"

namespace kwv {

class TqvCustomEditContainer : public TqvContainer {
public:
    using TqvContainer::TqvContainer;
};

}  // namespace kwv

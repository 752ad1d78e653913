// The parts of a component that have no life of their own: its options, styles and properties.
#pragma once

#include "platform/objects/persistent.h"

namespace kwv {

class TqvInterfacedPersistent : public TPersistent {
public:
    explicit TqvInterfacedPersistent(TPersistent* owner) : owner_(owner) {}
    TPersistent* GetOwner() const override { return owner_; }

private:
    TPersistent* owner_;
};

}  // namespace kwv

// A collection whose items live on when it takes over another one, so that links to them stay good.
#pragma once

#include "platform/objects/collection.h"

namespace kwv {

class TqvCollection : public TCollection {
public:
    using TCollection::TCollection;
    void Assign(const TPersistent& source) override;
};

}  // namespace kwv

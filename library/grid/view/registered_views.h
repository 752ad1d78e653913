// The classes of views that there are to choose from, and that stored forms may name.
#pragma once

#include "library/base/registered_classes.h"

namespace kwv {

// Sorted by their descriptions, with those that begin with "DB" last.
class TqvGridRegisteredViews : public TqvRegisteredClasses {
public:
    TqvGridRegisteredViews();

protected:
    int Compare(const Entry& a, const Entry& b) const override;
};

TqvGridRegisteredViews& GetGridRegisteredViews();

}  // namespace kwv

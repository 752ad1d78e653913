// What the filter builder knows of one item of its link component. The conditions on that item share it.
#pragma once

#include "library/editors/description/filter_helper.h"

namespace kwv {

class IqvFilterControl;

struct FilterItem {
    // The properties stand in for an item that has none.
    FilterItem(const IqvFilterControl& items, int index, const TqvCustomEditProperties& default_properties);

    TPersistent* Link;  // It is only compared: the item may be gone.
    QString Caption;
    const TqvValueType* ValueType;                       // Null when it has none.
    WeakLink<const TqvCustomEditProperties> Properties;  // The item's own.
    const TqvCustomFilterEditHelper& Helper;
    TqvFilterControlOperators AllowedOperators;

    // Those of its value editor. They also paint the values that aren't being edited.
    std::unique_ptr<TqvCustomEditProperties> EditProperties;
};

}  // namespace kwv

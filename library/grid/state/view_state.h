// A view's state as it is stored: its objects, each with the values that it lists.
#pragma once

#include "platform/base/weak_link.h"
#include "platform/objects/persistent.h"

#include <algorithm>
#include <utility>
#include <vector>

namespace kwv {

struct ObjectState {
    QString Name, Class;
    std::vector<std::pair<QString, Variant>> Values;
    // The last two are known only of a state that was taken from its object.
    WeakLink<TPersistent> Object = {};
    bool HasPublishedValues = false;
};

// The view comes first.
using ViewState = std::vector<ObjectState>;

// As a text, which is empty when there is none.
inline QString ValueOf(const ObjectState& state, QStringView key) {
    const auto found = std::ranges::find_if(
        state.Values, [&](const auto& value) { return value.first.compare(key, Qt::CaseInsensitive) == 0; });
    return found == state.Values.end() ? QString() : found->second.ToString();
}

}  // namespace kwv

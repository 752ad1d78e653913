// The limits of a control's size as a published property: "Constraints.MinWidth = 560".
#pragma once

#include "platform/base/fields_of.h"
#include "platform/windows/control.h"

namespace kwv {

template <>
struct FieldsOf<TSizeConstraints> {
    static constexpr std::tuple Fields{
        FieldOf{"MaxHeight", &TSizeConstraints::MaxHeight}, FieldOf{"MaxWidth", &TSizeConstraints::MaxWidth},
        FieldOf{"MinHeight", &TSizeConstraints::MinHeight}, FieldOf{"MinWidth", &TSizeConstraints::MinWidth}};
};

}  // namespace kwv

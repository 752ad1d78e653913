// Whether a control can be used.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

// Whether the control and all that it stands in are enabled. Otherwise nothing in it can be clicked or typed into, and
// it looks disabled, whatever its own Enabled says. CM_ENABLEDCHANGED tells of both.
inline bool IsEnabledInEffect(const TControl& control) {
    const TControl* each = &control;
    while (each && each->Enabled())
        each = each->Parent();
    return !each;
}

}  // namespace kwv

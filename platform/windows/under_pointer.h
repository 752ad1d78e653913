// What a control asks about the pointer.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

// Whether the pointer is over the control or over one that stands in it, and nothing else lies above them there.
bool IsUnderPointer(const TWinControl& control);

}  // namespace kwv

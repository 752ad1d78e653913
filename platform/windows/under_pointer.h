// What a control asks about the pointer.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

// Whether the pointer is over the control or over one that stands in it, and nothing else lies above them there.
bool IsUnderPointer(const TWinControl& control);

// The innermost control at a point of the screen as if the form weren't there, which moves along with the pointer.
TControl* ControlBehind(const TCustomForm* form, TPoint screen);

}  // namespace kwv

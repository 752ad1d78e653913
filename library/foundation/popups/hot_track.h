// What lights up below the mouse.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

// The mouse is on the control itself, and its form is the active one or has opened the popup that is.
bool CanControlHotTrack(const TWinControl& control);

}  // namespace kwv

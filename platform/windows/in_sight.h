// What a person sees of a control.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

// Whether anything shows of a rectangle of the screen that belongs to the control's content. The control, its parents
// or the widgets of a host may be too small for it, or have scrolled it away. An empty one stands for a point.
bool IsInSight(const TWinControl& control, const TRect& screen);

}  // namespace kwv

// After a press: does the person click, or begin to drag?
#pragma once

#include "platform/windows/win_control.h"

enum class DragDetection { Click, Drag, Cancelled };

// Waits until the mouse has left the surroundings of the point (on the screen), the button is released, or Esc is
// pressed. The control may be gone afterwards.
DragDetection DetectMouseDrag(TWinControl& control, TPoint pressed_at);

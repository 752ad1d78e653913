// What the screens offer: the part that windows may cover, without task bar and docks, and how sharp they are. See also
// Desk::WorkArea.
#pragma once

#include "platform/drawing/geometry.h"

namespace kwv {

// Moves a rectangle into the work area of the screen nearest to a point. Of one that is too large, the upper left
// corner stays in sight.
TRect MoveRectIntoWorkArea(const TRect& rect, TPoint near);

// Pixels for one unit of length on the sharpest screen, rounded up. For a picture that is drawn before its window
// shows.
int SharpestScreenScale();

}  // namespace kwv

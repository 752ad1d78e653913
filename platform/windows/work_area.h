// The part of a screen that windows may cover: without task bar and docks. See also Desk::WorkArea.
#pragma once

#include "platform/drawing/geometry.h"

namespace kwv {

class TControl;

// Moves a rectangle into the work area of the screen nearest to a point. Of one that is too large, the upper left
// corner stays in sight.
TRect MoveRectIntoWorkArea(const TRect& rect, TPoint near);

// The point, or the nearest one at which a popup is as large as the window of its owner. On a screen of another scale
// it isn't.
TPoint NearestInScaleOf(const TControl* owner, TPoint point);

}  // namespace kwv

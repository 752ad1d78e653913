// The sign of scrolling with the mouse: a point, and an arrow for each way that is open.
#pragma once

#include "platform/drawing/canvas.h"

#include <QPainterPath>

namespace kwv {

QPainterPath ScrollMark(TPoint center, SideSet ways);

}  // namespace kwv

// The sign of scrolling with the mouse: a point, and an arrow for each way that is open.
#pragma once

#include "platform/drawing/canvas.h"

#include <QCursor>
#include <QPainterPath>

namespace kwv {

QPainterPath ScrollMark(TPoint center, SideSet ways);

// A cursor of 32 × 32 pixels, black with a white edge: it shows on any ground.
QCursor CursorFromPath(const QPainterPath& path, TPoint hot_spot);

}  // namespace kwv

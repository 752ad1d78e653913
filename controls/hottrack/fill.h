// Lines, frames and gradients here are all filled rectangles: unlike a pen they cover whole pixels on any scale.
#pragma once

#include "platform/drawing/geometry.h"
#include "platform/values/colors.h"

#include <QPainter>

namespace kwv::hottrack {

inline void Fill(QPainter& painter, const TRect& rect, TColor color) { painter.fillRect(rect.ToQt(), ToQt(color)); }

inline void FillPixel(QPainter& painter, int x, int y, TColor color) { Fill(painter, {x, y, x + 1, y + 1}, color); }

}  // namespace kwv::hottrack

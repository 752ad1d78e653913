// The clock beside a calendar.
#pragma once

#include "platform/drawing/canvas.h"

#include <QTime>

namespace kwv {

void DrawClockFace(TCanvas& canvas, const TRect& rect, QTime time, TColor color);

}  // namespace kwv

// The clock beside a calendar.
#pragma once

#include "platform/drawing/canvas.h"

#include <QTime>

void DrawClockFace(TCanvas& canvas, const TRect& rect, QTime time, TColor color);

// Rectangles filled with a run of colours.
#pragma once

#include "platform/drawing/geometry.h"
#include "platform/values/colors.h"

class QPainter;

namespace kwv::hottrack {

// Where the start colour lies and which way it turns into the end colour. A box has the start colour in its
// centre; where it is called wide or high, the centre is a bar.
enum class Gradient {
    DownRight,
    UpRight,
    Up,
    FromMiddleRow,
    WideBox,
    ToLeft,
    FromMiddleColumn,
    HighBox,
    Box,
    LargeBox,
};

// The band step makes the bands coarser: up to 8 it is the least number of steps in a band, above it about the
// number of bands.
void DrawGradient(QPainter& painter, const TRect& rect, Gradient gradient, TColor start, TColor end, int band_step = 1);

// Only the outermost two pixels of the same gradient.
void FillGradientInFrame(QPainter& painter, const TRect& rect, Gradient gradient, TColor start, TColor end);

}  // namespace kwv::hottrack

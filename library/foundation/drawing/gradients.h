// Gradients, and the dots by which a thing is gripped.
#pragma once

#include "platform/drawing/canvas.h"

namespace kwv {

inline void FillRectWithGradient(TCanvas& canvas, const TRect& rect, TColor from, TColor to, bool horizontal) {
    canvas.Gradient(rect, from, to, horizontal);
}

// One row of dots: downwards for a horizontal bar, else to the right. clDefault: the colours of the Office11 look.
void DrawOffice11GripDots(TCanvas& canvas, const TRect& rect, bool horizontal, TColor dark = clDefault,
                          TColor light = clDefault);
void DrawOffice11SizeGrip(TCanvas& canvas, const TRect& rect, TColor dark = clDefault, TColor light = clDefault);

}  // namespace kwv

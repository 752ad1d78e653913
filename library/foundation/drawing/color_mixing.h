// Colours made of others. System colours count with their present value.
#pragma once

#include "platform/values/colors.h"

namespace kwv {

TColor BlendColorsPercent(TColor color1, TColor color2, int percent);  // so much of the first one
TColor ScaleColorPercent(TColor color, int percent);                   // darker below 100
bool IsReadableOn(TColor ground, TColor text);
// Button face, highlight and window colour by weights, which may be negative. Where the face is black or white, as in
// schemes of high contrast, it is the highlight colour.
TColor GetLightSystemColor(int face_weight, int highlight_weight, int window_weight);

// The faces of flat buttons below the mouse, and while they are pressed: tints of the highlight colour.
inline TColor HotHighlightColor() { return GetLightSystemColor(-2, 30, 72); }
inline TColor PressedHighlightColor() { return GetLightSystemColor(14, 44, 40); }

}  // namespace kwv

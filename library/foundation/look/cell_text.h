// How the text of a cell lies in its rectangle.
#pragma once

#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/look/painter.h"

namespace kwv {

CanvasTextFlags TextFlagsOf(const TextCell& cell);
void DrawTextOf(TCanvas& canvas, const TextCell& cell, TColor color, TPoint shift = {});

}  // namespace kwv

// The signs at the left of rows: which one is the current one, what happens to it.
#pragma once

#include "library/foundation/look/painter.h"

namespace kwv {

void DrawIndicatorImage(TCanvas& canvas, const TRect& rect, IndicatorGlyph glyph);  // in the middle

}  // namespace kwv

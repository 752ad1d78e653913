// The five looks.
#pragma once

#include "library/foundation/look/painter.h"

namespace kwv {

const TqvPainter& StandardPainter();   // three-dimensional
const TqvPainter& FlatPainter();       // the same with single edges
const TqvPainter& UltraFlatPainter();  // frames of one colour
const TqvPainter& Office11Painter();   // gradients in the colours of the scheme
const TqvPainter& NativePainter();     // through the engine of visual_style.h, else Standard

}  // namespace kwv

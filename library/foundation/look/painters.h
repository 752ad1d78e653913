// The five looks.
#pragma once

#include "library/foundation/look/painter.h"

namespace kwv {

const TqvCustomLookAndFeelPainter& StandardPainter();   // three-dimensional
const TqvCustomLookAndFeelPainter& FlatPainter();       // the same with single edges
const TqvCustomLookAndFeelPainter& UltraFlatPainter();  // frames of one colour
const TqvCustomLookAndFeelPainter& Office11Painter();   // gradients in the colours of the scheme
const TqvCustomLookAndFeelPainter& NativePainter();     // through the engine of visual_style.h, else Standard

// The headers of the Office11 look, and its panels, are filled with a gradient from the first colour to the second.
TColor Office11HeaderColor();
TColor Office11HeaderBottomColor();

}  // namespace kwv

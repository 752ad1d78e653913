// Radio buttons of the painted looks, from one pattern in the colours of each.
#pragma once

#include "library/foundation/look/painter.h"

namespace kwv {

constexpr TSize RadioButtonImageSize = {13, 13};

void DrawRadioButtonImage(TCanvas& canvas, TPoint at, const TqvCustomLookAndFeelPainter& look,
                          const RadioButton& button);

}  // namespace kwv

// The small button with a plus or minus that opens and closes a branch in the Office11 look, 11 × 11 pixels.
#pragma once

#include "platform/drawing/bitmap.h"

namespace kwv {

constexpr TColor ExpandButtonLight = Rgb(158, 174, 191);  // its frame, from the upper left corner …
constexpr TColor ExpandButtonDark = Rgb(46, 70, 95);      // … to the lower right one

TBitmap Office11ExpandButton(bool expanded);

}  // namespace kwv

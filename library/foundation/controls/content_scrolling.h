// Scrolling with the middle button: a round mark shows where it was pressed, and the further the mouse is away from it,
// the faster the content moves.
#pragma once

#include "platform/drawing/geometry.h"

namespace kwv {

class TqvControl;

enum class ScrollDirection { None, Left, Right, Up, Down };

// Which way, and how fast: from 1, a step at every twelfth tick, to 12, one at every tick.
struct ContentScrolling {
    ScrollDirection Direction = ScrollDirection::None;
    int Speed = 0;
};
ContentScrolling ScrollingAt(TPoint offset, bool horizontally, bool vertically);

// Until the next press, Esc, or the release when the mouse was moved. The control may be gone afterwards.
void ScrollContentByMouse(TqvControl& control);

}  // namespace kwv

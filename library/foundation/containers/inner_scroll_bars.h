// Library scroll bars that lie exactly over the strips which an inner control keeps free for them.
#pragma once

#include "library/foundation/controls/scroll_bar.h"

namespace kwv {

// Places the bar on its parent, over the strip; hidden with it, or where it doesn't fit into the parent.
void PlaceOverStrip(TqvScrollBar& bar, const ScrollStrip& strip);
void FollowStripValues(TqvScrollBar& bar, const ScrollStrip& strip);
// The square between two bars that both show, in the coordinates of their parent; empty otherwise.
TRect SquareBetween(const TqvScrollBar& horizontal, const TqvScrollBar& vertical);

}  // namespace kwv

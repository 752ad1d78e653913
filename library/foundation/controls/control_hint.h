// Hints that a control shows at a place and a time of its own.
#pragma once

#include "platform/windows/hints.h"

namespace kwv {

// Asks Desk::OnShowHint, which may refuse the hint or want another text, place, colour or window. Answers whether to
// show it; window, rectangle (on the screen) and text are then as they were asked for.
bool PrepareControlHint(TControl& control, Owned<THintWindow>& window, TRect& rect, QString& text);

}  // namespace kwv

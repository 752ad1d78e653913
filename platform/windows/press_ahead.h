// A press in another form makes that the active one first. The form that is left may store what was typed there, and
// so move what the person has aimed at, as when both show the same records.
#pragma once

#include "platform/windows/messages.h"

namespace kwv {

class TWinControl;

// To the control below the mouse, before that: it is about to be pressed at this place.
constexpr int CM_PRESSAHEAD = CM_BASE + 203;

// Whether the press that has just come was told ahead. It is answered once.
bool WasToldAhead(const TWinControl& pressed);

}  // namespace kwv

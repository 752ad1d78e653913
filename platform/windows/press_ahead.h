// What a control hears of a press before it comes, or though it would come elsewhere.
//
// A press in another form makes that the active one first. The form that is left may store what was typed there, and
// so move what the person has aimed at, as when both show the same records. Where a window of Qt's holds several forms,
// Qt even moves the focus before it tells anybody of the press.
#pragma once

#include "platform/windows/messages.h"

namespace kwv {

class TWinControl;

// To the control below the mouse, before that: it is about to be pressed at this place.
constexpr int CM_PRESSAHEAD = CM_BASE + 203;

// To the control of the first press, when the second one of a double click finds another one below the mouse, which is
// named in Control. A result says that the first one has moved away, and is still meant.
constexpr int CM_PRESSAGAIN = CM_BASE + 204;

void TellAhead(TWinControl& pressed, TPoint screen, ShiftState shift);

// Whether the press that has just come was told ahead. It is answered once.
bool WasToldAhead(const TWinControl& pressed);

}  // namespace kwv

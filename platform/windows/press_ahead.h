// What a control hears of a press before it comes, or though it would come elsewhere.
//
// A press in another form makes that the active one first. The form that is left may store what was typed there, and
// so move what the person has aimed at, as when both show the same records. Where a window of Qt's holds several forms,
// Qt even moves the focus before it tells anybody of the press.
#pragma once

#include "platform/windows/messages.h"

namespace kwv {

class TWinControl;

void TellAhead(TWinControl& pressed, TPoint screen, ShiftState shift);

// Whether the press that has just come was told ahead. It is answered once.
bool WasToldAhead(const TWinControl& pressed);

}  // namespace kwv

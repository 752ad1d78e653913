// What an inner control tells its parent: WM_COMMAND with the notice. It comes back to the control as CN_COMMAND before
// the parent does its own part.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

inline void NotifyParent(TControl& control, int notice) {
    TMessage message;
    message.Msg = WM_COMMAND;
    message.WParam = notice;
    message.Control = &control;
    if (control.Parent())
        control.Parent()->Perform(message);
}

}  // namespace kwv

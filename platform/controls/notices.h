// What an inner control tells its parent: WM_COMMAND with the notice. It comes back to the control as CN_COMMAND before
// the parent does its own part.
#pragma once

#include "platform/windows/win_control.h"

namespace kwv {

inline void NotifyParent(TControl& control, int notice) {
    if (control.Parent())
        control.Parent()->Perform({.Msg = WM_COMMAND, .WParam = notice, .Control = &control});
}

}  // namespace kwv

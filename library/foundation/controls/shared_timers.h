// Timers that belong to the program, because whoever they serve is no component.
#pragma once

#include "platform/windows/timer.h"

namespace kwv {

// Their owner. None while the program ends: then nothing is begun any more.
//
//     if (TComponent* const owner = SharedTimers())
//         timer = Create<TTimer>(owner);
TComponent* SharedTimers();

// Steps of start-up. Whoever began a timer ends it; those that are left are ended here, and the log says so.
void StartSharedTimers();
void StopSharedTimers();

}  // namespace kwv

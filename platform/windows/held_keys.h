// X11 repeats a key that is held down as a release and a press of the same time, and Qt takes most of these for real
// ones: a button would be clicked again and again. From the first call on, such a press is marked as a repetition, for
// all windows of the program, and such a release is left out.
#pragma once

#include "platform/windows/messages.h"

namespace kwv {

void MarkRepeatedKeys();

// Whether a WM_KEYDOWN comes of a key that has been held for a while. The first press may have gone to another control:
// what acts once for each press waits for the next one.
inline bool IsRepetition(const TMessage& key_down) { return key_down.LParam != 0; }

}  // namespace kwv

// X11 repeats a key that is held down as a release and a press of the same time, and Qt takes most of these for real
// ones: a button would be clicked again and again. From the first call on, such a press is marked as a repetition, for
// all windows of the program, and such a release is left out.
#pragma once

namespace kwv {

void MarkRepeatedKeys();

}  // namespace kwv

// The display as somebody outside the program works it.
#pragma once

#include "platform/drawing/geometry.h"

#include <QString>
#include <functional>

namespace kwv {

// Runs a command of xdotool's, and lets everything happen that it sets off.
void Outside(const QString& command);
// The beginning of a command: the pointer goes there.
QString ToolPointer(TPoint screen);
// Lets the program go on for so long.
void Wait(int milliseconds);
// Whether this comes true. A busy display takes its time.
bool Await(const std::function<bool()>& what, int milliseconds = 5000);

}  // namespace kwv

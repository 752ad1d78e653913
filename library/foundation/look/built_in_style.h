// The native look where the system offers none: every part that the library asks for, from one table.
#pragma once

#include "platform/drawing/visual_style.h"

namespace kwv {

std::unique_ptr<VisualStyleEngine> MakeBuiltInStyle();

void StartBuiltInStyle();
void StopBuiltInStyle();

}  // namespace kwv

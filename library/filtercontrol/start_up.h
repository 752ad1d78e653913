// What this folder does when the program starts.
#pragma once

#include "platform/base/start_up.h"

namespace kwv {

std::span<const StartStep> LibraryFilterControlStartUp();

}  // namespace kwv

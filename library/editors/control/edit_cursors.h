// The cursor that the editors add to those of the library.
#pragma once

#include "platform/windows/control.h"

namespace kwv {

// A mouse with its wheel between two arrows: turning the wheel here changes a value.
constexpr TCursor crEditMouseWheel = 4101;

// A step of start-up.
void RegisterEditCursors();

}  // namespace kwv

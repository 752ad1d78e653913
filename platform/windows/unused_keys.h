// A key that nothing in a popup has a use for may still mean the popup: F4 closes what F4 has opened.
#pragma once

#include "platform/windows/messages.h"

namespace kwv {

// Comes to the popup, with what WM_KEYDOWN had. Result: whether the key was of use.
constexpr int CM_UNUSEDKEY = CM_BASE + 201;

}  // namespace kwv

// A mask doesn't let an edit type a character by itself: it selects, replaces and moves the caret for it. In the scope
// of AsTyped all of that counts as typed, so that it's undone together with what was typed before and behind it.
#pragma once

#include "platform/base/scope.h"

namespace kwv {

inline bool counts_as_typed = false;  // there is one keyboard, so one for all edits will do

[[nodiscard]] inline InScope<bool> AsTyped(bool value = true) { return {counts_as_typed, value}; }

}  // namespace kwv

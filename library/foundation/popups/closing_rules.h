// When open popups close by themselves: at a press outside, when the control that opened them is hidden, disabled or
// gone, its window moves or closes, or the person turns to another window or program.
#pragma once

#include "platform/base/scope.h"

namespace kwv {

void StartClosingRules();
void StopClosingRules();

// While one lives, the activation only goes to a popup or comes back: other windows don't hear of it, and no popup
// closes for it.
class ActivationHeld {
public:
    ActivationHeld();

private:
    CountInScope held_;
};

}  // namespace kwv

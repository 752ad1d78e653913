// When open popups close by themselves: at a press outside, when the control that opened them is hidden, disabled, out
// of sight or gone, its window moves or closes, or the person turns to another window or program. What the program
// moves takes them along. The wheel scrolls nothing around them.
#pragma once

#include "platform/base/scope.h"

namespace kwv {

void StartClosingRules();
void StopClosingRules();

// While one lives, a popup opens or closes, and no other one closes because the activation follows it.
class ActivationHeld {
public:
    ActivationHeld();

private:
    CountInScope held_;
};

}  // namespace kwv

// Where somebody was typing when the program took the focus away for a while, as when it locks its window to save.
// Leaving an edit makes a whole value of what is half typed, and shows that in a form of its own: 12 for "12.", behind
// which 50 would make 1250.
#pragma once

#include "platform/windows/text_selection.h"

namespace kwv {

struct InterruptedTyping {
    QString Text;
    TextSelection Selection{};
};

// Nothing unless the control is an edit.
std::optional<InterruptedTyping> TypingIn(TWinControl* control);

// The value that has been made of the text, or that the program has set since. It is to be compared only.
QString ValueIn(TWinControl& edit);

enum class ValueSince : std::uint8_t { Same, Changed };
// Brings text and selection back. A value that the program has set meanwhile stays, and all of it is selected: the rest
// of a number isn't put into another one.
void GoOnTyping(TWinControl& edit, const InterruptedTyping& typing, ValueSince value);

}  // namespace kwv

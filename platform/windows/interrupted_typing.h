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

// Whether the program has taken the control away, or all that is around it: it is hidden or disabled. Whoever was in it
// hasn't left it, and goes on there when it is back.
bool IsTakenAway(const TWinControl& control);
// Whether it gets the focus by coming back. Nobody has chosen it, or gone on elsewhere in its form.
bool IsComingBack(const TWinControl& control);

// Nothing unless the control is an edit.
std::optional<InterruptedTyping> TypingIn(TWinControl* control);

// The value that has been made of the text, or that the program has set since. It is to be compared only.
QString ValueIn(TWinControl& edit);

enum class ValueSince : std::uint8_t { Same, Changed };
// Brings text and selection back. A value that the program has set meanwhile stays, and all of it is selected: the rest
// of a number isn't put into another one.
void GoOnTyping(TWinControl& edit, const InterruptedTyping& typing, ValueSince value);

// To an edit that shows a value. The first asks for it as a text, the second has a half typed Text shown again.
constexpr int CM_GETVALUETEXT = CM_BASE + 205;
constexpr int CM_SHOWHALFTYPED = CM_BASE + 206;

}  // namespace kwv

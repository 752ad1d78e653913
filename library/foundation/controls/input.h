// What a key, a character or a press means to controls that take text, search while one types, or are dragged from.
#pragma once

#include "platform/windows/control.h"

namespace kwv {

constexpr bool IsPrintableChar(QChar character) { return character >= u' '; }
constexpr bool IsPrintableOrBackspace(QChar character) { return IsPrintableChar(character) || character == u'\b'; }
constexpr bool IsTextModifyingChar(QChar character) {
    constexpr QChar ctrl_v(22), ctrl_x(24);
    return IsPrintableOrBackspace(character) || character == ctrl_v || character == ctrl_x;
}

// Signs and digits; with decimals also the locale's separator, and "e" in the scientific form.
enum class NumberInput { Integer, Decimal, Scientific };
bool IsNumericInputChar(QChar character, NumberInput kind);

// Keys that say what to do, and those of the numeric pad, digits included.
bool IsNonCharacterKey(int key);

bool IsLeftButtonOnly(ShiftState shift, bool allow_double);  // without any key
bool IsWithinDragThreshold(TPoint origin, TPoint at);        // still a click, no drag
bool IsWindowChainEnabled(const TControl& control);          // it, all its parents, and no modal form stands before it

}  // namespace kwv

// What Backspace takes. Accents and vowel signs are typed one by one, so it takes only the last of them, where Delete
// and the arrows treat a letter with all of its signs as one.
#pragma once

#include "platform/drawing/line_breaks.h"

#include <algorithm>

namespace kwv {

// Where it begins. The parts of a picture, a flag or a line break come together, and go together.
inline int StartOfLastTyped(QStringView text, int from) {
    const int start = PreviousCharacter(text, from);
    const auto comes_at_once = [](QChar part) {
        return part.isSurrogate() || IsLineBreak(part) || part == QChar(0x20E3) ||
               (part >= QChar(0xFE00) && part <= QChar(0xFE0F));
    };
    return std::ranges::any_of(text.first(from).sliced(start), comes_at_once) ? start : std::max(from - 1, 0);
}

}  // namespace kwv

// What an edit for one line takes of a text that has several.
#pragma once

#include "platform/drawing/line_breaks.h"

#include <algorithm>

namespace kwv {

// The first line that isn't blank: what is copied from a web page often begins with a line break.
inline QString LineToEnter(const QString& text) {
    const auto is_blank = [](QChar character) { return character.isSpace(); };
    const auto letter = std::ranges::find_if_not(text, is_blank);
    if (letter == text.end())
        return FirstLineOf(text);
    const auto line = std::find_if(std::reverse_iterator(letter), text.rend(), IsLineBreak).base();
    return FirstLineOf(text.sliced(line - text.begin()));
}

}  // namespace kwv

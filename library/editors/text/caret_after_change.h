// A program changes the text that somebody writes: it corrects a sign, adds a name or joins two lines.
#pragma once

#include <QString>
#include <optional>

namespace kwv {

// Where his caret belongs. None if less than half of what he has written is still there: then it is another text.
std::optional<int> CaretAfterChange(const QString& before, const QString& now, int caret);

}  // namespace kwv

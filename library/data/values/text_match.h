// How a search compares what was typed with the texts of records.
#pragma once

#include "platform/values/formats.h"

namespace kwv {

// Whether the text is the pattern, or begins with it; capitals don't matter. An empty pattern finds only empty texts.
inline bool TextMatchesPattern(const QString& text, const QString& pattern, bool partial) {
    return partial && !pattern.isEmpty() ? text.startsWith(pattern, Qt::CaseInsensitive) : SameText(text, pattern);
}

}  // namespace kwv

// What is wrong with a GIF, and how much of it may be overlooked.
#pragma once

#include "platform/base/errors.h"
#include "platform/base/library_texts.h"

// While it is true, a damaged picture shows what can still be read of it, and is marked as corrupted.
inline bool GifIgnoreCorruption = true;

[[noreturn]] inline void FailGif(const QString& text) { throw EInvalidGraphic(TranslateLibraryText(text)); }

inline void ReportCorruption(const QString& text) {
    if (!GifIgnoreCorruption)
        FailGif(text);
}

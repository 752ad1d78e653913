// What is wrong with a GIF, and how much of it may be overlooked.
#pragma once

#include "platform/base/errors.h"
#include "platform/base/library_texts.h"

namespace kwv {

// A GIF that can't be read, or not be written.
class EInvalidGraphicOperation : public EInvalidGraphic {
public:
    using EInvalidGraphic::EInvalidGraphic;
};

// While it is true, a damaged picture shows what can still be read of it, and is marked as corrupted.
inline bool GifIgnoreCorruption = true;

// The text may have a place for a number: "%.2x".
[[noreturn]] inline void FailGif(const QString& text, int number = 0) {
    const QString digits = QStringLiteral("%1").arg(number, 2, 16, QChar(u'0'));
    throw EInvalidGraphicOperation(TranslateLibraryText(text).replace(QStringLiteral("%.2x"), digits));
}

inline void ReportCorruption(const QString& text) {
    if (!GifIgnoreCorruption)
        FailGif(text);
}

}  // namespace kwv

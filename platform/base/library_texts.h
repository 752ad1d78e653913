// Texts of the library pass through this one slot. Whoever translates fills it at start-up; until then texts come back
// as they are.
#pragma once

#include "platform/base/listeners.h"

#include <QString>

namespace kwv {

using TextTranslator = std::function<QString(const QString& text)>;

QString TranslateLibraryText(const QString& text);
// The same for a literal, as the text of every exception is written: u"There is no handler %1"_tr.arg(name).
inline QString operator""_tr(const char16_t* text, std::size_t size) {
    return TranslateLibraryText(QString::fromUtf16(text, qsizetype(size)));
}
void SetLibraryTextTranslator(TextTranslator translator);  // none takes it away; tells the listeners

// Told whenever library texts may read differently from now on.
Listeners<>& LibraryTextsChanged();

}  // namespace kwv

// Texts of the library pass through this one slot. Whoever translates fills it at start-up; until then texts come back
// as they are.
#pragma once

#include "platform/base/listeners.h"

#include <QString>

namespace kwv {

using TextTranslator = std::function<QString(const QString& text)>;

QString TranslateLibraryText(const QString& text);
void SetLibraryTextTranslator(TextTranslator translator);  // none takes it away; tells the listeners

// Told whenever library texts may read differently from now on.
Listeners<>& LibraryTextsChanged();

}  // namespace kwv

#include "platform/base/library_texts.h"

namespace kwv {

namespace {

TextTranslator& Translator() {
    static TextTranslator translator;
    return translator;
}

}  // namespace

QString TranslateLibraryText(const QString& text) { return Translator() ? Translator()(text) : text; }

void SetLibraryTextTranslator(TextTranslator translator) {
    Translator() = std::move(translator);
    LibraryTextsChanged().Tell();
}

Listeners<>& LibraryTextsChanged() {
    static Listeners<> listeners;
    return listeners;
}

}  // namespace kwv

#include "library/editors/masks/characters.h"

#include "platform/values/number_keys.h"

#include <algorithm>

namespace kwv {

std::u32string CharactersOf(QStringView text) {
    std::u32string characters;
    characters.reserve(text.size());
    for (qsizetype i = 0; i < text.size(); ++i) {
        if (!text[i].isSurrogate())
            characters += text[i].unicode();
        else if (i > 0 && text[i].isLowSurrogate() && text[i - 1].isHighSurrogate())
            characters += QChar::surrogateToUcs4(text[i - 1], text[i]);
    }
    return characters;
}

QString TextOf(std::u32string_view characters) {
    qsizetype length = 0;
    for (const char32_t character : characters)
        length += Utf16Length(character);
    QString text(length, Qt::Uninitialized);
    QChar* end = text.data();
    for (const char32_t character : characters)
        for (const char16_t unit : QChar::fromUcs4(character))
            *end++ = unit;
    return text;
}

bool HasOnlyMaskSpaces(QStringView text) {
    return std::ranges::all_of(text, [](QChar unit) { return IsMaskSpace(unit.unicode()); });
}

char32_t PlainCharacter(char32_t typed) {
    return QChar::requiresSurrogates(typed) ? typed : PlainNumberCharacter(QChar(char16_t(typed))).unicode();
}

}  // namespace kwv

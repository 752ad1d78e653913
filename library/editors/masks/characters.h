// Masks count in whole characters (code points), while texts and selections count in UTF-16 units.
#pragma once

#include <QString>
#include <string>

namespace kwv {

// Half a surrogate pair is no character, and is left out.
std::u32string CharactersOf(QStringView text);
QString TextOf(std::u32string_view characters);
inline QString TextOf(char32_t character) { return TextOf({&character, 1}); }

constexpr int Utf16Length(char32_t character) { return QChar::requiresSurrogates(character) ? 2 : 1; }

constexpr bool IsAsciiDigit(char32_t character) { return character >= '0' && character <= '9'; }
constexpr bool IsAsciiLetter(char32_t character) {
    return (character >= 'a' && character <= 'z') || (character >= 'A' && character <= 'Z');
}
// What an expression ignores and `\s` stands for. The vertical tab isn't among them.
constexpr bool IsMaskSpace(char32_t character) {
    return character == 0 || character == '\t' || character == '\n' || character == '\f' || character == '\r' ||
           character == ' ';
}
bool HasOnlyMaskSpaces(QStringView text);

// What a key of a Chinese or Arabic keyboard stands for where a mask doesn't take the character itself: "1" for "１".
char32_t PlainCharacter(char32_t typed);

}  // namespace kwv

#include "library/editors/masks/character_set.h"

#include "library/editors/masks/characters.h"
#include "platform/values/formats.h"

namespace kwv::expression {
namespace {

std::optional<char32_t> FixedCharacterOf(const CharacterItem& item) {
    switch (item.Kind) {
        case CharacterKind::Symbol: return item.First;
        case CharacterKind::DateSeparator: return FormatSettings().DateSeparator.unicode();
        case CharacterKind::TimeSeparator: return FormatSettings().TimeSeparator.unicode();
        default: return std::nullopt;
    }
}

bool Contains(const CharacterItem& item, char32_t character, bool case_insensitive) {
    switch (item.Kind) {
        case CharacterKind::Symbol:
            return character == item.First ||
                   (case_insensitive && QChar::toUpper(character) == QChar::toUpper(item.First));
        case CharacterKind::DateSeparator:
        case CharacterKind::TimeSeparator: return character == FixedCharacterOf(item);
        case CharacterKind::Range: return character >= item.First && character <= item.Last;
        case CharacterKind::Any: return true;
        case CharacterKind::Digit: return IsAsciiDigit(character);
        case CharacterKind::Word: return IsAsciiLetter(character) || IsAsciiDigit(character) || character == '_';
        case CharacterKind::Space: return IsMaskSpace(character);
    }
    return false;
}

}  // namespace

bool CharacterSet::Accepts(char32_t& character, bool case_insensitive) const {
    for (const CharacterItem& item : Items) {
        if (Contains(item, character, case_insensitive) == item.Inverse)
            continue;
        if (!Inverse && item.Kind == CharacterKind::Symbol)
            character = item.First;
        return !Inverse;
    }
    return Inverse;
}

std::optional<char32_t> CharacterSet::FixedCharacter() const {
    return IsEnumeration ? std::nullopt : FixedCharacterOf(Items.front());
}

}  // namespace kwv::expression

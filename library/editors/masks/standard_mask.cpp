#include "library/editors/masks/standard_mask.h"

#include "library/editors/masks/characters.h"
#include "platform/values/formats.h"

#include <algorithm>

namespace kwv {
namespace {

// clang-format off
constexpr struct {
    char32_t Sign;
    MaskPositionKind Kind;
    bool Optional;
} InputPositions[] = {
    {'L', MaskPositionKind::Letter,        false},
    {'l', MaskPositionKind::Letter,        true},
    {'A', MaskPositionKind::LetterOrDigit, false},
    {'a', MaskPositionKind::LetterOrDigit, true},
    {'C', MaskPositionKind::Any,           false},
    {'c', MaskPositionKind::Any,           true},
    {'0', MaskPositionKind::Digit,         false},
    {'9', MaskPositionKind::Digit,         true},
    {'#', MaskPositionKind::DigitOrSign,   true},
};
// clang-format on

}  // namespace

bool MaskPosition::Accepts(char32_t& character) const {
    if (Case != MaskCase::AsTyped && IsAsciiLetter(character))
        character = Case == MaskCase::Upper ? QChar::toUpper(character) : QChar::toLower(character);
    switch (Kind) {
        case MaskPositionKind::Literal: return character == Literal;
        case MaskPositionKind::Letter: return IsAsciiLetter(character);
        case MaskPositionKind::LetterOrDigit: return IsAsciiLetter(character) || IsAsciiDigit(character);
        case MaskPositionKind::Any: return !QChar::isSurrogate(character);
        case MaskPositionKind::Digit: return IsAsciiDigit(character);
        case MaskPositionKind::DigitOrSign: return IsAsciiDigit(character) || character == '+' || character == '-';
    }
    return false;
}

// --- reading the mask

void TqvStandardMask::AssignMask(const QString& mask) {
    const std::u32string signs = CharactersOf(mask);
    Clear();
    mask_ = mask;
    std::u32string_view rest = signs;
    const auto take = [&rest](std::u32string_view beginning) {
        const bool found = rest.starts_with(beginning);
        rest.remove_prefix(found ? beginning.size() : 0);
        return found;
    };

    right_aligned_ = take(U"!");
    MaskCase letter_case = MaskCase::AsTyped;
    while (!rest.empty() && !TakeSettings(rest)) {
        if (take(U"<>")) {
            letter_case = MaskCase::AsTyped;
        } else if (take(U"<")) {
            letter_case = MaskCase::Lower;
        } else if (take(U">")) {
            letter_case = MaskCase::Upper;
        } else if (!take(U"\\")) {
            AddPosition(rest.front(), letter_case);
            rest.remove_prefix(1);
        } else if (!rest.empty()) {
            AddLiteral(rest.front());
            rest.remove_prefix(1);
        }
    }
}

// Only a suffix of exactly the form ";1" or ";1;*" holds settings.
bool TqvStandardMask::TakeSettings(std::u32string_view suffix) {
    const bool names_blank = suffix.size() == 4 && suffix[2] == ';';
    if ((suffix.size() != 2 && !names_blank) || suffix[0] != ';' || (suffix[1] != '0' && suffix[1] != '1'))
        return false;
    saves_literals_ = suffix[1] == '1';
    if (names_blank)
        blank_ = suffix[3];
    return true;
}

void TqvStandardMask::AddPosition(char32_t sign, MaskCase letter_case) {
    const auto input = std::ranges::find_if(InputPositions, [&](const auto& known) { return known.Sign == sign; });
    if (input != std::end(InputPositions))
        items_.push_back({input->Kind, 0, input->Optional, letter_case});
    else if (sign == '/')
        AddLiteral(FormatSettings().DateSeparator.unicode());
    else if (sign == ':')
        AddLiteral(FormatSettings().TimeSeparator.unicode());
    else
        AddLiteral(sign);
}

// --- texts

QString TqvStandardMask::ApplyText(const QString& text, MaskCaseUse case_use, MaskedTextKind kind) const {
    std::u32string characters = CharactersOf(text), masked = EmptyCharacters();
    if (right_aligned_)
        std::ranges::reverse(characters);
    const bool skips_literals = !saves_literals_ && kind == MaskedTextKind::Value;
    int used = 0;  // positions, counted from the side at which the text begins
    for (const char32_t character : characters) {
        for (int tried = used; tried < Count(); ++tried) {
            const int index = right_aligned_ ? Count() - 1 - tried : tried;
            const MaskPosition& position = items_[index];
            if (position.IsLiteral() && skips_literals)
                continue;
            if (char32_t converted = character; position.Accepts(converted))
                masked[index] = case_use == MaskCaseUse::Convert ? converted : character;
            else if (position.IsLiteral() || !IsBlankOrSpace(character))
                continue;
            used = tried + 1;
            break;
        }
    }
    return TextOf(masked);
}

QString TqvStandardMask::GetValueText(const QString& masked) const {
    std::u32string characters = CharactersOf(masked);
    std::size_t length = 0;
    for (std::size_t i = 0; i < std::min(characters.size(), items_.size()); ++i) {
        if (!items_[i].IsLiteral())
            characters[length++] = characters[i] == blank_ ? U' ' : characters[i];
        else if (saves_literals_)
            characters[length++] = characters[i];
    }
    return TextOf({characters.data(), length});
}

bool TqvStandardMask::IsFullValidText(const QString& masked) const {
    return std::ranges::equal(items_, CharactersOf(masked), [this](const MaskPosition& position, char32_t character) {
        const bool stays_blank = position.Optional && IsBlankOrSpace(character);
        return stays_blank || position.Accepts(character);
    });
}

QString TqvStandardMask::GetEmptyText() const { return TextOf(EmptyCharacters()); }

std::u32string TqvStandardMask::EmptyCharacters() const {
    std::u32string characters(items_.size(), blank_);
    for (std::size_t i = 0; i < items_.size(); ++i)
        if (items_[i].IsLiteral())
            characters[i] = items_[i].Literal;
    return characters;
}

}  // namespace kwv

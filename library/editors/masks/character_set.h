// The characters that one place of a regular expression takes.
#pragma once

#include <cstdint>
#include <optional>
#include <vector>

namespace kwv::expression {

enum class CharacterKind : std::uint8_t { Symbol, DateSeparator, TimeSeparator, Range, Any, Digit, Word, Space };

// A symbol, a range or a class. Separators are those of the locale at the moment of the test.
struct CharacterItem {
    CharacterKind Kind = CharacterKind::Symbol;
    char32_t First = 0;    // the symbol, or where the range begins
    char32_t Last = 0;     // where the range ends
    bool Inverse = false;  // \D, \W and \S
};

// One item on its own, or those between square brackets.
struct CharacterSet {
    std::vector<CharacterItem> Items;
    bool IsEnumeration = false;
    bool Inverse = false;  // [^…]

    // Only symbols can be matched in the other case, and then the character becomes the symbol.
    bool Accepts(char32_t& character, bool case_insensitive) const;
    // The character of a symbol or separator that stands on its own.
    std::optional<char32_t> FixedCharacter() const;
};

}  // namespace kwv::expression

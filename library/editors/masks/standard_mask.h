// A picture mask: a fixed row of positions, each a literal or a place for one character.
//
//     L l   an ASCII letter            0 9   a digit                 the second of each pair may stay blank
//     A a   that, or a digit           #     a digit, + or -, or blank
//     C c   any character              / :   the locale's date and time separator
//     > <   upper or lower case from here on, <> as typed            \x    the literal x
//
// A leading ! lays texts in from the right. A suffix ;0 or ;1 says whether the literals belong to the value, and ;0;*
// names the blank character too. Everything else is a literal: "!(999) 000-0000;0;*".
#pragma once

#include <QString>
#include <string>
#include <vector>

namespace kwv {

enum class MaskPositionKind : std::uint8_t { Literal, Letter, LetterOrDigit, Any, Digit, DigitOrSign };
enum class MaskCase : std::uint8_t { Upper, Lower, AsTyped };

struct MaskPosition {
    MaskPositionKind Kind = MaskPositionKind::Literal;
    char32_t Literal = 0;
    bool Optional = false;
    MaskCase Case = MaskCase::AsTyped;

    bool IsLiteral() const { return Kind == MaskPositionKind::Literal; }
    // Whatever it answers, an ASCII letter comes back in the position's case.
    bool Accepts(char32_t& character) const;
};

// What a text that is laid into a mask consists of. It matters only where the literals don't belong to the value.
enum class MaskedTextKind : std::uint8_t { Value, WithLiterals };
// Whether characters take the case that the mask asks for.
enum class MaskCaseUse : std::uint8_t { Convert, Keep };

class TqvStandardMask {
public:
    void AssignMask(const QString& mask);
    void Clear() { *this = {}; }

    const QString& Mask() const { return mask_; }
    int Count() const { return int(items_.size()); }
    const std::vector<MaskPosition>& Items() const { return items_; }
    char32_t Blank() const { return blank_; }
    bool IsRightAligned() const { return right_aligned_; }
    bool SavesLiterals() const { return saves_literals_; }

    // The masked text, one character for each position. Each character of `text` goes to the next position that takes
    // it, a blank or space to the next place for input; one that finds none is dropped.
    QString ApplyText(const QString& text, MaskCaseUse case_use, MaskedTextKind kind) const;
    // The value of a masked text: spaces for its blanks, and literals only if they are saved.
    QString GetValueText(const QString& masked) const;
    // Whether the text has a fitting character in each position that needs one.
    bool IsFullValidText(const QString& masked) const;
    QString GetEmptyText() const;
    QString GetEmptyValueText() const { return GetValueText(GetEmptyText()); }

private:
    bool TakeSettings(std::u32string_view suffix);
    void AddPosition(char32_t sign, MaskCase letter_case);
    void AddLiteral(char32_t literal) { items_.push_back({.Literal = literal}); }
    bool IsBlankOrSpace(char32_t character) const { return character == blank_ || character == ' '; }
    std::u32string EmptyCharacters() const;

    QString mask_;
    std::vector<MaskPosition> items_;
    char32_t blank_ = '_';
    bool right_aligned_ = false;
    bool saves_literals_ = true;
};

}  // namespace kwv

// The first step in compiling a regular expression: its text becomes tokens.
#pragma once

#include "library/editors/description/edit_strings.h"
#include "library/editors/masks/character_set.h"
#include "library/editors/masks/mask_errors.h"

namespace kwv::expression {

// Where something stands in the expression. Line 0 is nowhere.
struct Place {
    int Line = 0;
    int Column = 0;
};

enum class TokenKind : std::uint8_t { Item, Operator, Integer, Reference };

struct Token {
    TokenKind Kind = TokenKind::Item;
    char32_t Character = 0;  // the literal, the operator, or the letter or digit behind a backslash
    Place At;
    CharacterItem Item{};  // what the token matches
    int Number = 0;        // of an integer or a reference; one that is too large reads as the largest int

    bool IsOperator(char32_t sign) const { return Kind == TokenKind::Operator && Character == sign; }
};

// Raises EqvRegExprError with all faults that it finds. Square and curly brackets are closed in what it returns.
std::vector<Token> Tokenize(const QString& source);

// `subject` takes the place of "%s" in the text.
TqvRegExprError ErrorAt(Place place, StringOf<EditStrings> text, const QString& subject = {});

}  // namespace kwv::expression

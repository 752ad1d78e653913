#include "library/editors/masks/expression_tokens.h"

#include "library/base/fill_in.h"
#include "library/editors/masks/characters.h"
#include "platform/values/formats.h"

#include <algorithm>
#include <limits>

namespace kwv::expression {
namespace {

// clang-format off
constexpr struct {
    char32_t Letter;
    CharacterItem Item;
} Escapes[] = {
    {'d', {.Kind = CharacterKind::Digit}},
    {'D', {.Kind = CharacterKind::Digit, .Inverse = true}},
    {'w', {.Kind = CharacterKind::Word}},
    {'W', {.Kind = CharacterKind::Word, .Inverse = true}},
    {'s', {.Kind = CharacterKind::Space}},
    {'S', {.Kind = CharacterKind::Space, .Inverse = true}},
    {'a', {.First = '\a'}},
    {'e', {.First = 27}},
    {'f', {.First = '\f'}},
    {'n', {.First = '\n'}},
    {'r', {.First = '\r'}},
    {'t', {.First = '\t'}},
};
// clang-format on

std::optional<int> HexadecimalDigit(char32_t character) {
    const auto value = std::u32string_view(U"0123456789abcdef").find(QChar::toLower(character));
    return value == std::u32string_view::npos ? std::nullopt : std::optional(int(value));
}

class Tokenizer {
public:
    explicit Tokenizer(const QString& source) : source_(CharactersOf(source)) {}

    std::vector<Token> Run();

private:
    bool AtEnd() const { return index_ == source_.size(); }
    bool NextIs(char32_t character) const { return !AtEnd() && source_[index_] == character; }
    char32_t Read();
    // Passes over white space, and answers whether anything is left.
    bool SkipSpaces();

    void ReadMember(char32_t character);
    void ReadQuoted();
    void ReadEscape();
    void ReadHexadecimal(Place backslash);
    void ReadEnumeration();
    void ReadDash();
    void ReadCount();
    void ReadInteger(char32_t first_digit);

    void AddItem(CharacterKind kind, char32_t character) {
        tokens_.push_back({TokenKind::Item, character, last_, {kind, character}});
    }
    void AddLiteral(char32_t character, Place at) {
        tokens_.push_back({TokenKind::Item, character, at, {.First = character}});
    }
    void AddOperator(char32_t sign, Place at) { tokens_.push_back({TokenKind::Operator, sign, at, {.First = sign}}); }
    void Report(Place place, StringOf<EditStrings> text, const QString& subject = {}) {
        errors_.push_back(ErrorAt(place, text, subject));
    }
    Place BehindLast() const { return {last_.Line, last_.Column + 1}; }

    const std::u32string source_;
    std::size_t index_ = 0;
    Place last_{1, 0};  // of the character that was read last
    std::vector<Token> tokens_;
    TqvRegExprErrors errors_;
};

std::vector<Token> Tokenizer::Run() {
    int depth = 0;
    while (SkipSpaces()) {
        switch (const char32_t character = Read()) {
            case '(':
            case ')': depth += character == '(' ? 1 : -1; [[fallthrough]];
            case '*':
            case '+':
            case '?':
            case '|': AddOperator(character, last_); break;
            case '.': AddItem(CharacterKind::Any, character); break;
            case '[': ReadEnumeration(); break;
            case '{': ReadCount(); break;
            default: ReadMember(character);
        }
    }
    if (depth > 0)
        Report({}, "sqvRegExprMissing", u")"_s);
    if (depth < 0)
        Report({}, "sqvRegExprUnnecessary", u")"_s);
    if (!errors_.empty())
        throw EqvRegExprError(std::move(errors_));
    return std::move(tokens_);
}

char32_t Tokenizer::Read() {
    const char32_t character = source_[index_++];
    if (character == '\r')
        ++last_.Line;
    last_.Column = character == '\n' ? 0 : last_.Column + 1;
    return character;
}

bool Tokenizer::SkipSpaces() {
    while (!AtEnd() && IsMaskSpace(source_[index_]))
        Read();
    return !AtEnd();
}

// What means the same inside and outside of square brackets.
void Tokenizer::ReadMember(char32_t character) {
    switch (character) {
        case '\'': return ReadQuoted();
        case '\\': return ReadEscape();
        case '/': return AddItem(CharacterKind::DateSeparator, character);
        case ':': return AddItem(CharacterKind::TimeSeparator, character);
        default: return AddLiteral(character, last_);
    }
}

void Tokenizer::ReadQuoted() {
    while (!AtEnd()) {
        const char32_t character = Read();
        const Place at = last_;
        if (character == '\'') {
            if (!NextIs('\''))
                return;
            Read();
        }
        AddLiteral(character, at);
    }
    Report(BehindLast(), "sqvRegExprMissing", u" ' "_s);
}

void Tokenizer::ReadEscape() {
    if (AtEnd())
        return;
    const Place backslash = last_;
    const char32_t letter = Read();
    const auto escape = std::ranges::find_if(Escapes, [&](const auto& known) { return known.Letter == letter; });
    if (escape != std::end(Escapes)) {
        const bool is_literal = escape->Item.Kind == CharacterKind::Symbol;
        tokens_.push_back({TokenKind::Item, is_literal ? escape->Item.First : letter, backslash, escape->Item});
    } else if (letter >= '1' && letter <= '9') {
        tokens_.push_back({TokenKind::Reference, letter, backslash, {.First = letter}, int(letter - '0')});
    } else if (IsMaskSpace(letter)) {
        Report(last_, "sqvRegExprIncorrectSpace");
    } else if (letter == 'x') {
        ReadHexadecimal(backslash);
    } else {
        AddLiteral(letter == 'p' ? FormatSettings().DecimalSeparator.unicode() : letter, backslash);
    }
}

void Tokenizer::ReadHexadecimal(Place backslash) {
    char32_t code = 0;
    for (int digits = 0; digits < 2; ++digits) {
        if (AtEnd())
            return Report(BehindLast(), "sqvRegExprHexNumberExpected0");
        const char32_t character = Read();
        const std::optional<int> digit = HexadecimalDigit(character);
        if (!digit)
            return Report(last_, "sqvRegExprHexNumberExpected", TextOf(character));
        code = code * 16 + *digit;
    }
    AddLiteral(code, backslash);
}

void Tokenizer::ReadEnumeration() {
    AddOperator('[', last_);
    for (bool first = true; SkipSpaces(); first = false) {
        const char32_t character = Read();
        if (character == ']')
            return AddOperator(character, last_);
        if (character == '^' && first)
            AddOperator(character, last_);
        else if (character == '-' && !first)
            ReadDash();
        else
            ReadMember(character);
    }
    Report(BehindLast(), "sqvRegExprMissing", u"]"_s);
}

// It makes a range, unless it is the last member.
void Tokenizer::ReadDash() {
    const Place dash = last_;
    if (SkipSpaces() && NextIs(']'))
        AddLiteral('-', dash);
    else
        AddOperator('-', dash);
}

void Tokenizer::ReadCount() {
    AddOperator('{', last_);
    while (SkipSpaces()) {
        const char32_t character = Read();
        if (character == '}')
            return AddOperator(character, last_);
        if (character == ',')
            AddOperator(character, last_);
        else if (IsAsciiDigit(character))
            ReadInteger(character);
        else
            Report(last_, "sqvRegExprIllegalSymbol", character == '\'' ? u" ' "_s : TextOf(character));
    }
    Report(BehindLast(), "sqvRegExprMissing", u"}"_s);
}

void Tokenizer::ReadInteger(char32_t first_digit) {
    const Place at = last_;
    std::int64_t number = first_digit - '0';
    while (!AtEnd() && IsAsciiDigit(source_[index_]))
        number = std::min<std::int64_t>(number * 10 + (Read() - '0'), std::numeric_limits<int>::max());
    tokens_.push_back({.Kind = TokenKind::Integer, .Character = first_digit, .At = at, .Number = int(number)});
}

}  // namespace

std::vector<Token> Tokenize(const QString& source) { return Tokenizer(source).Run(); }

TqvRegExprError ErrorAt(Place place, StringOf<EditStrings> text, const QString& subject) {
    return {place.Line, place.Column, FillIn(EditString(text), subject)};
}

}  // namespace kwv::expression

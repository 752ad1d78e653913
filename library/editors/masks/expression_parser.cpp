#include "library/editors/masks/expression_parser.h"

#include "library/editors/masks/characters.h"
#include "platform/base/scope.h"

#include <algorithm>

namespace kwv::expression {
namespace {

constexpr int StatesOfBlock = 2;

// {n}, {n,} or {n,m}.
struct Count {
    int Least = 0;
    std::optional<int> Most;
};

// A block in brackets, as a reference finds it: open, with what has been read of it so far, or closed.
struct NumberedBlock {
    const std::vector<Alternative>* Open = nullptr;
    Element Closed;
};

// The alternative that is being read.
struct Sequence {
    Alternative& Elements;
    std::optional<int> LastBlock{};  // the number of the block that its last element is
};

class Parser {
public:
    explicit Parser(const std::vector<Token>& tokens) : tokens_(tokens) {}

    ParseTree Run();

private:
    bool AtEnd() const { return cursor_ == tokens_.size(); }
    const Token& Peek() const { return tokens_[cursor_]; }
    const Token& Take() { return tokens_[cursor_++]; }
    bool TakeOperator(char32_t sign);

    void ParseAlternatives(std::vector<Alternative>& alternatives);
    bool ParseAlternative(Alternative& elements);
    void ParseToken(Sequence& sequence, const Token& token);
    void ParseBlock(Sequence& sequence, const Token& bracket);
    void ParseReference(Sequence& sequence, const Token& reference);
    CharacterSet ParseEnumeration();
    void ParseRange(CharacterSet& set, const Token& first);
    void ParseQuantifier(Sequence& sequence, const Token& sign);
    void ParseCountQuantifier(Sequence& sequence, const Token& bracket);
    std::optional<Count> ParseCount();
    Element WriteOut(Element element, Count count);

    void AddCharacter(Sequence& sequence, CharacterSet set, const Token& token);
    int AddBlock(std::vector<Alternative> alternatives);
    bool CanMatchEmpty(Element element) const {
        return element.IsMissable() || tree_.Nodes[element.Node].CanMatchEmpty;
    }

    bool Spend(std::int64_t states);
    void SpendOn(const Token& token, int states);
    void Report(Place place, StringOf<EditStrings> text, const QString& subject = {}) {
        errors_.push_back(ErrorAt(place, text, subject));
    }
    void ReportIllegal(const Token& token) { Report(token.At, "sqvRegExprIllegalSymbol", TextOf(token.Character)); }
    [[noreturn]] void GiveUpAt(const Token& token);

    const std::vector<Token>& tokens_;
    std::size_t cursor_ = 0;
    ParseTree tree_;
    std::vector<NumberedBlock> blocks_;  // in the order of their opening brackets
    int nesting_ = 0;
    int spent_states_ = 0;
    TqvRegExprErrors errors_;
};

ParseTree Parser::Run() {
    std::vector<Alternative> alternatives;
    ParseAlternatives(alternatives);
    if (!errors_.empty())
        throw EqvRegExprError(std::move(errors_));
    AddBlock(std::move(alternatives));
    return std::move(tree_);
}

bool Parser::TakeOperator(char32_t sign) {
    if (AtEnd() || !Peek().IsOperator(sign))
        return false;
    ++cursor_;
    return true;
}

// --- alternatives and what stands in them

void Parser::ParseAlternatives(std::vector<Alternative>& alternatives) {
    while (ParseAlternative(alternatives.emplace_back())) {
    }
}

// Answers whether another alternative follows.
bool Parser::ParseAlternative(Alternative& elements) {
    const bool in_block = nesting_ > 0;
    if (AtEnd())
        Report({}, "sqvRegExprCantCreateEmptyAlt");
    else if (Peek().IsOperator('|'))
        Report(Peek().At, "sqvRegExprCantCreateEmptyAlt");
    else if (in_block && Peek().IsOperator(')'))
        Report(Peek().At, "sqvRegExprCantCreateEmptyBlock");

    Sequence sequence{elements};
    while (!AtEnd()) {
        if (TakeOperator('|'))
            return true;
        if (in_block && TakeOperator(')'))
            return false;
        ParseToken(sequence, Take());
    }
    return false;
}

void Parser::ParseToken(Sequence& sequence, const Token& token) {
    switch (token.Kind) {
        case TokenKind::Item: return AddCharacter(sequence, {.Items = {token.Item}}, token);
        case TokenKind::Reference: return ParseReference(sequence, token);
        case TokenKind::Integer: return Report(token.At, "sqvRegExprIllegalIntegerValue");
        case TokenKind::Operator: break;
    }
    switch (token.Character) {
        case '(': return ParseBlock(sequence, token);
        case '[': return AddCharacter(sequence, ParseEnumeration(), token);
        case '*':
        case '+':
        case '?': return ParseQuantifier(sequence, token);
        case '{': return ParseCountQuantifier(sequence, token);
        case ',': return;  // the rest of a count that has been reported
        default: return ReportIllegal(token);
    }
}

void Parser::ParseBlock(Sequence& sequence, const Token& bracket) {
    if (nesting_ == MaxNesting)
        GiveUpAt(bracket);
    SpendOn(bracket, StatesOfBlock);
    const CountInScope nested(nesting_);
    const int number = int(blocks_.size());
    std::vector<Alternative> alternatives;
    blocks_.push_back({&alternatives, {}});
    ParseAlternatives(alternatives);
    blocks_[number] = {nullptr, {AddBlock(std::move(alternatives))}};
    sequence.Elements.push_back(blocks_[number].Closed);
    sequence.LastBlock = number;
}

void Parser::ParseReference(Sequence& sequence, const Token& reference) {
    if (reference.Number > int(blocks_.size()))
        return Report(reference.At, "sqvRegExprTooBigReferenceNumber");
    const NumberedBlock& block = blocks_[reference.Number - 1];
    const Element copy = block.Open ? Element{AddBlock(*block.Open)} : block.Closed;
    SpendOn(reference, tree_.Nodes[copy.Node].States);
    sequence.Elements.push_back(copy);
    sequence.LastBlock.reset();
}

CharacterSet Parser::ParseEnumeration() {
    CharacterSet set{.Items = {}, .IsEnumeration = true, .Inverse = TakeOperator('^')};
    if (Peek().IsOperator(']'))
        Report(Peek().At, "sqvRegExprCantCreateEmptyEnum");
    while (!TakeOperator(']')) {
        const Token& member = Take();
        if (Peek().IsOperator('-') && !tokens_[cursor_ + 1].IsOperator(']'))
            ParseRange(set, member);
        else
            set.Items.push_back(member.Item);
    }
    return set;
}

void Parser::ParseRange(CharacterSet& set, const Token& first) {
    TakeOperator('-');
    const Token& last = Take();
    if (first.Character < last.Character)
        set.Items.push_back({CharacterKind::Range, first.Character, last.Character});
    else
        Report(last.At, "sqvRegExprSubrangeOrder");
    while (Peek().IsOperator('-'))
        ReportIllegal(Take());
}

// --- quantifiers

void Parser::ParseQuantifier(Sequence& sequence, const Token& sign) {
    if (sequence.Elements.empty())
        return Report(sign.At, "sqvRegExprIllegalQuantifier", TextOf(sign.Character));
    Element& last = sequence.Elements.back();
    const Quantifier times = sign.Character == '*'   ? Quantifier::Star
                             : sign.Character == '+' ? Quantifier::Plus
                                                     : Quantifier::Optional;
    if (times == Quantifier::Star && CanMatchEmpty(last))
        return Report(sign.At, "sqvRegExprCantUseStarQuantifier");
    if (times == Quantifier::Plus && CanMatchEmpty(last))
        return Report(sign.At, "sqvRegExprCantUsePlusQuantifier");

    if (last.Times != Quantifier::Once) {  // a+? is (a+)?
        SpendOn(sign, StatesOfBlock);
        last = {AddBlock({{last}}), times};
        return;
    }
    last.Times = times;
    if (sequence.LastBlock)  // a reference repeats the block with its first quantifier
        blocks_[*std::exchange(sequence.LastBlock, {})].Closed = last;
}

void Parser::ParseCountQuantifier(Sequence& sequence, const Token& bracket) {
    if (sequence.Elements.empty())
        return Report(bracket.At, "sqvRegExprIncorrectParameterQuantifier");
    const std::optional<Count> count = ParseCount();
    if (!count)
        return;
    Element& last = sequence.Elements.back();
    if (last.IsMissable() || (!count->Most && CanMatchEmpty(last)))
        return Report(bracket.At, "sqvRegExprCantUseParameterQuantifier");

    const std::int64_t copies = count->Most ? *count->Most : std::int64_t(count->Least) + 1;
    const std::int64_t blocks = std::max(count->Most.value_or(0) - count->Least, 1);
    if (!Spend(std::max<std::int64_t>(copies - 1, 0) * tree_.Nodes[last.Node].States + blocks * StatesOfBlock))
        return Report(bracket.At, "sqvRegExprIncorrectParameterQuantifier");
    last = WriteOut(last, *count);
    sequence.LastBlock.reset();
}

std::optional<Count> Parser::ParseCount() {
    const auto refuse = [this](const Token& token) {
        Report(token.At, "sqvRegExprIncorrectParameterQuantifier");
        return std::nullopt;
    };
    const Token& least = Take();
    if (least.Kind != TokenKind::Integer)
        return refuse(least);
    const Token* most = &least;
    if (TakeOperator(','))
        most = Peek().Kind == TokenKind::Integer ? &Take() : nullptr;
    if (!TakeOperator('}'))
        return refuse(Take());
    if (!most)
        return Count{least.Number, std::nullopt};
    if (most->Number < least.Number)
        return refuse(*most);
    return Count{least.Number, most->Number};
}

// x{2,} becomes (x x x*), and x{2,5} becomes (x x (x (x x?)?)?).
Element Parser::WriteOut(Element element, Count count) {
    Alternative copies(count.Least, element);
    if (!count.Most) {
        copies.push_back({element.Node, Quantifier::Star});
    } else if (*count.Most > count.Least) {
        Element rest{element.Node, Quantifier::Optional};
        for (int i = count.Least + 1; i < *count.Most; ++i)
            rest = {AddBlock({{element, rest}}), Quantifier::Optional};
        copies.push_back(rest);
    }
    return {AddBlock({std::move(copies)})};
}

// --- nodes

void Parser::AddCharacter(Sequence& sequence, CharacterSet set, const Token& token) {
    SpendOn(token, 1);
    sequence.Elements.push_back({int(tree_.Nodes.size())});
    sequence.LastBlock.reset();
    tree_.Nodes.emplace_back().Set = int(tree_.Sets.size());
    tree_.Sets.push_back(std::move(set));
}

int Parser::AddBlock(std::vector<Alternative> alternatives) {
    ParseNode block{{}, std::move(alternatives), StatesOfBlock, false, false};
    for (const Alternative& elements : block.Alternatives) {
        block.CanMatchEmpty |= std::ranges::all_of(elements, [this](Element each) { return CanMatchEmpty(each); });
        for (const Element& element : elements) {
            block.States += tree_.Nodes[element.Node].States;
            block.HasCharacters |= tree_.Nodes[element.Node].HasCharacters;
        }
    }
    tree_.Nodes.push_back(std::move(block));
    return int(tree_.Nodes.size()) - 1;
}

// --- limits

bool Parser::Spend(std::int64_t states) {
    if (states > MaxStates - spent_states_)
        return false;
    spent_states_ += int(states);
    return true;
}

void Parser::SpendOn(const Token& token, int states) {
    if (!Spend(states))
        GiveUpAt(token);
}

// Everything behind the token would be one too many as well.
void Parser::GiveUpAt(const Token& token) {
    ReportIllegal(token);
    throw EqvRegExprError(std::move(errors_));
}

}  // namespace

ParseTree Parse(const std::vector<Token>& tokens) { return Parser(tokens).Run(); }

}  // namespace kwv::expression

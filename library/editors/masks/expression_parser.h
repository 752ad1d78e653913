// The second step in compiling a regular expression: its tokens become a tree, with counts and references written out.
#pragma once

#include "library/editors/masks/expression_tokens.h"

namespace kwv::expression {

// An expression that asks for more doesn't compile. A character counts as one state, a block as two and its content.
constexpr int MaxStates = 100'000;
constexpr int MaxNesting = 200;

enum class Quantifier : std::uint8_t { Once, Optional, Star, Plus };

// A node with its quantifier. Nodes never change, so a copy of a block is one more element of the same node.
struct Element {
    int Node = 0;
    Quantifier Times = Quantifier::Once;

    bool IsMissable() const { return Times == Quantifier::Optional || Times == Quantifier::Star; }
    bool Repeats() const { return Times == Quantifier::Star || Times == Quantifier::Plus; }
};
using Alternative = std::vector<Element>;

// One character out of a set, or a block of alternatives.
struct ParseNode {
    std::optional<int> Set;
    std::vector<Alternative> Alternatives;
    int States = 1;
    bool CanMatchEmpty = false;
    bool HasCharacters = true;  // x{0} has none
};

struct ParseTree {
    std::vector<CharacterSet> Sets;
    std::vector<ParseNode> Nodes;  // the last one is the whole expression
};

// Raises EqvRegExprError with all faults that it finds.
ParseTree Parse(const std::vector<Token>& tokens);

}  // namespace kwv::expression

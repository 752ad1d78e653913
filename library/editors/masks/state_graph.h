// The last step in compiling a regular expression: its tree becomes a nondeterministic automaton (Thompson's
// construction), whose size is linear in the tree as it is written out.
#pragma once

#include "library/editors/masks/character_set.h"

namespace kwv::expression {

struct ParseTree;

// A state takes one character of its set and leads to the next. One without a set takes none, and leads both ways.
struct State {
    static constexpr int None = -1;

    int Set = None;
    int Next = None;
    int Other = None;
    // The input is complete when this state has taken its character: all that follows it has a ? or * of its own.
    // So a(b)? is complete after "a", and a(b?) is not.
    bool Final = false;
};

struct StateGraph {
    std::vector<CharacterSet> Sets;
    std::vector<State> States;  // the first one is where the input begins
    bool EmptyIsComplete = false;
};

StateGraph Link(ParseTree tree);

}  // namespace kwv::expression

#include "library/editors/masks/state_graph.h"

#include "library/editors/masks/expression_parser.h"

#include <algorithm>

namespace kwv::expression {
namespace {

// Where a part of the expression lies in the graph.
struct Span {
    int Entry = 0;  // a state that has been made for it and is still empty
    int Exit = State::None;
    bool Final = true;  // nothing that is required follows it
};

// Counts nest their copies thousands deep, so the parts still to be linked wait in a list, not on the stack.
class Linker {
public:
    explicit Linker(const ParseTree& tree) : tree_(tree) {}

    std::vector<State> Run();
    bool IsRequired(Element element) const { return !element.IsMissable() && HasCharacters(element); }

private:
    bool HasCharacters(Element element) const { return tree_.Nodes[element.Node].HasCharacters; }
    int NewState();
    int Fork(int entry, int other);
    void LinkElement(Element element, Span span);
    void LinkAlternative(const Alternative& elements, Span span);

    const ParseTree& tree_;
    std::vector<State> states_;
    std::vector<std::pair<Element, Span>> waiting_;
};

std::vector<State> Linker::Run() {
    waiting_.emplace_back(Element{int(tree_.Nodes.size()) - 1}, Span{NewState()});
    while (!waiting_.empty()) {
        const auto [element, span] = waiting_.back();
        waiting_.pop_back();
        LinkElement(element, span);
    }
    return std::move(states_);
}

int Linker::NewState() {
    states_.emplace_back();
    return int(states_.size()) - 1;
}

// Lets `entry` lead to `other` and to a new state, which it returns.
int Linker::Fork(int entry, int other) {
    const int next = NewState();
    states_[entry] = {.Next = next, .Other = other};
    return next;
}

void Linker::LinkElement(Element element, Span span) {
    if (element.IsMissable())
        span.Entry = Fork(span.Entry, span.Exit);
    if (element.Repeats()) {
        const int loop = NewState();
        states_[loop] = {.Next = span.Exit, .Other = span.Entry};
        span.Exit = loop;
    }
    const ParseNode& node = tree_.Nodes[element.Node];
    if (node.Set) {
        states_[span.Entry] = {.Set = *node.Set, .Next = span.Exit, .Final = span.Final};
        return;
    }
    for (std::size_t i = 0; i + 1 < node.Alternatives.size(); ++i) {
        const int others = NewState();
        LinkAlternative(node.Alternatives[i], {Fork(span.Entry, others), span.Exit, span.Final});
        span.Entry = others;
    }
    LinkAlternative(node.Alternatives.back(), span);
}

// From the last element to the first. Those without characters are left out: being required, x{0} would keep what
// stands before it from ever being complete.
void Linker::LinkAlternative(const Alternative& elements, Span span) {
    for (auto element = elements.rbegin(); element != elements.rend(); ++element) {
        if (!HasCharacters(*element))
            continue;
        const int entry = NewState();
        waiting_.emplace_back(*element, Span{entry, span.Exit, span.Final});
        span.Exit = entry;
        span.Final &= element->IsMissable();
    }
    states_[span.Entry].Next = span.Exit;
}

}  // namespace

StateGraph Link(ParseTree tree) {
    Linker linker(tree);
    const bool empty_is_complete = std::ranges::any_of(tree.Nodes.back().Alternatives, [&](const Alternative& each) {
        return std::ranges::none_of(each, [&](Element element) { return linker.IsRequired(element); });
    });
    std::vector<State> states = linker.Run();
    return {std::move(tree.Sets), std::move(states), empty_is_complete};
}

}  // namespace kwv::expression

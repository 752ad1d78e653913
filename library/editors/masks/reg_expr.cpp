#include "library/editors/masks/reg_expr.h"

#include "library/editors/masks/characters.h"
#include "library/editors/masks/expression_parser.h"
#include "platform/base/stream.h"
#include "platform/values/code_page.h"

namespace kwv {
namespace {

using expression::State;

// Nothing is forced any more once the steps hold this many states: (a?){9999}a{9999} would fill the memory by itself.
constexpr std::size_t MaxCandidatesForForcing = 1'000'000;

}  // namespace

// --- compiling

void TqvRegExpr::Compile(const QString& source) {
    ClearCompiled();
    if (HasOnlyMaskSpaces(source))
        throw EqvRegExprError({expression::ErrorAt({}, "sqvRegExprEmptySourceStream")});
    graph_ = expression::Link(expression::Parse(expression::Tokenize(source)));
    source_ = source;
    seen_in_.assign(graph_.States.size(), 0);
    BeginStep(graph_.EmptyIsComplete);
    AddCandidates(0);
    if (auto_insert_)
        InsertForcedChars();
}

void TqvRegExpr::Compile(TStream* source) {
    ClearCompiled();
    if (!source)
        throw EqvRegExprError({expression::ErrorAt({}, "sqvRegExprNotAssignedSourceStream")});
    source->SetPosition(0);
    Compile(FromCodePage(source->ReadBytes(source->Size())));
}

void TqvRegExpr::ClearCompiled() {
    source_.reset();
    graph_ = {};
    steps_.clear();
    candidates_.clear();
}

void TqvRegExpr::CheckCompiled() const {
    if (!IsCompiled())
        throw EqvEditError(EditString("sqvRegExprNotCompiled"));
}

// --- walking

bool TqvRegExpr::AcceptChar(char32_t& character) {
    CheckCompiled();
    if (!Advance(character))
        return false;
    if (auto_insert_)
        InsertForcedChars();
    return true;
}

QString TqvRegExpr::AcceptString(const QString& text) {
    CheckCompiled();
    std::u32string accepted;
    for (const char32_t character : CharactersOf(text))
        if (char32_t offered = character; Advance(offered))
            accepted += character;
    return TextOf(accepted);
}

bool TqvRegExpr::StepBack() {
    CheckCompiled();
    if (auto_insert_)
        RemoveForcedChars();
    if (IsAtStart())
        return false;
    GoBack();
    return true;
}

void TqvRegExpr::Restart() {
    CheckCompiled();
    steps_.resize(1);
    candidates_.resize(steps_.back().End);
}

bool TqvRegExpr::IsInputComplete() const {
    CheckCompiled();
    return steps_.back().Complete;
}

bool TqvRegExpr::IsAtStart() const {
    CheckCompiled();
    return steps_.size() == 1;
}

// The case of the character is settled first. Else one way could take an "X" that another then turns into an "x".
bool TqvRegExpr::Advance(char32_t& character) {
    if (QChar::isSurrogate(character))
        return false;
    const Step from = steps_.back();
    const auto candidate = [this](std::size_t index) -> const State& { return graph_.States[candidates_[index]]; };
    const bool ignores_case = CaseInsensitive && !IsAsciiDigit(character);
    for (std::size_t i = from.Begin; ignores_case && i < from.End; ++i)
        graph_.Sets[candidate(i).Set].Accepts(character, true);

    bool accepted = false;
    for (std::size_t i = from.Begin; i < from.End; ++i) {
        const State& state = candidate(i);
        if (char32_t offered = character; !graph_.Sets[state.Set].Accepts(offered, ignores_case))
            continue;
        if (!std::exchange(accepted, true))
            BeginStep(false);
        steps_.back().Complete |= state.Final;
        AddCandidates(state.Next);
    }
    return accepted;
}

void TqvRegExpr::BeginStep(bool complete) {
    steps_.push_back({candidates_.size(), candidates_.size(), complete});
    ++steps_begun_;
}

// Adds to the last step the states with a character that can be reached from here without taking one.
void TqvRegExpr::AddCandidates(int state) {
    for (ways_.push_back(state); !ways_.empty();) {
        int way = ways_.back();
        ways_.pop_back();
        while (way != State::None && std::exchange(seen_in_[way], steps_begun_) != steps_begun_) {
            const State& reached = graph_.States[way];
            if (reached.Set != State::None) {
                candidates_.push_back(way);
                break;
            }
            if (reached.Other != State::None)
                ways_.push_back(reached.Other);
            way = reached.Next;
        }
    }
    steps_.back().End = candidates_.size();
}

void TqvRegExpr::GoBack() {
    steps_.pop_back();
    candidates_.resize(steps_.back().End);
}

// --- forced characters

std::optional<char32_t> TqvRegExpr::GetForcedChar() const {
    CheckCompiled();
    return ForcedCharAt(steps_.back());
}

void TqvRegExpr::SetAutoInsert(bool value) {
    auto_insert_ = value;
    if (auto_insert_ && IsCompiled())
        InsertForcedChars();
}

std::optional<char32_t> TqvRegExpr::ForcedCharAt(const Step& step) const {
    if (step.Complete || step.End > MaxCandidatesForForcing)
        return std::nullopt;
    std::optional<char32_t> forced;
    for (std::size_t i = step.Begin; i < step.End; ++i) {
        const std::optional<char32_t> fixed = graph_.Sets[graph_.States[candidates_[i]].Set].FixedCharacter();
        if (!fixed || (forced && forced != fixed))
            return std::nullopt;
        forced = fixed;
    }
    return forced;
}

// It ends, since a final state can be reached from every state.
void TqvRegExpr::InsertForcedChars() {
    for (std::optional<char32_t> forced; (forced = GetForcedChar()) && Advance(*forced);)
        OnForcedCharInserted(*forced);
}

// A character counts as forced where it was the only choice, whoever has typed it.
void TqvRegExpr::RemoveForcedChars() {
    while (!IsAtStart() && ForcedCharAt(steps_[steps_.size() - 2])) {
        GoBack();
        OnForcedCharRemoved();
    }
}

}  // namespace kwv

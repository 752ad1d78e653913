// A regular expression that checks input as it is typed: one character at a time, and back again.
//
//     TqvRegExpr expression;
//     expression.Compile(uR"(\d\d-\d\d)"_s);
//     expression.AcceptString(u"1a2-3"_s);   // "12-3"
//     expression.IsInputComplete();           // not yet
//
// The dialect is made for masks. An expression always describes the whole input, and white space in it means nothing.
//
//     .  \d  \w  \s    any character; an ASCII digit; that, a letter or _; white space. \D \W \S are all others
//     [a-z_]  [^0-9]   one of these; none of these
//     /  :  \p         the locale's date, time and decimal separator
//     'a b'  \*  \x2A  literals; so are \a \e \f \n \r \t
//     ( | )  \1        a block with alternatives; the first block once more (its pattern, not its text)
//     ?  *  +  {2}  {2,}  {2,4}
#pragma once

#include "library/editors/masks/mask_errors.h"
#include "library/editors/masks/state_graph.h"
#include "platform/base/event.h"
#include "platform/base/literals.h"

namespace kwv {

class TStream;

class TqvRegExpr {
public:
    // Drops what was compiled before. Raises EqvRegExprError with all faults of the expression.
    void Compile(const QString& source);
    // The same for all of a stream, whose text is in the system's code page.
    void Compile(TStream* source);
    void ClearCompiled();
    bool IsCompiled() const { return source_.has_value(); }
    // Raises EqvEditError unless an expression has been compiled. Whatever walks the expression begins with it.
    void CheckCompiled() const;
    const std::optional<QString>& GetCompiledSource() const { return source_; }

    // Takes the character if it continues the input in some way; a refused one changes nothing. A character that
    // matches a literal in the other case comes back as that literal.
    bool AcceptChar(char32_t& character);
    // Offers each character in turn, inserting none, and returns those that were taken, as they were given.
    QString AcceptString(const QString& text);
    // Takes back the last character; with automatic insertion, the forced ones behind it first. False at the start.
    bool StepBack();
    void Restart();
    bool IsInputComplete() const;
    bool IsAtStart() const;

    // A character is forced when the input isn't complete, and nothing but this literal or separator can come next.
    std::optional<char32_t> GetForcedChar() const;
    // Whether forced characters are passed as soon as they are due. Switching it on passes those that are due now.
    bool AutoInsert() const { return auto_insert_; }
    void SetAutoInsert(bool value);

    // Holds for literals only: a range takes just what lies in it.
    bool CaseInsensitive = false;
    Event<char32_t> OnForcedCharInserted;
    Event<> OnForcedCharRemoved;

private:
    // The matcher's place after some characters: the states that could take the next one.
    struct Step {
        std::size_t Begin = 0, End = 0;  // in candidates_
        bool Complete = false;
    };

    bool Advance(char32_t& character);
    void BeginStep(bool complete);
    void AddCandidates(int state);
    void GoBack();
    std::optional<char32_t> ForcedCharAt(const Step& step) const;
    void InsertForcedChars();
    void RemoveForcedChars();

    std::optional<QString> source_;
    expression::StateGraph graph_;
    bool auto_insert_ = false;

    std::vector<Step> steps_;      // the start, and one for each character
    std::vector<int> candidates_;  // of all steps, each state at most once in a step

    // For AddCandidates: which step has last seen a state, and the ways that are still to be followed.
    std::vector<std::uint64_t> seen_in_;
    std::uint64_t steps_begun_ = 0;
    std::vector<int> ways_;
};

}  // namespace kwv

#include "platform/windows/keyboard_question.h"

#include <utility>

namespace kwv {

bool KeyboardQuestion::Ask(const TCustomForm& form, Clock::time_point now) {
    const bool changes_mind = awaited_ && awaited_ != &form;
    if (changes_mind)
        overruled_ = awaited_;
    awaited_ = &form;
    asked_at_ = now;
    is_open_ = true;
    return changes_mind;
}

void KeyboardQuestion::Forget(const TCustomForm& form) {
    if (awaited_ == &form)
        awaited_ = nullptr;
    if (overruled_ == &form)
        overruled_ = nullptr;
}

const TCustomForm* KeyboardQuestion::Awaited(const TCustomForm* holder, const TCustomForm* ours) {
    if (!awaited_ && holder && overruled_ == holder)
        awaited_ = ours;
    return awaited_;
}

auto KeyboardQuestion::Judge(const TCustomForm* holder, const TCustomForm* ours, Clock::time_point now) -> Answer {
    if (!is_open_ || now - asked_at_ >= AnswerTime) {
        Drop();
        return Answer::True;
    }
    // All is answered, and this is another one: the person has chosen it.
    if (!awaited_ && holder && holder != ours)
        Drop();
    if (!awaited_)
        return Answer::True;
    if (awaited_ != holder)
        return !holder || overruled_ == holder ? Answer::AskAgain : Answer::Old;
    awaited_ = nullptr;
    if (!overruled_)
        Drop();
    return Answer::True;
}

}  // namespace kwv

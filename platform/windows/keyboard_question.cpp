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

auto KeyboardQuestion::Judge(const TCustomForm* holder, const TCustomForm* ours, const Facts& awaited,
                             Clock::time_point now) -> Answer {
    if (!is_open_ || now - asked_at_ >= AnswerTime) {
        Drop();
        return Answer::True;
    }
    // All is answered, and this is another one: the person has chosen it.
    if (!awaited_ && holder && holder != ours)
        Drop();
    if (!awaited_ || !awaited.CanHaveKeyboard)
        return Answer::True;

    // When a window above a popup has closed, a window manager may confirm the popup and still activate the window
    // below it after that. The popup would close for good, so for it the whole time is waited for.
    const bool insists = awaited.IsPopup && (!holder || awaited.StandsOnHolder);
    const bool is_confirmed = awaited_ == holder, is_overruled = holder && overruled_ == holder;
    // No window manager leads from a popup to a window beside its owner. That is the person's choice.
    if (awaited.IsPopup && !insists && !overruled_ && awaited.HasOwner) {
        Drop();
        return Answer::True;
    }
    if (!is_confirmed)
        return insists || !holder || is_overruled ? Answer::AskAgain : Answer::Old;
    if (insists)
        return Answer::Old;
    awaited_ = nullptr;
    if (!overruled_)
        Drop();
    return Answer::True;
}

}  // namespace kwv

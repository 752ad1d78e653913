// Where somebody is in a form: what has the focus there, what was entered and not yet left, and what the program has
// taken away from him meanwhile. It outlasts the form's window when that is made again, but not its end.
//
// LeaveUpTo is the one that asks whether the focus may leave.
#pragma once

#include "platform/windows/interrupted_typing.h"

namespace kwv {

class FormFocus {
public:
    explicit FormFocus(TCustomForm& form) : form_(form) {}
    // That of the form in which the control stands; null while it stands in none.
    static FormFocus* Around(const TControl& control);

    // What has the focus whenever the form is active. Null: the form itself.
    TWinControl* Active() const { return active_; }
    void SetActive(TWinControl* control);
    // The innermost control that was entered and not yet left.
    TWinControl* Entered() const { return entered_; }
    // Where Tab goes on from, also after the control there was taken away.
    TWinControl* Place() const { return active_ ? active_ : ousted_.Control.Get(); }
    // Whether the program has taken the control away, or what it stands in, and nobody has chosen another one since.
    // Then it gets the focus by coming back.
    bool IsOusted(const TWinControl& control) const;

    // Runs the exits, from the inside, of all that doesn't hold this control. False: the focus has moved on meanwhile.
    bool LeaveUpTo(const TWinControl* keep);
    // Then runs the enters, from the outside. False as above.
    bool EnterUpTo(TWinControl& control);
    // A control that goes, or can't have the focus any more, has no say here.
    enum class Leaving : std::uint8_t { Stays, Goes };
    void Forget(const TWinControl& control, Leaving leaving);
    // Tab has led into the form, to this control.
    void BeginAt(TWinControl* control);
    // Nothing that the program has taken away is given back, and no typing goes on there.
    void ForgetTakenAway();
    // Nobody is anywhere.
    void Clear();

    // Notes what had the focus when the program hides or disables it, until anything else gets it.
    void Oust(TWinControl& control);
    // Gives it back, if that control can have it again.
    void GiveBack();
    // Typing goes on in the control that has just got the focus, if that is where the program has interrupted it.
    void ResumeTyping(TWinControl& control);
    // Whoever is entered now has refused to be left. While he can't have the focus, he isn't asked about the same text
    // again.
    void NoteRefusal() { refused_ = {entered_, TextIn(entered_)}; }
    bool HasRefusal() const { return entered_ && refused_.By.Get() == entered_; }

    // A control has moved here together with the focus. It was never left, so it isn't entered anew.
    void TakeOver(TWinControl& focused);

private:
    static QString TextIn(TWinControl* edit);

    TCustomForm& form_;
    TWinControl* active_ = nullptr;
    TWinControl* entered_ = nullptr;
    struct {
        WeakLink<TWinControl> Control;
        std::optional<InterruptedTyping> Typing;
        std::optional<QString> Value;  // that shows in its place; none until it was left
    } ousted_;
    // The latest refusal of whoever couldn't have the focus any more.
    struct {
        WeakLink<TWinControl> By;  // until he has the focus again
        // It has had its message, and the person needs no other one when a program locks its window again and again.
        // None once its place has been left.
        std::optional<QString> Text;
    } refused_;
};

// Whether the program has taken the control away, or all that is around it: it is hidden or disabled. Whoever was in it
// hasn't left it, and goes on there when it is back.
bool IsTakenAway(const TWinControl& control);
// Whether it gets the focus by coming back. Nobody has chosen it, or gone on elsewhere in its form.
bool IsComingBack(const TWinControl& control);

}  // namespace kwv

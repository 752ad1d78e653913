#include "platform/windows/form_focus.h"

#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/focus_move.h"
#include "platform/windows/form.h"

namespace kwv {

namespace {

// The editor of a cell ends when it loses the focus. Its grid stays.
TWinControl& LastingControl(TWinControl& control) {
    TWinControl* lasting = &control;
    for (TWinControl* around = &control; around; around = around->Parent())
        if (around->Transient && around->Parent())
            lasting = around->Parent();
    return *lasting;
}

}  // namespace

FormFocus* FormFocus::Around(const TControl& control) {
    TCustomForm* const form = GetParentForm(&control);
    return form ? &form->focus_ : nullptr;
}

void FormFocus::SetActive(TWinControl* control) { active_ = control == &form_ ? nullptr : control; }

bool FormFocus::IsOusted(const TWinControl& control) const {
    return ousted_.Control && ousted_.Control->ContainsControl(&control);
}

// An exit counts as done from the moment it begins: one that moves the focus itself doesn't run twice. One that fails
// has not happened, and the focus goes back.
//
// Who refuses but can't have the focus any more is let go, with one message. It stays entered as long as nothing else
// on the form is: what was typed there is still to be seen when it can have the focus again. If it still can't when
// something else is entered, it is told once more, and what it says doesn't count. Once it has had the focus again, it
// is asked as if it had never refused; only its message isn't repeated for the same text.
//
// Whoever was in what the program has taken away hasn't left it, and goes on typing there when it is back.
//
// The editor of a cell hands the focus on to its grid. Who leaves the whole form goes on from there.
bool FormFocus::LeaveUpTo(const TWinControl* keep) {
    Desk& desk = Desk::Get();
    FocusWatch watch;
    const WeakLink<TWinControl> innermost(entered_);
    const bool is_taken_away = innermost && IsTakenAway(*innermost);
    if (is_taken_away && !ousted_.Control)
        Oust(*innermost);
    const AtScopeEnd note_value([&] {
        if (is_taken_away && innermost && !ousted_.Value)
            ousted_.Value = ValueIn(*innermost);
    });
    const QString typed = ousted_.Typing ? ousted_.Typing->Text : TextIn(innermost.Get());
    const bool enters_another = keep && keep != &form_;
    bool is_reported = false;
    while (entered_ && !(keep && entered_->ContainsControl(keep))) {
        TWinControl* const leaving = entered_;  // it may be in the middle of its Release, with its weak links cut
        const auto can_return = [&] { return form_.CanTakeKeyboard() && !IsTakenAway(*leaving); };
        const bool is_told = refused_.Text == typed && !can_return();
        is_reported |= is_told;
        bool is_refused = is_told && HasRefusal() && !enters_another;
        const WeakLink<TWinControl> around(leaving->Parent());
        entered_ = leaving->Parent() == &form_ ? nullptr : leaving->Parent();
        try {
            if (!is_refused)
                leaving->Perform(CM_EXIT);
        } catch (...) {
            // After a message box of Qt's nobody has the focus until the display answers. That is no other move.
            const bool is_overtaken = watch.HasMoved() && desk.Focus();
            if (is_overtaken || leaving->IsReleased())
                throw;
            if (can_return()) {
                entered_ = leaving;
                const bool was_inside = leaving->ContainsControl(innermost.Get()) && innermost->CanFocus();
                desk.ReturnFocus(was_inside ? *innermost : *leaving);
                throw;
            }
            is_refused = true;
            if (!std::exchange(is_reported, true))
                ReportCurrentException();
        }
        if (!keep && around && desk.Focus() && desk.Focus()->ContainsControl(around.Get()))
            watch = {};
        if (watch.HasMoved())
            return false;
        if (is_refused && !enters_another && !leaving->IsReleased()) {
            entered_ = leaving;
            refused_ = {leaving, typed};
            return true;
        }
        refused_ = {};
        if (!is_taken_away)
            ousted_.Typing = {};  // whoever leaves it himself doesn't go on there
    }
    return true;
}

bool FormFocus::EnterUpTo(TWinControl& control) {
    const FocusWatch watch;
    const WeakLink<TWinControl> target(control);
    while (target && entered_ != target.Get() && target.Get() != &form_) {
        TWinControl* next = target.Get();
        while (next->Parent() != (entered_ ? entered_ : &form_))
            next = next->Parent();
        entered_ = next;
        next->Perform(CM_ENTER);
        if (watch.HasMoved())
            return false;
    }
    return true;
}

void FormFocus::Forget(const TWinControl& control, Leaving leaving) {
    if (leaving == Leaving::Goes && control.ContainsControl(entered_)) {
        entered_ = control.Parent() == &form_ ? nullptr : control.Parent();
        refused_ = {};
    }
    if (control.ContainsControl(active_))
        active_ = nullptr;
}

void FormFocus::BeginAt(TWinControl* control) {
    ousted_ = {};
    active_ = control;
}

void FormFocus::ForgetTakenAway() {
    ousted_ = {};
    refused_ = {};
}

void FormFocus::Clear() {
    active_ = entered_ = nullptr;
    ForgetTakenAway();
}

// The editor of a cell may stand on another one by then, and its grid knows where somebody was typing. And nobody has
// typed into what was only about to be entered.
void FormFocus::Oust(TWinControl& control) {
    TWinControl& lasting = LastingControl(control);
    const bool stays = &lasting == &control || &lasting == control.Parent();
    const bool is_entered = control.ContainsControl(entered_);
    ousted_ = {lasting, stays && is_entered ? TypingIn(entered_) : std::nullopt, {}};
}

QString FormFocus::TextIn(TWinControl* edit) {
    const std::optional<InterruptedTyping> typing = TypingIn(edit);
    return typing ? typing->Text : QString();
}

// When a program locks its window for a while, typing goes on afterwards where it was. A text that was refused then has
// never been left, and its cell has its editor still.
void FormFocus::GiveBack() {
    TWinControl* place = ousted_.Control.Get();
    if (place && place->ContainsControl(entered_))
        place = entered_;
    if (place && !active_ && place->CanFocus())
        Guarded([&] { form_.SetActiveControl(place); });
}

void FormFocus::ResumeTyping(TWinControl& control) {
    const auto [ousted, typing, value] = std::exchange(ousted_, {});
    refused_.By = nullptr;
    if (!SelectionIn(&control))
        refused_.Text = {};  // what it holds may have changed when it is asked again, and no text says so
    else if (typing && ousted && ousted->ContainsControl(&control))
        GoOnTyping(control, *typing, value == ValueIn(control) ? ValueSince::Same : ValueSince::Changed);
}

// While the form is still to be shown, caret and selection stay, and typing goes on there. Unless somebody was in
// another control of this form, who is left when it shows.
void FormFocus::TakeOver(TWinControl& focused) {
    active_ = &focused;
    if (!entered_)
        entered_ = &focused;
}

bool IsTakenAway(const TWinControl& control) {
    const TCustomForm* const form = GetParentForm(&control);
    return !control.CanFocus() || !form->Enabled() || !form->IsWindowVisible() || form->IsHiddenByHost();
}

bool IsComingBack(const TWinControl& control) {
    const FormFocus* const focus = FormFocus::Around(control);
    return focus && focus->IsOusted(control);
}

}  // namespace kwv

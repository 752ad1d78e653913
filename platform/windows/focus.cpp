// How the focus moves. The layer moves it at once and tells the old control, then the new one. The form then runs the
// exits of what is left and the enters of what is reached; an exit may fail, and then the focus goes back to whoever
// refused. Any of these calls may move the focus on or destroy somebody: then the newer move counts, and the older one
// ends (focus_move.h).
//
// LeaveUpTo is the one that asks whether the focus may leave.
#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/focus_move.h"
#include "platform/windows/form.h"
#include "platform/windows/kept_typing.h"
#include "platform/windows/surface.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

namespace {

// While its OnDeactivate runs. The person has gone to another window, and whoever refuses a text there doesn't take the
// keyboard back from that: the message about it would bring up the next one, without end.
const TCustomForm* form_being_left = nullptr;

// Any of them may end in a handler of another.
std::vector<WeakLink<TWinControl>> WindowsIn(const TWinControl& around) {
    std::vector<WeakLink<TWinControl>> windows;
    for (TControl* const control : around.Controls())
        if (auto* const window = dynamic_cast<TWinControl*>(control))
            windows.emplace_back(window);
    return windows;
}

void StoreKeptTyping(TWinControl& control) {
    const WeakLink<TWinControl> alive(control);
    control.Perform(CM_STOREKEPTTYPING);
    if (alive)
        for (const WeakLink<TWinControl>& window : WindowsIn(control))
            if (window)
                StoreKeptTyping(*window.Get());
}

// The editor of a cell ends when it loses the focus. Its grid stays.
TWinControl& LastingControl(TWinControl& control) {
    TWinControl* lasting = &control;
    for (TWinControl* around = &control; around; around = around->Parent())
        if (around->Transient && around->Parent())
            lasting = around->Parent();
    return *lasting;
}

}  // namespace

TCustomForm* Desk::ActiveForm() const { return GetParentForm(focus_); }

void Desk::SetFocus(TWinControl* next) {
    if (next == focus_)
        return;
    const WeakLink<TWinControl> to(next);
    CommitComposition();  // what is being composed belongs to the old control
    if ((next && !to) || next == focus_)
        return;

    FocusMove move;
    const WeakLink<TWinControl> from(std::exchange(focus_, next));
    TCustomForm* const form = GetParentForm(next);
    if (form)
        form->active_control_ = next == form ? nullptr : next;

    TellFormsOfFocus(GetParentForm(from.Get()), form);
    if (from && !move.HasMoved())
        TellOfFocus(*from, WM_KILLFOCUS, to.Get());
    if (to && !move.HasMoved())
        TellOfFocus(*to, WM_SETFOCUS, from.Get());
    if (move.HasMoved())
        return;
    if (move.ResumesOuter(next))
        return TellQt();
    move.HeadFor(next);
    const KeysWait wait;
    try {
        if (form && !(LeaveFormsBeside(form) && form->SetFocusedControl(*next)))
            return;
    } catch (...) {
        if (!move.HasMoved())
            form->FocusWhatIsEntered();
        throw;
    }
    TellQt();
    if (!to || to.Get() == form || GetParentForm(to.Get()) != form || !form->surface_)
        return;
    const auto [ousted, typing, value] = std::exchange(form->surface_->Ousted, {});
    if (typing && ousted && ousted->ContainsControl(to.Get()) && SelectionIn(to.Get()))
        GoOnTyping(*to, *typing, ValueIn(*to) == value ? ValueSince::Same : ValueSince::Changed);
}

void Desk::TellOfFocus(TWinControl& control, int msg, TWinControl* other) {
    Guarded([&] { control.Perform({.Msg = msg, .Control = other}); });
}

// Another window of the desktop is the active one now.
void Desk::TellFormsOfFocus(TCustomForm* from, TCustomForm* to) {
    if (from == to)
        return;
    const WeakLink<TCustomForm> active(to);
    if (from)
        Guarded([&] { from->Perform(WM_ACTIVATE, false); });
    if (!active)
        return;
    // Below a dialog that is over another window may have been clicked. Qt keeps such a click to itself.
    if (!from || (from->IsModal() && !from->Visible() && !to->IsModal()))
        for (TCustomForm* const form : forms_)
            form->follows_foreign_window_ = true;
    to->follows_foreign_window_ = false;
    std::erase(forms_, to);
    forms_.push_back(to);
    Guarded([&] { to->Perform(WM_ACTIVATE, true); });
}

// Forms hear of each other only inside the program: CM_ACTIVATE and CM_DEACTIVATE don't follow other programs. A form
// stays the active one while a popup of its own has the keyboard.
void Desk::TellActivation(TCustomForm* form) {
    if (activated_ == form)
        return;
    using Windows = std::vector<WeakLink<TCustomForm>>;
    const auto with_owners = [](TCustomForm* window) {
        Windows windows;
        for (; window; window = window->Kind() == WindowKind::Popup ? window->owner_form_.Get() : nullptr)
            windows.emplace_back(window);
        return windows;
    };
    const auto tell = [](const Windows& windows, const Windows& others, int msg) {
        for (const auto& window : windows)
            if (window && std::ranges::find(others, window.Get(), &WeakLink<TCustomForm>::Get) == others.end()) {
                const InScope<const TCustomForm*> leaving(form_being_left,
                                                          msg == CM_DEACTIVATE ? window.Get() : nullptr);
                Guarded([&] { window->Perform(msg); });
            }
    };
    const Windows now = with_owners(form), before = with_owners(std::exchange(activated_, form));
    tell(before, now, CM_DEACTIVATE);
    if (form && now.front() && activated_ == form)
        tell(now, before, CM_ACTIVATE);
}

// Forms in one window of a host are left for each other, and for the host's own widgets, as controls are. Without a
// form: all in the host's window that has the keyboard.
bool Desk::LeaveFormsBeside(const TCustomForm* form) {
    if (returning_focus_)
        return true;
    const FocusWatch watch;
    const std::vector<WeakLink<TCustomForm>> others(forms_.begin(), forms_.end());
    for (const auto& other : others) {
        const bool is_beside = other && other.Get() != form && other->surface_ &&
                               other->surface_->SharesHost(form ? form->surface_.get() : nullptr);
        if (is_beside && (!other->LeaveUpTo(nullptr) || watch.HasMoved()))
            return false;
    }
    return true;
}

// Back to a control that can't be left, which a scroll area around the form shows again. Nobody else is asked on the
// way: two who both refuse would go on for ever.
void Desk::ReturnFocus(TWinControl& to) {
    const InScope returning(returning_focus_, true);
    Guarded([&] {
        if (TCustomForm* const form = GetParentForm(&to); form && focus_ == &to)
            form->SetFocusedControl(to);
        else
            SetFocus(&to);
        if (const TCustomForm* const form = ActiveForm(); form && form->surface_)
            form->surface_->ShowFocusInHost();
    });
}

// Runs out of everything that doesn't hold the new control, from the inside, then into the rest, from the outside.
bool TCustomForm::SetFocusedControl(TWinControl& control) {
    Desk& desk = Desk::Get();
    const FocusWatch watch;
    const WeakLink<TWinControl> target(control);
    desk.TellActivation(this);
    if (watch.HasMoved() || !LeaveUpTo(&control))
        return false;

    if (&control != this)
        refused_by_ = nullptr;
    while (target && entered_ != target.Get() && target.Get() != this) {
        TWinControl* next = target.Get();
        while (next->Parent() != (entered_ ? entered_ : this))
            next = next->Parent();
        entered_ = next;
        next->Perform(CM_ENTER);
        if (watch.HasMoved())
            return false;
    }
    Perform({.Msg = CM_FOCUSCHANGED, .Control = target.Get()});
    return !watch.HasMoved();
}

// An exit counts as done from the moment it begins: one that moves the focus itself doesn't run twice. One that fails
// has not happened, and the focus goes back.
//
// Who refuses but can't have the focus any more is let go, with one message. It stays entered as long as nothing else
// on the form is: what was typed there is still to be seen when it can have the focus again. If it still can't when
// something else is entered, it is told once more, and what it says doesn't count.
//
// Whoever was in what the program has taken away hasn't left it, and goes on typing there when it is back.
//
// The editor of a cell hands the focus on to its grid. Who leaves the whole form goes on from there.
bool TCustomForm::LeaveUpTo(const TWinControl* keep) {
    Desk& desk = Desk::Get();
    FocusWatch watch;
    const WeakLink<TWinControl> innermost(entered_);
    const bool is_ousted = innermost && surface_ && entered_ != refused_by_ && IsTakenAway(*innermost);
    const TWinControl* const noted = surface_ ? surface_->Ousted.Control.Get() : nullptr;
    const bool was_on_its_way = noted != innermost.Get() && innermost && innermost->ContainsControl(noted);
    if (is_ousted && !was_on_its_way)
        surface_->Oust(*innermost);
    const AtScopeEnd note_value([&] {
        if (is_ousted && innermost && surface_)
            surface_->Ousted.Value = ValueIn(*innermost);
    });
    const bool enters_another = keep && keep != this;
    bool is_reported = false;
    while (entered_ && !(keep && entered_->ContainsControl(keep))) {
        TWinControl* const leaving = entered_;  // it may be in the middle of its Release, with its weak links cut
        const auto can_return = [&] { return CanTakeKeyboard() && !IsTakenAway(*leaving); };
        const bool has_refused = refused_by_ == leaving && !can_return();
        is_reported |= has_refused;
        bool is_refused = has_refused && !enters_another;
        const WeakLink<TWinControl> around(leaving->Parent());
        entered_ = leaving->Parent() == this ? nullptr : leaving->Parent();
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
            if (!std::exchange(is_reported, true) && (!surface_ || surface_->NoteRefusal(*leaving, innermost.Get())))
                ReportCurrentException();
        }
        if (!is_refused && surface_ && surface_->Refused.By.Get() == leaving) {
            surface_->Refused = {};
            if (refused_by_ == leaving)
                surface_->Ousted.Typing = {};  // that text has been dropped, and doesn't come back
        }
        if (!keep && around && desk.focus_ && desk.focus_->ContainsControl(around.Get()))
            watch = {};
        if (watch.HasMoved())
            return false;
        if (is_refused && !enters_another && !leaving->IsReleased()) {
            refused_by_ = entered_ = leaving;
            return true;
        }
    }
    return true;
}

// After an enter that failed: the focus doesn't stand further inside than what was entered.
void TCustomForm::FocusWhatIsEntered() {
    TWinControl* const reached = entered_ && entered_->CanFocus() ? entered_ : this;
    if (reached != Desk::Get().Focus())
        Desk::Get().ReturnFocus(*reached);
}

// A control has moved here together with the focus. While the form is still to be shown, it was never left, so it isn't
// entered anew: caret and selection stay, and typing goes on there. Unless somebody was in another control of this
// form, who is left when it shows.
void TCustomForm::TakeOverFocus(TWinControl& focused) {
    if (IsWindowVisible() || &focused == this)
        return;
    active_control_ = &focused;
    if (!entered_)
        entered_ = &focused;
}

void TCustomForm::SetActiveControl(TWinControl* control) {
    if (control && (!ContainsControl(control) || !control->CanFocus()))
        return;
    if (Active())
        Desk::Get().SetFocus(control ? control : this);
    else
        active_control_ = control == this ? nullptr : control;
}

bool TCustomForm::CanTakeKeyboard() const {
    return TakesFocus() && IsWindowVisible() && !IsReleased() && !IsBlocked() && !IsMinimized() && !IsHiddenByHost();
}

void TCustomForm::FocusControl(TWinControl& control) {
    SetActiveControl(&control);
    if (Active() || form_being_left == this)
        return;
    const bool can_be_active = Desk::Get().ApplicationActive() && !IsHiddenByHost();
    if (can_be_active)
        Desk::Get().Activate(*this);
    else if (hosted_ && surface_)
        surface_->TakeFocusLater();
}

// The editor of a cell may stand on another one by then, and its grid knows where somebody was typing. And nobody has
// typed into what was only about to be entered.
void Surface::Oust(TWinControl& control) {
    TWinControl& lasting = LastingControl(control);
    const TCustomForm* const form = GetParentForm(&control);
    const bool stays = &lasting == &control || &lasting == control.Parent();
    const bool is_entered = form && control.ContainsControl(form->entered_);
    Ousted = {lasting, stays && is_entered ? TypingIn(&control) : std::nullopt, {}};
}

bool Surface::NoteRefusal(TWinControl& by, TWinControl* edit) {
    const std::optional<InterruptedTyping> typing = TypingIn(edit);
    const RefusedText before = std::exchange(Refused, {by, typing ? typing->Text : QString()});
    return !typing || before.By.Get() != &by || before.Text != typing->Text;
}

TWinControl* Surface::OustedFrom(const TCustomForm* form) {
    return form && form->surface_ ? form->surface_->Ousted.Control.Get() : nullptr;
}

// When a program locks its window for a while, typing goes on afterwards where it was. A text that was refused then has
// never been left, and its cell has its editor still.
void Surface::GiveFocusBack(TCustomForm& form) {
    TWinControl* place = OustedFrom(&form);
    if (place && place->ContainsControl(form.entered_))
        place = form.entered_;
    if (place && !form.ActiveControl() && place->CanFocus())
        Guarded([&] { form.SetActiveControl(place); });
}

// A control that is hidden, disabled or taken away gives the focus to the form itself, and Tab goes on from its place.
// One that was only about to be entered is passed by: an answer counts when it is left, and may close the next
// question. But if the program closes what both stand in, as until an instrument has answered, it is entered when that
// is open again.
void TCustomForm::DefocusControl(TWinControl& control, bool removing) {
    Desk& desk = Desk::Get();
    const auto forget = [&] {
        if (removing && control.ContainsControl(entered_))
            entered_ = control.Parent() == this ? nullptr : control.Parent();
        if (control.ContainsControl(active_control_))
            active_control_ = nullptr;
    };
    if (Parent())  // the form around this one has the focus
        return forget();
    if (!removing && surface_ && control.ContainsControl(active_control_))
        surface_->Oust(*active_control_);
    if (removing && control.IsReleased() && control.ContainsControl(entered_))
        Guarded([&] { LeaveUpTo(control.Parent()); });  // it is left before it goes
    // Whatever handlers do meanwhile, and if one fails: what is taken away has no say any more.
    const AtScopeEnd insist([&] {
        if (!removing)
            return;
        forget();
        if (control.ContainsControl(desk.focus_)) {
            desk.focus_ = IsReleased() ? nullptr : this;
            FocusWatch::TellOfMove();
        }
    });
    forget();
    TWinControl* const focused = desk.Focus();
    if (!control.ContainsControl(focused))
        return;
    const bool is_passed_by = !removing && focused != entered_ && !refused_by_ && !control.ContainsControl(entered_);
    desk.SetFocus(IsReleased() ? nullptr : this);
    if (is_passed_by)
        desk.PostWork([form = WeakLink<TCustomForm>(this)] {
            if (form && Desk::Get().Focus() == form.Get())
                form->StepFocus(true);
        });
}

// --- the control's side

bool TWinControl::CanFocus() const {
    const TCustomForm* const form = GetParentForm(this);
    for (const TWinControl* control = this; control && control != form; control = control->Parent())
        if (!control->Visible() || !control->Enabled() || control->Is(ComponentState::Destroying))
            return false;
    return form && form->TakesFocus() && !form->IsReleased();
}

bool TWinControl::Focused() const { return Desk::Get().Focus() == this; }

void TWinControl::SetFocus() {
    TCustomForm* const form = GetParentForm(this);
    if (form && CanFocus())
        form->FocusControl(*this);
}

void TWinControl::StoreTyping() {
    const WeakLink<TWinControl> alive(this);
    StoreFocusedTyping(*this);
    if (alive)
        StoreKeptTyping(*this);
}

void StoreFocusedTyping(TWinControl& around) { around.Perform(CM_STOREFOCUSEDTYPING); }

void TWinControl::LetTypingGo() {
    if (!Guarded([this] { TellTypedInto(&TWinControl::StoreOwnTyping); }))
        Guarded([this] { TellTypedInto(&TWinControl::DropOwnTyping); });
}

void TWinControl::TellTypedInto(void (TWinControl::*call)()) {
    const TCustomForm* const form = GetParentForm(this);
    WeakLink<TWinControl> typed_into(form ? form->entered_ : nullptr);
    while (ContainsControl(typed_into.Get())) {
        (typed_into.Get()->*call)();
        typed_into = typed_into ? typed_into->Parent() : nullptr;
    }
}

}  // namespace kwv

// How the focus moves. The layer moves it at once and tells the old control, then the new one. The form then runs the
// exits of what is left and the enters of what is reached; an exit may fail, and then the focus goes back to whoever
// refused. Any of these calls may move the focus on or destroy somebody: then the newer move counts, and the older one
// ends (focus_move.h).
#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/focus_move.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"
#include "platform/windows/waiting_keys.h"

namespace kwv {

namespace {

// While its OnDeactivate runs. The person has gone to another window, and whoever refuses a text there doesn't take the
// keyboard back from that: the message about it would bring up the next one, without end.
const TCustomForm* form_being_left = nullptr;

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
        form->focus_.SetActive(next);

    TellFormsOfFocus(GetParentForm(from.Get()), form);
    if (from && !move.HasMoved())
        TellOfFocus(*from, WM_KILLFOCUS, to.Get());
    if (to && !move.HasMoved())
        TellOfFocus(*to, WM_SETFOCUS, from.Get());
    if (move.HasMoved())
        return;
    if (move.ResumeOuter(next))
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
    if (to && to.Get() != form && GetParentForm(to.Get()) == form)
        form->focus_.ResumeTyping(*to);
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
    bool has_moved = false;
    ForEachForm([&](TCustomForm& other) {
        const bool is_beside = !has_moved && &other != form && other.surface_ &&
                               other.surface_->SharesHost(form ? form->surface_.get() : nullptr);
        if (is_beside)
            has_moved = !other.focus_.LeaveUpTo(nullptr) || watch.HasMoved();
    });
    return !has_moved;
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
    if (watch.HasMoved() || !focus_.LeaveUpTo(&control) || !focus_.EnterUpTo(control))
        return false;
    Perform({.Msg = CM_FOCUSCHANGED, .Control = target.Get()});
    return !watch.HasMoved();
}

// After an enter that failed: the focus doesn't stand further inside than what was entered.
void TCustomForm::FocusWhatIsEntered() {
    TWinControl* const entered = focus_.Entered();
    TWinControl* const reached = entered && entered->CanFocus() ? entered : this;
    if (reached != Desk::Get().Focus())
        Desk::Get().ReturnFocus(*reached);
}

void TCustomForm::SetActiveControl(TWinControl* control) {
    if (control && (!ContainsControl(control) || !control->CanFocus()))
        return;
    if (Active())
        Desk::Get().SetFocus(control ? control : this);
    else
        focus_.SetActive(control);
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

// A control that is hidden, disabled or taken away gives the focus to the form itself, and Tab goes on from its place.
// One that was only about to be entered is passed by: an answer counts when it is left, and may close the next
// question. But if the program closes what both stand in, as until an instrument has answered, it is entered when that
// is open again.
void TCustomForm::DefocusControl(TWinControl& control, bool removing) {
    Desk& desk = Desk::Get();
    const auto forget = [&] {
        focus_.Forget(control, removing ? FormFocus::Leaving::Goes : FormFocus::Leaving::Stays);
    };
    if (Parent())  // the form around this one has the focus
        return forget();
    if (!removing && surface_ && control.ContainsControl(focus_.Active()))
        focus_.Oust(*focus_.Active());
    if (removing && control.IsReleased() && control.ContainsControl(focus_.Entered()))
        Guarded([&] { focus_.LeaveUpTo(control.Parent()); });  // it is left before it goes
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
    TWinControl* const entered = focus_.Entered();
    const bool is_passed_by =
        !removing && focused != entered && !focus_.HasRefusal() && !control.ContainsControl(entered);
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
    StoreFocusedTyping();
    if (alive)
        StoreKeptTyping();
}

void TWinControl::StoreFocusedTyping() {
    if (!HasLeft())
        TellTypedInto(&TWinControl::StoreOwnTyping);
}

// One that refuses keeps nothing else from being stored: the window may go nevertheless. The first refusal is told.
void TWinControl::StoreKeptTyping() {
    std::exception_ptr refusal;
    for (const WeakLink<TWinControl>& window : WindowedChildren())
        try {
            if (window)
                window->StoreKeptTyping();
        } catch (...) {
            if (!refusal)
                refusal = std::current_exception();
        }
    if (refusal)
        std::rethrow_exception(refusal);
}

void TWinControl::LetTypingGo() {
    if (!Guarded([this] { TellTypedInto(&TWinControl::StoreOwnTyping); }))
        Guarded([this] { TellTypedInto(&TWinControl::DropOwnTyping); });
}

void TWinControl::TellTypedInto(void (TWinControl::*call)()) {
    const TCustomForm* const form = GetParentForm(this);
    WeakLink<TWinControl> typed_into(form ? form->focus_.Entered() : nullptr);
    while (ContainsControl(typed_into.Get())) {
        (typed_into.Get()->*call)();
        typed_into = typed_into ? typed_into->Parent() : nullptr;
    }
}

}  // namespace kwv

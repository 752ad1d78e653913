// Which window has the keyboard: ours and the display's. The layer moves its focus at once and asks the display last,
// which answers late.
//
//     what happens                               the display is asked for   and then
//     -----------------------------------------  -------------------------  -----------------------------------------
//     a form shows, or gets the focus by code    that form                  confirms it, perhaps after older news
//     a popup closes                             its owner                  the same
//     another form of ours closes                the form before it         the same
//     the same, but somebody else's window or    nobody                     chooses, and we follow
//       a dialog was active after that one
//     a press in a form                          that form, if another      has activated it before the press came
//                                                  question is open
//     a press elsewhere, Alt+Tab, an icon        nobody                     says so, and we follow
//     a host hides the page of a form            nobody                     the host has chosen, and we follow
//
// While a question is open, for half a second at the most, any other report is old news, unless it is of a window of
// Qt's. One that comes later is what the person or the display has chosen.
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"

#include <QGuiApplication>

namespace kwv {

namespace {

constexpr int AnswerTime = 500;  // milliseconds

}  // namespace

void Desk::TellQt() {
    TCustomForm* const form = ActiveForm();
    if (!form || !form->surface_ || !form->surface_->IsShown())
        return;
    // A question that is still open will be answered first, even if this form still counts as the active one.
    const bool changes_mind = asked_ && asked_ != form;
    if (!form->surface_->IsActive() || asked_at_.isValid()) {
        if (changes_mind)
            overruled_ = asked_.Get();
        asked_ = form;
        asked_at_.start();
        check_again_.start(AnswerTime + 50);
    }
    form->surface_->TakeKeyboard(changes_mind ? Surface::Asks::Always : Surface::Asks::IfNeeded);
    UpdateInputMethod();
}

// Focus events come in bursts, and each burst is looked at once, when it is over. A press that activates a window comes
// after the news of that, but it is the press that closes a popup, or that its owner opens no other one for.
void Desk::QtFocusChanged() {
    constexpr int PressTime = 50;  // milliseconds
    const auto look = [this] {
        if (!std::exchange(compare_posted_, true))
            QMetaObject::invokeMethod(this, [this] { Enter([this] { CompareWithQt(); }); }, Qt::QueuedConnection);
    };
    if (focus_ && ActiveForm()->Kind() == WindowKind::Popup)
        QTimer::singleShot(PressTime, this, look);
    else
        look();
}

void Desk::CompareWithQt() {
    compare_posted_ = false;
    FollowQt();
    // What was typed on a page that its host has hidden is taken now, wherever the keyboard went.
    const std::vector<WeakLink<TCustomForm>> forms(forms_.begin(), forms_.end());
    for (const auto& form : forms)
        if (form && form->IsHiddenByHost() && !form->Active())
            form->LeaveUpTo(nullptr);
}

void Desk::FollowQt() {
    const Surface::Keyboard keyboard = Surface::WhoHasKeyboard();
    if (keyboard.IsBeside)
        asked_at_.invalidate();  // the person has chosen that window, whichever the display was asked for
    if (IsOldNews(keyboard.Form))
        return;
    if (!keyboard.ProgramActive)
        return LoseKeyboard(true);
    if (keyboard.IsStranded && focus_ && ActiveForm()->CanTakeKeyboard())
        return ActiveForm()->surface_->TakeKeyboardBack();
    SetApplicationActive(true);
    if (keyboard.Form && keyboard.Form == ActiveForm())
        return;  // it confirms what we did ourselves
    if (keyboard.Form && keyboard.ByTab)
        return keyboard.Form->EnterByTab(*keyboard.ByTab);
    if (keyboard.Form)
        return Activate(*keyboard.Form);

    LoseKeyboard(false);
    if (!focus_)
        LeaveFormsBeside(nullptr);
    // A dialog of Qt's belongs to the form that opened it.
    if (!focus_ && keyboard.IsBeside && !QGuiApplication::modalWindow())
        for (WeakLink<TCustomForm> left(std::exchange(activated_, nullptr)); left;) {
            const WeakLink<TCustomForm> owner(left->Kind() == WindowKind::Popup ? left->owner_form_.Get() : nullptr);
            Guarded([&] { left->Perform(CM_DEACTIVATE); });
            left = owner;
        }
}

// Whether the display speaks of what was before it got the last question. It is then asked again where that helps.
bool Desk::IsOldNews(const TCustomForm* with_keyboard) {
    if (!asked_at_.isValid() || asked_at_.elapsed() >= AnswerTime) {
        asked_at_.invalidate();
        asked_ = nullptr;
        overruled_ = nullptr;
        return false;
    }
    const bool answers_overruled = with_keyboard && overruled_ == with_keyboard;
    if (!asked_ && answers_overruled)
        asked_ = ActiveForm();
    // All is answered, and this is another one: the person has chosen it.
    if (!asked_ && with_keyboard && with_keyboard != ActiveForm()) {
        asked_at_.invalidate();
        overruled_ = nullptr;
    }
    if (!asked_ || !asked_->CanTakeKeyboard())
        return false;
    // When a window above a popup has closed, a window manager may confirm the popup and still activate the window
    // below it after that. The popup would close for good, so for it the whole time is waited for.
    const auto has_it_below = [&](const TCustomForm* form) {
        while (form && form != with_keyboard &&
               !(form->surface_ && form->surface_->SharesHost(with_keyboard->surface_.get())))
            form = form->owner_form_.Get();
        return form;
    };
    const bool is_popup = asked_->Kind() == WindowKind::Popup;
    const bool insists = is_popup && (!with_keyboard || has_it_below(asked_.Get()));
    // No window manager leads from a popup to a window beside its owner. That is the person's choice.
    if (is_popup && !insists && !overruled_ && asked_->owner_form_) {
        asked_at_.invalidate();
        asked_ = nullptr;
        return false;
    }
    const bool is_confirmed = asked_ == with_keyboard;
    if (!is_confirmed && (insists || !with_keyboard || answers_overruled))
        asked_->surface_->TakeKeyboardBack();
    if (insists || !is_confirmed)
        return true;
    asked_ = nullptr;
    if (!overruled_)
        asked_at_.invalidate();
    return false;
}

void Desk::Activate(TCustomForm& form) {
    if (!form.CanTakeKeyboard())
        return;
    const WeakLink<TCustomForm> alive(form);
    SetApplicationActive(true);
    if (!alive)
        return;
    if (!form.active_control_)
        form.active_control_ = form.entered_ ? form.entered_ : form.FindNextControl(nullptr, true, true, false);
    TWinControl* const control = form.ActiveControl();
    SetFocus(control && control->CanFocus() ? control : &form);
}

// Passes the keyboard on, unless only the display knows whose turn it is.
void Desk::ActivateAfter(const TCustomForm& gone) {
    if (gone.Kind() == WindowKind::Popup && gone.owner_form_ && gone.owner_form_->CanTakeKeyboard())
        return Activate(*gone.owner_form_);
    const auto next = std::ranges::find_if(forms_.rbegin(), forms_.rend(), &TCustomForm::CanTakeKeyboard);
    if (!gone.IsHosted() && next != forms_.rend() && !(*next)->follows_foreign_window_)
        return Activate(**next);
    SetFocus(nullptr);
    QtFocusChanged();
}

// Not the same as leaving a control: nobody's exit runs, and the control gets the focus back with the window.
void Desk::LoseKeyboard(bool to_other_program) {
    CancelHint();
    CancelCapture();
    if (to_other_program)
        SetApplicationActive(false);
    TWinControl* const control = focus_;
    if (!control)
        return;
    const WeakLink<TWinControl> from(control);
    TCustomForm* const form = GetParentForm(control);
    CommitComposition();
    if (!from || focus_ != control)
        return;
    ++focus_moves_;
    focus_ = nullptr;
    TellFormsOfFocus(form, nullptr);
    if (from)
        TellOfFocus(*from, WM_KILLFOCUS, nullptr);
}

void Desk::SetApplicationActive(bool active) {
    if (std::exchange(application_active_, active) == active)
        return;
    const std::vector<WeakLink<TCustomForm>> forms(forms_.begin(), forms_.end());
    for (const auto& form : forms)
        if (form)
            Guarded([&] { form->Perform(WM_ACTIVATEAPP, application_active_); });
}

void Desk::DeactivateApplication() {
    Enter([this] { LoseKeyboard(true); });
}

}  // namespace kwv

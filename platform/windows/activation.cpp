// What Qt knows of the focus. It is told last and answers late: until it confirms the window that it was asked for, or
// half a second has passed, its reports are old news.
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"

namespace kwv {

namespace {

constexpr int AnswerTime = 500;  // milliseconds

}  // namespace

void Desk::TellQt() {
    TCustomForm* const form = ActiveForm();
    if (!form || !form->surface_ || !form->surface_->IsShown())
        return;
    // A question that is still open may be answered after this one, and would look like news.
    if (!form->surface_->IsActive() || asked_at_.isValid()) {
        asked_ = form;
        asked_at_.start();
        check_again_.start(AnswerTime + 50);
    }
    form->surface_->TakeKeyboard();
    UpdateInputMethod();
}

// Focus events come in bursts, and each burst is looked at once, when it is over.
void Desk::QtFocusChanged() {
    if (std::exchange(compare_posted_, true))
        return;
    QMetaObject::invokeMethod(
        this, [this] { Enter([this] { CompareWithQt(); }); }, Qt::QueuedConnection);
}

void Desk::CompareWithQt() {
    compare_posted_ = false;
    const Surface::Keyboard keyboard = Surface::WhoHasKeyboard();
    if (asked_at_.isValid()) {
        // When a window above a popup has closed, a window manager may confirm the popup and still activate the main
        // window after that. A popup would close for good, so for it the whole time is waited for.
        const bool insists = asked_ && asked_->Kind() == WindowKind::Popup;
        const bool is_confirmed = keyboard.Form == asked_.Get();
        if ((insists || !is_confirmed) && asked_at_.elapsed() < AnswerTime) {
            if (asked_ && asked_->surface_ && !is_confirmed && (insists || !keyboard.Form))
                asked_->surface_->TakeKeyboardBack();
            return;
        }
        asked_at_.invalidate();
    }
    if (!keyboard.ProgramActive)
        return LoseKeyboard(true);
    if (keyboard.IsStranded && focus_)
        return ActiveForm()->surface_->TakeKeyboardBack();
    SetApplicationActive(true);
    if (keyboard.Form && keyboard.Form == ActiveForm())
        return;  // it confirms what we did ourselves
    if (keyboard.Form && keyboard.ByTab)
        return keyboard.Form->EnterByTab(*keyboard.ByTab);
    if (keyboard.Form)
        return Activate(*keyboard.Form);

    // Another widget of the window that hosts us: that is leaving, and may be refused.
    TCustomForm* const form = ActiveForm();
    const bool in_host = form && form->surface_ && form->surface_->IsHostActive();
    LoseKeyboard(false);
    if (in_host && !focus_)
        form->LeaveForHost();
}

void Desk::Activate(TCustomForm& form) {
    if (form.IsBlocked())
        return;
    const WeakLink<TCustomForm> alive(form);
    SetApplicationActive(true);
    if (!alive)
        return;
    TWinControl* const control = form.ActiveControl();
    SetFocus(control && control->CanFocus() ? control : &form);
}

// The form that was active before, once this one is gone.
void Desk::ActivateNext() {
    for (auto form = forms_.rbegin(); form != forms_.rend(); ++form)
        if ((*form)->IsWindowVisible() && (*form)->TakesFocus() && !(*form)->IsBlocked() && !(*form)->IsHosted() &&
            !(*form)->IsMinimized())
            return Activate(**form);
    SetFocus(nullptr);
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

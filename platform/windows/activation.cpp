// Which window has the keyboard, and which widget in it. These are two questions.
//
// Which window, is a question to the display, which answers late. The layer moves its focus at once and asks the
// display last; what it says meanwhile goes through the question that is still open.
//
//     what happens                               the display is asked for   and then
//     -----------------------------------------  -------------------------  -----------------------------------------
//     a form shows, or gets the focus by code    that form                  confirms it, perhaps after older news
//     another form of ours closes                the form before it         the same
//     the same, but somebody else's window or    nobody                     chooses, and we follow
//       a dialog was active after that one
//     a popup opens or closes                    nobody                     has no part in it: the keys stay below
//     a press in a form                          that form, if another      has activated it before the press came
//                                                  question is open
//     a press elsewhere, Alt+Tab, an icon        nobody                     says so, and we follow
//
// Which widget in a window of Qt's, Qt knows at once, and it is followed at once: when a host's slot runs, the form
// that was left has run its exits. A menu has the keys only for a while; that is no loss.
#include "platform/windows/desk.h"
#include "platform/windows/focus_move.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"

#include <QGuiApplication>

namespace kwv {

using namespace std::chrono_literals;

void Desk::TellQt() {
    TCustomForm* const form = ActiveForm();
    if (!form || !form->surface_ || !form->surface_->IsShown())
        return;
    // A question that is still open will be answered first, even if this form still counts as the active one.
    bool changes_mind = false;
    if (!form->surface_->IsActive() || question_.IsOpen()) {
        changes_mind = question_.Ask(*form, KeyboardQuestion::Clock::now());
        LookIn(KeyboardQuestion::AnswerTime + 50ms);
    }
    form->surface_->TakeKeyboard(changes_mind ? Surface::Asks::Always : Surface::Asks::IfNeeded);
    UpdateInputMethod();
}

// News come in bursts, and each burst is looked at once, when it is over. A press that activates a window comes after
// the news of that, but it is the press that closes a popup, or that its owner opens no other one for.
void Desk::LookWhoHasKeyboard() {
    constexpr auto PressTime = 50ms;
    has_news_ = true;
    LookIn(focus_ && ActiveForm()->Kind() == WindowKind::Popup ? PressTime : 0ms);
}

// A form that is a global object ends later than the application, and there is nobody to ask any more.
void Desk::LookIn(std::chrono::milliseconds time) {
    if (!application_)
        return;
    if (!look_.isActive() || look_.remainingTimeAsDuration() > time)
        look_.start(time);
}

void Desk::FollowKeyboard() {
    has_news_ = false;
    const KeyboardHolder keyboard = Surface::FetchKeyboardNews();
    if (keyboard.IsBeside)
        question_.Drop();  // the person has chosen that window, whichever the display was asked for
    const bool is_old = AnswerOldNews(keyboard.Form);
    if (question_.IsOpen())
        LookIn(KeyboardQuestion::AnswerTime + 50ms);
    if (!is_old && !keyboard.IsInMenu)
        Follow(keyboard);
    LeaveHiddenForms();
}

void Desk::FollowInsideWindow() { Follow(Surface::FetchKeyboardNews()); }

void Desk::Follow(const KeyboardHolder& keyboard) {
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
    if (!focus_ && keyboard.IsBeside)
        LeaveFormsBeside(nullptr);
    // A dialog of Qt's belongs to the form that opened it.
    if (!focus_ && keyboard.IsBeside && !QGuiApplication::modalWindow())
        TellActivation(nullptr);
}

// What was typed on a page that its host has hidden is taken now, wherever the keyboard went.
void Desk::LeaveHiddenForms() {
    ForEachForm([](TCustomForm& form) {
        if (form.IsHiddenByHost() && !form.Active() && !form.surface_->KeepsFocusInHost())
            form.focus_.LeaveUpTo(nullptr);
    });
}

// When the display speaks of what was before it got the last question, it is asked again where that helps. False: its
// news are true.
bool Desk::AnswerOldNews(TCustomForm* holder) {
    TCustomForm* const ours = ActiveForm();
    const TCustomForm* const awaited = question_.Awaited(holder, ours);
    const KeyboardQuestion::Answer answer = question_.Judge(holder, ours, KeyboardQuestion::Clock::now());
    if (answer == KeyboardQuestion::Answer::True || !awaited->CanTakeKeyboard())
        return false;
    if (answer == KeyboardQuestion::Answer::AskAgain)
        awaited->surface_->TakeKeyboardBack();
    return true;
}

void Desk::Activate(TCustomForm& form) {
    if (!form.CanTakeKeyboard())
        return;
    const WeakLink<TCustomForm> alive(form);
    SetApplicationActive(true);
    if (!alive)
        return;
    if (!form.ActiveControl()) {  // as after a message of a control that has disabled itself
        TWinControl* const entered = form.focus_.Entered();
        form.focus_.SetActive(entered ? entered : form.FindNextControl(form.focus_.Place(), true, true, false));
    }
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
    LookWhoHasKeyboard();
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
    FocusWatch::TellOfMove();
    focus_ = nullptr;
    TellFormsOfFocus(form, nullptr);
    if (from)
        TellOfFocus(*from, WM_KILLFOCUS, nullptr);
}

void Desk::SetApplicationActive(bool active) {
    if (std::exchange(application_active_, active) == active)
        return;
    ForEachForm([this](TCustomForm& form) { Guarded([&] { form.Perform(WM_ACTIVATEAPP, application_active_); }); });
}

void Desk::DeactivateApplication() {
    Enter([this] { LoseKeyboard(true); });
}

}  // namespace kwv

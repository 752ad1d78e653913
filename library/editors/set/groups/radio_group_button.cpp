#include "library/editors/set/groups/radio_group_button.h"

#include "library/editors/set/groups/group_box_view.h"
#include "library/editors/set/groups/radio_group.h"
#include "platform/windows/desk.h"

namespace kwv {

TqvCustomRadioGroupButton::TqvCustomRadioGroupButton(TComponent* owner)
    : TqvRadioButton(owner), group_(dynamic_cast<TqvCustomRadioGroup&>(*owner)) {
    LookAndFeel().SetMaster(&group_.Style().LookAndFeel());
}

bool TqvCustomRadioGroupButton::ExecuteAction(TAction& action) {
    return TqvRadioButton::ExecuteAction(action) || group_.DataBinding().ExecuteAction(action);
}

bool TqvCustomRadioGroupButton::UpdateAction(TAction& action) {
    return TqvRadioButton::UpdateAction(action) || group_.DataBinding().UpdateAction(action);
}

// --- Being checked

void TqvCustomRadioGroupButton::SetCheckedSilently(bool value) {
    const InScope silently(ClicksDisabled, true);
    TqvRadioButton::SetChecked(value);
}

void TqvCustomRadioGroupButton::SetChecked(bool value) {
    if (value == Checked())
        return;
    SetCheckedSilently(value);
    if (value)
        group_.ButtonChecked(*this);
}

void TqvCustomRadioGroupButton::Clicked() {
    if (!Checked() && group_.CanModify() && group_.DoEditing() && !IsReleased())
        SetChecked(true);
}

void TqvCustomRadioGroupButton::AcceleratorPressed() {
    SetFocus();
    if (Focused())
        Clicked();
}

// On a form the arrows choose. In a cell they only move the focus, since they also lead out of it.
void TqvCustomRadioGroupButton::DoEnter() {
    TMarkedButton::DoEnter();
    if (!group_.is_passing_focus_on_ && !IsInplace() && !Desk::Get().Shift().testFlag(Shift::Left))
        Clicked();
}

void TqvCustomRadioGroupButton::DoClick() {
    TqvRadioButton::DoClick();
    group_.Click();
}

// --- What goes to the group

void TqvCustomRadioGroupButton::WndProc(TMessage& message) {
    if (!group_.HandleInnerControlMenuKey(message))
        TqvRadioButton::WndProc(message);
}

void TqvCustomRadioGroupButton::PressToDrag(TMessage&) { group_.BeginDrag(false); }

void TqvCustomRadioGroupButton::Dispatch(TMessage& message) {
    TqvRadioButton::Dispatch(message);
    if (message.Msg == WM_SETFOCUS || message.Msg == WM_KILLFOCUS)
        group_.FocusChanged();
}

int TqvCustomRadioGroupButton::WantedKeys(ShiftState shift) const {
    const bool wants_tab = group_.WantsTabKey() && !shift.testFlag(Shift::Ctrl);
    return TqvRadioButton::WantedKeys(shift) | (wants_tab ? DLGC_WANTTAB : 0) | (IsInplace() ? DLGC_WANTARROWS : 0);
}

void TqvCustomRadioGroupButton::KeyPress(QChar& key) {
    TqvRadioButton::KeyPress(key);
    if ((key == u' ' || key == u'\b') && !group_.CanModify())
        key = {};
}

// --- Its look is the group's

bool TqvCustomRadioGroupButton::IsInplace() const { return group_.IsInplace(); }

bool TqvCustomRadioGroupButton::IsBackgroundTransparent() const {
    return group_.IsTransparent() || group_.HasParentBackground() || group_.PanelStyle().Active() ||
           group_.ViewInfo().IsBackgroundEventUsed();
}

TColor TqvCustomRadioGroupButton::GetCaptionColor() const {
    return IsEnabledInEffect(*this) ? Font().Color : group_.StyleDisabled().TextColor();
}

void TqvCustomRadioGroupButton::DrawBackdrop(TCanvas& canvas) {
    const InScope painting(group_.is_painting_behind_button_, true);
    TqvRadioButton::DrawBackdrop(canvas);
}

// A copy shows another record, whose buttons the group paints.
void TqvCustomRadioGroupButton::DrawItem(TCanvas& canvas, ButtonState state) {
    if (!group_.IsPaintCopy())
        TqvRadioButton::DrawItem(canvas, state);
}

}  // namespace kwv

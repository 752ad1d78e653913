#include "library/editors/set/checks/check_box.h"

#include "library/editors/set/checks/check_box_view.h"
#include "library/foundation/containers/container_published.h"
#include "platform/windows/held_keys.h"

namespace kwv {

const ClassInfo& TqvCustomCheckBox::Info() {
    static const ClassInfo info("TqvCustomCheckBox", &TqvCustomEdit::Info());
    return info;
}

const ClassInfo& TqvCheckBox::Info() {
    using Own = TqvCheckBox;
    static const ClassInfo info =
        DescribeContainer<Own>("TqvCheckBox", TqvCustomCheckBox::Info())
            .Hide("EditValue")
            .Reference("Action", &Own::Action, &Own::SetAction)
            .Property("Caption", &Own::Caption, &Own::SetCaption, QString())
            .Stored(&Own::IsOwnValue<&ActionValues::Caption>)
            .Property("Checked", &Own::Checked, &Own::SetChecked)
            .Stored(&Own::IsNeverStored)
            .Property("ParentBackground", &Own::ParentBackground, &Own::SetParentBackground, true)
            .Property("ParentColor", &Own::ParentColor, &Own::SetParentColor, true)
            .Property("State", &Own::State, &Own::SetState, TqvCheckBoxState::Unchecked)
            .Stored(&Own::IsStateStored)
            .Property("Transparent", &Own::Transparent, &Own::SetTransparent, false);
    return info;
}

void TqvCustomCheckBox::Initialize() {
    TqvCustomEdit::Initialize();
    TControl::Style.ClickEvents = TControl::Style.DoubleClicks = false;
    TControl::Style.ParentBackground = true;
    SetBounds(Left(), Top(), 121, 21);
    KeepEditValue(ActiveProperties().ValueUnchecked());
}

void TqvCustomCheckBox::Loaded() {
    const auto no_clicks = LockClick();
    const auto no_events = LockChangeEvents(Pending::Drop);
    TqvCustomEdit::Loaded();
    const std::optional<TqvCheckBoxState> stored = std::exchange(pending_state_, std::nullopt);
    if (stored || !IsDataBound())
        SetState(stored.value_or(TqvCheckBoxState::Unchecked));
}

// --- The state

void TqvCustomCheckBox::SetState(TqvCheckBoxState value) {
    if (Is(ComponentState::Loading))
        pending_state_ = value;
    else if (value != State())
        ChangeEditValue(Variant(ActiveProperties().ValueOf(value)));  // A copy, since OnEditing may change it.
}

void TqvCustomCheckBox::Toggle() {
    const auto lock = LockChangeEvents();
    {
        const auto by_user = AsUserAction();
        SetState(NextCheckState(State(), ActiveProperties().AllowGrayed()));
    }
    PostIfImmediate();
}

Variant TqvCustomCheckBox::ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus) {
    const std::int64_t number = display_value.IsInteger() ? display_value.ToInt64() : -1;
    if (number < 0 || number > int(TqvCheckBoxState::Grayed))
        return {};
    return ActiveProperties().ValueOf(TqvCheckBoxState(number));
}

void TqvCustomCheckBox::InternalSetEditValue(const Variant& value, Validate validate) {
    const TqvCheckBoxState before = State();
    TqvCustomEdit::InternalSetEditValue(value, validate);
    if (State() != before)
        ReportNewState();
}

// With other values for the states, the same edit value may stand for another one.
void TqvCustomCheckBox::ApplyPropertiesChange() {
    if (const std::optional<QString> caption = ActiveProperties().TakeAssignedCaption())
        SetCaption(*caption);
    const bool has_other_state = ViewInfo().CheckState != State();
    SynchronizeDisplayValue();
    if (has_other_state && !IsChangeEventsLocked())
        ReportNewState();
    TqvCustomEdit::ApplyPropertiesChange();
}

void TqvCustomCheckBox::SynchronizeDisplayValue() {
    if (std::exchange(ViewInfo().CheckState, State()) != State())
        InvalidateRect(ViewInfo().CheckRect);
}

// What a handler of OnClick sets, it sets as code and not for the person.
void TqvCustomCheckBox::ReportNewState() {
    const auto by_code = AsUserAction(false);
    Click();
    DoChange();
}

// --- The action

bool TqvCheckBoxActionLink::IsCheckedLinked() const {
    const TAction* const action = client_.Action();
    return action && client_.State() != TqvCheckBoxState::Grayed && client_.Checked() == action->Checked();
}

void TqvCheckBoxActionLink::SetChecked(bool value) const {
    const auto no_clicks = client_.LockClick();
    const auto no_events = client_.LockChangeEvents(TqvCustomEdit::Pending::Drop);
    client_.SetChecked(value);
}

// A state that the form has stored goes before that of the action.
void TqvCustomCheckBox::SetAction(TAction* value) {
    TqvCustomEdit::SetAction(value);
    if (value && !pending_state_)
        action_link_.SetChecked(value->Checked());
}

ActionValues TqvCustomCheckBox::ShownValues() const {
    ActionValues values = TqvCustomEdit::ShownValues();
    values.Checked = Checked();
    return values;
}

void TqvCustomCheckBox::ShowValues(const ActionValues& values) {
    TqvCustomEdit::ShowValues(values);
    if (State() != TqvCheckBoxState::Grayed && !Is(ComponentState::Loading))
        action_link_.SetChecked(values.Checked);
}

// --- Keys and mouse. Both toggle when they let go of the check.

bool TqvCustomCheckBox::IsCheckUp() const {
    const TqvButtonState state = ViewInfo().CheckButtonState;
    return state == TqvButtonState::Normal || state == TqvButtonState::Hot;
}

bool TqvCustomCheckBox::GivesUpPress(int key) const {
    return key == VK_ESCAPE && ViewInfo().CheckButtonState == TqvButtonState::Pressed;
}

bool TqvCustomCheckBox::NeedsKey(int key, ShiftState shift) {
    return GivesUpPress(key) || TqvCustomEdit::NeedsKey(key, shift);
}

void TqvCustomCheckBox::DoEditKeyDown(int& key, ShiftState shift) {
    if (GivesUpPress(key)) {
        key = 0;
        space_key_ = SpaceKey::Up;
        ViewInfo().CheckButtonState = TqvButtonState::Normal;
        return UpdateStateFromCursor();
    }
    TqvCustomEdit::DoEditKeyDown(key, shift);
    if (key != VK_SPACE || !IsCheckUp())
        return;
    key = 0;
    if (space_key_ == SpaceKey::DownSinceBefore)
        return;
    space_key_ = SpaceKey::Down;
    UpdateStateFromCursor();
}

// A space that activates a cell arrives without its key, as a character alone.
void TqvCustomCheckBox::DoEditKeyPress(QChar& key) {
    TqvCustomEdit::DoEditKeyPress(key);
    if (key != u' ' || !IsInplace() || !IsCheckUp())
        return;
    key = {};
    if (space_key_ == SpaceKey::Up)
        Toggle();
}

void TqvCustomCheckBox::DoEditKeyUp(int& key, ShiftState) {
    if (key != VK_SPACE || std::exchange(space_key_, SpaceKey::Up) != SpaceKey::Down)
        return;
    ViewInfo().CheckButtonState = TqvButtonState::Normal;
    UpdateStateFromCursor();
    Toggle();
}

void TqvCustomCheckBox::HandleMouseStateUpdate() {
    const TqvCustomCheckBoxViewInfo& box = ViewInfo();
    if (box.PreviousCheckButtonState == TqvButtonState::Pressed && box.CheckButtonState == TqvButtonState::Hot)
        Toggle();
}

// The release of the space bar will go elsewhere.
void TqvCustomCheckBox::FocusChanged() {
    if (!Focused())
        space_key_ = SpaceKey::Up;
    TqvCustomEdit::FocusChanged();
}

void TqvCustomCheckBox::Dispatch(TMessage& message) {
    // A cell that is opened by the space bar has toggled already, and the bar may still be held.
    if (message.Msg == WM_KEYDOWN && message.WParam == VK_SPACE && IsRepetition(message) && space_key_ == SpaceKey::Up)
        space_key_ = SpaceKey::DownSinceBefore;
    if (message.Msg != CM_DIALOGCHAR || !IsAccelerator(QChar(char16_t(message.WParam)), Caption()) || !CanFocus())
        return TqvCustomEdit::Dispatch(message);
    message.Result = 1;
    SetFocus();
    if (Focused())
        Toggle();
}

// --- The look

TqvCustomCheckBoxViewInfo& TqvCustomCheckBox::ViewInfo() const {
    return static_cast<TqvCustomCheckBoxViewInfo&>(TqvCustomEdit::ViewInfo());
}

void TqvCustomCheckBox::InitializeViewData(TqvCustomEditViewData& view_data) {
    TqvCustomEdit::InitializeViewData(view_data);
    static_cast<TqvCustomCheckBoxViewData&>(view_data).SpaceKeyDown = space_key_ == SpaceKey::Down;
}

bool TqvCustomCheckBox::HasParentBackground() const {
    return ParentBackground() && !IsCell() && !Transparent() && IsNativeStyle();
}

bool TqvCustomCheckBox::NeedsBoundsInWindowRegion() const {
    return !IsCell() || TqvCustomEdit::NeedsBoundsInWindowRegion();
}

// The native look would leave room for the frame of an editor.
TRect TqvCustomCheckBox::GetShadowBounds() const {
    const bool has_margin = !IsCell() && ViewInfo().IsNative() && Style().TransparentBorder();
    return has_margin ? ClientRect().Inflated(-2, -2) : TqvCustomEdit::GetShadowBounds();
}

}  // namespace kwv

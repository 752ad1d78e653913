// Actions, and what every control has in common with its own.
#include "platform/windows/action.h"

#include "platform/objects/class_info.h"
#include "platform/windows/form.h"
#include "platform/windows/told_errors.h"

namespace kwv {

const ClassInfo& TAction::Info() {
    static const ClassInfo info = Describe<TAction>("TAction", TComponent::Info())
                                      .Property("Caption", &TAction::Caption, &TAction::SetCaption, QString())
                                      .Property("Checked", &TAction::Checked, &TAction::SetChecked, false)
                                      .Property("Enabled", &TAction::Enabled, &TAction::SetEnabled, true)
                                      .Property("Hint", &TAction::Hint, &TAction::SetHint, QString())
                                      .Property("ImageIndex", &TAction::ImageIndex, &TAction::SetImageIndex, -1)
                                      .Property("Visible", &TAction::Visible, &TAction::SetVisible, true)
                                      .Event("OnExecute", &TAction::OnExecute)
                                      .Event("OnUpdate", &TAction::OnUpdate);
    return info;
}

bool TAction::Execute() {
    const WeakLink<TAction> self(this);
    Update();
    if (!self || !Enabled())
        return false;
    if (!OnExecute)
        return Offer(&TControl::ExecuteAction);
    OnExecute(*this);
    return true;
}

bool TAction::Update() {
    if (!OnUpdate)
        return Offer(&TControl::UpdateAction);
    OnUpdate(*this);
    return true;
}

// It happens after every event, also after those of the message box that tells of a failure.
void TAction::UpdateAtRest() {
    try {
        Update();
        failure_is_told_ = false;
    } catch (const EAbort&) {
    } catch (...) {
        TellAtRestOnce(failure_is_told_);
    }
}

bool TAction::Offer(bool (TControl::*to)(TAction&)) {
    const WeakLink<TAction> self(this);
    WeakLink<TControl> control = Desk::Get().Focus();
    while (self && control) {
        const WeakLink<TControl> parent = control->Parent();
        if (((*control).*to)(*this))
            return true;
        control = parent;
    }
    return false;
}

// --- in a control

bool TControl::ExecuteAction(TAction& action) {
    const bool handles = action.HandlesTarget(*this);
    if (handles)
        action.ExecuteTarget(*this);
    return handles;
}

bool TControl::UpdateAction(TAction& action) {
    const bool handles = action.HandlesTarget(*this);
    if (handles)
        action.UpdateTarget(*this);
    return handles;
}

ActionValues TControl::ShownValues() const {
    ActionValues values;
    values.Caption = Caption();
    values.Hint = Hint;
    values.Enabled = Enabled();
    values.Visible = Visible();
    return values;
}

void TControl::ShowValues(const ActionValues& values) {
    SetCaption(values.Caption);
    Hint = values.Hint;
    SetEnabled(values.Enabled);
    SetVisible(values.Visible);
}

void TControl::SetAction(TAction* value) {
    if (action_ == value)
        return;
    if (action_)
        action_->RemoveFreeNotification(*this);
    action_ = value;
    action_changes_.Stop();
    if (!value)
        return;
    value->FreeNotification(*this);
    action_changes_ =
        value->Changed.Add([this](const ActionValues& before) { FollowAction(before, action_->Values()); });
    if (Is(ComponentState::Loading))
        FollowAction({}, value->Values());  // what the form has stored is the control's own
    else
        ShowValues(value->Values());
}

void TControl::FollowAction(const ActionValues& before, const ActionValues& now) {
    ActionValues shown = ShownValues();
    const auto follow = [&](auto... fields) {
        ((shown.*fields == before.*fields ? void(shown.*fields = now.*fields) : void()), ...);
    };
    follow(&ActionValues::Caption, &ActionValues::Hint, &ActionValues::Checked, &ActionValues::Enabled,
           &ActionValues::Visible, &ActionValues::ImageIndex);
    ShowValues(shown);
}

}  // namespace kwv

// Something that a program can do, and the buttons that do it. They show its values and follow each change, as long as
// they were not given a value of their own.
#pragma once

#include "platform/windows/desk.h"

namespace kwv {

class TCustomImageList;

struct ActionValues {
    QString Caption, Hint;
    bool Checked = false;
    bool Enabled = true;
    bool Visible = true;
    int ImageIndex = -1;
};

class TAction : public TComponent {
public:
    using TComponent::TComponent;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    const ActionValues& Values() const { return values_; }
    QString Caption() const { return values_.Caption; }
    void SetCaption(const QString& value) { Change(&ActionValues::Caption, value); }
    QString Hint() const { return values_.Hint; }
    void SetHint(const QString& value) { Change(&ActionValues::Hint, value); }
    bool Checked() const { return values_.Checked; }
    void SetChecked(bool value) { Change(&ActionValues::Checked, value); }
    bool Enabled() const { return values_.Enabled; }
    void SetEnabled(bool value) { Change(&ActionValues::Enabled, value); }
    bool Visible() const { return values_.Visible; }
    void SetVisible(bool value) { Change(&ActionValues::Visible, value); }
    int ImageIndex() const { return values_.ImageIndex; }
    void SetImageIndex(int value) { Change(&ActionValues::ImageIndex, value); }
    WeakLink<TCustomImageList> Images;
    Listeners<const ActionValues&> Changed;  // told the values before

    // Done by its handler, or else by the first control that it is for, from the focused one outwards. The handler
    // switches Checked, whatever was clicked: a check box or a menu item.
    bool Execute();
    bool Update();  // brings its values up to date; happens when nothing waits
    TNotifyEvent OnExecute, OnUpdate;

    // What an action such as "copy" does to whatever control has the focus.
    virtual bool HandlesTarget(const TControl&) const { return false; }
    virtual void ExecuteTarget(TControl&) {}
    virtual void UpdateTarget(TControl&) {}

private:
    template <class Value>
    void Change(Value ActionValues::* field, const Value& value);
    bool Offer(bool (TControl::*to)(TAction&));

    void UpdateAtRest();

    ActionValues values_;
    bool failure_is_told_ = false;
    Listening idle_ = Desk::Get().Idle.Add([this] { UpdateAtRest(); });
};

template <class Value>
void TAction::Change(Value ActionValues::* field, const Value& value) {
    if (values_.*field == value)
        return;
    const ActionValues before = values_;
    values_.*field = value;
    Changed.Tell(before);
}

template <auto Value>
bool TControl::IsOwnValue() const {
    return !action_ || ShownValues().*Value != action_->Values().*Value;
}

}  // namespace kwv

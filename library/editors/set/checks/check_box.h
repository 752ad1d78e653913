// An editor that shows its value as a check of three states, with a caption.
//
//     auto* const mute = Create<TqvCheckBox>(form);
//     mute->SetCaption(u"&Mute"_s);
//     mute->OnClick = [mute](TPersistent&) { SetSilent(mute->Checked()); };
//
// OnClick fires when the state has changed, by a person or by SetState, and never for the mouse itself.
#pragma once

#include "library/editors/control/custom_edit.h"
#include "library/editors/set/checks/check_box_properties.h"
#include "platform/base/literals.h"

namespace kwv {

class TqvCustomCheckBox;
class TqvCustomCheckBoxViewInfo;

// What a check box has in common with its action beyond what every control has: whether it is checked.
class TqvCheckBoxActionLink {
public:
    explicit TqvCheckBoxActionLink(TqvCustomCheckBox& client) : client_(client) {}

    // Whether there is an action and the box shows its Checked. A grayed box never does.
    bool IsCheckedLinked() const;
    // Fires no event.
    void SetChecked(bool value) const;

private:
    TqvCustomCheckBox& client_;
};

class TqvCustomCheckBox : public EditorWith<TqvCustomEdit, TqvCustomCheckBoxProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvCustomCheckBoxViewInfo& ViewInfo() const;

    TqvCheckBoxState State() const { return ActiveProperties().GetCheckState(EditValue()); }
    // While a form is loading the state waits, since the values of the states may not be known yet.
    void SetState(TqvCheckBoxState value);
    bool Checked() const { return State() == TqvCheckBoxState::Checked; }
    void SetChecked(bool value) { SetState(value ? TqvCheckBoxState::Checked : TqvCheckBoxState::Unchecked); }
    // Goes on to the next state as a click does: only if the value may be edited.
    virtual void Toggle();

    void Clear() override { SetChecked(false); }
    QString ComposeDisplayText() const override { return ActiveProperties().ComposeDisplayText(EditValue()); }
    Variant ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus) override;
    bool HasParentBackground() const override;
    bool DefaultParentColor() const override { return true; }
    void SetAction(TAction* value) override;

protected:
    void Initialize() override;
    void Loaded() override;
    void ApplyPropertiesChange() override;
    void InternalSetEditValue(const Variant& value, Validate validate) override;
    void SynchronizeDisplayValue() override;
    bool CanClickWhileLoading() const override { return IsDataBound(); }
    ActionValues ShownValues() const override;
    void ShowValues(const ActionValues& values) override;
    bool IsStateStored() const { return !action_link_.IsCheckedLinked(); }

    void Dispatch(TMessage& message) override;
    bool NeedsKey(int key, ShiftState shift) override;
    void DoEditKeyDown(int& key, ShiftState shift) override;
    void DoEditKeyPress(QChar& key) override;
    void DoEditKeyUp(int& key, ShiftState shift) override;
    void HandleMouseStateUpdate() override;
    void FocusChanged() override;

    void InitializeViewData(TqvCustomEditViewData& view_data) override;
    void TextChanged() override { TqvCustomEdit::ApplyPropertiesChange(); }
    void ParentBackgroundChanged() override { UpdateStateFromCursor(); }
    TqvContainerStyleValues UnpublishedStyleValues() const override { return EditStyleValues | ValueBit(csvEdges); }
    bool NeedsBoundsInWindowRegion() const override;
    TRect GetShadowBounds() const override;

private:
    enum class SpaceKey : std::uint8_t { Up, Down, DownSinceBefore };  // the last: pressed when another had the focus

    bool IsCell() const { return IsInplace() && !ActiveProperties().HasInplaceCaption(); }
    bool IsCheckUp() const;
    bool GivesUpPress(int key) const;  // Escape does, while the check is held down
    void ReportNewState();

    TqvCheckBoxActionLink action_link_{*this};
    std::optional<TqvCheckBoxState> pending_state_;
    SpaceKey space_key_ = SpaceKey::Up;
};

class TqvCheckBox : public EditorWith<TqvCustomCheckBox, TqvCheckBoxProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

private:
    bool IsNeverStored() const { return false; }
};

}  // namespace kwv

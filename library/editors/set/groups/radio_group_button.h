// One button of a radio group. It is checked only if the group may be edited, and then tells the group.
#pragma once

#include "library/editors/set/groups/radio_button.h"

namespace kwv {

class TqvCustomRadioGroup;

class TqvCustomRadioGroupButton : public TqvRadioButton {
public:
    // The owner is its group.
    explicit TqvCustomRadioGroupButton(TComponent* owner);

    TqvCustomRadioGroup& Group() const { return group_; }

    void SetChecked(bool value) override;
    bool IsStopOfAll() const override { return TabStop(); }  // which is the group
    // For the group, which knows already.
    void SetCheckedSilently(bool value);

    bool ExecuteAction(TAction& action) override;
    bool UpdateAction(TAction& action) override;
    void WndProc(TMessage& message) override;

protected:
    void PressToDrag(TMessage& press) override;
    void Dispatch(TMessage& message) override;
    int WantedKeys(ShiftState shift) const override;
    void KeyPress(QChar& key) override;
    void DoEnter() override;
    void DoClick() override;
    void Clicked() override;
    void AcceleratorPressed() override;

    bool IsInplace() const override;
    bool IsBackgroundTransparent() const override;
    bool EtchesDisabledCaption() const override { return false; }
    TColor GetCaptionColor() const override;
    void DrawBackdrop(TCanvas& canvas) override;
    void DrawItem(TCanvas& canvas, ButtonState state) override;

private:
    TqvCustomRadioGroup& group_;
};

}  // namespace kwv

// A group box with a window for each item of its properties. It makes these buttons, places them, and hears their keys
// and their mouse as its own. A descendant says what kind of buttons they are.
#pragma once

#include "library/editors/set/groups/button_group_properties.h"

namespace kwv {

class TqvCustomButtonGroup : public TqvCustomGroupBox {
public:
    using TqvCustomGroupBox::TqvCustomGroupBox;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvCustomButtonGroupProperties& ActiveProperties() const {
        return static_cast<TqvCustomButtonGroupProperties&>(TqvCustomEdit::ActiveProperties());
    }

    // In the order of the items.
    const std::vector<TWinControl*>& Buttons() const { return buttons_; }
    int ButtonCount() const { return int(buttons_.size()); }
    // −1: none has the focus.
    int GetFocusedButtonIndex() const;

    bool Focused() const override { return TqvCustomGroupBox::Focused() || GetFocusedButtonIndex() >= 0; }
    bool IsButtonsPaintedByEdit(const TCanvas&) const override { return !IsPaintCopy(); }
    void ActivateByMouse(ShiftState shift, TPoint at, TqvEditDataSlot& edit_data) override;
    void SetDragMode(kwv::DragMode value) override;
    void SetDragKind(kwv::DragKind value) override;

protected:
    // Answers a new button that the group owns.
    virtual TWinControl& CreateButton() = 0;
    virtual void InitializeButton(TWinControl& button);
    // Makes and releases buttons until there is one for each item.
    virtual void SynchronizeButtons();
    // Gives a button the place and the look that the last layout has for it.
    virtual void UpdateButton(int index);
    // Answers whether the button exists and can have the focus.
    bool TryFocusButton(int index);

    void Initialize() override;
    void Notification(TComponent& component, Operation operation) override;
    void ApplyPropertiesChange() override;
    void DoUpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event) override;
    void DoEditKeyDown(int& key, ShiftState shift) override;
    // A click is the business of the button's window.
    void DoButtonClick(int /*visible_index*/) override {}
    void CursorChanged() override { PassSettingsToButtons(); }
    void EnabledChanged() override;
    bool CanAutoSize() const override { return AutoSize() && !IsInplace(); }

private:
    void ReleaseButton(int index);
    void PassSettingsToButtons();

    std::vector<TWinControl*> buttons_;
};

}  // namespace kwv

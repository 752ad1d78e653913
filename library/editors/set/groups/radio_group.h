// An editor that chooses one of a few values by radio buttons.
//
//     auto* const shape = Create<TqvRadioGroup>(form);
//     shape->Properties().Items().Add(u"&Sine"_s, 1);
//     shape->Properties().Items().Add(u"S&quare"_s, 2);
//     shape->SetEditValue(2);
//
// OnClick fires when another item is checked, by a person or by SetItemIndex. When items come or go the group keeps its
// value, and the check moves to the item that has it now. While none has it, none is checked.
#pragma once

#include "library/editors/set/groups/button_group.h"
#include "library/editors/set/groups/radio_group_properties.h"
#include "platform/base/literals.h"

namespace kwv {

class TqvCustomRadioGroupButton;

class TqvCustomRadioGroup : public EditorWith<TqvCustomButtonGroup, TqvCustomRadioGroupProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvCustomRadioGroupButton& Button(int index) const;

    // The item that is checked. −1: none, and the value is the default one.
    int ItemIndex() const { return pending_index_.value_or(CheckedIndex()); }
    // An index beyond the items means the last one. While a form is loading the index waits for the items.
    void SetItemIndex(int value);

    void Clear() override { SetItemIndex(-1); }
    QString ComposeDisplayText() const override { return ActiveProperties().ComposeDisplayText(EditValue()); }
    Variant ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus) override;
    void Activate(TqvEditDataSlot& edit_data) override;
    void SetFocus() override;
    bool IsPaintCopy() const override { return !is_painting_behind_button_ && TqvCustomButtonGroup::IsPaintCopy(); }

protected:
    friend class TqvCustomRadioGroupButton;

    // A button was checked by a person, or by code that went to the button itself.
    virtual void ButtonChecked(TqvCustomRadioGroupButton& button);

    void Initialize() override;
    void Loaded() override;
    void EndUpdating() override;
    void InternalSetEditValue(const Variant& value, Validate validate) override;
    TWinControl& CreateButton() override;
    void SynchronizeButtons() override;
    void UpdateButton(int index) override;
    bool IsAlreadyFocused() const override { return GetFocusedButtonIndex() < 0 && Focused(); }
    void GetTabOrderList(std::vector<TWinControl*>& list) const override;
    void Dispatch(TMessage& message) override;
    void EnabledChanged() override;

private:
    void PassFocusOn();
    bool IsBeingRead() const;
    void ApplyStoredIndex();
    int CheckedIndex() const;
    void SetEditValueCore(const Variant& value, int index_before);
    void CheckButton(int index);
    const TqvRadioGroupItem* RenamedItem() const;

    std::optional<int> pending_index_;
    WeakLink<const TqvRadioGroupItem> checked_item_;
    bool is_painting_behind_button_ = false;
    bool is_passing_focus_on_ = false;  // to a button that nobody has chosen by that
};

class TqvRadioGroup : public EditorWith<TqvCustomRadioGroup, TqvRadioGroupProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

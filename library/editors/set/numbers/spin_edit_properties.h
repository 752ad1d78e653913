// The settings of the spin editor, and the base of those of the time editor: steps, bounds, buttons, and whether the
// value is a whole number.
#pragma once

#include "library/editors/masks/mask_edit_properties.h"
#include "library/editors/set/numbers/spin_button_layout.h"
#include "library/editors/set/numbers/spin_steps.h"

namespace kwv {

class TqvSpinEditButtons : public TPersistent {
public:
    explicit TqvSpinEditButtons(TqvCustomEditProperties& owner) : owner_(owner) {}

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TPersistent* GetOwner() const override { return &owner_; }
    void Assign(const TPersistent& source) override;

    TqvSpinEditButtonsPosition Position() const { return position_; }
    void SetPosition(TqvSpinEditButtonsPosition value) { Change(position_, value); }
    // Two more buttons, which step by LargeIncrement.
    bool ShowFastButtons() const { return show_fast_buttons_; }
    void SetShowFastButtons(bool value) { Change(show_fast_buttons_, value); }
    bool Visible() const { return visible_; }
    void SetVisible(bool value) { Change(visible_, value); }

    int Count() const { return !visible_ ? 0 : show_fast_buttons_ ? 4 : 2; }

private:
    template <class Value>
    void Change(Value& field, Value value) {
        if (std::exchange(field, value) != value)
            owner_.Changed();
    }

    TqvCustomEditProperties& owner_;
    TqvSpinEditButtonsPosition position_ = TqvSpinEditButtonsPosition::Vert;
    bool show_fast_buttons_ = false;
    bool visible_ = true;
};

constexpr TqvEditSetting esSpinValueType = 64;

class TqvSpinEditPropertiesValues : public TqvTextEditPropertiesValues {
public:
    using TqvTextEditPropertiesValues::TqvTextEditPropertiesValues;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool ValueType() const { return Has(esSpinValueType); }
    void SetValueType(bool assigned) { SetFlag(esSpinValueType, assigned); }
};

using TqvSpinEditGetValueEvent = Event<TPersistent& /*sender*/, const QString& /*text*/, Variant& /*value*/,
                                       QString& /*error_text*/, bool& /*error*/>;

// A spin editor always has a number: an empty value shows as 0, and a text that was emptied becomes 0 or the nearest
// bound. Where there may be none, the calculator's properties leave it empty.
class TqvCustomSpinEditProperties : public TqvCustomMaskEditProperties {
public:
    explicit TqvCustomSpinEditProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void DefineProperties(ExtraEntries& entries) override;
    TqvSpinEditPropertiesValues& AssignedValues() const {
        return static_cast<TqvSpinEditPropertiesValues&>(TqvCustomEditProperties::AssignedValues());
    }

    // --- spinning
    TqvSpinEditButtons& SpinButtons() const { return spin_buttons_; }
    double Increment = 1;
    double LargeIncrement = 10;
    // Whether a step beyond one bound goes on at the other.
    bool Circular = false;
    // Whether the keys spin only with Ctrl, so that among cells they lead to another row.
    bool UseCtrlIncrement = false;

    // --- typing
    // False: the value can only be spun.
    bool CanEdit() const { return can_edit_; }
    void SetCanEdit(bool value) { Change(can_edit_, value); }
    // Whether a text that is no number, or out of bounds, is refused with a message. Otherwise it is corrected.
    bool ExceptionOnInvalidInput = false;
    // Asked for a text that is no number. The handler gives its value and clears the error, or says what is wrong.
    TqvSpinEditGetValueEvent OnGetValue;

    // --- the value
    // Until it is assigned, the data decides. Without any data it is Float.
    TqvSpinEditValueType ValueType() const;
    void SetValueType(TqvSpinEditValueType value) { Change(esSpinValueType, value_type_, value); }
    // The bound if it holds, and otherwise the limit of the value type.
    virtual SpinNumber GetEffectiveMinValue() const;
    virtual SpinNumber GetEffectiveMaxValue() const;
    SpinRange GetSpinRange() const;
    // With its sign. EqkException for what is no kind.
    double GetIncrement(TqvSpinKind kind) const;
    // The nearest number within the bounds, in the value type.
    Variant ClampToBounds(SpinNumber number) const;
    // Nothing when the text is no number of the value type.
    std::optional<Variant> TextToValue(const QString& text) const;
    // The number from which spinning begins for a valid edit value.
    virtual Variant NormalizeValue(const Variant& edit_value) const;

    // --- what this kind of spin editor is
    // Whether a step beyond a bound stops at it. Otherwise it isn't made.
    virtual bool ClampsSpinToBounds() const { return true; }
    virtual SpinBoundsMode GetSpinBoundsMode() const;
    virtual bool ChecksNumericDisplayValue() const { return true; }
    // Otherwise a step puts the caret behind the text.
    virtual bool PreservesSelectionOnSpin() const { return false; }

    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;
    bool IsOrderedValue() const override { return true; }
    bool UsesDataDisplayText(EditFocus focus) const override;
    bool IsEditValueValid(Variant& edit_value, EditFocus focus) const override;
    bool CheckDisplayValue(Variant& display_value, EditFocus focus) const override;
    Variant GetEmptyEditValue() const override;
    void ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const override;

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;
    void DoChanged() override;
    std::unique_ptr<TqvCustomEditPropertiesValues> CreateAssignedValues() override;

private:
    void MatchButtonCount();

    mutable TqvSpinEditButtons spin_buttons_{*this};
    TqvSpinEditValueType value_type_ = TqvSpinEditValueType::Int;
    bool can_edit_ = true;
};

class TqvSpinEditProperties : public TqvCustomSpinEditProperties {
public:
    using TqvCustomSpinEditProperties::TqvCustomSpinEditProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

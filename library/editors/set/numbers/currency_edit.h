// An editor for an amount of money. It takes only what keeps its text a number, and shows the amount in the format of
// the locale while nobody edits it. The amount is a double.
#pragma once

#include "library/editors/set/numbers/number_text.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/text/text_filter_helper.h"

namespace kwv {

constexpr TqvEditSetting esDecimalPlaces = 64;

class TqvCurrencyEditPropertiesValues : public TqvTextEditPropertiesValues {
public:
    using TqvTextEditPropertiesValues::TqvTextEditPropertiesValues;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool DecimalPlaces() const { return Has(esDecimalPlaces); }
    void SetDecimalPlaces(bool assigned) { SetFlag(esDecimalPlaces, assigned); }
};

class TqvCustomCurrencyEditProperties : public TqvCustomTextEditProperties {
public:
    explicit TqvCustomCurrencyEditProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TqvCurrencyEditPropertiesValues& AssignedValues() const {
        return static_cast<TqvCurrencyEditPropertiesValues&>(TqvCustomEditProperties::AssignedValues());
    }

    // How many decimals can be typed. Until it is assigned, those of the locale's money.
    int DecimalPlaces() const;
    void SetDecimalPlaces(int value) { Change(esDecimalPlaces, decimal_places_, value); }
    // Whether an empty text means Null, which shows as NullString. Otherwise it means 0.
    bool Nullable() const { return nullable_; }
    void SetNullable(bool value) { Change(nullable_, value); }
    const QString& NullString() const { return null_string_; }
    void SetNullString(const QString& value) { Change(null_string_, value); }
    bool UseThousandSeparator() const { return use_thousand_separator_; }
    void SetUseThousandSeparator(bool value) { Change(use_thousand_separator_, value); }

    // Whether the text is empty, or a number without too many decimals.
    bool IsTextWithinDecimals(const QString& text) const;
    // Whether the text that is edited has a format of its own, and so may be more than a plain number.
    bool IsEditedFormatted(const TqvCustomEdit* edit = nullptr) const;

    TqvCustomEditClass GetEditorClass() const override;
    bool IsOrderedValue() const override { return true; }
    TqvEditDisplayFormatOptions GetDisplayFormatOptions() const override;
    bool UsesThousandSeparator(Synchronizing synchronizing) const override;
    bool UsesDataDisplayText(EditFocus focus) const override;
    Variant ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const override;
    bool CheckDisplayValue(Variant& display_value, EditFocus focus) const override;
    void ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const override;

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;
    std::unique_ptr<TqvCustomEditPropertiesValues> CreateAssignedValues() override;
    QString GetDefaultDisplayFormat() const override;

private:
    QString null_string_;
    int decimal_places_ = 2;
    bool nullable_ = true, use_thousand_separator_ = false;
};

class TqvCurrencyEditProperties : public TqvCustomCurrencyEditProperties {
public:
    using TqvCustomCurrencyEditProperties::TqvCustomCurrencyEditProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

class TqvCustomCurrencyEdit : public EditorWith<TqvCustomTextEdit, TqvCustomCurrencyEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // The amount, also one that is being typed; 0 while there is none. Setting it keeps it inside the bounds.
    double Value() const;
    void SetValue(double value);

    Variant ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus focus) override;
    void PasteFromClipboard() override;

protected:
    Variant GetEditingValue() const override { return ValueOfText(ComposeDisplayText()); }
    void KeyPress(QChar& key) override;
    bool IsValidChar(QChar key) const override;
    void ApplyValueBounds() override;

private:
    Variant ValueOfText(const QString& text) const;
    double WithinBounds(double value) const;

    TypedNumber typed_number_;
};

class TqvCurrencyEdit : public EditorWith<TqvCustomCurrencyEdit, TqvCurrencyEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

private:
    bool IsValueStored() const { return false; }  // EditValue is
};

class TqvFilterCurrencyEditHelper : public TqvFilterTextEditHelper {
public:
    TqvCustomEditClass GetValueEditClass() const override { return EditOf<TqvCurrencyEdit>::Create; }
    TqvFilterControlOperators GetAllowedOperators(const TqvCustomEditProperties& source, const TqvValueType*,
                                                  FilterOperatorSet set) const override;
    // A condition may ask for any amount, or for none.
    void PrepareEditProperties(TqvCustomEditProperties& properties, const TqvCustomEditProperties& source,
                               EditButtonsUse buttons) const override;
};

inline const TqvFilterCurrencyEditHelper FilterCurrencyEditHelper{};

}  // namespace kwv

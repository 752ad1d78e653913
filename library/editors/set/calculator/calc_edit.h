// An editor for a floating-point number that drops down a calculator. The editor's text is the calculator's display.
#pragma once

#include "library/editors/dropdown/drop_down_filter_helpers.h"
#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/set/calculator/calculator.h"

namespace kwv {

class TqvCustomCalcEdit;

constexpr TqvEditSetting esCalcPrecision = 64;

class TqvCalcEditPropertiesValues : public TqvTextEditPropertiesValues {
public:
    using TqvTextEditPropertiesValues::TqvTextEditPropertiesValues;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool Precision() const { return Has(esCalcPrecision); }
    void SetPrecision(bool assigned) { SetFlag(esCalcPrecision, assigned); }
};

class TqvCustomCalcEditProperties : public TqvCustomPopupEditProperties {
public:
    explicit TqvCustomCalcEditProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TqvCalcEditPropertiesValues& AssignedValues() const {
        return static_cast<TqvCalcEditPropertiesValues&>(TqvCustomEditProperties::AssignedValues());
    }

    // Significant digits, at most 15. Until it is assigned, those of the data.
    int Precision() const;
    void SetPrecision(int value) { Change(esCalcPrecision, precision_, std::clamp(value, 0, 255)); }
    // Whether a typed "=" closes the calculator.
    bool QuickClose = false;
    bool ScientificFormat() const { return scientific_format_; }
    void SetScientificFormat(bool value) { Change(scientific_format_, value); }
    bool UseThousandSeparator() const { return use_thousand_separator_; }
    void SetUseThousandSeparator(bool value) { Change(use_thousand_separator_, value); }

    TqvCustomEditClass GetEditorClass() const override;
    bool IsOrderedValue() const override { return true; }
    bool HandlesCloseUpValue() const override { return true; }
    bool CanShrinkPopup() const override { return false; }

    bool IsEditValueValid(Variant& edit_value, EditFocus focus) const override;
    bool CheckDisplayValue(Variant&, EditFocus) const override { return true; }
    Variant ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const override;
    bool UsesDataDisplayText(EditFocus focus) const override;
    bool UsesThousandSeparator(Synchronizing) const override { return use_thousand_separator_ && !scientific_format_; }

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;
    std::unique_ptr<TqvCustomEditPropertiesValues> CreateAssignedValues() override;

private:
    int precision_ = 15;
    bool scientific_format_ = false, use_thousand_separator_ = false;
};

class TqvCalcEditProperties : public TqvCustomCalcEditProperties {
public:
    using TqvCustomCalcEditProperties::TqvCustomCalcEditProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

// The calculator in an editor's popup. Enter, Escape and the keys that open a popup also close it.
class TqvPopupCalculator : public TqvCustomCalculator {
public:
    TqvPopupCalculator(TComponent* owner, TqvCustomCalcEdit& edit) : TqvCustomCalculator(owner), edit_(edit) {}

    // Called before it opens. The text that the editor has now comes back by Escape.
    void Begin();
    // Called when it closes. Of 8*2 the editor would have only the 2 when a person goes on without "=".
    void Finish();

protected:
    const TqvCustomLookAndFeelPainter& GetPainterClass() const override;
    QString ComposeDisplayText() const override;
    void ShowDisplayText(const QString& text) override;
    void KeyDown(int& key, ShiftState shift) override;
    void KeyPress(QChar& key) override;

private:
    void TakeBack(int& key, ShiftState shift);

    TqvCustomCalcEdit& edit_;
    QString text_before_, shown_;
};

class TqvCustomCalcEdit : public EditorWith<TqvCustomPopupEdit, TqvCustomCalcEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // 0 while there is none.
    double Value() const;
    void SetValue(double value) { ChangeEditValue(value); }
    TqvPopupCalculator& Calculator() const { return *calculator_; }

    // Null for a text that is empty or no number.
    Variant ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus focus) override;
    void PasteFromClipboard() override;

protected:
    friend class TqvPopupCalculator;

    void Initialize() override;
    void ApplyPropertiesChange() override;
    bool EditValueIsStored() const override { return true; }  // A new editor has 0, so that Null has to be stored.
    Variant GetEditingValue() const override;
    void ValidateDisplayValue(TqvEditValidation& validation) override;
    void KeyPress(QChar& key) override;
    bool IsValidChar(QChar key) const override;

    bool CanDropDown() const override;
    void CreatePopupWindow() override;
    void DoInitPopup() override;
    void InitializePopupWindow() override;
    void PopupWindowClosing() override;
    void PopupWindowClosed() override;

private:
    void OfferCalculator();
    Variant ValueOfText(const QString& text) const;

    TqvPopupCalculator* calculator_ = nullptr;
    TypedNumber typed_number_;
};

class TqvCalcEdit : public EditorWith<TqvCustomCalcEdit, TqvCalcEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

private:
    bool IsValueStored() const { return false; }  // EditValue is
};

class TqvFilterCalcEditHelper : public TqvFilterDropDownEditHelper {
public:
    TqvCustomEditClass GetValueEditClass() const override { return EditOf<TqvCalcEdit>::Create; }
    TqvFilterControlOperators GetAllowedOperators(const TqvCustomEditProperties& source, const TqvValueType*,
                                                  FilterOperatorSet set) const override;
    void PrepareEditProperties(TqvCustomEditProperties& properties, const TqvCustomEditProperties& source,
                               EditButtonsUse buttons) const override;
};

inline const TqvFilterCalcEditHelper FilterCalcEditHelper{};

}  // namespace kwv

// An editor for one number, which is typed or stepped by buttons, keys and the wheel. It is the base of the time
// editor.
//
// Beside its text it keeps the number that was last set or spun. While the text is that number's, the number counts,
// whatever EditFormat makes of it; once the person types, the text does.
#pragma once

#include "library/editors/masks/mask_edit.h"
#include "library/editors/masks/mask_filter_helper.h"
#include "library/editors/set/numbers/number_text.h"
#include "library/editors/set/numbers/spin_edit_properties.h"

namespace kwv {

// What a text stands for. With an error the value is the one from before the text was typed.
struct SpinEntry {
    Variant Value;  // Null for an empty text.
    QString ErrorText = {};
    bool Error = false;
};

class TqvCustomSpinEdit : public EditorWith<TqvCustomMaskEdit, TqvCustomSpinEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the value (spin_edit.cpp)
    // The number that shows, in the value type and never Null. With ExceptionOnInvalidInput it raises EqvEditError
    // while what is typed is no number.
    virtual Variant GetSpinValue() const;
    // What is no number of the value type is ignored. The bounds are not applied.
    virtual void SetSpinValue(const Variant& value);
    // Reads a text, with the help of OnGetValue. What is no number is an error only with ExceptionOnInvalidInput.
    SpinEntry TextToEditValue(const QString& text, IfInvalid if_invalid);
    // What validation takes the editor's text for.
    SpinEntry ReadEntry(const QString& text);
    Variant ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus focus) override;

    // --- the clipboard (spin_edit_input.cpp)
    void CutToClipboard() override;
    void PasteFromClipboard() override;
    void ClearSelection() override;

protected:
    // --- the value (spin_edit.cpp)
    // Makes one step for the person, and answers whether the text has changed.
    virtual bool DoSpin(TqvSpinKind kind);
    virtual SpinNumber GetSpinIncrement(TqvSpinKind kind) const;
    virtual QString ValueToDisplayText(const Variant& spin_value) const;

    void Initialize() override;
    std::unique_ptr<TqvEditDataBinding> CreateDataBinding() override;
    // The person has entered what shows, even if it showed before: a zero, for instance.
    void MarkTextAsTyped();
    void RewriteTypedText(const TFormatSettings& former) override;
    bool EditValueIsStored() const override { return true; }  // A new editor has 0, so that Null has to be stored.
    void ApplyPropertiesChange() override;
    void ApplyValueBounds() override;
    void SynchronizeDisplayValue() override;
    void SyncEditValueFromText() override;
    void StoreDisplayValue(const Variant& display_value) override;
    void InnerEditChanged() override;
    Variant GetEditingValue() const override { return GetSpinValue(); }
    TqvContainerStyleValues UnpublishedStyleValues() const override;

    // --- keys and mouse (spin_edit_input.cpp)
    bool IsValueChangingKey(int key, ShiftState shift) const override;
    void DoEditKeyDown(int& key, ShiftState shift) override;
    void DoEditKeyUp(int& key, ShiftState shift) override;
    void DoEditKeyPress(QChar& key) override;
    bool IsValidChar(QChar key) const override;
    void DoButtonDown(int visible_index) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    bool DoMouseWheel(ShiftState shift, int delta, TPoint screen) override;
    void EditFocusChanged() override;
    void InitializeViewData(TqvCustomEditViewData& view_data) override;
    void DoUpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event) override;

private:
    Variant AsSpinValue(const Variant& value) const;
    void ShowSpun(const Variant& value);

    bool RefusesTyping() const { return Focused() && !ActiveProperties().CanEdit(); }
    bool ReadsOnlyNumbers() const;
    void SpinByKey(TqvSpinKind kind);
    void SpinByPressedButton();
    void SpinTimerTick();
    void StopSpin();

    Variant spin_value_ = 0;
    bool is_text_typed_ = false;
    bool is_spinning_ = false;
    bool is_spun_ = false;  // since the value was set
    TypedNumber typed_number_;
    std::optional<TqvSpinKind> key_pressed_button_;
    TTimer spin_timer_{this};  // Runs while the mouse holds a button.
};

class TqvSpinEdit : public EditorWith<TqvCustomSpinEdit, TqvSpinEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    Variant Value() const { return GetSpinValue(); }
    void SetValue(const Variant& value) { SetSpinValue(value); }

private:
    bool IsValueStored() const { return SpinNumberOf(Value()) != 0; }
};

// Numbers are compared, and never matched against a pattern.
class TqvFilterSpinEditHelper : public TqvFilterMaskEditHelper {
public:
    TqvFilterControlOperators GetAllowedOperators(const TqvCustomEditProperties& source, const TqvValueType* value_type,
                                                  FilterOperatorSet set) const override;
    TqvCustomEditClass GetValueEditClass() const override;
    bool KeepsEditButtons() const override { return true; }
    void PrepareEditProperties(TqvCustomEditProperties& properties, const TqvCustomEditProperties& source,
                               EditButtonsUse buttons) const override;
};

inline const TqvFilterSpinEditHelper FilterSpinEditHelper{};

}  // namespace kwv

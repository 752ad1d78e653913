// An editor for a time of day. Digits are typed over, and a step changes the part under the caret. If its value has a
// date, that stays whatever becomes of the time.
#pragma once

#include "library/editors/set/dates/time_edit_properties.h"
#include "library/editors/set/numbers/spin_edit.h"

namespace kwv {

class TqvCustomTimeEdit : public EditorWith<TqvCustomSpinEdit, TqvCustomTimeEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the value
    // The time of day that shows, from 0 up to 1.
    TDateTime Time() const;
    void SetTime(TDateTime value);
    void Clear() override { SetTime(0); }
    // The same time in seconds since midnight.
    Variant GetSpinValue() const override;
    void SetSpinValue(const Variant& seconds) override;
    Variant ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus focus) override;
    void PasteFromClipboard() override;

protected:
    bool DoSpin(TqvSpinKind kind) override;
    SpinNumber GetSpinIncrement(TqvSpinKind kind) const override;
    QString ValueToDisplayText(const Variant& seconds) const override;

    void Initialize() override;
    void RewriteTypedText(const TFormatSettings& former) override;
    void ApplyPropertiesChange() override;
    Variant GetEditingValue() const override { return ValueOfText(ComposeDisplayText()); }
    QString GetTextForMessage() const override { return ComposeDisplayText(); }
    bool SetTextFromMessage(const QString& text) override { return InternalSetDisplayText(text); }
    void InternalSetDisplayValue(const Variant& display_value) override;
    void RefreshMaskedText() override {}  // The text may show less than the value holds.
    bool IsValidChar(QChar) const override { return true; }
    bool IsCharValidForPosition(char32_t& character, int position) override;

private:
    TimePart PartAtCaret() const { return ActiveProperties().GetTimePart(SelStart() + 1); }
    Variant OnKeptDate(TDateTime time) const;
    Variant ValueOfText(const QString& text) const;
};

class TqvTimeEdit : public EditorWith<TqvCustomTimeEdit, TqvTimeEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

private:
    bool IsTimeStored() const { return false; }  // EditValue says it.
};

// The body of IsCharValidForPosition where a mask has a part of a time: see TypeIntoTimePart.
bool CheckTimeCharacter(TqvCustomMaskEdit& edit, char32_t& character, int position, const TqvTimePartInfo& part);

class TqvFilterTimeEditHelper : public TqvFilterSpinEditHelper {
public:
    TqvCustomEditClass GetValueEditClass() const override;
    void PrepareEdit(TqvCustomEdit& edit, const TqvCustomEditProperties& source) const override;
};

inline const TqvFilterTimeEditHelper FilterTimeEditHelper{};

}  // namespace kwv

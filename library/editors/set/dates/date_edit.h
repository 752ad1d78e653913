// An editor for a date, or a date and a time: typed, or chosen from the calendar in its popup. Its value is a date or
// Null.
//
//     edit->Properties().SetKind(TqvCalendarKind::DateTime);
//     edit->SetDate(Now());
#pragma once

#include "library/editors/dropdown/drop_down_filter_helpers.h"
#include "library/editors/set/dates/date_edit_properties.h"
#include "library/editors/set/dates/time_parts.h"

namespace kwv {

class TqvPopupCalendar;

class TqvCustomDateEdit : public EditorWith<TqvCustomPopupEdit, TqvCustomDateEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the value. NullDate stands for Null.
    virtual TDateTime GetDateValue() const { return ActiveProperties().DateOfValue(EditValue()); }
    // With SaveTime, a day without a time gets that of the present value.
    virtual void SetDateValue(TDateTime date);
    // What is being typed while that isn't validated yet, and otherwise the value.
    TDateTime GetEditingDate() const { return ActiveProperties().DateOfValue(GetCurrentValue()); }
    void Clear() override { SetDateValue(NullDate); }
    // A whole date takes the place of the text, however it is written. Anything else is inserted at the caret.
    void PasteFromClipboard() override;
    Variant ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus) override {
        return ValueOfText(PlainText(display_value));
    }

    // Null until the popup is first opened.
    TqvPopupCalendar* Calendar() const { return calendar_; }

protected:
    friend class TqvPopupCalendar;

    // --- text and value
    virtual QString DateToDisplayText(TDateTime date) const { return ActiveProperties().DateToEditText(date); }

    void Initialize() override;
    void RewriteTypedText(const TFormatSettings& former) override;
    Variant GetEditingValue() const override { return ValueOfText(ComposeDisplayText()); }
    void StoreDisplayValue(const Variant& display_value) override;
    void ApplyValueBounds() override;
    QString GetTextForMessage() const override { return ComposeDisplayText(); }
    bool SetTextFromMessage(const QString& text) override;
    bool CanUpdateModeText() const override { return Focused() || IsValidating(); }
    void DoEditKeyDown(int& key, ShiftState shift) override;
    bool IsCharValidForPosition(char32_t& character, int position) override;
    void RefreshMaskedText() override {}  // The text may show less than the value holds.

    // --- the popup. Its calendar is the editor's own, and no PopupControl: the properties may serve other editors too.
    virtual TqvPopupCalendar* CreateCalendar();
    // The person has chosen in the calendar.
    virtual void CalendarDateTimeChanged();

    void CreatePopupWindow() override;
    void DropDown() override;
    bool CanDropDown() const override { return calendar_ != nullptr; }
    void InitializePopupWindow() override;
    TSize GetPopupWindowClientPreferredSize() override;
    void PositionPopupWindowChildren(const TRect& client) override;
    TWinControl* GetPopupFocusedControl() const override;
    void PopupWindowClosing() override;

private:
    Variant ValueOfText(const QString& text) const;
    void ApplyCalendarSettings();

    TqvPopupCalendar* calendar_ = nullptr;
    TDateTime date_on_popup_ = NullDate;
};

class TqvDateEdit : public EditorWith<TqvCustomDateEdit, TqvDateEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TDateTime Date() const { return GetDateValue(); }
    void SetDate(TDateTime value) { SetDateValue(value); }

private:
    bool IsDateStored() const { return false; }  // EditValue says it.
};

// Dates are compared, and a filter builder also offers the periods around today.
class TqvFilterDateEditHelper : public TqvFilterDropDownEditHelper {
public:
    TqvFilterControlOperators GetAllowedOperators(const TqvCustomEditProperties& source, const TqvValueType* value_type,
                                                  FilterOperatorSet set) const override;
    TqvCustomEditClass GetValueEditClass() const override;
    void PrepareEditProperties(TqvCustomEditProperties& properties, const TqvCustomEditProperties& source,
                               EditButtonsUse buttons) const override;
};

inline const TqvFilterDateEditHelper FilterDateEditHelper{};

}  // namespace kwv

// The settings of the date editor, and the way between a date and its text. They choose the mask themselves, from the
// kind of editor and the locale.
#pragma once

#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/set/dates/custom_calendar.h"
#include "library/editors/set/dates/time_picture_mode.h"

namespace kwv {

// What becomes of a text that is no date. NoChange: it is refused.
enum class TDateOnError : std::uint8_t { NoChange, Today, Null };
template <>
struct NamesOf<TDateOnError> {
    static constexpr const char* Names[] = {"deNoChange", "deToday", "deNull"};
};

enum class TqvInputKind : std::uint8_t {
    Standard,  // Any text can be typed.
    Mask,      // Digits are typed into a picture.
    RegExpr,   // An expression lets only dates, and words such as "today+1", be typed.
};
template <>
struct NamesOf<TqvInputKind> {
    static constexpr const char* Names[] = {"ikStandard", "ikMask", "ikRegExpr"};
};

constexpr TqvEditSetting esDateButtons = 64, esInputKind = 128;

class TqvDateEditPropertiesValues : public TqvTextEditPropertiesValues {
public:
    using TqvTextEditPropertiesValues::TqvTextEditPropertiesValues;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool DateButtons() const { return Has(esDateButtons); }
    void SetDateButtons(bool assigned) { SetFlag(esDateButtons, assigned); }
    bool InputKind() const { return Has(esInputKind); }
    void SetInputKind(bool assigned) { SetFlag(esInputKind, assigned); }
    bool MaxDate() const { return MaxValue(); }
    void SetMaxDate(bool assigned) { SetMaxValue(assigned); }
    bool MinDate() const { return MinValue(); }
    void SetMinDate(bool assigned) { SetMinValue(assigned); }

private:
    bool IsMaxDateStored() const { return StandsForEmptyValue(esMaxValue, "MaxDate"); }
    bool IsMinDateStored() const { return StandsForEmptyValue(esMinValue, "MinDate"); }
};

class TqvCustomDateEditProperties : public TqvCustomPopupEditProperties {
public:
    explicit TqvCustomDateEditProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    TqvDateEditPropertiesValues& AssignedValues() const {
        return static_cast<TqvDateEditPropertiesValues&>(TqvCustomEditProperties::AssignedValues());
    }

    // --- the value
    TqvCalendarKind Kind() const { return kind_; }
    void SetKind(TqvCalendarKind value) { Change(kind_, value); }
    // Whether an editor of dates keeps the time of day that its value has, and whether it shows that.
    bool SaveTime() const { return save_time_; }
    void SetSaveTime(bool value) { Change(save_time_, value); }
    bool ShowTime() const { return show_time_; }
    void SetShowTime(bool value) { Change(show_time_, value); }
    // 0 is no bound.
    TDateTime MaxDate() const { return MaxValue(); }
    void SetMaxDate(TDateTime value) { SetMaxValue(value); }
    TDateTime MinDate() const { return MinValue(); }
    void SetMinDate(TDateTime value) { SetMinValue(value); }

    // --- typing
    // Until it is assigned it follows Kind. In a calendar that isn't Gregorian it is always Standard.
    TqvInputKind InputKind() const;
    void SetInputKind(TqvInputKind value) { Change(esInputKind, input_kind_, value); }
    TDateOnError DateOnError() const { return date_on_error_; }
    void SetDateOnError(TDateOnError value) { Change(date_on_error_, value); }

    // --- the calendar
    bool ArrowsForYear() const { return arrows_for_year_; }
    void SetArrowsForYear(bool value) { Change(arrows_for_year_, value); }
    // Until they are assigned they follow Kind.
    TDateButtons DateButtons() const;
    void SetDateButtons(TDateButtons value) { Change(esDateButtons, date_buttons_, value); }
    bool WeekNumbers() const { return week_numbers_; }
    void SetWeekNumbers(bool value) { Change(week_numbers_, value); }
    bool YearsInMonthList() const { return years_in_month_list_; }
    void SetYearsInMonthList(bool value) { Change(years_in_month_list_, value); }

    // --- the mask. Positions count from 1.
    // The part of the time at a position of the picture. Nothing elsewhere, and without a picture that has a time.
    virtual std::optional<TqvTimePartInfo> GetTimePartAt(int position) const;
    // What deleting writes there. With 0 the position keeps its character.
    virtual char32_t GetMaskBlankAt(int position) const;

    // --- dates and texts (date_edit_texts.cpp)
    // NullDate for a value that is none.
    TDateTime DateOfValue(const Variant& edit_value) const;
    // What was typed, as TryReadWholeDate has it. The blank time of a picture says nothing.
    std::optional<TDateTime> TryParseText(const QString& text) const;
    // NullDate for an empty text, and for one that is no date unless DateOnError is Today.
    TDateTime TextToDate(const QString& text) const;
    bool ShowsTime(EditFocus focus, TDateTime date) const;
    // While it is edited, an empty picture with a time shows midnight.
    QString GetEmptyText(EditFocus focus) const;
    bool IsEmptyText(const QString& text) const;
    // The text to edit. Where any text can be typed, it has a longer year if the short one would mean another.
    QString DateToEditText(TDateTime date) const;
    // A day gets the time that an editor of dates saves from its value. A date that has a time keeps its own.
    TDateTime WithSavedTime(TDateTime date, const Variant& edit_value) const;

    bool IsEditValueValid(Variant& edit_value, EditFocus focus) const override;
    // EConvertError for a value that is no date.
    Variant ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const override;
    bool CheckDisplayValue(Variant& display_value, EditFocus focus) const override;
    Variant GetEmptyEditValue() const override { return GetEmptyText(EditFocus::Focused); }
    // What passes comes back as the date itself, or as Null: its text may have no room for the century or the time.
    void ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const override;
    bool IsValueBoundDefined(EditValueBound bound) const override;
    bool IsWithinBounds(TDateTime date) const;

    // --- what this kind of editor is
    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditPopupWindowClass GetPopupWindowClass() const override;
    TqvMaskEditCustomModeClass GetModeClass(TqvEditMaskKind kind) const override;
    TqvEditDisplayFormatOptions GetDisplayFormatOptions() const override;
    bool UsesDataDisplayText(EditFocus focus) const override { return HasProviderDisplayFormat(focus); }
    bool IsOrderedValue() const override { return true; }
    bool HandlesCloseUpValue() const override { return true; }
    bool CanShrinkPopup() const override { return false; }

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;
    void DoChanged() override;
    std::unique_ptr<TqvCustomEditPropertiesValues> CreateAssignedValues() override;

private:
    bool HasTime() const { return kind_ == TqvCalendarKind::DateTime; }
    bool HasTimePicture() const { return HasTime() && InputKind() == TqvInputKind::Mask; }
    void UpdateEditMask();

    QString WithoutBlankTime(const QString& text) const;
    TDateTime DateForError() const;
    std::optional<TDateTime> ReadTypedText(const QString& text, const TqvCustomEdit& edit) const;
    std::optional<TDateTime> AskOnValidate(TqvEditValidation& validation, TqvCustomEdit& edit) const;

    TqvCalendarKind kind_ = TqvCalendarKind::Date;
    TqvInputKind input_kind_ = TqvInputKind::RegExpr;
    TDateOnError date_on_error_ = TDateOnError::NoChange;
    TDateButtons date_buttons_;
    bool save_time_ = true, show_time_ = true;
    bool arrows_for_year_ = true, week_numbers_ = false, years_in_month_list_ = true;
};

class TqvDateEditProperties : public TqvCustomDateEditProperties {
public:
    using TqvCustomDateEditProperties::TqvCustomDateEditProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

// Any separator is taken for the one of a date, but no comma: 1,5 is an amount.
inline bool IsDateSeparator(char32_t typed, char32_t literal) {
    return typed == literal || (typed != U',' && IsSameSeparator(typed, literal));
}

// Deleting blanks the date, but writes zeros into the time. AM or PM stays, until all goes: a morning that is typed
// over an afternoon would be an evening.
class TqvDateEditMaskStandardMode : public TimePictureMode {
public:
    explicit TqvDateEditMaskStandardMode(const TqvCustomMaskEditProperties& properties)
        : properties_(static_cast<const TqvCustomDateEditProperties&>(properties)) {}

protected:
    char32_t GetBlank(int position) const override { return properties_.GetMaskBlankAt(position); }
    char32_t GetBlankOfAll(int position) const override;
    std::optional<TqvTimePartInfo> PartAt(int position) const override { return properties_.GetTimePartAt(position); }
    bool StandsFor(char32_t typed, char32_t literal) const override { return IsDateSeparator(typed, literal); }

private:
    const TqvCustomDateEditProperties& properties_;
};

}  // namespace kwv

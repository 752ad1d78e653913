// The settings of the time editor. They make its mask themselves, from the time format and the locale.
#pragma once

#include "library/editors/set/dates/time_picture_mode.h"
#include "library/editors/set/numbers/spin_edit_properties.h"

namespace kwv {

class TqvCustomTimeEditProperties : public TqvCustomSpinEditProperties {
public:
    explicit TqvCustomTimeEditProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- settings
    TqvTimeEditTimeFormat TimeFormat() const { return layout_.Format; }
    void SetTimeFormat(TqvTimeEditTimeFormat value) { Change(layout_.Format, value); }
    bool Use24HourFormat() const { return layout_.Use24HourFormat; }
    void SetUse24HourFormat(bool value) { Change(layout_.Use24HourFormat, value); }
    // Whether a value that has a date shows it while it isn't edited.
    bool ShowDate() const { return show_date_; }
    void SetShowDate(bool value) { Change(show_date_, value); }
    // False: a time that isn't edited reads as the locale has it.
    bool UseTimeFormatWhenUnfocused() const { return use_time_format_when_unfocused_; }
    void SetUseTimeFormatWhenUnfocused(bool value) { Change(use_time_format_when_unfocused_, value); }
    // Kept for stored forms. Typed hours are always corrected.
    bool AutoCorrectHours = true;

    // --- the parts of the text. Positions count from 1.
    const TimeLayout& Layout() const { return layout_; }
    TimePart GetTimePart(int position) const { return layout_.PartAt(position); }
    virtual TqvTimePartInfo GetTimePartInfo(int position) const;
    virtual int GetPartStart(TimePart part) const { return layout_.StartOf(part); }
    virtual int GetPartLength(TimePart) const { return 2; }
    virtual AmPmStyle GetDesignatorKind() const { return AmPmStyle::OfLocale; }

    // The moment that a date, a number or a text stands for. Nothing for any other value.
    std::optional<TDateTime> TryToTime(const Variant& value) const;

    // --- as a spin editor, whose number is the seconds since midnight
    SpinNumber GetEffectiveMinValue() const override { return 0; }
    SpinNumber GetEffectiveMaxValue() const override { return SecondsPerDay - 1; }
    Variant NormalizeValue(const Variant&) const override { return 0; }
    bool ClampsSpinToBounds() const override { return false; }
    bool ChecksNumericDisplayValue() const override { return false; }
    bool PreservesSelectionOnSpin() const override { return true; }

    // --- as an editor
    TqvCustomEditClass GetEditorClass() const override;
    TqvMaskEditCustomModeClass GetModeClass(TqvEditMaskKind kind) const override;
    TqvEditDisplayFormatOptions GetDisplayFormatOptions() const override;
    bool IsOrderedValue() const override { return false; }
    bool UsesDataDisplayText(EditFocus focus) const override { return HasProviderDisplayFormat(focus); }
    bool IsEditValueValid(Variant& edit_value, EditFocus focus) const override;
    // EConvertError for what is neither a date, a number nor a text. A text that is no time shows as nothing.
    Variant ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const override;
    bool CheckDisplayValue(Variant& display_value, EditFocus focus) const override;
    Variant GetEmptyEditValue() const override { return layout_.TextOf(0); }
    void ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const override;

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;
    void DoChanged() override;

private:
    void UpdateEditMask();

    TimeLayout layout_;
    bool show_date_ = false;
    bool use_time_format_when_unfocused_ = true;
};

class TqvTimeEditProperties : public TqvCustomTimeEditProperties {
public:
    using TqvCustomTimeEditProperties::TqvCustomTimeEditProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

// Deleting writes zeros into the digits, and leaves the designator as it is.
class TqvTimeEditMaskMode : public TimePictureMode {
public:
    explicit TqvTimeEditMaskMode(const TqvCustomMaskEditProperties& properties)
        : properties_(static_cast<const TqvCustomTimeEditProperties&>(properties)) {}

protected:
    char32_t GetBlank(int position) const override {
        return properties_.GetTimePart(position) == TimePart::AmPm ? U'\0' : U'0';
    }
    std::optional<TqvTimePartInfo> PartAt(int position) const override { return properties_.GetTimePartInfo(position); }

private:
    const TqvCustomTimeEditProperties& properties_;
};

}  // namespace kwv

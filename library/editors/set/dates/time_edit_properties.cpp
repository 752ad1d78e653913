#include "library/editors/set/dates/time_edit_properties.h"

#include "library/editors/description/edit_strings.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/set/dates/time_edit.h"
#include "platform/values/dates.h"

namespace kwv {

namespace {

using TimeProperties = TqvCustomTimeEditProperties;

}  // namespace

const ClassInfo& TqvCustomTimeEditProperties::Info() {
    static const ClassInfo info = Unpublished(
        Describe<TimeProperties>("TqvCustomTimeEditProperties", TqvCustomSpinEditProperties::Info())
            .Field("AutoCorrectHours", &TimeProperties::AutoCorrectHours, true)
            .Property("ShowDate", &TimeProperties::ShowDate, &TimeProperties::SetShowDate, false)
            .Property("TimeFormat", &TimeProperties::TimeFormat, &TimeProperties::SetTimeFormat,
                      TqvTimeEditTimeFormat::HourMinSec)
            .Property("Use24HourFormat", &TimeProperties::Use24HourFormat, &TimeProperties::SetUse24HourFormat, true)
            .Property("UseTimeFormatWhenUnfocused", &TimeProperties::UseTimeFormatWhenUnfocused,
                      &TimeProperties::SetUseTimeFormatWhenUnfocused, true));
    return info;
}

const ClassInfo& TqvTimeEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvTimeEditProperties>("TqvTimeEditProperties", TimeProperties::Info(), {
        "Alignment", "AssignedValues", "AutoCorrectHours", "AutoSelect", "BeepOnError", "Circular", "ClearKey",
        "HideSelection", "ImeMode", "ImeName", "ImmediatePost", "Increment", "LargeIncrement", "ReadOnly", "ShowDate",
        "SpinButtons", "TimeFormat", "Use24HourFormat", "UseCtrlIncrement", "UseLeftAlignmentOnEditing",
        "UseTimeFormatWhenUnfocused", "ValidateOnEnter",
        "OnChange", "OnEditValueChanged", "OnValidate"});
    // clang-format on
    return info;
}

// --- settings

TqvCustomTimeEditProperties::TqvCustomTimeEditProperties(TPersistent* owner) : TqvCustomSpinEditProperties(owner) {
    const auto silence = Silently();
    SetValueType(TqvSpinEditValueType::Float);
    SetMinValue(0);
    SetMaxValue(SecondsPerDay - 1);
    IgnoreMaskBlank = true;
    SetAlwaysShowBlanksAndLiterals(true);
    UpdateEditMask();
}

void TqvCustomTimeEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomSpinEditProperties::AssignSettings(source);
    SetAlwaysShowBlanksAndLiterals(true);  // The blank is a digit here, whatever the source has.
    const auto* const other = dynamic_cast<const TimeProperties*>(&source);
    if (!other)
        return;
    layout_ = other->layout_;
    show_date_ = other->show_date_;
    use_time_format_when_unfocused_ = other->use_time_format_when_unfocused_;
    AutoCorrectHours = other->AutoCorrectHours;
}

// New regional formats arrive here too.
void TqvCustomTimeEditProperties::DoChanged() {
    UpdateEditMask();
    TqvCustomSpinEditProperties::DoChanged();
}

void TqvCustomTimeEditProperties::UpdateEditMask() {
    const auto silence = Silently();
    SetMaskKind(TqvEditMaskKind::Standard);
    SetEditMask(layout_.EditMask());
}

TqvTimePartInfo TqvCustomTimeEditProperties::GetTimePartInfo(int position) const {
    const TimePart part = GetTimePart(position);
    return {part, GetPartStart(part), GetPartLength(part), GetDesignatorKind(), Use24HourFormat()};
}

TqvCustomEditClass TqvCustomTimeEditProperties::GetEditorClass() const { return EditOf<TqvTimeEdit>::Create; }

TqvMaskEditCustomModeClass TqvCustomTimeEditProperties::GetModeClass(TqvEditMaskKind) const {
    return MaskModeOf<TqvTimeEditMaskMode>::Create;
}

TqvEditDisplayFormatOptions TqvCustomTimeEditProperties::GetDisplayFormatOptions() const {
    return TqvEditDisplayFormatOption::Supported | TqvEditDisplayFormatOption::NoNumbers;
}

// --- values and texts

// The editor's own texts come first: "07" is no time to anybody else, and "10.11.12" may be a date.
std::optional<TDateTime> TqvCustomTimeEditProperties::TryToTime(const Variant& value) const {
    if (value.IsDate() || value.IsNumeric())
        return value.TryToDate();
    if (!value.IsText())
        return std::nullopt;
    const QString text = value.ToString().trimmed();
    const TDateTime own = double(layout_.SecondsIn(text)) / SecondsPerDay;
    return layout_.TextOf(own) == text ? own : TryStrToDateTime(text);
}

bool TqvCustomTimeEditProperties::IsEditValueValid(Variant& edit_value, EditFocus) const {
    return !edit_value.HasValue() || TryToTime(edit_value);
}

Variant TqvCustomTimeEditProperties::ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const {
    if (!edit_value.HasValue())
        return focus == EditFocus::Focused ? GetEmptyEditValue() : QString();
    if (!edit_value.IsDate() && !edit_value.IsNumeric() && !edit_value.IsText())
        throw EConvertError(EditString("qvSEditTimeConvertError"));
    const std::optional<TDateTime> time = TryToTime(edit_value);
    if (!time)
        return QString();
    if (focus == EditFocus::Unfocused && show_date_ && DateOf(*time) != 0)
        return DateTimeToStr(*time).trimmed();
    if (focus == EditFocus::Unfocused && !use_time_format_when_unfocused_)
        return TimeToStr(*time).trimmed();
    return layout_.TextOf(*time);
}

bool TqvCustomTimeEditProperties::CheckDisplayValue(Variant& display_value, EditFocus) const {
    const std::optional<TDateTime> time = TryToTime(PlainText(display_value));
    if (time)
        display_value = layout_.TextOf(*time);
    return time.has_value();
}

// The mask lets no invalid time be entered, so only OnValidate can refuse one.
void TqvCustomTimeEditProperties::ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const {
    if (validation.ErrorText.isEmpty())
        validation.ErrorText = EditString("qvSEditTimeConvertError");
    TqvCustomEditProperties::ValidateDisplayValue(validation, edit);
}

}  // namespace kwv

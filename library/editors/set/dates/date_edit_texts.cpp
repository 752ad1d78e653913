// How the settings of a date editor turn a date into its text, and what was typed into a date.
#include "library/data/dates/calendar.h"
#include "library/data/dates/date_text.h"
#include "library/data/dates/format_controller.h"
#include "library/data/values/order.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/set/dates/date_edit_properties.h"

namespace kwv {

namespace {

// Of a picture with a time, the date comes first.
int DatePictureLength() { return GetFormatDisplayLength(GetFormatController().Formats().DateItems); }

}  // namespace

// --- empty texts

QString TqvCustomDateEditProperties::GetEmptyText(EditFocus focus) const {
    if (focus == EditFocus::Unfocused || !HasTimePicture())
        return EmptyString();
    return EmptyString().left(DatePictureLength()) +
           DateTimeToEditText(0, DateTextForm::DateTimeMask).mid(DatePictureLength());
}

// Deleting all of a picture leaves zeros in its time. Who types a day over an afternoon means that day, and not its
// noon.
QString TqvCustomDateEditProperties::WithoutBlankTime(const QString& text) const {
    const auto says_time = [](QChar sign) { return sign.digitValue() > 0; };
    const bool is_picture = HasTimePicture() && text.size() == GetEmptyText(EditFocus::Focused).size();
    return !is_picture || std::ranges::any_of(text.mid(DatePictureLength()), says_time)
               ? text
               : text.left(DatePictureLength());
}

bool TqvCustomDateEditProperties::IsEmptyText(const QString& text) const {
    return text.isEmpty() || text == GetEmptyText(EditFocus::Unfocused) || text == GetEmptyText(EditFocus::Focused) ||
           (HasTimePicture() && WithoutBlankTime(text) == EmptyString().left(DatePictureLength()));
}

// --- from a value to its text

TDateTime TqvCustomDateEditProperties::DateOfValue(const Variant& edit_value) const {
    if (edit_value.IsText())
        return TextToDate(edit_value.ToString());
    return edit_value.IsDate() || edit_value.IsNumeric() ? edit_value.TryToDate().value_or(NullDate) : NullDate;
}

bool TqvCustomDateEditProperties::IsEditValueValid(Variant& edit_value, EditFocus) const {
    if (edit_value.IsText())
        return DateOfValue(edit_value) != NullDate;
    return !edit_value.HasValue() || edit_value.IsDate() || edit_value.IsNumeric();
}

bool TqvCustomDateEditProperties::ShowsTime(EditFocus focus, TDateTime date) const {
    if (focus == EditFocus::Unfocused)
        return HasTime() || show_time_;
    if (HasTime())
        return TimeOf(date) != 0 || InputKind() == TqvInputKind::Mask;
    return show_time_ && TimeOf(date) != 0 && InputKind() == TqvInputKind::Standard;
}

Variant TqvCustomDateEditProperties::ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const {
    TDateTime date = DateOfValue(edit_value);
    if (date == NullDate) {
        const bool is_blank = !edit_value.HasValue() || IsSoftNullVariant(edit_value);
        if (!is_blank && !edit_value.IsDate() && !edit_value.IsNumeric())
            throw EConvertError(EditString("qvSEditDateConvertError"));
        return GetEmptyText(focus);
    }
    if (!ShowsTime(focus, date))
        date = DateOf(date);
    if (focus == EditFocus::Unfocused)
        return DateToLocaleText(date).trimmed();

    // A picture is as long as its mask, up to the blanks behind the shorter designator.
    const DateTextForm picture = HasTime() ? DateTextForm::DateTimeMask : DateTextForm::DateMask;
    const QString text = InputKind() == TqvInputKind::Mask ? DateTimeToEditText(date, picture)
                                                           : DateTimeToEditText(date, DateTextForm::Locale).trimmed();
    const auto mode = Mode();
    return mode ? mode->FormatText(text, MaskedTextKind::WithLiterals) : text;
}

QString TqvCustomDateEditProperties::DateToEditText(TDateTime date) const {
    const QString text = ConvertEditValueToDisplayValue(DateValue{date}, EditFocus::Focused).ToString();
    if (date == NullDate || InputKind() != TqvInputKind::Standard ||
        DateOf(TryTextToDateTime(text).value_or(NullDate)) == DateOf(date))
        return text;
    const TDateTime shown = ShowsTime(EditFocus::Focused, date) ? date : DateOf(date);
    return DateTimeToEditText(shown, DateTextForm::FourDigitYear).trimmed();
}

// --- from a text to a date

TDateTime TqvCustomDateEditProperties::DateForError() const {
    return date_on_error_ != TDateOnError::Today ? NullDate : HasTime() ? Now() : Today();
}

std::optional<TDateTime> TqvCustomDateEditProperties::TryParseText(const QString& text) const {
    return TryReadWholeDate(WithoutBlankTime(text));
}

TDateTime TqvCustomDateEditProperties::TextToDate(const QString& text) const {
    if (IsEmptyText(text))
        return NullDate;
    const std::optional<TDateTime> date = TryTextToDateTime(WithoutBlankTime(text));
    return date ? *date : DateForError();
}

TDateTime TqvCustomDateEditProperties::WithSavedTime(TDateTime date, const Variant& edit_value) const {
    if (date == NullDate || HasTime() || !save_time_ || TimeOf(date) != 0)
        return date;
    return DayWithTime(date, TimeOf(DateOfValue(edit_value)));
}

bool TqvCustomDateEditProperties::CheckDisplayValue(Variant& display_value, EditFocus focus) const {
    const QString text = PlainText(display_value);
    if (InputKind() == TqvInputKind::Standard && !text.isEmpty() && !TryParseText(text))
        return false;
    return TqvCustomPopupEditProperties::CheckDisplayValue(display_value, focus);
}

// --- validation

// The text of the present value stands for that value's day, even if it shows only two digits of the year. A year of
// one digit may be on its way to two: until then the present date stays.
std::optional<TDateTime> TqvCustomDateEditProperties::ReadTypedText(const QString& text,
                                                                    const TqvCustomEdit& edit) const {
    if (IsEmptyText(text))
        return NullDate;
    const std::optional<TDateTime> date = TryParseText(text);
    const TDateTime present = DateOfValue(edit.EditValue());
    if (date && present != NullDate &&
        text == ConvertEditValueToDisplayValue(edit.EditValue(), EditFocus::Focused).ToString())
        return DayWithTime(DateOf(present), TimeOf(*date));
    if (!HasYearOfOneDigit(WithoutBlankTime(text)))
        return date;
    return edit.MayTypingGoOn() ? std::optional(present) : std::nullopt;
}

// The handler sees a date as the editor writes it. Nothing when it refuses the text, or leaves one that is no date.
std::optional<TDateTime> TqvCustomDateEditProperties::AskOnValidate(TqvEditValidation& validation,
                                                                    TqvCustomEdit& edit) const {
    const std::optional<TDateTime> typed = ReadTypedText(PlainText(validation.DisplayValue), edit);
    validation.Error = !typed;
    if (typed && *typed != NullDate)
        validation.DisplayValue = DateToEditText(*typed);
    const QString offered = PlainText(validation.DisplayValue);
    try {
        TqvCustomEditProperties::ValidateDisplayValue(validation, edit);
    } catch (const Exception&) {
        return std::nullopt;
    }
    if (validation.Error)
        return std::nullopt;
    if (validation.DisplayValue.IsDate())
        return validation.DisplayValue.TryToDate();
    const QString text = PlainText(validation.DisplayValue);
    return text == offered ? typed : ReadTypedText(text, edit);
}

bool TqvCustomDateEditProperties::IsWithinBounds(TDateTime date) const {
    return !(IsValueBoundDefined(EditValueBound::Min) && TimeLine(date) < TimeLine(MinDate())) &&
           !(IsValueBoundDefined(EditValueBound::Max) && TimeLine(date) > TimeLine(MaxDate()));
}

void TqvCustomDateEditProperties::ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const {
    const auto bring_old_text_back = [&] {
        validation.DisplayValue = FormatEditValue(edit.EditValue(), EditFocus::Focused);
    };
    validation.ErrorText = EditString("qvSDateError");
    const bool has_handler = edit.HasHandler(&TqvCustomEditProperties::OnValidate);
    std::optional<TDateTime> date =
        has_handler ? AskOnValidate(validation, edit) : ReadTypedText(PlainText(validation.DisplayValue), edit);
    const bool was_emptied = date == NullDate;
    if (!date && !has_handler && date_on_error_ != TDateOnError::NoChange)
        date = DateForError();

    validation.Error = !date || (*date != NullDate && !IsWithinBounds(*date));
    if (!date) {
        if (!has_handler)
            bring_old_text_back();
    } else if (validation.Error) {
        validation.ErrorText = ValidationErrorText(EditErrorKind::OutOfBounds);
        bring_old_text_back();
    } else if (*date != NullDate) {
        validation.DisplayValue = DateValue{WithSavedTime(*date, edit.EditValue())};
    } else {
        // A date that is emptied leaves its saved time behind, on day 0.
        const TDateTime time = was_emptied ? WithSavedTime(0, edit.EditValue()) : 0;
        validation.DisplayValue = time != 0 ? Variant(DateValue{time}) : Variant::Null();
    }
}

}  // namespace kwv

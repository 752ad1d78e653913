// How the settings of a text editor turn a value into its text, and which texts and values they accept.
#include "library/editors/text/text_edit_properties.h"

#include "library/editors/control/custom_edit.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/text/thousand_separators.h"
#include "platform/base/errors.h"
#include "platform/values/formats.h"

namespace kwv {

QString PlainText(const Variant& value) {
    return value.IsArray() || value.Type() == Variant::Kind::Object ? QString() : value.ToString();
}

// --- from a value to its text

QString TqvCustomTextEditProperties::ComposeDisplayText(const Variant& edit_value, TextLength,
                                                        EditPlacement placement) const {
    if (IsProviderDisplayFormatUsedUnfocused())
        return PrepareDisplayText(PlainText(edit_value));
    const bool as_edited = placement == EditPlacement::Standalone && !DependsOnFocusForConversion();
    return PrepareDisplayText(FormatEditValue(edit_value, FocusedIf(as_edited)));
}

bool TqvCustomTextEditProperties::CompareDisplayValues(const Variant& a, const Variant& b) const {
    return ComposeDisplayText(a, TextLength::Full) == ComposeDisplayText(b, TextLength::Full);
}

QString TqvCustomTextEditProperties::FormatEditValue(const Variant& edit_value, EditFocus focus) const {
    Variant checked = edit_value;
    return PlainText(IsEditValueValid(checked, focus) ? ConvertEditValueToDisplayValue(checked, focus) : edit_value);
}

Variant TqvCustomTextEditProperties::ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const {
    if (!IsOrderedValue())
        return edit_value.IsText() ? edit_value : PlainText(edit_value);
    if (!edit_value.HasValue() || (edit_value.IsText() && edit_value.ToString().isEmpty()))
        return QString();
    if (edit_value.IsDate())  // which a spin editor accepts
        return PlainText(edit_value);
    if (!edit_value.IsNumeric() && !edit_value.IsText())
        throw EConvertError(EditString("qvSEditNumericValueConvertError"));
    return FormatNumericDisplayValue(edit_value, focus);
}

QString TqvCustomTextEditProperties::FormatNumericDisplayValue(const Variant& value, EditFocus focus) const {
    const NumberSigns signs = FormatSettings().Signs();
    if (focus == EditFocus::Unfocused) {
        const QString format = DisplayFormat();
        return format.isEmpty() ? value.ToString() : FormatFloat(format, value.ToDouble(), signs);
    }
    const TqvEditFormatInfo edit_format = DetermineEditFormat();
    if (!edit_format.IsCurrency && !edit_format.Format.isEmpty())
        return FormatFloat(edit_format.Format, value.ToDouble(), signs);

    // A whole number keeps all its digits: with an exponent it would be another number once it is validated.
    constexpr int LongestInteger = 19;
    const int precision = value.IsInteger() ? LongestInteger : Defaults().DefaultPrecision();
    QString text = value.ToString();
    const std::optional<Decimal> number = TryStrToDecimal(text, signs);
    if (edit_format.IsCurrency)
        return number ? FormatFixed(*number, precision, FormatSettings().CurrencyDecimals, signs) : text;
    if (number)
        text = FormatGeneral(*number, precision, signs);
    return UsesThousandSeparator(Synchronizing::No) ? InsertThousandSeparators(text) : text;
}

TqvEditFormatInfo TqvCustomTextEditProperties::DetermineEditFormat(const TqvCustomEdit* edit) const {
    TqvEditFormatInfo info;
    if (IsAssigned(esEditFormat)) {
        info.Format = edit_format_;
        return info;
    }
    info.IsDisplayTextProvided = !(edit && edit->IsInplace()) && Defaults().IsDisplayTextProvided();
    info.Format = Defaults().DefaultEditFormat();
    if (!info.Format.isEmpty())
        return info;

    const QString display_format = DisplayFormat();
    if (use_display_format_when_editing_)
        info.Format = display_format;
    info.IsCurrency = display_format.isEmpty() && !IsAssigned(esDisplayFormat) && Defaults().IsCurrencyData() &&
                      !(GetDisplayFormatOptions() & TqvEditDisplayFormatOption::NoNumbers);
    return info;
}

QString TqvCustomTextEditProperties::PrepareDisplayText(const QString& text) const {
    if (echo_mode_ == TqvEditEchoMode::Password)
        return QString(text.size(), password_char_.isNull() ? u'*' : password_char_);
    return ApplyCharCase(text);
}

QString TqvCustomTextEditProperties::ApplyCharCase(const QString& text) const {
    if (char_case_ == kwv::CharCase::Normal)
        return text;
    return char_case_ == kwv::CharCase::Upper ? text.toUpper() : text.toLower();
}

// --- what is accepted

bool TqvCustomTextEditProperties::IsEditValueValid(Variant& edit_value, EditFocus focus) const {
    return !edit_value.IsText() || CheckDisplayValue(edit_value, focus);
}

bool TqvCustomTextEditProperties::CheckDisplayValue(Variant& display_value, EditFocus) const {
    const QString text = PlainText(display_value);
    if (!text.isEmpty() && AllowsOnlyItems(GetEditingStyle()) && HasLookupData() && !IsLookupItem(text))
        return false;
    if (!display_value.IsText() || char_case_ != kwv::CharCase::Normal)
        display_value = ApplyCharCase(text);
    return true;
}

bool TqvCustomTextEditProperties::IsLookupItem(const QString& text) const { return lookup_items_.IndexOf(text) >= 0; }

void TqvCustomTextEditProperties::ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const {
    if (!validation.Error && IsOrderedValue() && IsValueBoundsDefined())
        CheckValueBounds(validation, edit);
    TqvCustomEditProperties::ValidateDisplayValue(validation, edit);
}

QString TqvCustomTextEditProperties::ValidationErrorText(EditErrorKind kind) const {
    return kind == EditErrorKind::OutOfBounds ? EditString("qvSEditValueOutOfBounds")
                                              : TqvCustomEditProperties::ValidationErrorText(kind);
}

// --- bounds

bool TqvCustomTextEditProperties::IsValueBoundDefined(EditValueBound bound) const {
    if (IsAssigned(esMinValue) == IsAssigned(esMaxValue))
        return MaxValue() > MinValue();
    return IsAssigned(bound == EditValueBound::Min ? esMinValue : esMaxValue);
}

bool TqvCustomTextEditProperties::IsValueBoundsDefined() const {
    return IsValueBoundDefined(EditValueBound::Min) || IsValueBoundDefined(EditValueBound::Max);
}

void TqvCustomTextEditProperties::CheckValueBounds(TqvEditValidation& validation, TqvCustomEdit& edit) const {
    const Variant value = edit.ConvertDisplayValueToEditValue(validation.DisplayValue, edit.FocusForValueConversion());
    if (!value.IsNumeric() && !value.IsDate())
        return;
    // This holds every 64-bit integer exactly.
    const long double number = value.IsInteger() ? static_cast<long double>(value.ToInt64()) : value.ToDouble();
    if ((IsValueBoundDefined(EditValueBound::Min) && number < MinValue()) ||
        (IsValueBoundDefined(EditValueBound::Max) && number > MaxValue())) {
        validation.Error = true;
        validation.ErrorText = ValidationErrorText(EditErrorKind::OutOfBounds);
    }
}

}  // namespace kwv

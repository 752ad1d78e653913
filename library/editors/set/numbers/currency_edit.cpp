#include "library/editors/set/numbers/currency_edit.h"

#include "library/data/dates/format_controller.h"
#include "library/data/values/order.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/set/numbers/number_text.h"
#include "library/editors/text/thousand_separators.h"
#include "library/editors/view/edit_utilities.h"
#include "library/foundation/containers/container_published.h"
#include "library/foundation/controls/input.h"
#include "platform/values/formats.h"
#include "platform/values/number_keys.h"
#include "platform/windows/dialogs.h"

namespace kwv {

namespace {

using CurrencyProperties = TqvCustomCurrencyEditProperties;

// A text that is edited in the display format is a whole amount, which may be only begun.
std::optional<long double> ReadAmount(const CurrencyProperties& properties, const QString& text) {
    QString plain = WithoutUnit(text, properties.EditFormat());
    const std::optional<QString> number = NumberInAmount(plain);
    return ReadEnteredNumber(number ? *number : plain.remove(FormatSettings().CurrencyString));
}

bool IsValidCurrencyText(const CurrencyProperties& properties, const QString& text) {
    return text.isEmpty() || ReadAmount(properties, text);
}

int CountDecimals(QString text) {
    ExtractExponentPart(text);
    const qsizetype point = text.indexOf(FormatSettings().DecimalSeparator);
    return point < 0 ? 0 : int(std::ranges::count_if(text.sliced(point), IsDecimalDigitChar));
}

}  // namespace

// --- the settings

const ClassInfo& TqvCurrencyEditPropertiesValues::Info() {
    using Values = TqvCurrencyEditPropertiesValues;
    static const ClassInfo info =
        Describe<Values>("TqvCurrencyEditPropertiesValues", TqvTextEditPropertiesValues::Info())
            .Property("DecimalPlaces", &Values::DecimalPlaces, &Values::SetDecimalPlaces)
            .Stored(&Values::IsNeverStored);
    return info;
}

const ClassInfo& TqvCustomCurrencyEditProperties::Info() {
    static const ClassInfo info = Unpublished(
        Describe<CurrencyProperties>("TqvCustomCurrencyEditProperties", TqvCustomTextEditProperties::Info())
            .Property("DecimalPlaces", &CurrencyProperties::DecimalPlaces, &CurrencyProperties::SetDecimalPlaces)
            .Stored(&CurrencyProperties::IsStored<esDecimalPlaces>)
            .Property("Nullable", &CurrencyProperties::Nullable, &CurrencyProperties::SetNullable, true)
            .Property("NullString", &CurrencyProperties::NullString, &CurrencyProperties::SetNullString)
            .Property("UseThousandSeparator", &CurrencyProperties::UseThousandSeparator,
                      &CurrencyProperties::SetUseThousandSeparator, false));
    return info;
}

const ClassInfo& TqvCurrencyEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvCurrencyEditProperties>("TqvCurrencyEditProperties", CurrencyProperties::Info(), {
        "Alignment", "AssignedValues", "AutoSelect", "ClearKey", "DecimalPlaces", "DisplayFormat", "EchoMode",
        "EditFormat", "HideSelection", "ImeMode", "ImeName", "MaxLength", "MaxValue", "MinValue", "Nullable",
        "NullString", "PasswordChar", "ReadOnly", "UseDisplayFormatWhenEditing", "UseLeftAlignmentOnEditing",
        "UseThousandSeparator", "ValidateOnEnter", "OnChange", "OnEditValueChanged", "OnValidate"});
    // clang-format on
    return info;
}

TqvCustomCurrencyEditProperties::TqvCustomCurrencyEditProperties(TPersistent* owner)
    : TqvCustomTextEditProperties(owner) {
    ValidateOnEnter = true;
}

std::unique_ptr<TqvCustomEditPropertiesValues> TqvCustomCurrencyEditProperties::CreateAssignedValues() {
    return std::make_unique<TqvCurrencyEditPropertiesValues>(*this);
}

void TqvCustomCurrencyEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomTextEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const CurrencyProperties*>(&source);
    if (!other)
        return;
    decimal_places_ = other->decimal_places_;
    CopyFlags(esDecimalPlaces, source);
    nullable_ = other->nullable_;
    null_string_ = other->null_string_;
    use_thousand_separator_ = other->use_thousand_separator_;
}

int TqvCustomCurrencyEditProperties::DecimalPlaces() const {
    return IsAssigned(esDecimalPlaces) ? decimal_places_ : FormatSettings().CurrencyDecimals;
}

TqvCustomEditClass TqvCustomCurrencyEditProperties::GetEditorClass() const { return EditOf<TqvCurrencyEdit>::Create; }

// --- from an amount to its text

QString TqvCustomCurrencyEditProperties::GetDefaultDisplayFormat() const {
    return GetFormatController().Formats().CurrencyDisplayFormat;
}

TqvEditDisplayFormatOptions TqvCustomCurrencyEditProperties::GetDisplayFormatOptions() const {
    return TqvEditDisplayFormatOption::Supported | TqvEditDisplayFormatOption::NoNumbers;
}

bool TqvCustomCurrencyEditProperties::UsesThousandSeparator(Synchronizing synchronizing) const {
    return use_thousand_separator_ && synchronizing == Synchronizing::No;
}

bool TqvCustomCurrencyEditProperties::UsesDataDisplayText(EditFocus focus) const {
    return focus == EditFocus::Unfocused && Defaults().IsDisplayTextProvided();
}

// What is no amount is shown as it is, but not offered for editing.
Variant TqvCustomCurrencyEditProperties::ConvertEditValueToDisplayValue(const Variant& edit_value,
                                                                        EditFocus focus) const {
    const bool is_focused = focus == EditFocus::Focused;
    if (IsSoftNullVariant(edit_value))
        return is_focused ? QString() : nullable_ ? null_string_ : FormatNumericDisplayValue(0, focus);
    try {
        return TqvCustomTextEditProperties::ConvertEditValueToDisplayValue(edit_value, focus);
    } catch (const EConvertError&) {
    } catch (const EVariantError&) {
    }
    return is_focused ? QString() : PlainText(edit_value);
}

// --- what is accepted

bool TqvCustomCurrencyEditProperties::IsTextWithinDecimals(const QString& text) const {
    return CountDecimals(text) <= DecimalPlaces() && IsValidCurrencyText(*this, text);
}

bool TqvCustomCurrencyEditProperties::IsEditedFormatted(const TqvCustomEdit* edit) const {
    const TqvEditFormatInfo format = DetermineEditFormat(edit);
    return !format.Format.isEmpty() || format.IsDisplayTextProvided;
}

bool TqvCustomCurrencyEditProperties::CheckDisplayValue(Variant& display_value, EditFocus focus) const {
    if (focus == EditFocus::Unfocused || IsEditedFormatted())
        return true;
    const QString text = PlainText(display_value).trimmed();
    if (!IsValidCurrencyText(*this, text))
        return false;
    display_value = text;
    return true;
}

void TqvCustomCurrencyEditProperties::ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const {
    validation.Error |= !IsValidCurrencyText(*this, PlainText(validation.DisplayValue));
    TqvCustomTextEditProperties::ValidateDisplayValue(validation, edit);
}

// --- the editor

const ClassInfo& TqvCustomCurrencyEdit::Info() {
    static const ClassInfo info("TqvCustomCurrencyEdit", &TqvCustomTextEdit::Info());
    return info;
}

const ClassInfo& TqvCurrencyEdit::Info() {
    using Edit = TqvCurrencyEdit;
    static const ClassInfo info = DescribeContainer<Edit>("TqvCurrencyEdit", TqvCustomCurrencyEdit::Info())
                                      .Field("BeepOnEnter", &Edit::BeepOnEnter, true)
                                      .Property("Value", &Edit::Value, &Edit::SetValue)
                                      .Stored(&Edit::IsValueStored);
    return info;
}

Variant TqvCustomCurrencyEdit::ValueOfText(const QString& text) const {
    const CurrencyProperties& properties = ActiveProperties();
    if (const std::optional<long double> number = ReadAmount(properties, text);
        number && text != properties.NullString())
        return double(*number);
    return properties.Nullable() ? Variant::Null() : Variant(Currency{});
}

Variant TqvCustomCurrencyEdit::ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus) {
    return ValueOfText(PlainText(display_value));
}

double TqvCustomCurrencyEdit::Value() const {
    const Variant value = GetCurrentValue();
    if (value.IsText())
        return double(ReadAmount(ActiveProperties(), value.ToString()).value_or(0));
    return value.HasValue() ? value.ToDouble() : 0;
}

double TqvCustomCurrencyEdit::WithinBounds(double value) const {
    const CurrencyProperties& properties = ActiveProperties();
    if (properties.IsValueBoundDefined(EditValueBound::Min) && value < properties.MinValue())
        return properties.MinValue();
    if (properties.IsValueBoundDefined(EditValueBound::Max) && value > properties.MaxValue())
        return properties.MaxValue();
    return value;
}

void TqvCustomCurrencyEdit::SetValue(double value) { ChangeEditValue(WithinBounds(value)); }

// No amount is within all bounds. Otherwise a new setting would enter one that nobody has given.
void TqvCustomCurrencyEdit::ApplyValueBounds() {
    if (ActiveProperties().Nullable() && IsSoftNullVariant(GetCurrentValue()))
        return;
    const auto action = AsUserAction(EditModified());
    if (const double value = Value(); WithinBounds(value) != value)
        SetValue(value);
}

// --- typing

// An amount that was worked out may have more decimals than can be typed. They can be corrected.
void TqvCustomCurrencyEdit::KeyPress(QChar& key) {
    const CurrencyProperties& properties = ActiveProperties();
    const int decimals = std::max(properties.DecimalPlaces(), CountDecimals(ComposeDisplayText()));
    key = typed_number_.Press(*this, key, {decimals, properties.UseThousandSeparator()});
    if (properties.UseThousandSeparator() && IsThousandSeparator(key))
        key = FormatSettings().ThousandSeparator;
    if (!key.isNull())
        TqvCustomTextEdit::KeyPress(key);
}

bool TqvCustomCurrencyEdit::IsValidChar(QChar key) const {
    const CurrencyProperties& properties = ActiveProperties();
    const bool is_separator = properties.UseThousandSeparator() && key == FormatSettings().ThousandSeparator;
    if (!is_separator && !IsNumericInputChar(key, NumberInput::Scientific))
        return false;
    const QString before = ComposeDisplayText();
    // Only the locale writes a minus behind an amount. Somebody who types one there has meant no other amount.
    const QString left = before.left(SelStart());
    if ((key == u'-' || key == u'+') && !left.endsWith(u'E', Qt::CaseInsensitive) &&
        std::ranges::any_of(left, IsDecimalDigitChar))
        return false;
    if (properties.IsEditedFormatted(this) && !properties.IsTextWithinDecimals(before))
        return true;
    QString text = before;
    text.replace(SelStart(), SelLength(), key);
    const bool adds_none = CountDecimals(text) <= CountDecimals(before);
    return text == u"-" || properties.IsTextWithinDecimals(text) ||
           (adds_none && IsValidCurrencyText(properties, text));
}

void TqvCustomCurrencyEdit::PasteFromClipboard() {
    if (!CanModify())
        return;
    const QString text = TextToPaste();
    if (NumberInAmount(text))
        TqvCustomTextEdit::PasteFromClipboard();
    else if (const std::optional<QString> number =
                 NumberInAmount(WithoutUnit(text, ActiveProperties().DisplayFormat())))
        SetSelText(*number);
    else
        SystemDialogs().Beep();
}

// --- in a filter

TqvFilterControlOperators TqvFilterCurrencyEditHelper::GetAllowedOperators(const TqvCustomEditProperties& source,
                                                                           const TqvValueType*,
                                                                           FilterOperatorSet set) const {
    return TqvCustomFilterEditHelper::GetAllowedOperators(source, nullptr, set);
}

void TqvFilterCurrencyEditHelper::PrepareEditProperties(TqvCustomEditProperties& properties,
                                                        const TqvCustomEditProperties& source,
                                                        EditButtonsUse buttons) const {
    const Updating update(properties);
    TqvFilterTextEditHelper::PrepareEditProperties(properties, source, buttons);
    properties.SetMinValue(0);
    properties.SetMaxValue(0);
    if (auto* const currency = dynamic_cast<CurrencyProperties*>(&properties)) {
        currency->SetNullable(true);
        currency->SetNullString({});
    }
}

}  // namespace kwv

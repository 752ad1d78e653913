// The settings of the calculator's editor, and how it writes a number.
#include "library/data/values/order.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/set/calculator/calc_edit.h"
#include "library/editors/text/thousand_separators.h"
#include "platform/values/formats.h"

namespace kwv {

namespace {

using Own = TqvCustomCalcEditProperties;

constexpr int MostDigits = 15;

std::optional<long double> NumberOf(const Variant& value) {
    if (value.IsText())
        return TryStrToExtended(value.ToString(), FormatSettings().Signs());
    return value.IsNumeric() ? std::optional<long double>(value.ToDouble()) : std::nullopt;
}

// 1.23450000000000E+3 becomes 1.2345E+3.
QString WithoutTrailingZeros(QString text) {
    const QChar point = FormatSettings().DecimalSeparator;
    const QString exponent = ExtractExponentPart(text);
    while (text.contains(point) && (text.endsWith(u'0') || text.endsWith(point)))
        text.chop(1);
    return text + exponent;
}

}  // namespace

const ClassInfo& TqvCalcEditPropertiesValues::Info() {
    using Values = TqvCalcEditPropertiesValues;
    static const ClassInfo info = Describe<Values>("TqvCalcEditPropertiesValues", TqvTextEditPropertiesValues::Info())
                                      .Property("Precision", &Values::Precision, &Values::SetPrecision, false);
    return info;
}

const ClassInfo& TqvCustomCalcEditProperties::Info() {
    static const ClassInfo info = Unpublished(
        Describe<Own>("TqvCustomCalcEditProperties", TqvCustomPopupEditProperties::Info())
            .Property("Precision", &Own::Precision, &Own::SetPrecision)
            .Stored(&Own::IsStored<esCalcPrecision>)
            .Field("QuickClose", &Own::QuickClose, false)
            .Property("ScientificFormat", &Own::ScientificFormat, &Own::SetScientificFormat, false)
            .Property("UseThousandSeparator", &Own::UseThousandSeparator, &Own::SetUseThousandSeparator, false));
    return info;
}

const ClassInfo& TqvCalcEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvCalcEditProperties>("TqvCalcEditProperties", Own::Info(), {
        "Alignment", "AssignedValues", "AutoSelect", "BeepOnError", "ButtonGlyph", "ClearKey", "DisplayFormat",
        "ImeMode", "ImeName", "ImmediatePost", "Precision", "QuickClose", "ReadOnly", "ScientificFormat",
        "UseLeftAlignmentOnEditing", "UseThousandSeparator", "ValidateOnEnter",
        "OnChange", "OnCloseUp", "OnEditValueChanged", "OnInitPopup", "OnPopup", "OnValidate"});
    // clang-format on
    return info;
}

TqvCustomCalcEditProperties::TqvCustomCalcEditProperties(TPersistent* owner) : TqvCustomPopupEditProperties(owner) {
    const auto silence = Silently();
    BeepOnError = true;
    ImmediateDropDown = false;
    SetPopupSizeable(false);
}

std::unique_ptr<TqvCustomEditPropertiesValues> TqvCustomCalcEditProperties::CreateAssignedValues() {
    return std::make_unique<TqvCalcEditPropertiesValues>(*this);
}

void TqvCustomCalcEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomPopupEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const Own*>(&source);
    if (!other)
        return;
    precision_ = other->precision_;
    CopyFlags(esCalcPrecision, source);
    QuickClose = other->QuickClose;
    scientific_format_ = other->scientific_format_;
    use_thousand_separator_ = other->use_thousand_separator_;
}

int TqvCustomCalcEditProperties::Precision() const {
    return std::min(IsAssigned(esCalcPrecision) ? precision_ : Defaults().DefaultPrecision(), MostDigits);
}

TqvCustomEditClass TqvCustomCalcEditProperties::GetEditorClass() const { return EditOf<TqvCalcEdit>::Create; }

// --- from a value to its text

bool TqvCustomCalcEditProperties::IsEditValueValid(Variant& edit_value, EditFocus) const {
    return IsSoftNullVariant(edit_value) || NumberOf(edit_value);
}

Variant TqvCustomCalcEditProperties::ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const {
    const std::optional<long double> number = NumberOf(edit_value);
    if (!number)
        return PlainText(edit_value);
    const double value = double(*number);
    const NumberSigns signs = FormatSettings().Signs();
    if (const QString format = DisplayFormat(); focus == EditFocus::Unfocused && !format.isEmpty())
        return FormatFloat(format, value, signs);

    const int digits = Precision() == 0 ? MostDigits : Precision();
    if (scientific_format_)
        return WithoutTrailingZeros(FormatExponent(value, digits, signs));
    const QString text = FormatGeneral(value, digits, signs);
    return use_thousand_separator_ ? InsertThousandSeparators(text) : text;
}

bool TqvCustomCalcEditProperties::UsesDataDisplayText(EditFocus focus) const {
    return focus == EditFocus::Unfocused && !IsAssigned(esDisplayFormat) &&
           Defaults().IsDisplayFormatDefined(DisplayFormatUse::ForNumbers);
}

// --- in a filter

TqvFilterControlOperators TqvFilterCalcEditHelper::GetAllowedOperators(const TqvCustomEditProperties& source,
                                                                       const TqvValueType*,
                                                                       FilterOperatorSet set) const {
    return TqvCustomFilterEditHelper::GetAllowedOperators(source, nullptr, set);
}

void TqvFilterCalcEditHelper::PrepareEditProperties(TqvCustomEditProperties& properties,
                                                    const TqvCustomEditProperties& source,
                                                    EditButtonsUse buttons) const {
    TqvFilterDropDownEditHelper::PrepareEditProperties(properties, source, buttons);
    if (auto* const calc = dynamic_cast<Own*>(&properties))
        calc->QuickClose = true;
}

}  // namespace kwv

#include "library/editors/set/numbers/spin_edit_properties.h"

#include "library/base/errors.h"
#include "library/data/values/order.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/set/numbers/number_text.h"
#include "library/editors/set/numbers/spin_edit.h"
#include "library/editors/set/numbers/spin_view.h"
#include "library/editors/text/thousand_separators.h"
#include "platform/objects/object_text.h"
#include "platform/values/formats.h"

namespace kwv {

namespace {

using SpinProperties = TqvCustomSpinEditProperties;

}  // namespace

// --- its parts

const ClassInfo& TqvSpinEditButtons::Info() {
    using Part = TqvSpinEditButtons;
    static const ClassInfo info =
        Describe<Part>("TqvSpinEditButtons", TPersistent::Info())
            .Property("Position", &Part::Position, &Part::SetPosition, TqvSpinEditButtonsPosition::Vert)
            .Property("ShowFastButtons", &Part::ShowFastButtons, &Part::SetShowFastButtons, false)
            .Property("Visible", &Part::Visible, &Part::SetVisible, true);
    return info;
}

void TqvSpinEditButtons::Assign(const TPersistent& source) {
    if (!source.Class().InheritsFrom(Info()))
        return TPersistent::Assign(source);
    const Updating update(owner_);
    CopyProperties(source, *this);
}

const ClassInfo& TqvSpinEditPropertiesValues::Info() {
    using Values = TqvSpinEditPropertiesValues;
    static const ClassInfo info = Describe<Values>("TqvSpinEditPropertiesValues", TqvTextEditPropertiesValues::Info())
                                      .Property("ValueType", &Values::ValueType, &Values::SetValueType)
                                      .Stored(&Values::IsNeverStored);
    return info;
}

std::unique_ptr<TqvCustomEditPropertiesValues> TqvCustomSpinEditProperties::CreateAssignedValues() {
    return std::make_unique<TqvSpinEditPropertiesValues>(*this);
}

// --- stored forms

const ClassInfo& TqvCustomSpinEditProperties::Info() {
    static const ClassInfo info =
        Unpublished(Describe<SpinProperties>("TqvCustomSpinEditProperties", TqvCustomMaskEditProperties::Info())
                        .Property("CanEdit", &SpinProperties::CanEdit, &SpinProperties::SetCanEdit, true)
                        .Field("Circular", &SpinProperties::Circular, false)
                        .Field("ExceptionOnInvalidInput", &SpinProperties::ExceptionOnInvalidInput, false)
                        .Field("Increment", &SpinProperties::Increment, 1.0)
                        .Field("LargeIncrement", &SpinProperties::LargeIncrement, 10.0)
                        .Object("SpinButtons", &SpinProperties::SpinButtons)
                        .Field("UseCtrlIncrement", &SpinProperties::UseCtrlIncrement, false)
                        .Property("ValueType", &SpinProperties::ValueType, &SpinProperties::SetValueType)
                        .Stored(&SpinProperties::IsStored<esSpinValueType>)
                        .Event("OnGetValue", &SpinProperties::OnGetValue));
    return info;
}

const ClassInfo& TqvSpinEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvSpinEditProperties>("TqvSpinEditProperties", SpinProperties::Info(), {
        "Alignment", "AssignedValues", "AutoSelect", "BeepOnError", "CanEdit", "ClearKey", "DisplayFormat", "EchoMode",
        "EditFormat", "ExceptionOnInvalidInput", "HideSelection", "ImeMode", "ImeName", "ImmediatePost", "Increment",
        "LargeIncrement", "MaxValue", "MinValue", "PasswordChar", "ReadOnly", "SpinButtons", "UseCtrlIncrement",
        "UseDisplayFormatWhenEditing", "UseLeftAlignmentOnEditing", "ValidateOnEnter", "ValueType",
        "OnChange", "OnEditValueChanged", "OnGetValue", "OnValidate"});
    // clang-format on
    return info;
}

// A stored form leaves out a 0, so a step of 0 has an entry of its own.
void TqvCustomSpinEditProperties::DefineProperties(ExtraEntries& entries) {
    TqvCustomMaskEditProperties::DefineProperties(entries);
    const auto* const ancestor = dynamic_cast<const SpinProperties*>(entries.Ancestor());
    const auto define = [&](const QString& name, double SpinProperties::* step) {
        const bool is_stored = this->*step == 0 && (!ancestor || ancestor->*step != 0);
        entries.Value(name, [this, step](const Variant&) { this->*step = 0; }, [] { return Variant(true); }, is_stored);
    };
    define(u"ZeroIncrement"_s, &SpinProperties::Increment);
    define(u"ZeroLargeIncrement"_s, &SpinProperties::LargeIncrement);
}

// --- settings

TqvCustomSpinEditProperties::TqvCustomSpinEditProperties(TPersistent* owner) : TqvCustomMaskEditProperties(owner) {
    MatchButtonCount();
}

void TqvCustomSpinEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomMaskEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const SpinProperties*>(&source);
    if (!other)
        return;
    spin_buttons_.Assign(other->spin_buttons_);
    Increment = other->Increment;
    LargeIncrement = other->LargeIncrement;
    Circular = other->Circular;
    UseCtrlIncrement = other->UseCtrlIncrement;
    can_edit_ = other->can_edit_;
    ExceptionOnInvalidInput = other->ExceptionOnInvalidInput;
    value_type_ = other->value_type_;
    CopyFlags(esSpinValueType, source);
}

void TqvCustomSpinEditProperties::DoChanged() {
    MatchButtonCount();
    TqvCustomMaskEditProperties::DoChanged();
}

void TqvCustomSpinEditProperties::MatchButtonCount() {
    const auto silence = Silently();
    while (Buttons().Count() < spin_buttons_.Count())
        Buttons().Add();
    while (Buttons().Count() > spin_buttons_.Count())
        Buttons().Delete(0);
}

TqvCustomEditClass TqvCustomSpinEditProperties::GetEditorClass() const { return EditOf<TqvSpinEdit>::Create; }

TqvCustomEditViewDataClass TqvCustomSpinEditProperties::GetViewDataClass() const {
    return ViewDataOf<TqvSpinEditViewData>;
}

TqvCustomEditViewInfoClass TqvCustomSpinEditProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvSpinEditViewInfo>;
}

// --- steps and bounds

TqvSpinEditValueType TqvCustomSpinEditProperties::ValueType() const {
    if (IsAssigned(esSpinValueType))
        return value_type_;
    const bool is_whole = DefaultValuesProvider() && Defaults().DefaultValueKind() == TqvDataNumberKind::Integer;
    return is_whole ? TqvSpinEditValueType::Int : TqvSpinEditValueType::Float;
}

SpinNumber TqvCustomSpinEditProperties::GetEffectiveMinValue() const {
    return IsValueBoundDefined(EditValueBound::Min) ? RoundToValueType(ValueType(), MinValue())
                                                    : LowestSpinNumber(ValueType());
}

SpinNumber TqvCustomSpinEditProperties::GetEffectiveMaxValue() const {
    return IsValueBoundDefined(EditValueBound::Max) ? RoundToValueType(ValueType(), MaxValue())
                                                    : HighestSpinNumber(ValueType());
}

SpinBoundsMode TqvCustomSpinEditProperties::GetSpinBoundsMode() const {
    return Circular ? SpinBoundsMode::Wrap : ClampsSpinToBounds() ? SpinBoundsMode::Clamp : SpinBoundsMode::Refuse;
}

SpinRange TqvCustomSpinEditProperties::GetSpinRange() const {
    return {ValueType(), GetEffectiveMinValue(), GetEffectiveMaxValue(), GetSpinBoundsMode()};
}

double TqvCustomSpinEditProperties::GetIncrement(TqvSpinKind kind) const {
    if (kind > TqvSpinKind::LargeIncrement)
        throw EqkException(u"TqvCustomSpinEditProperties.GetIncrement fails"_tr);
    const double step = IsLarge(kind) ? LargeIncrement : Increment;
    return IsIncreasing(kind) ? step : -step;
}

Variant TqvCustomSpinEditProperties::ClampToBounds(SpinNumber number) const {
    return ConvertToValueType(ValueType(), std::max(GetEffectiveMinValue(), std::min(number, GetEffectiveMaxValue())));
}

// --- values and texts

std::optional<Variant> TqvCustomSpinEditProperties::TextToValue(const QString& text) const {
    const QString plain = WithoutUnit(text, EditFormat());
    if (ValueType() == TqvSpinEditValueType::Int)
        return TryStrToInt(plain);
    const std::optional<long double> number = HasClearSeparators(plain) ? ReadEnteredNumber(plain) : std::nullopt;
    return number ? std::optional<Variant>(double(*number)) : std::nullopt;
}

Variant TqvCustomSpinEditProperties::NormalizeValue(const Variant& edit_value) const {
    if (IsSoftNullVariant(edit_value))
        return ConvertToValueType(ValueType(), 0);
    return edit_value.IsNumeric() ? ConvertToValueType(ValueType(), SpinNumberOf(edit_value)) : edit_value;
}

bool TqvCustomSpinEditProperties::UsesDataDisplayText(EditFocus focus) const {
    return focus == EditFocus::Unfocused && !IsAssigned(esDisplayFormat) &&
           Defaults().IsDisplayFormatDefined(DisplayFormatUse::ForNumbers);
}

// A number has to be one of the value type as it is: 2.5 is no whole number, and isn't rounded to one.
bool TqvCustomSpinEditProperties::IsEditValueValid(Variant& edit_value, EditFocus) const {
    if (edit_value.IsText() || edit_value.Type() == Variant::Kind::Decimal) {
        const std::optional<Variant> number = TextToValue(edit_value.ToString());
        if (!number)
            return false;
        edit_value = *number;
    } else if (edit_value.IsNumeric()) {
        const SpinNumber number = SpinNumberOf(edit_value);
        const bool loses_fraction = ValueType() == TqvSpinEditValueType::Int && number != std::trunc(number);
        if (loses_fraction || !IsInValueTypeRange(ValueType(), number))
            return false;
    } else if (edit_value.HasValue() && !edit_value.IsDate()) {
        return false;
    }
    edit_value = NormalizeValue(edit_value);
    return true;
}

bool TqvCustomSpinEditProperties::CheckDisplayValue(Variant& display_value, EditFocus focus) const {
    if (!TqvCustomMaskEditProperties::CheckDisplayValue(display_value, focus))
        return false;
    const QString text = PlainText(display_value);
    if (!ChecksNumericDisplayValue() || text.isEmpty())
        return true;
    const std::optional<Variant> number = TextToValue(text.trimmed());
    if (number && !GetSpinRange().Contains(SpinNumberOf(*number)))
        display_value = number->ToString();
    return number || OnGetValue;  // which reads what is no number
}

Variant TqvCustomSpinEditProperties::GetEmptyEditValue() const {
    return ConvertEditValueToDisplayValue(ClampToBounds(0), EditFocus::Focused);
}

void TqvCustomSpinEditProperties::ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const {
    auto* const spin = dynamic_cast<TqvCustomSpinEdit*>(&edit);
    if (!spin)
        return TqvCustomMaskEditProperties::ValidateDisplayValue(validation, edit);
    const SpinEntry entry = spin->ReadEntry(PlainText(validation.DisplayValue));
    if (entry.Error) {
        validation.Error = true;
        validation.ErrorText = entry.ErrorText;
    } else if (!entry.Value.IsNumeric()) {
        validation.DisplayValue = ClampToBounds(0).ToString();
    } else if (const SpinNumber number = SpinNumberOf(entry.Value); !ExceptionOnInvalidInput) {
        validation.DisplayValue = ClampToBounds(number).ToString();
    } else {
        validation.DisplayValue = entry.Value.ToString();
        if (!GetSpinRange().Contains(number)) {
            validation.Error = true;
            validation.ErrorText = ValidationErrorText(EditErrorKind::OutOfBounds);
        }
    }
    TqvCustomEditProperties::ValidateDisplayValue(validation, edit);
}

}  // namespace kwv

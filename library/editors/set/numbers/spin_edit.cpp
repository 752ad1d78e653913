// A spin editor's number, its text, and the step from one number to the next.
#include "library/editors/set/numbers/spin_edit.h"

#include "library/editors/description/edit_errors.h"
#include "library/editors/description/edit_strings.h"
#include "library/foundation/containers/container_published.h"

namespace kwv {

namespace {

// An editor that is bound to no data takes whole numbers, unless the value that it holds, or held last, is another one.
class KindOfHeldValue : public TqvCustomEditDefaultValuesProvider {
public:
    explicit KindOfHeldValue(const TqvCustomEdit& edit) : edit_(edit) {}

    TqvDataNumberKind DefaultValueKind() const override {
        if (const Variant value = edit_.EditValue(); value.HasValue())
            kind_ = value.IsInteger() ? TqvDataNumberKind::Integer : TqvDataNumberKind::Float;
        return kind_;
    }

private:
    const TqvCustomEdit& edit_;
    mutable TqvDataNumberKind kind_ = TqvDataNumberKind::Integer;
};

}  // namespace

const ClassInfo& TqvCustomSpinEdit::Info() {
    static const ClassInfo info("TqvCustomSpinEdit", &TqvCustomMaskEdit::Info());
    return info;
}

const ClassInfo& TqvSpinEdit::Info() {
    static const ClassInfo info = DescribeContainer<TqvSpinEdit>("TqvSpinEdit", TqvCustomSpinEdit::Info())
                                      .Field("BeepOnEnter", &TqvSpinEdit::BeepOnEnter, true)
                                      .Property("Value", &TqvSpinEdit::Value, &TqvSpinEdit::SetValue)
                                      .Stored(&TqvSpinEdit::IsValueStored)
                                      .Hide("EditValue");
    return info;
}

void TqvCustomSpinEdit::Initialize() {
    TqvCustomMaskEdit::Initialize();
    spin_timer_.Transient = true;
    spin_timer_.SetEnabled(false);
    spin_timer_.SetOnTimer([this](TPersistent&) { SpinTimerTick(); });
    SetEditValueSilently(0);
}

std::unique_ptr<TqvEditDataBinding> TqvCustomSpinEdit::CreateDataBinding() {
    return std::make_unique<TqvEditDataBinding>(*this, std::make_unique<KindOfHeldValue>(*this));
}

TqvContainerStyleValues TqvCustomSpinEdit::UnpublishedStyleValues() const {
    return TqvCustomMaskEdit::UnpublishedStyleValues() & ~EditButtonStyleValues;
}

// --- the number

Variant TqvCustomSpinEdit::AsSpinValue(const Variant& value) const {
    const TqvCustomSpinEditProperties& properties = ActiveProperties();
    if (value.IsNumeric() || value.IsDate())  // a date counts its days
        return ConvertToValueType(properties.ValueType(), SpinNumberOf(value));
    const std::optional<Variant> number = value.IsText() ? properties.TextToValue(value.ToString()) : std::nullopt;
    return number ? *number : properties.ClampToBounds(0);
}

Variant TqvCustomSpinEdit::GetSpinValue() const {
    if (!Focused())
        return AsSpinValue(EditValue());
    if (!is_text_typed_)
        return AsSpinValue(spin_value_);
    // Reading a text changes nothing, but OnGetValue is handed the editor.
    auto& sender = const_cast<TqvCustomSpinEdit&>(*this);
    return AsSpinValue(sender.TextToEditValue(ComposeDisplayText(), IfInvalid::Raise).Value);
}

// A form that is being read doesn't know its repository item yet, and so not the value type.
void TqvCustomSpinEdit::SetSpinValue(const Variant& value) {
    Variant checked = value;
    if ((value.IsNumeric() || value.IsDate()) &&
        (ActiveProperties().IsEditValueValid(checked, FocusedIf(Focused())) || Is(ComponentState::Loading)))
        ChangeEditValue(checked);
}

void TqvCustomSpinEdit::ApplyPropertiesChange() {
    TqvCustomMaskEdit::ApplyPropertiesChange();
    if (EditModified() && !Is(ComponentState::Destroying))
        ApplyValueBounds();
}

// What is being typed is left to validation: 2 may become 25.
void TqvCustomSpinEdit::ApplyValueBounds() {
    if (!ActiveProperties().IsOrderedValue() || (Focused() && is_text_typed_))
        return;
    const auto action = AsUserAction(EditModified());
    if (const SpinNumber number = SpinNumberOf(GetSpinValue()); !ActiveProperties().GetSpinRange().Contains(number))
        SetSpinValue(ActiveProperties().ClampToBounds(number));
}

// --- from the number to the text

QString TqvCustomSpinEdit::ValueToDisplayText(const Variant& spin_value) const {
    return PlainText(ConvertToDisplayValue(spin_value, FocusForValueConversion()));
}

// A track bar may follow the editor, and the editor the bar. So a handler of OnChange sets the number that it has just
// read: the text that stands for it is left to whoever is typing, and 04 becomes 045. Another number is replaced by the
// next key: neither its digits nor the zero of an empty editor belong to the one that is being typed.
void TqvCustomSpinEdit::SynchronizeDisplayValue() {
    const TqvCustomSpinEditProperties& properties = ActiveProperties();
    Variant value = EditValue();
    const bool is_valid = properties.IsEditValueValid(value, FocusedIf(Focused()));
    const bool is_typed_into = Focused() && is_text_typed_ && EditModified() && !Mode();
    const std::optional<Variant> typed = is_typed_into ? properties.TextToValue(ComposeDisplayText()) : std::nullopt;
    spin_value_ = is_valid ? properties.NormalizeValue(value) : properties.ClampToBounds(0);
    if (typed && value.HasValue() && SpinNumberOf(*typed) == SpinNumberOf(spin_value_))
        return;
    is_text_typed_ = is_spun_ = false;
    TqvCustomMaskEdit::SynchronizeDisplayValue();
    if (Focused() && (is_typed_into || !EditValue().HasValue()))
        SelectAll();
}

void TqvCustomSpinEdit::RewriteTypedText(const TFormatSettings& former) {
    if (is_text_typed_)
        TqvCustomMaskEdit::RewriteTypedText(former);
    else
        ShowSpun(spin_value_);
}

// --- from the text to the number

void TqvCustomSpinEdit::InnerEditChanged() {
    is_text_typed_ = !is_spinning_ && !IsSynchronizing();
    TqvCustomMaskEdit::InnerEditChanged();
}

// An empty editor shows a zero already, so that typing one changes no text.
void TqvCustomSpinEdit::MarkTextAsTyped() {
    is_text_typed_ = true;
    if (!EditValue().HasValue())
        SetModified(true);
}

SpinEntry TqvCustomSpinEdit::TextToEditValue(const QString& text, IfInvalid if_invalid) {
    if (text.isEmpty())
        return {ActiveProperties().Defaults().DefaultRequired() ? ActiveProperties().ClampToBounds(0)
                                                                : Variant::Null()};
    if (const std::optional<Variant> number = ActiveProperties().TextToValue(text))
        return {*number};

    SpinEntry entry{Variant::Null(), {}, true};
    try {
        Fire(&TqvCustomSpinEditProperties::OnGetValue, text, entry.Value, entry.ErrorText, entry.Error);
    } catch (const Exception& error) {
        if (if_invalid == IfInvalid::Raise)
            throw;
        return {spin_value_, error.Message(), true};
    }
    if (!entry.Error)
        return {entry.Value.HasValue() ? AsSpinValue(entry.Value) : Variant::Null()};
    if (!ActiveProperties().ExceptionOnInvalidInput)
        return {EditValue().HasValue() || is_spun_ ? spin_value_ : EditValue()};

    const QString reason = entry.ErrorText.isEmpty() ? EditString("qvSSpinEditInvalidNumericValue") : entry.ErrorText;
    if (if_invalid == IfInvalid::Raise)
        throw EqvEditError(reason);
    return {spin_value_, reason, true};
}

SpinEntry TqvCustomSpinEdit::ReadEntry(const QString& text) {
    return is_text_typed_ ? TextToEditValue(text, IfInvalid::AnswerFalse) : SpinEntry{spin_value_};
}

Variant TqvCustomSpinEdit::ConvertDisplayValueToEditValue(const Variant& display_value, EditFocus) {
    return TextToEditValue(PlainText(display_value), IfInvalid::Raise).Value;
}

// An editor without a value shows a zero, which is no value until somebody enters it.
void TqvCustomSpinEdit::SyncEditValueFromText() {
    const bool is_entered = is_text_typed_ || is_spun_ || SpinNumberOf(spin_value_) != 0;
    const bool is_still_empty = !EditValue().HasValue() && !is_entered;
    if (is_still_empty)
        return AdoptEditValue(EditValue());
    TqvCustomMaskEdit::SyncEditValueFromText();
    spin_value_ = EditValue();
    is_text_typed_ = false;
}

// A text that is no number is no zero either: an editor without a value stays so. One with a mask has no such texts.
// And a text that stands for the number already is left to whoever is typing it: "2." becomes 2.05.
void TqvCustomSpinEdit::StoreDisplayValue(const Variant& display_value) {
    const QString typed = ComposeDisplayText();
    const std::optional<Variant> number = ActiveProperties().TextToValue(typed);
    const bool may_go_on = Focused() && is_text_typed_ && !Mode();
    if (may_go_on && number && number == ActiveProperties().TextToValue(PlainText(display_value)))
        TqvCustomMaskEdit::StoreDisplayValue(typed);
    else if (Mode() || EditValue().HasValue() || ReadEntry(ComposeDisplayText()).Value.HasValue())
        TqvCustomMaskEdit::StoreDisplayValue(display_value);
    else
        SynchronizeDisplayValue();
}

// --- a step

SpinNumber TqvCustomSpinEdit::GetSpinIncrement(TqvSpinKind kind) const {
    return RoundToValueType(ActiveProperties().ValueType(), ActiveProperties().GetIncrement(kind));
}

bool TqvCustomSpinEdit::DoSpin(TqvSpinKind kind) {
    const auto events = LockChangeEvents();
    if (!DoEditing())
        return false;
    const SpinNumber value = SpinNumberOf(GetSpinValue()), step = GetSpinIncrement(kind);
    const SpinRange range = ActiveProperties().GetSpinRange();
    const std::optional<SpinNumber> next = CalculateSpinValue(value, kind, step, range);
    if (!next)
        return false;

    const QString before = ComposeDisplayText();
    const int start = SelStart(), length = SelLength();
    ShowSpun(ConvertToValueType(range.Type, *next));
    if (ComposeDisplayText() == before)
        return false;
    is_spun_ = true;
    SetModified(true);
    if (ActiveProperties().PreservesSelectionOnSpin())
        SetSelection(start, length);
    else
        SetSelStart(int(ComposeDisplayText().size()));
    if (ActiveProperties().ImmediatePost && CanPostEditValue() && ValidateEdit()) {
        PostEditValue(Validate::No);
        SynchronizeDisplayValue();
    }
    return true;
}

void TqvCustomSpinEdit::ShowSpun(const Variant& value) {
    const InScope spinning(is_spinning_, true);
    const auto action = AsUserAction();
    spin_value_ = value;
    is_text_typed_ = false;
    SetInnerEditDisplayValue(ValueToDisplayText(value));
}

// --- in a filter

TqvFilterControlOperators TqvFilterSpinEditHelper::GetAllowedOperators(const TqvCustomEditProperties& source,
                                                                       const TqvValueType*,
                                                                       FilterOperatorSet set) const {
    return TqvFilterMaskEditHelper::GetAllowedOperators(source, nullptr, set);
}

TqvCustomEditClass TqvFilterSpinEditHelper::GetValueEditClass() const { return EditOf<TqvSpinEdit>::Create; }

void TqvFilterSpinEditHelper::PrepareEditProperties(TqvCustomEditProperties& properties,
                                                    const TqvCustomEditProperties& source,
                                                    EditButtonsUse buttons) const {
    TqvFilterMaskEditHelper::PrepareEditProperties(properties, source, buttons);
    if (auto* const spin = dynamic_cast<TqvCustomSpinEditProperties*>(&properties))
        spin->SetCanEdit(true);
}

}  // namespace kwv

#include "library/editors/description/edit_properties.h"

#include "library/editors/control/custom_edit.h"
#include "library/editors/description/edit_errors.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/view/edit_view_data.h"

namespace kwv {

const ClassInfo& TqvCustomEditProperties::Info() {
    using Own = TqvCustomEditProperties;
    static const ClassInfo info = Unpublished(
        Describe<Own>("TqvCustomEditProperties", TPersistent::Info())
            .Object("Alignment", [](Own& own) -> auto& { return own.Alignment(); })
            .Object("AssignedValues", &Own::AssignedValues)
            .Property("AutoSelect", &Own::AutoSelect, &Own::SetAutoSelect, true)
            .Field("BeepOnError", &Own::BeepOnError, false)
            .Object("Buttons", [](Own& own) -> auto& { return own.Buttons(); })
            .Field("ClearKey", &Own::ClearKey, 0)
            .Field("ClickKey", &Own::ClickKey, DefaultClickKey)
            .Field("ImmediatePost", &Own::ImmediatePost, false)
            .Property("MaxValue", &Own::MaxValue, &Own::SetMaxValue)
            .Stored(&Own::IsStored<esMaxValue>)
            .Property("MinValue", &Own::MinValue, &Own::SetMinValue)
            .Stored(&Own::IsStored<esMinValue>)
            .Property("ReadOnly", &Own::ReadOnly, &Own::SetReadOnly)
            .Stored(&Own::IsStored<esReadOnly>)
            .Property("UseLeftAlignmentOnEditing", &Own::UseLeftAlignmentOnEditing, &Own::SetUseLeftAlignmentOnEditing)
            .Stored(&Own::IsUseLeftAlignmentOnEditingStored)
            .Field("ValidateOnEnter", &Own::ValidateOnEnter, false)
            .Event("OnButtonClick", &Own::OnButtonClick)
            .Event("OnChange", &Own::OnChange)
            .Event("OnEditValueChanged", &Own::OnEditValueChanged)
            .Event("OnValidate", &Own::OnValidate));
    return info;
}

TqvCustomEditProperties::TqvCustomEditProperties(TPersistent* owner) : owner_(owner) {}
TqvCustomEditProperties::~TqvCustomEditProperties() = default;

std::unique_ptr<TqvCustomEditProperties> CreateEditProperties(const ClassInfo& properties_class, TPersistent* owner) {
    if (!properties_class.InheritsFrom(TqvCustomEditProperties::Info()) || !properties_class.Create())
        throw EqvEditError(u"%1 doesn't describe an editor"_tr.arg(properties_class.Name()));
    std::unique_ptr<TqvCustomEditProperties> properties(
        static_cast<TqvCustomEditProperties*>(properties_class.Create()(nullptr)));
    properties->owner_ = owner;
    return properties;
}

void TqvCustomEditProperties::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const TqvCustomEditProperties*>(&source);
    if (!other)
        return TPersistent::Assign(source);
    if (other == this)
        return;
    const Updating update(*this);
    AssignSettings(*other);
    Changed();
}

void TqvCustomEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    alignment_.Assign(source.alignment_);
    buttons_.Assign(source.buttons_);
    buttons_layout_ = source.buttons_layout_;
    transparent_ = source.transparent_;
    use_left_alignment_on_editing_ = source.UseLeftAlignmentOnEditing();

    auto_select_ = source.auto_select_;
    BeepOnError = source.BeepOnError;
    ClearKey = source.ClearKey;
    ClickKey = source.ClickKey;
    ImmediatePost = source.ImmediatePost;
    ValidateOnEnter = source.ValidateOnEnter;
    WheelChangesValue = source.WheelChangesValue;

    read_only_ = source.read_only_;
    max_value_ = source.max_value_;
    min_value_ = source.min_value_;
    CopyFlags(esMaxValue | esMinValue | esReadOnly, source);
    provider_ = source.provider_;

    CopyHandlers(source, *this);
}

void TqvCustomEditProperties::CopyFlags(TqvEditSetting settings, const TqvCustomEditProperties& source) {
    assigned_.SetAll((assigned_.All() & ~settings) | (source.assigned_.All() & settings));
}

// --- Settings with a fallback

bool TqvCustomEditProperties::UseLeftAlignmentOnEditing() const {
    return use_left_alignment_on_editing_.value_or(GetDefaultUseLeftAlignmentOnEditing());
}

void TqvCustomEditProperties::SetUseLeftAlignmentOnEditing(bool value) {
    if (value != UseLeftAlignmentOnEditing())
        Change(use_left_alignment_on_editing_, value);
}

bool TqvCustomEditProperties::IsUseLeftAlignmentOnEditingStored() const {
    return UseLeftAlignmentOnEditing() != GetDefaultUseLeftAlignmentOnEditing();
}

bool TqvCustomEditProperties::ReadOnly() const {
    return IsAssigned(esReadOnly) ? read_only_ : Defaults().DefaultReadOnly();
}
double TqvCustomEditProperties::MaxValue() const {
    return IsAssigned(esMaxValue) ? max_value_ : Defaults().DefaultMaxValue();
}
double TqvCustomEditProperties::MinValue() const {
    return IsAssigned(esMinValue) ? min_value_ : Defaults().DefaultMinValue();
}

bool TqvCustomEditProperties::CanModify() const {
    if (ReadOnly())
        return false;
    return IsAssigned(esReadOnly) || (Defaults().IsModifiable() && Defaults().CanStartEditing());
}

const TqvCustomEditDefaultValuesProvider& TqvCustomEditProperties::Defaults() const {
    static const TqvCustomEditDefaultValuesProvider neutral;
    return provider_ ? *provider_ : neutral;
}

// Shared properties get the provider of each user in turn. That is no change which the other users should hear of.
void TqvCustomEditProperties::SetDefaultValuesProvider(TqvCustomEditDefaultValuesProvider* provider) {
    provider_ = provider;
    if (!is_changed_locked_ && dynamic_cast<const TqvCustomEdit*>(owner_))
        Changed();
}

TqvCustomEditPropertiesValues& TqvCustomEditProperties::AssignedValues() const {
    if (!assigned_values_)
        assigned_values_ = const_cast<TqvCustomEditProperties*>(this)->CreateAssignedValues();
    return *assigned_values_;
}

std::unique_ptr<TqvCustomEditPropertiesValues> TqvCustomEditProperties::CreateAssignedValues() {
    return std::make_unique<TqvCustomEditPropertiesValues>(*this);
}

void TqvCustomEditProperties::RevertToDefaults() {
    const Updating update(*this);
    alignment_.RevertState();
    AssignedValues().RevertToDefaults();
}

// --- Changes

void TqvCustomEditProperties::EndUpdate(Report report) {
    if (report == Report::Yes)
        return changes_.EndUpdate();
    const auto silence = Silently();
    changes_.EndUpdate();
}

void TqvCustomEditProperties::ReportChange() {
    const auto* const component = dynamic_cast<const TComponent*>(owner_);
    if (!is_changed_locked_ && !(component && component->Is(ComponentState::Destroying)))
        DoChanged();
}

void TqvCustomEditProperties::DoChanged() {
    const CountInScope running(reports_running_);
    OnPropertiesChanged(*this);
}

// --- The classes that serve it

TqvCustomEditClass TqvCustomEditProperties::GetEditorClass() const { return EditOf<TqvCustomEdit>::Create; }

TqvCustomEditViewDataClass TqvCustomEditProperties::GetViewDataClass() const {
    return ViewDataOf<TqvCustomEditViewData>;
}

TqvCustomEditViewInfoClass TqvCustomEditProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvCustomEditViewInfo>;
}

std::unique_ptr<TqvCustomEditViewData> TqvCustomEditProperties::CreateViewData(TqvCustomEditStyle& style,
                                                                               EditPlacement placement,
                                                                               EditViewMode mode) {
    std::unique_ptr<TqvCustomEditViewData> view_data = GetViewDataClass()(*this, style, placement);
    view_data->PreviewMode = mode == EditViewMode::Preview;
    return view_data;
}

std::unique_ptr<TqvCustomEditViewInfo> TqvCustomEditProperties::CreateViewInfo() const { return GetViewInfoClass()(); }

std::unique_ptr<TqvCustomEditProperties> TqvCustomEditProperties::CreatePreviewProperties() const {
    return CreateEditProperties(Class());
}

TSize TqvCustomEditProperties::GetEditSize(TCanvas& canvas, TqvCustomEditStyle& style, EditPlacement placement,
                                           const Variant& edit_value, const TqvEditSizeProperties& limits) {
    return CreateViewData(style, placement)->GetEditSize(canvas, edit_value, limits);
}

TqvEditSupportedOperations TqvCustomEditProperties::GetSupportedOperations() const {
    return buttons_.Count() > 0 ? TqvEditSupportedOperation::Buttons : TqvEditSupportedOperations();
}

// --- Values

bool TqvCustomEditProperties::CompareDisplayValues(const Variant& a, const Variant& b) const {
    return ConvertEditValueToDisplayValue(a, EditFocus::Unfocused) ==
           ConvertEditValueToDisplayValue(b, EditFocus::Unfocused);
}

bool TqvCustomEditProperties::HasProviderDisplayFormat(EditFocus focus) const {
    using enum TqvEditDisplayFormatOption;
    const TqvEditDisplayFormatOptions options = GetDisplayFormatOptions();
    const DisplayFormatUse use = options & NoNumbers ? DisplayFormatUse::AsItIs : DisplayFormatUse::ForNumbers;
    return focus == EditFocus::Unfocused && options & Supported && Defaults().IsDisplayFormatDefined(use);
}

bool TqvCustomEditProperties::IsProviderDisplayFormatUsedUnfocused() const {
    return !UsesDataDisplayText(EditFocus::Focused) && UsesDataDisplayText(EditFocus::Unfocused) &&
           TqvCustomEditProperties::HasProviderDisplayFormat(EditFocus::Unfocused);
}

// A value that is refused and not corrected is read again from the editor, whose text the handler may have set.
void TqvCustomEditProperties::ValidateDisplayValue(TqvEditValidation& validation, TqvCustomEdit& edit) const {
    if (!CanValidate())
        return;
    if (validation.ErrorText.isEmpty())
        validation.ErrorText = ValidationErrorText(EditErrorKind::InvalidValue);
    if (!edit.HasHandler(&TqvCustomEditProperties::OnValidate))
        return;
    const QString before = validation.DisplayValue.ToString();
    edit.DoOnValidate(validation);
    if (validation.Error && validation.DisplayValue.ToString() == before)
        validation.DisplayValue = edit.ComposeDisplayText();
}

QString TqvCustomEditProperties::ValidationErrorText(EditErrorKind) const {
    return EditString("qvSEditValidateErrorText");
}

}  // namespace kwv

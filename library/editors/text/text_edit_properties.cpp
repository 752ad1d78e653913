// The settings of a text editor: how they are published, copied and changed.
#include "library/editors/text/text_edit_properties.h"

#include "library/data/dates/format_controller.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/text/text_view.h"
#include "platform/objects/object_text.h"

namespace kwv {

namespace {

using Own = TqvCustomTextEditProperties;
using Values = TqvTextEditPropertiesValues;

}  // namespace

// --- which settings are assigned

const ClassInfo& TqvTextEditPropertiesValues::Info() {
    static const ClassInfo info =
        Describe<Values>("TqvTextEditPropertiesValues", TqvCustomEditPropertiesValues::Info())
            .Property("DisplayFormat", &Values::DisplayFormat, &Values::SetDisplayFormat, false)
            .Stored(&Values::IsDisplayFormatStored)
            .Property("EditFormat", &Values::EditFormat, &Values::SetEditFormat, false)
            .Stored(&Values::IsEditFormatStored)
            .Property("MaxLength", &Values::MaxLength, &Values::SetMaxLength, false)
            .Stored(&Values::IsNeverStored);
    return info;
}

void TqvTextEditPropertiesValues::SetMaxLength(bool assigned) {
    if (Owner<Own>().Flags().Mark(esMaxLength, assigned))
        Owner<Own>().MaxLengthChanged();
}

std::unique_ptr<TqvCustomEditPropertiesValues> TqvCustomTextEditProperties::CreateAssignedValues() {
    return std::make_unique<TqvTextEditPropertiesValues>(*this);
}

// --- stored forms

const ClassInfo& TqvCustomTextEditProperties::Info() {
    static const ClassInfo info =
        Unpublished(Describe<Own>("TqvCustomTextEditProperties", TqvCustomEditProperties::Info())
                        .Property("CharCase", &Own::CharCase, &Own::SetCharCase, kwv::CharCase::Normal)
                        .Property("DisplayFormat", &Own::DisplayFormat, &Own::SetDisplayFormat)
                        .Stored(&Own::IsStored<esDisplayFormat>)
                        .Property("EchoMode", &Own::EchoMode, &Own::SetEchoMode, TqvEditEchoMode::Normal)
                        .Property("EditFormat", &Own::EditFormat, &Own::SetEditFormat)
                        .Stored(&Own::IsStored<esEditFormat>)
                        .Property("HideCursor", &Own::HideCursor, &Own::SetHideCursor)
                        .Stored(&Own::IsHideCursorStored)
                        .Property("HideSelection", &Own::HideSelection, &Own::SetHideSelection, true)
                        .Property("ImeMode", &Own::ImeMode, &Own::SetImeMode, kwv::ImeMode::DontCare)
                        .Property("ImeName", &Own::ImeName, &Own::SetImeName)
                        .Property("ImmediateUpdateText", &Own::ImmediateUpdateText, &Own::SetImmediateUpdateText, false)
                        .Property("IncrementalSearch", &Own::IncrementalSearch, &Own::SetIncrementalSearch, true)
                        .Object("LookupItems", &Own::LookupItems)
                        .Property("LookupItemsSorted", &Own::LookupItemsSorted, &Own::SetLookupItemsSorted, false)
                        .Property("MaxLength", &Own::MaxLength, &Own::SetMaxLength)
                        .Stored(&Own::IsStored<esMaxLength>)
                        .Property("OEMConvert", &Own::OEMConvert, &Own::SetOEMConvert, false)
                        .Property("PasswordChar", &Own::PasswordChar, &Own::SetPasswordChar, QChar())
                        .Property("UseDisplayFormatWhenEditing", &Own::UseDisplayFormatWhenEditing,
                                  &Own::SetUseDisplayFormatWhenEditing, false)
                        .Property("ViewStyle", &Own::ViewStyle, &Own::SetViewStyle, TqvTextEditViewStyle::Normal)
                        .Event("OnNewLookupDisplayText", &Own::OnNewLookupDisplayText));
    return info;
}

const ClassInfo& TqvTextEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvTextEditProperties>("TqvTextEditProperties", Own::Info(), {
        "Alignment", "AssignedValues", "AutoSelect", "BeepOnError", "CharCase", "ClearKey", "EchoMode", "HideSelection",
        "ImeMode", "ImeName", "IncrementalSearch", "LookupItems", "LookupItemsSorted", "MaxLength", "OEMConvert",
        "PasswordChar", "ReadOnly", "UseLeftAlignmentOnEditing", "ValidateOnEnter",
        "OnChange", "OnEditValueChanged", "OnNewLookupDisplayText", "OnValidate"});
    // clang-format on
    return info;
}

// Old forms have the flag of the display format under a name of its own.
void TqvCustomTextEditProperties::DefineProperties(ExtraEntries& entries) {
    TqvCustomEditProperties::DefineProperties(entries);
    const auto read = [this](const Variant& assigned) { AssignedValues().SetDisplayFormat(assigned.ToBool()); };
    entries.Value(u"IsDisplayFormatAssigned"_s, read, {}, false);
}

// --- life

TqvCustomTextEditProperties::TqvCustomTextEditProperties(TPersistent* owner) : TqvCustomEditProperties(owner) {
    lookup_items_.WhenDuplicate = Duplicates::Accept;
    lookup_items_.OnChange = [this](TPersistent&) { Changed(); };
    formats_ = GetFormatController().FormatChanged.Add([this] { FormatSettingsChanged(); });
}

void TqvCustomTextEditProperties::FormatSettingsChanged() { Changed(); }

void TqvCustomTextEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomEditProperties::AssignSettings(source);
    const auto* const text = dynamic_cast<const Own*>(&source);
    if (!text)
        return;
    SetCharCase(text->char_case_);
    SetEchoMode(text->echo_mode_);
    SetPasswordChar(text->password_char_);
    ExtraValidChars = text->ExtraValidChars;
    AssignedValues().SetMaxLength(false);
    if (text->IsAssigned(esMaxLength))
        SetMaxLength(text->MaxLength());

    SetHideCursor(text->hide_cursor_);
    SetHideSelection(text->hide_selection_);
    SetImeMode(text->ime_mode_);
    SetImeName(text->ime_name_);
    SetOEMConvert(text->oem_convert_);

    CopyFlags(esDisplayFormat | esEditFormat, source);
    display_format_ = text->display_format_;
    edit_format_ = text->edit_format_;
    SetUseDisplayFormatWhenEditing(text->use_display_format_when_editing_);

    SetLookupItemsSorted(false);  // so that they keep their order
    SetLookupItems(text->lookup_items_);
    SetLookupItemsSorted(text->LookupItemsSorted());
    SetIncrementalSearch(text->incremental_search_);
    SetFixedListTyping(text->fixed_list_typing_);
    SetImmediateUpdateText(text->immediate_update_text_);
    SetLookupWholeItems(text->lookup_whole_items_);
    Changed();
}

// --- settings

int TqvCustomTextEditProperties::MaxLength() const {
    return IsAssigned(esMaxLength) ? max_length_ : GetDefaultMaxLength();
}

void TqvCustomTextEditProperties::SetMaxLength(int value) {
    if (Flags().Assign(esMaxLength, max_length_, std::max(value, 0)))
        MaxLengthChanged();
}

TqvTextEditViewStyle TqvCustomTextEditProperties::ViewStyle() const {
    if (ButtonsLayoutKind() == TqvEditButtonsLayout::Normal)
        return hide_cursor_ ? TqvTextEditViewStyle::HideCursor : TqvTextEditViewStyle::Normal;
    return ButtonsLayoutKind() == TqvEditButtonsLayout::ButtonsOnly ? TqvTextEditViewStyle::ButtonsOnly
                                                                    : TqvTextEditViewStyle::ButtonsAutoWidth;
}

void TqvCustomTextEditProperties::SetViewStyle(TqvTextEditViewStyle value) {
    using enum TqvEditButtonsLayout;
    constexpr TqvEditButtonsLayout Layouts[] = {Normal, Normal, ButtonsOnly, AutoWidth};
    if (value == ViewStyle())
        return;
    const Updating update(*this);
    SetButtonsLayoutKind(Layouts[std::size_t(value)]);
    SetHideCursor(value != TqvTextEditViewStyle::Normal);
}

QString TqvCustomTextEditProperties::DisplayFormat() const {
    if (IsAssigned(esDisplayFormat))
        return display_format_;
    const QString of_data = Defaults().DefaultDisplayFormat();
    return of_data.isEmpty() ? GetDefaultDisplayFormat() : of_data;
}

void TqvCustomTextEditProperties::SetLookupItemsSorted(bool value) {
    if (value == LookupItemsSorted())
        return;
    const Updating update(*this);
    lookup_items_.SetSorted(value);
    Changed();
}

void TqvCustomTextEditProperties::SetFixedListTyping(bool value) {
    if (std::exchange(fixed_list_typing_, value) != value && GetEditingStyle() == TqvEditEditingStyle::FixedList)
        Changed();
}

// --- what this kind of editor is

TqvEditEditingStyle TqvCustomTextEditProperties::GetEditingStyle() const {
    return hide_cursor_ ? TqvEditEditingStyle::NoEdit : TqvEditEditingStyle::Edit;
}

bool TqvCustomTextEditProperties::UsesIncrementalLookup() const {
    const TqvEditEditingStyle style = GetEditingStyle();
    return AllowsOnlyItems(style) || (style == TqvEditEditingStyle::Edit && incremental_search_);
}

TqvEditSupportedOperations TqvCustomTextEditProperties::GetSupportedOperations() const {
    using enum TqvEditSupportedOperation;
    return TqvCustomEditProperties::GetSupportedOperations() | AutoHeight | Editing | Filtering | HorzAlignment |
           IncSearch | Sorting | EditingAutoHeight;
}

TqvCustomEditClass TqvCustomTextEditProperties::GetEditorClass() const { return EditOf<TqvTextEdit>::Create; }

TqvCustomEditViewDataClass TqvCustomTextEditProperties::GetViewDataClass() const {
    return ViewDataOf<TqvCustomTextEditViewData>;
}

TqvCustomEditViewInfoClass TqvCustomTextEditProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvCustomTextEditViewInfo>;
}

TqvTextEditLookupDataClass TqvCustomTextEditProperties::GetLookupDataClass() const {
    return LookupDataOf<TqvCustomTextEditLookupData>;
}

}  // namespace kwv

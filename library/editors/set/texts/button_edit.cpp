#include "library/editors/set/texts/button_edit.h"

#include "library/editors/description/published_settings.h"
#include "library/foundation/containers/container_published.h"

namespace kwv {

// --- the settings

const ClassInfo& TqvCustomButtonEditProperties::Info() {
    static const ClassInfo info =
        Describe<TqvCustomButtonEditProperties>("TqvCustomButtonEditProperties", TqvCustomMaskEditProperties::Info());
    return info;
}

const ClassInfo& TqvButtonEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvButtonEditProperties>(
        "TqvButtonEditProperties", TqvCustomButtonEditProperties::Info(), {
        "Alignment", "AssignedValues", "AutoSelect", "BeepOnError", "Buttons", "CaseInsensitive", "CharCase",
        "ClearKey", "ClickKey", "EchoMode", "HideCursor", "HideSelection", "IgnoreMaskBlank", "ImeMode", "ImeName",
        "IncrementalSearch", "LookupItems", "LookupItemsSorted", "MaskKind", "EditMask", "MaxLength", "OEMConvert",
        "PasswordChar", "ReadOnly", "UseLeftAlignmentOnEditing", "ValidateOnEnter", "ViewStyle",
        "OnButtonClick", "OnChange", "OnEditValueChanged", "OnNewLookupDisplayText", "OnValidate"});
    // clang-format on
    return info;
}

TqvCustomButtonEditProperties::TqvCustomButtonEditProperties(TPersistent* owner) : TqvCustomMaskEditProperties(owner) {
    const auto silence = Silently();
    TqvEditButton& button = Buttons().Add();
    button.SetKind(TqvEditButtonKind::Ellipsis);
    button.SetDefault(true);
}

TqvCustomEditClass TqvCustomButtonEditProperties::GetEditorClass() const { return EditOf<TqvButtonEdit>::Create; }

// --- the editor

const ClassInfo& TqvCustomButtonEdit::Info() {
    static const ClassInfo info("TqvCustomButtonEdit", &TqvCustomMaskEdit::Info());
    return info;
}

const ClassInfo& TqvButtonEdit::Info() {
    static const ClassInfo info = DescribeContainer<TqvButtonEdit>("TqvButtonEdit", TqvCustomButtonEdit::Info())
                                      .Field("BeepOnEnter", &TqvButtonEdit::BeepOnEnter, true)
                                      .Property("Text", &TqvButtonEdit::Text, &TqvButtonEdit::SetText)
                                      .Hide("EditValue");
    return info;
}

TqvContainerStyleValues TqvCustomButtonEdit::UnpublishedStyleValues() const {
    return TqvCustomMaskEdit::UnpublishedStyleValues() & ~EditButtonStyleValues;
}

// The stored buttons take the place of the ellipsis. An inherited form, which is read next, builds on them.
void TqvButtonEdit::ReadState(const std::function<void()>& read, TComponent* parent) {
    if (!std::exchange(was_read_, true))
        Properties().Buttons().Clear();
    TqvCustomButtonEdit::ReadState(read, parent);
}

}  // namespace kwv

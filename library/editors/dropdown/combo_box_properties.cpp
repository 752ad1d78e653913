#include "library/editors/dropdown/combo_box_properties.h"

#include "library/editors/description/published_settings.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/dropdown/combo_box_list.h"
#include "library/editors/dropdown/combo_box_view.h"

namespace kwv {

const ClassInfo& TqvCustomComboBoxProperties::Info() {
    using Own = TqvCustomComboBoxProperties;
    static const ClassInfo info =
        Unpublished(Describe<Own>("TqvCustomComboBoxProperties", TqvCustomDropDownEditProperties::Info())
                        .Property("DropDownAutoWidth", &Own::DropDownAutoWidth, &Own::SetDropDownAutoWidth, true)
                        .Property("DropDownListStyle", &Own::DropDownListStyle, &Own::SetDropDownListStyle,
                                  TqvEditDropDownListStyle::EditList)
                        .Property("DropDownRows", &Own::DropDownRows, &Own::SetDropDownRows, 8)
                        .Property("DropDownSizeable", &Own::DropDownSizeable, &Own::SetDropDownSizeable, false)
                        .Property("DropDownWidth", &Own::DropDownWidth, &Own::SetDropDownWidth, 0)
                        .Property("ItemHeight", &Own::ItemHeight, &Own::SetItemHeight, 0)
                        .Object("Items", &Own::Items)
                        .Field("Revertable", &Own::Revertable, false)
                        .Property("Sorted", &Own::Sorted, &Own::SetSorted, false)
                        .Event("OnDrawItem", &Own::OnDrawItem)
                        .Event("OnMeasureItem", &Own::OnMeasureItem));
    return info;
}

const ClassInfo& TqvComboBoxProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvComboBoxProperties>(
        "TqvComboBoxProperties", TqvCustomComboBoxProperties::Info(), {
        "Alignment", "AssignedValues", "AutoSelect", "BeepOnError", "ButtonGlyph", "CaseInsensitive", "CharCase",
        "ClearKey", "DropDownAutoWidth", "DropDownListStyle", "DropDownRows", "DropDownSizeable", "DropDownWidth",
        "HideSelection", "IgnoreMaskBlank", "ImeMode", "ImeName", "ImmediateDropDown", "ImmediatePost",
        "ImmediateUpdateText", "IncrementalSearch", "ItemHeight", "Items", "MaskKind", "EditMask", "MaxLength",
        "OEMConvert", "PopupAlignment", "PostPopupValueOnTab", "ReadOnly", "Revertable", "Sorted",
        "UseLeftAlignmentOnEditing", "ValidateOnEnter",
        "OnChange", "OnCloseUp", "OnDrawItem", "OnEditValueChanged", "OnInitPopup", "OnMeasureItem",
        "OnNewLookupDisplayText", "OnPopup", "OnValidate"});
    // clang-format on
    return info;
}

TqvCustomComboBoxProperties::TqvCustomComboBoxProperties(TPersistent* owner) : TqvCustomDropDownEditProperties(owner) {
    OnDrawItem.SetOwner(*this);
    OnMeasureItem.SetOwner(*this);
}

void TqvCustomComboBoxProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomDropDownEditProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const TqvCustomComboBoxProperties*>(&source);
    if (!other)
        return;
    SetDropDownListStyle(other->list_style_);
    SetDropDownRows(other->drop_down_rows_);
    SetItemHeight(other->item_height_);
    Revertable = other->Revertable;
}

void TqvCustomComboBoxProperties::SetDropDownRows(int value) {
    if (value > 0)
        Change(drop_down_rows_, value);
}

TqvEditEditingStyle TqvCustomComboBoxProperties::GetEditingStyle() const {
    using enum TqvEditEditingStyle;
    constexpr TqvEditEditingStyle ByListStyle[] = {EditList, Edit, FixedList};
    return ByListStyle[std::size_t(list_style_)];
}

// --- the classes that serve it

TqvCustomEditClass TqvCustomComboBoxProperties::GetEditorClass() const { return EditOf<TqvComboBox>::Create; }

TqvCustomEditViewDataClass TqvCustomComboBoxProperties::GetViewDataClass() const {
    return ViewDataOf<TqvCustomComboBoxViewData>;
}

TqvCustomEditViewInfoClass TqvCustomComboBoxProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvCustomComboBoxViewInfo>;
}

TqvTextEditLookupDataClass TqvCustomComboBoxProperties::GetLookupDataClass() const {
    return LookupDataOf<TqvComboBoxLookupData>;
}

TqvCustomEditPopupWindowClass TqvCustomComboBoxProperties::GetPopupWindowClass() const {
    return PopupWindowOf<TqvComboBoxPopupWindow>;
}

}  // namespace kwv

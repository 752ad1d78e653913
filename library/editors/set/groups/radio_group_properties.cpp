#include "library/editors/set/groups/radio_group_properties.h"

#include "library/data/values/order.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/set/groups/radio_group.h"
#include "library/editors/set/groups/radio_group_view.h"
#include "library/editors/view/edit_utilities.h"

namespace kwv {

namespace {

QString UsualDefaultCaption() { return EditString("qvSRadioGroupDefaultCaption"); }

bool StandsFor(const TqvRadioGroupItem& item, const Variant& value) {
    if (!item.Value().IsNull())
        return VariantsEquivalent(item.Value(), value);
    const bool has_text = !value.IsArray() && value.Type() != Variant::Kind::Object;
    return has_text && item.Caption() == value.ToString();
}

}  // namespace

// --- Items

const ClassInfo& TqvRadioGroupItem::Info() {
    using Own = TqvRadioGroupItem;
    static const ClassInfo info = Describe<Own>("TqvRadioGroupItem", TqvButtonGroupItem::Info())
                                      .Property("Value", &Own::Value, &Own::SetValue)
                                      .Stored(&Own::IsValueStored);
    return info;
}

void TqvRadioGroupItem::Assign(const TPersistent& source) {
    const Updating update(*Collection());
    if (const auto* const other = dynamic_cast<const TqvRadioGroupItem*>(&source))
        SetValue(other->value_);
    TqvButtonGroupItem::Assign(source);
}

void TqvRadioGroupItem::SetValue(const Variant& value) {
    if (IsVariantEqualExact(value_, value))
        return;
    value_ = value;
    Changed(false);
}

TqvRadioGroupItems::TqvRadioGroupItems(TqvCustomEditProperties& owner)
    : TqvButtonGroupItems(owner, TqvRadioGroupItem::Info(),
                          [](TCollection* items) { return std::make_unique<TqvRadioGroupItem>(items); }) {}

TqvRadioGroupItem& TqvRadioGroupItems::Add(const QString& caption, const Variant& value) {
    const Updating update(*this);
    auto& item = static_cast<TqvRadioGroupItem&>(TqvButtonGroupItems::Add(caption));
    item.SetValue(value);
    return item;
}

// --- Settings

const ClassInfo& TqvCustomRadioGroupProperties::Info() {
    using Own = TqvCustomRadioGroupProperties;
    static const ClassInfo info =
        Unpublished(Describe<Own>("TqvCustomRadioGroupProperties", TqvCustomButtonGroupProperties::Info())
                        .Property("DefaultCaption", &Own::DefaultCaption, &Own::SetDefaultCaption)
                        .Stored(&Own::IsDefaultCaptionStored)
                        .Property("DefaultValue", &Own::DefaultValue, &Own::SetDefaultValue)
                        .Stored(&Own::IsDefaultValueStored));
    return info;
}

const ClassInfo& TqvRadioGroupProperties::Info() {
    static const ClassInfo info = Publishing<TqvRadioGroupProperties>(
        "TqvRadioGroupProperties", TqvCustomRadioGroupProperties::Info(),
        {"AssignedValues", "ClearKey", "Columns", "DefaultCaption", "DefaultValue", "ImmediatePost", "Items",
         "ReadOnly", "WordWrap", "OnChange", "OnEditValueChanged"});
    return info;
}

TqvCustomRadioGroupProperties::TqvCustomRadioGroupProperties(TPersistent* owner)
    : TqvCustomButtonGroupProperties(owner), default_caption_(UsualDefaultCaption()) {}

bool TqvCustomRadioGroupProperties::IsDefaultCaptionStored() const { return default_caption_ != UsualDefaultCaption(); }

void TqvCustomRadioGroupProperties::SetDefaultValue(const Variant& value) {
    if (IsVariantEqualExact(default_value_, value))
        return;
    default_value_ = value;
    Changed();
}

void TqvCustomRadioGroupProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomButtonGroupProperties::AssignSettings(source);
    if (const auto* const other = dynamic_cast<const TqvCustomRadioGroupProperties*>(&source)) {
        default_caption_ = other->default_caption_;
        default_value_ = other->default_value_;
    }
}

// --- Values and items

int TqvCustomRadioGroupProperties::GetItemIndexOfValue(const Variant& value) const {
    for (int index = 0; index < Items().Count(); ++index)
        if (StandsFor(Items()[index], value))
            return index;
    return -1;
}

Variant TqvCustomRadioGroupProperties::ValueOfItem(int index) const {
    if (!HasItem(index))
        return default_value_;
    const TqvRadioGroupItem& item = Items()[index];
    return item.Value().IsNull() ? item.Caption() : item.Value();
}

QString TqvCustomRadioGroupProperties::CaptionOfItem(int index) const {
    return HasItem(index) ? Items()[index].Caption() : default_caption_;
}

Variant TqvCustomRadioGroupProperties::ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus) const {
    return GetItemIndexOfValue(edit_value);
}

QString TqvCustomRadioGroupProperties::ComposeDisplayText(const Variant& edit_value, TextLength, EditPlacement) const {
    return CaptionOfItem(GetItemIndexOfValue(edit_value));
}

// --- What kind of editor it is

TqvCustomEditClass TqvCustomRadioGroupProperties::GetEditorClass() const { return EditOf<TqvRadioGroup>::Create; }

TqvCustomEditViewDataClass TqvCustomRadioGroupProperties::GetViewDataClass() const {
    return ViewDataOf<TqvCustomRadioGroupViewData>;
}

TqvCustomEditViewInfoClass TqvCustomRadioGroupProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvCustomRadioGroupViewInfo>;
}

TqvEditSupportedOperations TqvCustomRadioGroupProperties::GetSupportedOperations() const {
    return TqvCustomButtonGroupProperties::GetSupportedOperations() | TqvEditSupportedOperation::HorzAlignment |
           TqvEditSupportedOperation::SortingByDisplayText;
}

}  // namespace kwv

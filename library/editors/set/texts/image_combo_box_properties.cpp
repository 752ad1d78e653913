#include "library/editors/set/texts/image_combo_box_properties.h"

#include "library/data/values/order.h"
#include "library/editors/description/published_settings.h"
#include "library/editors/set/texts/image_combo_box.h"
#include "library/editors/set/texts/image_combo_box_list.h"
#include "library/editors/set/texts/image_combo_box_view.h"
#include "library/editors/view/edit_utilities.h"
#include "platform/values/formats.h"

namespace kwv {

namespace {

using Own = TqvCustomImageComboBoxProperties;
using ComboItem = TqvImageComboBoxItem;

template <class Test>
ComboItem* FindItem(const TqvImageComboBoxItems& items, Test test) {
    for (int index = 0; index < items.Count(); ++index)
        if (test(items[index]))
            return &items[index];
    return nullptr;
}

}  // namespace

// --- an item

const ClassInfo& TqvImageComboBoxItem::Info() {
    static const ClassInfo info = Describe<ComboItem>("TqvImageComboBoxItem", TCollectionItem::Info())
                                      .Property("Description", &ComboItem::Description, &ComboItem::SetDescription)
                                      .Property("ImageIndex", &ComboItem::ImageIndex, &ComboItem::SetImageIndex, -1)
                                      .Field("Tag", &ComboItem::Tag, 0)
                                      .Property("Value", &ComboItem::Value, &ComboItem::SetValue)
                                      .Stored(&ComboItem::IsValueStored);
    return info;
}

TqvImageComboBoxItem::TqvImageComboBoxItem(TCollection* collection) : TCollectionItem(collection) {
    const TCustomImageList* const images = static_cast<const Own*>(collection->GetOwner())->Images();
    if (images && images->Count() > collection->Count())
        image_index_ = collection->Count();
}

void TqvImageComboBoxItem::Assign(const TPersistent& source) {
    const auto* const other = dynamic_cast<const ComboItem*>(&source);
    if (!other)
        return TCollectionItem::Assign(source);
    description_ = other->description_;
    image_index_ = other->image_index_;
    StoreValue(other->value_);
    Tag = other->Tag;
    Changed(false);
}

void TqvImageComboBoxItem::SetDescription(const QString& value) {
    if (std::exchange(description_, value) != value)
        Changed(false);
}

void TqvImageComboBoxItem::SetImageIndex(int value) {
    if (std::exchange(image_index_, value) != value)
        Changed(false);
}

void TqvImageComboBoxItem::SetValue(const Variant& value) {
    if (IsVariantEqualExact(value_, value))
        return;
    StoreValue(value);
    Changed(false);
}

void TqvImageComboBoxItem::StoreValue(const Variant& value) {
    value_ = value;
    static_cast<TqvImageComboBoxItems*>(Collection())->by_number_.reset();
}

TqvImageComboBoxItems::TqvImageComboBoxItems(TqvCustomImageComboBoxProperties& owner)
    : TCollection(&owner, ComboItem::Info(), [](TCollection* items) { return std::make_unique<ComboItem>(items); }) {}

void TqvImageComboBoxItems::Update(TCollectionItem*) {
    by_number_.reset();  // they may stand in another order
    static_cast<Own*>(GetOwner())->Changed();
}

ComboItem* TqvImageComboBoxItems::FindByValue(const Variant& value) const {
    if (!by_number_) {
        by_number_.emplace();
        const bool are_numbers = !FindItem(*this, [](const ComboItem& item) { return !item.Value().IsInteger(); });
        for (int index = 0; are_numbers && index < Count(); ++index)
            by_number_->try_emplace((*this)[index].Value().ToInt64(), &(*this)[index]);
    }
    if (by_number_->empty() || !value.IsInteger())
        return FindItem(*this, [&](const ComboItem& item) { return VariantsEquivalent(item.Value(), value); });
    const auto found = by_number_->find(value.ToInt64());
    return found == by_number_->end() ? nullptr : found->second;
}

// --- the settings

const ClassInfo& TqvCustomImageComboBoxProperties::Info() {
    static const ClassInfo info =
        Unpublished(Describe<Own>("TqvCustomImageComboBoxProperties", TqvCustomComboBoxProperties::Info())
                        .Property("DefaultDescription", &Own::DefaultDescription, &Own::SetDefaultDescription)
                        .Property("DefaultImageIndex", &Own::DefaultImageIndex, &Own::SetDefaultImageIndex, -1)
                        .Property("ImageAlign", &Own::ImageAlign, &Own::SetImageAlign, TqvImageAlign::Left)
                        .Reference("Images", &Own::Images, &Own::SetImages)
                        .Object("Items", &Own::Items)
                        .Reference("LargeImages", &Own::LargeImages, &Own::SetLargeImages)
                        .Property("MultiLineText", &Own::MultiLineText, &Own::SetMultiLineText, false)
                        .Property("ShowDescriptions", &Own::ShowDescriptions, &Own::SetShowDescriptions, true));
    return info;
}

const ClassInfo& TqvImageComboBoxProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvImageComboBoxProperties>("TqvImageComboBoxProperties", Own::Info(), {
        "Alignment", "AssignedValues", "ButtonGlyph", "ClearKey", "DefaultDescription", "DefaultImageIndex",
        "DropDownRows", "ImageAlign", "Images", "ImmediateDropDown", "ImmediatePost", "ImmediateUpdateText", "Items",
        "LargeImages", "MultiLineText", "PopupAlignment", "PostPopupValueOnTab", "ReadOnly", "Revertable",
        "ShowDescriptions", "ValidateOnEnter",
        "OnButtonClick", "OnChange", "OnCloseQuery", "OnCloseUp", "OnEditValueChanged", "OnInitPopup", "OnPopup",
        "OnValidate"});
    // clang-format on
    return info;
}

TqvCustomImageComboBoxProperties::TqvCustomImageComboBoxProperties(TPersistent* owner)
    : TqvCustomComboBoxProperties(owner) {
    const auto silence = Silently();
    SetDropDownListStyle(TqvEditDropDownListStyle::FixedList);
}

void TqvCustomImageComboBoxProperties::AssignSettings(const TqvCustomEditProperties& source) {
    TqvCustomComboBoxProperties::AssignSettings(source);
    const auto* const other = dynamic_cast<const Own*>(&source);
    if (!other)
        return;
    SetItems(other->items_);
    SetImages(other->Images());
    SetLargeImages(other->LargeImages());
    default_description_ = other->default_description_;
    default_image_index_ = other->default_image_index_;
    image_align_ = other->image_align_;
    multi_line_text_ = other->multi_line_text_;
    show_descriptions_ = other->show_descriptions_;
}

void TqvCustomImageComboBoxProperties::SetItems(const TqvImageComboBoxItems& value) {
    const Updating update(*this);
    items_.Assign(value);
    Changed();
}

// --- from a value to what is shown

TqvImageComboBoxItem* TqvCustomImageComboBoxProperties::FindItemByValue(const Variant& value) const {
    return items_.FindByValue(value);
}

TqvImageComboBoxItem* TqvCustomImageComboBoxProperties::FindItemByDescription(const QString& description) const {
    if (!show_descriptions_)
        return nullptr;
    return FindItem(items_, [&](const ComboItem& item) { return SameText(item.Description(), description); });
}

ImageComboDisplay TqvCustomImageComboBoxProperties::GetItemDisplayData(const TqvImageComboBoxItem* item,
                                                                       WithText text) const {
    ImageComboDisplay display{item ? item->Description() : default_description_,
                              item ? item->ImageIndex() : default_image_index_};
    if (text == WithText::IfShown && !show_descriptions_)
        display.Text.clear();
    return display;
}

Variant TqvCustomImageComboBoxProperties::ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus) const {
    return GetItemDisplayData(FindItemByValue(edit_value), WithText::Always).Text;
}

QString TqvCustomImageComboBoxProperties::ComposeDisplayText(const Variant& edit_value, TextLength,
                                                             EditPlacement) const {
    return ConvertEditValueToDisplayValue(edit_value, EditFocus::Unfocused).ToString();
}

bool TqvCustomImageComboBoxProperties::CompareDisplayValues(const Variant& a, const Variant& b) const {
    const ImageComboDisplay one = GetDisplayDataOfValue(a), other = GetDisplayDataOfValue(b);
    return one.Text == other.Text && (!Images() || one.ImageIndex == other.ImageIndex);
}

// --- what this kind of editor is

TqvEditSupportedOperations TqvCustomImageComboBoxProperties::GetSupportedOperations() const {
    using enum TqvEditSupportedOperation;
    TqvEditSupportedOperations operations = TqvCustomEditProperties::GetSupportedOperations() | Editing | Filtering |
                                            HorzAlignment | Sorting | SortingByDisplayText;
    return operations.setFlag(IncSearch, show_descriptions_);
}

TqvEditEditingStyle TqvCustomImageComboBoxProperties::GetEditingStyle() const {
    const TqvEditEditingStyle style = TqvCustomComboBoxProperties::GetEditingStyle();
    return style == TqvEditEditingStyle::Edit ? TqvEditEditingStyle::EditList : style;
}

TqvCustomEditClass TqvCustomImageComboBoxProperties::GetEditorClass() const { return EditOf<TqvImageComboBox>::Create; }
TqvCustomEditViewDataClass TqvCustomImageComboBoxProperties::GetViewDataClass() const {
    return ViewDataOf<TqvImageComboBoxViewData>;
}
TqvCustomEditViewInfoClass TqvCustomImageComboBoxProperties::GetViewInfoClass() const {
    return ViewInfoOf<TqvImageComboBoxViewInfo>;
}
TqvTextEditLookupDataClass TqvCustomImageComboBoxProperties::GetLookupDataClass() const {
    return LookupDataOf<TqvImageComboBoxLookupData>;
}

// --- in a filter

TqvCustomEditClass TqvFilterImageComboBoxHelper::GetValueEditClass() const { return EditOf<TqvImageComboBox>::Create; }

TqvFilterControlOperators TqvFilterImageComboBoxHelper::GetAllowedOperators(const TqvCustomEditProperties&,
                                                                            const TqvValueType*,
                                                                            FilterOperatorSet set) const {
    using enum TqvFilterControlOperator;
    constexpr TqvFilterControlOperators Simple{Equal, NotEqual, Blanks, NonBlanks}, Lists{InList, NotInList};
    return set == FilterOperatorSet::Extended ? Simple + Lists : Simple;
}

void TqvFilterImageComboBoxHelper::PrepareEditProperties(TqvCustomEditProperties& properties,
                                                         const TqvCustomEditProperties& source,
                                                         EditButtonsUse buttons) const {
    const Updating update(properties);
    TqvFilterComboBoxHelper::PrepareEditProperties(properties, source, buttons);
    if (auto* const combo = dynamic_cast<Own*>(&properties)) {
        combo->SetDropDownListStyle(TqvEditDropDownListStyle::FixedList);
        combo->ImmediateDropDown = true;
        combo->SetShowDescriptions(true);
    }
}

}  // namespace kwv

// The settings of an image combo box: items that give each value a description and an image.
#pragma once

#include "library/editors/dropdown/combo_box_properties.h"
#include "library/editors/dropdown/drop_down_filter_helpers.h"
#include "platform/drawing/image_list.h"

#include <optional>
#include <unordered_map>

namespace kwv {

class TqvCustomImageComboBoxProperties;

enum class TqvImageAlign : std::uint8_t { Left, Right };
template <>
struct NamesOf<TqvImageAlign> {
    static constexpr const char* Names[] = {"iaLeft", "iaRight"};
};

class TqvImageComboBoxItem : public TCollectionItem {
public:
    // A new item gets the image with its own index, if there is one.
    explicit TqvImageComboBoxItem(TCollection* collection);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    const QString& Description() const { return description_; }
    void SetDescription(const QString& value);
    int ImageIndex() const { return image_index_; }
    void SetImageIndex(int value);
    const Variant& Value() const { return value_; }
    void SetValue(const Variant& value);
    int Tag = 0;

private:
    bool IsValueStored() const { return !value_.IsNull(); }
    void StoreValue(const Variant& value);

    QString description_;
    int image_index_ = -1;
    Variant value_ = Variant::Null();
};

// Each change of an item is a change of the properties that own them.
class TqvImageComboBoxItems : public TCollection {
public:
    explicit TqvImageComboBoxItems(TqvCustomImageComboBoxProperties& owner);

    TqvImageComboBoxItem& Add() { return static_cast<TqvImageComboBoxItem&>(TCollection::Add()); }
    TqvImageComboBoxItem& operator[](int index) const { return static_cast<TqvImageComboBoxItem&>(Item(index)); }

    TqvImageComboBoxItem* FindByValue(const Variant& value) const;  // the first that fits, or null

protected:
    void Update(TCollectionItem* item) override;
    void Notify(TCollectionItem&, bool) override { by_number_.reset(); }

private:
    friend class TqvImageComboBoxItem;

    // While all values are whole numbers, as the keys of a database are. A table that is sorted by the descriptions
    // asks for each of its records. Otherwise it is empty.
    mutable std::optional<std::unordered_map<std::int64_t, TqvImageComboBoxItem*>> by_number_;
};

// What is shown for an item or a value.
struct ImageComboDisplay {
    QString Text;
    int ImageIndex = -1;
};

class TqvCustomImageComboBoxProperties : public TqvCustomComboBoxProperties {
public:
    explicit TqvCustomImageComboBoxProperties(TPersistent* owner = nullptr);
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the items
    TqvImageComboBoxItems& Items() const { return items_; }
    void SetItems(const TqvImageComboBoxItems& value);

    // These find the first that fits, or null. True fits the text "True", and case doesn't count in a description.
    TqvImageComboBoxItem* FindItemByValue(const Variant& value) const;
    TqvImageComboBoxItem* FindItemByDescription(const QString& description) const;

    // For a value that no item has.
    const QString& DefaultDescription() const { return default_description_; }
    void SetDefaultDescription(const QString& value) { Change(default_description_, value); }
    int DefaultImageIndex() const { return default_image_index_; }
    void SetDefaultImageIndex(int value) { Change(default_image_index_, value); }

    // --- the images. Null once the list is gone.
    TCustomImageList* Images() const { return images_.Get(); }
    void SetImages(TCustomImageList* value) { images_.Set(value); }
    // For the drop-down list, in place of Images.
    TCustomImageList* LargeImages() const { return large_images_.Get(); }
    void SetLargeImages(TCustomImageList* value) { large_images_.Set(value); }
    TqvImageAlign ImageAlign() const { return image_align_; }
    void SetImageAlign(TqvImageAlign value) { Change(image_align_, value); }

    // --- the descriptions
    // Whether the list is as wide as the editor and wraps them.
    bool MultiLineText() const { return multi_line_text_; }
    void SetMultiLineText(bool value) { Change(multi_line_text_, value); }
    // Whether editor and cells show them. The list always does.
    bool ShowDescriptions() const { return show_descriptions_; }
    void SetShowDescriptions(bool value) { Change(show_descriptions_, value); }

    // --- from a value to what is shown. A null item stands for the defaults.
    enum class WithText : bool { IfShown, Always };
    virtual ImageComboDisplay GetItemDisplayData(const TqvImageComboBoxItem* item, WithText text) const;
    ImageComboDisplay GetDisplayDataOfValue(const Variant& value) const {
        return GetItemDisplayData(FindItemByValue(value), WithText::IfShown);
    }
    Variant ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus focus) const override;
    QString ComposeDisplayText(const Variant& edit_value, TextLength length = TextLength::Short,
                               EditPlacement placement = EditPlacement::Inplace) const override;
    bool CompareDisplayValues(const Variant& a, const Variant& b) const override;
    bool IsLookupItem(const QString& text) const override { return FindItemByDescription(text) != nullptr; }
    bool IsEditValueValid(Variant&, EditFocus) const override { return true; }
    bool UsesDataDisplayText(EditFocus) const override { return false; }
    TqvEditDisplayFormatOptions GetDisplayFormatOptions() const override { return {}; }

    // --- what this kind of editor is
    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;
    TqvTextEditLookupDataClass GetLookupDataClass() const override;
    TqvEditSupportedOperations GetSupportedOperations() const override;
    // The value is always an item's. So where any text may be typed, only what begins a description can be.
    TqvEditEditingStyle GetEditingStyle() const override;
    bool IsChangeReportedByInnerEdit() const override { return false; }

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;

private:
    mutable TqvImageComboBoxItems items_{*this};
    ImagesInUse images_{[this] { Changed(); }}, large_images_{[this] { Changed(); }};
    QString default_description_;
    int default_image_index_ = -1;
    TqvImageAlign image_align_ = TqvImageAlign::Left;
    bool multi_line_text_ = false;
    bool show_descriptions_ = true;
};

class TqvImageComboBoxProperties : public TqvCustomImageComboBoxProperties {
public:
    using TqvCustomImageComboBoxProperties::TqvCustomImageComboBoxProperties;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

// Items have no order and their values no text, so a condition can only name some of them.
class TqvFilterImageComboBoxHelper : public TqvFilterComboBoxHelper {
public:
    TqvCustomEditClass GetValueEditClass() const override;
    TqvFilterControlOperators GetAllowedOperators(const TqvCustomEditProperties& source, const TqvValueType* value_type,
                                                  FilterOperatorSet set) const override;
    void PrepareEditProperties(TqvCustomEditProperties& properties, const TqvCustomEditProperties& source,
                               EditButtonsUse buttons) const override;
};
inline const TqvFilterImageComboBoxHelper FilterImageComboBoxHelper{};

}  // namespace kwv

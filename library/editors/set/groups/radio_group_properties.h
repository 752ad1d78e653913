// The settings of a radio group: items, each of which stands for a value.
#pragma once

#include "library/editors/set/groups/button_group_properties.h"

namespace kwv {

class TqvRadioGroupItem : public TqvButtonGroupItem {
public:
    using TqvButtonGroupItem::TqvButtonGroupItem;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
    void Assign(const TPersistent& source) override;

    // While it is Null, the item stands for its caption.
    const Variant& Value() const { return value_; }
    void SetValue(const Variant& value);

private:
    bool IsValueStored() const { return !value_.IsNull(); }

    Variant value_ = Variant::Null();
};

class TqvRadioGroupItems : public TqvButtonGroupItems {
public:
    explicit TqvRadioGroupItems(TqvCustomEditProperties& owner);

    TqvRadioGroupItem& operator[](int index) const { return static_cast<TqvRadioGroupItem&>(Item(index)); }
    TqvRadioGroupItem& Add(const QString& caption = {}, const Variant& value = Variant::Null());
};

class TqvCustomRadioGroupProperties : public TqvCustomButtonGroupProperties {
public:
    explicit TqvCustomRadioGroupProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvRadioGroupItems& Items() const {
        return static_cast<TqvRadioGroupItems&>(TqvCustomButtonGroupProperties::Items());
    }
    // The text of a value that no item has, and the value while no item is checked.
    const QString& DefaultCaption() const { return default_caption_; }
    void SetDefaultCaption(const QString& value) { Change(default_caption_, value); }
    const Variant& DefaultValue() const { return default_value_; }
    void SetDefaultValue(const Variant& value);

    // The first item that stands for the value, or −1.
    int GetItemIndexOfValue(const Variant& value) const;
    // What an item stands for and shows. An index that names none gives the defaults.
    Variant ValueOfItem(int index) const;
    QString CaptionOfItem(int index) const;

    // Columns that were asked for stay, even if they are empty.
    int GetColumnCount() const override { return std::clamp(Items().Count(), 1, Columns()); }

    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditViewDataClass GetViewDataClass() const override;
    TqvCustomEditViewInfoClass GetViewInfoClass() const override;

    TqvEditSupportedOperations GetSupportedOperations() const override;
    bool IsEditValueRestorable() const override { return true; }
    bool IsChangeReportedByInnerEdit() const override { return true; }
    bool CanCompareEditValues() const override { return true; }
    // The index of the item.
    Variant ConvertEditValueToDisplayValue(const Variant& edit_value, EditFocus) const override;
    QString ComposeDisplayText(const Variant& edit_value, TextLength = TextLength::Short,
                               EditPlacement = EditPlacement::Inplace) const override;

protected:
    std::unique_ptr<TqvButtonGroupItems> CreateItems() override { return std::make_unique<TqvRadioGroupItems>(*this); }
    void AssignSettings(const TqvCustomEditProperties& source) override;

private:
    bool HasItem(int index) const { return index >= 0 && index < Items().Count(); }
    bool IsDefaultCaptionStored() const;
    bool IsDefaultValueStored() const { return !default_value_.IsNull(); }

    QString default_caption_;
    Variant default_value_ = Variant::Null();
};

class TqvRadioGroupProperties : public TqvCustomRadioGroupProperties {
public:
    using TqvCustomRadioGroupProperties::TqvCustomRadioGroupProperties;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

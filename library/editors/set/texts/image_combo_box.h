// A combo box whose value is that of the chosen item, and which shows the item's image and description for it.
//
//     state->Properties().SetImages(lamps);
//     TqvImageComboBoxItem& item = state->Properties().Items().Add();
//     item.SetValue(1);
//     item.SetDescription(u"Running"_s);
#pragma once

#include "library/editors/dropdown/combo_box.h"
#include "library/editors/set/texts/image_combo_box_properties.h"
#include "platform/base/literals.h"

namespace kwv {

class TqvCustomImageComboBox : public EditorWith<TqvCustomComboBox, TqvCustomImageComboBoxProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Null when no item has the value.
    TqvImageComboBoxItem* ChosenItem() const { return ItemAt(ItemIndex()); }

    TPersistent* ItemObject() const override { return nullptr; }
    // The value of the chosen item, whatever the display value is.
    Variant ConvertDisplayValueToEditValue(const Variant&, EditFocus) override { return GetEditingValue(); }

protected:
    friend class TqvImageComboBoxLookupData;

    Variant LookupKeyToEditValue(const Variant& key) override { return ValueAt(LookupKeyToItemIndex(key)); }
    Variant GetEditingValue() const override { return ValueAt(ItemIndex()); }
    bool IsValidChar(QChar key) const override { return key >= u' '; }
    void SynchronizeDisplayValue() override;
    void SyncEditValueFromText() override;
    void RefreshDisplayText() override;
    void ValidateLookupText() override;
    TSize GetPopupWindowClientPreferredSize() override;

private:
    TqvImageComboBoxItem* ItemAt(int index) const;
    Variant ValueAt(int index) const { return ItemAt(index) ? ItemAt(index)->Value() : Variant::Null(); }
};

class TqvImageComboBox : public EditorWith<TqvCustomImageComboBox, TqvImageComboBoxProperties> {
public:
    using EditorWith::EditorWith;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

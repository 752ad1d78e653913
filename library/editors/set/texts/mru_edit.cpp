#include "library/editors/set/texts/mru_edit.h"

#include "library/editors/description/published_settings.h"
#include "library/editors/text/lookup_data.h"
#include "library/editors/text/text_view.h"
#include "library/foundation/containers/container_published.h"
#include "platform/drawing/bitmap.h"

namespace kwv {

namespace {

using MRUProperties = TqvCustomMRUEditProperties;

}  // namespace

// --- the settings

const ClassInfo& TqvCustomMRUEditProperties::Info() {
    static const ClassInfo info =
        Unpublished(Describe<MRUProperties>("TqvCustomMRUEditProperties", TqvCustomComboBoxProperties::Info())
                        .Property("MaxItemCount", &MRUProperties::MaxItemCount, &MRUProperties::SetMaxItemCount, 0)
                        .Property("ShowEllipsis", &MRUProperties::ShowEllipsis, &MRUProperties::SetShowEllipsis, true)
                        .Event("OnButtonClick", &MRUProperties::OnButtonClick)
                        .Event("OnDeleteLookupItem", &MRUProperties::OnDeleteLookupItem));
    return info;
}

const ClassInfo& TqvMRUEditProperties::Info() {
    // clang-format off
    static const ClassInfo info = Publishing<TqvMRUEditProperties>("TqvMRUEditProperties", MRUProperties::Info(), {
        "Alignment", "AssignedValues", "AutoSelect", "BeepOnError", "ButtonGlyph", "CaseInsensitive", "CharCase",
        "ClearKey", "ClickKey", "DropDownAutoWidth", "DropDownListStyle", "DropDownRows", "DropDownSizeable",
        "DropDownWidth", "HideSelection", "IgnoreMaskBlank", "ImeMode", "ImeName", "ImmediateDropDown", "ImmediatePost",
        "ImmediateUpdateText", "IncrementalSearch", "ItemHeight", "Items", "LookupItems", "MaskKind", "EditMask",
        "MaxItemCount", "MaxLength", "OEMConvert", "PopupAlignment", "PostPopupValueOnTab", "ReadOnly", "Revertable",
        "ShowEllipsis", "Sorted", "UseLeftAlignmentOnEditing", "ValidateOnEnter",
        "OnButtonClick", "OnChange", "OnCloseUp", "OnDeleteLookupItem", "OnDrawItem", "OnEditValueChanged",
        "OnInitPopup", "OnMeasureItem", "OnNewLookupDisplayText", "OnPopup", "OnValidate"});
    // clang-format on
    return info;
}

TqvCustomMRUEditProperties::TqvCustomMRUEditProperties(TPersistent* owner) : TqvCustomComboBoxProperties(owner) {
    const auto silence = Silently();
    TqvEditButton& ellipsis = Buttons().Add();
    ellipsis.SetKind(TqvEditButtonKind::Ellipsis);
    ellipsis.SetDefault(true);
    SetGlyphButtonIndex(EllipsisButton);
    SetLookupWholeItems(true);
}

// The glyph comes with the buttons, so its carrier has to be the right one by then.
void TqvCustomMRUEditProperties::AssignSettings(const TqvCustomEditProperties& source) {
    const auto* const other = dynamic_cast<const MRUProperties*>(&source);
    if (other)
        SetShowEllipsis(other->show_ellipsis_);
    TqvCustomComboBoxProperties::AssignSettings(source);
    if (!other)
        return;
    used_ = other->used_;
    SetMaxItemCount(other->max_item_count_);
}

TqvCustomEditClass TqvCustomMRUEditProperties::GetEditorClass() const { return EditOf<TqvMRUEdit>::Create; }

// --- the list

void TqvCustomMRUEditProperties::AddItem(const QString& text, NotifyNew notify) {
    if (text.isEmpty())
        return;
    const Updating update(*this);
    TStringList& items = LookupItems();
    if (const int index = items.IndexOf(text); index >= 0) {
        MarkAsUsed(items.Get(index));
        if (index > 0 && !Sorted())
            items.Move(index, 0);
        return;
    }
    if (notify == NotifyNew::Yes)
        NotifyNewLookupDisplayText(text);
    if (Sorted())
        items.Add(text);
    else
        items.Insert(0, text);
    MarkAsUsed(text);
    TrimItems();
}

void TqvCustomMRUEditProperties::MarkAsUsed(const QString& item) {
    used_.removeAll(item);
    used_.prepend(item);
}

// In a sorted list that is the one that was used longest ago. Those that nobody has used yet go before.
int TqvCustomMRUEditProperties::OldestItem() const {
    const TStringList& items = LookupItems();
    int oldest = items.Count() - 1;
    const auto age = [&](int index) {
        const qsizetype place = used_.indexOf(items.Get(index));
        return place < 0 ? used_.size() : place;
    };
    for (int index = oldest - 1; Sorted() && index >= 0; --index)
        if (age(index) > age(oldest))
            oldest = index;
    return oldest;
}

void TqvCustomMRUEditProperties::SetMaxItemCount(int value) {
    const Updating update(*this);
    Change(max_item_count_, std::max(value, 0));
    TrimItems();
}

// A handler may delete the item itself.
void TqvCustomMRUEditProperties::TrimItems() {
    TStringList& items = LookupItems();
    while (max_item_count_ > 0 && items.Count() > max_item_count_) {
        const int count = items.Count(), oldest = OldestItem();
        const QString text = items.Get(oldest);
        OnDeleteLookupItem(*this, oldest);
        if (items.Count() == count)
            items.Delete(oldest);
        used_.removeAll(text);
    }
}

void TqvCustomMRUEditProperties::TransferRuntimeData(TqvCustomEditProperties& target) const {
    auto* const other = dynamic_cast<MRUProperties*>(&target);
    if (!other || other == this)
        return;
    other->used_ = used_;
    other->SetLookupItems(LookupItems());
}

// --- the ellipsis

TqvEditButton* TqvCustomMRUEditProperties::Ellipsis() const {
    return Buttons().Count() > EllipsisButton ? &Buttons()[EllipsisButton] : nullptr;
}

void TqvCustomMRUEditProperties::SetShowEllipsis(bool value) {
    const Updating update(*this);
    Change(show_ellipsis_, value);
    if (Ellipsis())
        Ellipsis()->SetVisible(value);
    SetGlyphButtonIndex(value ? EllipsisButton : 0);
}

// Any other button that loses its picture becomes an arrow.
void TqvCustomMRUEditProperties::DoChanged() {
    if (TqvEditButton* const button = Ellipsis(); button && button->Glyph().IsEmpty()) {
        const auto silence = Silently();
        button->SetKind(TqvEditButtonKind::Ellipsis);
    }
    TqvCustomComboBoxProperties::DoChanged();
}

// --- the editor

const ClassInfo& TqvCustomMRUEdit::Info() {
    static const ClassInfo info("TqvCustomMRUEdit", &TqvCustomComboBox::Info());
    return info;
}

const ClassInfo& TqvMRUEdit::Info() {
    static const ClassInfo info = DescribeContainer<TqvMRUEdit>("TqvMRUEdit", TqvCustomMRUEdit::Info())
                                      .Field("BeepOnEnter", &TqvMRUEdit::BeepOnEnter, true)
                                      .Property("Text", &TqvMRUEdit::Text, &TqvMRUEdit::SetText)
                                      .Hide("EditValue");
    return info;
}

// The chosen item has another index afterwards.
void TqvCustomMRUEdit::AddItem(const QString& text) {
    if (text.isEmpty())
        return;
    if (!ActiveProperties().IsLookupItem(text))
        DoNewLookupDisplayText(text);
    ActiveProperties().AddItem(text);
    LookupData()->TextChanged();
}

void TqvCustomMRUEdit::DoButtonClick(int visible_index) {
    const TqvCustomEditViewInfo& info = ViewInfo();
    if (info.HasButton(visible_index) && info.Button(visible_index).ButtonIndex == MRUProperties::EllipsisButton)
        Fire(&MRUProperties::OnButtonClick);
}

// An item that is highlighted in the open list is about to be chosen in place of the text.
void TqvCustomMRUEdit::DoEditKeyDown(int& key, ShiftState shift) {
    const bool chooses_item = HasShownPopupWindow() && LookupData()->CurrentItemIndex() >= 0;
    if (key == VK_RETURN && !shift.testFlag(Shift::Alt) && !chooses_item)
        AddItem(Text());
    TqvCustomComboBox::DoEditKeyDown(key, shift);
}

// The list stays as it is while one steps through it.
void TqvCustomMRUEdit::LookupItemSelected() {
    TqvCustomComboBox::LookupItemSelected();
    if (!IsNavigatingLookupItems() && !IsReleased() && DoEditing())
        AddItem(Text());
}

// A combo box clicks when its index changes. Here another item may be chosen, and be the first as the last one was.
void TqvCustomMRUEdit::CloseUp(TqvEditCloseUpReason reason) {
    const int index = ItemIndex();
    const QString text = Text();
    TqvCustomComboBox::CloseUp(reason);
    if (ItemIndex() == index && Text() != text)
        Click();
}

void TqvCustomMRUEdit::StoreDisplayValue(const Variant& display_value) {
    AddItem(Text());
    TqvCustomComboBox::StoreDisplayValue(display_value);
}

}  // namespace kwv

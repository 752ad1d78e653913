#include "library/editors/set/texts/image_combo_box.h"

#include "library/editors/set/texts/image_combo_box_list.h"
#include "library/editors/text/text_view.h"
#include "library/foundation/containers/container_published.h"
#include "platform/controls/edit.h"

namespace kwv {

const ClassInfo& TqvCustomImageComboBox::Info() {
    static const ClassInfo info("TqvCustomImageComboBox", &TqvCustomComboBox::Info());
    return info;
}

const ClassInfo& TqvImageComboBox::Info() {
    static const ClassInfo info =
        DescribeContainer<TqvImageComboBox>("TqvImageComboBox", TqvCustomImageComboBox::Info());
    return info;
}

TqvImageComboBoxItem* TqvCustomImageComboBox::ItemAt(int index) const {
    const TqvImageComboBoxItems& items = ActiveProperties().Items();
    return index >= 0 && index < items.Count() ? &items[index] : nullptr;
}

// --- the item follows the value, and the text the item

void TqvCustomImageComboBox::SynchronizeDisplayValue() {
    if (!LookupData())
        return;
    const Variant before = LookupKey();
    ResetFindSelection();
    LookupData()->TextChanged();
    RefreshDisplayText();
    if (LookupKey() != before) {
        const auto modified = PushModifiedState();
        DoModifiedByUser();
    }
}

// The inner edit is hidden, but typing continues its text.
void TqvCustomImageComboBox::RefreshDisplayText() {
    TqvCustomComboBox::RefreshDisplayText();
    if (HasInnerEdit())
        InnerEdit()->SetText(ViewInfo().Text);
}

// A value that no item has isn't dropped when the settings change: its item may be yet to come.
void TqvCustomImageComboBox::ValidateLookupText() {
    if (!IsFindSelectionShown())
        SynchronizeDisplayValue();
}

// Nor is it dropped by a key that has found no item.
void TqvCustomImageComboBox::SyncEditValueFromText() {
    if (ChosenItem())
        TqvCustomComboBox::SyncEditValueFromText();
    RefreshDisplayText();
}

// --- the popup

TSize TqvCustomImageComboBox::GetPopupWindowClientPreferredSize() {
    TSize size = TqvCustomComboBox::GetPopupWindowClientPreferredSize();
    auto* const list = static_cast<TqvImageComboBoxListBox*>(LookupData()->GetListControl());
    if (!list)
        return size;
    if (ActiveProperties().MultiLineText()) {
        size.Width = 0;  // That of the editor.
        list->RecreateWindow();
    } else {
        size.Width = std::max(size.Width, list->GetPreferredWidth());
    }
    return size;
}

}  // namespace kwv

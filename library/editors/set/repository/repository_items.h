// One class of repository items for each kind of editor. They differ only in their name and in the class of the
// properties that they own.
#pragma once

#include "library/editors/description/edit_repository.h"
#include "library/editors/dropdown/combo_box_properties.h"
#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/masks/mask_edit_properties.h"
#include "library/editors/set/calculator/calc_edit.h"
#include "library/editors/set/checks/check_box_properties.h"
#include "library/editors/set/dates/date_edit_properties.h"
#include "library/editors/set/dates/time_edit_properties.h"
#include "library/editors/set/groups/radio_group_properties.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/numbers/spin_edit_properties.h"
#include "library/editors/set/pictures/blob_properties.h"
#include "library/editors/set/pictures/image_properties.h"
#include "library/editors/set/texts/button_edit.h"
#include "library/editors/set/texts/hyperlink_edit.h"
#include "library/editors/set/texts/image_combo_box_properties.h"
#include "library/editors/set/texts/memo_properties.h"
#include "library/editors/set/texts/mru_edit.h"
#include "platform/objects/class_info.h"

namespace kwv {

// A literal as an argument of a template.
template <std::size_t Size>
struct ItemClassName {
    constexpr ItemClassName(const char (&literal)[Size]) { std::copy_n(literal, Size, Text); }
    char Text[Size];
};

template <ItemClassName Name, class EditProperties>
class NamedRepositoryItem : public TqvEditRepositoryItemOf<EditProperties> {
public:
    using TqvEditRepositoryItemOf<EditProperties>::TqvEditRepositoryItemOf;

    static const ClassInfo& Info() {
        static const ClassInfo info = Describe<NamedRepositoryItem>(Name.Text, TqvEditRepositoryItem::Info());
        return info;
    }
    const ClassInfo& Class() const override { return Info(); }
};

using TqvEditRepositoryTextItem = NamedRepositoryItem<"TqvEditRepositoryTextItem", TqvTextEditProperties>;
using TqvEditRepositoryMaskItem = NamedRepositoryItem<"TqvEditRepositoryMaskItem", TqvMaskEditProperties>;
using TqvEditRepositoryComboBoxItem = NamedRepositoryItem<"TqvEditRepositoryComboBoxItem", TqvComboBoxProperties>;
using TqvEditRepositoryPopupItem = NamedRepositoryItem<"TqvEditRepositoryPopupItem", TqvPopupEditProperties>;

using TqvEditRepositoryButtonItem = NamedRepositoryItem<"TqvEditRepositoryButtonItem", TqvButtonEditProperties>;
using TqvEditRepositoryMemoItem = NamedRepositoryItem<"TqvEditRepositoryMemoItem", TqvMemoProperties>;
using TqvEditRepositoryHyperLinkItem =
    NamedRepositoryItem<"TqvEditRepositoryHyperLinkItem", TqvHyperLinkEditProperties>;
using TqvEditRepositoryMRUItem = NamedRepositoryItem<"TqvEditRepositoryMRUItem", TqvMRUEditProperties>;
using TqvEditRepositoryImageComboBoxItem =
    NamedRepositoryItem<"TqvEditRepositoryImageComboBoxItem", TqvImageComboBoxProperties>;

using TqvEditRepositoryCheckBoxItem = NamedRepositoryItem<"TqvEditRepositoryCheckBoxItem", TqvCheckBoxProperties>;
using TqvEditRepositoryRadioGroupItem = NamedRepositoryItem<"TqvEditRepositoryRadioGroupItem", TqvRadioGroupProperties>;
using TqvEditRepositoryImageItem = NamedRepositoryItem<"TqvEditRepositoryImageItem", TqvImageProperties>;
using TqvEditRepositoryBlobItem = NamedRepositoryItem<"TqvEditRepositoryBlobItem", TqvBlobEditProperties>;

using TqvEditRepositorySpinItem = NamedRepositoryItem<"TqvEditRepositorySpinItem", TqvSpinEditProperties>;
using TqvEditRepositoryCurrencyItem = NamedRepositoryItem<"TqvEditRepositoryCurrencyItem", TqvCurrencyEditProperties>;
using TqvEditRepositoryCalcItem = NamedRepositoryItem<"TqvEditRepositoryCalcItem", TqvCalcEditProperties>;
using TqvEditRepositoryTimeItem = NamedRepositoryItem<"TqvEditRepositoryTimeItem", TqvTimeEditProperties>;
using TqvEditRepositoryDateItem = NamedRepositoryItem<"TqvEditRepositoryDateItem", TqvDateEditProperties>;

// All of the above.
std::span<const ClassInfo& (*const)()> RepositoryItemClasses();

// The library's own choice of an editor for each value type: a check box, money, a date, and else text.
void CreateDefaultRepositoryItems();
void RemoveDefaultRepositoryItems();

}  // namespace kwv

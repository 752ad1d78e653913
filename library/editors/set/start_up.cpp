#include "library/editors/set/start_up.h"

#include "library/editors/description/edit_strings.h"
#include "library/editors/description/editor_registry.h"
#include "library/editors/set/calculator/calc_edit.h"
#include "library/editors/set/checks/check_box.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/editors/set/dates/analog_clock.h"
#include "library/editors/set/dates/date_edit.h"
#include "library/editors/set/dates/time_edit.h"
#include "library/editors/set/extended_strings.h"
#include "library/editors/set/groups/radio_button.h"
#include "library/editors/set/groups/radio_group.h"
#include "library/editors/set/groups/radio_group_filter_helper.h"
#include "library/editors/set/numbers/currency_edit.h"
#include "library/editors/set/pictures/blob_edit.h"
#include "library/editors/set/pictures/image_edit.h"
#include "library/editors/set/repository/repository_items.h"
#include "library/editors/set/texts/button_edit.h"
#include "library/editors/set/texts/hyperlink_edit.h"
#include "library/editors/set/texts/image_combo_box.h"
#include "library/editors/set/texts/memo.h"
#include "library/editors/set/texts/mru_edit.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

constexpr QStringView Product = u"MorvantEditorsEx Library";

void RegisterTexts() { GetResourceStringsRepository().RegisterProduct(Product.toString(), ExtendedEditStrings); }
void UnregisterTexts() { GetResourceStringsRepository().UnregisterProduct(Product.toString()); }

using Description = StringOf<EditStrings>;

// One row for each kind of editor: {TqvDial::Info, TqvDialProperties::Info, Description("…"), &DialFilterHelper}.
std::vector<EditorKind> Kinds() {
    // clang-format off
    return {
        // Checks and groups
        {TqvCheckBox::Info, TqvCheckBoxProperties::Info, Description("sqvSEditRepositoryCheckBoxItem"),
         &FilterCheckBoxHelper},
        {TqvRadioGroup::Info, TqvRadioGroupProperties::Info, Description("sqvSEditRepositoryRadioGroupItem"),
         &FilterRadioGroupHelper},

        // Texts
        {TqvButtonEdit::Info, TqvButtonEditProperties::Info, Description("sqvSEditRepositoryButtonItem")},
        {TqvMemo::Info, TqvMemoProperties::Info, Description("sqvSEditRepositoryMemoItem"), &FilterMemoHelper},
        {TqvHyperLinkEdit::Info, TqvHyperLinkEditProperties::Info, Description("sqvSEditRepositoryHyperLinkItem"),
         &FilterHyperLinkEditHelper},
        {TqvMRUEdit::Info, TqvMRUEditProperties::Info, Description("sqvSEditRepositoryMRUItem"), &FilterTextEditHelper},
        {TqvImageComboBox::Info, TqvImageComboBoxProperties::Info, Description("sqvSEditRepositoryImageComboBoxItem"),
         &FilterImageComboBoxHelper},

        // Pictures
        {TqvImage::Info, TqvImageProperties::Info, Description("sqvSEditRepositoryImageItem")},
        {TqvBlobEdit::Info, TqvBlobEditProperties::Info, Description("sqvSEditRepositoryBlobItem")},

        // Spin, time and date
        {TqvSpinEdit::Info, TqvSpinEditProperties::Info, Description("sqvSEditRepositorySpinItem"),
         &FilterSpinEditHelper},
        {TqvTimeEdit::Info, TqvTimeEditProperties::Info, Description("sqvSEditRepositoryTimeItem"),
         &FilterTimeEditHelper},
        {TqvDateEdit::Info, TqvDateEditProperties::Info, Description("sqvSEditRepositoryDateItem"),
         &FilterDateEditHelper},

        // Money and the calculator
        {TqvCurrencyEdit::Info, TqvCurrencyEditProperties::Info, Description("sqvSEditRepositoryCurrencyItem"),
         &FilterCurrencyEditHelper},
        {TqvCalcEdit::Info, TqvCalcEditProperties::Info, Description("sqvSEditRepositoryCalcItem"),
         &FilterCalcEditHelper},
    };
    // clang-format on
}

// What else a stored form may name.
std::vector<const ClassInfo& (*)()> InForms() {
    // clang-format off
    return {
        // Checks and groups
        TqvCheckListBox::Info, TqvGroupBox::Info, TqvRadioButton::Info,

        // Dates
        TqvClock::Info,
    };
    // clang-format on
}

void RegisterClasses() {
    RegisterEditorKinds(Kinds());
    for (const auto info : InForms())
        RegisterClass(info());
    for (const auto info : RepositoryItemClasses())
        RegisterClass(info());
}

void UnregisterClasses() {
    for (const auto info : RepositoryItemClasses())
        UnregisterClass(info());
    for (const auto info : InForms())
        UnregisterClass(info());
    UnregisterEditorKinds(Kinds());
}

}  // namespace

std::span<const StartStep> LibraryEditorSetStartUp() {
    static constexpr StartStep Steps[] = {
        {"texts of the editor set", RegisterTexts, UnregisterTexts},
        {"the editor set and its companions", RegisterClasses, UnregisterClasses},
        {"an editor for each value type", CreateDefaultRepositoryItems, RemoveDefaultRepositoryItems},
    };
    return Steps;
}

}  // namespace kwv

#include "library/editors/start_up.h"

#include "library/editors/control/edit_cursors.h"
#include "library/editors/description/edit_repository.h"
#include "library/editors/description/edit_strings.h"
#include "library/editors/description/editor_registry.h"
#include "library/editors/dropdown/combo_box.h"
#include "library/editors/dropdown/drop_down_filter_helpers.h"
#include "library/editors/dropdown/popup_edit.h"
#include "library/editors/list_box/styled_list_box.h"
#include "library/editors/masks/mask_edit.h"
#include "library/editors/masks/mask_filter_helper.h"
#include "library/editors/push_button/push_button.h"
#include "library/editors/text/text_edit.h"
#include "library/editors/text/text_filter_helper.h"

namespace kwv {

namespace {

constexpr QStringView Product = u"MorvantEditors Library";

void RegisterTexts() { GetResourceStringsRepository().RegisterProduct(Product.toString(), EditStrings); }
void UnregisterTexts() { GetResourceStringsRepository().UnregisterProduct(Product.toString()); }

using Description = StringOf<EditStrings>;

// One row for each kind of editor: {TqvDial::Info, TqvDialProperties::Info, Description("…"), &DialFilterHelper}.
std::vector<EditorKind> Kinds() {
    return {
        {TqvTextEdit::Info, TqvTextEditProperties::Info, Description("sqvSEditRepositoryTextItem"),
         &FilterTextEditHelper},
        {TqvMaskEdit::Info, TqvMaskEditProperties::Info, Description("sqvSEditRepositoryMaskItem"),
         &FilterMaskEditHelper},
        {TqvComboBox::Info, TqvComboBoxProperties::Info, Description("sqvSEditRepositoryComboBoxItem"),
         &FilterComboBoxHelper},
        {TqvPopupEdit::Info, TqvPopupEditProperties::Info, Description("sqvSEditRepositoryPopupItem")},
    };
}

// What else a stored form may name.
constexpr const ClassInfo& (*InForms[])() = {
    TqvEditStyleController::Info,
    TqvEditRepository::Info,
    TqvEditRepositoryItem::Info,
    TqvListBox::Info,
    TqvButton::Info,
};

void RegisterClasses() {
    RegisterEditorKinds(Kinds());
    for (const auto info : InForms)
        RegisterClass(info());
}

void UnregisterClasses() {
    for (const auto info : InForms)
        UnregisterClass(info());
    UnregisterEditorKinds(Kinds());
}

}  // namespace

std::span<const StartStep> LibraryEditorsStartUp() {
    static constexpr StartStep Steps[] = {
        {"texts of the editors", RegisterTexts, UnregisterTexts},
        {"cursors of the editors", RegisterEditCursors},
        {"the styles that all editors follow", StartDefaultEditStyleController, StopDefaultEditStyleController},
        {"editors and their companions", RegisterClasses, UnregisterClasses},
        {"the default repository", [] {}, ReleaseDefaultEditRepository},
    };
    return Steps;
}

}  // namespace kwv

// The handlers that editing calls, which may also take the editor away.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/dropdown/combo_box.h"
#include "tests/library/grid/editing/edited_grid.h"
#include "tests/library/grid/misbehaving_handlers.h"

namespace kwv {
namespace {

class EditingHandlers : public MisbehavingHandlers<EditedGrid> {
protected:
    template <class Visit>
    void ForEachEvent(Visit visit) {
#define VISIT(event) visit(#event, event)
        VISIT(view->OnEditing);
        VISIT(view->OnInitEdit);
        VISIT(view->OnInitEditValue);
        VISIT(view->OnEditChanged);
        VISIT(view->OnEditValueChanged);
        VISIT(view->OnEditKeyDown);
        VISIT(view->OnEditKeyPress);
        VISIT(view->OnEditKeyUp);
        VISIT(view->OnFocusedItemChanged);
        VISIT(view->OnFocusedRecordChanged);
        VISIT(qty->OnGetPropertiesForEdit);
        VISIT(qty->Properties()->OnChange);
        VISIT(qty->Properties()->OnValidate);
        VISIT(qty->Properties()->OnEditValueChanged);
        VISIT(Data().OnDataChanged);
        VISIT(Data().OnBeforePost);
        VISIT(Data().OnAfterPost);
        VISIT(Data().OnBeforeInsert);
        VISIT(Data().OnNewRecord);
        VISIT(Data().OnAfterCancel);
        VISIT(Data().Filter().OnChanged);
#undef VISIT
    }

    void Prepare() {
        view->FilterRow().SetVisible(true);
        view->FilterRow().SetApplyChanges(TqvGridFilterRowApplyChangesMode::Immediately);
        view->NewItemRow().SetVisible(true);
        view->OptionsView().SetShowEditButtons(TqvGridShowEditButtons::Always);
        auto& combo = qty->UseProperties<TqvComboBoxProperties>();
        combo.ImmediateDropDown = false;
        combo.Items().SetText(u"10\n20\n30"_s);
        Settle();
    }
};

TEST_P(EditingHandlers, MayDoSoInEveryEvent) {
    // A record, the new-item row, the filter row, and back.
    Steps steps{[&] { Click(257, 110); }};
    for (const char* const key : {"Down", "Return", "1", "Return", "Up", "2", "Return", "Esc", "3", "Return", "Up", "4",
                                  "Esc", "5", "Return", "Down"})
        steps.push_back([this, key] { Keys({key}); });
    TryEachEvent([&] { Prepare(); }, [&](auto visit) { ForEachEvent(visit); }, steps);
}

INSTANTIATE_TEST_SUITE_P(, EditingHandlers, AllMisdeeds(), NameOfMisdeed);
INSTANTIATE_TEST_SUITE_P(Also, EditingHandlers, ::testing::Values(Misdeed::CloseEditor), NameOfMisdeed);

}  // namespace
}  // namespace kwv

#include "library/grid/editing/table_editing_controller.h"

#include "library/editors/masks/mask_edit_properties.h"
#include "library/editors/masks/mask_mode.h"
#include "library/editors/set/checks/check_box_properties.h"
#include "library/editors/set/texts/memo_properties.h"
#include "library/editors/text/text_edit.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/filter/grid_filter_value_list.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"

namespace kwv {

TqvGridTableEditingController::TqvGridTableEditingController(TqvGridTableController& controller)
    : TqvGridEditingController(controller) {}

TqvGridTableView& TqvGridTableEditingController::GridView() const {
    return static_cast<TqvGridTableView&>(TqvGridEditingController::GridView());
}

TqvGridTableController& TqvGridTableEditingController::Controller() const { return GridView().Controller(); }

bool TqvGridTableEditingController::EditsRecord() const { return !Controller().IsFilterRowFocused(); }

// The editor of the filter row has other properties than that of a record.
bool TqvGridTableEditingController::HidesEditorOnItemChange() const {
    return TqvGridEditingController::HidesEditorOnItemChange() || GridView().ViewData().IsFilterRowVisible();
}

bool TqvGridTableEditingController::CanUpdateEditorValue() const {
    return TqvGridEditingController::CanUpdateEditorValue() && !is_filtering_while_typing_;
}

void TqvGridTableEditingController::AdaptSettings(TqvCustomEdit& edit) {
    if (Controller().IsFilterRowFocused()) {
        edit.Properties().SetReadOnly(false);
        if (auto* const check = dynamic_cast<TqvCustomCheckBoxProperties*>(&edit.Properties()))
            check->SetAllowGrayed(true);  // by which a person takes the condition back
        if (auto* const memo = dynamic_cast<TqvCustomMemoProperties*>(&edit.Properties())) {
            memo->SetWantReturns(false);  // Enter and Tab end the condition, as in the other cells
            memo->SetWantTabs(false);
        }
        if (!FiltersAtEachKey())
            OfferColumnValues(edit);
    }
    TqvGridEditingController::AdaptSettings(edit);
}

// An editor that has a list of its own keeps to that. Only texts are completed: who types 100 doesn't mean 1000.
void TqvGridTableEditingController::OfferColumnValues(TqvCustomEdit& edit) {
    auto* const properties = dynamic_cast<TqvCustomTextEditProperties*>(&edit.Properties());
    const TqvValueType* const type = EditedItem()->DataBinding().ValueTypeClass();
    const bool may_be_texts = !type || type->IsTextType() || type->ValueKind == Variant::Kind::Empty;
    if (!properties || properties->LookupItems().Count() > 0 || !may_be_texts)
        return;
    const std::unique_ptr<TqvGridFilterValueList> values = GridView().ViewData().CreateFilterValueList();
    EditedItem()->DataBinding().GetFilterValues(*values,
                                                {.ValuesOnly = true, .SortByText = false, .FilteredOnly = false});
    TStringList& items = properties->LookupItems();
    const Updating update(items);
    for (const TqvFilterValueItem& entry : values->Entries())
        if (entry.Value.IsText())
            items.Add(entry.Value.ToString());
}

TqvCustomTextEdit* TqvGridTableEditingController::EditorWithCaret() const {
    auto* const edit = dynamic_cast<TqvCustomTextEdit*>(Editor());
    return edit && HasCaret(edit->EditingStyle()) ? edit : nullptr;
}

// --- taking a condition away. The editor isn't asked: a spin editor makes 0 of an empty text, and a mask refuses it.

bool TqvGridTableEditingController::IsFilterCellEmptied() const {
    const TqvCustomTextEdit* const edit = Controller().IsFilterRowFocused() ? EditorWithCaret() : nullptr;
    if (!edit || !HasBeenChanged())
        return false;
    const auto* const mask = dynamic_cast<const TqvCustomMaskEditProperties*>(&edit->ActiveProperties());
    const auto mode = mask ? mask->Mode() : nullptr;
    const QString text = edit->ComposeDisplayText();
    return text.isEmpty() || (mode && text == mode->FormatText({}, MaskedTextKind::Value));
}

void TqvGridTableEditingController::HideEditor(TypedValue typed) {
    if (typed == TypedValue::Discard || !IsFilterCellEmptied())
        return TqvGridEditingController::HideEditor(typed);
    const WeakLink<TqvCustomGridTableItem> item = EditedItem();
    TqvGridEditingController::HideEditor(TypedValue::Discard);
    if (item && Controller().IsFilterRowFocused())
        item->SetEditValue(Variant::Null());
}

// --- filtering at each key

bool TqvGridTableEditingController::FiltersAtEachKey() const {
    return Controller().IsFilterRowFocused() &&
           GridView().FilterRow().ApplyChanges() == TqvGridFilterRowApplyChangesMode::Immediately;
}

void TqvGridTableEditingController::EditorChangedHook() {
    if (!FiltersAtEachKey() || !HasBeenChanged())
        return;
    const InScope filtering(is_filtering_while_typing_, true);
    EditedItem()->SetEditValue(IsFilterCellEmptied() ? Variant::Null() : Editor()->GetCurrentValue());
    NoteCellValue();
}

// Taking the text back is a change too, and so brings the former condition back. Where nothing can be deleted, such as
// in a fixed list, Delete empties the cell.
void TqvGridTableEditingController::HandleEditorKeyDown(int& key, ShiftState shift) {
    if (key == VK_DELETE && !shift && Controller().IsFilterRowFocused() && !EditorWithCaret()) {
        HideEditor(TypedValue::Discard);
        return Controller().KeyDown(key, shift);
    }
    if (key == VK_ESCAPE && FiltersAtEachKey())
        Editor()->RevertState();
    if (IsEditing())
        TqvGridEditingController::HandleEditorKeyDown(key, shift);
}

}  // namespace kwv

// What the controller of a table view does about editing: what it permits, and when it opens and closes the editor.
#include "library/grid/control/grid_control.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/editing/record_step.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_data.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/site.h"
#include "platform/base/scope.h"
#include "platform/windows/form_focus.h"

namespace kwv {

using Operation = TqvDataEditOperation;

TqvGridEditingController& TqvCustomGridTableController::EditingController() const {
    return *(editing_ ? editing_ : editing_ = GridView().Controller().CreateEditingController());
}

std::unique_ptr<TqvGridEditingController> TqvCustomGridTableController::CreateEditingController() {
    return std::make_unique<TqvGridEditingController>(*this);
}

TqvCustomGridTableItem* TqvCustomGridTableController::EditingItem() const { return EditingController().EditedItem(); }

void TqvCustomGridTableController::SetEditingItem(TqvCustomGridTableItem* item) {
    EditingController().SetEditedItem(item);
}

void TqvCustomGridTableController::CheckEditing() {
    TqvGridEditingController& editing = EditingController();
    if (!editing.EditCheckEnabled || !GridView().OptionsBehavior().AlwaysShowEditor() || !Control())
        return;
    if (Control()->IsChangeLocked())
        editing.PostponeEditCheck();
    else
        editing.RefreshEditor();
}

bool TqvCustomGridTableController::NewItemRowFocused() const { return DataController().IsNewItemRowEditing(); }

void TqvCustomGridTableController::SetNewItemRowFocused(bool value) { DataController().SetNewItemRowFocused(value); }

// --- permissions

bool TqvCustomGridTableController::CanAppend(AskOptions ask) const {
    return AutoAppendAllowed && DataController().GetEditOperations().testFlag(Operation::Append) &&
           (ask == AskOptions::No || GridView().OptionsData().Appending());
}

bool TqvCustomGridTableController::CanInsert(AskOptions ask) const {
    return DataController().GetEditOperations().testFlag(Operation::Insert) &&
           (ask == AskOptions::No || GridView().OptionsData().Inserting());
}

bool TqvCustomGridTableController::CanDelete(AskOptions ask) const {
    return DataController().GetEditOperations().testFlag(Operation::Delete) &&
           (ask == AskOptions::No || GridView().OptionsData().Deleting());
}

bool TqvCustomGridTableController::CanEditData() const {
    return FocusedItem() && GridView().OptionsData().Editing() &&
           DataController().GetEditOperations().testFlags(TqvDataEditOperations(Operation::Edit) |
                                                          Operation::ShowEditor);
}

// --- leaving the record in edit

bool TqvCustomGridTableController::PostFinished() {
    TqvCustomGridTableView& view = GridView();
    view.DataController().PostUnlessBlank(RecordEditing::Typing::Ends);
    return !view.IsReleased();
}

bool TqvCustomGridTableController::CancelsInsertOnExit() const {
    return GridView().OptionsData().CancelOnExit() && DataController().GetEditState() == TqvDataEditState::Inserting;
}

// An untouched new record goes when it is left, and one may be hidden by a filter now. Either gives the focus to
// another one, which may be where it was to go. While a handler is busy with the value, somebody may click on a third.
bool TqvCustomGridTableController::PrepareFocusChange(int& row, Way way, bool begins_another) {
    TqvCustomDataController& data = DataController();
    if (!data.IsEditing())
        return false;
    RecordStep step(data);
    const auto leaving = GridView().DataController().LeavingRecord();
    EditingController().PostEditValue();
    if (step.IsOvertaken())
        return true;
    const bool is_posted = !data.IsEditing();  // with its value
    if (!is_posted)
        step.Follow();
    if (data.GetEditState() == TqvDataEditState::Inserting && (way == Way::Forward) != data.IsEOF()) {
        const int left = FocusedRowIndex();
        data.Cancel();
        // A jump goes on, and so does a step back to the last record from one that a source could only append.
        const bool is_there = way == Way::Forward ? row >= 0 : FocusedRowIndex() == left - 1;
        return is_there || left < 0 || GridView().IsReleased();
    }
    if (is_posted || data.GetEditState().testFlag(TqvDataEditState::Modified)) {
        PostFinished();
        if (begins_another ? step.IsOvertaken() : step.IsDone(way))
            return true;
        if (row >= 0)
            row = GetStartOfStep(way);  // its source may have taken the record away, with the value
    }
    return GridView().IsReleased();
}

// --- what the site asks and tells

// An editor that is always shown keeps the keys through a click on another cell.
bool TqvCustomGridTableController::MayFocus() const {
    return TqvCustomGridController::MayFocus() &&
           !(GridView().OptionsBehavior().AlwaysShowEditor() && EditingController().IsEditorFocused());
}

// The navigator's buttons act on what is being typed.
bool TqvCustomGridTableController::CanFocusOnClick(TPoint at) const {
    return TqvCustomGridController::CanFocusOnClick(at) &&
           !(EditingController().IsEditorFocused() && ViewInfo().GetHitTest(at).Code == TqvGridHitCode::Navigator);
}

bool TqvCustomGridTableController::IsFocused() const {
    return TqvCustomGridController::IsFocused() || EditingController().IsEditorFocused();
}

void TqvCustomGridTableController::DoEnter() {
    TqvCustomGridController::DoEnter();
    if (MouseAim().IsComing() || !IsComingBack(Site()))
        EditingController().Interrupted().Forget();
    EditingController().PostponeEditCheck();
}

void TqvCustomGridTableController::DoExit() {
    // Without a new record another one has the focus. Its editor would take the keyboard back, and a window that is
    // being closed would stay.
    const InScope unchecked(EditingController().EditCheckEnabled, false);
    if (CancelsInsertOnExit())
        DataController().Cancel();
    else
        DataController().UpdateData();
    TqvCustomGridController::DoExit();
}

void TqvCustomGridTableController::BeginDragAndDrop() {
    EditingController().HideEditor(TypedValue::Accept);
    TqvCustomGridController::BeginDragAndDrop();
}

void TqvCustomGridTableController::EndDragAndDrop(bool accepted) {
    TqvCustomGridController::EndDragAndDrop(accepted);
    EditingController().PostponeEditCheck();
}

void TqvCustomGridTableController::BeforePaint() {
    TqvCustomGridController::BeforePaint();
    EditingController().UpdateBoundsIfPending();
}

}  // namespace kwv

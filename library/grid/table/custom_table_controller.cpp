// What the site and the grid tell the controller of a table view, and the selection.
#include "library/grid/table/custom_table_controller.h"

#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/table/pull_focusing.h"
#include "library/grid/table/record_drags.h"
#include "library/grid/table/record_selection.h"
#include "platform/windows/form_focus.h"
#include "platform/windows/post_call.h"

namespace kwv {

TqvCustomGridTableController::TqvCustomGridTableController(TqvCustomGridTableView& view)
    : TqvCustomGridController(view) {}

TqvCustomGridTableController::~TqvCustomGridTableController() = default;

TqvCustomGridTableView& TqvCustomGridTableController::GridView() const {
    return static_cast<TqvCustomGridTableView&>(TqvCustomGridController::GridView());
}

TqvCustomGridTableViewData& TqvCustomGridTableController::ViewData() const { return GridView().ViewData(); }

TqvCustomGridTableViewInfo& TqvCustomGridTableController::ViewInfo() const { return GridView().ViewInfo(); }

GridRecordSelection& TqvCustomGridTableController::Selection() {
    return *(selection_ ? selection_ : selection_ = CreateSelection());
}

GridPullFocusing& TqvCustomGridTableController::PullFocusing() {
    return *(pull_focusing_ ? pull_focusing_ : pull_focusing_ = CreatePullFocusing());
}

GridRecordDrags& TqvCustomGridTableController::RecordDrags() {
    return *(record_drags_ ? record_drags_ : record_drags_ = CreateRecordDrags());
}

std::unique_ptr<GridRecordSelection> TqvCustomGridTableController::CreateSelection() {
    return std::make_unique<GridRecordSelection>(*this);
}

std::unique_ptr<GridPullFocusing> TqvCustomGridTableController::CreatePullFocusing() {
    return std::make_unique<GridPullFocusing>(*this);
}

std::unique_ptr<GridRecordDrags> TqvCustomGridTableController::CreateRecordDrags() {
    return std::make_unique<GridRecordDrags>(*this);
}

// --- the focus of the view and of the grid

void TqvCustomGridTableController::DoFocusChanged() {
    TqvCustomGridController::DoFocusChanged();
    InvalidateFocusedRecord();
    EditingController().PostponeEditCheck();
}

void TqvCustomGridTableController::ViewLostFocus() {
    TqvCustomGridController::ViewLostFocus();
    Selection().UnselectFocusedOnExit(FocusedRecord());
    InvalidateFocusedRecord();
    if (GridView().IsDestroying())
        return;  // the records of a detail may have gone from their source
    const TqvCustomGridView* const next = Control() ? Control()->FocusedView() : nullptr;
    if (next && !next->IsDetailOf(GridView()))
        GridView().DataController().LeaveTypedRecord();
}

void TqvCustomGridTableController::ControlFocusChanged() {
    TqvCustomGridController::ControlFocusChanged();
    if (GridView().RecordHeightFollowsFocus())
        GridView().PostSizeChange();
    InvalidateSelection();
    if (Control() && !Control()->HasFocusInForm() && !IsTakenAway(*Control()))
        GridView().DataController().LeaveTyped();
    PostCall(EditingController(), &TqvGridEditingController::ResumeTyping);
}

// --- the selection

bool TqvCustomGridTableController::MultiSelect() const { return DataController().IsMultiSelect(); }

int TqvCustomGridTableController::SelectedRecordCount() const { return DataController().GetSelectedCount(); }

TqvCustomGridRecord* TqvCustomGridTableController::SelectedRecord(int index) const {
    return ViewData().RecordAt(DataController().GetSelectedRowIndex(index));
}

void TqvCustomGridTableController::ClearSelection() { Selection().ClearSelection(); }

void TqvCustomGridTableController::SelectAll() { Selection().SelectAll(); }

bool TqvCustomGridTableController::FocusRecordAndSelect(int from, Way way, Cycle cycle, DetailMove details) {
    if (!FocusNextRecord(from, way, cycle, details))
        return false;
    Selection().SelectFocusedIfMultiSelect();
    return true;
}

void TqvCustomGridTableController::InvalidateFocusedRecord() {
    if (TqvCustomGridRecord* const record = FocusedRecord())
        record->Invalidate();
}

// Only the rows in view are asked, the one that is cut off too: a million may be selected.
void TqvCustomGridTableController::InvalidateSelection() {
    const int first = top_row_, last = first + ViewInfo().VisibleRecordCount();
    for (int row = first; row <= last; ++row)
        if (TqvCustomGridRecord* const record = ViewData().GetRecordFromList(row); record && record->Selected())
            record->Invalidate();
    InvalidateFocusedRecord();
}

}  // namespace kwv

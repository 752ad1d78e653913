// How focus, accelerators and scrolling pass between a table view and its details.
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/details/master/master_row.h"
#include "library/grid/details/master/master_row_view_info.h"
#include "library/grid/layout/table_view_info.h"
#include "library/grid/rows/rows_view_info.h"
#include "library/grid/table/record_selection.h"
#include "library/grid/table/table_controller.h"
#include "library/grid/table/table_view.h"
#include "platform/base/scope.h"

namespace kwv {

namespace {

bool OfferKey(const TqvCustomGridRecord* record, QChar key) {
    return record && record->ViewInfo() && record->ViewInfo()->HandleKey(key);
}

}  // namespace

// --- focus

// The master's row follows, and leaves the keys to the detail.
void TqvCustomGridTableController::FocusedDetailChanged(TqvCustomGridView& detail) {
    const KeepLateObjects keep;
    if (TqvCustomGridRecord* const row = ViewData().RecordAt(detail.MasterRowIndex()); row && !row->IsFocused()) {
        const InScope following(FocusViewOnRecordFocus, false);
        row->SetFocused(true);
    }
    TqvCustomGridController::FocusedDetailChanged(detail);
}

TqvCustomGridRecord* TqvCustomGridTableController::FindRecordToFocus(int from, Way way, Cycle cycle,
                                                                     DetailMove details) const {
    const bool enters = details == DetailMove::Cross;
    if (const TqvCustomGridRecord* const left = enters && way == Way::Forward ? ViewData().RecordAt(from) : nullptr)
        if (TqvCustomGridRecord* const first = left->GetFirstChildToFocus())
            return first;
    TqvCustomGridRecord* const next = ViewData().RecordAt(FindNextRecord(from, way, cycle).Index);
    TqvCustomGridRecord* const last =
        next && enters && way == Way::Backward ? next->GetLastChildToFocus(Recurse::Yes) : nullptr;
    return last ? last : next;
}

// The view that loses the focus deselects its record by itself.
void TqvCustomGridTableController::MoveFocusTo(TqvCustomGridRecord& record) {
    TqvCustomGridTableView& view = record.GridView();
    const bool changes_view = !view.Focused();
    record.SetFocused(true);
    if (changes_view && view.Focused())
        view.Controller().Selection().SelectFocusedIfMultiSelect();
}

bool TqvCustomGridTableController::FocusOutOfDetail(Way way, Cycle cycle) {
    TqvCustomGridRecord* const master = GridView().MasterRecord();
    if (!master)
        return false;
    if (way == Way::Backward && master->CanFocus()) {
        MoveFocusTo(*master);
        return true;
    }
    return master->Controller().FocusNextRecord(master->Index(), way, cycle,
                                                way == Way::Forward ? DetailMove::Leave : DetailMove::Cross);
}

// --- accelerators

bool TqvCustomGridTableController::ProcessDialogChar(QChar key) {
    return OfferKey(FocusedRecord(), key) || TqvCustomGridController::ProcessDialogChar(key);
}

bool TqvCustomGridTableController::ProcessDetailDialogChar(TqvCustomGridView& detail, QChar key) {
    return OfferKey(ViewData().RecordAt(detail.MasterRowIndex()), key) ||
           TqvCustomGridController::ProcessDetailDialogChar(detail, key);
}

// --- scrolling

// The last master row of a page has a detail that shows a record, but the details in that one may have no room yet.
void TqvGridTableController::MakeRecordVisible(TqvCustomGridRecord* record) {
    const KeepLateObjects keep;
    TqvCustomGridTableController::MakeRecordVisible(record);
    const auto has_room = [&rows = ViewInfo().RecordsViewInfo()] {
        return rows.ContentBounds().Height() >= rows.DataRowHeight();
    };
    TqvCustomGridRecord* master =
        record && GridView().Focused() && !GridView().KeepsMasterInPlace && Control() && !Control()->IsChangeLocked()
            ? GridView().MasterRecord()
            : nullptr;
    for (; master && !has_room(); master = master->GridView().MasterRecord())
        master->Controller().SetTopRowIndex(master->Index());
}

bool TqvGridTableController::LastMasterRowDetailsCut(bool from_master) const {
    const TqvGridRowsViewInfo& rows = ViewInfo().RecordsViewInfo();
    const int shown = rows.VisibleCount();
    if (!GridView().IsMaster() || shown < (from_master ? 1 : 2) || shown > rows.Count() ||
        rows.FirstRow() != TopRowIndex() || TopRowIndex() + shown != ViewData().RecordCount())
        return false;
    const auto* const last = dynamic_cast<const TqvGridMasterDataRowViewInfo*>(&rows.Item(shown - 1));
    return last && last->AreDetailsCut();
}

int TqvGridTableController::GetMaxTopRowIndex() {
    return LastMasterRowDetailsCut(false) ? TopRowIndex() + 1 : TqvCustomGridTableController::GetMaxTopRowIndex();
}

int TqvGridTableController::GetScrollBarRecordCount() const {
    return TqvCustomGridTableController::GetScrollBarRecordCount() + LastMasterRowDetailsCut(false);
}

}  // namespace kwv

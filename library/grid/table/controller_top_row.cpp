// Scrolling by rows: the top row and its limits, pages, and bringing a row into view.
#include "library/data/controller/update_control_info.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/site.h"
#include "platform/base/finally.h"
#include "platform/base/scope.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

// A press in a detail ends the typing in its master. The record that this posts may go far away in the order, but the
// pressed one stays in view.
bool IsFocusOnItsWayIntoDetail(const TqvCustomGridView& master) {
    const auto* const pressed = dynamic_cast<const TqvGridSite*>(Desk::Get().Capture());
    return pressed && !pressed->GridView().Focused() && pressed->GridView().IsDetailOf(master);
}

}  // namespace

// --- the top row

int TqvCustomGridTableController::TopRowIndex() const {
    GridView().BringUpToDate();
    return top_row_;
}

void TqvCustomGridTableController::SetTopRowIndex(int row) {
    GridView().BringUpToDate();
    row = std::clamp(row, -1, std::max(ViewData().RecordCount() - 1, 0));
    const int delta = row - std::exchange(top_row_, row);
    if (delta == 0)
        return;
    TqvCustomGridTableView& view = GridView();
    const int count = ViewData().RecordCount();
    if (row >= 0) {
        const InScope unchecked(ViewInfo().ChecksCoordinates, false);
        if (view.CanScrollByRecords(delta))
            view.ScrollContent(delta, 0, 0);
        else
            view.PostScrolledLayout();
    }
    if (ViewData().RecordCount() != count && !view.IsReleased())  // by a handler of that layout
        SetTopRowIndexChecked(top_row_);
    view.FireTopRecordIndexChanged();
}

int TqvCustomGridTableController::CheckTopRowIndex(int row) {
    if (is_checking_top_row_)
        return row;
    const InScope checking(is_checking_top_row_, true);
    const int count = ViewData().RecordCount();
    row = std::min(std::max(row, 0), count - 1);
    const bool has_rows_below = row == top_row_ && ViewInfo().VisibleRecordCount() < count - row;
    return row <= 0 || has_rows_below ? row : std::min(row, GetMaxTopRowIndex());
}

void TqvCustomGridTableController::CheckCoordinates() {
    TqvCustomGridController::CheckCoordinates();
    SetTopRowIndexChecked(top_row_);
    if (GridView().IsReleased())
        return;
    const bool keeps_in_view = std::exchange(keeps_focused_row_in_view_, false);
    // Not FocusedRecord(), which may be the filter row: who types a filter there looks on at the same record.
    // A press on another one, such as on its expand button, may have posted it, and looks on at that.
    const auto* const focused = keeps_in_view ? ViewData().RecordAt(FocusedRowIndex()) : nullptr;
    if (focused && !MouseAim().IsElsewhere(*focused))
        ScrollToRecord(*focused);
    if (const int rows = ViewInfo().VisibleRecordCount(); rows != std::exchange(rows_in_view_, rows))
        left_for_row_.reset();
}

// Somebody who asked where things stand may have had the layout made already. Another one waits until it is looked at:
// with live data one would follow each record.
void TqvCustomGridTableController::FocusedRowChanged(const TqvFocusedRowChangedInfo& change) {
    const bool was_in_view = change.PreviousRow >= top_row_ && change.PreviousRow < top_row_ + rows_in_view_;
    if (was_in_view && left_for_row_ != top_row_) {
        keeps_focused_row_in_view_ = true;
        if (!change.IsAlone)
            return;  // whoever has moved the focus shows where it is
        TqvGridChange layout(TqvGridChange::Layout, &GridView());
        layout.MayWait = true;
        GridView().PostChange(std::move(layout));
    } else if (!keeps_focused_row_in_view_ && rows_in_view_ > 0) {
        left_for_row_ = top_row_;
    }
}

void TqvCustomGridTableController::AfterViewInfoCalculated() {
    Site().PostMouseMove();
    EditingController().PlaceEditor();
    EditingController().PostponeEditCheck();
    UpdateScrollBarsForced();  // also during an update of the grid, after which no layout need follow
}

bool TqvCustomGridTableController::IsAllDataVisible(bool) {
    const bool is_all_loaded = GetScrollBarOffsetBegin() + GetScrollBarOffsetEnd() == 0;
    return is_all_loaded && ViewInfo().VisibleRecordCount() == ViewData().RecordCount();
}

int TqvCustomGridTableController::LoadTopRow(int row) {
    TqvCustomDataController& data = DataController();
    if (!data.IsGridMode() || data.GetEditState().testFlag(TqvDataEditState::Inserting))
        return row;
    return row - data.ScrollGridMode(row < 0 ? row : std::max(row - GetMaxTopRowIndex(), 0));
}

// --- the scroll bar

int TqvCustomGridTableController::GetScrollBarOffsetBegin() const {
    return DataController().IsGridMode() && !DataController().IsBOF();
}

int TqvCustomGridTableController::GetScrollBarOffsetEnd() const {
    return DataController().IsGridMode() && !DataController().IsEOF();
}

int TqvCustomGridTableController::GetScrollBarRecordCount() const {
    return GetScrollBarOffsetBegin() + ViewData().RecordCount() + GetScrollBarOffsetEnd();
}

void TqvCustomGridTableController::SetScrollBarPos(int value) {
    if (DataController().IsGridMode())
        SetTopRowIndexChecked(LoadTopRow(value - GetScrollBarOffsetBegin()));
    else
        SetTopRowIndex(value);
}

// --- pages

int TqvCustomGridTableController::GetMaxTopRowIndex() {
    const TRect area = ViewInfo().GetContentBounds();
    const int count = ViewData().RecordCount();
    if (!last_page_ || last_page_->Area != area || last_page_->RowCount != count)
        last_page_ = LastPage{area, count, count - GetPageRecordCount(count - 1, Way::Backward)};
    return last_page_->TopRow;
}

int TqvCustomGridTableController::GetPageRecordCount(int row, Way way) {
    if (!ViewInfo().HasClientArea() || !ViewData().IsRowIndexInRange(row))
        return 0;
    const int fitting = GridView().HasFixedRecordHeight() ? ViewInfo().GetPageRecordCount() : -1;
    if (fitting < 0)
        return MeasurePage(row, way);
    return std::min(fitting, way == Way::Forward ? ViewData().RecordCount() - row : row + 1);
}

int TqvCustomGridTableController::MeasurePage(int row, Way way) {
    const std::unique_ptr<TqvCustomGridViewInfo> made = GridView().CreateTrialViewInfo();
    auto& trial = static_cast<TqvCustomGridTableViewInfo&>(*made);
    trial.SetFirstRecordIndex(row);
    trial.SetCalculateDown(way == Way::Forward);
    trial.Recalculate();
    return trial.VisibleRecordCount();
}

void TqvCustomGridTableController::ScrollRecords(Way way, int count) {
    constexpr int Most = std::numeric_limits<int>::max() / 2;
    const int row = LoadTopRow(TopRowIndex() + int(way) * std::min(count, Most));
    SetTopRowIndexChecked(std::clamp(row, 0, ViewData().RecordCount()));
}

void TqvCustomGridTableController::ScrollPage(Way way) {
    if (way == Way::Forward)
        ScrollPageDown();
    else
        ScrollPageUp();
}

void TqvCustomGridTableController::ScrollPageDown() { ScrollRecords(Way::Forward, ViewInfo().VisibleRecordCount()); }

void TqvCustomGridTableController::ScrollPageUp() { ScrollRecords(Way::Backward, ViewInfo().VisibleRecordCount()); }

void TqvCustomGridTableController::FocusFirstVisibleRecord() {
    MakeFocusedRecordVisible();
    if (FocusedRowIndex() == TopRowIndex())
        ScrollPage(Way::Backward);
    FocusRowIndex(TopRowIndex());
    SelectTypedText();
    ShowFocusAtOnce();
}

void TqvCustomGridTableController::FocusLastVisibleRecord() {
    MakeFocusedRecordVisible();
    if (FocusedRowIndex() == LastVisibleRowIndex())
        ScrollPage(Way::Forward);
    FocusRowIndex(LastVisibleRowIndex());
    SelectTypedText();
    ShowFocusAtOnce();
}

// With MultiSelect the selection has yet to follow the focus. The details come along: otherwise a page would be seen
// without them first, and be copied to the screen twice.
void TqvCustomGridTableController::ShowFocusAtOnce() {
    if (!MultiSelect() && !GridView().IsReleased())
        Site().UpdateWithChildren();
}

// --- bringing a row into view

int TqvCustomGridTableController::LastVisibleRowIndex() const {
    return TopRowIndex() + ViewInfo().VisibleRecordCount() - 1;
}

void TqvCustomGridTableController::MakeRecordVisible(TqvCustomGridRecord* record) {
    if (!record || record->IsDestroying() || !Control())
        return;
    const KeepLateObjects keep;
    GridView().MakeMasterRecordVisible();  // first, since that decides how much room the view has
    ScrollToRecord(*record);
}

void TqvCustomGridTableController::ScrollToRecord(const TqvCustomGridRecord& record) {
    if (record.IsDestroying() || record.IsSpecial() || !Control())
        return;
    const auto* const focused = dynamic_cast<const TqvCustomGridTableView*>(Control()->FocusedView());
    if ((focused && focused->KeepsMasterInPlace && focused->IsDetailOf(GridView())) ||
        IsFocusOnItsWayIntoDetail(GridView()))
        return;
    left_for_row_.reset();
    const int row = record.Index();
    if (row < TopRowIndex())
        SetTopRowIndex(row);
    else if (row > LastVisibleRowIndex())
        ScrollDownTo(row);
}

// It may take more than one step, since the rows that come into view may bring a scroll bar. A view without room gets
// the row on top.
void TqvCustomGridTableController::ScrollDownTo(int row) {
    const auto scroll = [&] {
        for (int before = top_row_ - 1; top_row_ > before && row > LastVisibleRowIndex();) {
            before = top_row_;
            SetTopRowIndex(row - std::max(GetPageRecordCount(row, Way::Backward), 1) + 1);
        }
    };
    Site().LockScrollBars();
    TryFinally(scroll, [this] { Site().UnlockScrollBars(); });
}

// A detail that doesn't have the focus keeps to itself: records that are added to it must not scroll its master.
void TqvCustomGridTableController::MakeFocusedRecordVisible() {
    TqvCustomGridRecord* const record = IsFocusing() ? nullptr : FocusedRecord();
    if (!record || !Control())
        return;
    const TqvCustomGridView* const focused = Control()->FocusedView();
    if (!GridView().IsDetail() || GridView().Focused() || (focused && focused->IsDetailOf(GridView())))
        MakeRecordVisible(record);
    else
        ScrollToRecord(*record);
}

}  // namespace kwv

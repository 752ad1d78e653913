// How a table view follows its data controller, and the changes that it posts for that.
#include "library/grid/columns/table_item.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/data/view_data.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/layout/custom_table_view_info.h"
#include "library/grid/layout/table_painter.h"
#include "library/grid/options/options_view.h"
#include "library/grid/rows/record_view_info.h"
#include "library/grid/rows/records_view_info.h"
#include "library/grid/styles/custom_table_view_styles.h"
#include "library/grid/table/custom_table_controller.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/view_info_cache.h"

namespace kwv {

// --- what the data controller reports

void TqvCustomGridTableView::DataChanged(const TqvUpdateControlInfo& info) {
    if (std::holds_alternative<TqvDataChangedInfo>(info))
        FollowDataChange();
    else if (std::holds_alternative<TqvLayoutChangedInfo>(info))
        FollowLayoutChange();
    else if (std::holds_alternative<TqvGroupingChangingInfo>(info))
        NotifyGroupingChanging();
    else if (const auto* const update = std::get_if<TqvUpdateRecordInfo>(&info))
        FollowRecordUpdate(update->RecordIndex);
    else if (const auto* const selection = std::get_if<TqvSelectionChangedInfo>(&info))
        FollowSelectionChange(*selection);
    else if (std::holds_alternative<TqvSearchChangedInfo>(info))
        FollowSearchChange();
    else if (const auto* const row = std::get_if<TqvFocusedRowChangedInfo>(&info))
        Controller().FocusedRowChanged(*row);
    else if (const auto* const focus = std::get_if<TqvFocusedRecordChangedInfo>(&info))
        Controller().FocusedRecordChanged(
            {focus->PreviousRow, focus->Row, focus->PreviousRecord, focus->Record, focus->NewItemRowChanged});
    if (!std::holds_alternative<TqvGroupingChangingInfo>(info))
        RefreshNavigators();
    TqvCustomGridView::DataChanged(info);
}

void TqvCustomGridTableView::FollowDataChange() {
    for (TqvCustomGridTableItem* const item : Items())
        item->DataChanged();
    FollowLayoutChange();
}

void TqvCustomGridTableView::FollowLayoutChange() {
    if (PostChange(TqvGridChange(TqvGridChange::Data, this)))
        Controller().EditingController().FollowData();
}

void TqvCustomGridTableView::FollowRecordUpdate(int record) {
    if (RecordHeightFollowsData())
        PostSizeChange();
    else if (TqvCustomGridRecord* const updated = ViewData().GetRecordByRecordIndex(record))
        updated->Invalidate();
    else
        PostLayoutChange();
}

void TqvCustomGridTableView::FollowSelectionChange(const TqvSelectionChangedInfo& info) {
    if (RecordHeightFollowsFocus())
        PostSizeChange();
    else if (info.Rows.empty())
        PostLayoutChange();
    for (const int row : info.Rows)
        InvalidateRow(row);
    FireSelectionChanged();
}

void TqvCustomGridTableView::FollowSearchChange() { Controller().InvalidateFocusedRecord(); }

void TqvCustomGridTableView::RefreshSizes() {
    {
        const Updating update(*this);
        TqvCustomGridView::RefreshSizes();
        FollowDataChange();
    }
    Controller().MakeFocusedRecordVisible();
}

// With the first level below it, and without the last, its rows are of another kind.
void TqvCustomGridTableView::DetailLevelsChanged(TqvGridLevel& level, int old_count, int new_count) {
    TqvCustomGridView::DetailLevelsChanged(level, old_count, new_count);
    if (old_count != 0 && new_count != 0)
        return;
    ViewInfo().MarkOutdated();
    ViewData().DestroyRecords();
    FollowDataChange();
}

// So they may be on another level.
void TqvCustomGridTableView::SetLevel(TqvGridLevel* level) {
    const bool was_master = IsMaster();
    TqvCustomGridView::SetLevel(level);
    if (!was_master && !IsMaster())
        return;
    ViewInfo().MarkOutdated();
    ViewData().DestroyRecords();
}

// --- carrying out changes

void TqvCustomGridTableView::ExecuteChange(const TqvGridChange& change) {
    switch (change.Kind) {
        case TqvGridChange::Data: return FollowRecordCountChange();
        case TqvGridChange::Record: return RepaintRecord(change);
        case TqvGridChange::FocusedRecord: return FollowFocusMove(change.Focus);
        case TqvGridChange::Size: Controller().ForgetMaxTopRowIndex(); [[fallthrough]];
        default: TqvCustomGridView::ExecuteChange(change);
    }
}

void TqvCustomGridTableView::FollowRecordCountChange() {
    const KeepLateObjects keep;
    ViewData().RefreshRecords();
    ViewInfo().MarkOutdated();
    Controller().ForgetMaxTopRowIndex();
    ViewInfoCache().SetCount(ViewData().RecordCount());
    PostSizeChange({.ViewOnly = IsPattern()});
    if (Control() && IsMaster() && !IsPattern())
        Control()->CheckFocusedView();  // the detail that has the focus may be closed now
    if (Control())
        Control()->SendNotifications(TqvGridNotificationKind::DataChanged);
}

void TqvCustomGridTableView::InvalidateRow(int row) {
    if (TqvCustomGridRecord* const record = ViewData().GetRecordFromList(row))
        record->Invalidate();
}

void TqvCustomGridTableView::RepaintRecord(const TqvGridChange& change) {
    const TqvCustomGridRecord* const record = ViewData().GetRecordByKind(change.RecordKind, change.RowIndex);
    TqvCustomGridRecordViewInfo* const row = record ? record->ViewInfo() : nullptr;
    TqvCustomGridTableItem* const item = change.Item.Get();
    if (!row || (item && item->VisibleIndex() < 0) || !CanPostChanges())
        return;
    if (ViewInfo().ChangeCells([&] { row->Recalculate(); }))
        PostRepaintRect(row->GetBoundsForItem(item));
}

void TqvCustomGridTableView::FollowFocusMove(const TqvGridFocusMove& move) {
    const TqvCustomGridRecord* const focused = ViewData().RecordAt(move.Row);
    const bool is_posted_by_press =
        focused && move.Record == move.PreviousRecord && Controller().MouseAim().IsElsewhere(*focused);
    if ((move.Row != move.PreviousRow && !is_posted_by_press) || move.NewItemRowChanged)
        Controller().MakeFocusedRecordVisible();
    if (RecordHeightFollowsFocus()) {
        PostSizeChange();
    } else {
        InvalidateRow(move.PreviousRow);
        InvalidateRow(move.Row);
        if (TqvCustomGridRecord* const new_item = move.NewItemRowChanged ? ViewData().NewItemRecord() : nullptr)
            new_item->Invalidate();
    }
    Controller().CheckEditing();
    if (Control())
        Control()->SendNotifications(TqvGridNotificationKind::FocusedRecordChanged);
    FireFocusedRecordChanged(move);
}

// --- the shortcuts of layout and scrolling

bool TqvCustomGridTableView::HasFixedRecordHeight() const {
    return !ViewInfo().RecordsViewInfo().GetAutoDataRecordHeight();
}

bool TqvCustomGridTableView::RecordHeightFollowsData() const {
    const TqvCustomGridRecordsViewInfo& records = ViewInfo().RecordsViewInfo();
    return records.GetAutoCellHeight() || records.GetAutoDataRecordHeight() ||
           std::ranges::any_of(Items(), [](const TqvCustomGridTableItem* item) { return bool(item->OnGetProperties); });
}

// A font of the selection may need more room, or wrap a text elsewhere.
bool TqvCustomGridTableView::RecordHeightFollowsFocus() const {
    using Parts = TqvCustomGridTableViewStyles;
    if (!Styles().UsesDefaultFont(Parts::vsSelection) || !Styles().UsesDefaultFont(Parts::vsInactive))
        return RecordHeightFollowsData();
    return OptionsView().ShowEditButtons() == TqvGridShowEditButtons::ForFocusedRecord &&
           ViewInfo().RecordsViewInfo().GetAutoDataRecordHeight();
}

// During an update the rows may be half changed, and nothing is painted.
bool TqvCustomGridTableView::CanScrollByRecords(int delta) const {
    return IsVisible() && !IsUpdateLocked() && !ViewInfo().IsCalculating() && !ViewInfo().IsOutdated() &&
           ViewInfo().CanOffsetRecords(delta);
}

// A handler may scroll in the middle of a layout, which then begins anew.
void TqvCustomGridTableView::PostScrolledLayout() {
    if (ViewInfo().IsCalculating())
        ViewInfo().MarkOutdated();
    else
        PostLayoutChange();
}

void TqvCustomGridTableView::ScrollContent(int record_delta, int dx, int dy) {
    const KeepLateObjects keep;
    if (const std::optional<TPoint> moved = ViewInfo().DoOffset(record_delta, dx, dy))
        Painter().Scroll(*moved);
    else
        Painter().Invalidate();
}

}  // namespace kwv

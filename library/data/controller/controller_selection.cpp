// The selected rows of a data controller.
#include "library/data/controller/data_controller.h"

namespace kwv {

void TqvCustomDataController::SetMultiSelect(bool value) {
    if (is_multi_select_ == value)
        return;
    const Updating update(*this);
    selection_.Clear();
    selection_.Anchor = focus_.Row;
    is_multi_select_ = value;
    is_focused_row_selected_ = true;
    SelectFocusedRowOnly();
    Change(ViewChange::Selection);
}

void TqvCustomDataController::ChangeRowSelection(int row, bool select) {
    CheckRow(row);
    if (select)
        SelectRows({row, row + 1});
    else
        selection_.Remove(row);
}

void TqvCustomDataController::SelectRows(IndexRange rows) {
    if (!is_multi_select_)
        return;
    std::vector<IndexRange> allowed;
    if (CanSelectEveryRow())
        allowed = {rows};
    else
        for (int row = rows.First; row < rows.End; ++row)
            if (selection_.Contains(row) || CanSelectRow(row))
                AppendRange(allowed, {row, row + 1});
    const Updating update(*this);
    for (const IndexRange range : allowed)
        selection_.Add(range);
}

void TqvCustomDataController::SelectAll() { SelectRows({0, RowCount()}); }

void TqvCustomDataController::SelectFocusedRowOnly() {
    const Updating update(*this);
    selection_.Clear();
    if (focus_.Row >= 0)
        ChangeRowSelection(focus_.Row, true);
}

void TqvCustomDataController::ClearSelection() {
    if (is_multi_select_)
        return selection_.Clear();
    if (std::exchange(is_focused_row_selected_, false))
        Change(ViewChange::Selection);
}

// ---- the anchor ----

void TqvCustomDataController::SetSelectionAnchor(int row) {
    CheckRow(row);
    selection_.Anchor = row;
}

void TqvCustomDataController::SelectFromAnchor(int row, bool keep_selection) {
    CheckRow(row);
    if (!IsSelectionAnchorSet())
        return;
    const Updating update(*this);
    if (!keep_selection)
        selection_.Clear();
    SelectRows({std::min(row, selection_.Anchor), std::max(row, selection_.Anchor) + 1});
}

void TqvCustomDataController::SyncSelectionWithFocus() {
    if (focus_.Row < 0)
        return ClearSelection();
    selection_.Anchor = focus_.Row;
    SelectFromAnchor(focus_.Row, false);
}

// While rows move, a mark on its group or the number of its record says where the anchor is. −1: it is no record's row.
int TqvCustomDataController::MarkAnchor() {
    if (!IsSelectionAnchorSet())
        return -1;
    const TqvRowInfo row = GetRowInfo(selection_.Anchor);
    if (row.Level == list_.Groups.Levels())
        return row.RecordIndex;
    list_.Groups[list_.Groups.GroupOfRow(selection_.Anchor)].IsAnchor = true;
    return -1;
}

// A record or group that is hidden now leaves it to the collapsed group around it, as it does with the focus.
void TqvCustomDataController::TakeAnchor(int record) {
    GroupTree& groups = list_.Groups;
    const int place = list_.PlaceOf(record);
    selection_.Anchor = place < 0 ? -1 : groups.RowOfPlace(place);
    if (place >= 0 && selection_.Anchor < 0)
        selection_.Anchor = groups[groups.GroupOfRecord(place)].Row;
    for (TqvDataGroupInfo& group : groups)
        if (std::exchange(group.IsAnchor, false) && record < 0)
            selection_.Anchor = group.Row;
}

// Once other rows are selected, groups that went with a failure come back without their selection.
void TqvCustomDataController::SelectionChanged() {
    if (!is_calculating_)
        for (TqvDataGroupInfo& group : former_groups_)
            group.IsSelected = group.IsAnchor = false;
    Change(ViewChange::Selection);
}

// ---- reading ----

int TqvCustomDataController::GetSelectedCount() const {
    return is_multi_select_ ? selection_.Count() : int(is_focused_row_selected_ && focus_.Row >= 0);
}

int TqvCustomDataController::GetSelectedRowIndex(int index) const {
    if (!is_multi_select_)
        return index == 0 && GetSelectedCount() == 1 ? focus_.Row : -1;
    CheckListIndex(index, GetSelectedCount());
    return selection_.RowAt(index);
}

bool TqvCustomDataController::FocusSelectedRow(int index) {
    const int row = GetSelectedRowIndex(index);
    return row >= 0 && ChangeFocusedRowIndex(row);
}

bool TqvCustomDataController::IsRowSelected(int row) const {
    return is_multi_select_ ? selection_.Contains(row) : is_focused_row_selected_ && row >= 0 && row == focus_.Row;
}

std::vector<IndexRange> TqvCustomDataController::SelectedRows() const {
    if (!is_multi_select_ && GetSelectedCount() == 1)
        return {{focus_.Row, focus_.Row + 1}};
    return selection_.Ranges();
}

Bits TqvCustomDataController::SelectedRecords() const {
    return list_.RecordsAt(list_.Groups.ShownIn(SelectedRows()).Places, RecordCount());
}

}  // namespace kwv

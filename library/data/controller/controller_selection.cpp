// The selected rows of a data controller.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/summaries/data_summary.h"

namespace kwv {

SelectedRow TqvCustomDataController::SelectedRowAt(int row) {
    const TqvRowInfo info = GetRowInfo(row);
    if (info.Level == list_.Groups.Levels())
        return {row, info.RecordIndex, -1};
    const int group = list_.Groups.GroupOfRow(row);
    RememberValue(group);
    return {row, -1, group};
}

// Rows that aren't shown any more aren't selected either.
void TqvCustomDataController::UpdateSelection() {
    if (selection_.Count() > 0) {
        std::vector<SelectedRow> rows;
        for (int i = 0; i < list_.Groups.Count(); ++i)
            if (std::exchange(list_.Groups[i].IsSelected, false) && list_.Groups[i].IsVisible)
                rows.push_back({list_.Groups[i].Row, -1, i});
        for (const SelectedRow& row : selection_.Rows()) {
            const int place = row.Record < 0 ? -1 : list_.PlaceOf(row.Record);
            if (const int new_row = place < 0 ? -1 : RowOfPlace(place); new_row >= 0)
                rows.push_back({new_row, row.Record, -1});
        }
        selection_.Replace(std::move(rows));
    }
    if (reported_selection_.Count == 1 && GetSelectedCount() == 1)
        reported_selection_.OnlyRow = GetSelectedRowIndex(0);
}

void TqvCustomDataController::SelectionChanged() {
    Change(summary_->CountsSelection() ? ViewChange::Selection | ViewChange::Summary : ViewChange::Selection);
}

void TqvCustomDataController::SetMultiSelect(bool value) {
    if (is_multi_select_ == value)
        return;
    const Updating update(*this);
    selection_.Clear();
    is_multi_select_ = value;
    is_focused_row_selected_ = true;
    if (value && focus_.Row >= 0)
        ChangeRowSelection(focus_.Row, true);
    SelectionChanged();
}

void TqvCustomDataController::ChangeRowSelection(int row, bool select) {
    CheckRow(row);
    if (!is_multi_select_)
        return;
    if (!select)
        selection_.Remove(row);
    else if (!selection_.Contains(row) && CanSelectRow(row))
        selection_.Add(SelectedRowAt(row));
}

void TqvCustomDataController::SelectRows(int first, int last, bool keep_selection) {
    if (!is_multi_select_)
        return;
    const Updating update(*this);
    if (!keep_selection)
        selection_.Clear();
    for (int row = first; row <= last; ++row)
        ChangeRowSelection(row, true);
}

void TqvCustomDataController::SelectAll() { SelectRows(0, RowCount() - 1, true); }

void TqvCustomDataController::ClearSelection() {
    if (is_multi_select_)
        return selection_.Clear();
    if (std::exchange(is_focused_row_selected_, false))
        SelectionChanged();
}

void TqvCustomDataController::SetSelectionAnchor(int row) {
    CheckRow(row);
    selection_.Anchor = row;
}

void TqvCustomDataController::SelectFromAnchor(int row, bool keep_selection) {
    CheckRow(row);
    if (selection_.Anchor >= 0)
        SelectRows(std::min(row, selection_.Anchor), std::max(row, selection_.Anchor), keep_selection);
}

void TqvCustomDataController::SyncSelectionWithFocus() {
    if (focus_.Row < 0)
        return ClearSelection();
    selection_.Anchor = focus_.Row;
    SelectFromAnchor(focus_.Row, false);
}

int TqvCustomDataController::GetSelectedCount() const {
    return is_multi_select_ ? selection_.Count() : int(is_focused_row_selected_ && focus_.Row >= 0);
}

int TqvCustomDataController::GetSelectedRowIndex(int index) const {
    CheckListIndex(index, GetSelectedCount());
    return is_multi_select_ ? selection_.Rows()[std::size_t(index)].Row : focus_.Row;
}

bool TqvCustomDataController::IsRowSelected(int row) const {
    return is_multi_select_ ? selection_.Contains(row) : is_focused_row_selected_ && row >= 0 && row == focus_.Row;
}

}  // namespace kwv

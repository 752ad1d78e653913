// The rows of a data controller: groups that are open or closed, and the focus.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/summaries/data_summary.h"

namespace kwv {

using Option = TqvDataControllerOption;

// ---- groups ----

Variant TqvCustomDataController::GetGroupValue(const TqvDataGroup& group) const {
    const EditedRecord& edited = editing_.Edited();
    int record = list_[group.First];
    if (record == edited.Record && edited.SavedCopy != NoRecord)
        record = edited.SavedCopy;
    const Variant value = GetSortingValue(record, *grouping_[group.Level].Field, SortPurpose::Grouping);
    return value.IsText() && options_.testFlag(Option::CaseInsensitive) ? Variant(value.ToString().toUpper()) : value;
}

// Groups are found again by their values, which have to be asked for while their records still have them.
void TqvCustomDataController::RememberValue(int group) {
    for (; group >= 0 && list_.Groups[group].Value.IsEmpty(); group = list_.Groups[group].Parent)
        list_.Groups[group].Value = GetGroupValue(list_.Groups[group]);
}

void TqvCustomDataController::SetExpanded(int group, bool expanded) {
    list_.Groups[group].IsExpanded = expanded;
    if (expanded)
        RememberValue(group);
}

void TqvCustomDataController::ChangeExpanding(int row, bool expanded, bool recursive) {
    CheckRow(row);
    GroupTree& groups = list_.Groups;
    if (groups.Levels() == 0 || options_.testFlag(Option::GroupsAlwaysExpanded))
        return;
    const int group = groups.GroupOfRow(row);
    for (int i = group; i < (recursive ? groups[group].Next : group + 1); ++i)
        SetExpanded(i, expanded);
    ExpansionChanged();
}

void TqvCustomDataController::ExpandAll(bool expanded) {
    if (list_.Groups.Levels() == 0 || options_.testFlag(Option::GroupsAlwaysExpanded))
        return;
    for (int i = 0; i < list_.Groups.Count(); ++i)
        SetExpanded(i, expanded);
    ExpansionChanged();
}

// A focused row that isn't shown any more gives the focus to the group around it.
void TqvCustomDataController::ExpansionChanged() {
    GroupTree& groups = list_.Groups;
    groups.Number(list_.Count());
    const int place = focus_.Record < 0 ? -1 : list_.PlaceOf(focus_.Record);
    if (place >= 0 && RowOfFocus(place) < 0) {
        int group = groups.GroupOfRecord(place);
        while (!groups[group].IsVisible)
            group = groups[group].Parent;
        focus_.Level = groups[group].Level;
        focus_.Record = list_[groups[group].First];
    }
    Change(ViewChange::Expansion);
}

bool TqvCustomDataController::ExpandAround(int group) {
    bool has_changed = false;
    for (; group >= 0; group = list_.Groups[group].Parent)
        if (!list_.Groups[group].IsExpanded) {
            SetExpanded(group, true);
            has_changed = true;
        }
    if (has_changed)
        list_.Groups.Number(list_.Count());
    return has_changed;
}

std::vector<int> TqvCustomDataController::RecordsOfRow(int row) const {
    const TqvRowInfo info = GetRowInfo(row);
    if (info.Level == list_.Groups.Levels())
        return {info.RecordIndex};
    const TqvDataGroup& group = list_.Groups[list_.Groups.GroupOfRow(row)];
    return {list_.Records().begin() + group.First, list_.Records().begin() + group.End};
}

bool TqvCustomDataController::RowBelongsToGroup(int row, int group_row) const {
    CheckRow(row);
    CheckRow(group_row);
    const GroupTree& groups = list_.Groups;
    return groups.Levels() > 0 && groups.IsInside(groups.GroupOfRow(row), groups.GroupOfRow(group_row));
}

// What the groups are like before they change. Those inside a collapsed one are collapsed afterwards, and without
// SaveExpanding all are.
void TqvCustomDataController::KeepGroupStates(ViewChanges changes) {
    GroupTree& groups = list_.Groups;
    for (const SelectedRow& row : selection_.Rows())
        if (row.Group >= 0)
            groups[row.Group].IsSelected = true;
    const bool changes_records = changes & (ViewChange::Records | ViewChange::ChangedRecords);
    const bool forgets_all = changes_records && !options_.testFlag(Option::SaveExpanding);
    if (changes_records || changes & ViewChange::Sorting)
        for (int i = 0; i < groups.Count(); ++i)
            if (forgets_all || !groups[i].IsVisible)
                groups[i].IsExpanded = false;
}

// ---- rows ----

TqvRowInfo TqvCustomDataController::GetRowInfo(int row) const {
    CheckRow(row);
    const GroupTree& groups = list_.Groups;
    if (groups.Levels() == 0)
        return {.Level = 0, .RecordIndex = list_[row], .ListIndex = row};
    const TqvDataGroup& group = groups[groups.GroupOfRow(row)];
    if (group.Row == row)
        return {group.Level, group.IsExpanded, list_[group.First], group.First};
    const int place = group.First + row - group.Row - 1;
    return {.Level = groups.Levels(), .RecordIndex = list_[place], .ListIndex = place};
}

int TqvCustomDataController::ItemShownIn(const TqvRowInfo& row, int item) const {
    return row.Level < list_.Groups.Levels() ? grouping_[row.Level].Field->Index() : item;
}

// The row of a record itself. −1 when its group is collapsed.
int TqvCustomDataController::RowOfPlace(int place) const {
    const GroupTree& groups = list_.Groups;
    if (groups.Levels() == 0)
        return place;
    const TqvDataGroup& group = groups[groups.GroupOfRecord(place)];
    return group.IsVisible && group.IsExpanded ? group.Row + 1 + place - group.First : -1;
}

int TqvCustomDataController::GetRowIndexByRecordIndex(int record, bool make_visible) {
    const int place = list_.PlaceOf(record);
    if (place < 0)
        return -1;
    if (make_visible && list_.Groups.Levels() > 0 && ExpandAround(list_.Groups.GroupOfRecord(place)))
        Change(ViewChange::Expansion);
    return RowOfPlace(place);
}

// ---- focus ----

bool TqvCustomDataController::ChangeFocusedRowIndex(int row) {
    const WeakLink<TqvCustomDataController> alive(*this);
    {
        const Updating update(*this);
        FocusRow(std::clamp(row, -1, RowCount() - 1));
    }
    return alive && focus_.Row == std::clamp(row, -1, RowCount() - 1);
}

bool TqvCustomDataController::ChangeFocusedRecordIndex(int record) {
    const WeakLink<TqvCustomDataController> alive(*this);
    {
        const Updating update(*this);
        if (changes_ & (ViewChange::Records | ViewChange::ChangedRecords))
            FocusRecordLater(record);  // the rows aren't up to date
        else
            FocusRow(GetRowIndexByRecordIndex(record, true));
    }
    return alive && focus_.Record == record;
}

// Posts the record in edit when another one gets the focus. Records and rows may move then, and so may the one that was
// meant.
void TqvCustomDataController::FocusRow(int row) {
    if (row == focus_.Row)
        return;
    const TqvRowInfo info = row < 0 ? TqvRowInfo{.Level = -1} : GetRowInfo(row);
    focus_after_post_ = {.Row = row, .Record = info.RecordIndex, .Level = info.Level};
    const WeakLink<TqvCustomDataController> alive(*this);
    if (IsEditing() && editing_.Edited().Record != info.RecordIndex)
        PostIfEditing();
    if (!alive)
        return;
    focus_.Row = row;
    focus_.Record = focus_after_post_.Record;
    focus_.Level = focus_after_post_.Level;
    if (row >= 0 && std::exchange(is_new_item_row_focused_, false))
        focus_.NewItemRowChanged = true;
    is_focused_row_selected_ = true;
    const bool is_summed_up = !is_multi_select_ && summary_->CountsSelection();
    Change(is_summed_up ? ViewChange::Focus | ViewChange::Summary : ViewChange::Focus);
}

// For a record that gets its row when the update ends.
void TqvCustomDataController::FocusRecordLater(int record) {
    focus_.Record = record;
    focus_.Level = grouping_.Count();
    Change(ViewChange::Focus);
}

// The group that has the focus, with its record at this place. −1: the record itself has it.
int TqvCustomDataController::GroupOfFocus(int place) const {
    const GroupTree& groups = list_.Groups;
    int group = focus_.Level >= groups.Levels() ? -1 : groups.GroupOfRecord(place);
    while (group >= 0 && groups[group].Level > std::max(focus_.Level, 0))
        group = groups[group].Parent;
    return group;
}

int TqvCustomDataController::RowOfFocus(int place) const {
    const int group = GroupOfFocus(place);
    if (group < 0)
        return RowOfPlace(place);
    return list_.Groups[group].IsVisible ? list_.Groups[group].Row : -1;
}

bool TqvCustomDataController::GoesToTop(ViewChanges changes) const {
    return changes & ViewChange::Sorting && options_.testFlag(Option::FocusTopRowAfterSorting);
}

// The focus stays with its record, or with the group that has it.
void TqvCustomDataController::UpdateFocus(ViewChanges changes) {
    const int place = focus_.Record < 0 ? -1 : list_.PlaceOf(focus_.Record);
    if (place >= 0 && RowOfFocus(place) < 0) {
        const int group = GroupOfFocus(place);
        ExpandAround(group < 0 ? list_.Groups.GroupOfRecord(place) : list_.Groups[group].Parent);
    }
    const bool was_filtered = std::exchange(checks_focus_after_filter_, false) && list_.Count() < RecordCount();
    const bool goes_to_top = GoesToTop(changes) || (was_filtered && place < 0 && !is_new_item_row_focused_);
    focus_.Row = goes_to_top ? std::min(0, RowCount() - 1) : place < 0 ? -1 : RowOfFocus(place);
    const TqvRowInfo info = focus_.Row < 0 ? TqvRowInfo{.Level = -1} : GetRowInfo(focus_.Row);
    focus_.Record = info.RecordIndex;
    focus_.Level = info.Level;

    const bool is_same = focus_.Record == reported_focus_.Record && focus_.Level == reported_focus_.Level;
    if (!is_same || (changes & ViewChange::Sorting && focus_.Row != reported_focus_.Row))
        reports_ |= Report::Focus;
    else if (!(reports_ & Report::Focus))
        reported_focus_.Row = focus_.Row;  // it has only moved with the others
}

}  // namespace kwv

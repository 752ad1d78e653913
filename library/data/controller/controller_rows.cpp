// The rows of a data controller: groups that are open or closed, and the focus.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/details/data_details.h"

namespace kwv {

using Option = TqvDataControllerOption;

// ---- groups ----

void TqvCustomDataController::ChangeExpanding(int row, bool expanded, bool recursive) {
    CheckRow(row);
    if (list_.Groups.Levels() == 0)
        return;
    const int group = list_.Groups.GroupOfRow(row), end = recursive ? list_.Groups[group].Next : group + 1;
    const bool hides_focus = !expanded && focus_.Row >= 0 && RowBelongsToGroup(focus_.Row, row);
    ExpandGroups(expanded, hides_focus, [=](int each) { return each >= group && each < end; });
}

void TqvCustomDataController::ExpandAll(bool expanded) {
    const Updating update(*this);
    if (expanded)
        pending_.Add(ViewChange::AllExpanded);
    ExpandGroups(expanded, !expanded, [](int) { return true; });
    if (expanded && record_in_focused_group_ >= 0)
        SetFocus(FocusOf(record_in_focused_group_));
}

void TqvCustomDataController::CollapseShownGroups() {
    ExpandGroups(false, true, [this](int group) { return list_.Groups[group].IsVisible; });
}

void TqvCustomDataController::ExpandGroups(bool expanded, bool hides_focus,
                                           const std::function<bool(int group)>& are_meant) {
    if (list_.Groups.Levels() + grouping_.Count() == 0 || options_.testFlag(Option::GroupsAlwaysExpanded))
        return;
    const WeakLink<TqvCustomDataController> alive(*this);
    const Updating update(*this);
    if (hides_focus)
        PrepareDetailChange();
    if (!alive)
        return;
    if (!expanded)
        pending_.Remove(ViewChange::AllExpanded);
    ChangeExpansion([&] {
        for (int group = 0; group < list_.Groups.Count(); ++group)
            if (are_meant(group))
                list_.Groups[group].IsExpanded = expanded;
    });
}

// The rows follow at once, also in an update. Those that are hidden now lose their selection, and give the focus to the
// group around them.
void TqvCustomDataController::ChangeExpansion(const std::function<void()>& change) {
    const Updating update(*this);
    GroupTree& groups = list_.Groups;
    const std::vector<IndexRange> selected = groups.MarkSelection(selection_.Ranges());
    const int anchor = MarkAnchor();
    const int place = focus_.Row < 0 ? -1 : GetRowInfo(focus_.Row).ListIndex;  // its record may have been deleted
    change();
    groups.Number(list_.Count());
    selection_.Replace(groups.TakeSelection(selected));
    TakeAnchor(anchor);
    pending_.Add(ViewChange::Expansion);

    if (place < 0)
        return;
    const int row = RowOfFocus(place);
    if (row >= 0 && reported_focus_ == focus_)  // who opens a group looks at that, and not for the focus
        reported_focus_.Row = row;
    focus_.Row = row;
    if (focus_.Row < 0)
        SetFocus(FocusAt(groups[groups.GroupOfRecord(place)].Row));
}

// A group and all around it. The rows have to be numbered afterwards.
void TqvCustomDataController::ExpandAround(int group) {
    for (; group >= 0; group = list_.Groups[group].Parent)
        list_.Groups[group].IsExpanded = true;
}

std::vector<int> TqvCustomDataController::RecordsOfRow(int row) const {
    const IndexRange places = PlacesOfRow(row);
    std::vector<int> records;
    for (int place = places.First; place < places.End; ++place)
        if (const int record = list_[place]; record >= 0)
            records.push_back(record);
    return records;
}

bool TqvCustomDataController::RowBelongsToGroup(int row, int group_row) const {
    CheckRow(row);
    CheckRow(group_row);
    const GroupTree& groups = list_.Groups;
    return groups.Levels() > 0 && groups.IsInside(groups.GroupOfRow(row), groups.GroupOfRow(group_row));
}

// ---- rows ----

TqvRowInfo TqvCustomDataController::GetRowInfo(int row) const {
    CheckRow(row);
    const GroupTree& groups = list_.Groups;
    if (groups.Levels() == 0)
        return {.Level = 0, .RecordIndex = list_[row], .ListIndex = row};
    const TqvDataGroupInfo& group = groups[groups.GroupOfRow(row)];
    if (group.Row != row) {
        const int place = group.First + row - group.Row - 1;
        return {.Level = groups.Levels(), .RecordIndex = list_[place], .ListIndex = place};
    }
    int place = group.First;
    while (list_[place] < 0 && place + 1 < group.End)  // deleted in this update
        ++place;
    return {group.Level, group.IsExpanded, list_[place], place};
}

IndexRange TqvCustomDataController::PlacesOfRow(int row) const {
    const TqvRowInfo info = GetRowInfo(row);
    if (info.Level == list_.Groups.Levels())
        return {info.ListIndex, info.ListIndex + 1};
    const TqvDataGroupInfo& group = list_.Groups[list_.Groups.GroupOfRow(row)];
    return {group.First, group.End};
}

int TqvCustomDataController::ItemShownIn(const TqvRowInfo& row, int item) const {
    const bool is_group = row.Level >= 0 && row.Level < list_.Groups.Levels() && !IsNewItemRecord(row.RecordIndex);
    const TqvCustomDataField* const field = is_group ? grouped_fields_[std::size_t(row.Level)] : nullptr;
    return field ? field->Index() : item;
}

Variant TqvCustomDataController::GetRowValue(const TqvRowInfo& row, int item) const {
    return GetValue(row.RecordIndex, ItemShownIn(row, item));
}

QString TqvCustomDataController::GetRowDisplayText(const TqvRowInfo& row, int item) const {
    return GetDisplayText(row.RecordIndex, ItemShownIn(row, item));
}

int TqvCustomDataController::GetRowIndexByRecordIndex(int record, bool make_visible) {
    const int place = list_.PlaceOf(record);
    const int row = place < 0 ? -1 : list_.Groups.RowOfPlace(place);
    if (place < 0 || row >= 0 || !make_visible)
        return row;
    const WeakLink<TqvCustomDataController> alive(*this);
    ChangeExpansion([&] { ExpandAround(list_.Groups.GroupOfRecord(place)); });
    return alive ? GetRowIndexByRecordIndex(record, false) : -1;
}

void TqvCustomDataController::ForEachRow(Rows rows, const std::function<void(int row, const TqvRowInfo&)>& visit) {
    const WeakLink<TqvCustomDataController> alive(*this);
    const Updating update(*this);
    for (const IndexRange range : rows == Rows::Selected ? SelectedRows() : std::vector<IndexRange>{{0, RowCount()}})
        for (int row = range.First; alive && row < std::min(range.End, RowCount()); ++row)
            visit(row, GetRowInfo(row));
}

// ---- focus ----

// Both post the record in edit, which may move the row that was asked for, and change the number of its record.
bool TqvCustomDataController::ChangeFocusedRowIndex(int row) {
    const WeakLink<TqvCustomDataController> alive(*this);
    const RowFocus target = FocusAt(std::clamp(row, -1, RowCount() - 1));
    const HeldRecord record(*this, target.Record);
    MoveFocus(target);
    const auto has_target = [&] { return focus_.Record == record && focus_.Level == target.Level; };
    return alive && (focus_.Row == target.Row || (record >= 0 && has_target()));
}

bool TqvCustomDataController::ChangeFocusedRecordIndex(int record) {
    const WeakLink<TqvCustomDataController> alive(*this);
    const HeldRecord target(*this, record);
    if (MayFocus(record)) {
        const Updating update(*this);
        const bool gets_row_later = pending_.MayMoveRecords() && target >= 0 && target < RecordCount();
        MoveFocus(gets_row_later ? FocusOf(target) : FocusAt(GetRowIndexByRecordIndex(target, true)));
    }
    return alive && focus_.Record == (record < 0 ? -1 : int(target));
}

TqvCustomDataController::RowFocus TqvCustomDataController::FocusAt(int row) const {
    if (row < 0)
        return {};
    const TqvRowInfo info = GetRowInfo(row);
    return {.Row = row, .Record = info.RecordIndex, .Level = info.Level};
}

// The record's own row, which it may get only when the update ends.
TqvCustomDataController::RowFocus TqvCustomDataController::FocusOf(int record) const {
    const int place = list_.PlaceOf(record);
    return {.Row = place < 0 ? -1 : list_.Groups.RowOfPlace(place),
            .Record = record,
            .Level = std::max(grouping_.Count(), list_.Groups.Levels())};
}

bool TqvCustomDataController::MayFocus(int record) const {
    if (record >= 0 && !CanFocusRecord(record))
        return false;
    return !IsEditing() || editing_.IsInserting() || editing_.Edited().Record == record || CanChangeFocusWhileEditing();
}

// Posts the record in edit when another one gets the focus. Records and rows may move then, and so may the one that was
// meant. The row of a group, which goes by its first record, takes no value that was typed into that.
void TqvCustomDataController::MoveFocus(const RowFocus& target) {
    if (target.Row == focus_.Row && target.Record == focus_.Record) {
        record_in_focused_group_ = -1;  // somebody has chosen the group itself
        return;
    }
    if (!MayFocus(target.Record))
        return;
    const WeakLink<TqvCustomDataController> alive(*this);
    const HeldRecord record(*this, target.Record);
    const bool was_editing = IsEditing();
    const auto edits_another = [&] { return alive && IsEditing() && editing_.Edited().Record != record; };
    if (edits_another() || (IsEditing() && target.Level != focus_.Level))
        UpdateData();  // before the update, as in a post
    if (!alive)
        return;
    const Updating update(*this);
    details_->PrepareDetailControllers();
    if (edits_another())
        PostIfEditing();
    if (alive)
        SetFocus({.Row = target.Row, .Record = std::max(int(record), -1), .Level = target.Level});
    if (alive && was_editing && target.Row >= 0)
        Change(ViewChange::FocusIfHidden);  // the post may have moved the row that was meant, or hidden it
    if (edits_another())  // a handler of the post has begun anew, which now means the record that was reached
        PostIfEditing();
}

// Asks and posts nothing.
void TqvCustomDataController::SetFocus(const RowFocus& target) {
    const bool leaves_new_item_row = target.Record >= 0 && std::exchange(is_new_item_row_focused_, false);
    if (target.Row >= 0 || focus_.Row >= 0)
        lost_focus_row_ = target.Row < 0 ? focus_.Row : -1;
    focus_ = {target.Row, target.Record, target.Level, focus_.NewItemRowChanged || leaves_new_item_row};
    record_in_focused_group_ = -1;
    if (editing_.TypedInto().Record != target.Record)
        editing_.SetTypedInto({});
    const bool was_selected = std::exchange(is_focused_row_selected_, true);
    Change(was_selected ? ViewChange::Focus : ViewChange::Focus | ViewChange::Selection);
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
        return list_.Groups.RowOfPlace(place);
    return list_.Groups[group].IsVisible ? list_.Groups[group].Row : -1;
}

// The focus stays with its record, or with the group that has it. When there are no groups any more, or all are open,
// it is back at the record from which it had come to the group.
void TqvCustomDataController::UpdateFocus(const ViewPlan& plan) {
    const bool is_grouped = list_.Groups.Levels() > 0;
    if (!is_grouped && list_.PlaceOf(record_in_focused_group_) >= 0)
        focus_.Record = record_in_focused_group_;
    const int place = list_.PlaceOf(focus_.Record);
    if (place >= 0 && RowOfFocus(place) < 0) {
        const int group = GroupOfFocus(place);
        ExpandAround(group < 0 ? list_.Groups.GroupOfRecord(place) : list_.Groups[group].Parent);
        list_.Groups.Number(list_.Count());
    }
    const bool is_hidden =
        plan.FocusesIfHidden && place < 0 && list_.Count() < RecordCount() && !is_new_item_row_focused_;
    const RowFocus found = FocusAt(plan.FocusesTopRow || is_hidden ? std::min(0, RowCount() - 1)
                                   : place < 0                     ? -1
                                                                   : RowOfFocus(place));
    const IndexRange group =
        found.Level < list_.Groups.Levels() && found.Row >= 0 ? PlacesOfRow(found.Row) : IndexRange();
    const int former = list_.PlaceOf(record_in_focused_group_);
    if (former < group.First || former >= group.End)
        record_in_focused_group_ = -1;
    const bool keeps_level = has_failed_ && found.Row >= 0;  // the groups are gone only until the next attempt
    focus_ = {found.Row, found.Record, keeps_level ? focus_.Level : found.Level, focus_.NewItemRowChanged};
}

// What the focus holds on to while the rows move. A group is known by its first record: where that has changed or
// gone, the rest stands for the group.
TqvCustomDataController::FocusMark TqvCustomDataController::MarkFocus(const ViewPlan& plan) const {
    const bool is_on_group = focus_.Row >= 0 && focus_.Level < list_.Groups.Levels();
    FocusMark mark{.Row = focus_.Row >= 0 ? focus_.Row : lost_focus_row_,
                   .Record = focus_.Row < 0 || is_on_group || has_failed_ ? -1 : focus_.Record};
    for (int row = mark.Row; row >= 0 && row < RowCount() && mark.RecordAfter < 0; ++row)
        if (const int record = GetRowInfo(row).RecordIndex; record != focus_.Record)  // −1: it was deleted
            mark.RecordAfter = record;
    const bool has_changed = std::ranges::find(plan.Records, focus_.Record) != plan.Records.end();
    if (is_on_group && (has_changed || focus_.Record < 0)) {
        Bits is_changed(RecordCount());
        for (const int record : plan.Records)
            is_changed.Set(record, true);
        mark.RestOfGroup = RecordsOfRow(focus_.Row);
        std::ranges::stable_partition(mark.RestOfGroup, [&](int record) { return !is_changed[record]; });
    }
    return mark;
}

void TqvCustomDataController::TakeFocus(const FocusMark& mark, const ViewPlan& plan) {
    const auto is_listed = [this](int record) { return list_.PlaceOf(record) >= 0; };
    const auto staying = std::ranges::find_if(mark.RestOfGroup, is_listed);
    if (staying != mark.RestOfGroup.end() && !is_overtaken_)
        focus_.Record = *staying;
    // A record that comes into a group has the focus as long as it is in sight.
    if (mark.Record == focus_.Record && is_listed(focus_.Record)) {
        if (GetRowIndexByRecordIndex(focus_.Record, false) >= 0)
            focus_.Level = std::max(focus_.Level, list_.Groups.Levels());
        else
            record_in_focused_group_ = focus_.Record;
    }
    UpdateFocus(plan);
    // Others may have gone before the focused record, with it or later, so the place is where the next one stands.
    lost_focus_row_ = focus_.Row >= 0 ? -1 : std::min(mark.Row, RowCount());
    const int row_after = lost_focus_row_ < 0 ? -1 : GetRowIndexByRecordIndex(mark.RecordAfter, false);
    if (row_after >= 0)
        lost_focus_row_ = row_after;
}

}  // namespace kwv

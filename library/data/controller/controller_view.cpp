// Which records a data controller shows, and how they are worked out anew when something has changed.
#include "library/data/controller/data_controller.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"

namespace kwv {

using Option = TqvDataControllerOption;

// ---- the filters ----

Variant TqvCustomDataController::GetFilterRecordValue(int record, const TqvCustomDataField& field) const {
    return GetRecordValue(record, field);
}

// The record in edit is never hidden.
bool TqvCustomDataController::AcceptsRecord(int record) {
    if (record == editing_.Edited().Record)
        return true;
    if (events_.OnFilterRecord) {
        bool accept = true;
        events_.OnFilterRecord(*this, record, accept);
        if (!accept)
            return false;
    }
    return (!IsIncrementalFiltering() || MatchesIncrementalFilter(record)) &&
           (!filter_->IsFiltering() || filter_->MatchRecord(record));
}

std::vector<int> TqvCustomDataController::AllRecords() const {
    std::vector<int> all(std::size_t(RecordCount()), 0);
    std::iota(all.begin(), all.end(), 0);
    return all;
}

std::vector<int> TqvCustomDataController::AcceptedRecords() {
    filter_->StartPass();
    std::vector<int> accepted;
    if (events_.OnFilterRecord || IsIncrementalFiltering()) {
        for (int record = RecordCount() - 1; record >= 0; --record)
            if (AcceptsRecord(record))
                accepted.push_back(record);
        std::ranges::reverse(accepted);
        return accepted;
    }
    if (!filter_->IsFiltering())
        return AllRecords();
    Bits matching = filter_->MatchingRecords();
    if (editing_.Edited().Record >= 0)
        matching.Set(editing_.Edited().Record, true);
    return RecordsIn(matching);
}

// ---- working it out ----

namespace {

// Whether an expanded or selected group may have no other records than these. While they are moved it is gone.
bool ConsistOf(const RecordList& list, const std::vector<int>& changed) {
    const GroupTree& groups = list.Groups;
    for (const int record : changed)
        if (const int place = groups.Levels() == 0 ? -1 : list.PlaceOf(record); place >= 0)
            for (int i = groups.GroupOfRecord(place); i >= 0; i = groups[i].Parent) {
                const bool has_state = groups[i].IsExpanded || groups[i].IsSelected;
                if (has_state && groups[i].End - groups[i].First <= int(changed.size()))
                    return true;
            }
    return false;
}

}  // namespace

// Whether anything that is shown follows from the values of this field, besides the values themselves.
bool TqvCustomDataController::DependsOn(const TqvCustomDataField& changed) const {
    if (events_.OnFilterRecord || (events_.OnCompare && sorting_.Count() + grouping_.Count() > 0))
        return true;
    for (int i = 0; i < fields_.Count(); ++i) {
        const TqvCustomDataField& field = fields_[i];
        if (field.ValueDef() != changed.ValueDef())
            continue;
        const bool is_used = sorting_.IndexOf(&field) >= 0 || grouping_.IndexOf(&field) >= 0 ||
                             (IsIncrementalFiltering() && incremental_filter_field_ == &field) ||
                             (filter_->IsFiltering() && filter_->FindConditionByLink(field.Item())) ||
                             summary_->DependsOn(field);
        if (is_used)
            return true;
    }
    return false;
}

void TqvCustomDataController::CalculateView(ViewChanges changes) {
    const std::vector<int> changed = std::exchange(changed_records_, {});
    const ChangedFields changed_fields = std::exchange(changed_fields_, {});
    const bool changes_summaries = changes & (ViewChange::ChangedRecords | ViewChange::Summary);
    if (changes_summaries && (groups_are_by_summary_ || summary_->SortsGroups()))
        changes |= ViewChange::Records;  // the groups may change places
    const bool rebuilds = changes & (ViewChange::Records | ViewChange::Sorting);
    const bool moves = !rebuilds && changes & ViewChange::ChangedRecords;
    if (!rebuilds && !moves && !(changes & (ViewChange::Expansion | ViewChange::Summary)))
        return;

    const WeakLink<TqvCustomDataController> alive(*this);
    if ((rebuilds || moves) && grouping_.Count() + list_.Groups.Levels() > 0)
        NotifyControl(TqvGroupingChangingInfo());
    if (!alive)
        return;
    if (GoesToTop(changes))
        selection_.Clear();
    KeepGroupStates(changes);
    try {
        if (rebuilds)
            RebuildList(changes);
        else if (moves)
            MoveChangedRecords(changed, changed_fields);
        else if (!summary_->CountsSelection() && changes & ViewChange::Summary)
            summary_->Calculate(list_);
    } catch (...) {
        // All records, ungrouped, until the next change. What was there may name records that have gone.
        list_.Assign(AllRecords());
        changes_ |= ViewChange::Records;
        UpdateRows(changes);
        throw;
    }
    UpdateRows(changes);
    if (summary_->CountsSelection())
        SumUpSelection(changes);
}

void TqvCustomDataController::SumUpSelection(ViewChanges changes) {
    summary_->Calculate(list_);
    KeepGroupStates({});
    SortGroupsBySummary();
    UpdateRows(changes);
}

// What is known of rows, after these may have moved or gone.
void TqvCustomDataController::UpdateRows(ViewChanges changes) {
    UpdateFocus(changes);
    UpdateSelection();
    if (bookmark_ >= 0 && list_.PlaceOf(bookmark_) < 0)
        ClearBookmark();
}

void TqvCustomDataController::SortGroupsBySummary() {
    groups_are_by_summary_ = summary_->SortsGroups();
    if (groups_are_by_summary_)
        summary_->SortGroups(list_);
}

void TqvCustomDataController::RebuildList(ViewChanges changes) {
    const GroupTree old_groups = std::exchange(list_.Groups, {});
    list_.Assign(changes & ViewChange::Records ? AcceptedRecords() : list_.InAscendingOrder());
    const bool sums_up = !summary_->CountsSelection();  // otherwise when it is known
    if (sums_up)
        summary_->CalculateFooter(list_.Records());
    if (grouping_.Count() + sorting_.Count() > 0)
        list_.Sort(MakeOrder(), editing_.Edited());

    const auto& field = &SortingField::Field;
    if (std::ranges::equal(grouped_fields_, grouping_.All(), {}, field, field))
        list_.Groups.TakeOverStates(old_groups, [this](const TqvDataGroup& group) { return GetGroupValue(group); });
    grouped_fields_ = grouping_.All();
    ExpandAlways();
    list_.Groups.Number(list_.Count());
    if (!sums_up)
        return;
    summary_->CalculateGroups(list_);
    SortGroupsBySummary();
}

void TqvCustomDataController::MoveChangedRecords(const std::vector<int>& changed, const ChangedFields& fields) {
    filter_->StartPass();
    const auto is_accepted = [this](int record) { return AcceptsRecord(record); };
    const bool may_lose_groups = ConsistOf(list_, changed);
    const GroupTree old_groups = may_lose_groups ? list_.Groups : GroupTree();
    const bool shows_others = list_.Replace(changed, is_accepted, MakeOrder(), editing_.Edited());
    if (may_lose_groups)
        list_.Groups.TakeOverStates(old_groups, [this](const TqvDataGroup& group) { return GetGroupValue(group); });
    ExpandAlways();
    list_.Groups.Number(list_.Count());
    if (summary_->CountsSelection())
        return;
    summary_->UpdateFooter(list_, shows_others ? ChangedFields{nullptr} : fields);
    summary_->CalculateGroups(list_);
}

void TqvCustomDataController::ExpandAlways() {
    if (options_.testFlag(Option::GroupsAlwaysExpanded))
        for (int i = 0; i < list_.Groups.Count(); ++i)
            list_.Groups[i].IsExpanded = true;
}

}  // namespace kwv

#include "library/data/controller/groups/record_list.h"

#include <numeric>
#include <ranges>

namespace kwv {

namespace {

constexpr int ManySearches = 8;           // from then on an index of all places is worth making
constexpr std::size_t ManyShifts = 1000;  // to lead a single record through

// A program may change several records, and then tell of one after the other. Beside one that it hasn't told of yet,
// others may have come to a wrong place. That shows where it has left.
bool IsSortedAt(const std::vector<int>& places, std::span<const int> records, const GroupTree& groups,
                const RecordOrder& order) {
    return std::ranges::all_of(places, [&](int place) {
        if (place == 0 || place == int(records.size()))
            return true;
        const int record = records[std::size_t(place - 1)], next = records[std::size_t(place)];
        return order.Compare(record, next) < 0 &&
               (groups.Levels() == 0 || order.FirstDifference(record, next) == groups.DifferenceAt(place));
    });
}

// A group is called by what its records have in common, unless these have changed since.
bool IsNamedAfter(int place, std::span<const int> records, const ListRules& rules, const GroupTree& groups) {
    for (int i = groups.GroupOfRecord(place); i >= 0; i = groups[i].Parent) {
        const TqvDataGroupInfo& group = groups[i];
        const auto has_value = [&](int other) {
            return rules.GroupValue(rules.StandInFor(records[std::size_t(other)]), group.Level) == group.Value;
        };
        if (!group.Value.IsEmpty() && !has_value(place) && !has_value(group.First))
            return false;
    }
    return true;
}

// What a new record has parted from a group keeps the value of that. Its first record may have another one by now.
void NameRestOfGroup(int place, int shared_levels, GroupTree& groups) {
    for (int i = groups.GroupOfRecord(place); i >= 0 && groups[i].First == place; i = groups[i].Parent) {
        if (groups[i].Level >= shared_levels)
            continue;
        int former = groups.GroupOfRecord(place - 2);
        while (groups[former].Level > groups[i].Level)
            former = groups[former].Parent;
        groups[i].Value = groups[former].Value;
    }
}

}  // namespace

int ListRules::StandInFor(int record) const {
    if (record == Edited.Record)
        for (const int other : {Edited.SavedCopy, Edited.Next, Edited.Previous})
            if (other != NoRecord)
                return other;
    return record;
}

// ---- reading ----

const std::vector<int>& RecordList::Records() const {
    CatchUp();
    return records_;
}

int RecordList::operator[](int place) const {
    if (shifts_.size() > ManyShifts)
        CatchUp();
    int record = records_[std::size_t(place)];
    for (const RecordShift& shift : shifts_)
        record = shift.NumberOf(record);
    return record;
}

int RecordList::PlaceOf(int record) const {
    if (record < 0)
        return -1;
    CatchUp();
    if (std::size_t(last_found_) < records_.size() && records_[std::size_t(last_found_)] == record)
        return last_found_;
    if (places_.empty() && ++searches_ <= ManySearches) {
        const auto found = std::ranges::find(records_, record);
        return found == records_.end() ? -1 : last_found_ = int(found - records_.begin());
    }
    if (places_.empty() && !records_.empty()) {
        places_.resize(std::size_t(std::ranges::max(records_) + 1), -1);
        for (int place = 0; place < Count(); ++place)
            if (const int listed = records_[std::size_t(place)]; listed >= 0)
                places_[std::size_t(listed)] = place;
    }
    return std::size_t(record) < places_.size() ? places_[std::size_t(record)] : -1;
}

std::vector<int> RecordList::InAscendingOrder(int record_count) const {
    std::vector<int> records;
    RecordsAt({{0, Count()}}, record_count).ListOnes(records);
    return records;
}

Bits RecordList::RecordsAt(const std::vector<IndexRange>& places, int record_count) const {
    Bits records(record_count);
    const std::vector<int>& listed = Records();
    if (places == std::vector<IndexRange>{{0, record_count}} && std::ranges::count(listed, -1) == 0)
        return ~records;
    for (const IndexRange range : places)
        for (const int record : std::span(listed).subspan(std::size_t(range.First), std::size_t(range.Count())))
            if (record >= 0 && record < record_count)
                records.Set(record, true);
    return records;
}

std::vector<IndexRange> RecordList::PlacesOf(const Bits& records) const {
    std::vector<IndexRange> places;
    for (int place = 0; const int record : Records()) {
        if (record >= 0 && record < records.Count() && records[record])
            AppendRange(places, {place, place + 1});
        ++place;
    }
    return places;
}

// ---- other numbers ----

void RecordList::Shift(const RecordShift& shift) {
    if (shift.KeepsOrder())
        return shifts_.push_back(shift);
    CatchUp();
    shift.ApplyTo(records_);
    ForgetPlaces();
}

void RecordList::CatchUp() const {
    if (shifts_.empty())
        return;
    RecordShift::ApplyAll(std::exchange(shifts_, {}), records_);
    ForgetPlaces();
}

void RecordList::ForgetPlaces() const {
    places_.clear();
    searches_ = 0;
}

// ---- all records ----

void RecordList::Assign(const Bits& records) {
    records.ListOnes(records_);
    Assigned();
}

void RecordList::AssignAll(int record_count) {
    records_.resize(std::size_t(record_count));
    std::iota(records_.begin(), records_.end(), 0);
    Assigned();
}

void RecordList::Assigned() {
    shifts_ = {};
    ForgetPlaces();
    has_reordered_groups_ = false;
    Groups.Clear();
    Groups.Number(Count());
}

void RecordList::Sort(const ListRules& rules) {
    const int edited = rules.Edited.Record;
    const bool has_edited = edited >= 0 && std::erase(records_, edited) > 0;
    Groups.Build(rules.Order.GroupLevels(), rules.Order.Sort(records_));
    Groups.Number(Count());
    if (has_edited)
        Insert(edited, rules);
    ForgetPlaces();
    GiveGroupsValues(rules);
}

void RecordList::GiveGroupsValues(const ListRules& rules) {
    for (TqvDataGroupInfo& group : Groups)
        if (group.Value.IsEmpty())
            group.Value = rules.GroupValue(rules.StandInFor(records_[std::size_t(group.First)]), group.Level);
}

// ---- the order of groups ----

void RecordList::SortGroups(const GroupTree::GroupOrder& order) {
    CatchUp();
    if (!std::exchange(has_reordered_groups_, true))
        for (int i = 0; i < Groups.Count(); ++i)
            Groups[i].Rank = i;
    const auto with_ranks = [&](const TqvDataGroupInfo& a, const TqvDataGroupInfo& b) -> std::weak_ordering {
        const std::weak_ordering given = order(a, b);
        return given != 0 ? given : a.Rank <=> b.Rank;
    };
    Groups.SortGroups(with_ranks, records_);
    ForgetPlaces();
}

void RecordList::RestoreGroupOrder() {
    if (!has_reordered_groups_)
        return;
    SortGroups([](const TqvDataGroupInfo&, const TqvDataGroupInfo&) { return std::weak_ordering::equivalent; });
    has_reordered_groups_ = false;
}

// ---- a few records ----

bool RecordList::Replace(std::vector<int> changed, const IsAccepted& is_accepted, const ListRules& rules) {
    CatchUp();
    RestoreGroupOrder();
    std::erase(changed, rules.Edited.Record);
    if (rules.Edited.Record >= 0)  // last, because its place depends on those of others
        changed.push_back(rules.Edited.Record);
    std::vector<int> accepted;
    std::ranges::copy_if(changed, std::back_inserter(accepted), is_accepted);

    std::vector<int> left = PlacesLeft(changed);
    const auto record_at = [this](int place) { return records_[std::size_t(place)]; };
    const bool shows_same = std::ranges::is_permutation(left, accepted, {}, record_at);
    const std::optional<GroupTree> old_groups = MayLoseStates(left) ? std::optional(Groups) : std::nullopt;
    if (Groups.Levels() == 0)
        RemoveAll(left);
    else
        for (const int place : left)
            Remove(place);
    for (int before = int(left.size()); int& place : left)
        place -= --before;  // where its neighbours have met
    const auto is_named = [&](int place) { return place == Count() || IsNamedAfter(place, records_, rules, Groups); };
    bool is_right = IsSortedAt(left, records_, Groups, rules.Order) && std::ranges::all_of(left, is_named);
    if (Groups.Levels() == 0) {
        InsertAll(accepted, rules);
    } else {
        for (const int record : accepted)
            if (const int place = Insert(record, rules); is_right)
                is_right = is_named(place);
    }
    if (!is_right) {
        const GroupTree all_groups = old_groups ? *old_groups : Groups;
        std::ranges::sort(records_);
        Sort(rules);
        Groups.TakeOverStates(all_groups);
        return !shows_same;
    }
    ForgetPlaces();
    GiveGroupsValues(rules);
    if (old_groups)
        Groups.TakeOverStates(*old_groups);
    return !shows_same;
}

// Those of the moving and the deleted records, from the last to the first.
std::vector<int> RecordList::PlacesLeft(const std::vector<int>& moving) const {
    std::vector<int> places;
    const auto add_each = [&](const auto& leaves) {
        for (auto found = records_.begin(); (found = std::find_if(found, records_.end(), leaves)) != records_.end();)
            places.push_back(int(found++ - records_.begin()));
    };
    if (moving.size() > ManySearches) {
        Bits leaving(std::ranges::max(moving) + 1);
        for (const int record : moving)
            leaving.Set(record, true);
        add_each([&](int record) { return record < 0 || (record < leaving.Count() && leaving[record]); });
    } else {
        for (const int record : moving)
            if (const auto found = std::ranges::find(records_, record); found != records_.end())
                places.push_back(int(found - records_.begin()));
        add_each([](int record) { return record < 0; });
    }
    std::ranges::sort(places, std::greater());
    return places;
}

// Whether a group with a state may have no other records than these. While they are moved it is gone.
bool RecordList::MayLoseStates(const std::vector<int>& left) const {
    for (const int place : left)
        for (int i = Groups.GroupOfRecord(place); i >= 0; i = Groups[i].Parent)
            if (Groups[i].HasState() && Groups[i].End - Groups[i].First <= int(left.size()))
                return true;
    return false;
}

// Of the neighbours as well: under an application's own order a record may part a group, or join two by leaving.
void RecordList::ForgetSummariesAround(int place) {
    for (int near = std::max(place - 1, 0); near <= std::min(place + 1, Count() - 1); ++near)
        for (int i = Groups.GroupOfRecord(near); i >= 0; i = Groups[i].Parent)
            Groups[i].Summaries.clear();
}

int RecordList::SortedPlaceFor(int record, const RecordOrder& order) const {
    const auto comes_before = [&](int listed) { return order.Compare(listed, record) < 0; };
    return int(std::ranges::partition_point(records_, comes_before) - records_.begin());
}

int RecordList::PlaceForEdited(const ListRules& rules) const {
    const auto& [order, edited, group_value] = rules;
    const int kept = edited.Previous != NoRecord
                         ? Count()
                         : SortedPlaceFor(edited.Next != NoRecord ? edited.Next : edited.Record, order);
    if (order.GroupLevels() == 0)
        return kept;
    const int stand_in = rules.StandInFor(edited.Record);
    const int in_group = SortedPlaceFor(stand_in, order);
    for (int near = std::max(in_group - 1, 0); near <= std::min(in_group, Count() - 1); ++near)
        if (order.FirstDifference(records_[std::size_t(near)], stand_in) == order.GroupLevels()) {
            // The one that followed it is in another group if it was the last in its own. That may even stand before:
            // here the groups don't have the order of their summaries yet.
            const TqvDataGroupInfo& group = Groups[Groups.GroupOfRecord(near)];
            return kept >= group.First && kept < group.End ? kept : group.End;
        }
    return in_group;
}

int RecordList::Insert(int record, const ListRules& rules) {
    const RecordOrder& order = rules.Order;
    int shared_levels = 0;  // of its neighbours until now
    const bool keeps_place = record == rules.Edited.Record && order.HasFields();
    const int place = keeps_place ? PlaceForEdited(rules) : SortedPlaceFor(record, order);
    if (order.GroupLevels() > 0) {
        const int stand_in = rules.StandInFor(record);
        const auto difference_from = [&](int other) {
            return order.FirstDifference(records_[std::size_t(other)], stand_in);
        };
        shared_levels = place == 0 || place == Count() ? 0 : Groups.DifferenceAt(place);
        Groups.InsertRecord(place, place == 0 ? 0 : difference_from(place - 1),
                            place == Count() ? order.GroupLevels() : difference_from(place));
    }
    records_.insert(records_.begin() + place, record);
    Groups.Number(Count());
    ForgetSummariesAround(place);
    NameRestOfGroup(place + 1, shared_levels, Groups);
    return place;
}

// Goes by the groups alone: the values of records that are still to be moved say nothing about where they lie.
void RecordList::Remove(int place) {
    ForgetSummariesAround(place);
    const int difference = std::min(Groups.DifferenceAt(place), Groups.DifferenceAt(place + 1));
    records_.erase(records_.begin() + place);
    Groups.RemoveRecord(place, place == Count() ? Groups.Levels() : difference);
    Groups.Number(Count());
}

// ---- a few hundred records, in a list without groups: each of the others moves only once ----

// From the last place to the first.
void RecordList::RemoveAll(const std::vector<int>& places) {
    auto kept = places.empty() ? records_.end() : records_.begin() + places.back();
    for (std::size_t i = places.size(); i-- > 0;) {
        const auto next = i == 0 ? records_.end() : records_.begin() + places[i - 1];
        kept = std::copy(records_.begin() + places[i] + 1, next, kept);
    }
    records_.erase(kept, records_.end());
}

void RecordList::InsertAll(const std::vector<int>& records, const ListRules& rules) {
    struct Coming {
        int Place, Record;
    };
    std::vector<Coming> coming;
    for (const int record : records) {
        if (record == rules.Edited.Record)
            continue;
        const int place = SortedPlaceFor(record, rules.Order);
        const auto comes_before = [&](const Coming& other) {
            return other.Place < place || (other.Place == place && rules.Order.Compare(other.Record, record) < 0);
        };
        coming.insert(std::ranges::partition_point(coming, comes_before), {place, record});
    }
    records_.resize(records_.size() + coming.size());
    auto unmoved = records_.end() - std::ssize(coming);
    for (auto to = records_.end(); const Coming& next : std::views::reverse(coming)) {
        to = std::move_backward(records_.begin() + next.Place, unmoved, to);
        *--to = next.Record;
        unmoved = records_.begin() + next.Place;
    }
    Groups.Number(Count());
    if (std::ranges::find(records, rules.Edited.Record) != records.end())
        Insert(rules.Edited.Record, rules);
}

}  // namespace kwv

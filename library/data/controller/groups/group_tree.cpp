#include "library/data/controller/groups/group_tree.h"

#include "library/data/values/order.h"

#include <algorithm>

namespace kwv {

void GroupTree::Build(int levels, std::span<const std::uint16_t> differences) {
    groups_.clear();
    levels_ = levels;
    for (std::size_t place = 0; place < differences.size(); ++place)
        for (int level = place == 0 ? 0 : differences[place]; level < levels; ++level)
            groups_.push_back({.Level = level, .First = int(place)});
    Number(int(differences.size()));
}

// ---- one record ----

int GroupTree::DifferenceAt(int place) const {
    const auto first = std::ranges::lower_bound(groups_, place, {}, &TqvDataGroup::First);
    return first != groups_.end() && first->First == place ? first->Level : levels_;
}

// Removes the groups that start at this place.
GroupTree::Groups GroupTree::TakeStarts(int at) {
    const auto [first, last] = std::ranges::equal_range(groups_, at, {}, &TqvDataGroup::First);
    Groups taken(std::make_move_iterator(first), std::make_move_iterator(last));
    groups_.erase(first, last);
    return taken;
}

// Adds a group: the known one of that level, so that it stays as it was, or else a new one.
void GroupTree::Start(Groups& starts, int at, int level, Groups& known) const {
    const auto found = std::ranges::find(known, level, &TqvDataGroup::Level);
    TqvDataGroup& group = starts.emplace_back();
    if (found != known.end())
        group = std::exchange(*found, {.Level = -1});
    group.Level = level;
    group.First = at;
}

void GroupTree::InsertRecord(int at, int difference, int difference_of_next) {
    Groups known = TakeStarts(at), starts;
    const auto place = std::ranges::lower_bound(groups_, at, {}, &TqvDataGroup::First);
    std::for_each(place, groups_.end(), [](TqvDataGroup& group) { ++group.First; });

    Groups none;
    for (int level = difference; level < levels_; ++level)
        Start(starts, at, level, level < difference_of_next ? known : none);
    for (int level = difference_of_next; level < levels_; ++level)
        Start(starts, at + 1, level, known);
    groups_.insert(place, std::make_move_iterator(starts.begin()), std::make_move_iterator(starts.end()));
}

void GroupTree::RemoveRecord(int at, int difference_of_next) {
    Groups own = TakeStarts(at), next = TakeStarts(at + 1), starts;
    const auto place = std::ranges::lower_bound(groups_, at, {}, &TqvDataGroup::First);
    std::for_each(place, groups_.end(), [](TqvDataGroup& group) { --group.First; });

    for (int level = difference_of_next; level < levels_; ++level) {
        const bool is_known = std::ranges::find(next, level, &TqvDataGroup::Level) != next.end();
        Start(starts, at, level, is_known ? next : own);
    }
    groups_.insert(place, std::make_move_iterator(starts.begin()), std::make_move_iterator(starts.end()));
}

// ---- rows ----

void GroupTree::Number(int record_count) {
    std::vector<int> open;  // the group of each level that isn't finished yet
    const auto close = [&](int level, int next, int end) {
        for (; int(open.size()) > level; open.pop_back()) {
            (*this)[open.back()].Next = next;
            (*this)[open.back()].End = end;
        }
    };
    for (int i = 0; i < Count(); ++i) {
        close((*this)[i].Level, i, (*this)[i].First);
        (*this)[i].Parent = open.empty() ? -1 : open.back();
        open.push_back(i);
    }
    close(0, Count(), record_count);

    row_count_ = levels_ == 0 ? record_count : 0;
    for (TqvDataGroup& group : groups_) {
        const TqvDataGroup* const parent = group.Parent < 0 ? nullptr : &(*this)[group.Parent];
        group.IsVisible = !parent || (parent->IsVisible && parent->IsExpanded);
        group.Row = group.IsVisible ? row_count_ : parent->Row;
        if (group.IsVisible)
            row_count_ += 1 + (IsDeepest(group) && group.IsExpanded ? group.End - group.First : 0);
    }
}

int GroupTree::GroupOfRow(int row) const {
    const auto behind = std::ranges::upper_bound(groups_, row, {}, &TqvDataGroup::Row);
    const int own_row = std::prev(behind)->Row;
    // Hidden groups have the same row and stand behind the one that is shown.
    return int(std::ranges::lower_bound(groups_, own_row, {}, &TqvDataGroup::Row) - groups_.begin());
}

int GroupTree::GroupOfRecord(int place) const {
    return int(std::ranges::upper_bound(groups_, place, {}, &TqvDataGroup::First) - groups_.begin()) - 1;
}

// ---- another order ----

std::vector<int> GroupTree::ChildrenOf(int group) const {
    std::vector<int> children;
    for (int i = FirstChild(group); i < EndOfChildren(group); i = (*this)[i].Next)
        children.push_back(i);
    return children;
}

void GroupTree::SortGroups(const GroupOrder& order, std::vector<int>& records) {
    GroupTree sorted;
    std::vector<int> sorted_records;
    AppendSorted(-1, order, records, sorted, sorted_records);
    groups_ = std::move(sorted.groups_);
    records = std::move(sorted_records);
    Number(int(records.size()));
}

void GroupTree::AppendSorted(int parent, const GroupOrder& order, std::span<const int> records, GroupTree& sorted,
                             std::vector<int>& sorted_records) const {
    std::vector<int> children = ChildrenOf(parent);
    std::ranges::stable_sort(children, [&](int a, int b) { return order((*this)[a], (*this)[b]) < 0; });
    for (const int child : children) {
        const TqvDataGroup& group = sorted.groups_.emplace_back((*this)[child]);
        sorted.groups_.back().First = int(sorted_records.size());
        if (IsDeepest(group))
            std::copy(records.begin() + (*this)[child].First, records.begin() + group.End,
                      std::back_inserter(sorted_records));
        else
            AppendSorted(child, order, records, sorted, sorted_records);
    }
}

// ---- the same groups in another tree ----

void GroupTree::TakeOverStates(const GroupTree& old, const ValueOfGroup& value_of) {
    if (old.levels_ == levels_)
        TakeOverChildren(old, -1, -1, value_of);
}

void GroupTree::TakeOverChildren(const GroupTree& old, int old_parent, int parent, const ValueOfGroup& value_of) {
    std::vector<int> wanted = old.ChildrenOf(old_parent);
    std::erase_if(wanted, [&](int i) { return !old[i].IsExpanded && !old[i].IsSelected; });
    if (wanted.empty())
        return;

    struct Child {
        Variant Value;
        int Group;
    };
    const auto comes_before = [](const Variant& a, const Variant& b) { return SortOrder(a, b) < 0; };
    std::vector<Child> children;
    for (const int child : ChildrenOf(parent))
        children.push_back({value_of((*this)[child]), child});
    std::ranges::sort(children, comes_before, &Child::Value);

    for (const int i : wanted) {
        const auto found = std::ranges::lower_bound(children, old[i].Value, comes_before, &Child::Value);
        if (found == children.end() || SortOrder(found->Value, old[i].Value) != 0)
            continue;
        TqvDataGroup& group = (*this)[found->Group];
        group.IsExpanded = old[i].IsExpanded;
        group.IsSelected = old[i].IsSelected;
        group.Value = found->Value;
        if (!old.IsDeepest(old[i]))
            TakeOverChildren(old, i, found->Group, value_of);
    }
}

}  // namespace kwv

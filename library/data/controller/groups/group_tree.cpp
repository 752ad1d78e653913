#include "library/data/controller/groups/group_tree.h"

#include "library/data/values/order.h"

#include <algorithm>
#include <ranges>

namespace kwv {

namespace {

// Two groups of the same values with nothing between them any more are one, which is open if either was.
void JoinWithLast(std::span<TqvDataGroupInfo> before, const TqvDataGroupInfo& joined) {
    for (TqvDataGroupInfo& group : before | std::views::reverse)
        if (group.Level == joined.Level) {
            group.IsExpanded |= joined.IsExpanded;
            return;
        }
}

}  // namespace

void GroupTree::Build(int levels, std::span<const std::uint16_t> differences) {
    groups_.clear();
    levels_ = levels;
    std::size_t count = 0;
    for (const std::uint16_t difference : differences)
        count += std::size_t(levels - difference);
    groups_.reserve(count + std::size_t(levels));
    for (std::size_t place = 0; place < differences.size(); ++place)
        for (int level = place == 0 ? 0 : differences[place]; level < levels; ++level)
            groups_.push_back({.Level = level, .First = int(place)});
}

// ---- one record ----

int GroupTree::DifferenceAt(int place) const {
    const auto first = std::ranges::lower_bound(groups_, place, {}, &TqvDataGroupInfo::First);
    return first != groups_.end() && first->First == place ? first->Level : levels_;
}

// Removes the groups that start at this place.
GroupTree::Groups GroupTree::TakeStarts(int at) {
    const auto [first, last] = std::ranges::equal_range(groups_, at, {}, &TqvDataGroupInfo::First);
    Groups taken(std::make_move_iterator(first), std::make_move_iterator(last));
    groups_.erase(first, last);
    return taken;
}

// Adds a group: the known one of that level, so that it stays as it was, or else a new one.
void GroupTree::Start(Groups& starts, int at, int level, Groups& known) const {
    const auto found = std::ranges::find(known, level, &TqvDataGroupInfo::Level);
    TqvDataGroupInfo& group = starts.emplace_back();
    if (found != known.end())
        group = std::exchange(*found, {.Level = -1});
    group.Level = level;
    group.First = at;
}

void GroupTree::InsertRecord(int at, int difference, int difference_of_next) {
    Groups known = TakeStarts(at), starts;
    const auto place = std::ranges::lower_bound(groups_, at, {}, &TqvDataGroupInfo::First);
    std::for_each(place, groups_.end(), [](TqvDataGroupInfo& group) { ++group.First; });

    Groups none;
    for (int level = difference; level < levels_; ++level)
        Start(starts, at, level, level < difference_of_next ? known : none);
    for (int level = difference_of_next; level < levels_; ++level)
        Start(starts, at + 1, level, known);
    for (const TqvDataGroupInfo& joined : known)
        if (joined.Level >= 0)
            JoinWithLast({groups_.begin(), place}, joined);
    groups_.insert(place, std::make_move_iterator(starts.begin()), std::make_move_iterator(starts.end()));
}

void GroupTree::RemoveRecord(int at, int difference_of_next) {
    Groups own = TakeStarts(at), next = TakeStarts(at + 1), starts;
    const auto place = std::ranges::lower_bound(groups_, at, {}, &TqvDataGroupInfo::First);
    std::for_each(place, groups_.end(), [](TqvDataGroupInfo& group) { --group.First; });

    for (int level = difference_of_next; level < levels_; ++level) {
        const bool is_known = std::ranges::find(next, level, &TqvDataGroupInfo::Level) != next.end();
        Start(starts, at, level, is_known ? next : own);
    }
    for (const TqvDataGroupInfo& joined : next)
        if (joined.Level >= 0)
            JoinWithLast({groups_.begin(), place}, joined);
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
    for (TqvDataGroupInfo& group : groups_) {
        const TqvDataGroupInfo* const parent = group.Parent < 0 ? nullptr : &(*this)[group.Parent];
        group.IsVisible = !parent || (parent->IsVisible && parent->IsExpanded);
        group.Row = group.IsVisible ? row_count_ : parent->Row;
        if (group.IsVisible)
            row_count_ += 1 + (IsDeepest(group) && group.IsExpanded ? group.End - group.First : 0);
    }
}

int GroupTree::GroupOfRow(int row) const {
    const auto behind = std::ranges::upper_bound(groups_, row, {}, &TqvDataGroupInfo::Row);
    const int own_row = std::prev(behind)->Row;
    // Hidden groups have the same row and stand behind the one that is shown.
    return int(std::ranges::lower_bound(groups_, own_row, {}, &TqvDataGroupInfo::Row) - groups_.begin());
}

int GroupTree::GroupOfRecord(int place) const {
    return int(std::ranges::upper_bound(groups_, place, {}, &TqvDataGroupInfo::First) - groups_.begin()) - 1;
}

int GroupTree::RowOfPlace(int place) const {
    if (levels_ == 0)
        return place;
    const TqvDataGroupInfo& group = (*this)[GroupOfRecord(place)];
    return group.IsVisible && group.IsExpanded ? group.Row + 1 + place - group.First : -1;
}

// ---- selected rows ----

GroupTree::Shown GroupTree::ShownIn(const std::vector<IndexRange>& rows) const {
    if (levels_ == 0)
        return {rows, {}};
    Shown shown;
    for (const IndexRange range : rows)
        for (int i = GroupOfRow(range.First); i < Count() && (*this)[i].Row < range.End; ++i) {
            const TqvDataGroupInfo& group = (*this)[i];
            if (group.IsVisible && group.Row >= range.First)
                shown.Groups.push_back(i);
            if (const int offset = group.First - group.Row - 1; group.IsVisible && group.IsExpanded && IsDeepest(group))
                AppendRange(shown.Places,
                            {std::max(group.First, range.First + offset), std::min(group.End, range.End + offset)});
        }
    return shown;
}

std::vector<IndexRange> GroupTree::MarkSelection(const std::vector<IndexRange>& rows) {
    Shown shown = ShownIn(rows);
    for (const int group : shown.Groups)
        (*this)[group].IsSelected = true;
    return std::move(shown.Places);
}

std::vector<IndexRange> GroupTree::TakeSelection(const std::vector<IndexRange>& places) {
    if (levels_ == 0)
        return places;
    std::vector<IndexRange> rows;
    for (TqvDataGroupInfo& group : groups_) {
        if (std::exchange(group.IsSelected, false) && group.IsVisible)
            AppendRange(rows, {group.Row, group.Row + 1});
        if (!group.IsVisible || !group.IsExpanded || !IsDeepest(group))
            continue;
        const int offset = group.Row + 1 - group.First;
        auto range = std::ranges::upper_bound(places, group.First, {}, &IndexRange::End);
        for (; range != places.end() && range->First < group.End; ++range)
            AppendRange(rows, {std::max(range->First, group.First) + offset, std::min(range->End, group.End) + offset});
    }
    return rows;
}

// ---- another order ----

std::vector<int> GroupTree::ChildrenOf(int group) const {
    std::vector<int> children;
    for (int i = group + 1; i < (group < 0 ? Count() : (*this)[group].Next); i = (*this)[i].Next)
        children.push_back(i);
    return children;
}

void GroupTree::SortGroups(const GroupOrder& order, std::vector<int>& records) {
    std::vector<int> sorted;
    AppendInOrder(-1, order, sorted);
    if (std::ranges::is_sorted(sorted))
        return;
    Groups sorted_groups;
    std::vector<int> sorted_records;
    sorted_groups.reserve(groups_.size());
    sorted_records.reserve(records.size());
    for (const int index : sorted) {
        TqvDataGroupInfo& group = sorted_groups.emplace_back(std::move((*this)[index]));
        const int first = std::exchange(group.First, int(sorted_records.size()));
        if (IsDeepest(group))
            sorted_records.insert(sorted_records.end(), records.begin() + first, records.begin() + group.End);
    }
    groups_ = std::move(sorted_groups);
    records = std::move(sorted_records);
    Number(int(records.size()));
}

void GroupTree::AppendInOrder(int parent, const GroupOrder& order, std::vector<int>& sorted) const {
    std::vector<int> children = ChildrenOf(parent);
    std::ranges::stable_sort(children, [&](int a, int b) { return order((*this)[a], (*this)[b]) < 0; });
    for (const int child : children) {
        sorted.push_back(child);
        if (!IsDeepest((*this)[child]))
            AppendInOrder(child, order, sorted);
    }
}

// ---- the same groups in another tree ----

namespace {

// Finds groups by their values. They are mostly asked for in the order in which they stand, so the search begins behind
// the last one found. Only when that has failed often are they sorted.
class GroupFinder {
public:
    GroupFinder(const GroupTree& tree, std::vector<int> groups) : tree_(tree), groups_(std::move(groups)) {}

    // −1 when there is none.
    int Find(const Variant& value) {
        if (misses_ < ManyMisses)
            return Search(value);
        const auto comes_before = [](const Variant& a, const Variant& b) { return SortOrder(a, b) < 0; };
        const auto value_of = [this](int group) -> const Variant& { return tree_[group].Value; };
        if (!std::exchange(are_sorted_, true))
            std::ranges::stable_sort(groups_, comes_before, value_of);
        const auto found = std::ranges::lower_bound(groups_, value, comes_before, value_of);
        return found != groups_.end() && SortOrder(value_of(*found), value) == 0 ? *found : -1;
    }

private:
    static constexpr int ManyMisses = 16;

    int Search(const Variant& value) {
        for (std::size_t step = 0; step < groups_.size(); ++step) {
            misses_ += step == 1;
            const std::size_t at = (next_ + step) % groups_.size();
            if (SortOrder(tree_[groups_[at]].Value, value) == 0) {
                next_ = at + 1;
                return groups_[at];
            }
        }
        return -1;
    }

    const GroupTree& tree_;
    std::vector<int> groups_;
    std::size_t next_ = 0;
    int misses_ = 0;
    bool are_sorted_ = false;
};

}  // namespace

void GroupTree::TakeOverStates(const GroupTree& old) {
    if (old.levels_ == levels_)
        TakeOverChildren(old, -1, -1);
}

void GroupTree::TakeOverChildren(const GroupTree& old, int old_parent, int parent) {
    GroupFinder finder(*this, ChildrenOf(parent));
    for (const int i : old.ChildrenOf(old_parent)) {
        const bool has_states = std::any_of(old.groups_.begin() + i, old.groups_.begin() + old[i].Next,
                                            std::mem_fn(&TqvDataGroupInfo::HasState));
        const int found = has_states ? finder.Find(old[i].Value) : -1;
        if (found < 0)
            continue;
        (*this)[found].IsExpanded = old[i].IsExpanded;
        (*this)[found].IsSelected = old[i].IsSelected;
        (*this)[found].IsAnchor = old[i].IsAnchor;
        if (!old.IsDeepest(old[i]))
            TakeOverChildren(old, i, found);
    }
}

}  // namespace kwv

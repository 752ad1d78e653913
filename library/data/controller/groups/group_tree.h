// The groups of a sorted list of records, and the rows that show them: a group has a row, and when it is expanded, so
// does each group or record in it.
//
// The groups lie one after the other, each before those inside it. A group is a part of the list.
#pragma once

#include "library/data/controller/groups/index_range.h"
#include "platform/values/variant.h"

#include <functional>
#include <span>
#include <vector>

namespace kwv {

struct TqvDataGroupInfo {
    int Level = 0;  // 0: outermost
    int First = 0;  // the place of its first record in the list
    bool IsExpanded = false;
    bool IsSelected = false;              // this and the next only while the rows are being changed
    bool IsAnchor = false;                // of the selection
    Variant Value = {};                   // that its records have in common, and by which it is found again
    std::vector<Variant> Summaries = {};  // empty until they are calculated
    int Rank = 0;                         // in the order of the values, while the groups stand in another one

    bool HasState() const { return IsExpanded || IsSelected || IsAnchor; }

    // What Number() finds out.
    int End = 0;  // behind its last record
    int Parent = -1;
    int Next = 0;  // the first group behind it that isn't inside it
    int Row = 0;   // of a hidden group: that of the collapsed one around it
    bool IsVisible = false;
};

class GroupTree {
public:
    int Levels() const { return levels_; }  // 0: nothing is grouped
    int Count() const { return int(groups_.size()); }
    TqvDataGroupInfo& operator[](int index) { return groups_[std::size_t(index)]; }
    const TqvDataGroupInfo& operator[](int index) const { return groups_[std::size_t(index)]; }
    auto begin() { return groups_.begin(); }
    auto end() { return groups_.end(); }
    bool IsDeepest(const TqvDataGroupInfo& group) const { return group.Level == levels_ - 1; }

    // Takes for each record the first level at which it differs from the one before it. Number() has to follow.
    void Build(int levels, std::span<const std::uint16_t> differences);
    void Clear() { *this = {}; }

    int DifferenceAt(int place) const;  // of that record from the one before it

    // One record comes or goes. Number() has to follow.
    void InsertRecord(int at, int difference, int difference_of_next);
    void RemoveRecord(int at, int difference_of_next);  // from the record that is then before it

    // Finds out again how the groups lie and which rows they have.
    void Number(int record_count);
    int RowCount() const { return row_count_; }

    int GroupOfRow(int row) const;       // the row's own group, or the one that its record is in
    int GroupOfRecord(int place) const;  // the innermost one
    int RowOfPlace(int place) const;     // the record's own row; −1 when a collapsed group hides it
    bool IsInside(int group, int around) const { return around <= group && group < (*this)[around].Next; }

    // What some rows show.
    struct Shown {
        std::vector<IndexRange> Places;
        std::vector<int> Groups;
    };
    Shown ShownIn(const std::vector<IndexRange>& rows) const;

    // Selected rows are carried over a change by these two. The first marks the groups among them and answers the
    // places of the others. The second takes the marks away and answers the rows of all that are still to be seen.
    std::vector<IndexRange> MarkSelection(const std::vector<IndexRange>& rows);
    std::vector<IndexRange> TakeSelection(const std::vector<IndexRange>& places);

    // Changes the order of the groups inside each group, and that of the list with it. Equal ones stay as they are.
    using GroupOrder = std::function<std::weak_ordering(const TqvDataGroupInfo& a, const TqvDataGroupInfo& b)>;
    void SortGroups(const GroupOrder& order, std::vector<int>& records);

    // Groups that had a state have it again, if there still is a group of the same values.
    void TakeOverStates(const GroupTree& old);

private:
    using Groups = std::vector<TqvDataGroupInfo>;
    void TakeOverChildren(const GroupTree& old, int old_parent, int parent);
    std::vector<int> ChildrenOf(int group) const;  // of −1: the outermost groups
    void AppendInOrder(int parent, const GroupOrder& order, std::vector<int>& sorted) const;
    Groups TakeStarts(int at);
    void Start(Groups& starts, int at, int level, Groups& known) const;

    Groups groups_;
    int levels_ = 0;
    int row_count_ = 0;
};

}  // namespace kwv

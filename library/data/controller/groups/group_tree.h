// The groups of a sorted list of records, and the rows that show them: a group has a row, and when it is expanded, so
// does each group or record in it.
//
// The groups lie one after the other, each before those inside it. A group is a part of the list.
#pragma once

#include "platform/values/variant.h"

#include <functional>
#include <span>
#include <vector>

namespace kwv {

struct TqvDataGroup {
    int Level = 0;  // 0: outermost
    int First = 0;  // the place of its first record in the list
    bool IsExpanded = false;
    bool IsSelected = false;  // for as long as the groups are being rebuilt
    Variant Value = {};       // by which it is found again; known once it was expanded or selected
    std::vector<Variant> Summaries = {};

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
    TqvDataGroup& operator[](int index) { return groups_[std::size_t(index)]; }
    const TqvDataGroup& operator[](int index) const { return groups_[std::size_t(index)]; }
    bool IsDeepest(const TqvDataGroup& group) const { return group.Level == levels_ - 1; }

    // Differences: for each record the first level at which it isn't in the group of the one before it.
    void Build(int levels, std::span<const std::uint16_t> differences);
    void Clear() { Build(0, {}); }

    int DifferenceAt(int place) const;  // of that record from the one before it

    // One record comes or goes. Number() has to follow.
    void InsertRecord(int at, int difference, int difference_of_next);
    void RemoveRecord(int at, int difference_of_next);  // from the record that is then before it

    // Finds out again how the groups lie and which rows they have.
    void Number(int record_count);
    int RowCount() const { return row_count_; }

    int GroupOfRow(int row) const;       // the row's own group, or the one that its record is in
    int GroupOfRecord(int place) const;  // the innermost one
    bool IsInside(int group, int around) const { return around <= group && group < (*this)[around].Next; }

    // Changes the order of the groups inside each group, and that of the list with it. Equal ones stay as they are.
    using GroupOrder = std::function<std::weak_ordering(const TqvDataGroup& a, const TqvDataGroup& b)>;
    void SortGroups(const GroupOrder& order, std::vector<int>& records);

    // Expanded and selected groups are so again, if there still is a group of the same values.
    using ValueOfGroup = std::function<Variant(const TqvDataGroup& group)>;
    void TakeOverStates(const GroupTree& old, const ValueOfGroup& value_of);

private:
    using Groups = std::vector<TqvDataGroup>;
    void TakeOverChildren(const GroupTree& old, int old_parent, int parent, const ValueOfGroup& value_of);
    std::vector<int> ChildrenOf(int group) const;  // of −1: the outermost groups
    void AppendSorted(int parent, const GroupOrder& order, std::span<const int> records, GroupTree& sorted,
                      std::vector<int>& sorted_records) const;
    int FirstChild(int group) const { return group + 1; }  // of −1: the first group of all
    int EndOfChildren(int group) const { return group < 0 ? Count() : (*this)[group].Next; }
    Groups TakeStarts(int at);
    void Start(Groups& starts, int at, int level, Groups& known) const;

    Groups groups_;
    int levels_ = 0;
    int row_count_ = 0;
};

}  // namespace kwv

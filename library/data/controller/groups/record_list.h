// The records that a control shows, in their order, and their groups.
#pragma once

#include "library/data/controller/groups/group_tree.h"
#include "library/data/controller/order/record_order.h"
#include "library/data/controller/table/record_shift.h"
#include "library/data/storage/bits.h"

namespace kwv {

// A record in edit keeps its place: directly before the one that followed it when editing began. It stays in its group
// all the same, which is that of its former values, or for a new record that of its neighbour.
struct EditedRecord {
    int Record = NoRecord;
    int Previous = NoRecord;  // set when it was the last one, and stays it
    int Next = NoRecord;
    int SavedCopy = NoRecord;  // its former values
};

// Where each record belongs.
struct ListRules {
    RecordOrder Order;
    EditedRecord Edited;
    std::function<Variant(int record, int level)> GroupValue;

    // The record whose values decide the groups of this one.
    int StandInFor(int record) const;
};

class RecordList {
public:
    const std::vector<int>& Records() const;
    int Count() const { return int(records_.size()); }
    int operator[](int place) const;
    int PlaceOf(int record) const;  // −1: it isn't shown
    std::vector<int> InAscendingOrder(int record_count) const;

    // From places to a bit for each record, and back.
    Bits RecordsAt(const std::vector<IndexRange>& places, int record_count) const;
    std::vector<IndexRange> PlacesOf(const Bits& records) const;

    GroupTree Groups;

    // Records get other numbers and stay at their places. A deleted one is −1 until the list is changed below.
    void Shift(const RecordShift& shift);

    // These records, or all, in ascending order and without groups.
    void Assign(const Bits& records);
    void AssignAll(int record_count);

    // Sorts and groups the assigned records.
    void Sort(const ListRules& rules);

    // Puts changed and new records in their places, or out of the list, and drops the deleted ones. Their groups lose
    // their summaries. Answers whether other records are shown than before.
    using IsAccepted = std::function<bool(int record)>;
    bool Replace(std::vector<int> changed, const IsAccepted& is_accepted, const ListRules& rules);

    // The groups stand in the order of their values until they are given another, and again after Sort and Replace.
    void SortGroups(const GroupTree::GroupOrder& order);
    void RestoreGroupOrder();
    bool HasReorderedGroups() const { return has_reordered_groups_; }

private:
    void CatchUp() const;
    void ForgetPlaces() const;
    void Assigned();
    void GiveGroupsValues(const ListRules& rules);
    std::vector<int> PlacesLeft(const std::vector<int>& moving) const;
    bool MayLoseStates(const std::vector<int>& left) const;
    void ForgetSummariesAround(int place);
    int Insert(int record, const ListRules& rules);  // answers its place
    void Remove(int place);
    void InsertAll(const std::vector<int>& records, const ListRules& rules);
    void RemoveAll(const std::vector<int>& places);
    int SortedPlaceFor(int record, const RecordOrder& order) const;
    int PlaceForEdited(const ListRules& rules) const;

    // Shifts are applied when the records are asked for, so that deleting many of them takes one walk over the list.
    mutable std::vector<int> records_;
    mutable std::vector<RecordShift> shifts_;
    mutable std::vector<int> places_;  // of each record; empty until many have been looked for
    mutable int searches_ = 0;
    mutable int last_found_ = 0;  // a place: mostly the focused record is looked for, again and again
    bool has_reordered_groups_ = false;
};

}  // namespace kwv

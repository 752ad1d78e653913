// The records that a control shows, in their order, and their groups.
#pragma once

#include "library/data/controller/groups/group_tree.h"
#include "library/data/controller/order/record_order.h"

namespace kwv {

constexpr int NoRecord = std::numeric_limits<int>::min();  // −1, −2 … are internal records

// A record in edit keeps its place: directly before the one that followed it when editing began. In groups it counts
// with the values that it had then.
struct EditedRecord {
    int Record = NoRecord;
    int Previous = NoRecord;  // set when it was the last one, and stays it
    int Next = NoRecord;
    int SavedCopy = NoRecord;  // its former values
};

// Those whose bits are set.
std::vector<int> RecordsIn(const Bits& bits);

class RecordList {
public:
    const std::vector<int>& Records() const { return records_; }
    int Count() const { return int(records_.size()); }
    int operator[](int place) const { return records_[std::size_t(place)]; }
    int PlaceOf(int record) const;  // −1: it isn't shown

    GroupTree Groups;

    void Assign(std::vector<int> records);  // in ascending order
    std::vector<int> InAscendingOrder() const;

    // Of the assigned records. A handler's exception leaves them as they are, without groups.
    void Sort(const RecordOrder& order, const EditedRecord& edited);

    void SortGroups(const GroupTree::GroupOrder& order);

    // Puts records that have changed in their places, or out of the list. All others stand as Sort left them. Answers
    // whether other records are shown than before.
    using IsAccepted = std::function<bool(int record)>;
    bool Replace(std::span<const int> changed, const IsAccepted& is_accepted, const RecordOrder& order,
                 const EditedRecord& edited);

private:
    void ForgetSummaries(std::span<const int> records);
    void Insert(int record, const RecordOrder& order, const EditedRecord& edited);
    void Remove(int place, const RecordOrder& order, const EditedRecord& edited);
    int PlaceFor(int record, const RecordOrder& order, const EditedRecord& edited) const;

    std::vector<int> records_;
    mutable std::vector<int> places_;  // of each record; empty until many have been looked for
    mutable int searches_ = 0;
};

}  // namespace kwv

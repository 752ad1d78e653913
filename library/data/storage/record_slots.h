// Where the values of each record lie in the columns. A slot stays where it is while records before it come and go.
#pragma once

#include "library/data/storage/gap_list.h"
#include <vector>

namespace kwv {

class RecordSlots {
public:
    int Count() const { return count_; }
    int SlotCount() const { return count_ + int(free_.size()); }  // those of the records and the free ones among them

    // Record 5 lies in slot 5 and so on. True until one comes or goes before others.
    bool AreInOrder() const { return slots_.Count() == 0; }

    int operator[](int record) const { return AreInOrder() ? record : slots_[record]; }

    int Insert(int record);   // answers its slot
    void Remove(int record);  // its slot is free for the next one
    void Reset(int count);    // so many, in order

private:
    void LeaveOrder();

    GapList slots_;  // empty while all are in order
    std::vector<int> free_;
    int count_ = 0;
};

}  // namespace kwv

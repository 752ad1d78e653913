// Where the values of each record lie in the columns. A slot stays where it is while records before it come and go.
#pragma once

#include <cstdint>
#include <vector>

namespace kwv {

class RecordSlots {
public:
    int Count() const { return count_; }
    int SlotCount() const { return count_ + int(free_.size()); }  // those of the records and the free ones among them

    // Record 5 lies in slot 5 and so on. True until one comes or goes before others.
    bool AreInOrder() const { return slots_.empty(); }

    int operator[](int record) const {
        if (AreInOrder())
            return record;
        return slots_[record < gap_ ? record : record + GapLength()];
    }

    int Insert(int record);   // answers its slot
    void Remove(int record);  // its slot is free for the next one
    void Reset(int count);    // so many, in order

private:
    int GapLength() const { return int(slots_.size()) - count_; }
    void LeaveOrder();
    void MoveGap(int record);

    // Empty while all are in order. The unused places are kept together where records last came or went.
    std::vector<std::int32_t> slots_;
    std::vector<std::int32_t> free_;
    int gap_ = 0;
    int count_ = 0;
};

}  // namespace kwv

// Where the values of each record lie in the columns. A slot stays where it is while records before it come and go.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

class RecordSlots {
public:
    int Count() const { return count_; }
    bool AreInOrder() const { return slots_.empty(); }        // record 5 lies in slot 5: true until one is inserted or
                                                              // deleted before others
    int operator[](int record) const {
        if (AreInOrder())
            return record;
        return slots_[std::size_t(record < gap_ ? record : record + GapLength())];
    }

    int SlotCount() const { return count_ + int(free_.size()); }   // no slot in use is above these

    int Insert(int record);                                   // answers its slot
    void Remove(int record);                                  // its slot is free for the next one
    void Reset(int count);                                    // so many, in order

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

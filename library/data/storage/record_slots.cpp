#include "library/data/storage/record_slots.h"

namespace kwv {

int RecordSlots::Insert(int record) {
    if (AreInOrder() && record == count_)
        return count_++;
    LeaveOrder();
    int slot = SlotCount();
    if (!free_.empty()) {
        slot = free_.back();
        free_.pop_back();
    }
    slots_.Insert(record, slot);
    ++count_;
    return slot;
}

void RecordSlots::Remove(int record) {
    if (AreInOrder() && record == count_ - 1) {
        --count_;
        return;
    }
    LeaveOrder();
    free_.push_back((*this)[record]);
    slots_.Remove(record);
    --count_;
    if (count_ == 0)
        Reset(0);
}

void RecordSlots::Reset(int count) {
    slots_ = {};
    free_.clear();

    count_ = count;
}

void RecordSlots::LeaveOrder() {
    if (AreInOrder())
        slots_ = GapList::Ascending(count_);
}

}  // namespace kwv

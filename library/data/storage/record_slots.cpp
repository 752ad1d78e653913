#include "library/data/storage/record_slots.h"

#include <algorithm>
#include <numeric>

namespace kwv {

namespace {

constexpr int FewSlots = 8;

}  // namespace

int RecordSlots::Insert(int record) {
    if (AreInOrder() && record == count_)
        return count_++;
    LeaveOrder();
    int slot = SlotCount();
    if (!free_.empty()) {
        slot = free_.back();
        free_.pop_back();
    }
    if (GapLength() == 0) {
        slots_.resize(count_ + count_ / 2 + FewSlots);
        gap_ = count_;
    }
    MoveGap(record);
    slots_[gap_++] = slot;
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
    MoveGap(record);
    --count_;
    if (count_ == 0)
        Reset(0);
}

void RecordSlots::Reset(int count) {
    slots_.clear();
    free_.clear();
    gap_ = 0;
    count_ = count;
}

void RecordSlots::LeaveOrder() {
    if (!AreInOrder())
        return;
    slots_.resize(count_);
    std::iota(slots_.begin(), slots_.end(), 0);
    gap_ = count_;
}

// The gap then begins at the place of that record.
void RecordSlots::MoveGap(int record) {
    const auto gap = slots_.begin() + gap_, gap_end = gap + GapLength(), place = slots_.begin() + record;
    if (record < gap_)
        std::move_backward(place, gap, gap_end);
    else
        std::move(gap_end, gap_end + (record - gap_), gap);
    gap_ = record;
}

}  // namespace kwv

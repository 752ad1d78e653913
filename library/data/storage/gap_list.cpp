#include "library/data/storage/gap_list.h"

#include <algorithm>
#include <numeric>

namespace kwv {

GapList GapList::Ascending(int count) {
    std::vector<int> numbers(std::size_t(count), 0);
    std::iota(numbers.begin(), numbers.end(), 0);
    return GapList(std::move(numbers));
}

std::vector<int> GapList::All() const {
    std::vector<int> all(numbers_.begin(), numbers_.begin() + gap_);
    all.insert(all.end(), numbers_.begin() + gap_ + gap_length_, numbers_.end());
    return all;
}

void GapList::Insert(int index, int number) {
    constexpr int FewNumbers = 8;
    MoveGap(index);
    if (gap_length_ == 0) {
        gap_length_ = Count() / 2 + FewNumbers;
        numbers_.insert(numbers_.begin() + gap_, std::size_t(gap_length_), 0);
    }
    numbers_[std::size_t(gap_++)] = number;
    --gap_length_;
}

void GapList::Remove(int index, int count) {
    MoveGap(index);
    gap_length_ += count;
}

// The gap then begins at that index.
void GapList::MoveGap(int index) {
    const auto gap = numbers_.begin() + gap_, gap_end = gap + gap_length_;
    if (gap_length_ > 0 && index < gap_)
        std::move_backward(numbers_.begin() + index, gap, gap_end);
    else if (gap_length_ > 0)
        std::move(gap_end, gap_end + (index - gap_), gap);
    gap_ = index;
}

}  // namespace kwv

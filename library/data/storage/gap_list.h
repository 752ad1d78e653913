// A list of numbers in a gap buffer: many insertions and removals near each other cost no more than one walk over it.
#pragma once

#include <vector>

namespace kwv {

class GapList {
public:
    GapList() = default;
    explicit GapList(std::vector<int> numbers) : numbers_(std::move(numbers)), gap_(int(numbers_.size())) {}
    static GapList Ascending(int count);  // 0, 1, 2 …

    int Count() const { return int(numbers_.size()) - gap_length_; }
    int operator[](int index) const { return numbers_[std::size_t(index < gap_ ? index : index + gap_length_)]; }
    std::vector<int> All() const;

    void Insert(int index, int number);
    void Remove(int index, int count = 1);

private:
    void MoveGap(int index);

    std::vector<int> numbers_;
    int gap_ = 0, gap_length_ = 0;
};

}  // namespace kwv

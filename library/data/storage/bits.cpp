#include "library/data/storage/bits.h"

#include <algorithm>
#include <bit>
#include <functional>
#include <numeric>

namespace kwv {

void Bits::Resize(int count) {
    words_.resize((std::size_t(count) + WordSize - 1) / WordSize);
    if (const int used = count % WordSize; used != 0 && count < count_)
        words_.back() &= (std::uint64_t(1) << used) - 1;
    count_ = count;
}

int Bits::CountOnes() const {
    return std::transform_reduce(words_.begin(), words_.end(), 0, std::plus(), std::popcount<std::uint64_t>);
}

void Bits::ListOnes(std::vector<int>& indexes) const {
    indexes.resize(std::size_t(CountOnes()));
    int* next = indexes.data();
    for (int first = 0; std::uint64_t word : words_) {
        if (~word == 0) {
            std::iota(next, next + WordSize, first);
            next += WordSize;
        } else {
            for (; word != 0; word &= word - 1)
                *next++ = first + std::countr_zero(word);
        }
        first += WordSize;
    }
}

Bits& Bits::operator&=(const Bits& other) {
    std::ranges::transform(words_, other.words_, words_.begin(), std::bit_and());
    return *this;
}

Bits& Bits::operator|=(const Bits& other) {
    std::ranges::transform(words_, other.words_, words_.begin(), std::bit_or());
    return *this;
}

Bits Bits::operator~() const {
    Bits others = *this;
    std::ranges::transform(words_, others.words_.begin(), std::bit_not());
    if (const int used = count_ % WordSize; used != 0)
        others.words_.back() &= (std::uint64_t(1) << used) - 1;
    return others;
}

}  // namespace kwv

#include "library/data/storage/bits.h"

#include <algorithm>
#include <functional>

namespace kwv {

void Bits::Resize(int count) {
    words_.resize((std::size_t(count) + WordSize - 1) / WordSize);
    if (const int used = count % WordSize; used != 0 && count < count_)
        words_.back() &= (std::uint64_t(1) << used) - 1;
    count_ = count;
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

#include "library/data/storage/bits.h"

void Bits::Resize(int count) {
    words_.resize((std::size_t(count) + WordSize - 1) / WordSize);
    if (const int used = count % WordSize; used != 0 && count < count_)
        words_.back() &= (std::uint64_t(1) << used) - 1;
    count_ = count;
}

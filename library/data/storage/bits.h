// A row of bits, for loops that take 64 of them at a time.
#pragma once

#include <cstdint>
#include <span>
#include <vector>

namespace kwv {

class Bits {
public:
    static constexpr int WordSize = 64;

    Bits() = default;
    explicit Bits(int count) { Resize(count); }  // all 0

    int Count() const { return count_; }
    void Resize(int count);  // new ones are 0

    bool operator[](int index) const { return words_[std::size_t(index) / WordSize] >> (index % WordSize) & 1; }
    void Set(int index, bool value) {
        std::uint64_t& word = words_[std::size_t(index) / WordSize];
        const std::uint64_t bit = std::uint64_t(1) << (index % WordSize);
        word = value ? word | bit : word & ~bit;
    }

    // Those beyond the count are 0.
    std::span<const std::uint64_t> Words() const { return words_; }

    void SetWord(int index, std::uint64_t word) { words_[std::size_t(index)] = word; }

    int CountOnes() const;
    // Fills a list, whose memory is used again, with the indexes of the bits that are set.
    void ListOnes(std::vector<int>& indexes) const;

    // Of rows of the same length.
    Bits& operator&=(const Bits& other);
    Bits& operator|=(const Bits& other);
    Bits operator~() const;

private:
    std::vector<std::uint64_t> words_;
    int count_ = 0;
};

}  // namespace kwv

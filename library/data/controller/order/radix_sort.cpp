#include "library/data/controller/order/radix_sort.h"

#include <algorithm>
#include <array>
#include <bit>

namespace kwv {

namespace {

constexpr int DigitBits = 11;
constexpr int DigitsAtOnce = 3;         // enough to tell most of a million records apart
constexpr std::size_t FewEntries = 48;  // for these, counting digits costs more than it saves

using Entries = std::span<SortEntry>;

void SortFew(Entries entries) {
    for (std::size_t i = 1; i < entries.size(); ++i) {
        const SortEntry entry = entries[i];
        std::size_t place = i;
        for (; place > 0 && entry.Key < entries[place - 1].Key; --place)
            entries[place] = entries[place - 1];
        entries[place] = entry;
    }
}

using Counts = std::array<std::uint32_t, 1 << DigitBits>;

std::size_t DigitOf(std::uint64_t key, int shift) { return (key >> shift) & (Counts().size() - 1); }

void SortByDigit(Entries from, Entries to, int shift, Counts& places) {
    std::uint32_t place = 0;
    for (std::uint32_t& count : places)
        place += std::exchange(count, place);
    for (const SortEntry& entry : from)
        to[places[DigitOf(entry.Key, shift)]++] = entry;
}

}  // namespace

void SortByKey(Entries entries, Entries room) {
    if (entries.size() <= FewEntries)
        return SortFew(entries);
    std::uint64_t differing = 0;
    for (const SortEntry& entry : entries)
        differing |= entry.Key ^ entries[0].Key;
    if (differing == 0)
        return;

    // The upper digits in which the keys differ, from the lowest of them to the highest.
    const int top = std::bit_width(differing);
    const int low = std::max(0, top - DigitsAtOnce * DigitBits);
    const int digits = (top - low + DigitBits - 1) / DigitBits;
    std::array<Counts, DigitsAtOnce> counts = {};
    for (const SortEntry& entry : entries)
        for (int digit = 0; digit < digits; ++digit)
            ++counts[digit][DigitOf(entry.Key, low + digit * DigitBits)];
    Entries from = entries, to = room.first(entries.size());
    for (int digit = 0; digit < digits; ++digit) {
        SortByDigit(from, to, low + digit * DigitBits, counts[digit]);
        std::swap(from, to);
    }
    if (from.data() != entries.data())
        std::ranges::copy(from, entries.begin());
    if (low == 0)
        return;

    // What they have in common so far is told apart by the lower digits.
    for (std::size_t first = 0, last = 0; first < entries.size(); first = last) {
        for (last = first + 1; last < entries.size() && entries[last].Key >> low == entries[first].Key >> low;)
            ++last;
        if (last - first > 1)
            SortByKey(entries.subspan(first, last - first), room);
    }
}

}  // namespace kwv

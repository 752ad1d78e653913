#include "library/data/controller/order/radix_sort.h"

#include <algorithm>
#include <array>
#include <bit>
#include <numeric>
#include <vector>

namespace kwv {

namespace {

constexpr int DigitBits = 11;
constexpr int DigitsAtOnce = 3;            // enough to tell most of a million records apart
constexpr std::size_t FewEntries = 32;     // for these, counting digits costs more than it saves
constexpr std::size_t ManyEntries = 4096;  // from here on it pays to count several digits at once

using Entries = std::span<SortEntry>;
using Counts = std::array<std::uint32_t, 1 << DigitBits>;

void SortFew(Entries entries) {
    for (std::size_t i = 1; i < entries.size(); ++i) {
        const SortEntry entry = entries[i];
        std::size_t place = i;
        for (; place > 0 && entry.Key < entries[place - 1].Key; --place)
            entries[place] = entries[place - 1];
        entries[place] = entry;
    }
}

// Entries with equal keys are turned twice, and so keep their order.
void Reverse(Entries entries) {
    std::ranges::reverse(entries);
    ForEachRun(entries, [](Entries equal) { std::ranges::reverse(equal); });
}

// Each count becomes the place at which its entries begin.
void CountsToPlaces(std::span<std::uint32_t> counts) {
    std::exclusive_scan(counts.begin(), counts.end(), counts.begin(), 0u);
}

// Entries that are sorted by their upper bits are told apart by those below.
void SortBelow(int bits, Entries entries, Entries room) {
    for (std::size_t first = 0, last = 0; bits > 0 && first < entries.size(); first = last) {
        for (last = first + 1; last < entries.size() && entries[last].Key >> bits == entries[first].Key >> bits;)
            ++last;
        if (last - first > 1)
            SortByKey(entries.subspan(first, last - first), room);
    }
}

// By the highest digit in which the keys differ, which is about as wide as their number.
void SortByTopDigit(Entries entries, Entries room, int top) {
    const int bits = std::min({int(std::bit_width(entries.size())), DigitBits, top}), low = top - bits;
    const auto digit_of = [=](const SortEntry& entry) { return entry.Key >> low & ((1u << bits) - 1); };
    Counts all;
    const std::span<std::uint32_t> counts(all.data(), 1u << bits);
    std::ranges::fill(counts, 0);
    for (const SortEntry& entry : entries)
        ++counts[digit_of(entry)];
    CountsToPlaces(counts);
    for (const SortEntry& entry : entries)
        room[counts[digit_of(entry)]++] = entry;
    std::ranges::copy(room.first(entries.size()), entries.begin());
    SortBelow(low, entries, room);
}

// By the upper digits in which the keys differ, from the lowest of them to the highest.
void SortByTopDigits(Entries entries, Entries room, int top) {
    const int low = std::max(0, top - DigitsAtOnce * DigitBits);
    const int digits = (top - low + DigitBits - 1) / DigitBits;
    const auto digit_of = [=](const SortEntry& entry, int digit) {
        return entry.Key >> (low + digit * DigitBits) & (Counts().size() - 1);
    };
    std::array<Counts, DigitsAtOnce> counts = {};
    for (const SortEntry& entry : entries)
        for (int digit = 0; digit < digits; ++digit)
            ++counts[digit][digit_of(entry, digit)];
    Entries from = entries, to = room.first(entries.size());
    for (int digit = 0; digit < digits; ++digit) {
        CountsToPlaces(counts[digit]);
        for (const SortEntry& entry : from)
            to[counts[digit][digit_of(entry, digit)]++] = entry;
        std::swap(from, to);
    }
    if (from.data() != entries.data())
        std::ranges::copy(from, entries.begin());
    SortBelow(low, entries, room);
}

// Long keys of which there are only a few different ones, as the folders in paths, are counted whole, in a hash table.
// Answers false, and has changed nothing, when there are more.
bool SortFewKeys(Entries entries, Entries room) {
    constexpr int TableBits = 13;
    constexpr std::size_t MostKeys = 1024;
    struct Slot {
        std::uint64_t Key = 0;
        std::uint32_t Count = 0, Place = 0;
    };
    std::vector<Slot> table(1 << TableBits);
    const auto slot_of = [&](std::uint64_t key) -> Slot& {
        std::size_t index = (key ^ key >> 32) * 0x9E3779B97F4A7C15 >> (64 - TableBits);
        while (table[index].Key != key && table[index].Count > 0)
            index = (index + 1) % (1 << TableBits);
        return table[index];
    };
    std::vector<Slot*> used;
    for (const SortEntry& entry : entries)
        if (Slot& slot = slot_of(entry.Key); slot.Count++ == 0) {
            if (used.size() == MostKeys)
                return false;
            slot.Key = entry.Key;
            used.push_back(&slot);
        }
    std::ranges::sort(used, {}, &Slot::Key);
    for (std::uint32_t place = 0; Slot* const slot : used)
        slot->Place = std::exchange(place, place + slot->Count);
    for (const SortEntry& entry : entries)
        room[slot_of(entry.Key).Place++] = entry;
    std::ranges::copy(room.first(entries.size()), entries.begin());
    return true;
}

}  // namespace

void SortByKey(Entries entries, Entries room) {
    if (entries.size() <= FewEntries)
        return SortFew(entries);
    if (std::ranges::is_sorted(entries, std::less(), &SortEntry::Key))
        return;
    if (std::ranges::is_sorted(entries, std::greater(), &SortEntry::Key))
        return Reverse(entries);

    std::uint64_t differing = 0;
    for (const SortEntry& entry : entries)
        differing |= entry.Key ^ entries[0].Key;
    const int top = int(std::bit_width(differing));
    if (entries.size() < ManyEntries)
        SortByTopDigit(entries, room, top);
    else if (top <= DigitBits || !SortFewKeys(entries, room))
        SortByTopDigits(entries, room, top);
}

}  // namespace kwv

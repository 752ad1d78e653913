// Sorts records by a number of 64 bits that each has. Those with equal numbers keep their order.
#pragma once

#include <cstdint>
#include <span>

namespace kwv {

struct SortEntry {  // without initial values: there are millions of them
    std::uint64_t Key;
    std::int32_t Record;
};

// The room is scratch memory, as long as the entries.
void SortByKey(std::span<SortEntry> entries, std::span<SortEntry> room);

// Calls work(part) for each run of entries that have the same key.
template <class Work>
void ForEachRun(std::span<SortEntry> entries, Work&& work) {
    for (std::size_t first = 0, last = 0; first < entries.size(); first = last) {
        for (last = first + 1; last < entries.size() && entries[last].Key == entries[first].Key;)
            ++last;
        work(entries.subspan(first, last - first));
    }
}

}  // namespace kwv

// Finds the places of numbers in a list, for many questions to one list.
#pragma once

#include "library/data/storage/gap_list.h"

#include <cstdint>

namespace kwv {

class NumberPlaces {
public:
    explicit NumberPlaces(const GapList& list);

    // The first place of that number, or −1. It must be the same list, unchanged.
    int Find(const GapList& list, int number) const;

private:
    // Each number, with its place in the lower half. An ascending list needs no such index.
    std::vector<std::uint64_t> sorted_;
};

}  // namespace kwv

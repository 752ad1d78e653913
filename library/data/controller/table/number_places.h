// Finds the places of numbers in a list, for many questions to one list.
#pragma once

#include "library/data/storage/gap_list.h"

#include <utility>

namespace kwv {

class NumberPlaces {
public:
    explicit NumberPlaces(const GapList& list);

    // The first place of that number, or −1. It must be the same list, unchanged.
    int Find(const GapList& list, int number) const;

private:
    std::vector<std::pair<int, int>> sorted_;  // each number and its place; an ascending list needs no such index
};

}  // namespace kwv

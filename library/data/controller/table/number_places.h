// Where each number stands in a list, for many questions to one list.
#pragma once

#include "library/data/controller/order/radix_sort.h"

#include <vector>

namespace kwv {

class NumberPlaces {
public:
    explicit NumberPlaces(const std::vector<int>& numbers);

    // The first place of that number, or −1.
    int Find(int number) const;

private:
    std::vector<SortEntry> sorted_;
};

}  // namespace kwv

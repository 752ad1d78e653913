#include "library/data/controller/table/number_places.h"

#include <algorithm>
#include <ranges>

namespace kwv {

NumberPlaces::NumberPlaces(const GapList& list) {
    int ascending = 1;
    while (ascending < list.Count() && list[ascending - 1] <= list[ascending])
        ++ascending;
    if (ascending >= list.Count())
        return;
    sorted_.reserve(std::size_t(list.Count()));
    for (int place = 0; place < list.Count(); ++place)
        sorted_.emplace_back(list[place], place);
    std::ranges::sort(sorted_);
}

int NumberPlaces::Find(const GapList& list, int number) const {
    if (sorted_.empty()) {
        const auto places = std::views::iota(0, list.Count());
        const auto found = std::ranges::lower_bound(places, number, {}, [&](int place) { return list[place]; });
        return found != places.end() && list[*found] == number ? *found : -1;
    }
    const auto found = std::ranges::lower_bound(sorted_, std::pair(number, 0));
    return found != sorted_.end() && found->first == number ? found->second : -1;
}

}  // namespace kwv

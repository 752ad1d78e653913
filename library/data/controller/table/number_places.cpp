#include "library/data/controller/table/number_places.h"

#include <algorithm>

namespace kwv {

NumberPlaces::NumberPlaces(const std::vector<int>& numbers) : sorted_(numbers.size()) {
    for (int place = 0; const int number : numbers) {
        sorted_[std::size_t(place)] = {std::uint32_t(number), place};
        ++place;
    }
    std::vector<SortEntry> room(sorted_.size());
    SortByKey(sorted_, room);
}

int NumberPlaces::Find(int number) const {
    const auto found = std::ranges::lower_bound(sorted_, std::uint32_t(number), {}, &SortEntry::Key);
    return found != sorted_.end() && found->Key == std::uint32_t(number) ? found->Record : -1;
}

}  // namespace kwv

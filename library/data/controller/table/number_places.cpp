#include "library/data/controller/table/number_places.h"

#include <algorithm>
#include <ranges>

namespace kwv {

namespace {

constexpr int HalfBits = 32;

constexpr std::uint64_t Entry(int number, int place) {
    return std::uint64_t(std::uint32_t(number)) << HalfBits | std::uint32_t(place);
}

}  // namespace

NumberPlaces::NumberPlaces(const GapList& list) {
    int ascending = 1;
    while (ascending < list.Count() && list[ascending - 1] <= list[ascending])
        ++ascending;
    if (ascending >= list.Count())
        return;
    sorted_.reserve(std::size_t(list.Count()));
    for (int place = 0; place < list.Count(); ++place)
        sorted_.push_back(Entry(list[place], place));
    std::ranges::sort(sorted_);
}

int NumberPlaces::Find(const GapList& list, int number) const {
    if (sorted_.empty()) {
        const auto places = std::views::iota(0, list.Count());
        const auto found = std::ranges::lower_bound(places, number, {}, [&](int place) { return list[place]; });
        return found != places.end() && list[*found] == number ? *found : -1;
    }
    const auto found = std::ranges::lower_bound(sorted_, Entry(number, 0));
    const bool is_there = found != sorted_.end() && *found >> HalfBits == std::uint32_t(number);
    return is_there ? int(std::uint32_t(*found)) : -1;
}

}  // namespace kwv

#include "platform/windows/press_count.h"

#include <utility>

namespace kwv {

int PressCount::NumberOf(const Press& press, Limits limits) const {
    const TPoint way = press.At - last_.At;
    const bool goes_on = number_ > 0 && press.Button == last_.Button && press.Time - last_.Time <= limits.Time &&
                         std::abs(way.X) <= limits.Distance && std::abs(way.Y) <= limits.Distance;
    return !goes_on ? 1 : number_ == 2 ? 3 : 2;
}

void PressCount::Take(const Press& press, int number) {
    last_ = press;
    number_ = number;
}

bool PressCount::StandsForBoth(bool is_second, std::int64_t time, Limits limits) {
    const std::int64_t first = std::exchange(first_of_qt_, is_second ? 0 : time);
    return is_second && !(first > 0 && time >= first && time - first <= limits.Time);
}

}  // namespace kwv

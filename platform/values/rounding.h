// The two ways in which whole numbers are made: geometry rounds halves away from zero, values round them to the even
// neighbour.
#pragma once

#include <cmath>
#include <cstdint>
#include <limits>

namespace kwv {

// number * numerator / divisor in 64 bits, halves away from zero. -1 when the divisor is 0 or the result is too large.
constexpr int MulDiv(int number, int numerator, int divisor) {
    if (divisor == 0)
        return -1;
    const std::int64_t product = std::int64_t(number) * numerator;
    const std::int64_t size = divisor < 0 ? -std::int64_t(divisor) : divisor;
    const std::int64_t amount = ((product < 0 ? -product : product) + size / 2) / size;
    const std::int64_t result = (product < 0) == (divisor < 0) ? amount : -amount;
    const bool fits = result >= std::numeric_limits<int>::min() && result <= std::numeric_limits<int>::max();
    return fits ? int(result) : -1;
}

// The value must lie within 64 bits.
inline std::int64_t RoundHalfEven(double value) { return std::llrint(value); }

}  // namespace kwv

#include "library/data/values/extended_float.h"

#include <cmath>

namespace kwv {

namespace {

// A mantissa of 64 bits with its first one, then sign and exponent.
constexpr int MantissaBits = 64;
constexpr int ExponentOfOne = 16383;
constexpr std::uint16_t NotFinite = 0x7FFF;
constexpr std::uint16_t SignBit = 0x8000;
constexpr std::uint64_t Infinity = std::uint64_t(1) << 63, NotANumber = std::uint64_t(3) << 62;

}  // namespace

void WriteStreamExtended(TStream& stream, double value) {
    std::uint64_t mantissa = 0;
    std::uint16_t exponent = 0;
    if (!std::isfinite(value)) {
        mantissa = std::isnan(value) ? NotANumber : Infinity;
        exponent = NotFinite;
    } else if (value != 0) {
        int power = 0;
        mantissa = std::uint64_t(std::ldexp(std::frexp(std::abs(value), &power), MantissaBits));
        exponent = std::uint16_t(power - 1 + ExponentOfOne);
    }
    stream.WriteNumber(mantissa);
    stream.WriteNumber(std::uint16_t(std::signbit(value) ? exponent | SignBit : exponent));
}

double ReadStreamExtended(TStream& stream) {
    const auto mantissa = stream.ReadNumber<std::uint64_t>();
    const auto sign_and_exponent = stream.ReadNumber<std::uint16_t>();
    const int exponent = sign_and_exponent & NotFinite;
    double value = std::ldexp(double(mantissa), exponent - ExponentOfOne - (MantissaBits - 1));
    if (exponent == NotFinite)
        value = mantissa == Infinity ? HUGE_VAL : NAN;
    return sign_and_exponent & SignBit ? -value : value;
}

}  // namespace kwv

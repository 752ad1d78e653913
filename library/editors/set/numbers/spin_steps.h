// The arithmetic of a spin editor: where one step leads from a value. It knows no window and no text.
#pragma once

#include "platform/base/names_of.h"
#include "platform/values/variant.h"

#include <limits>

namespace kwv {

// The numbers are the indexes of the spin buttons too.
enum class TqvSpinKind : std::uint8_t { Decrement, Increment, LargeDecrement, LargeIncrement };
constexpr bool IsIncreasing(TqvSpinKind kind) { return int(kind) % 2 == 1; }
constexpr bool IsLarge(TqvSpinKind kind) { return kind >= TqvSpinKind::LargeDecrement; }

enum class TqvSpinEditValueType : std::uint8_t { Int, Float };
template <>
struct NamesOf<TqvSpinEditValueType> {
    static constexpr const char* Names[] = {"vtInt", "vtFloat"};
};

// Holds every double and every 64-bit integer exactly, and the sum of two such integers.
using SpinNumber = long double;
static_assert(std::numeric_limits<SpinNumber>::digits >= 64);

// The value must be numeric.
SpinNumber SpinNumberOf(const Variant& value);
// The limits of a type.
SpinNumber HighestSpinNumber(TqvSpinEditValueType type);
SpinNumber LowestSpinNumber(TqvSpinEditValueType type);
bool IsInValueTypeRange(TqvSpinEditValueType type, SpinNumber number);
// The nearest number that the type has. Halves go to the even neighbour.
SpinNumber RoundToValueType(TqvSpinEditValueType type, SpinNumber number);
// The same as an Int64 or a Double.
Variant ConvertToValueType(TqvSpinEditValueType type, SpinNumber number);

// What becomes of a step that would leave the range.
enum class SpinBoundsMode : std::uint8_t { Refuse, Clamp, Wrap };

struct SpinRange {
    TqvSpinEditValueType Type = TqvSpinEditValueType::Int;
    SpinNumber Min = 0, Max = 0;
    SpinBoundsMode Mode = SpinBoundsMode::Clamp;

    bool Contains(SpinNumber number) const { return number >= Min && number <= Max; }
};

// The value after a step, or nothing when it stays. Fractions are added decimally, so that steps of 0.1 leave no dust.
// A value outside the range jumps to its nearer end when the kind leads towards it.
std::optional<SpinNumber> CalculateSpinValue(SpinNumber value, TqvSpinKind kind, SpinNumber step,
                                             const SpinRange& range);

}  // namespace kwv

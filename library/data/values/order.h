// How values stand to each other: as conditions and keys ask for it, and as lists are sorted.
#pragma once

#include "platform/values/variant.h"

#include <cmath>

namespace kwv {

// Below 0, 0 or above 0. Empty comes before Null, Null before all others, a single value before an array, a shorter
// array before a longer one. What can't be compared, such as a word and a number, answers −1 whichever comes first: for
// sorting there is SortOrder.
int CompareVariants(const Variant& a, const Variant& b);
bool VariantsEqual(const Variant& a, const Variant& b);

// Whether an editor shows the same for both: True equals the text "True".
bool VariantsEquivalent(const Variant& a, const Variant& b);

// No value or an empty text.
bool IsSoftNullVariant(const Variant& value);

// The floating value NaN. It equals itself here, and comes before all numbers.
inline bool IsNotANumber(const Variant& value) {
    return (value.Type() == Variant::Kind::Double || value.Type() == Variant::Kind::Single) &&
           std::isnan(value.ToDouble());
}

// The order in which lists are sorted. It places any two values: Empty, Null, not a number, numbers and dates, texts,
// and then what has no order of its own.
std::weak_ordering SortOrder(const Variant& a, const Variant& b);
inline std::weak_ordering SortOrder(double a, double b) {
    if (std::isnan(a) || std::isnan(b))
        return std::isnan(b) <=> std::isnan(a);
    return a < b ? std::weak_ordering::less : a > b ? std::weak_ordering::greater : std::weak_ordering::equivalent;
}

// A date as a number that always grows with time. Days before 1899 count their hours away from zero, so that −1.75
// is later than −1.25.
inline double TimeLine(TDateTime value) { return value < 0 ? 2 * std::trunc(value) - value : value; }

}  // namespace kwv

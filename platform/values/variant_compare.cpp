#include "platform/values/variant.h"

#include <cmath>

namespace kwv {

namespace {

using Kind = Variant::Kind;
using Order = std::optional<std::partial_ordering>;

bool IsWhole(const Variant& value) { return value.IsInteger() || value.Type() == Kind::Boolean; }
bool IsReal(const Variant& value) { return value.Type() == Kind::Single || value.Type() == Kind::Double; }

// Not through double: 2^53 + 1 isn't 2^53.
std::partial_ordering CompareExactly(std::int64_t whole, double real) {
    constexpr double Limit = 0x1p63;
    if (std::isnan(real))
        return std::partial_ordering::unordered;
    if (real >= Limit || real < -Limit)
        return 0 <=> real;
    const double cut = std::trunc(real);
    const std::partial_ordering order = whole <=> std::int64_t(cut);
    return order != 0 ? order : cut <=> real;
}

// Fractions such as 0.1 have no exact double, so amounts and decimals meet a double as their nearest one.
Order CompareNumbers(const Variant& a, const Variant& b) {
    if (IsWhole(a) && IsWhole(b))
        return a.ToInt64() <=> b.ToInt64();
    if (IsWhole(a) && IsReal(b))
        return CompareExactly(a.ToInt64(), b.ToDouble());
    if (IsReal(a) && IsWhole(b))
        return 0 <=> CompareExactly(b.ToInt64(), a.ToDouble());
    if (IsReal(a) || IsReal(b)) {
        const auto left = a.TryToDouble();
        const auto right = b.TryToDouble();
        return left && right ? Order(*left <=> *right) : std::nullopt;
    }
    if (a.Type() == Kind::Currency && b.Type() == Kind::Currency)
        return a.ToCurrency() <=> b.ToCurrency();
    const auto left = a.TryToDecimal();
    const auto right = b.TryToDecimal();
    return left && right ? Order(*left <=> *right) : std::nullopt;
}

Order CompareDates(const Variant& a, const Variant& b) {
    if (a.Type() == Kind::TimeStamp && b.Type() == Kind::TimeStamp)
        return a.ToTimeStamp() <=> b.ToTimeStamp();
    const auto left = a.TryToDate();
    const auto right = b.TryToDate();
    return left && right ? Order(*left <=> *right) : std::nullopt;
}

Order CompareArrays(const Variant::Array& a, const Variant::Array& b) {
    if (a.size() != b.size())
        return a.size() <=> b.size();
    for (std::size_t i = 0; i < a.size(); ++i)
        if (const Order order = CompareValues(a[i], b[i]); order != std::partial_ordering::equivalent)
            return order;
    return std::partial_ordering::equivalent;
}

}  // namespace

std::optional<std::partial_ordering> CompareValues(const Variant& a, const Variant& b) {
    if (!a.HasValue() || !b.HasValue())
        return std::min(a.Type(), Kind::Boolean) <=> std::min(b.Type(), Kind::Boolean);
    if (a.IsText() && b.IsText())
        return a.ToString().compare(b.ToString()) <=> 0;
    if (a.IsDate() || b.IsDate())
        return CompareDates(a, b);
    if (a.Type() != b.Type())
        return CompareNumbers(a, b);
    switch (a.Type()) {
        case Kind::Array: return CompareArrays(a.ToArray(), b.ToArray());
        case Kind::Bytes: return a.ToBytes().compare(b.ToBytes()) <=> 0;
        case Kind::Object:
            return a.ToObject() == b.ToObject() ? Order(std::partial_ordering::equivalent) : std::nullopt;
        default: return CompareNumbers(a, b);
    }
}

bool operator==(const Variant& a, const Variant& b) { return CompareValues(a, b) == std::partial_ordering::equivalent; }

bool Variant::IsSameAs(const Variant& other) const {
    if (kind_ != other.kind_)
        return false;
    if (IsArray())
        return std::equal(ToArray().begin(), ToArray().end(), other.ToArray().begin(), other.ToArray().end(),
                          [](const Variant& a, const Variant& b) { return a.IsSameAs(b); });
    const bool both_nan = CompareValues(*this, other) == std::partial_ordering::unordered;
    return both_nan || *this == other;
}

}  // namespace kwv

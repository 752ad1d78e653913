#include "platform/base/errors.h"
#include "platform/values/variant.h"

#include <QtNumeric>
#include <utility>

namespace kwv {

namespace {

using Kind = Variant::Kind;

enum class Operation { Add, Subtract, Multiply };

template <class Number>
Number Calculate(Operation operation, const Number& a, const Number& b) {
    switch (operation) {
        case Operation::Add: return a + b;
        case Operation::Subtract: return a - b;
        default: return a * b;
    }
}

std::optional<std::int64_t> CalculateWhole(Operation operation, std::int64_t a, std::int64_t b) {
    std::int64_t result = 0;
    const bool overflow = operation == Operation::Add        ? qAddOverflow(a, b, &result)
                          : operation == Operation::Subtract ? qSubOverflow(a, b, &result)
                                                             : qMulOverflow(a, b, &result);
    return overflow ? std::nullopt : std::optional(result);
}

// Narrow integers are calculated as Integer, floats and texts as Double, time stamps as Date.
Kind CalculatedKind(const Variant& value) {
    if (value.IsDate())
        return Kind::Date;
    if (value.Type() == Kind::Currency || value.Type() == Kind::Decimal)
        return value.Type();
    if (value.Type() == Kind::Int64)
        return Kind::Int64;
    return value.IsInteger() || value.Type() == Kind::Boolean ? Kind::Integer : Kind::Double;
}

Variant Calculated(Operation operation, const Variant& a, const Variant& b) {
    if (a.IsNull() || b.IsNull())
        return Variant::Null();
    const Kind kind = std::max(CalculatedKind(a), CalculatedKind(b));
    const auto as_doubles = [&] { return Calculate(operation, a.ToDouble(), b.ToDouble()); };

    switch (kind) {
        case Kind::Integer:
        case Kind::Int64: {
            const auto result = CalculateWhole(operation, a.ToInt64(), b.ToInt64());
            if (!result)
                return as_doubles();
            const bool is_short = kind == Kind::Integer && std::in_range<std::int32_t>(*result);
            return is_short ? Variant(std::int32_t(*result)) : Variant(*result);
        }
        case Kind::Currency:
            if (operation != Operation::Multiply) {
                const auto sum =
                    CalculateWhole(operation, a.ToCurrency().TenThousandths, b.ToCurrency().TenThousandths);
                return sum ? Variant(Currency{*sum}) : as_doubles();
            }
            [[fallthrough]];
        case Kind::Decimal: return Variant(Calculate(operation, a.ToDecimal(), b.ToDecimal())).As(kind);
        case Kind::Date: {
            const bool is_span = operation == Operation::Multiply || (operation == Operation::Subtract && b.IsDate());
            return is_span ? Variant(as_doubles()) : Variant(DateValue{as_doubles()});
        }
        default: return as_doubles();
    }
}

}  // namespace

Variant operator+(const Variant& a, const Variant& b) { return Calculated(Operation::Add, a, b); }
Variant operator-(const Variant& a, const Variant& b) { return Calculated(Operation::Subtract, a, b); }
Variant operator*(const Variant& a, const Variant& b) { return Calculated(Operation::Multiply, a, b); }
Variant operator-(const Variant& a) { return Variant(0) - a; }

Variant operator/(const Variant& a, const Variant& b) {
    if (a.IsNull() || b.IsNull())
        return Variant::Null();
    const double divisor = b.ToDouble();
    if (divisor == 0)
        throw EVariantError(u"%1 can't be divided by 0"_tr.arg(a.ToString()));
    const Variant quotient = a.ToDouble() / divisor;
    const bool is_share = a.Type() == Kind::Currency || a.Type() == Kind::Decimal;
    return is_share && b.Type() != a.Type() ? quotient.As(a.Type()) : quotient;
}

}  // namespace kwv

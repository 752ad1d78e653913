#include "library/editors/set/numbers/spin_steps.h"

#include <QLocale>
#include <algorithm>
#include <cmath>
#include <numeric>

namespace kwv {

namespace {

using Type = TqvSpinEditValueType;

constexpr double HighestFloat = 1.7e308;

bool IsWhole(SpinNumber number) { return number == std::trunc(number); }

Decimal ShortestDecimal(SpinNumber number) {
    return DecimalOf(QByteArray::number(double(number), 'E', QLocale::FloatingPointShortest));
}

// A sum that no double can hold is outside every range, and needn't be exact.
SpinNumber Sum(Type type, std::initializer_list<SpinNumber> terms) {
    const SpinNumber binary = std::accumulate(terms.begin(), terms.end(), SpinNumber(0));
    if (type == Type::Int || !(std::abs(binary) <= std::numeric_limits<double>::max()))
        return binary;
    Decimal sum;
    for (const SpinNumber term : terms)
        sum = sum + ShortestDecimal(term);
    return sum.Digits.toDouble();
}

// Max + 1 is Min again. Where that can't be, between fractions, the value begins anew at the other end.
SpinNumber Wrap(SpinNumber value, SpinNumber step, const SpinRange& range) {
    const bool is_up = step > 0;
    if (IsWhole(range.Min) && IsWhole(range.Max) && IsWhole(step))
        step = std::fmod(step, range.Max - range.Min + 1);
    const SpinNumber plain = Sum(range.Type, {value, step});
    const SpinNumber wrapped = is_up ? Sum(range.Type, {value, -range.Max, step, -1, range.Min})
                                     : Sum(range.Type, {value, -range.Min, step, 1, range.Max});
    return range.Contains(plain) ? plain : range.Contains(wrapped) ? wrapped : is_up ? range.Min : range.Max;
}

}  // namespace

// --- the value types

SpinNumber SpinNumberOf(const Variant& value) {
    return value.IsInteger() ? SpinNumber(value.ToInt64()) : SpinNumber(value.ToDouble());
}

SpinNumber HighestSpinNumber(Type type) {
    return type == Type::Int ? SpinNumber(std::numeric_limits<std::int64_t>::max()) : SpinNumber(HighestFloat);
}

SpinNumber LowestSpinNumber(Type type) {
    return type == Type::Int ? SpinNumber(std::numeric_limits<std::int64_t>::min()) : SpinNumber(-HighestFloat);
}

bool IsInValueTypeRange(Type type, SpinNumber number) {
    return number >= LowestSpinNumber(type) && number <= HighestSpinNumber(type);
}

SpinNumber RoundToValueType(Type type, SpinNumber number) {
    if (std::isnan(number))
        return 0;
    number = std::clamp(number, LowestSpinNumber(type), HighestSpinNumber(type));
    return type == Type::Int ? std::nearbyint(number) : SpinNumber(double(number));
}

Variant ConvertToValueType(Type type, SpinNumber number) {
    number = RoundToValueType(type, number);
    return type == Type::Int ? Variant(std::int64_t(number)) : Variant(double(number));
}

// --- a step

std::optional<SpinNumber> CalculateSpinValue(SpinNumber value, TqvSpinKind kind, SpinNumber step,
                                             const SpinRange& range) {
    if (!range.Contains(value)) {
        const bool leads_to_range = IsIncreasing(kind) == (value < range.Min);
        if (!leads_to_range && range.Mode != SpinBoundsMode::Wrap)
            return std::nullopt;
        return IsIncreasing(kind) ? range.Min : range.Max;
    }

    step = RoundToValueType(range.Type, step);
    if (const SpinNumber next = Sum(range.Type, {value, step}); range.Contains(next))
        return next;
    switch (range.Mode) {
        case SpinBoundsMode::Clamp: return step < 0 ? range.Min : range.Max;
        case SpinBoundsMode::Wrap: return Wrap(value, step, range);
        case SpinBoundsMode::Refuse: break;
    }
    return std::nullopt;
}

}  // namespace kwv

#include "library/data/values/order.h"

#include "library/data/values/text_order.h"
#include "platform/base/errors.h"

namespace kwv {

namespace {

using Kind = Variant::Kind;

int Sign(std::partial_ordering order) { return order < 0 ? -1 : order == 0 ? 0 : 1; }

int CompareArrays(const Variant::Array& a, const Variant::Array& b) {
    if (a.size() != b.size())
        return a.size() < b.size() ? -1 : 1;
    for (std::size_t i = 0; i < a.size(); ++i)
        if (const int order = CompareVariants(a[i], b[i]); order != 0)
            return order;
    return 0;
}

// ---- the order of lists ----

enum class Rank { Empty, Null, NotANumber, Number, Text, Bytes, Array, Object };

Rank RankOf(const Variant& value) {
    switch (value.Type()) {
        case Kind::Empty: return Rank::Empty;
        case Kind::Null: return Rank::Null;
        case Kind::Text:
        case Kind::WideText: return Rank::Text;
        case Kind::Bytes: return Rank::Bytes;
        case Kind::Array: return Rank::Array;
        case Kind::Object: return Rank::Object;
        default: return std::isnan(value.TryToDouble().value_or(NAN)) ? Rank::NotANumber : Rank::Number;
    }
}

std::optional<double> FloatingNumber(const Variant& value) {
    if (value.IsDate())
        return TimeLine(value.ToDouble());
    return value.Type() == Kind::Single || value.Type() == Kind::Double ? value.TryToDouble() : std::nullopt;
}

// Numbers of all kinds stand at their nearest double, and those of the same double at their exact value. Were each pair
// compared in its own best way, 0.1 would equal two decimals that differ.
std::weak_ordering OrderOfNumbers(const Variant& a, const Variant& b) {
    if (a.IsInteger() && b.IsInteger())
        return a.ToInt64() <=> b.ToInt64();
    const auto floating_a = FloatingNumber(a), floating_b = FloatingNumber(b);
    const double place_a = floating_a ? *floating_a : a.ToDouble();
    const double place_b = floating_b ? *floating_b : b.ToDouble();
    if (place_a != place_b || (floating_a && floating_b))
        return SortOrder(place_a, place_b);
    const auto exact_a = (floating_a ? Variant(place_a) : a).TryToDecimal();
    const auto exact_b = (floating_b ? Variant(place_b) : b).TryToDecimal();
    return exact_a && exact_b ? *exact_a <=> *exact_b : std::strong_ordering::equal;
}

std::weak_ordering OrderOfArrays(const Variant::Array& a, const Variant::Array& b) {
    if (a.size() != b.size())
        return a.size() <=> b.size();
    return std::lexicographical_compare_three_way(
        a.begin(), a.end(), b.begin(), b.end(),
        [](const Variant& left, const Variant& right) { return SortOrder(left, right); });
}

}  // namespace

int CompareVariants(const Variant& a, const Variant& b) {
    if (a.IsArray() && b.IsArray())
        return CompareArrays(a.ToArray(), b.ToArray());
    if (a.IsArray() || b.IsArray())
        return a.IsArray() ? 1 : -1;
    if (a.IsText() && b.IsText())
        return Sign(CompareOrdinal(a.ToString(), b.ToString()));
    if (a.Type() == Kind::Date || b.Type() == Kind::Date)
        if (const auto left = a.TryToDate(), right = b.TryToDate(); left && right && *left < 0 && *right < 0)
            return Sign(TimeLine(*left) <=> TimeLine(*right));
    const auto order = CompareValues(a, b);
    if (order == std::partial_ordering::unordered)
        return Sign(SortOrder(a, b));
    return order ? Sign(*order) : -1;
}

// Two long texts mostly differ in their length already.
bool VariantsEqual(const Variant& a, const Variant& b) {
    return a.IsText() && b.IsText() ? a.ToString() == b.ToString() : CompareVariants(a, b) == 0;
}

bool VariantsEquivalent(const Variant& a, const Variant& b) {
    const bool is_boolean = a.Type() == Kind::Boolean || b.Type() == Kind::Boolean;
    if (!is_boolean || a.IsNull() || b.IsNull())
        return VariantsEqual(a, b);
    try {
        return a.ToString() == b.ToString();
    } catch (const EVariantError&) {
        return false;
    }
}

bool IsSoftNullVariant(const Variant& value) {
    return !value.HasValue() || (value.IsText() && value.ToString().isEmpty());
}

std::weak_ordering SortOrder(const Variant& a, const Variant& b) {
    const Rank rank = RankOf(a);
    if (const Rank other = RankOf(b); rank != other)
        return rank <=> other;
    switch (rank) {
        case Rank::Number: return OrderOfNumbers(a, b);
        case Rank::Text: return CompareOrdinal(a.ToString(), b.ToString());
        case Rank::Bytes: return a.ToBytes().compare(b.ToBytes()) <=> 0;
        case Rank::Array: return OrderOfArrays(a.ToArray(), b.ToArray());
        case Rank::Object: return std::compare_three_way()(a.ToObject(), b.ToObject());
        default: return std::weak_ordering::equivalent;
    }
}

}  // namespace kwv

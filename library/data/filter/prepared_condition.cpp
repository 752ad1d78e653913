#include "library/data/filter/prepared_condition.h"

#include "library/data/values/order.h"
#include "platform/base/errors.h"

namespace kwv {

using Option = TqvFilterCriteriaOption;

namespace {

bool IsBetween(const Variant& value, const Variant::Array& limits) {
    if (limits.size() != 2)
        throw EVariantError(u"\"Between\" needs two values"_tr);
    return CompareVariants(limits[0], value) <= 0 && CompareVariants(value, limits[1]) <= 0;
}

bool IsOneOf(const Variant& value, const Variant::Array& values) {
    return std::ranges::any_of(values, [&](const Variant& one) { return VariantsEqual(value, one); });
}

}  // namespace

bool FilterRules::IsNullValue(const Variant& value) const {
    return Has(Option::SoftNull) ? IsSoftNullVariant(value) : value.IsNull();
}

Variant FilterRules::Prepared(const Variant& value) const {
    if (!Has(Option::CaseInsensitive))
        return value;
    if (value.IsText())
        return value.ToString().toUpper();
    if (!value.IsArray())
        return value;
    Variant::Array items = value.ToArray();
    for (Variant& item : items)
        item = Prepared(item);
    return items;
}

bool PreparedCondition::Matches(const Variant& record_value) const {
    const Variant value = Rules.Prepared(record_value);
    const bool asks_for_blanks = Operator->Comparison == FilterComparison::Blank;
    if (Rules.Has(Option::IgnoreNull) && !asks_for_blanks && Rules.IsNullValue(value))
        return false;
    // What is not a number lies neither above a limit nor below it.
    const FilterComparison comparison = Operator->Comparison;
    if ((comparison == FilterComparison::Less || comparison == FilterComparison::Greater) && IsNotANumber(value))
        return false;
    try {
        return Compare(value) == Operator->Expected;
    } catch (const EVariantError&) {
        if (!Rules.Has(Option::SoftCompare))
            throw;
        return false;
    }
}

bool PreparedCondition::Compare(const Variant& value) const {
    switch (Operator->Comparison) {
        case FilterComparison::Equal: return CompareVariants(value, Value) == 0;
        case FilterComparison::Less: return CompareVariants(value, Value) < 0;
        case FilterComparison::Greater: return CompareVariants(value, Value) > 0;
        case FilterComparison::Like: return IsLike(value.ToString(), Value.ToString(), Rules.Wildcards);
        case FilterComparison::Between: return IsBetween(value, Value.ToArray());
        case FilterComparison::InList: return IsOneOf(value, Value.ToArray());
        case FilterComparison::Dates: return !Rules.IsNullValue(value) && Dates.Contains(value.ToDate());
        default: return Rules.IsNullValue(value);
    }
}

}  // namespace kwv

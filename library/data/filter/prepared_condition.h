// What a condition asks of the values of its field, made ready to be asked many times.
#pragma once

#include "library/data/filter/filter_operators.h"
#include "library/data/filter/like.h"

#include <QFlags>

namespace kwv {

enum class TqvFilterCriteriaOption {
    CaseInsensitive = 1,          // otherwise small and capital letters differ
    ShowOperatorDescription = 2,  // captions say "equals" where they would have "="
    SoftNull = 4,                 // an empty text is blank as well
    SoftCompare = 8,              // a value that can't be compared doesn't fit; otherwise that is an error
    // Otherwise an empty cell is less than any value, so "less than 100" finds it.
    IgnoreNull = 16,  // blank values fit only "is blank" and "is not blank"
};
Q_DECLARE_FLAGS(TqvFilterCriteriaOptions, TqvFilterCriteriaOption)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvFilterCriteriaOptions)

// How a whole filter compares.
struct FilterRules {
    TqvFilterCriteriaOptions Options;
    LikeWildcards Wildcards;

    bool Has(TqvFilterCriteriaOption option) const { return Options.testFlag(option); }
    bool IsNullValue(const Variant& value) const;
    Variant Prepared(const Variant& value) const;  // in upper case where case doesn't count
};

struct PreparedCondition {
    const FilterOperator* Operator = nullptr;
    Variant Value;  // prepared
    DateRange Dates;
    FilterRules Rules;

    bool Matches(const Variant& record_value) const;  // EVariantError, unless SoftCompare

private:
    bool Compare(const Variant& value) const;
};

}  // namespace kwv

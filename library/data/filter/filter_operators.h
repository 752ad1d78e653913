// What a condition can ask of a value.
#pragma once

#include "library/data/filter/date_span.h"
#include "library/data/filter/filter_strings.h"

namespace kwv {

enum class TqvFilterOperatorKind : std::uint8_t {  // stored by number
    Equal,
    NotEqual,
    Less,
    LessEqual,
    Greater,
    GreaterEqual,
    Like,
    NotLike,
    Between,
    NotBetween,
    InList,
    NotInList,
    Yesterday,
    Today,
    Tomorrow,
    Last7Days,
    LastWeek,
    Last14Days,
    LastTwoWeeks,
    Last30Days,
    LastMonth,
    LastYear,
    Past,
    ThisWeek,
    ThisMonth,
    ThisYear,
    Next7Days,
    NextWeek,
    Next14Days,
    NextTwoWeeks,
    Next30Days,
    NextMonth,
    NextYear,
    Future,
};

enum class FilterComparison : std::uint8_t { Equal, Less, Greater, Like, Between, InList, Dates, Blank };
enum class FilterOperand : std::uint8_t { None, One, Pair, List };

struct FilterOperator {
    TqvFilterOperatorKind Kind;
    const char* Token;  // in expressions; "" where there is only the caption
    StringOf<FilterStrings> Caption;
    bool Expected;  // the answer that the comparison must give: false for "does not equal"
    FilterComparison Comparison;
    FilterOperand Operand;  // what the condition's value is
    DateSpan Span = {};     // for dates
};

std::span<const FilterOperator> FilterOperators();  // by number
const FilterOperator& OperatorOf(TqvFilterOperatorKind kind);

// Takes the place of the condition's own operator when it asks for no value: "equals Null" is "is blank".
const FilterOperator& BlankOperatorOf(TqvFilterOperatorKind kind);  // the same one when it asks for something else

}  // namespace kwv

#include "library/data/filter/filter_operators.h"

namespace kwv {

namespace {

using enum TqvFilterOperatorKind;
using enum FilterOperand;
using enum DateSpan::Units;
using Test = FilterComparison;
constexpr bool Is = true, Not = false;
constexpr int Open = DateSpan::Open;

// clang-format off
constexpr FilterOperator Operators[] = {
    {Equal,        "=",           "qvSFilterOperatorEqual",        Is,  Test::Equal,   One},
    {NotEqual,     "<>",          "qvSFilterOperatorNotEqual",     Not, Test::Equal,   One},
    {Less,         "<",           "qvSFilterOperatorLess",         Is,  Test::Less,    One},
    {LessEqual,    "<=",          "qvSFilterOperatorLessEqual",    Not, Test::Greater, One},
    {Greater,      ">",           "qvSFilterOperatorGreater",      Is,  Test::Greater, One},
    {GreaterEqual, ">=",          "qvSFilterOperatorGreaterEqual", Not, Test::Less,    One},
    {Like,         "LIKE",        "qvSFilterOperatorLike",         Is,  Test::Like,    One},
    {NotLike,      "NOT LIKE",    "qvSFilterOperatorNotLike",      Not, Test::Like,    One},
    {Between,      "BETWEEN",     "qvSFilterOperatorBetween",      Is,  Test::Between, Pair},
    {NotBetween,   "NOT BETWEEN", "qvSFilterOperatorNotBetween",   Not, Test::Between, Pair},
    {InList,       "IN",          "qvSFilterOperatorInList",       Is,  Test::InList,  List},
    {NotInList,    "NOT IN",      "qvSFilterOperatorNotInList",    Not, Test::InList,  List},
    {Yesterday,    "",            "qvSFilterOperatorYesterday",    Is,  Test::Dates,   None, {Days, -1, 0}},
    {Today,        "",            "qvSFilterOperatorToday",        Is,  Test::Dates,   None, {Days, 0, 1}},
    {Tomorrow,     "",            "qvSFilterOperatorTomorrow",     Is,  Test::Dates,   None, {Days, 1, 2}},
    {Last7Days,    "",            "qvSFilterOperatorLast7Days",    Is,  Test::Dates,   None, {Days, -6, 1}},
    {LastWeek,     "",            "qvSFilterOperatorLastWeek",     Is,  Test::Dates,   None, {Weeks, -1, 0}},
    {Last14Days,   "",            "qvSFilterOperatorLast14Days",   Is,  Test::Dates,   None, {Days, -13, 1}},
    {LastTwoWeeks, "",            "qvSFilterOperatorLastTwoWeeks", Is,  Test::Dates,   None, {Weeks, -2, 0}},
    {Last30Days,   "",            "qvSFilterOperatorLast30Days",   Is,  Test::Dates,   None, {Days, -29, 1}},
    {LastMonth,    "",            "qvSFilterOperatorLastMonth",    Is,  Test::Dates,   None, {Months, -1, 0}},
    {LastYear,     "",            "qvSFilterOperatorLastYear",     Is,  Test::Dates,   None, {Years, -1, 0}},
    {Past,         "",            "qvSFilterOperatorPast",         Is,  Test::Dates,   None, {Days, Open, 0}},
    {ThisWeek,     "",            "qvSFilterOperatorThisWeek",     Is,  Test::Dates,   None, {Weeks, 0, 1}},
    {ThisMonth,    "",            "qvSFilterOperatorThisMonth",    Is,  Test::Dates,   None, {Months, 0, 1}},
    {ThisYear,     "",            "qvSFilterOperatorThisYear",     Is,  Test::Dates,   None, {Years, 0, 1}},
    {Next7Days,    "",            "qvSFilterOperatorNext7Days",    Is,  Test::Dates,   None, {Days, 0, 7}},
    {NextWeek,     "",            "qvSFilterOperatorNextWeek",     Is,  Test::Dates,   None, {Weeks, 1, 2}},
    {Next14Days,   "",            "qvSFilterOperatorNext14Days",   Is,  Test::Dates,   None, {Days, 0, 14}},
    {NextTwoWeeks, "",            "qvSFilterOperatorNextTwoWeeks", Is,  Test::Dates,   None, {Weeks, 1, 3}},
    {Next30Days,   "",            "qvSFilterOperatorNext30Days",   Is,  Test::Dates,   None, {Days, 0, 30}},
    {NextMonth,    "",            "qvSFilterOperatorNextMonth",    Is,  Test::Dates,   None, {Months, 1, 2}},
    {NextYear,     "",            "qvSFilterOperatorNextYear",     Is,  Test::Dates,   None, {Years, 1, 2}},
    {Future,       "",            "qvSFilterOperatorFuture",       Is,  Test::Dates,   None, {Days, 1, Open}},
};
// clang-format on
constexpr FilterOperator IsBlank = {Equal, "=", "qvSFilterOperatorIsNull", Is, Test::Blank, None};
constexpr FilterOperator IsNotBlank = {NotEqual, "<>", "qvSFilterOperatorIsNotNull", Not, Test::Blank, None};

consteval bool AreInOrder() {
    for (std::size_t i = 0; i < std::size(Operators); ++i)
        if (std::size_t(Operators[i].Kind) != i)
            return false;
    return true;
}
static_assert(AreInOrder());

}  // namespace

std::span<const FilterOperator> FilterOperators() { return Operators; }
const FilterOperator& OperatorOf(TqvFilterOperatorKind kind) { return Operators[std::size_t(kind)]; }

const FilterOperator& BlankOperatorOf(TqvFilterOperatorKind kind) {
    const FilterOperator& own = OperatorOf(kind);
    if (own.Comparison != Test::Equal && own.Comparison != Test::Like)
        return own;
    return own.Expected ? IsBlank : IsNotBlank;
}

}  // namespace kwv

// The texts of filters: operators, the words between conditions, the special entries of value lists.
#pragma once

#include "library/base/resource_strings.h"

namespace kwv {

inline constexpr ResourceString FilterStrings[] = {
    {"qvSFilterOperatorEqual", "equals"},
    {"qvSFilterOperatorNotEqual", "does not equal"},
    {"qvSFilterOperatorLess", "is less than"},
    {"qvSFilterOperatorLessEqual", "is less than or equal to"},
    {"qvSFilterOperatorGreater", "is greater than"},
    {"qvSFilterOperatorGreaterEqual", "is greater than or equal to"},
    {"qvSFilterOperatorLike", "like"},
    {"qvSFilterOperatorNotLike", "not like"},
    {"qvSFilterOperatorBetween", "between"},
    {"qvSFilterOperatorNotBetween", "not between"},
    {"qvSFilterOperatorInList", "in"},
    {"qvSFilterOperatorNotInList", "not in"},
    {"qvSFilterOperatorYesterday", "is yesterday"},
    {"qvSFilterOperatorToday", "is today"},
    {"qvSFilterOperatorTomorrow", "is tomorrow"},
    {"qvSFilterOperatorLast7Days", "is last 7 days"},
    {"qvSFilterOperatorLastWeek", "is last week"},
    {"qvSFilterOperatorLast14Days", "is last 14 days"},
    {"qvSFilterOperatorLastTwoWeeks", "is last two weeks"},
    {"qvSFilterOperatorLast30Days", "is last 30 days"},
    {"qvSFilterOperatorLastMonth", "is last month"},
    {"qvSFilterOperatorLastYear", "is last year"},
    {"qvSFilterOperatorPast", "is past"},
    {"qvSFilterOperatorThisWeek", "is this week"},
    {"qvSFilterOperatorThisMonth", "is this month"},
    {"qvSFilterOperatorThisYear", "is this year"},
    {"qvSFilterOperatorNext7Days", "is next 7 days"},
    {"qvSFilterOperatorNextWeek", "is next week"},
    {"qvSFilterOperatorNext14Days", "is next 14 days"},
    {"qvSFilterOperatorNextTwoWeeks", "is next two weeks"},
    {"qvSFilterOperatorNext30Days", "is next 30 days"},
    {"qvSFilterOperatorNextMonth", "is next month"},
    {"qvSFilterOperatorNextYear", "is next year"},
    {"qvSFilterOperatorFuture", "is future"},
    {"qvSFilterAndCaption", "and"},
    {"qvSFilterOrCaption", "or"},
    {"qvSFilterNotCaption", "not"},
    {"qvSFilterBlankCaption", "blank"},
    {"qvSFilterOperatorIsNull", "is blank"},
    {"qvSFilterOperatorIsNotNull", "is not blank"},
    {"qvSFilterOperatorBeginsWith", "begins with"},
    {"qvSFilterOperatorDoesNotBeginWith", "does not begin with"},
    {"qvSFilterOperatorEndsWith", "ends with"},
    {"qvSFilterOperatorDoesNotEndWith", "does not end with"},
    {"qvSFilterOperatorContains", "contains"},
    {"qvSFilterOperatorDoesNotContain", "does not contain"},
    {"qvSFilterBoxAllCaption", "(All)"},
    {"qvSFilterBoxCustomCaption", "(Custom...)"},
    {"qvSFilterBoxBlanksCaption", "(Blanks)"},
    {"qvSFilterBoxNonBlanksCaption", "(NonBlanks)"},
};
inline QString FilterString(StringOf<FilterStrings> name) { return GetLibraryResourceString(name); }

}  // namespace kwv

// The ways in which dates are grouped and filtered.
#pragma once

#include "platform/base/names_of.h"

#include <QFlags>
#include <cstdint>

namespace kwv {

// Default is for an item: it does as its view says.
enum class TqvGridDateTimeGrouping : std::uint8_t {
    Default,
    ByDateAndTime,
    RelativeToToday,
    ByHour,
    ByDate,
    ByMonth,
    ByYear,
};
template <>
struct NamesOf<TqvGridDateTimeGrouping> {
    static constexpr const char* Names[] = {"dtgDefault", "dtgByDateAndTime", "dtgRelativeToToday", "dtgByHour",
                                            "dtgByDate",  "dtgByMonth",       "dtgByYear"};
};

// The ranges that the filter popup of a date item offers.
enum class TqvGridDateTimeFilter {
    RelativeDays = 1,
    RelativeDayPeriods = 2,
    RelativeWeeks = 4,
    RelativeMonths = 8,
    RelativeYears = 16,
    PastFuture = 32,
    Months = 64,
    Years = 128,
};
Q_DECLARE_FLAGS(TqvGridDateTimeFilters, TqvGridDateTimeFilter)
Q_DECLARE_OPERATORS_FOR_FLAGS(TqvGridDateTimeFilters)
template <>
struct NamesOf<TqvGridDateTimeFilter> {
    static constexpr const char* Names[] = {
        "dtfRelativeDays",  "dtfRelativeDayPeriods", "dtfRelativeWeeks", "dtfRelativeMonths",
        "dtfRelativeYears", "dtfPastFuture",         "dtfMonths",        "dtfYears"};
};

}  // namespace kwv

#include "library/data/filter/date_span.h"

#include "library/data/dates/date_arithmetic.h"

namespace kwv {

namespace {

TDateTime StartOf(DateSpan::Units unit, int count, TDateTime today) {
    switch (unit) {
        case DateSpan::Weeks: return GetWeekStart(today) + 7 * count;
        case DateSpan::Months: return IncMonth(GetMonthStart(today), count);
        case DateSpan::Years: return IncMonth(GetYearStart(today), 12 * count);
        default: return today + count;
    }
}

}  // namespace

DateRange RangeOf(const DateSpan& span, TDateTime today) {
    DateRange range;
    if (span.Begin != DateSpan::Open)
        range.Begin = StartOf(span.Unit, span.Begin, today);
    if (span.End != DateSpan::Open)
        range.End = StartOf(span.Unit, span.End, today);
    return range;
}

}  // namespace kwv

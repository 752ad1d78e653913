#include "library/data/dates/date_arithmetic.h"

#include "library/data/dates/calendar.h"

namespace kwv {

namespace {

// How many days after the beginning of its week a day lies.
int DaysIntoWeek(TDateTime date, int first_day) {
    const int weekday = DayOfWeek(date) - 1;
    return (weekday - first_day + 7) % 7;
}

}  // namespace

TDateTime GetMinEditDate() { return EncodeDate(100, 1, 1); }

bool IsValidEditDate(TDateTime date) {
    return date == NullDate || (date >= GetMinEditDate() && date < EncodeDate(9999, 12, 31) + 1);
}

TDateTime GetWeekStart(TDateTime date, int first_day) { return DateOf(date) - DaysIntoWeek(date, first_day); }
int GetWeekDayIndex(TDateTime date) { return DaysIntoWeek(date, GetFirstDayOfWeek()); }

TDateTime GetMonthStart(TDateTime date) {
    const DateParts parts = DecodeDate(date);
    return EncodeDate(parts.Year, parts.Month, 1);
}

TDateTime GetMonthEnd(TDateTime date) {
    const DateParts parts = DecodeDate(date);
    const int length = GetCalendarTable(CalendarKind::Gregorian).MonthLength(parts.Year, parts.Month);
    return EncodeDate(parts.Year, parts.Month, length);
}

TDateTime GetYearStart(TDateTime date) { return EncodeDate(DecodeDate(date).Year, 1, 1); }
TDateTime GetYearEnd(TDateTime date) { return EncodeDate(DecodeDate(date).Year, 12, 31); }
TDateTime EndOfDay(TDateTime day) { return DayWithTime(day, EncodeTime(23, 59, 59, 999)); }

int DateToMonthIndex(TDateTime date) {
    const DateParts parts = DecodeDate(date);
    return (parts.Year - 1) * 12 + parts.Month;
}

}  // namespace kwv

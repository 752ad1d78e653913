// The calendars in which a locale can have its dates. Whatever the calendar, a day is a TDateTime; a date that has a
// time keeps it.
//
//     const TqvCalendarTable& thai = GetCalendarTable(CalendarKind::Thai);
//     thai.Decompose(EncodeDate(2024, 1, 1)).Year              // 2567
#pragma once

#include "platform/values/dates.h"

#include <span>

namespace kwv {

struct YearRules;

enum class CalendarKind { Gregorian = 1, Japanese = 3, Taiwan, Korean, Hijri, Thai, Hebrew };  // as Locale() has them

struct CalendarEra {
    int YearsBefore;  // the Gregorian year before its first
    int FirstDay;
};

struct CalendarDate {
    int Era;  // its place among the calendar's eras; -1 counts as the latest
    int Year, Month, Day;
};

struct TqvCalendarTable {
    CalendarKind Kind;
    const YearRules& Years;
    int FirstDay, LastDay;
    std::span<const CalendarEra> Eras;

    bool Accepts(TDateTime date) const;
    CalendarDate Decompose(TDateTime date) const;
    std::optional<TDateTime> Compose(const CalendarDate& date) const;  // none, if there is no such day

    // 0 for a year or a month that doesn't exist.
    int MonthCount(int year, int era = -1) const;
    int MonthLength(int year, int month, int era = -1) const;

    // The same day of another month or year, or else the last one there. They stop at the calendar's ends.
    TDateTime ShiftMonths(TDateTime date, int months) const;
    TDateTime ShiftYears(TDateTime date, int years) const;

    // Weeks begin on first_day, 0 being Sunday. The first of a year is: 0 as the locale has it, 1 that of the first
    // day, 2 the first whole one, 3 the first with four days.
    int WeekNumber(TDateTime date, int first_day, int first_week_rule) const;

private:
    // Dates without eras: in the years that the rules count.
    DateParts Split(TDateTime date) const;
    TDateTime Nearest(DateParts date, TDateTime time) const;
    int YearsBefore(int era) const;
};

const TqvCalendarTable& GetCalendarTable(CalendarKind kind);  // Gregorian, if there is none of that kind
const TqvCalendarTable& GetLocaleCalendarTable();

}  // namespace kwv

// The calendars in which a locale can have its dates. Whatever the calendar, a day is a TDateTime; a date that has a
// time keeps it.
//
//     const TqvCustomCalendarTable& thai = GetCalendarTable(CalendarKind::Thai);
//     thai.Decompose(EncodeDate(2024, 1, 1)).Year              // 2567
#pragma once

#include "platform/values/dates.h"

#include <span>

namespace kwv {

struct YearRules;

enum class CalendarKind { Gregorian = 1, Japanese = 3, Taiwan, Korean, Hijri, Thai, Hebrew };  // as Locale() has them

enum class CalendarAlgorithm { Solar = 1, Lunar, Lunisolar };

struct TqvEra {
    int YearsBefore;  // the Gregorian year before its first
    int FirstDay;
};

struct TqvCalendarDate {
    int Era;  // its place among the calendar's eras; -1 counts as the latest
    int Year, Month, Day;
};

struct TqvCustomCalendarTable {
    CalendarKind Kind;
    const YearRules& Years;
    int FirstDay, LastDay;
    std::span<const TqvEra> Eras;

    CalendarAlgorithm AlgorithmKind() const;
    // The day with which weeks begin by this calendar's own custom; 0 is Sunday. The locale may have another.
    int FirstWeekday() const { return Kind == CalendarKind::Hijri ? 6 : 0; }

    bool Accepts(TDateTime date) const;
    TqvCalendarDate Decompose(TDateTime date) const;
    std::optional<TDateTime> Compose(const TqvCalendarDate& date) const;  // none, if there is no such day

    // 0 for a year or a month that doesn't exist.
    int MonthCount(int year, int era = -1) const;
    int MonthLength(int year, int month, int era = -1) const;
    int YearLength(int year, int era = -1) const;
    // The first day of a year is 1.
    int DayOfYear(TDateTime date) const;
    // 52 or 53 in the solar calendars, by the weekday with which the year begins; else its days divided by seven.
    int WholeWeeksInYear(int year, int era = -1) const;

    // A leap year; the month that it adds or makes longer; and the days that it adds.
    bool IsIntercalaryYear(int year, int era = -1) const;
    bool IsIntercalaryMonth(int year, int month, int era = -1) const;
    bool IsIntercalaryDay(int year, int month, int day, int era = -1) const;

    // They stop at the calendar's ends. In a month that lacks the day, they take its last one.
    TDateTime ShiftDays(TDateTime date, int days) const;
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

const TqvCustomCalendarTable& GetCalendarTable(CalendarKind kind);  // Gregorian, if there is none of that kind
const TqvCustomCalendarTable& GetLocaleCalendarTable();

}  // namespace kwv

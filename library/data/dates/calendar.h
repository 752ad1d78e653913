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

// As Locale() has them. The Gregorian ones differ in the day with which their weeks begin.
enum class CalendarKind {
    Gregorian = 1,
    GregorianUSEnglish,
    Japanese,
    Taiwan,
    Korean,
    Hijri,
    Thai,
    Hebrew,
    GregorianMiddleEastFrench,
    GregorianArabic,
    GregorianTransliteratedEnglish,
    GregorianTransliteratedFrench,
};

enum class CalendarAlgorithm { Solar = 1, Lunar, Lunisolar };

struct TqvEra {
    int EraNumber;
    int FirstYear, LastYear;
    int GregorianOffset;  // added to a year of the era
    int BeginDate;
};

struct TqvCalendarDate {
    int Era;  // its place among the calendar's eras; -1 counts as the latest
    int Year, Month, Day;
};

struct TqvCustomCalendarTable {
    CalendarKind Kind;
    const YearRules& Years;
    int EarliestDate, LatestDate;
    // The day with which weeks begin by this calendar's own custom; 0 is Sunday. The locale may have another.
    int FirstWeekday;
    std::span<const TqvEra> Eras;

    CalendarAlgorithm AlgorithmKind() const;
    TqvEra DefaultEra() const;  // the latest
    int EarliestYear() const { return Decompose(EarliestDate).Year; }
    int LatestYear() const { return Decompose(LatestDate).Year; }

    bool Accepts(TDateTime date) const;
    TDateTime ClampDate(TDateTime date) const;  // the nearest day that it accepts
    TqvCalendarDate Decompose(TDateTime date) const;
    std::optional<TDateTime> Compose(const TqvCalendarDate& date) const;  // none, if there is no such day

    int EraOfDate(TDateTime date) const;  // −1 before the first one
    // The same day in its own era: Showa 70 is Heisei 7. What is no day stays.
    TqvCalendarDate NormalizeYear(const TqvCalendarDate& date) const;

    // Whether they exist. Years are only compared with the earliest and the latest one, whatever their era.
    bool CheckYear(int year) const { return year >= EarliestYear() && year <= LatestYear(); }
    bool CheckMonth(int year, int month, int era = -1) const;
    bool CheckDay(int year, int month, int day, int era = -1) const;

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
    TDateTime ShiftWeeks(TDateTime date, int weeks) const { return ShiftDays(date, 7 * weeks); }
    TDateTime ShiftMonths(TDateTime date, int months) const;
    TDateTime ShiftYears(TDateTime date, int years) const;

    TDateTime WeekStartOf(TDateTime date) const;  // by its own custom
    // Weeks begin on first_day in the solar calendars, 0 being Sunday; the others keep their own custom. The first of a
    // year is: 0 as the locale has it, 1 that of the first day, 2 the first whole one, 3 the first with four days.
    int WeekNumber(TDateTime date, int first_day, int first_week_rule) const;

private:
    // Dates without eras: in the years that the rules count.
    DateParts Split(TDateTime date) const;
    TDateTime Nearest(DateParts date, TDateTime time) const;
    int GregorianOffset(int era) const;
};

const TqvCustomCalendarTable& GetCalendarTable(CalendarKind kind);  // Gregorian, if there is none of that kind
const TqvCustomCalendarTable& GetLocaleCalendarTable();
bool IsGregorianCalendarTable(const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable());

}  // namespace kwv

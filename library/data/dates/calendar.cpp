#include "library/data/dates/calendar.h"

#include "library/data/dates/date_arithmetic.h"
#include "library/data/dates/year_rules.h"

#include <ranges>

namespace kwv {

namespace {

using namespace std::chrono_literals;

constexpr int GregorianEnd = GregorianDay(9999y / 12 / 31);

// A new era is one more row.
constexpr CalendarEra JapaneseEras[] = {
    {1867, GregorianDay(1868y / 9 / 8)},
    {1911, GregorianDay(1912y / 7 / 30)},
    {1925, GregorianDay(1926y / 12 / 25)},
    {1988, GregorianDay(1989y / 1 / 8)},
};
constexpr CalendarEra TaiwanEras[] = {{1911, GregorianDay(1912y / 1 / 1)}};
constexpr CalendarEra KoreanEras[] = {{-2333, GregorianDay(1y / 1 / 1)}};
constexpr CalendarEra ThaiEras[] = {{-543, GregorianDay(1y / 1 / 1)}};

constexpr TqvCalendarTable Calendars[] = {
    {CalendarKind::Gregorian, GregorianYears, GregorianDay(100y / 1 / 1), GregorianEnd, {}},
    {CalendarKind::Japanese, GregorianYears, JapaneseEras[0].FirstDay, GregorianEnd, JapaneseEras},
    {CalendarKind::Taiwan, GregorianYears, TaiwanEras[0].FirstDay, GregorianEnd, TaiwanEras},
    {CalendarKind::Korean, GregorianYears, KoreanEras[0].FirstDay, GregorianEnd, KoreanEras},
    {CalendarKind::Hijri, HijriYears, GregorianDay(622y / 7 / 18), GregorianEnd, {}},
    {CalendarKind::Thai, GregorianYears, ThaiEras[0].FirstDay, GregorianEnd, ThaiEras},
    {CalendarKind::Hebrew, HebrewYears, GregorianDay(1583y / 1 / 1), GregorianDay(2239y / 9 / 29), {}},
};

int DayOf(const YearRules& rules, const DateParts& date) {
    int day = rules.YearStart(date.Year) + date.Day - 1;
    for (int month = 1; month < date.Month; ++month)
        day += rules.MonthLength(date.Year, month);
    return day;
}

}  // namespace

const TqvCalendarTable& GetCalendarTable(CalendarKind kind) {
    const auto table = std::ranges::find(Calendars, kind, &TqvCalendarTable::Kind);
    return table == std::end(Calendars) ? Calendars[0] : *table;
}

const TqvCalendarTable& GetLocaleCalendarTable() { return GetCalendarTable(CalendarKind(Locale().CalendarType)); }

bool TqvCalendarTable::Accepts(TDateTime date) const { return DateOf(date) >= FirstDay && DateOf(date) <= LastDay; }

// ---- dates and their parts ----

int TqvCalendarTable::YearsBefore(int era) const {
    if (Eras.empty())
        return 0;
    return (std::size_t(era) < Eras.size() ? Eras[std::size_t(era)] : Eras.back()).YearsBefore;
}

DateParts TqvCalendarTable::Split(TDateTime date) const {
    const double first = Years.YearStart(Years.FirstYear), last = Years.YearStart(Years.LastYear + 1) - 1;
    const int day = int(std::clamp(DateOf(date), first, last));
    const auto has_begun = [&](int year) { return Years.YearStart(year) <= day; };
    const auto later_years = std::views::iota(Years.FirstYear + 1, Years.LastYear + 1);
    const auto next_year = std::ranges::partition_point(later_years, has_begun);

    DateParts parts{Years.FirstYear + int(next_year - later_years.begin()), 1, 1};
    parts.Day += day - Years.YearStart(parts.Year);
    for (int length; parts.Day > (length = Years.MonthLength(parts.Year, parts.Month)); ++parts.Month)
        parts.Day -= length;
    return parts;
}

CalendarDate TqvCalendarTable::Decompose(TDateTime date) const {
    const DateParts parts = Split(date);
    const auto later_era = std::ranges::upper_bound(Eras, DateOf(date), {}, &CalendarEra::FirstDay);
    const int era = int(later_era - Eras.begin()) - 1;
    return {era, parts.Year - YearsBefore(era), parts.Month, parts.Day};
}

std::optional<TDateTime> TqvCalendarTable::Compose(const CalendarDate& date) const {
    if (date.Day < 1 || date.Day > MonthLength(date.Year, date.Month, date.Era))
        return std::nullopt;
    const TDateTime day = DayOf(Years, {date.Year + YearsBefore(date.Era), date.Month, date.Day});
    return Accepts(day) ? std::optional(day) : std::nullopt;
}

int TqvCalendarTable::MonthCount(int year, int era) const {
    const int before = YearsBefore(era);
    const bool exists = year >= Years.FirstYear - before && year <= Years.LastYear - before;
    return exists ? Years.MonthCount(year + before) : 0;
}

int TqvCalendarTable::MonthLength(int year, int month, int era) const {
    const bool exists = month >= 1 && month <= MonthCount(year, era);
    return exists ? Years.MonthLength(year + YearsBefore(era), month) : 0;
}

// ---- steps ----

TDateTime TqvCalendarTable::Nearest(DateParts date, TDateTime time) const {
    if (date.Year < Years.FirstYear)
        return DayWithTime(FirstDay, time);
    if (date.Year > Years.LastYear)
        return DayWithTime(LastDay, time);
    date.Month = std::min(date.Month, Years.MonthCount(date.Year));
    date.Day = std::min(date.Day, Years.MonthLength(date.Year, date.Month));
    return DayWithTime(std::clamp(DayOf(Years, date), FirstDay, LastDay), time);
}

TDateTime TqvCalendarTable::ShiftMonths(TDateTime date, int months) const {
    DateParts parts = Split(date);
    parts.Month += months;
    for (int count; parts.Month > (count = Years.MonthCount(parts.Year)) && parts.Year <= Years.LastYear; ++parts.Year)
        parts.Month -= count;
    while (parts.Month < 1 && parts.Year >= Years.FirstYear)
        parts.Month += Years.MonthCount(--parts.Year);
    return Nearest(parts, TimeOf(date));
}

TDateTime TqvCalendarTable::ShiftYears(TDateTime date, int years) const {
    DateParts parts = Split(date);
    const int months = Years.MonthCount(parts.Year);
    parts.Year += years;
    constexpr int Adar = 6;
    if (parts.Month > Adar)  // later months keep their names, whose numbers a leap month changes
        parts.Month += Years.MonthCount(parts.Year) - months;
    return Nearest(parts, TimeOf(date));
}

int TqvCalendarTable::WeekNumber(TDateTime date, int first_day, int first_week_rule) const {
    const int rule = first_week_rule == 0 ? Locale().FirstWeekOfYear : first_week_rule - 1;
    const auto first_week = [&](int year) {
        constexpr int DayInFirstWeek[] = {0, 6, 3};
        return GetWeekStart(Years.YearStart(year) + DayInFirstWeek[rule], first_day);
    };
    const TDateTime day = DateOf(date);
    int year = Split(date).Year + 1;
    while (day < first_week(year))
        --year;
    return int(day - first_week(year)) / 7 + 1;
}

}  // namespace kwv

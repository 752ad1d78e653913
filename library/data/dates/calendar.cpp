#include "library/data/dates/calendar.h"

#include "library/data/dates/date_arithmetic.h"
#include "library/data/dates/year_rules.h"

#include <ranges>

namespace kwv {

namespace {

using namespace std::chrono_literals;

constexpr int GregorianBegin = GregorianDay(100y / 1 / 1), GregorianEnd = GregorianDay(9999y / 12 / 31);

// A new era is one more row.
constexpr TqvEra JapaneseEras[] = {
    {1, 1, 45, 1867, GregorianDay(1868y / 9 / 8)},
    {2, 1, 15, 1911, GregorianDay(1912y / 7 / 30)},
    {3, 1, 64, 1925, GregorianDay(1926y / 12 / 25)},
    {4, 1, 8011, 1988, GregorianDay(1989y / 1 / 8)},
};
constexpr TqvEra TaiwanEras[] = {{1, 1, 8088, 1911, GregorianDay(1912y / 1 / 1)}};
constexpr TqvEra KoreanEras[] = {{0, 2334, 12332, -2333, GregorianDay(1y / 1 / 1)}};
constexpr TqvEra ThaiEras[] = {{0, 544, 10542, -543, GregorianDay(1y / 1 / 1)}};

constexpr int Sunday = 0, Monday = 1, Saturday = 6;

constexpr TqvCustomCalendarTable CalendarWithEras(CalendarKind kind, std::span<const TqvEra> eras) {
    return {kind, GregorianYears, eras[0].BeginDate, GregorianEnd, Sunday, eras};
}
constexpr TqvCustomCalendarTable GregorianCalendar(CalendarKind kind, int first_weekday) {
    return {kind, GregorianYears, GregorianBegin, GregorianEnd, first_weekday, {}};
}

constexpr TqvCustomCalendarTable Calendars[] = {
    GregorianCalendar(CalendarKind::Gregorian, Sunday),
    GregorianCalendar(CalendarKind::GregorianUSEnglish, Sunday),
    GregorianCalendar(CalendarKind::GregorianMiddleEastFrench, Monday),
    GregorianCalendar(CalendarKind::GregorianArabic, Saturday),
    GregorianCalendar(CalendarKind::GregorianTransliteratedEnglish, Monday),
    GregorianCalendar(CalendarKind::GregorianTransliteratedFrench, Monday),
    CalendarWithEras(CalendarKind::Japanese, JapaneseEras),
    CalendarWithEras(CalendarKind::Taiwan, TaiwanEras),
    CalendarWithEras(CalendarKind::Korean, KoreanEras),
    CalendarWithEras(CalendarKind::Thai, ThaiEras),
    {CalendarKind::Hijri, HijriYears, GregorianDay(622y / 7 / 18), GregorianEnd, Saturday, {}},
    {CalendarKind::Hebrew, HebrewYears, GregorianDay(1583y / 1 / 1), GregorianDay(2239y / 9 / 29), Sunday, {}},
};

int DayOf(const YearRules& rules, const DateParts& date) {
    int day = rules.YearStart(date.Year) + date.Day - 1;
    for (int month = 1; month < date.Month; ++month)
        day += rules.MonthLength(date.Year, month);
    return day;
}

}  // namespace

const TqvCustomCalendarTable& GetCalendarTable(CalendarKind kind) {
    const auto table = std::ranges::find(Calendars, kind, &TqvCustomCalendarTable::Kind);
    return table == std::end(Calendars) ? Calendars[0] : *table;
}

const TqvCustomCalendarTable& GetLocaleCalendarTable() { return GetCalendarTable(CalendarKind(Locale().CalendarType)); }

bool IsGregorianCalendarTable(const TqvCustomCalendarTable& calendar) {
    return calendar.Eras.empty() && &calendar.Years == &GregorianYears;
}

bool TqvCustomCalendarTable::Accepts(TDateTime date) const {
    return DateOf(date) >= EarliestDate && DateOf(date) <= LatestDate;
}

TDateTime TqvCustomCalendarTable::ClampDate(TDateTime date) const {
    return DayWithTime(std::clamp<double>(DateOf(date), EarliestDate, LatestDate), TimeOf(date));
}

// ---- dates and their parts ----

TqvEra TqvCustomCalendarTable::DefaultEra() const {
    return Eras.empty() ? TqvEra{-1, 1, 9999, 0, int(NullDate)} : Eras.back();
}

int TqvCustomCalendarTable::GregorianOffset(int era) const {
    return (std::size_t(era) < Eras.size() ? Eras[std::size_t(era)] : DefaultEra()).GregorianOffset;
}

int TqvCustomCalendarTable::EraOfDate(TDateTime date) const {
    const auto later_era = std::ranges::upper_bound(Eras, DateOf(date), {}, &TqvEra::BeginDate);
    return int(later_era - Eras.begin()) - 1;
}

TqvCalendarDate TqvCustomCalendarTable::NormalizeYear(const TqvCalendarDate& date) const {
    const auto day = Compose(date);
    return day ? Decompose(*day) : date;
}

DateParts TqvCustomCalendarTable::Split(TDateTime date) const {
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

TqvCalendarDate TqvCustomCalendarTable::Decompose(TDateTime date) const {
    const DateParts parts = Split(date);
    const int era = EraOfDate(date);
    return {era, parts.Year - GregorianOffset(era), parts.Month, parts.Day};
}

std::optional<TDateTime> TqvCustomCalendarTable::Compose(const TqvCalendarDate& date) const {
    if (date.Day < 1 || date.Day > MonthLength(date.Year, date.Month, date.Era))
        return std::nullopt;
    const TDateTime day = DayOf(Years, {date.Year + GregorianOffset(date.Era), date.Month, date.Day});
    return Accepts(day) ? std::optional(day) : std::nullopt;
}

bool TqvCustomCalendarTable::CheckMonth(int year, int month, int era) const {
    return CheckYear(year) && month >= 1 && month <= MonthCount(year, era);
}

bool TqvCustomCalendarTable::CheckDay(int year, int month, int day, int era) const {
    return CheckMonth(year, month, era) && day >= 1 && day <= MonthLength(year, month, era);
}

int TqvCustomCalendarTable::MonthCount(int year, int era) const {
    const int before = GregorianOffset(era);
    const bool exists = year >= Years.FirstYear - before && year <= Years.LastYear - before;
    return exists ? Years.MonthCount(year + before) : 0;
}

int TqvCustomCalendarTable::MonthLength(int year, int month, int era) const {
    const bool exists = month >= 1 && month <= MonthCount(year, era);
    return exists ? Years.MonthLength(year + GregorianOffset(era), month) : 0;
}

int TqvCustomCalendarTable::YearLength(int year, int era) const {
    if (MonthCount(year, era) == 0)
        return 0;
    year += GregorianOffset(era);
    return Years.YearStart(year + 1) - Years.YearStart(year);
}

int TqvCustomCalendarTable::DayOfYear(TDateTime date) const {
    const DateParts parts = Split(date);
    return DayOf(Years, parts) - Years.YearStart(parts.Year) + 1;
}

int TqvCustomCalendarTable::WholeWeeksInYear(int year, int era) const {
    const int days = YearLength(year, era);
    if (days == 0 || AlgorithmKind() != CalendarAlgorithm::Solar)
        return days / 7;
    const int new_year = Years.YearStart(year + GregorianOffset(era));
    return (new_year - int(WeekStartOf(new_year)) + days) / 7;
}

// ---- leap years ----

CalendarAlgorithm TqvCustomCalendarTable::AlgorithmKind() const {
    switch (Kind) {
        case CalendarKind::Hijri: return CalendarAlgorithm::Lunar;
        case CalendarKind::Hebrew: return CalendarAlgorithm::Lunisolar;
        default: return CalendarAlgorithm::Solar;
    }
}

bool TqvCustomCalendarTable::IsIntercalaryYear(int year, int era) const {
    return YearLength(year, era) > Years.LongestCommonYear;
}

bool TqvCustomCalendarTable::IsIntercalaryMonth(int year, int month, int era) const {
    return month == Years.LeapMonth && IsIntercalaryYear(year, era);
}

bool TqvCustomCalendarTable::IsIntercalaryDay(int year, int month, int day, int era) const {
    const int last = MonthLength(year, month, era);
    const int first = AlgorithmKind() == CalendarAlgorithm::Lunisolar ? 1 : last;  // there the whole month is added
    return IsIntercalaryMonth(year, month, era) && day >= first && day <= last;
}

// ---- steps ----

TDateTime TqvCustomCalendarTable::ShiftDays(TDateTime date, int days) const {
    return ClampDate(DayWithTime(DateOf(date) + days, TimeOf(date)));
}

TDateTime TqvCustomCalendarTable::Nearest(DateParts date, TDateTime time) const {
    if (date.Year < Years.FirstYear)
        return DayWithTime(EarliestDate, time);
    if (date.Year > Years.LastYear)
        return DayWithTime(LatestDate, time);
    date.Month = std::min(date.Month, Years.MonthCount(date.Year));
    date.Day = std::min(date.Day, Years.MonthLength(date.Year, date.Month));
    return DayWithTime(std::clamp(DayOf(Years, date), EarliestDate, LatestDate), time);
}

TDateTime TqvCustomCalendarTable::ShiftMonths(TDateTime date, int months) const {
    DateParts parts = Split(date);
    parts.Month += months;
    for (int count; parts.Month > (count = Years.MonthCount(parts.Year)) && parts.Year <= Years.LastYear; ++parts.Year)
        parts.Month -= count;
    while (parts.Month < 1 && parts.Year >= Years.FirstYear)
        parts.Month += Years.MonthCount(--parts.Year);
    return Nearest(parts, TimeOf(date));
}

TDateTime TqvCustomCalendarTable::ShiftYears(TDateTime date, int years) const {
    DateParts parts = Split(date);
    const int months = Years.MonthCount(parts.Year);
    parts.Year += years;
    constexpr int Adar = 6;
    if (parts.Month > Adar)  // later months keep their names, whose numbers a leap month changes
        parts.Month += Years.MonthCount(parts.Year) - months;
    return Nearest(parts, TimeOf(date));
}

TDateTime TqvCustomCalendarTable::WeekStartOf(TDateTime date) const { return GetWeekStart(date, FirstWeekday); }

int TqvCustomCalendarTable::WeekNumber(TDateTime date, int first_day, int first_week_rule) const {
    if (AlgorithmKind() != CalendarAlgorithm::Solar)
        first_day = FirstWeekday;
    const int rule = first_week_rule < 1 || first_week_rule > 3 ? Locale().FirstWeekOfYear : first_week_rule - 1;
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

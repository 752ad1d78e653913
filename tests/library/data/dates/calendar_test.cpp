#include "library/data/dates/calendar.h"
#include "library/data/dates/date_arithmetic.h"

#include <gtest/gtest.h>
#include <unicode/ucal.h>

namespace kwv {

namespace {

// clang-format off
constexpr CalendarKind AllKinds[] = {CalendarKind::Gregorian, CalendarKind::Japanese, CalendarKind::Taiwan,
                                     CalendarKind::Korean,    CalendarKind::Hijri,    CalendarKind::Thai,
                                     CalendarKind::Hebrew};
// clang-format on

// Every day goes into its parts and back, and is the next one of its month, or the first of the next.
void CheckDays(const TqvCustomCalendarTable& calendar, TDateTime first, TDateTime last) {
    TqvCalendarDate before = calendar.Decompose(first - 1);
    for (TDateTime day = first; day <= last; ++day) {
        const TqvCalendarDate date = calendar.Decompose(day);
        ASSERT_EQ(calendar.Compose(date), day) << int(calendar.Kind) << ": " << DateToStr(day).toStdString();
        const int length = calendar.MonthLength(before.Year, before.Month, before.Era);
        if (calendar.Accepts(day - 1)) {
            ASSERT_EQ(date.Day, before.Day == length ? 1 : before.Day + 1) << DateToStr(day).toStdString();
        }
        before = date;
    }
}

TEST(Calendars, EveryDayGoesThereAndBack) {
    for (const CalendarKind kind : AllKinds) {
        const TqvCustomCalendarTable& calendar = GetCalendarTable(kind);
        CheckDays(calendar, EncodeDate(2000, 1, 1), EncodeDate(2030, 12, 31));
        CheckDays(calendar, calendar.EarliestDate, calendar.EarliestDate + 1000);
        CheckDays(calendar, calendar.LatestDate - 1000, calendar.LatestDate);
        EXPECT_FALSE(calendar.Accepts(calendar.EarliestDate - 1));
        EXPECT_FALSE(calendar.Accepts(calendar.LatestDate + 1));
        EXPECT_TRUE(calendar.Accepts(calendar.LatestDate + 0.9));
    }
}

TEST(Calendars, HebrewDaysAreThoseOfAnIndependentSource) {
    const TqvCustomCalendarTable& calendar = GetCalendarTable(CalendarKind::Hebrew);
    UErrorCode status = U_ZERO_ERROR;
    const icu::LocalUCalendarPointer icu(ucal_open(u"UTC", -1, "en@calendar=hebrew", UCAL_TRADITIONAL, &status));
    const auto field = [&](UCalendarDateFields which) { return ucal_get(icu.getAlias(), which, &status); };
    constexpr int AdarOne = 5;                         // there, a common year lacks this one
    constexpr int PutOffTwice[] = {5462, 5560, 5807};  // there, these years begin a day late
    const auto is_disputed = [&](int year) { return std::ranges::count(PutOffTwice, year) > 0; };
    for (int day = calendar.EarliestDate; day <= calendar.LatestDate; ++day) {
        ucal_setMillis(icu.getAlias(), (day - EncodeDate(1970, 1, 1)) * 86400000.0, &status);
        const TqvCalendarDate date = calendar.Decompose(day);
        if (is_disputed(date.Year) || is_disputed(date.Year + 1))
            continue;
        const int month = field(UCAL_MONTH);
        const bool common_year = calendar.MonthCount(date.Year) == 12;
        ASSERT_EQ(date.Year, field(UCAL_YEAR)) << day;
        ASSERT_EQ(date.Month, month + (common_year && month > AdarOne ? 0 : 1)) << day;
        ASSERT_EQ(date.Day, field(UCAL_DATE)) << day;
    }
    ASSERT_TRUE(U_SUCCESS(status));
}

struct KnownDay {
    CalendarKind Kind;
    int Year, Month, Day;
    TqvCalendarDate Date;
};

TEST(Calendars, KnownDays) {
    const KnownDay days[] = {
        {CalendarKind::Japanese, 1989, 1, 7, {2, 64, 1, 7}},   {CalendarKind::Japanese, 1989, 1, 8, {3, 1, 1, 8}},
        {CalendarKind::Japanese, 1868, 9, 8, {0, 1, 9, 8}},    {CalendarKind::Taiwan, 2024, 2, 29, {0, 113, 2, 29}},
        {CalendarKind::Taiwan, 1911, 12, 31, {-1, 0, 12, 31}}, {CalendarKind::Korean, 2024, 1, 1, {0, 4357, 1, 1}},
        {CalendarKind::Thai, 2024, 1, 1, {0, 2567, 1, 1}},     {CalendarKind::Hijri, 622, 7, 18, {-1, 1, 1, 1}},
        {CalendarKind::Hijri, 1, 1, 1, {-1, 1, 1, 1}},         {CalendarKind::Hijri, 9999, 12, 31, {-1, 9666, 4, 3}},
        {CalendarKind::Hebrew, 1583, 1, 1, {-1, 5343, 4, 7}},  {CalendarKind::Hebrew, 1701, 10, 3, {-1, 5462, 1, 1}},
        {CalendarKind::Hebrew, 2046, 10, 1, {-1, 5807, 1, 1}}, {CalendarKind::Hebrew, 2239, 9, 29, {-1, 5999, 13, 29}},
    };
    for (const KnownDay& day : days) {
        const TqvCalendarDate date = GetCalendarTable(day.Kind).Decompose(EncodeDate(day.Year, day.Month, day.Day));
        EXPECT_EQ(date.Era, day.Date.Era) << int(day.Kind) << ' ' << day.Year;
        EXPECT_EQ(date.Year, day.Date.Year) << int(day.Kind) << ' ' << day.Year;
        EXPECT_EQ(date.Month, day.Date.Month) << int(day.Kind) << ' ' << day.Year;
        EXPECT_EQ(date.Day, day.Date.Day) << int(day.Kind) << ' ' << day.Year;
    }
}

TEST(Calendars, WhatDoesNotExistIsNoDate) {
    const TqvCustomCalendarTable& hijri = GetCalendarTable(CalendarKind::Hijri);
    EXPECT_TRUE(hijri.Compose({-1, 2, 12, 30}));
    EXPECT_TRUE(hijri.Compose({-1, 15, 12, 30}));
    EXPECT_FALSE(hijri.Compose({-1, 16, 12, 30}));
    const TqvCustomCalendarTable& hebrew = GetCalendarTable(CalendarKind::Hebrew);
    EXPECT_EQ(hebrew.MonthLength(5784, 13), 29);
    EXPECT_EQ(hebrew.MonthLength(5785, 13), 0);
    EXPECT_EQ(hebrew.MonthCount(6000), 0);
    EXPECT_FALSE(hebrew.Compose({-1, 5343, 1, 1})) << "before 1583";
    const TqvCustomCalendarTable& thai = GetCalendarTable(CalendarKind::Thai);
    EXPECT_TRUE(thai.Compose({-1, 2567, 2, 29}));
    EXPECT_FALSE(thai.Compose({-1, 2568, 2, 29}));
    EXPECT_FALSE(thai.Compose({-1, std::numeric_limits<int>::max(), 1, 1}));
    EXPECT_FALSE(thai.Compose({-1, 2567, 0, 1}));
    EXPECT_FALSE(thai.Compose({-1, 2567, 1, 0}));
    EXPECT_EQ(&GetCalendarTable(CalendarKind(99)), &GetCalendarTable(CalendarKind::Gregorian));
}

TEST(Calendars, StepsKeepTheDayWhereTheyCan) {
    struct Row {
        CalendarKind Kind;
        TDateTime From;
        int Months;
        TDateTime To;
    };
    const Row rows[] = {
        {CalendarKind::Gregorian, EncodeDate(2024, 1, 31) + 0.25, 1, EncodeDate(2024, 2, 29) + 0.25},
        {CalendarKind::Gregorian, EncodeDate(2024, 1, 15), -1, EncodeDate(2023, 12, 15)},
        {CalendarKind::Gregorian, EncodeDate(2024, 1, 15), 13, EncodeDate(2025, 2, 15)},
        {CalendarKind::Gregorian, EncodeDate(1899, 12, 29) - 0.25, -1, EncodeDate(1899, 11, 29) - 0.25},
        {CalendarKind::Gregorian, EncodeDate(9999, 12, 1), 1, EncodeDate(9999, 12, 31)},
        {CalendarKind::Gregorian, EncodeDate(100, 1, 15), -30, EncodeDate(100, 1, 1)},
        {CalendarKind::Hebrew, EncodeDate(2024, 3, 24), 12, EncodeDate(2025, 3, 14)},  // 14 Adar II to Adar
        {CalendarKind::Hebrew, EncodeDate(2239, 9, 29), 500, EncodeDate(2239, 9, 29)},
        {CalendarKind::Hijri, EncodeDate(622, 8, 1), -1, EncodeDate(622, 7, 18)},
    };
    for (const Row& row : rows) {
        const TDateTime to = GetCalendarTable(row.Kind).ShiftMonths(row.From, row.Months);
        EXPECT_EQ(to, row.To) << DateToStr(row.From).toStdString();
    }

    const TqvCustomCalendarTable& japanese = GetCalendarTable(CalendarKind::Japanese);
    EXPECT_EQ(japanese.ShiftYears(EncodeDate(1989, 1, 8), -1), EncodeDate(1988, 1, 8));
    EXPECT_EQ(japanese.ShiftYears(EncodeDate(2024, 2, 29), 1), EncodeDate(2025, 2, 28));
    EXPECT_EQ(japanese.ShiftYears(EncodeDate(2024, 2, 29), -1000), EncodeDate(1868, 9, 8));
    const TqvCustomCalendarTable& hebrew = GetCalendarTable(CalendarKind::Hebrew);
    EXPECT_EQ(hebrew.ShiftYears(EncodeDate(2024, 4, 23), 1), EncodeDate(2025, 4, 13)) << "15 Nisan";
    EXPECT_EQ(hebrew.ShiftYears(EncodeDate(2025, 4, 13), -1), EncodeDate(2024, 4, 23));
}

// By rule 3, with weeks from Monday on, the numbers are those of ISO 8601.
TEST(Calendars, WeekNumbers) {
    const TqvCustomCalendarTable& calendar = GetCalendarTable(CalendarKind::Gregorian);
    for (QDate date(1995, 1, 1); date.year() < 2035; date = date.addDays(1)) {
        const TDateTime day = EncodeDate(date.year(), date.month(), date.day());
        ASSERT_EQ(calendar.WeekNumber(day, 1, 3), date.weekNumber()) << date.toString().toStdString();
    }
    struct Row {
        TDateTime Day;
        int FirstDay, Rule, Number;
    };
    // clang-format off
    const Row rows[] = {
        {EncodeDate(2023, 12, 30), 0, 1, 52}, {EncodeDate(2023, 12, 31), 0, 1, 1},    // 1 January 2024 is a Monday
        {EncodeDate(2024, 1, 6), 0, 2, 53},   {EncodeDate(2024, 1, 7), 0, 2, 1},
        {EncodeDate(2024, 1, 1), 1, 2, 1},    {EncodeDate(2023, 12, 31), 1, 2, 52},
    };
    // clang-format on
    for (const Row& row : rows)
        EXPECT_EQ(calendar.WeekNumber(row.Day, row.FirstDay, row.Rule), row.Number) << DateToStr(row.Day).toStdString();

    // 1 Muharram 1446 is a Sunday. The weeks of this calendar begin on Saturday, whatever the caller says.
    const TqvCustomCalendarTable& hijri = GetCalendarTable(CalendarKind::Hijri);
    const TDateTime new_year = *hijri.Compose({-1, 1446, 1, 1});
    for (const int first_day : {0, 1, 6}) {
        EXPECT_EQ(hijri.WeekNumber(new_year + 6, first_day, 2), 1);
        EXPECT_EQ(hijri.WeekNumber(new_year + 5, first_day, 2), 51);
        EXPECT_EQ(hijri.WeekNumber(new_year, first_day, 1), 1);
        EXPECT_EQ(hijri.WeekNumber(new_year - 1, first_day, 1), 1);
    }
}

TEST(Calendars, ErasAndLimits) {
    struct Row {
        CalendarKind Kind;
        int EarliestYear, LatestYear, Eras, FirstWeekday;
    };
    const Row rows[] = {
        {CalendarKind::Gregorian, 100, 9999, 0, 0},
        {CalendarKind::GregorianUSEnglish, 100, 9999, 0, 0},
        {CalendarKind::GregorianArabic, 100, 9999, 0, 6},
        {CalendarKind::GregorianTransliteratedFrench, 100, 9999, 0, 1},
        {CalendarKind::Japanese, 1, 8011, 4, 0},
        {CalendarKind::Taiwan, 1, 8088, 1, 0},
        {CalendarKind::Korean, 2334, 12332, 1, 0},
        {CalendarKind::Thai, 544, 10542, 1, 0},
        {CalendarKind::Hijri, 1, 9666, 0, 6},
        {CalendarKind::Hebrew, 5343, 5999, 0, 0},
    };
    for (const Row& row : rows) {
        SCOPED_TRACE(int(row.Kind));
        const TqvCustomCalendarTable& calendar = GetCalendarTable(row.Kind);
        EXPECT_EQ(calendar.EarliestYear(), row.EarliestYear);
        EXPECT_EQ(calendar.LatestYear(), row.LatestYear);
        EXPECT_EQ(calendar.Eras.size(), row.Eras);
        EXPECT_EQ(calendar.FirstWeekday, row.FirstWeekday);
        EXPECT_FALSE(calendar.CheckMonth(row.LatestYear + 1, 1));
        EXPECT_TRUE(calendar.CheckDay(row.LatestYear, 1, 1));
        for (const TqvEra& era : calendar.Eras) {  // each year of an era is one, and no day falls between two
            const int index = int(&era - calendar.Eras.data());
            EXPECT_EQ(calendar.Decompose(era.BeginDate).Year, era.FirstYear);
            EXPECT_EQ(calendar.EraOfDate(era.BeginDate), index);
            const bool is_last = index + 1 == row.Eras;
            const int end = is_last ? calendar.LatestDate : calendar.Eras[std::size_t(index) + 1].BeginDate - 1;
            EXPECT_EQ(calendar.Decompose(end).Year, era.LastYear);
        }
    }

    const TqvCustomCalendarTable& japanese = GetCalendarTable(CalendarKind::Japanese);
    const TqvCalendarDate heisei = japanese.NormalizeYear({2, 70, 3, 5});
    EXPECT_EQ(heisei.Era, 3);
    EXPECT_EQ(heisei.Year, 7);
    EXPECT_EQ(japanese.NormalizeYear({2, 70, 2, 30}).Year, 70) << "no day";
    EXPECT_EQ(japanese.ClampDate(EncodeDate(1700, 1, 1) - 0.5), japanese.EarliestDate - 0.5);
    EXPECT_EQ(japanese.ShiftWeeks(EncodeDate(2024, 1, 1), -2), EncodeDate(2023, 12, 18));
}

}  // namespace

TEST(Calendar, LeapYearsAndTheirLengths) {
    const struct {
        CalendarKind Kind;
        int Year, Length, Weeks, LeapMonth, LeapDays;
    } cases[] = {
        {CalendarKind::Gregorian, 2023, 365, 52, 0, 0}, {CalendarKind::Gregorian, 2022, 365, 53, 0, 0},
        {CalendarKind::Gregorian, 2016, 366, 53, 2, 1}, {CalendarKind::Thai, 2567, 366, 52, 2, 1},
        {CalendarKind::Hijri, 2, 355, 50, 12, 1},       {CalendarKind::Hijri, 16, 354, 50, 0, 0},
        {CalendarKind::Hebrew, 5784, 383, 54, 7, 29},   {CalendarKind::Hebrew, 5785, 355, 50, 0, 0},
        {CalendarKind::Hebrew, 5000, 0, 0, 0, 0},
    };
    for (const auto& row : cases) {
        SCOPED_TRACE(row.Year);
        const TqvCustomCalendarTable& calendar = GetCalendarTable(row.Kind);
        EXPECT_EQ(calendar.YearLength(row.Year), row.Length);
        EXPECT_EQ(calendar.WholeWeeksInYear(row.Year), row.Weeks);
        EXPECT_EQ(calendar.IsIntercalaryYear(row.Year), row.LeapMonth != 0);
        int leap_days = 0;
        for (int month = 1; month <= 13; ++month) {
            EXPECT_EQ(calendar.IsIntercalaryMonth(row.Year, month), month == row.LeapMonth);
            for (int day = 0; day <= 31; ++day)
                leap_days += calendar.IsIntercalaryDay(row.Year, month, day);
        }
        EXPECT_EQ(leap_days, row.LeapDays);
        if (const auto new_year = calendar.Compose({-1, row.Year, 1, 1})) {
            EXPECT_EQ(calendar.DayOfYear(calendar.ShiftDays(*new_year, row.Length - 1)), row.Length);
        }
    }
    const TqvCustomCalendarTable& gregorian = GetCalendarTable(CalendarKind::Gregorian);
    EXPECT_EQ(gregorian.ShiftDays(EncodeDate(9999, 12, 1) + 0.5, 100), EncodeDate(9999, 12, 31) + 0.5);
}

}  // namespace kwv

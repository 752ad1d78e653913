#include "library/data/dates/year_rules.h"

namespace kwv {

namespace {

int TwelveMonths(int) { return 12; }

// ---- Gregorian ----

using GregorianYear = std::chrono::year;

int GregorianYearStart(int year) { return GregorianDay(GregorianYear(year) / 1 / 1); }

int GregorianMonthLength(int year, int month) {
    const auto last_day = GregorianYear(year) / month / std::chrono::last;
    return int(unsigned(last_day.day()));
}

// ---- Hijri ----

constexpr int HijriBegin = GregorianDay(GregorianYear(622) / 7 / 18);

// Leap are the years 2, 5, 7, 10, 13, 15, 18, 21, 24, 26 and 29 of each 30. Other tables have 16 in place of 15.
int HijriLeapYearsUntil(int year) { return (11 * year + 15) / 30; }

int HijriYearStart(int year) { return HijriBegin + 354 * (year - 1) + HijriLeapYearsUntil(year - 1); }

int HijriMonthLength(int year, int month) {
    const bool leap_day = month == 12 && HijriLeapYearsUntil(year) > HijriLeapYearsUntil(year - 1);
    return month % 2 == 1 || leap_day ? 30 : 29;
}

// ---- Hebrew ----

constexpr int HebrewBegin = -2067021;

// The day of the new moon with which a year begins, unless that is a Sunday, Wednesday or Friday.
int NewMoonOfTishri(int year) {
    constexpr int PartsInDay = 24 * 1080;
    constexpr int PartsInMonth = 13753;  // beyond 29 days
    constexpr int FirstNewMoon = 12084;
    const int months = (235 * year - 234) / 19;
    const int day = 29 * months + (FirstNewMoon + PartsInMonth * months) / PartsInDay;
    return 3 * (day + 1) % 7 < 3 ? day + 1 : day;
}

// Some years wait a day or two longer, so that none has 356 or 382 days.
int HebrewYearStart(int year) {
    const int last = NewMoonOfTishri(year - 1), present = NewMoonOfTishri(year), next = NewMoonOfTishri(year + 1);
    const int wait = next - present == 356 ? 2 : present - last == 382 ? 1 : 0;
    return HebrewBegin + present + wait;
}

int HebrewMonthCount(int year) { return (7 * year + 1) % 19 < 7 ? 13 : 12; }

int HebrewMonthLength(int year, int month) {
    constexpr int Heshvan = 2, Kislev = 3, Shevat = 5;
    const int odd_days = (HebrewYearStart(year + 1) - HebrewYearStart(year)) % 10;  // of 353 to 355 or 383 to 385
    if (month == Heshvan)
        return odd_days == 5 ? 30 : 29;
    if (month == Kislev)
        return odd_days == 3 ? 29 : 30;
    const bool after_leap_month = month > Shevat && HebrewMonthCount(year) == 13;
    return (month - after_leap_month) % 2 == 1 ? 30 : 29;
}

}  // namespace

const YearRules GregorianYears = {1, 9999, GregorianYearStart, TwelveMonths, GregorianMonthLength, 365, 2};
const YearRules HijriYears = {1, 9666, HijriYearStart, TwelveMonths, HijriMonthLength, 354, 12};
const YearRules HebrewYears = {5343, 5999, HebrewYearStart, HebrewMonthCount, HebrewMonthLength, 355, 7};

}  // namespace kwv

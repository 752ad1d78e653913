// When years begin and how long their months are, in the three ways to count them. Days are those of TDateTime.
#pragma once

#include <chrono>

namespace kwv {

constexpr int GregorianDay(std::chrono::sys_days day) {
    using namespace std::chrono_literals;
    return int((day - std::chrono::sys_days(1899y / std::chrono::December / 30)).count());
}

struct YearRules {
    int FirstYear, LastYear;
    int (*YearStart)(int year);  // also of the years beside these
    int (*MonthCount)(int year);
    int (*MonthLength)(int year, int month);
    int LongestCommonYear;  // in days; a longer one is a leap year
    int LeapMonth;          // which such a year adds, or makes a day longer
};

extern const YearRules GregorianYears;
extern const YearRules HijriYears;   // computed ahead, with 11 leap years in 30
extern const YearRules HebrewYears;  // months are counted from Tishri; a leap year has 13

}  // namespace kwv

// Weeks, months and years around a day, and the date that stands for none.
#pragma once

#include "library/base/locale.h"
#include "platform/values/dates.h"

namespace kwv {

constexpr TDateTime NullDate = -700000;
bool IsValidEditDate(TDateTime date);  // from the year 100 on, or NullDate
TDateTime GetMinEditDate();

// A week begins as the locale has it; 0 is Sunday.
TDateTime GetWeekStart(TDateTime date, int first_day = GetFirstDayOfWeek());
int GetWeekDayIndex(TDateTime date);  // 0 on the first day of the week

TDateTime GetMonthStart(TDateTime date);
TDateTime GetMonthEnd(TDateTime date);  // the last day
TDateTime GetYearStart(TDateTime date);
TDateTime GetYearEnd(TDateTime date);
TDateTime EndOfDay(TDateTime day);     // its last millisecond
int DateToMonthIndex(TDateTime date);  // counts the months of all years

}  // namespace kwv

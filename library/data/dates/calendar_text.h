// Dates of every calendar as texts, and what a calendar sheet is headed with.
#pragma once

#include "library/data/dates/calendar.h"

namespace kwv {

// Patterns: see platform/values/date_pattern.h. They can't have times in them.
QString FormatInCalendar(const QString& pattern, TDateTime date, const TqvCustomCalendarTable& calendar);

// A date in the order of the short date format, and perhaps a time. Months can have their names, Japanese years need
// their era if it isn't the latest, and Hebrew numbers can be letters.
std::optional<TDateTime> ReadInCalendar(const QString& text, const TqvCustomCalendarTable& calendar);

// What a single part of a date says, as people write it in that calendar. Hebrew numbers can be letters, months can
// have their names, and a year of two digits lies in the present century.
std::optional<int> DayNumberFromText(const QString& text);
std::optional<int> MonthNumberFromText(int year, const QString& text,
                                       const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable());
std::optional<int> YearNumberFromText(const QString& text,
                                      const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable());

// "" when that year has no such month.
QString GetMonthNameOfYear(int year, int month, const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable());
QString GetMonthNameText(TDateTime date, const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable());
QString GetMonthYearCaption(TDateTime date, const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable());
QString GetYearText(TDateTime date, const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable());
QString DateToDayText(TDateTime date);

// One character for a day of the week: 1 Monday … 7 Sunday. Charset: see IsSpecialCharsetText.
QString GetWeekDayName(int index, int charset);

}  // namespace kwv

// Days and clock times, and how they are written and read.
#pragma once

#include "platform/values/formats.h"
#include "platform/values/variant.h"

#include <optional>

namespace kwv {

struct DateParts {
    int Year, Month, Day;
};
struct TimeParts {
    int Hour, Minute, Second, Millisecond;
};

TDateTime EncodeDate(int year, int month, int day);  // EConvertError when there is no such day
std::optional<TDateTime> TryEncodeDate(int year, int month, int day);
TDateTime EncodeTime(int hour, int minute, int second, int millisecond);
std::optional<TDateTime> TryEncodeTime(int hour, int minute, int second, int millisecond);
DateParts DecodeDate(TDateTime value);  // all 0 outside the years 1 to 9999
TimeParts DecodeTime(TDateTime value);
int DayOfWeek(TDateTime value);                        // 1 Sunday … 7 Saturday
TDateTime DateOf(TDateTime value);                     // without the time
TDateTime TimeOf(TDateTime value);                     // 0 up to 1, also for days before 1899
TDateTime DayWithTime(TDateTime day, TDateTime time);  // puts the two together again, whatever the day
TDateTime IncMonth(TDateTime value, int months);
TDateTime Now();  // from the clock that tests can set
TDateTime Today();

// Patterns: see date_pattern.h. An empty one means "c". A value that is no day is written with zeros.
QString FormatDateTime(const QString& pattern, TDateTime value, const TFormatSettings& formats = FormatSettings());
QString DateToStr(TDateTime value);
QString TimeToStr(TDateTime value);
QString DateTimeToStr(TDateTime value);  // the time is left out at midnight

// No year has one digit, but one that is being typed begins with it.
enum class YearOfOneDigit : std::uint8_t { Read, Refuse };

// Dates are read in the order of the short date format, with its separator or blanks between the parts; names of months
// and the format's own words may stand in them. Without a year they lie in the present one.
std::optional<TDateTime> TryStrToDate(const QString& text, const TFormatSettings& formats = FormatSettings());
std::optional<TDateTime> TryStrToTime(const QString& text, const TFormatSettings& formats = FormatSettings());
std::optional<TDateTime> TryStrToDateTime(const QString& text, const TFormatSettings& formats = FormatSettings(),
                                          YearOfOneDigit short_year = YearOfOneDigit::Read);
TDateTime StrToDate(const QString& text);
TDateTime StrToDateTime(const QString& text);
int YearOfTwoDigits(int digits, int limit);  // the last year that ends so and isn't after the limit

// One form for all countries, that of ISO 8601: 2024-03-05T14:30:15.000. What is read may have a blank for the T, a
// shorter time or none.
QString DateTimeToIso(TDateTime value);
std::optional<TDateTime> TryIsoToDateTime(QString text);

}  // namespace kwv

// Dates as a person types and reads them, in the locale's calendar.
#pragma once

#include "platform/values/dates.h"

namespace kwv {

// The words of smart_date.h, or a date. TryTextToDateTime knows only dates, such as edits write them.
std::optional<TDateTime> TryParseDateText(const QString& text);
std::optional<TDateTime> TryTextToDateTime(const QString& text);
// A date as it comes from anywhere: the same, or with the year first, as in "2024-05-01 10:30" and "2024年5月1日". A
// time alone is none, and neither is a year that lacks a digit.
std::optional<TDateTime> TryReadWholeDate(QString text);
// Whether the text is a date but for its year, which has one digit so far: 3.4.2 on the way to 3.4.28.
bool HasYearOfOneDigit(const QString& text);
// A date without separators, as it may be pasted; a time may follow. Eight digits have the year first, as people write
// them so in every country, or else the order of this one. Six are always in that order.
std::optional<TDateTime> TryReadPlainDigits(const QString& text);

enum class DateTextForm {
    Locale,         // the time is left out at midnight
    FourDigitYear,  // the same, if need be with a longer year
    DateMask,
    DateTimeMask,  // as the standard masks take it
};
QString DateTimeToEditText(TDateTime date, DateTextForm form);  // "" for NullDate
QString DateToLocaleText(TDateTime date);

}  // namespace kwv

// Dates as a person types and reads them, in the locale's calendar.
#pragma once

#include "platform/values/dates.h"

namespace kwv {

// The words of smart_date.h, or a date. TryTextToDateTime knows only dates, such as edits write them.
std::optional<TDateTime> TryParseDateText(const QString& text);
std::optional<TDateTime> TryTextToDateTime(const QString& text);

enum class DateTextForm {
    Locale,         // the time is left out at midnight
    FourDigitYear,  // the same, if need be with a longer year
    DateMask,
    DateTimeMask,  // as the standard masks take it
};
QString DateTimeToEditText(TDateTime date, DateTextForm form);  // "" for NullDate
QString DateToLocaleText(TDateTime date);

}  // namespace kwv

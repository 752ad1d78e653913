// Edit masks for dates and times, and the formats in which these are written into them.
#pragma once

#include "library/data/dates/date_layout.h"

#include <QStringList>

namespace kwv {

// In a mask for times each digit has to be there, and a new one is 0.
enum class MaskFor { Dates, Times };

// "yyyy-mm-dd" gives the mask "!9999\-99\-99;1; " and the format "yyyy'-'mm'-'dd", "hh:mm" the mask "00:00;1;0".
QString StandardMask(const TqvDateTimeFormatInfo& layout, MaskFor what = MaskFor::Dates);
QString MaskedFormat(const TqvDateTimeFormatInfo& layout);

// A regular expression that takes a date, with a time behind it if that has items, or one of the words with a number of
// days behind it.
QString RegExprMask(const TqvDateTimeFormatInfo& date, const TqvDateTimeFormatInfo& time, const QStringList& words);

}  // namespace kwv

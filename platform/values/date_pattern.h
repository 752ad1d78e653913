// Patterns of dates and times, cut into their parts. Letters, in either case:
//
//     d dd          day             h hh    hour, of 12 where the pattern has AM and PM
//     ddd dddd      its name        n nn    minute; m after h means minutes too
//     m mm          month           s ss    second
//     mmm mmmm      its name        z zzz   millisecond
//     yy yyyy       year            am/pm a/p ampm
//     ddddd dddddd  the short and the long date format; t tt the short and the long time format
//     c             the short date format and the long time format
//     / :           the separators; texts stand in single or double quotes
#pragma once

#include "platform/values/formats.h"

#include <vector>

namespace kwv {

struct DatePatternItem {
    enum Kinds : std::uint8_t {
        Literal,
        Year,
        Month,
        Day,
        Hour,
        Minute,
        Second,
        Millisecond,
        AmPm,
        DateSeparator,
        TimeSeparator,
        Era,
    };
    Kinds Kind = Literal;
    QString Text;  // the letters as they were written, or the literal text

    int Length() const { return int(Text.size()); }
    bool IsDayOfMonth() const { return Kind == Day && Length() < 3; }  // else the name of a weekday
};

std::vector<DatePatternItem> ScanDatePattern(QStringView pattern, const TFormatSettings& formats);

}  // namespace kwv

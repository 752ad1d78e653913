// Spans of days around today, such as "last week". They are counted in whole units from the one that today lies in.
#pragma once

#include "platform/values/variant.h"

#include <limits>

namespace kwv {

struct DateSpan {
    static constexpr int Open = std::numeric_limits<int>::max();  // no limit on this side

    enum Units : std::uint8_t { Days, Weeks, Months, Years };
    Units Unit = Days;
    int Begin = Open;
    int End = Open;  // the first one that is no longer in it
};

struct DateRange {
    TDateTime Begin = -std::numeric_limits<TDateTime>::infinity();
    TDateTime End = std::numeric_limits<TDateTime>::infinity();

    bool Contains(TDateTime value) const { return Begin <= value && value < End; }
};

DateRange RangeOf(const DateSpan& span, TDateTime today);

}  // namespace kwv

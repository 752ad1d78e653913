// A format of dates or times as an edit needs it: each part once, and where it stands in the text.
#pragma once

#include "platform/values/date_pattern.h"

#include <optional>

namespace kwv {

enum class AmPmStyle { Letters, Pairs, OfLocale };  // "A/P", "AM/PM", or the words of the process formats

struct TqvDateTimeFormatInfo {
    std::vector<DatePatternItem> Items;  // none: the format can't be edited
    bool TwelveHours = false;

    bool Has(DatePatternItem::Kinds kind) const;
};

struct DateLayoutPlace {
    DatePatternItem Item;
    int Start, Length;  // the first character is 1
};

TqvDateTimeFormatInfo ParseDateTimeFormat(const QString& format, const TFormatSettings& formats = FormatSettings());
AmPmStyle AmPmStyleOf(const DatePatternItem& item);
int FormatItemDisplayLength(const DatePatternItem& item);
int GetFormatDisplayLength(const TqvDateTimeFormatInfo& layout);
std::optional<DateLayoutPlace> FindFormatItemAt(const TqvDateTimeFormatInfo& layout, int position);

}  // namespace kwv

#include "library/editors/set/numbers/number_text.h"

#include "library/editors/text/thousand_separators.h"
#include "platform/values/formats.h"

#include <cmath>

namespace kwv {

std::optional<long double> ReadEnteredNumber(const QString& text) {
    const std::optional<long double> number =
        TryStrToExtended(RemoveThousandSeparators(text), FormatSettings().Signs());
    const long double magnitude = std::fabs(number.value_or(0));
    const bool fits = magnitude == 0 || (magnitude >= SmallestEnteredNumber && magnitude <= LargestEnteredNumber);
    return fits ? number : std::nullopt;
}

QChar AsDecimalSeparator(QChar key) { return key == u'.' || key == u',' ? FormatSettings().DecimalSeparator : key; }

}  // namespace kwv

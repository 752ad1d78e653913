#include "library/editors/set/numbers/number_text.h"

#include "library/editors/text/thousand_separators.h"
#include "platform/values/formats.h"
#include "platform/values/number_keys.h"

#include <cmath>

namespace kwv {

namespace {

// Behind a point, an "E" or the sign of an exponent the digits are yet to be typed.
QString Completed(const QString& text) {
    const bool is_open = text.endsWith(FormatSettings().DecimalSeparator) ||
                         std::ranges::any_of(std::array{u"E", u"E+", u"E-"}, [&text](QStringView end) {
                             return text.endsWith(end, Qt::CaseInsensitive);
                         });
    return is_open ? text + u'0' : text;
}

}  // namespace

std::optional<long double> ReadEnteredNumber(const QString& text) {
    const std::optional<long double> number =
        TryStrToExtended(Completed(RemoveThousandSeparators(text)), FormatSettings().Signs());
    const long double magnitude = std::fabs(number.value_or(0));
    const bool fits = magnitude == 0 || (magnitude >= SmallestEnteredNumber && magnitude <= LargestEnteredNumber);
    return fits ? number : std::nullopt;
}

QChar AsTypedInNumber(QChar key) {
    const QChar plain = PlainNumberCharacter(key);
    return plain == u'.' || plain == u',' ? FormatSettings().DecimalSeparator : plain;
}

}  // namespace kwv

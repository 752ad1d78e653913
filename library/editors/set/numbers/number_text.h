// The text of a number that a person is typing, in the process formats.
#pragma once

#include <QString>
#include <optional>

namespace kwv {

// The magnitudes that a double can hold.
constexpr long double SmallestEnteredNumber = 4.9406564584124654e-324L, LargestEnteredNumber = 1.7e308L;

// The number, wherever its thousand separators stand. None for any other text, and for what no double can hold.
// One that is only begun, as "." and "1E" are, reads as if a 0 followed.
std::optional<long double> ReadEnteredNumber(const QString& text);

// What a typed character means in a number. Both keys that keyboards have for it, "." and ",", give the decimal
// separator, and so does "。".
QChar AsTypedInNumber(QChar key);

}  // namespace kwv

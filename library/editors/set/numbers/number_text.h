// The text of a number that a person is typing, in the process formats.
#pragma once

#include <QString>
#include <limits>
#include <optional>

namespace kwv {

class TqvCustomTextEdit;

// The magnitudes that a double can hold.
constexpr long double SmallestEnteredNumber = 4.9406564584124654e-324L, LargestEnteredNumber = 1.7e308L;

// The number, wherever its thousand separators stand. None for any other text, and for what no double can hold.
// One that is only begun, as "." and "1E" are, reads as if a 0 followed.
std::optional<long double> ReadEnteredNumber(const QString& text);

// What is left of "12.5 Hz" when the format shows that unit beside its numbers.
QString WithoutUnit(const QString& text, const QString& format);

// How an editor writes its numbers.
struct NumberStyle {
    int Decimals = std::numeric_limits<int>::max();  // as many as somebody types
    bool HasThousands = false;                       // separated by the locale's sign
};

// What shows of a number after these signs were typed: digits, "." and ",", perhaps behind a minus. Keyboards have one
// point or the other, so each gives the decimal separator at first. What follows tells whether it has separated
// thousands: "1,234" shows as 1.234, or as 1234 where thousands are written so or it has a decimal too many, and
// "1,234.5" as 1234.5. Decimals that the number can't have don't show. None when it can't go on with the last sign.
std::optional<QString> ShownNumber(const QString& typed, const NumberStyle& style);

// Remembers which of "." and "," was typed, until the number ends.
class TypedNumber {
public:
    // The text with one more sign at its end, as ShownNumber has it.
    std::optional<QString> Add(const QString& text, QChar sign, const NumberStyle& style);
    // Called for each character that is typed into an editor of numbers. Answers the one that the editor is to type, or
    // a null one when the text has changed already, or doesn't change.
    QChar Press(TqvCustomTextEdit& edit, QChar key, const NumberStyle& style);

private:
    // Whether the last digit waits for the rest of its group, and doesn't show yet: the 7 of 1,27 in whole numbers.
    bool HoldsDigit(const QString& text, const NumberStyle& style) const;

    QString typed_;
};

}  // namespace kwv

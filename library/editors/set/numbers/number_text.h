// The text of a number that a person is typing, in the process formats.
#pragma once

#include <QString>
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

// What the keys "." and "," mean in the number that a person is typing. Each gives the decimal separator, since
// keyboards have one or the other, and so does "。". A further one tells that those before it have separated thousands:
// "1,234" shows as 1.234 at first, and "1,234.5" as 1234.5.
class TypedSeparators {
public:
    // Called for each character that is typed into the editor. Answers what it is in a number, and a null one when it
    // is used up.
    enum class Cents : bool { No, Yes };  // whether the editor takes two decimals
    QChar Press(TqvCustomTextEdit& edit, QChar key, Cents cents);
    // Called for a digit at the end that would be a decimal too many. Behind the locale's own thousand separator it
    // tells that this was one: the 0 of "1,250" turns 1.25 into 1250. Answers whether it has done so.
    bool PressTooMany(TqvCustomTextEdit& edit, QChar digit);
    // The text with one more "." or "," at its end. None when a number can't have one there.
    std::optional<QString> Add(const QString& text, QChar key);
    // Whether what is typed at the end of the text stands behind a separator that doesn't show. In a whole number it is
    // no part of that, until a third digit tells that thousands were separated.
    bool IsBehindHidden(const QString& text) const;
    // For a character that was typed at the end of the text, but doesn't show: a digit too many, for instance.
    void AddHidden(const QString& text, QChar key);
    // The number in the text as it was typed.
    QString AsTyped(const QString& text) const;

private:
    bool AddToLastGroup(const QString& text, QChar digit);
    void ShowIn(TqvCustomTextEdit& edit) const;
    bool IsKnown(const QString& plain) const { return !shown_.isEmpty() && plain.startsWith(shown_); }

    QString typed_, shown_;  // the number up to its last separator, or to what doesn't show
    QString ended_;          // the number behind which somebody has typed a sign or a blank
};

}  // namespace kwv

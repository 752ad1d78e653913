// Thousand separators in the text of a number, as the process formats have them. The text may be half typed.
#pragma once

#include "platform/values/numbers.h"

namespace kwv {

// Languages have several blanks and apostrophes for this, of which keyboards and other programs write only one. So any
// of the same kind separates thousands.
bool IsThousandSeparator(QChar character);

// "-1234.5E+3" becomes "-1,234.5E+3". Separators that stand elsewhere are moved; other blanks around the number stay.
QString InsertThousandSeparators(const QString& text);
QString RemoveThousandSeparators(QString text);

// Whether each thousand separator can be one. Of "1234,5" nobody can say that it isn't meant as a decimal one.
bool HasClearSeparators(const QString& text);

// Takes everything from the first "E" or "e" off the text, and answers it.
QString ExtractExponentPart(QString& text);

// The same number with the signs that the process formats have now, for a text with others. It may be half typed.
QString InPresentSigns(QString text, NumberSigns former);

// The number in an amount as the locale or another program writes it: "-1234.50" for "($1,234.50)". It has no thousand
// separators. None for any other text, and when the separators may mean another number.
std::optional<QString> NumberInAmount(const QString& text);

// Whether the text is a number, wherever its thousand separators stand.
bool IsNumericText(const QString& text);

// Where a caret belongs after the separators of its text have been moved: behind as many other characters as before.
int CaretAmongSeparators(const QString& before, int caret, const QString& after);

}  // namespace kwv

// Thousand separators in the text of a number, as the process formats have them. The text may be half typed.
#pragma once

#include "platform/values/numbers.h"

namespace kwv {

// "-1234.5E+3" becomes "-1,234.5E+3". Separators that stand elsewhere are moved; blanks around the number stay.
QString InsertThousandSeparators(const QString& text);
QString RemoveThousandSeparators(QString text);

// Takes everything from the first "E" or "e" off the text, and answers it.
QString ExtractExponentPart(QString& text);

// The same number with the signs that the process formats have now, for a text with others. It may be half typed.
QString InPresentSigns(QString text, NumberSigns former);

// Whether the text is a number, wherever its thousand separators stand.
bool IsNumericText(const QString& text);

// Where a caret belongs after the separators of its text have been moved: behind as many other characters as before.
int CaretAmongSeparators(const QString& before, int caret, const QString& after);

}  // namespace kwv

// What the library asks of the locale beyond the formats of platform/values/formats.h.
#pragma once

#include <QString>

namespace kwv {

int GetFirstDayOfWeek();  // 0 Sunday … 6 Saturday

// Whether a day's name is told by its last character, not by its first: in Chinese and Arabic. Charset 1 is that of the
// user's locale.
bool IsSpecialCharsetText(int charset, const QString& text);

}  // namespace kwv

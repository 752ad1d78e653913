#include "library/base/locale.h"

#include "platform/values/code_page.h"
#include "platform/values/formats.h"

namespace kwv {

int GetFirstDayOfWeek() { return (Locale().FirstDayOfWeek + 1) % 7; }

bool IsSpecialCharsetText(int charset, const QString& text) {
    constexpr int DefaultCharset = 1;
    constexpr int SpecialCodePages[] = {936, 950, 1256};
    constexpr char16_t LastAscii = 127;
    const int code_page = charset == DefaultCharset ? Locale().CodePage : CodePageOfCharset(charset);
    return std::ranges::count(SpecialCodePages, code_page) > 0 && !text.isEmpty() && text[0] > LastAscii;
}

}  // namespace kwv

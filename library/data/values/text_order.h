// The ordinal order of texts is that of their bytes in the code page. In 936 that brings Chinese names into their
// customary order, by pronunciation. Characters that the code page lacks come last.
#pragma once

#include <QByteArray>
#include <QStringView>
#include <compare>
#include <string_view>

namespace kwv {

std::strong_ordering CompareOrdinal(QStringView a, QStringView b);
std::strong_ordering CompareOrdinal(std::string_view a, std::string_view b);  // UTF-8, as columns keep it

// Writes the bytes by which the text is sorted, and answers their end. Of an ASCII text they are the text itself.
char* WriteOrdinalKey(char* key, std::string_view utf8);
constexpr std::size_t LongestOrdinalKey(std::string_view utf8) { return 5 * utf8.size(); }

}  // namespace kwv

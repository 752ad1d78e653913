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

// Adds the bytes by which the text is sorted. Of an ASCII text they are the text itself.
void AppendOrdinalKey(std::string& key, std::string_view utf8);

}  // namespace kwv

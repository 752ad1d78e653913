// The one place that knows the 8-bit code page of stored files and wire text.
#pragma once

#include <QByteArray>
#include <QString>
#include <optional>

namespace kwv {

constexpr int SystemCodePage = 936;

// Code page 0 is the system's.
QString FromCodePage(const QByteArray& bytes, int code_page = 0);
// No value when a character doesn't exist there: the caller then writes the wide form.
std::optional<QByteArray> ToCodePage(const QString& text, int code_page = 0);

int CodePageOfCharset(int charset);  // 134 → 936, 136 → 950, 128 → 932 …; 0 for those without one of their own

}  // namespace kwv

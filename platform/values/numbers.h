// The one parser and the one formatter for numbers. Both round decimally, half away from zero, and know no
// "nan" or "inf" as input. What goes to the instrument uses the plain signs and so never depends on the locale.
#pragma once

#include <QString>
#include <cstdint>
#include <optional>

namespace kwv {

struct NumberSigns {
    QChar decimal = u'.';
    QChar thousands = u',';
};

// Blanks around the number are ignored. Anything else that is not part of it is an EConvertError.
double StrToFloat(const QString& text, NumberSigns signs = {});
std::optional<double> TryStrToFloat(const QString& text, NumberSigns signs = {});
std::int64_t StrToInt(const QString& text);  // decimal, or hexadecimal after "$" or "0x"
std::optional<std::int64_t> TryStrToInt(const QString& text);

// Patterns such as "0.000", "#,##0.00;(#,##0.00);-", "0.###E+00": sections for positive, negative and zero,
// quoted texts, thousands, scientific notation.
QString FormatFloat(const QString& pattern, double value, NumberSigns signs = {});

// Shortest general form with up to 15 significant digits: 0.5, 1000, 1E-6.
QString FloatToStr(double value, NumberSigns signs = {});

}  // namespace kwv

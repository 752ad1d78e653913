// The one parser and the one formatter for numbers. Both round decimally, half away from zero, and know no
// "nan" or "inf" as input. What goes to the instrument uses the plain signs and so never depends on the locale.
#pragma once

#include <QString>
#include <cstdint>
#include <optional>

namespace kwv {

struct Decimal;

struct NumberSigns {
    QChar decimal = u'.';
    QChar thousands = u',';
};

// Blanks around the number are ignored. Anything else that is not part of it is an EConvertError.
double StrToFloat(const QString& text, NumberSigns signs = {});
std::optional<double> TryStrToFloat(const QString& text, NumberSigns signs = {});
std::optional<long double> TryStrToExtended(const QString& text, NumberSigns signs = {});
std::optional<Decimal> TryStrToDecimal(const QString& text, NumberSigns signs = {});  // keeps every digit
std::int64_t StrToInt(const QString& text);  // decimal, or hexadecimal after "$" or "0x"
std::optional<std::int64_t> TryStrToInt(const QString& text);

// Patterns such as "0.000", "#,##0.00;(#,##0.00);-", "0.###E+00": sections for positive, negative and zero,
// quoted texts, thousands, scientific notation.
QString FormatFloat(const QString& pattern, double value, NumberSigns signs = {});

// Shortest general form with up to 15 significant digits: 0.5, 1000, 1E-6.
QString FloatToStr(double value, NumberSigns signs = {});

// The same with up to so many significant digits. What has more before the point gets an exponent: 1.23E5.
QString FormatGeneral(double value, int precision, NumberSigns signs = {});
QString FormatGeneral(long double value, int precision, NumberSigns signs = {});
QString FormatGeneral(const Decimal& value, int precision, NumberSigns signs = {});

// One digit before the point, exactly so many in all, and an exponent with its sign: 1.2340E+3.
QString FormatExponent(double value, int precision, NumberSigns signs = {});
QString FormatExponent(long double value, int precision, NumberSigns signs = {});

// Exactly so many decimals: 1234.50. What has more digits before the point than the precision takes the general form.
QString FormatFixed(const Decimal& value, int precision, int decimals, NumberSigns signs = {});

}  // namespace kwv

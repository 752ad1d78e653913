// Decimal numbers of any length, calculated exactly.
#pragma once

#include <QByteArray>
#include <compare>
#include <cstdint>
#include <optional>

namespace kwv {

// Digits with an optional sign and point: -12.5. What the functions below return has no needless zeros.
struct Decimal {
    QByteArray Digits = "0";
};

Decimal DecimalOf(const QByteArray& number);          // also from 1.5E-6
Decimal DecimalOf(std::int64_t whole, int decimals);  // 125 with one decimal is 12.5

// The number times ten to the power of decimals, halves rounded to the even neighbour; no value when it's too large.
std::optional<std::int64_t> Scaled(const Decimal& number, int decimals);

std::strong_ordering operator<=>(const Decimal& a, const Decimal& b);  // 1.50 equals 1.5
bool operator==(const Decimal& a, const Decimal& b);
Decimal operator+(const Decimal& a, const Decimal& b);
Decimal operator-(const Decimal& a, const Decimal& b);
Decimal operator*(const Decimal& a, const Decimal& b);

}  // namespace kwv

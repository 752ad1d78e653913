#include "platform/values/decimal.h"

#include <algorithm>
#include <charconv>
#include <vector>

namespace kwv {

namespace {

constexpr int LargestExponent = 1000;

// Digits from the lowest place upwards, each with the number's sign. While a calculation is under way a digit may have
// any size.
struct Places {
    std::vector<std::int64_t> Digits;
    int Decimals = 0;  // so many of them stand behind the point; below 0, zeros are missing at the end
};

Places PlacesOf(const QByteArray& digits) {
    const int sign = digits.startsWith('-') ? -1 : 1;
    const auto point = digits.indexOf('.');
    Places places;
    places.Decimals = point < 0 ? 0 : int(digits.size() - point - 1);
    for (auto digit = digits.crbegin(); digit != digits.crend(); ++digit)
        if (*digit >= '0' && *digit <= '9')
            places.Digits.push_back(sign * (*digit - '0'));
    return places;
}

// Brings the digits to 0 … 9. What is left over belongs to the places above, and is negative for a negative number.
std::int64_t Carry(std::vector<std::int64_t>& digits) {
    std::int64_t carry = 0;
    for (std::int64_t& digit : digits) {
        const std::int64_t sum = digit + carry;
        digit = (sum % 10 + 10) % 10;
        carry = (sum - digit) / 10;
    }
    return carry;
}

Decimal Written(const Places& places) {
    std::vector<std::int64_t> digits = places.Digits;
    std::int64_t carry = Carry(digits);
    const bool negative = carry < 0;
    if (negative) {
        std::transform(places.Digits.begin(), places.Digits.end(), digits.begin(), std::negate());
        carry = Carry(digits);
    }
    for (; carry > 0; carry /= 10)
        digits.push_back(carry % 10);

    QByteArray text;
    for (auto digit = digits.crbegin(); digit != digits.crend(); ++digit)
        if (*digit != 0 || !text.isEmpty())
            text += char('0' + *digit);
    if (text.isEmpty())
        return {};
    if (places.Decimals < 0)
        text += QByteArray(-places.Decimals, '0');
    if (places.Decimals > 0) {
        text = text.rightJustified(places.Decimals + 1, '0');
        text.insert(text.size() - places.Decimals, '.');
        while (text.endsWith('0'))
            text.chop(1);
        if (text.endsWith('.'))
            text.chop(1);
    }
    return {negative ? '-' + text : text};
}

// Without the decimals, halves rounded to the even neighbour.
Places Rounded(Places places) {
    if (places.Decimals <= 0)
        return places;
    places.Digits.resize(std::max<std::size_t>(places.Digits.size(), places.Decimals + 1));
    const auto ones = places.Digits.begin() + places.Decimals;
    const auto tenths = ones - 1;
    const bool beyond_half = std::any_of(places.Digits.begin(), tenths, [](std::int64_t digit) { return digit != 0; });
    const std::int64_t size = std::abs(*tenths);
    if (size > 5 || (size == 5 && (beyond_half || *ones % 2 != 0)))
        *ones += *tenths > 0 ? 1 : -1;
    return {{ones, places.Digits.end()}, 0};
}

Decimal Sum(const Decimal& a, const Decimal& b, int sign_of_b) {
    Places sum = PlacesOf(a.Digits);
    Places other = PlacesOf(b.Digits);
    for (Places* places : {&sum, &other}) {
        const int missing = std::max(sum.Decimals, other.Decimals) - places->Decimals;
        places->Digits.insert(places->Digits.begin(), missing, 0);
    }
    sum.Decimals = std::max(sum.Decimals, other.Decimals);
    sum.Digits.resize(std::max(sum.Digits.size(), other.Digits.size()));
    for (std::size_t place = 0; place < other.Digits.size(); ++place)
        sum.Digits[place] += sign_of_b * other.Digits[place];
    return Written(sum);
}

}  // namespace

Decimal DecimalOf(const QByteArray& number) {
    const QByteArray text = number.toUpper();
    const auto exponent = text.indexOf('E');
    Places places = PlacesOf(exponent < 0 ? text : text.left(exponent));
    if (exponent >= 0)
        places.Decimals -= std::clamp(text.mid(exponent + 1).toInt(), -LargestExponent, LargestExponent);
    return Written(places);
}

Decimal DecimalOf(std::int64_t whole, int decimals) {
    Places places = PlacesOf(QByteArray::number(qint64(whole)));
    places.Decimals = decimals;
    return Written(places);
}

std::optional<std::int64_t> Scaled(const Decimal& number, int decimals) {
    Places places = PlacesOf(number.Digits);
    places.Decimals -= decimals;
    const QByteArray digits = Written(Rounded(places)).Digits;
    std::int64_t whole = 0;
    const bool fits = std::from_chars(digits.cbegin(), digits.cend(), whole).ec == std::errc();
    return fits ? std::optional(whole) : std::nullopt;
}

std::strong_ordering operator<=>(const Decimal& a, const Decimal& b) {
    const QByteArray difference = (a - b).Digits;
    return difference == "0"            ? std::strong_ordering::equal
           : difference.startsWith('-') ? std::strong_ordering::less
                                        : std::strong_ordering::greater;
}

bool operator==(const Decimal& a, const Decimal& b) { return (a <=> b) == 0; }

Decimal operator+(const Decimal& a, const Decimal& b) { return Sum(a, b, 1); }
Decimal operator-(const Decimal& a, const Decimal& b) { return Sum(a, b, -1); }

Decimal operator*(const Decimal& a, const Decimal& b) {
    const Places left = PlacesOf(a.Digits);
    const Places right = PlacesOf(b.Digits);
    Places product;
    product.Decimals = left.Decimals + right.Decimals;
    product.Digits.resize(left.Digits.size() + right.Digits.size());
    for (std::size_t i = 0; i < left.Digits.size(); ++i)
        for (std::size_t j = 0; j < right.Digits.size(); ++j)
            product.Digits[i + j] += left.Digits[i] * right.Digits[j];
    return Written(product);
}

}  // namespace kwv

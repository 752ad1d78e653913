// A value of any of the kinds that fields, properties, filters and keys hold.
//
// Empty is "nothing was ever said", Null is "known to have no value". Which kind a number has stays visible: a
// 16-bit 5 and a 32-bit 5 are equal, but not the same.
#pragma once

#include "platform/base/weak_link.h"

#include <QByteArray>
#include <QString>
#include <compare>
#include <cstdint>
#include <memory>
#include <optional>
#include <variant>
#include <vector>

class TPersistent;

// Days since 30 December 1899; the fraction is the time of day and counts away from zero on both sides of that day.
using TDateTime = double;

// Money: a whole number of ten-thousandths.
struct Currency {
    std::int64_t TenThousandths = 0;
    auto operator<=>(const Currency&) const = default;
};

// A decimal number of any length, as text of digits with an optional sign and point.
struct Decimal {
    QByteArray Digits = "0";
    bool operator==(const Decimal&) const = default;
};

// A moment as database records carry it, to the nanosecond.
struct TimeStamp {
    std::int16_t Year = 0;
    std::uint16_t Month = 0, Day = 0, Hour = 0, Minute = 0, Second = 0;
    std::uint32_t Nanoseconds = 0;
    auto operator<=>(const TimeStamp&) const = default;
};

struct DateValue {
    TDateTime Days = 0;
    bool operator==(const DateValue&) const = default;
};

class Variant {
public:
    enum class Kind : std::uint8_t {
        Empty, Null, Boolean,
        ShortInt, Byte, SmallInt, Word, Integer, LongWord, Int64, UInt64,
        Single, Double, Currency, Decimal, Date, TimeStamp,
        Text,        // 8-bit text, kept as QString: it was stored, or is to be stored, in the code page
        WideText,
        Bytes,       // a byte string that is no text
        Object,      // a pointer that the Variant doesn't own
        Array,       // one dimension, counted from 0
    };
    using Array = std::vector<Variant>;

    Variant() = default;
    static Variant Null() { return Variant(Kind::Null, {}); }

    Variant(bool value) : Variant(Kind::Boolean, std::int64_t(value)) {}
    Variant(std::int8_t value) : Variant(Kind::ShortInt, std::int64_t(value)) {}
    Variant(std::uint8_t value) : Variant(Kind::Byte, std::int64_t(value)) {}
    Variant(std::int16_t value) : Variant(Kind::SmallInt, std::int64_t(value)) {}
    Variant(std::uint16_t value) : Variant(Kind::Word, std::int64_t(value)) {}
    Variant(std::int32_t value) : Variant(Kind::Integer, std::int64_t(value)) {}
    Variant(std::uint32_t value) : Variant(Kind::LongWord, std::int64_t(value)) {}
    Variant(std::int64_t value) : Variant(Kind::Int64, value) {}
    Variant(long long value) : Variant(Kind::Int64, std::int64_t(value)) {}
    Variant(std::uint64_t value) : Variant(Kind::UInt64, std::int64_t(value)) {}   // the same 64 bits
    Variant(float value) : Variant(Kind::Single, double(value)) {}
    Variant(double value) : Variant(Kind::Double, value) {}
    Variant(Currency value) : Variant(Kind::Currency, value.TenThousandths) {}
    Variant(Decimal value) : Variant(Kind::Decimal, std::move(value.Digits)) {}
    Variant(DateValue value) : Variant(Kind::Date, value.Days) {}
    Variant(TimeStamp value) : Variant(Kind::TimeStamp, value) {}
    Variant(const QString& value) : Variant(Kind::WideText, value) {}
    Variant(const char16_t* value) : Variant(QString::fromUtf16(value)) {}
    Variant(const void*) = delete;   // would become a Boolean
    Variant(TPersistent* value) : Variant(Kind::Object, value) {}
    Variant(Array values) : Variant(Kind::Array, std::make_shared<const Array>(std::move(values))) {}
    static Variant Text(const QString& value) { return Variant(Kind::Text, value); }
    static Variant Bytes(const QByteArray& value) { return Variant(Kind::Bytes, value); }

    Kind Type() const { return kind_; }
    bool IsEmpty() const { return kind_ == Kind::Empty; }
    bool IsNull() const { return kind_ == Kind::Null; }
    bool HasValue() const { return kind_ > Kind::Null; }
    bool IsNumeric() const;   // integers, floats, currency, decimal; Booleans too
    bool IsInteger() const;
    bool IsText() const { return kind_ == Kind::Text || kind_ == Kind::WideText; }
    bool IsDate() const { return kind_ == Kind::Date || kind_ == Kind::TimeStamp; }
    bool IsArray() const { return kind_ == Kind::Array; }

    // Conversions follow the value's meaning: the text 12 is the number 12, a date is its day count. What can't be
    // converted, or doesn't fit, is an EVariantError. Null and Empty convert only to texts, both to "".
    bool ToBool() const;
    std::int64_t ToInt64() const;   // rounds halves to the even neighbour
    std::int32_t ToInt() const;
    double ToDouble() const;
    Currency ToCurrency() const;
    TDateTime ToDate() const;
    QString ToString() const;       // numbers and dates in the process formats
    QByteArray ToBytes() const;
    TPersistent* ToObject() const;
    const Array& ToArray() const;
    Variant As(Kind kind) const;    // the same value in another kind

    // The same kind and the same value.
    bool IsSameAs(const Variant& other) const;

private:
    using Storage = std::variant<std::monostate, std::int64_t, double, TimeStamp, QString, QByteArray, TPersistent*,
                                 std::shared_ptr<const Array>>;
    Variant(Kind kind, Storage value) : kind_(kind), value_(std::move(value)) {}

    Kind kind_ = Kind::Empty;
    Storage value_;
};

// Order by value, whatever the kinds: numbers and dates by size (whole and floating numbers exactly), texts by their
// characters, a text against a number as a number. No value when the two can't be compared.
std::optional<std::partial_ordering> CompareValues(const Variant& a, const Variant& b);
bool operator==(const Variant& a, const Variant& b);   // not comparable means not equal

// Arithmetic in the wider kind of the two; with Null the result is Null. Integers that overflow become Double.
Variant operator+(const Variant& a, const Variant& b);
Variant operator-(const Variant& a, const Variant& b);
Variant operator*(const Variant& a, const Variant& b);
Variant operator/(const Variant& a, const Variant& b);
Variant operator-(const Variant& a);

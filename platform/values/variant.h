// A value of any of the kinds that fields, properties, filters and keys hold.
//
// Empty is "nothing was ever said", Null is "known to have no value". Which kind a number has stays visible: a
// 16-bit 5 and a 32-bit 5 are equal, but not the same.
#pragma once

#include "platform/values/decimal.h"

#include <QByteArray>
#include <QString>
#include <compare>
#include <cstdint>
#include <memory>
#include <optional>
#include <variant>
#include <vector>

namespace kwv {

class TPersistent;

// Days since 30 December 1899; the fraction is the time of day and counts away from zero on both sides of that day.
using TDateTime = double;

// Money: a whole number of ten-thousandths.
struct Currency {
    std::int64_t TenThousandths = 0;
    auto operator<=>(const Currency&) const = default;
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
        Empty,
        Null,
        Boolean,
        ShortInt,
        Byte,
        SmallInt,
        Word,
        Integer,
        LongWord,
        Int64,
        Single,
        Double,
        Currency,
        Decimal,
        Date,
        TimeStamp,
        Text,  // 8-bit text, kept as QString: it was stored, or is to be stored, in the code page
        WideText,
        Bytes,   // a byte string that is no text
        Object,  // a pointer that the Variant doesn't own
        Array,   // one dimension, counted from 0
    };
    using Array = std::vector<Variant>;

    Variant() = default;
    Variant(const Variant& other) = default;
    Variant(Variant&& other) = default;
    // Through a copy: the other may be in the array that goes.
    Variant& operator=(const Variant& other) { return *this = Variant(other); }
    Variant& operator=(Variant&& other) = default;
    static Variant Null() { return Variant(Kind::Null, std::int64_t(0)); }

    Variant(bool value) : Variant(Kind::Boolean, std::int64_t(value)) {}
    Variant(std::int8_t value) : Variant(Kind::ShortInt, std::int64_t(value)) {}
    Variant(std::uint8_t value) : Variant(Kind::Byte, std::int64_t(value)) {}
    Variant(std::int16_t value) : Variant(Kind::SmallInt, std::int64_t(value)) {}
    Variant(std::uint16_t value) : Variant(Kind::Word, std::int64_t(value)) {}
    Variant(std::int32_t value) : Variant(Kind::Integer, std::int64_t(value)) {}
    Variant(std::uint32_t value) : Variant(Kind::LongWord, std::int64_t(value)) {}
    Variant(std::int64_t value) : Variant(Kind::Int64, value) {}
    Variant(long long value) : Variant(Kind::Int64, std::int64_t(value)) {}
    Variant(float value) : Variant(Kind::Single, double(value)) {}
    Variant(double value) : Variant(Kind::Double, value) {}
    Variant(Currency value) : Variant(Kind::Currency, value.TenThousandths) {}
    Variant(Decimal value) : Variant(Kind::Decimal, Content(std::move(value))) {}
    Variant(DateValue value) : Variant(Kind::Date, value.Days) {}
    Variant(TimeStamp value) : Variant(Kind::TimeStamp, Content(value)) {}
    Variant(const QString& value) : Variant(Kind::WideText, Content(value)) {}
    Variant(const char16_t* value) : Variant(QString::fromUtf16(value)) {}
    Variant(const void*) = delete;  // would become a Boolean
    Variant(TPersistent* value) : Variant(Kind::Object, Content(value)) {}
    Variant(Array values) : Variant(Kind::Array, std::make_shared<const Array>(std::move(values))) {}
    static Variant Text(const QString& value) { return Variant(Kind::Text, Content(value)); }
    static Variant Bytes(const QByteArray& value) { return Variant(Kind::Bytes, Content(value)); }

    Kind Type() const { return kind_; }
    bool IsEmpty() const { return kind_ == Kind::Empty; }
    bool IsNull() const { return kind_ == Kind::Null; }
    bool HasValue() const { return kind_ > Kind::Null; }
    bool IsNumeric() const { return kind_ >= Kind::ShortInt && kind_ <= Kind::Decimal; }
    bool IsInteger() const { return kind_ >= Kind::ShortInt && kind_ <= Kind::Int64; }
    bool IsText() const { return kind_ == Kind::Text || kind_ == Kind::WideText; }
    bool IsDate() const { return kind_ == Kind::Date || kind_ == Kind::TimeStamp; }
    bool IsArray() const { return kind_ == Kind::Array; }

    // Conversions follow the value's meaning: the text 12 is the number 12, a date is its day count, True is 1. What
    // can't be converted, or doesn't fit, is an EVariantError. Null and Empty convert only to texts, both to "".
    bool ToBool() const;
    std::int64_t ToInt64() const;  // rounds halves to the even neighbour
    std::int32_t ToInt() const;
    double ToDouble() const;
    Currency ToCurrency() const;
    Decimal ToDecimal() const;
    TDateTime ToDate() const;
    TimeStamp ToTimeStamp() const;
    QString ToString() const;    // numbers and dates in the process formats
    QByteArray ToBytes() const;  // the text in the code page
    TPersistent* ToObject() const;
    const Array& ToArray() const;
    Variant As(Kind kind) const;  // the same value in another kind

    // No value in place of the error.
    std::optional<double> TryToDouble() const;
    std::optional<Decimal> TryToDecimal() const;
    std::optional<TDateTime> TryToDate() const;

    // The same kind and the same value.
    bool IsSameAs(const Variant& other) const;

    // Equal in CompareValues' order. What can't be compared isn't equal.
    friend bool operator==(const Variant& a, const Variant& b);

    // Arithmetic in the wider kind of the two, at least Integer; with Null the result is Null. Integers that overflow
    // become Double. Quotients are Double as well, but a share of money or of a decimal number stays what it was.
    // Between two dates lies a number of days.
    friend Variant operator+(const Variant& a, const Variant& b);
    friend Variant operator-(const Variant& a, const Variant& b);
    friend Variant operator*(const Variant& a, const Variant& b);
    friend Variant operator/(const Variant& a, const Variant& b);
    friend Variant operator-(const Variant& a);

private:
    // Copies share an array, and what Qt's classes share by themselves.
    using SharedArray = std::shared_ptr<const Array>;
    using Content =
        std::variant<std::int64_t, double, TPersistent*, TimeStamp, QString, QByteArray, Decimal, SharedArray>;

    Variant(Kind kind, Content content) : content_(std::move(content)), kind_(kind) {}

    template <class T>
    const T& Get() const {
        return std::get<T>(content_);
    }
    std::int64_t Whole() const { return Get<std::int64_t>(); }  // integers, Boolean, Currency
    double Real() const { return Get<double>(); }               // Single, Double, Date
    std::int64_t ToWhole(Kind kind) const;                      // within the range of that kind
    [[noreturn]] void Fail(Kind wanted) const;

    [[no_unique_address]] Content content_;  // the kind stands in its last, unused bytes
    Kind kind_ = Kind::Empty;
};

// Order by value, whatever the kinds: numbers and dates by size (whole and floating numbers exactly), texts by their
// characters, a text against a number as a number, Empty before Null before all others, a shorter array before a longer
// one. No value when the two can't be compared.
std::optional<std::partial_ordering> CompareValues(const Variant& a, const Variant& b);

}  // namespace kwv

#include "platform/values/variant.h"

#include "platform/base/errors.h"
#include "platform/values/code_page.h"
#include "platform/values/dates.h"
#include "platform/values/numbers.h"
#include "platform/values/rounding.h"

#include <charconv>

namespace kwv {

namespace {

using Kind = Variant::Kind;

struct KindRow {
    const char* Name;
    std::int64_t Least = 0;  // of integers
    std::int64_t Most = 0;
};

// clang-format off
constexpr KindRow Kinds[] = {   // in the order of the kinds
    {"Empty"},
    {"Null"},
    {"Boolean"},
    {"ShortInt", INT8_MIN, INT8_MAX},
    {"Byte", 0, UINT8_MAX},
    {"SmallInt", INT16_MIN, INT16_MAX},
    {"Word", 0, UINT16_MAX},
    {"Integer", INT32_MIN, INT32_MAX},
    {"LongWord", 0, UINT32_MAX},
    {"Int64", INT64_MIN, INT64_MAX},
    {"Single"},
    {"Double"},
    {"Currency"},
    {"Decimal"},
    {"Date"},
    {"TimeStamp"},
    {"Text"},
    {"WideText"},
    {"Bytes"},
    {"Object"},
    {"Array"},
};
// clang-format on
static_assert(std::size(Kinds) == std::size_t(Kind::Array) + 1);

constexpr int CurrencyDecimals = 4;
constexpr int TenThousand = 10'000;
constexpr int NanosecondsPerMillisecond = 1'000'000;

QString NameOf(Kind kind) { return QString::fromLatin1(Kinds[std::size_t(kind)].Name); }

std::optional<std::int64_t> RoundedWhole(double value) {
    constexpr double Limit = 0x1p63;
    return value >= -Limit && value < Limit ? std::optional(RoundHalfEven(value)) : std::nullopt;
}

// A 32-bit 0.1 is 0.1, though its 64-bit neighbour is 0.100000001490116.
double Widened(float value) {
    char text[32];
    const auto end = std::to_chars(std::begin(text), std::end(text), value).ptr;
    double widened = value;
    std::from_chars(text, end, widened);
    return widened;
}

std::optional<TDateTime> DateOf(const TimeStamp& stamp) {
    const auto day = TryEncodeDate(stamp.Year, stamp.Month, stamp.Day);
    const int milliseconds = int(stamp.Nanoseconds / NanosecondsPerMillisecond);
    const auto time = TryEncodeTime(stamp.Hour, stamp.Minute, stamp.Second, milliseconds);
    return day && time ? std::optional(DayWithTime(*day, *time)) : std::nullopt;
}

}  // namespace

void Variant::Fail(Kind wanted) const {
    constexpr int LongestQuotation = 50;
    const QString value = IsText()                                ? u"'%1'"_s.arg(Get<QString>().left(LongestQuotation))
                          : IsNumeric() || kind_ == Kind::Boolean ? ToString()
                                                                  : NameOf(kind_);
    throw EVariantError(u"%1 can't be converted to %2"_tr.arg(value, NameOf(wanted)));
}

// ---- to numbers and dates ----

std::optional<double> Variant::TryToDouble() const {
    switch (kind_) {
        case Kind::Single:
        case Kind::Double:
        case Kind::Date: return Real();
        case Kind::TimeStamp: return DateOf(Get<TimeStamp>());
        case Kind::Currency: return double(Whole()) / TenThousand;
        case Kind::Decimal: return Get<Decimal>().Digits.toDouble();
        case Kind::Text:
        case Kind::WideText: return TryStrToFloat(Get<QString>(), FormatSettings().Signs());
        default: return IsInteger() || kind_ == Kind::Boolean ? std::optional(double(Whole())) : std::nullopt;
    }
}

std::optional<Decimal> Variant::TryToDecimal() const {
    switch (kind_) {
        case Kind::Currency: return DecimalOf(Whole(), CurrencyDecimals);
        case Kind::Decimal: return Get<Decimal>();
        default: break;
    }
    if (IsInteger())
        return DecimalOf(Whole(), 0);
    const auto number = TryToDouble();
    if (!number || !std::isfinite(*number))
        return std::nullopt;
    if (IsText() && *number != 0)
        return DecimalOf(Get<QString>().trimmed().replace(FormatSettings().DecimalSeparator, u'.').toLatin1());
    const double value = kind_ == Kind::Single ? Widened(float(*number)) : *number;
    return DecimalOf(QByteArray::number(value, 'g', QLocale::FloatingPointShortest));
}

std::optional<TDateTime> Variant::TryToDate() const {
    return IsText() ? TryStrToDateTime(Get<QString>()) : TryToDouble();
}

std::int64_t Variant::ToWhole(Kind kind) const {
    std::optional<std::int64_t> whole;
    if (IsInteger() || kind_ == Kind::Boolean)
        whole = Whole();
    else if (IsText())
        whole = TryStrToInt(Get<QString>());
    else if (kind_ == Kind::Single || kind_ == Kind::Double || IsDate())
        whole = RoundedWhole(TryToDouble().value_or(NAN));
    if (!whole)
        if (const auto decimal = TryToDecimal())
            whole = Scaled(*decimal, 0);

    const KindRow& range = Kinds[std::size_t(kind)];
    if (!whole || *whole < range.Least || *whole > range.Most)
        Fail(kind);
    return *whole;
}

std::int64_t Variant::ToInt64() const { return ToWhole(Kind::Int64); }
std::int32_t Variant::ToInt() const { return std::int32_t(ToWhole(Kind::Integer)); }

bool Variant::ToBool() const {
    if (kind_ == Kind::Boolean)
        return Whole() != 0;
    if (IsText())
        for (const bool answer : {false, true})
            if (SameText(Get<QString>(), Variant(answer).ToString()))
                return answer;
    const auto number = TryToDouble();
    if (!number)
        Fail(Kind::Boolean);
    return *number != 0;
}

double Variant::ToDouble() const {
    if (kind_ == Kind::Double)
        return Real();
    const auto number = TryToDouble();
    if (!number)
        Fail(Kind::Double);
    return *number;
}

Decimal Variant::ToDecimal() const {
    const auto decimal = TryToDecimal();
    if (!decimal)
        Fail(Kind::Decimal);
    return *decimal;
}

Currency Variant::ToCurrency() const {
    if (kind_ == Kind::Currency)
        return {Whole()};
    const auto decimal = TryToDecimal();
    const auto amount = decimal ? Scaled(*decimal, CurrencyDecimals) : std::nullopt;
    if (!amount)
        Fail(Kind::Currency);
    return {*amount};
}

TDateTime Variant::ToDate() const {
    if (kind_ == Kind::Date)
        return Real();
    const auto date = TryToDate();
    if (!date)
        Fail(Kind::Date);
    return *date;
}

TimeStamp Variant::ToTimeStamp() const {
    if (kind_ == Kind::TimeStamp)
        return Get<TimeStamp>();
    const auto value = TryToDate();
    const DateParts date = DecodeDate(value.value_or(NAN));
    if (date.Day == 0)
        Fail(Kind::TimeStamp);
    const TimeParts time = DecodeTime(*value);
    // clang-format off
    return {std::int16_t(date.Year), std::uint16_t(date.Month),  std::uint16_t(date.Day),
            std::uint16_t(time.Hour), std::uint16_t(time.Minute), std::uint16_t(time.Second),
            std::uint32_t(time.Millisecond) * NanosecondsPerMillisecond};
    // clang-format on
}

// ---- to texts and the rest ----

QString Variant::ToString() const {
    if (IsText())
        return Get<QString>();
    const TFormatSettings& formats = FormatSettings();
    switch (kind_) {
        case Kind::Empty:
        case Kind::Null: return {};
        case Kind::Boolean: return Whole() != 0 ? u"True"_s : u"False"_s;
        case Kind::Single: return FloatToStr(Widened(float(Real())), formats.Signs());
        case Kind::Double: return FloatToStr(Real(), formats.Signs());
        case Kind::Currency:
        case Kind::Decimal: return QString::fromLatin1(ToDecimal().Digits).replace(u'.', formats.DecimalSeparator);
        case Kind::Date:
        case Kind::TimeStamp: {
            const auto date = TryToDate();
            if (!date || DecodeDate(*date).Day == 0)
                Fail(Kind::WideText);
            return DateTimeToStr(*date);
        }
        case Kind::Bytes: return FromCodePage(Get<QByteArray>());
        case Kind::Object:
        case Kind::Array: Fail(Kind::WideText);
        default: return QString::number(Whole());
    }
}

QByteArray Variant::ToBytes() const {
    if (kind_ == Kind::Bytes)
        return Get<QByteArray>();
    const auto bytes = ToCodePage(ToString());
    if (!bytes)
        Fail(Kind::Bytes);
    return *bytes;
}

TPersistent* Variant::ToObject() const {
    if (kind_ != Kind::Object)
        Fail(Kind::Object);
    return Get<TPersistent*>();
}

const Variant::Array& Variant::ToArray() const {
    if (kind_ != Kind::Array)
        Fail(Kind::Array);
    return *Get<SharedArray>();
}

Variant Variant::As(Kind kind) const {
    if (kind == kind_)
        return *this;
    switch (kind) {
        case Kind::Boolean: return ToBool();
        case Kind::Single: {
            const double number = ToDouble();
            if (std::isfinite(number) && std::abs(number) > std::numeric_limits<float>::max())
                Fail(kind);
            return float(number);
        }
        case Kind::Double: return ToDouble();
        case Kind::Currency: return ToCurrency();
        case Kind::Decimal: return ToDecimal();
        case Kind::Date: return DateValue{ToDate()};
        case Kind::TimeStamp: return ToTimeStamp();
        case Kind::Text: return Text(ToString());
        case Kind::WideText: return ToString();
        case Kind::Bytes: return Bytes(ToBytes());
        case Kind::Empty:
        case Kind::Null:
        case Kind::Object:
        case Kind::Array: Fail(kind);
        default: return Variant(kind, ToWhole(kind));
    }
}

}  // namespace kwv

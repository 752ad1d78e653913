#include "platform/values/numbers.h"

#include "platform/base/errors.h"
#include "platform/values/decimal.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <vector>

namespace kwv {

// ---- reading ----

namespace {

// The number as the standard library reads it: with a point, and without blanks or a plus in front.
QByteArray PlainNumber(const QString& text, NumberSigns signs) {
    QString number = text.trimmed();
    if (signs.decimal != u'.' && number.contains(u'.'))
        return {};
    number.replace(signs.decimal, u'.');
    if (number.startsWith(u'+') && !number.startsWith(u"+-"))
        number.remove(0, 1);
    // Its parser would take "nan" and "inf" as well.
    const auto may_stand_in_number = [](QChar sign) { return QStringView(u"0123456789.+-eE").contains(sign); };
    return std::ranges::all_of(number, may_stand_in_number) ? number.toLatin1() : QByteArray();
}

template <class Real>
std::optional<Real> Parsed(const QByteArray& number) {
    Real value = 0;
    const auto [end, error] = std::from_chars(number.cbegin(), number.cend(), value);
    return error == std::errc() && end == number.cend() ? std::optional(value) : std::nullopt;
}

}  // namespace

std::optional<double> TryStrToFloat(const QString& text, NumberSigns signs) {
    return Parsed<double>(PlainNumber(text, signs));
}

std::optional<long double> TryStrToExtended(const QString& text, NumberSigns signs) {
    return Parsed<long double>(PlainNumber(text, signs));
}

std::optional<Decimal> TryStrToDecimal(const QString& text, NumberSigns signs) {
    const QByteArray number = PlainNumber(text, signs);
    return Parsed<double>(number) ? std::optional(DecimalOf(number)) : std::nullopt;
}

double StrToFloat(const QString& text, NumberSigns signs) {
    if (const auto value = TryStrToFloat(text, signs))
        return *value;
    throw EConvertError(u"'%1' is not a valid floating point value"_tr.arg(text));
}

std::optional<std::int64_t> TryStrToInt(const QString& text) {
    QByteArray digits = text.trimmed().toLower().toLatin1();
    const bool negative = digits.startsWith('-');
    if (negative || digits.startsWith('+'))
        digits.remove(0, 1);
    if (digits.startsWith("0x"))
        digits.replace(0, 2, "$");
    const int base = digits.startsWith('$') ? 16 : 10;
    if (base == 16)
        digits.remove(0, 1);

    std::uint64_t amount = 0;
    const auto [end, error] = std::from_chars(digits.cbegin(), digits.cend(), amount, base);
    const std::uint64_t largest = std::uint64_t(INT64_MAX) + (negative ? 1 : 0);
    if (error != std::errc() || end != digits.cend() || amount > largest)
        return std::nullopt;
    return std::int64_t(negative ? 0 - amount : amount);
}

std::int64_t StrToInt(const QString& text) {
    if (const auto value = TryStrToInt(text))
        return *value;
    throw EConvertError(u"'%1' is not a valid integer value"_tr.arg(text));
}

// ---- writing ----

namespace {

constexpr int GeneralDigits = 15;

// A value as a person would write it: 12.5 is "125" with two digits before the point, 0.0125 is "125" with -1.
struct Figures {
    QByteArray Digits;  // without zeros at either end, so none at all for zero
    int Point = 0;
    bool Negative = false;

    bool IsZero() const { return Digits.isEmpty(); }
};

// The fewest digits that still mean this very value: rounding them gives what a person expects of 1.0005.
template <std::floating_point Real>
Figures FiguresOf(Real value) {
    if (value == 0)
        return {};
    char letters[64];
    const char* const end =
        std::to_chars(letters, std::end(letters), std::abs(value), std::chars_format::scientific).ptr;
    const QByteArray text(letters, end - letters);  // 1.25e+01
    const auto exponent = text.indexOf('e');
    return {text.left(exponent).replace(".", ""), text.mid(exponent + 1).toInt() + 1, value < 0};
}

Figures FiguresOf(const Decimal& value) {
    QByteArray digits = value.Digits;
    const bool negative = digits.startsWith('-');
    digits.replace("-", "").replace("+", "");
    int point = int(digits.contains('.') ? digits.indexOf('.') : digits.size());
    digits.replace(".", "");
    for (; digits.startsWith('0'); --point)
        digits.remove(0, 1);
    while (digits.endsWith('0'))
        digits.chop(1);
    return digits.isEmpty() ? Figures{} : Figures{digits, point, negative};
}

// Half away from zero, to so many digits.
Figures Rounded(Figures number, int digits) {
    if (digits >= number.Digits.size())
        return number;
    const bool up = digits >= 0 && number.Digits[digits] >= '5';
    number.Digits.truncate(std::max(digits, 0));
    while (number.Digits.endsWith(up ? '9' : '0'))
        number.Digits.chop(1);
    if (!number.Digits.isEmpty()) {
        number.Digits.back() += up ? 1 : 0;
        return number;
    }
    return up ? Figures{"1", number.Point + 1, number.Negative} : Figures{};  // 99.9 became 100, 0.1 became 0
}

// Writes a number that is rounded already, with so many digits before the point and at least so many behind it.
QString Written(const Figures& number, int whole, int least_decimals, NumberSigns signs) {
    const int leading_zeros = std::max(0, 1 - whole);
    const int point = whole + leading_zeros;
    QString text = QString(leading_zeros, u'0') + QString::fromLatin1(number.Digits);
    text = text.leftJustified(point + least_decimals, u'0');
    if (text.size() > point)
        text.insert(point, signs.decimal);
    return number.Negative ? u'-' + text : text;
}

QString General(const Figures& exact, int precision, NumberSigns signs) {
    precision = std::max(precision, 1);
    const Figures number = Rounded(exact, precision);
    if (number.Point > precision || number.Point < -3)
        return Written(number, 1, 0, signs) + u'E' + QString::number(number.Point - 1);
    return Written(number, number.Point, 0, signs);
}

QString WithExponent(const Figures& exact, int precision, NumberSigns signs) {
    precision = std::max(precision, 1);
    const Figures number = Rounded(exact, precision);
    const int exponent = number.IsZero() ? 0 : number.Point - 1;
    return Written(number, 1, precision - 1, signs) + QString::asprintf("E%+d", exponent);
}

QString NameOfNoNumber(long double value) { return std::isnan(value) ? u"NAN"_s : value < 0 ? u"-INF"_s : u"INF"_s; }

}  // namespace

QString FloatToStr(double value, NumberSigns signs) { return FormatGeneral(value, GeneralDigits, signs); }

QString FormatGeneral(double value, int precision, NumberSigns signs) {
    return std::isfinite(value) ? General(FiguresOf(value), precision, signs) : NameOfNoNumber(value);
}

QString FormatGeneral(long double value, int precision, NumberSigns signs) {
    return std::isfinite(value) ? General(FiguresOf(value), precision, signs) : NameOfNoNumber(value);
}

QString FormatGeneral(const Decimal& value, int precision, NumberSigns signs) {
    return General(FiguresOf(value), precision, signs);
}

QString FormatExponent(double value, int precision, NumberSigns signs) {
    return std::isfinite(value) ? WithExponent(FiguresOf(value), precision, signs) : NameOfNoNumber(value);
}

QString FormatExponent(long double value, int precision, NumberSigns signs) {
    return std::isfinite(value) ? WithExponent(FiguresOf(value), precision, signs) : NameOfNoNumber(value);
}

QString FormatFixed(const Decimal& value, int precision, int decimals, NumberSigns signs) {
    const Figures exact = FiguresOf(value);
    decimals = std::max(decimals, 0);
    const Figures number = Rounded(exact, std::min(exact.Point + decimals, precision));
    return number.Point > precision ? General(exact, precision, signs) : Written(number, number.Point, decimals, signs);
}

// ---- patterns ----

namespace {

constexpr int LongestPattern = 224;
constexpr int MostWholeDigits = 18;  // a longer number is written in the general form

struct Piece {
    enum { Literal, Digit, Exponent } Kind;
    QChar Sign;
};

// One part of a pattern between semicolons.
struct Section {
    std::vector<Piece> Pieces;
    bool Given = false;  // false when nothing stands between the semicolons
    int Whole = 0;       // places for digits before and behind the point
    int Fraction = 0;
    int LeastWhole = 0;  // how many of them show even a zero that means nothing
    int LeastFraction = 0;
    bool Thousands = false;
    bool Scientific = false;
    bool PlusInExponent = false;
    int LeastExponent = 0;
};

// Takes the next section off the pattern.
Section ReadSection(QStringView& pattern) {
    Section section;
    const auto add = [&](Piece piece) { section.Pieces.push_back(piece); };
    bool behind_point = false;
    QChar quote;
    while (!pattern.isEmpty()) {
        const QChar sign = pattern.front();
        pattern = pattern.sliced(1);
        if (sign == u';' && quote.isNull())
            break;
        section.Given = true;

        if (!quote.isNull()) {
            if (sign == quote)
                quote = {};
            else
                add({Piece::Literal, sign});
        } else if (sign == u'\'' || sign == u'"') {
            quote = sign;
        } else if (sign == u'.') {
            behind_point = true;
        } else if (sign == u',') {
            section.Thousands = true;
        } else if (sign == u'0' || sign == u'#') {
            add({Piece::Digit, sign});
            if (behind_point) {
                ++section.Fraction;
                if (sign == u'0')
                    section.LeastFraction = section.Fraction;
            } else {
                ++section.Whole;
                if (sign == u'0' || section.LeastWhole > 0)
                    ++section.LeastWhole;
            }
        } else if (sign.toUpper() == u'E' && (pattern.startsWith(u'+') || pattern.startsWith(u'-'))) {
            add({Piece::Exponent, sign});
            section.Scientific = true;
            section.PlusInExponent = pattern.startsWith(u'+');
            pattern = pattern.sliced(1);
            section.LeastExponent = 0;
            for (; pattern.startsWith(u'0'); pattern = pattern.sliced(1))
                ++section.LeastExponent;
        } else {
            add({Piece::Literal, sign});
        }
    }
    return section;
}

Figures RoundedFor(const Section& section, const Figures& number) {
    const int whole = section.Scientific ? section.Whole : number.Point;
    return Rounded(number, whole + section.Fraction);
}

QString ExponentText(const Section& section, QChar letter, int exponent) {
    const QString digits = QString::number(std::abs(exponent)).rightJustified(section.LeastExponent, u'0');
    const QString sign = exponent < 0 ? u"-"_s : section.PlusInExponent ? u"+"_s : QString();
    return letter + sign + digits;
}

// Writes a number that is rounded already.
QString Filled(const Section& section, Figures number, NumberSigns signs) {
    int exponent = 0;
    if (section.Scientific && !number.IsZero()) {
        exponent = number.Point - section.Whole;
        number.Point = section.Whole;
    }
    const int whole = std::max(number.Point, section.LeastWhole);
    const int fraction = std::max(int(number.Digits.size()) - number.Point, section.LeastFraction);
    const bool grouped = section.Thousands && !section.Scientific && !signs.thousands.isNull();

    QString text;
    // Places count down: 1 is the last digit before the point, 0 the first one behind it.
    const auto write_digit = [&](int place) {
        if (place > whole || place <= -fraction)
            return;
        if (place == 0)
            text += signs.decimal;
        const int index = number.Point - place;
        const bool within = index >= 0 && index < number.Digits.size();
        text += QLatin1Char(within ? number.Digits[index] : '0');
        if (grouped && place > 1 && place % 3 == 1)
            text += signs.thousands;
    };

    int place = std::max(number.Point, section.Whole);  // digits without a place of their own go to the first one
    int next_place = section.Whole;
    for (const Piece& piece : section.Pieces) {
        switch (piece.Kind) {
            case Piece::Literal: text += piece.Sign; break;
            case Piece::Exponent: text += ExponentText(section, piece.Sign, exponent); break;
            case Piece::Digit:
                for (; place >= next_place; --place)
                    write_digit(place);
                --next_place;
                break;
        }
    }
    return text;
}

}  // namespace

QString FormatFloat(const QString& pattern, double value, NumberSigns signs) {
    if (pattern.size() > LongestPattern)
        throw EConvertError(u"Format string too long"_tr);
    if (!std::isfinite(value))
        return FloatToStr(value, signs);

    QStringView rest = pattern;
    const Section positive = ReadSection(rest);
    const Section negative = ReadSection(rest);
    const Section zero = ReadSection(rest);
    const auto section_for = [&](const Figures& number) -> const Section& {
        const Section& own = number.IsZero() ? zero : number.Negative ? negative : positive;
        return own.Given ? own : positive;
    };

    Figures number = FiguresOf(value);
    const Section* section = &section_for(number);
    if (section->Whole + section->Fraction > 0) {
        number = RoundedFor(*section, number);
        if (number.IsZero())  // perhaps only now: -0.001 with two decimals is no negative number
            section = &section_for({});
    }
    if (!section->Given || (number.Point > MostWholeDigits && !section->Scientific))
        return FloatToStr(value, signs);

    const QString text = Filled(*section, number, signs);
    return number.Negative && section == &positive ? u'-' + text : text;
}

}  // namespace kwv

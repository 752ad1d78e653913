#include "platform/base/errors.h"
#include "platform/values/decimal.h"
#include "platform/values/numbers.h"
#include "tests/support/longer_runs.h"

#include <gtest/gtest.h>
#include <random>

namespace kwv {

namespace {

std::string Message(const std::function<void()>& work) {
    try {
        work();
    } catch (const EConvertError& error) {
        return error.what();
    }
    return "nothing was thrown";
}

}  // namespace

TEST(Numbers, ReadsFloats) {
    const std::pair<const char*, double> good[] = {
        {"12", 12}, {" -0.5\r", -0.5}, {"+.5", 0.5}, {"5.", 5}, {"1E-6", 1e-6}, {"2.5e+003", 2500}, {"0e999", 0},
    };
    for (const auto& [text, value] : good)
        EXPECT_EQ(StrToFloat(text), value) << text;

    for (const char* text :
         {"", ".", "-", "1.2.3", "nan", "inf", "-Infinity", "0x10", "1,000", "1 000", "5e", "+-5", "1e400", "１"})
        EXPECT_FALSE(TryStrToFloat(text)) << text;
    EXPECT_EQ(Message([] { StrToFloat("1.2.3"); }), "'1.2.3' is not a valid floating point value");

    const NumberSigns german{u',', u'.'};
    EXPECT_EQ(StrToFloat("0,5", german), 0.5);
    EXPECT_FALSE(TryStrToFloat("0.5", german));
}

TEST(Numbers, ReadsIntegers) {
    const std::pair<const char*, std::int64_t> good[] = {
        {"15", 15}, {" -7 ", -7}, {"+03", 3}, {"$0A", 10}, {"-0xfF", -255}, {"-9223372036854775808", INT64_MIN},
    };
    for (const auto& [text, value] : good)
        EXPECT_EQ(StrToInt(text), value) << text;

    for (const char* text : {"", "-", "--5", "$", "$-5", "1.0", "3g", "9223372036854775808"})
        EXPECT_FALSE(TryStrToInt(text)) << text;
    EXPECT_EQ(Message([] { StrToInt("COM"); }), "'COM' is not a valid integer value");
}

TEST(Numbers, WritesTheShortestForm) {
    const std::pair<double, const char*> rows[] = {
        {0, "0"},
        {-0.0, "0"},
        {1000, "1000"},
        {-0.5, "-0.5"},
        {0.1 + 0.2, "0.3"},
        {0.0001, "0.0001"},
        {0.00001, "1E-5"},
        {-1.25e-10, "-1.25E-10"},
        {1e14, "100000000000000"},
        {1e15, "1E15"},
        {999999999999999.9, "1E15"},
    };
    for (const auto& [value, text] : rows)
        EXPECT_EQ(FloatToStr(value).toStdString(), text);
    EXPECT_EQ(FloatToStr(0.5, {u',', u'.'}), "0,5");
}

TEST(Numbers, WritesWithAGivenPrecision) {
    const std::pair<QString, const char*> rows[] = {
        {FormatGeneral(1234.5, 4), "1235"},
        {FormatGeneral(99995.0, 4), "1E5"},
        {FormatGeneral(1.0L / 3, 18), "0.333333333333333333"},
        {FormatGeneral(-1e400L, 18), "-1E400"},
        {FormatGeneral(Decimal{"12345678901234567890.5"}, 25), "12345678901234567890.5"},
        {FormatGeneral(Decimal{"-0.00120"}, 15), "-0.0012"},
        {FormatExponent(1234.5, 7), "1.234500E+3"},
        {FormatExponent(-0.00999, 2), "-1.0E-2"},
        {FormatExponent(0.0L, 3), "0.00E+0"},
        {FormatFixed(Decimal{"1200"}, 15, 2), "1200.00"},
        {FormatFixed(Decimal{"0.995"}, 15, 2, {u',', u'.'}), "1,00"},
        {FormatFixed(Decimal{"-0.004"}, 15, 2), "0.00"},
        {FormatFixed(Decimal{"1234.567"}, 5, 2), "1234.60"},
        {FormatFixed(Decimal{"123456"}, 5, 2), "1.2346E5"},
    };
    for (const auto& [written, text] : rows)
        EXPECT_EQ(written.toStdString(), text);
}

TEST(Numbers, ReadsBeyondADouble) {
    EXPECT_EQ(TryStrToExtended("1e400"), 1e400L);
    EXPECT_EQ(TryStrToExtended("+0,1", {u',', u'.'}), 0.1L);
    EXPECT_EQ(TryStrToDecimal(" -1.234567890123456789012E3").value().Digits, "-1234.567890123456789012");
    EXPECT_FALSE(TryStrToExtended("inf"));
    EXPECT_FALSE(TryStrToDecimal("1-2"));
}

TEST(Numbers, FillsPatterns) {
    struct Row {
        const char* Pattern;
        double Value;
        const char* Text;
    };
    const Row rows[] = {
        // rounding
        {"0.000", 1.0005, "1.001"},
        {"0.000", 0.2345, "0.235"},
        {"0.000", -0.2345, "-0.235"},
        {"0.00", 99.995, "100.00"},
        {"0", 0.5, "1"},
        {"0", 0.05, "0"},
        {"0.000", -0.0004, "0.000"},
        {"0.000000", 60000000, "60000000.000000"},
        // places
        {"0.###", -9.5, "-9.5"},
        {"0.###", 10, "10"},
        {"0.0#", 10, "10.0"},
        {"#.##", 0.5, ".5"},
        {"#.##", 0, ""},
        {"000", 7, "007"},
        {".00", 12.5, "12.50"},
        {"#,##0.00", 1234567.891, "1,234,567.89"},
        {",0.", 123456, "123,456"},
        {",0", 999, "999"},
        {"000-0000", 5551234, "555-1234"},
        // sections
        {"#,##0.00;(#,##0.00);-", 1234.5, "1,234.50"},
        {"#,##0.00;(#,##0.00);-", -1234.5, "(1,234.50)"},
        {"#,##0.00;(#,##0.00);-", 0, "-"},
        {"#,##0.00;(#,##0.00);-", -0.001, "-"},
        {"SUM=0.00;SUM=-0.00", -2.5, "SUM=-2.50"},
        {"SUM=0.00;SUM=-0.00", -0.001, "SUM=0.00"},
        {"0.0;;zero", -1, "-1.0"},
        {"0.0;below", -0.3, "below"},
        {"0;-0;''", 0, ""},
        // literal texts
        {"0.0' m; #0'", 1.5, "1.5 m; #0"},
        {"\"it's \"0 EUR", 3, "it's 3 EUR"},
        {"'open", 3, "open"},
        // scientific
        {"0.###E+00", 12345, "1.235E+04"},
        {"0.00e-0", 12345, "1.23e4"},
        {"0.00E-00", 0.00099996, "1.00E-03"},
        {"00.0E+0", 12345, "12.3E+3"},
        {"0.0E+0", 0, "0.0E+0"},
        {"0.0E+0", -1e300, "-1.0E+300"},
        // without a pattern, or too long for one
        {"", 1234.5, "1234.5"},
        {";(0)", -5, "(5)"},
        {"0.00", 1e18, "1E18"},
        {"0.00", std::numeric_limits<double>::quiet_NaN(), "NAN"},
    };
    for (const auto& [pattern, value, text] : rows)
        EXPECT_EQ(FormatFloat(pattern, value).toStdString(), text) << pattern << " with " << value;

    EXPECT_EQ(FormatFloat("#,##0.00", 1234.5, {u',', u'.'}), "1.234,50");
    EXPECT_EQ(FormatFloat("#,##0.00", 1234.5, {u',', QChar()}), "1234,50");
    EXPECT_EQ(Message([] { FormatFloat(QString(225, u'0'), 1); }), "Format string too long");
}

// What was typed with some decimals and is shown with fewer is rounded as one does it by hand: on the digits.
TEST(Numbers, RoundsTypedNumbersAsByHand) {
    std::mt19937_64 random(WalkSeed(1));
    const auto pick = [&](std::int64_t least, std::int64_t most) {
        return std::uniform_int_distribution<std::int64_t>(least, most)(random);
    };
    const auto power = [](int exponent) { return std::int64_t(std::llround(std::pow(10, exponent))); };
    const auto with_point = [](std::int64_t digits, int decimals) {
        QString text = QString::number(digits).rightJustified(decimals + 1, u'0');
        return decimals == 0 ? text : text.insert(text.size() - decimals, u'.');
    };

    for (int round = 0; round < 5000; ++round) {
        const int decimals = int(pick(1, 8));
        const int shown = int(pick(0, decimals - 1));
        const std::int64_t unit = power(decimals - shown);
        std::int64_t typed = pick(1, power(int(pick(1, 15))) - 1);
        if (round % 2 == 0)
            typed = typed / unit * unit + unit / 2;  // exactly half
        const std::int64_t expected = (typed + unit / 2) / unit;

        const QString text = with_point(typed, decimals);
        const QString pattern = shown == 0 ? u"0"_s : u"0."_s + QString(shown, u'0');
        ASSERT_EQ(FormatFloat(pattern, StrToFloat(text)), with_point(expected, shown)) << qPrintable(text);
        ASSERT_EQ(StrToFloat(FloatToStr(StrToFloat(text))), StrToFloat(text)) << qPrintable(text);
    }
}

}  // namespace kwv

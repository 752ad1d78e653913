#include "platform/base/errors.h"
#include "platform/values/dates.h"
#include "platform/values/variant.h"

#include <gtest/gtest.h>

namespace kwv {

void PrintTo(const Variant& value, std::ostream* out) {
    *out << "kind " << int(value.Type());
    if (!value.IsArray() && value.Type() != Variant::Kind::Object)
        *out << " '" << value.ToString().toStdString() << "'";
}

namespace {

using Kind = Variant::Kind;
constexpr double NaN = std::numeric_limits<double>::quiet_NaN();

class Variants : public ::testing::Test {
protected:
    Variants() { SetLocaleForTests(u"en_US"_s); }
    ~Variants() override { SetLocaleForTests({}); }

    static Variant Add(const Variant& a, const Variant& b) { return a + b; }
    static Variant Divide(const Variant& a, const Variant& b) { return a / b; }

    static std::string Refusal(const Variant& value, Kind kind) {
        try {
            return "converted to " + value.As(kind).ToString().toStdString();
        } catch (const EVariantError& error) {
            return error.what();
        }
    }
};

TEST_F(Variants, Convert) {
    const TDateTime noon = EncodeDate(2024, 3, 5) + 0.5;
    struct Row {
        Variant From;
        Kind To;
        Variant Expected;
    };
    const Row rows[] = {
        {u"12", Kind::Integer, 12},
        {u" -12.5 ", Kind::Double, -12.5},
        {u"12.5", Kind::Integer, 12},
        {u"$FF", Kind::Byte, std::uint8_t(255)},
        {u"9223372036854775807", Kind::Int64, INT64_MAX},
        {u"TRUE", Kind::Boolean, true},
        {u"0", Kind::Boolean, false},
        {2.5, Kind::SmallInt, std::int16_t(2)},
        {-3.5, Kind::Int64, std::int64_t(-4)},
        {true, Kind::Integer, 1},
        {5, Kind::Boolean, true},
        {0.1f, Kind::WideText, u"0.1"},
        {0.1f, Kind::Decimal, Decimal{"0.1"}},
        {1e-7, Kind::Decimal, Decimal{"0.0000001"}},
        {1234.56785, Kind::Currency, Currency{12345678}},
        {u"922337203685477.5807", Kind::Currency, Currency{INT64_MAX}},
        {Currency{-12500}, Kind::WideText, u"-1.25"},
        {Currency{25000}, Kind::Integer, 2},
        {Decimal{"98765432109876543210.5"}, Kind::WideText, u"98765432109876543210.5"},
        {u"3/5/2024 12:00", Kind::Date, DateValue{noon}},
        {DateValue{noon}, Kind::WideText, u"3/5/2024 12:00:00 PM"},
        {DateValue{noon}, Kind::Double, noon},
        {DateValue{-1.25}, Kind::TimeStamp, TimeStamp{1899, 12, 29, 6, 0, 0, 0}},
        {TimeStamp{1899, 12, 29, 6, 0, 0, 0}, Kind::Date, DateValue{-1.25}},
        {u"中", Kind::Bytes, Variant::Bytes("\xD6\xD0")},
        {Variant::Bytes("\xD6\xD0"), Kind::Text, Variant::Text(u"中"_s)},
        {Variant::Null(), Kind::WideText, u""},
        {Variant(), Kind::Text, Variant::Text({})},
    };
    for (const Row& row : rows) {
        const Variant result = row.From.As(row.To);
        EXPECT_TRUE(result.IsSameAs(row.Expected))
            << ::testing::PrintToString(row.From) << " became " << ::testing::PrintToString(result);
    }
}

TEST_F(Variants, RefuseWhatCannotBeConverted) {
    EXPECT_EQ(Refusal(u"abc", Kind::Integer), "'abc' can't be converted to Integer");
    EXPECT_EQ(Refusal(300, Kind::Byte), "300 can't be converted to Byte");
    // clang-format off
    const std::pair<Variant, Kind> rows[] = {
        {Variant::Null(), Kind::Integer}, {Variant(), Kind::Date},       {u"", Kind::Double},
        {u"12", Kind::Date},              {-1, Kind::Word},              {1e19, Kind::Int64},
        {0x1p63, Kind::Int64},            {NaN, Kind::Integer},          {NaN, Kind::Currency},
        {1e15, Kind::Currency},           {1e39, Kind::Single},          {DateValue{-700000}, Kind::WideText},
        {u"😀", Kind::Bytes},             {5, Kind::Null},               {5, Kind::Array},
        {Variant::Array{1}, Kind::Text},  {TimeStamp{}, Kind::Date},     {u"nan", Kind::Double},
        {Variant::Array{1}, Kind::Integer},
    };
    // clang-format on
    for (const auto& [value, kind] : rows)
        EXPECT_NE(Refusal(value, kind).find("can't be converted to "), std::string::npos)
            << ::testing::PrintToString(value) << " to " << int(kind) << ": " << Refusal(value, kind);
}

// Each value comes before the next one and equals itself.
TEST_F(Variants, AreOrderedByValue) {
    const Variant ascending[] = {
        Variant(),
        Variant::Null(),
        -INFINITY,
        INT64_MIN,
        DateValue{-1.25},
        false,
        0.1,
        Currency{10001},
        Decimal{"1.00011"},
        std::uint8_t(200),
        0x1p53,
        std::int64_t((1LL << 53) + 1),
        INT64_MAX,
        0x1p63,
        Decimal{"98765432109876543210"},
        INFINITY,
    };
    for (std::size_t i = 0; i < std::size(ascending); ++i)
        for (std::size_t j = 0; j < std::size(ascending); ++j)
            EXPECT_TRUE(CompareValues(ascending[i], ascending[j]) == std::partial_ordering(i <=> j)) << i << " " << j;

    // clang-format off
    const std::pair<Variant, Variant> equal[] = {
        {std::int16_t(5), 5.0},        {Currency{1000}, 0.1},     {Decimal{"1.50"}, u"1.5"},
        {u"12", 12},                   {true, 1},                 {u"3/5/2024", DateValue{EncodeDate(2024, 3, 5)}},
        {u"a", Variant::Text(u"a"_s)}, {Variant::Array{1, u"x"}, Variant::Array{1.0, u"x"}},
    };
    // clang-format on
    for (const auto& [a, b] : equal) {
        EXPECT_EQ(a, b);
        EXPECT_FALSE(a.IsSameAs(b)) << ::testing::PrintToString(a);
    }
    EXPECT_TRUE(CompareValues(u"10", u"9") == std::partial_ordering::less) << "texts by their characters";
    EXPECT_TRUE(CompareValues(Variant::Array{9}, Variant::Array{1, 1}) == std::partial_ordering::less);
    EXPECT_TRUE(Variant(NaN).IsSameAs(NaN));
}

// Whatever meets: no exception, and the two directions agree.
TEST_F(Variants, AnyTwoCanMeet) {
    const Variant values[] = {
        {},
        Variant::Null(),
        true,
        std::int8_t(-1),
        5,
        INT64_MIN,
        1.5f,
        NaN,
        INFINITY,
        Currency{INT64_MIN},
        Decimal{"-7.5"},
        DateValue{-700000},
        DateValue{NaN},
        TimeStamp{},
        u"",
        u"abc",
        Variant::Text(u"5"_s),
        Variant::Bytes("5"),
        static_cast<TPersistent*>(nullptr),
        Variant::Array{},
        Variant::Array{NaN, Variant()},
    };
    for (const Variant& a : values)
        for (const Variant& b : values) {
            auto reverse = CompareValues(b, a);
            if (reverse)
                reverse = 0 <=> *reverse;
            EXPECT_TRUE(CompareValues(a, b) == reverse) << int(a.Type()) << " and " << int(b.Type());
            for (const auto& calculate : {&Add, &Divide})
                try {
                    calculate(a, b);
                } catch (const EVariantError&) {
                }
        }
    EXPECT_FALSE(CompareValues(u"abc", 5));
    EXPECT_FALSE(Variant(NaN) == Variant(NaN));
}

TEST_F(Variants, Calculate) {
    const Variant date = DateValue{45000.25};
    const std::pair<Variant, Variant> rows[] = {
        {Variant(std::int16_t(30000)) + std::int16_t(30000), 60000},
        {Variant(INT32_MAX) + 1, std::int64_t(1LL << 31)},
        {Variant(INT64_MAX) + 1, 0x1p63},
        {Variant(INT64_MIN) * -1, 0x1p63},
        {Variant(7) / 2, 3.5},
        {Variant(6) / 2, 3.0},
        {Variant(u"1.5") + 1, 2.5},
        {Variant(Currency{1000}) + Currency{2000}, Currency{3000}},
        {Variant(Currency{10000}) / 3, Currency{3333}},
        {Variant(Currency{10000}) / Currency{40000}, 0.25},
        {Variant(Currency{15000}) * 1.5, Currency{22500}},
        {Variant(Decimal{"99999999999999999999.9"}) + Decimal{"0.1"}, Decimal{"100000000000000000000"}},
        {Variant(Decimal{"-0.5"}) * Decimal{"0.25"}, Decimal{"-0.125"}},
        {Variant(Decimal{"1"}) - Decimal{"1.001"}, Decimal{"-0.001"}},
        {date + 1, DateValue{45001.25}},
        {date - DateValue{45000}, 0.25},
        {date + date, DateValue{90000.5}},
        {-Variant(5), -5},
        {Variant::Null() + 1, Variant::Null()},
    };
    for (const auto& [result, expected] : rows)
        EXPECT_TRUE(result.IsSameAs(expected))
            << ::testing::PrintToString(result) << " for " << ::testing::PrintToString(expected);
    EXPECT_THROW(Variant(1) / 0, EVariantError);
    EXPECT_THROW(Variant(u"x") + 1, EVariantError);
}

// Records hold millions.
TEST_F(Variants, CanBecomeAPartOfThemselves) {
    Variant value = Variant::Array{Variant::Array{u"inner"_s}, 2};
    value = value.ToArray()[0];
    EXPECT_TRUE(value.IsArray());
    value = value.ToArray()[0];
    EXPECT_EQ(value.ToString(), u"inner");
}

TEST_F(Variants, AreSmall) { EXPECT_LE(sizeof(Variant), 32U); }

}  // namespace

}  // namespace kwv

#include "library/data/values/filer.h"
#include "library/data/values/order.h"
#include "library/data/values/text_order.h"
#include "library/data/values/utf8.h"
#include "library/data/values/variant_stream.h"
#include "platform/objects/persistent.h"

#include <gmock/gmock.h>

namespace kwv {

namespace {

using Kind = Variant::Kind;
const Variant Null = Variant::Null(), Empty{};

QByteArray Stored(const Variant& value) {
    TMemoryStream stream;
    SaveVariantToStream(stream, value);
    return stream.Bytes();
}

Variant Loaded(const QByteArray& bytes) {
    TMemoryStream stream(bytes);
    const Variant value = LoadVariantFromStream(stream);
    EXPECT_EQ(stream.Left(), 0);
    return value;
}

Variant::Array Nested(int depth) { return depth == 1 ? Variant::Array{} : Variant::Array(1, Nested(depth - 1)); }

}  // namespace

// ---- order ----

TEST(CompareVariants, PlacesValuesAndAnswersMinusOneForWhatCantBeCompared) {
    const Variant::Array one_two = {1, 2}, one_two_three = {1, 2, 3}, one_three = {1, 3};
    const struct {
        Variant A, B;
        int Order;
    } rows[] = {
        {Empty, Null, -1},
        {Null, Null, 0},
        {Null, 5, -1},
        {5, Null, 1},
        {std::int8_t(5), 5.0, 0},
        {u"b", Variant::Text(u"a"_s), 1},
        {u"12", 12, 0},
        {DateValue{-1.25}, DateValue{-1.75}, -1},  // 29 December 1899, 6:00 and 18:00
        {u"word", 12, -1},
        {12, u"word", -1},
        {one_two, one_two_three, -1},
        {one_three, one_two, 1},
        {one_two, one_two, 0},
        {one_two, 7, 1},
        {7, one_two, -1},
        {Null, one_two, -1},
    };
    for (const auto& row : rows)
        EXPECT_EQ(CompareVariants(row.A, row.B), row.Order) << "row " << &row - rows;
}

TEST(VariantsEquivalent, MeetsABooleanAsText) {
    EXPECT_TRUE(VariantsEquivalent(true, u"True"));
    EXPECT_FALSE(VariantsEquivalent(true, 1));
    EXPECT_FALSE(VariantsEquivalent(Null, false));
    EXPECT_FALSE(VariantsEquivalent(true, Variant::Array{1}));
    EXPECT_TRUE(VariantsEquivalent(1, 1.0));
    EXPECT_TRUE(IsSoftNullVariant(u""));
    EXPECT_TRUE(IsSoftNullVariant(Empty)) << "as of a column while no record has the focus";
}

// Any two of these must be told apart in the same direction as their places in the list.
TEST(SortOrder, IsTotal) {
    const std::vector<std::vector<Variant>> steps = {
        {Empty},
        {Null},
        {NAN, DateValue{NAN}},
        {-INFINITY},
        {DateValue{-1.25}, -0.75},  // 29 December 1899, 6:00
        {DateValue{-1.75}, -0.25},  // and 18:00
        {0, -0.0, false},
        {0.1, Decimal{"0.1"}, Currency{1000}},
        {Decimal{"0.1000000000000000000001"}},
        {1, true, DateValue{1}},
        {std::int64_t(1) << 53, double(std::int64_t(1) << 53)},
        {(std::int64_t(1) << 53) + 1},
        {INFINITY},
        {u"", Variant::Text({})},
        {u"9", Variant::Text(u"9"_s)},
        {u"a"},
        {Variant::Bytes("\xFF")},
        {Variant(Variant::Array{})},
        {Variant(Variant::Array{5})},
        {Variant(Variant::Array{u"5"})},
    };
    for (std::size_t i = 0; i < steps.size(); ++i)
        for (std::size_t j = 0; j < steps.size(); ++j)
            for (const Variant& a : steps[i])
                for (const Variant& b : steps[j])
                    EXPECT_EQ(SortOrder(a, b), i <=> j) << "steps " << i << " and " << j;
}

// 李 (Li), 王 (Wang) and 张 (Zhang) stand in another order in Unicode. 𠀀 has no place in the code page.
TEST(OrdinalOrder, IsThatOfTheCodePage) {
    const QStringList names = u"A AB a 李 李a 李四 王 张 ß 𠀀 𠀁"_s.split(u' ');
    std::vector<std::string> keys;
    for (const QString& name : names) {
        std::string& key = keys.emplace_back(LongestOrdinalKey(name.toStdString()), 0);
        key.resize(std::size_t(WriteOrdinalKey(key.data(), name.toStdString()) - key.data()));
        for (const QString& other : names) {
            const auto order = names.indexOf(name) <=> names.indexOf(other);
            EXPECT_EQ(CompareOrdinal(name, other), order) << name.toStdString() << other.toStdString();
            EXPECT_EQ(CompareOrdinal(name.toStdString(), other.toStdString()), order);
        }
    }
    EXPECT_TRUE(std::is_sorted(keys.begin(), keys.end()));
    EXPECT_EQ(keys[5], "\xC0\xEE\xCB\xC4");
}

// ---- codec ----

TEST(VariantStream, TakesAsFewBytesAsTheValueNeeds) {
    const struct {
        Variant Value;
        const char* Bytes;
        Variant Back;
    } rows[] = {
        {Null, "00", Null},
        {Empty, "0d", Empty},
        {true, "09", true},
        {false, "08", false},
        {std::int16_t(-1), "02ff", std::int8_t(-1)},
        {300, "032c01", std::int16_t(300)},
        {std::uint8_t(200), "03c800", std::int16_t(200)},
        {70000, "0470110100", 70000},
        {std::uint32_t(0x80000000), "130000008000000000", std::int64_t(0x80000000)},
        {1.0, "050000000000000080ff3f", 1.0},
        {0.5f, "0f0000003f", 0.5f},
        {Currency{12345}, "103930000000000000", Currency{12345}},
        {DateValue{1.5}, "11000000000000f83f", DateValue{1.5}},
        {TimeStamp{1900, 1, 1, 12}, "110000000000000440", DateValue{2.5}},
        {Decimal{"12.5"}, "060431322e35", Variant::Text(u"12.5"_s)},
        {Variant::Text(u"a中"_s), "060361d6d0", Variant::Text(u"a中"_s)},
        {Variant::Text(u"ß"_s), "1201000000df00", u"ß"},  // not in the code page
        {u"a", "12010000006100", u"a"},
        {Variant::Bytes("\xFF\xD8"), "0602ffd8", Variant::Bytes("\xFF\xD8")},
        {Variant::Array{1, Variant::Array{}}, "01020202010102 00", Variant::Array{std::int8_t(1), Variant::Array{}}},
    };
    for (const auto& [value, bytes, back] : rows) {
        EXPECT_EQ(Stored(value).toHex(), QByteArray(bytes).replace(" ", "")) << bytes;
        EXPECT_TRUE(Loaded(QByteArray::fromHex(bytes)).IsSameAs(back)) << bytes;
    }
    for (const QString& before : {u""_s, u"a"_s}) {  // a letter of two bytes may lie across any limit
        const Variant text = Variant::Text(before + QString(5000, u'中')),
                      bytes = Variant::Bytes(text.ToBytes() + '\xD8');
        EXPECT_TRUE(Loaded(Stored(text)).IsSameAs(text));
        EXPECT_TRUE(Loaded(Stored(bytes)).IsSameAs(bytes));
    }
    EXPECT_EQ(Stored(Variant::Text(QString(255, u'x'))).left(2).toHex(), "06ff");
    EXPECT_EQ(Stored(Variant::Text(QString(256, u'x'))).left(5).toHex(), "0c00010000");
}

TEST(VariantStream, KeepsEveryBitOfADouble) {
    for (const double value : {0.1, -1e308, 5e-324, 2.2250738585072014e-308, -0.0, double(INFINITY), 1 / 3.0}) {
        const double back = Loaded(Stored(value)).ToDouble();
        EXPECT_EQ(back, value);
        EXPECT_EQ(std::signbit(back), std::signbit(value));
    }
    EXPECT_TRUE(std::isnan(Loaded(Stored(NAN)).ToDouble()));
}

TEST(VariantStream, RefusesWhatIsDamaged) {
    const char* damaged[] = {
        "07",
        "14",
        "ff",  // no such kinds
        "0c00000080",
        "0cffffff7f41",  // a length below 0, and one above what is there
        "1201000080",
        "12ffffff7f4100",
        "0102ff",
        "010100",
        "0104ffffff7f00",
        "0113ffffffffffffff7f00",  // as many items, or a count of an unknown kind
        "",
    };
    for (const char* bytes : damaged)
        EXPECT_THROW(Loaded(QByteArray::fromHex(bytes)), EReadError) << bytes;

    const QByteArray good = Stored(Variant::Array{1, u"text", Variant::Text(u"text"_s), 1.5, Variant::Array{}});
    for (qsizetype length = 0; length < good.size(); ++length)
        EXPECT_THROW(Loaded(good.left(length)), EReadError) << length;
}

TEST(VariantStream, BoundsTheDepthOfArrays) {
    constexpr int Deepest = 200;
    const QByteArray holds_one = QByteArray::fromHex("010201"), is_empty = QByteArray::fromHex("010200");
    EXPECT_EQ(Stored(Nested(Deepest)), holds_one.repeated(Deepest - 1) + is_empty);
    EXPECT_NO_THROW(Loaded(Stored(Nested(Deepest))));
    EXPECT_THROW(Stored(Nested(Deepest + 1)), EWriteError);
    EXPECT_THROW(Loaded(holds_one.repeated(Deepest) + is_empty), EReadError);
    TPersistent object;
    EXPECT_THROW(Stored(&object), EWriteError);
}

TEST(Filer, PassesOverAMarker) {
    TMemoryStream stream("QKAFMT");
    TqvWriter writer(stream);
    writer.WriteText("head");
    writer.WriteInt32(-2);
    EXPECT_EQ(stream.Bytes(), QByteArray("QKAFMT\x04\0\0\0head\xFE\xFF\xFF\xFF", 18));
    for (const int start : {0, 6}) {
        stream.SetPosition(start);
        TqvReader reader(stream);
        EXPECT_EQ(reader.ReadText(), "head");
        EXPECT_EQ(reader.ReadInt32(), -2);
    }
}

TEST(Utf8, IsSearchedAsAnyString) {
    const std::string text = "abcabdabe-aXc-abcd-the quick brown fox-abcf-abce";
    for (std::size_t length = 0; length <= text.size(); ++length)
        for (std::size_t first = 0; first < text.size(); ++first)
            for (const std::size_t count : {0, 1, 2, 4, 20}) {
                const std::string searched = text.substr(0, length), wanted = text.substr(first, count);
                ASSERT_EQ(FindBytes(searched, wanted), searched.find(wanted)) << searched << ", " << wanted;
            }
}

TEST(Utf8, HasTheCasesOfQString) {
    QStringList texts = u"@AZ[`az{ straße STRASSE ǆemal ǅe éCOLE École ⓐⅰａ 𐐨𐐀 ﬁn 李a李 李A王 ſ s K k"_s.split(u' ');
    for (const QString& text : QStringList(texts))
        texts += u"c:/some/Long/path/"_s + text;
    UpperCaser upper;
    for (const QString& text : texts) {
        EXPECT_EQ(upper(text.toStdString()), text.toUpper().toStdString());
        for (const QString& other : texts)
            for (const QString& prefix : {other, other.chopped(other.back().isLowSurrogate() ? 2 : 1), other.toUpper()})
                EXPECT_EQ(CaselessPrefix(prefix).Begins(text.toStdString()),
                          text.startsWith(prefix, Qt::CaseInsensitive))
                    << text.toStdString() << ", " << prefix.toStdString();
    }
}

}  // namespace kwv

#include "platform/base/scope.h"
#include "platform/values/formats.h"
#include "tests/library/data/filter/filter_samples.h"

#include <gtest/gtest.h>

namespace kwv {

using Kind = TqvFilterOperatorKind;

namespace {

void Read(TqvFilterCriteria& filter, const QByteArray& bytes) {
    TMemoryStream stream(bytes);
    filter.ReadFromStream(stream);
}

// Groups inside each other, the root among them.
QByteArray Nested(int depth) {
    const QByteArray group = QByteArray::fromHex("0001000000"
                                                 "01");
    return QByteArray::fromHex("ffffffff") + group.repeated(depth - 1) + QByteArray::fromHex("0000000000");
}

}  // namespace

TEST(FilterStream, HasItsBytes) {
    SampleFilter filter(TqvFilterCriteria::WithNames);
    EXPECT_EQ(Stored(filter, 2).toHex(), "ffffffff0000000000");
    filter.Add(Kind::Less, 300, u"中"_s, 1);
    const QByteArray marker = QByteArray("QKAFMT").toHex(), value = "032c01";
    const QByteArray condition = "0001000000"
                                 "00" +
                                 marker +
                                 "02"
                                 "02000000d6d0"
                                 "01000000";
    EXPECT_EQ(Stored(filter, 2).toHex(), "ffffffff" + condition + value);
    EXPECT_EQ(Stored(filter).toHex(), "feffffff" + condition +
                                          "04000000"
                                          "53697a65" +
                                          value);
    EXPECT_THROW(Stored(filter, 1), EWriteError);
}

TEST(FilterStream, KeepsEverything) {
    SampleFilter filter(TqvFilterCriteria::WithNames), copy(TqvFilterCriteria::WithNames);
    FillWithEverything(filter);
    for (const int version : {2, 3}) {
        Read(copy, Stored(filter, version));
        EXPECT_EQ(Stored(copy), Stored(filter));
        EXPECT_EQ(copy.GetFilterText(), filter.GetFilterText());
        EXPECT_EQ(copy.GetFilterCaption(), filter.GetFilterCaption());
        copy.ClearConditions();
    }
    Read(copy, OldFilter());
    EXPECT_EQ(copy.GetFilterText(), u"(Size < 5)"_s);
}

// A number that belongs to something else by now isn't trusted when there is a name.
TEST(FilterStream, MeansTheSameNumbersInAnotherLocale) {
    SampleFilter filter, copy;
    filter.Add(Kind::InList, Variant::Array{DecimalOf("1234.5"), DecimalOf("0.1"), DecimalOf("-12345678901234567.8")});
    const QByteArray stored = Stored(filter);
    SetLocaleForTests(u"de_DE"_s);
    const AtScopeEnd back([] { SetLocaleForTests({}); });
    Read(copy, stored);
    copy.Records = {DecimalOf("1234.5"), DecimalOf("0.1"), DecimalOf("-12345678901234567.8"), DecimalOf("12345"),
                    DecimalOf("-12345678901234567.9")};
    for (int record = 0; record < 5; ++record)
        EXPECT_EQ(copy.MatchRecord(record), record < 3) << record;
}

TEST(FilterStream, FindsLinksByNameThenByNumber) {
    const struct {
        const char* Name;
        int ID;
        const char* Text;  // where the condition goes, the group around it does too
    } rows[] = {
        {"Size", 0, "((Size = 5))"}, {"Lost", 0, ""}, {"Lost", 2, "((No; Year = 5))"},
        {"", 0, "((Name = 5))"},     {"", 9, ""},
    };
    for (const auto& row : rows) {
        TMemoryStream stream(QByteArray::fromHex("feffffff"
                                                 "0001000000"
                                                 "01"
                                                 "0101000000"
                                                 "00"
                                                 "00"
                                                 "00000000"));
        stream.SetPosition(stream.Size());
        stream.WriteNumber(row.ID);
        stream.WriteNumber(std::int32_t(std::strlen(row.Name)));
        stream.WriteBytes(row.Name);
        stream.WriteBytes(QByteArray::fromHex("0205"));
        SampleFilter filter;
        Read(filter, stream.Bytes());
        EXPECT_EQ(filter.GetFilterText(), QLatin1String(row.Text)) << row.Name << row.ID;
    }
}

TEST(FilterStream, LeavesTheFilterWholeWhenDamaged) {
    SampleFilter filter;
    filter.Add(Kind::Equal, 5);
    const QByteArray before = Stored(filter);
    filter.OnChanged = [](TPersistent&) { ADD_FAILURE() << "has changed"; };

    std::vector<QByteArray> damaged = {
        QByteArray::fromHex("ffffffff"
                            "0400000000"),  // no such group
        QByteArray::fromHex("ffffffff"
                            "00ffffffff"),                           // as many conditions
        QByteArray::fromHex("fdffffff"),                             // no such version
        OldFilter().replace(5, 1, QByteArray::fromHex("22")),        // no such operator
        OldFilter().replace(6, 4, QByteArray::fromHex("ffffff7f")),  // as long a text
        Nested(201),
        Nested(100'000),
    };
    for (const QByteArray& good : GoodFilters())
        for (qsizetype length = 0; length < good.size(); ++length)
            damaged.push_back(good.left(length));

    for (const QByteArray& bytes : damaged) {
        EXPECT_THROW(Read(filter, bytes), EReadError) << bytes.left(100).toHex().toStdString();
        ASSERT_EQ(Stored(filter), before);
    }
}

TEST(FilterStream, BoundsTheDepthOfGroups) {
    SampleFilter filter;
    TqvFilterCriteriaItemList* group = &filter.Root();
    for (int depth = 2; depth <= 200; ++depth)
        group = &group->AddGroup(TqvFilterGroupOperator::Or);
    group->AddCondition(&SampleFilter::Field(0), Kind::Equal, 5, {});
    SampleFilter copy;
    Read(copy, Stored(filter));
    EXPECT_EQ(Stored(copy), Stored(filter));
    group->AddGroup(TqvFilterGroupOperator::Or);
    EXPECT_THROW(Stored(filter), EWriteError);
}

TEST(FilterStream, CopiesAFilterAndItsRules) {
    SampleFilter source(TqvFilterCriteria::WithNames), target;
    source.Add(Kind::Like, Variant::Text(u"Li*"_s));
    source.SetPercentWildcard(u'*');
    source.SetOptions(TqvFilterCriteriaOption::SoftNull);
    int changes = 0;
    target.OnChanged = [&](TPersistent&) { ++changes; };
    source.OnChanged = target.OnChanged;
    target.Assign(source);
    EXPECT_EQ(changes, 1);
    target.CopyItems(source, true);  // nothing to do
    EXPECT_EQ(changes, 1);
    EXPECT_EQ(target.GetFilterText(), u"(Name LIKE 'Li*')"_s);

    TMemoryStream properties;
    source.SaveToComponentStream(properties);
    EXPECT_EQ(properties.Bytes().toStdString(),
              "object TFilterWrapper\n  Filter.Options = [fcoSoftNull]\n  Filter.PercentWildcard = '*'\nend\n");
    SampleFilter other;
    properties.SetPosition(0);
    other.LoadFromComponentStream(properties);
    EXPECT_EQ(other.Options(), source.Options());
    EXPECT_EQ(other.PercentWildcard(), u'*');
}

}  // namespace kwv

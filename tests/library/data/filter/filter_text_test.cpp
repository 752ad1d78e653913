#include "platform/base/clock.h"
#include "platform/values/formats.h"
#include "tests/library/data/filter/filter_samples.h"

#include <gtest/gtest.h>

namespace kwv {

using Kind = TqvFilterOperatorKind;
using Group = TqvFilterGroupOperator;

namespace {

class FilterText : public testing::Test {
protected:
    FilterText() {
        SetLocaleForTests(u"de_DE"_s);                             // a decimal comma, weeks from Monday
        Clock::Hold(QDateTime(QDate(2024, 12, 4), QTime(12, 0)));  // a Wednesday
    }
    ~FilterText() override {
        Clock::Release();
        SetLocaleForTests({});
    }

    static std::string Caption(SampleFilter& filter, bool in_words) {
        using Option = TqvFilterCriteriaOption;
        filter.SetOptions(in_words ? Option::ShowOperatorDescription : TqvFilterCriteriaOptions());
        return filter.GetFilterCaption().toStdString();
    }
};

}  // namespace

TEST_F(FilterText, SaysWhatAConditionAsks) {
    const Variant one_ten = Variant::Array{1, 10.5};
    const struct {
        Kind Operator;
        Variant Value;
        QString Typed;
        const char *Expression, *Caption, *InWords;  // behind the field
    } rows[] = {
        {Kind::Equal, u"O'Neill", u"O'Neill"_s, "= 'O''Neill'", "= O'Neill", "equals O'Neill"},
        {Kind::GreaterEqual, 1.5, u"1,5"_s, ">= 1.5", ">= 1,5", "is greater than or equal to 1,5"},
        {Kind::NotEqual, true, u"yes"_s, "<> True", "<> yes", "does not equal yes"},
        {Kind::Less, DateValue{45630.5}, u"noon"_s, "< '2024-12-04 12'", "< noon", "is less than noon"},
        {Kind::Like, u"abc%", u"abc%"_s, "LIKE 'abc%'", "LIKE abc%", "begins with abc"},
        {Kind::NotLike, u"%abc%", u"%abc%"_s, "NOT LIKE '%abc%'", "NOT LIKE %abc%", "does not contain abc"},
        {Kind::Like, u"a%b", u"a%b"_s, "LIKE 'a%b'", "LIKE a%b", "like a%b"},
        {Kind::Equal, Null, {}, "= NULL", "= blank", "is blank"},
        {Kind::NotLike, Null, {}, "<> NULL", "<> blank", "is not blank"},
        {Kind::Between, one_ten, u"1 ; 10,5"_s, "BETWEEN 1 AND 10.5", "between 1 and 10,5", "between 1 and 10,5"},
        {Kind::NotBetween, Variant::Array{Null, 1}, u";1"_s, "NOT BETWEEN NULL AND 1", "not between blank and 1",
         "not between blank and 1"},
        {Kind::InList, one_ten, u"1;10,5"_s, "IN (1, 10.5)", "in (1, 10,5)", "in (1, 10,5)"},
    };
    for (const auto& row : rows) {
        SampleFilter filter;
        filter.SetDateTimeFormat(u"yyyy-mm-dd hh"_s);
        filter.Add(row.Operator, row.Value, row.Typed);
        EXPECT_EQ(filter.GetFilterText().toStdString(), std::string("(Name ") + row.Expression + ")");
        EXPECT_EQ(Caption(filter, false), std::string("(Family name ") + row.Caption + ")");
        EXPECT_EQ(Caption(filter, true), std::string("(Family name ") + row.InWords + ")");
    }
}

TEST_F(FilterText, JoinsConditions) {
    SampleFilter filter;
    filter.Root().SetGroupOperator(Group::NotAnd);
    EXPECT_EQ(filter.GetFilterText(), QString());
    filter.Add(Kind::Equal, 1, u"1"_s);
    EXPECT_EQ(filter.GetFilterText(), u"NOT ((Name = 1))"_s);
    TqvFilterCriteriaItemList& group = filter.Root().AddGroup(Group::Or);
    group.AddCondition(&SampleFilter::Field(0), Kind::Less, 2, u"2"_s);
    group.AddCondition(&SampleFilter::Field(1), Kind::Greater, 3, u"3"_s);
    EXPECT_EQ(filter.GetFilterText(), u"NOT ((Name = 1) AND ((Name < 2) OR (Size > 3)))"_s);
    EXPECT_EQ(filter.GetFilterCaption(), u"not ((Family name = 1) and ((Family name < 2) or (Size > 3)))"_s);
}

TEST_F(FilterText, NamesEachFieldOfAKey) {
    SampleFilter filter;
    TqvFilterCriteriaItem& condition = filter.Add(Kind::Equal, Variant::Array{7, u"x"}, {}, SampleFilter::Unnamed);
    EXPECT_EQ(filter.GetFilterText(), u"((No = 7) AND (Year = 'x'))"_s);
    condition.SetOperatorKind(Kind::NotEqual);
    EXPECT_EQ(filter.GetFilterText(), u"(NOT ((No = 7) AND (Year = 'x')))"_s);
}

TEST_F(FilterText, MayBeWrittenForAnotherDatabase) {
    struct OtherDialect : SampleFilter {
        QString FormatBooleanValue(const Variant& value) const override { return value == Variant(true) ? "1" : "0"; }
        QString FormatDateValue(const Variant&) const override { return u"20260617"_s; }
        void AdjustValueText(const TqvFilterCriteriaItem&, const Variant& value, QString& text) const override {
            if (value.IsText())
                text.prepend(u'N');
        }
    } filter;
    filter.Add(Kind::Equal, true);
    filter.Add(Kind::InList, Variant::Array{u"Li", 5});
    filter.Add(Kind::Greater, DateValue{46000});
    EXPECT_EQ(filter.GetFilterText(), u"(Name = 1) AND (Name IN (N'Li', 5)) AND (Name > '20260617')"_s);
}

TEST_F(FilterText, FollowsTheLanguageButForWhatWasTyped) {
    SampleFilter filter;
    filter.Add(Kind::Equal, Null);
    filter.Add(Kind::Equal, Null, u"nobody"_s);
    SetLibraryTextTranslator([](const QString& text) { return u'[' + text + u']'; });
    const QString caption = filter.GetFilterCaption();
    const QByteArray stored = Stored(filter);
    SetLibraryTextTranslator({});
    EXPECT_EQ(caption, u"(Family name = [blank]) [and] (Family name = nobody)");

    const auto caption_of_stored = [&] {
        SampleFilter copy;
        TMemoryStream stream(stored);
        copy.ReadFromStream(stream);
        return copy.GetFilterCaption();
    };
    EXPECT_EQ(caption_of_stored(), u"(Family name = blank) and (Family name = nobody)");
    SetLibraryTextTranslator([](const QString& text) { return u'<' + text + u'>'; });
    const QString elsewhere = caption_of_stored();
    SetLibraryTextTranslator({});
    EXPECT_EQ(elsewhere, u"(Family name = <blank>) <and> (Family name = nobody)");
}

// In December the next month lies in the next year.
TEST_F(FilterText, DatesAreCountedFromToday) {
    const struct {
        Kind Operator;
        const char *Begin, *End;
        // clang-format off
    } rows[] = {
        {Kind::Yesterday, "2024-12-03", "2024-12-04"},  {Kind::Today, "2024-12-04", "2024-12-05"},
        {Kind::Tomorrow, "2024-12-05", "2024-12-06"},   {Kind::Last7Days, "2024-11-28", "2024-12-05"},
        {Kind::LastWeek, "2024-11-25", "2024-12-02"},   {Kind::Last14Days, "2024-11-21", "2024-12-05"},
        {Kind::LastTwoWeeks, "2024-11-18", "2024-12-02"}, {Kind::Last30Days, "2024-11-05", "2024-12-05"},
        {Kind::LastMonth, "2024-11-01", "2024-12-01"},  {Kind::LastYear, "2023-01-01", "2024-01-01"},
        {Kind::Past, "", "2024-12-04"},                 {Kind::ThisWeek, "2024-12-02", "2024-12-09"},
        {Kind::ThisMonth, "2024-12-01", "2025-01-01"},  {Kind::ThisYear, "2024-01-01", "2025-01-01"},
        {Kind::Next7Days, "2024-12-04", "2024-12-11"},  {Kind::NextWeek, "2024-12-09", "2024-12-16"},
        {Kind::Next14Days, "2024-12-04", "2024-12-18"}, {Kind::NextTwoWeeks, "2024-12-09", "2024-12-23"},
        {Kind::Next30Days, "2024-12-04", "2025-01-03"}, {Kind::NextMonth, "2025-01-01", "2025-02-01"},
        {Kind::NextYear, "2025-01-01", "2026-01-01"},   {Kind::Future, "2024-12-05", ""},
    };
    // clang-format on
    for (const auto& row : rows) {
        SampleFilter filter;
        filter.SetDateTimeFormat(u"yyyy-mm-dd"_s);
        filter.Add(row.Operator, Null, u"x"_s);
        QStringList parts;
        if (*row.Begin)
            parts += u"(Name >= '%1')"_s.arg(QLatin1String(row.Begin));
        if (*row.End)
            parts += u"(Name < '%1')"_s.arg(QLatin1String(row.End));
        EXPECT_EQ(filter.GetFilterText().toStdString(), (u'(' + parts.join(u" AND "_s) + u')').toStdString());
        const QString caption = GetLibraryResourceString(OperatorOf(row.Operator).Caption);
        EXPECT_EQ(filter.GetFilterCaption(), u"(Family name %1)"_s.arg(caption));
    }
}

}  // namespace kwv

#include "platform/base/clock.h"
#include "platform/values/dates.h"
#include "tests/library/data/filter/filter_samples.h"

#include <gtest/gtest.h>

#include <bitset>

namespace kwv {

using Kind = TqvFilterOperatorKind;
using Group = TqvFilterGroupOperator;
using Option = TqvFilterCriteriaOption;

namespace {

// A letter for each record that fits, a point for the others.
std::string Fitting(SampleFilter& filter) {
    std::string letters;
    for (int record = 0; record < int(filter.Records.size()); ++record)
        letters += filter.MatchRecord(record) ? char('a' + record) : '.';
    return letters;
}

}  // namespace

TEST(FilterCondition, ComparesWithTheValue) {
    const struct {
        Kind Operator;
        Variant Value;
        TqvFilterCriteriaOptions Options;
        const char* Fits;
    } rows[] = {
        {Kind::Equal, 2, {}, "..c.."},
        {Kind::NotEqual, 2, {}, "ab.de"},
        {Kind::Less, 2, {}, "ab..."},
        {Kind::LessEqual, 2, {}, "abc.."},
        {Kind::Greater, 2, {}, "...de"},
        {Kind::GreaterEqual, 2, {}, "..cde"},
        {Kind::Less, 2, Option::IgnoreNull, ".b..."},
        {Kind::Like, u"1%", {}, ".b..e"},
        {Kind::NotLike, u"1%", {}, "a.cd."},
        {Kind::Between, Variant::Array{2, 3.0}, {}, "..cd."},
        {Kind::NotBetween, Variant::Array{2, 3.0}, {}, "ab..e"},
        {Kind::InList, Variant::Array{Null, u"3", 10}, {}, "a..de"},
        {Kind::NotInList, Variant::Array{1, 3}, {}, "a.c.e"},
        {Kind::Equal, Null, {}, "a...."},
        {Kind::NotLike, Null, Option::IgnoreNull, ".bcde"},
        {Kind::Between, 2, Option::SoftCompare, "....."},
        {Kind::NotInList, 2, Option::SoftCompare, "....."},
    };
    for (const auto& row : rows) {
        SampleFilter filter;
        filter.Records = {Null, 1, 2.0, std::int8_t(3), u"10"};
        filter.SetOptions(row.Options);
        filter.Add(row.Operator, row.Value);
        EXPECT_EQ(Fitting(filter), row.Fits) << int(row.Operator);
    }
}

TEST(FilterCondition, FailsForAValueOfTheWrongForm) {
    SampleFilter filter;
    filter.Records = {1};
    TqvFilterCriteriaItem& condition = filter.Add(Kind::Between, 2);
    EXPECT_THROW(filter.MatchRecord(0), EVariantError);
    condition.SetValue(Variant::Array{1});
    EXPECT_THROW(filter.MatchRecord(0), EVariantError);
    condition.SetOperatorKind(Kind::Today);
    filter.Records = {u"word"};
    EXPECT_THROW(filter.MatchRecord(0), EVariantError);
}

TEST(FilterCondition, FollowsTheRulesForTexts) {
    SampleFilter filter;
    filter.Records = {u"", u"abc", u"ABC", Null};
    TqvFilterCriteriaItem& condition = filter.Add(Kind::Like, u"Ab%");
    EXPECT_EQ(Fitting(filter), "....");
    filter.SetOptions(Option::CaseInsensitive);
    EXPECT_EQ(Fitting(filter), ".bc.");
    condition.SetOperatorKind(Kind::InList);
    condition.SetValue(Variant::Array{u"aBc"});
    EXPECT_EQ(Fitting(filter), ".bc.");
    condition.SetOperatorKind(Kind::Equal);
    condition.SetValue(Null);
    EXPECT_EQ(Fitting(filter), "...d");
    filter.SetOptions(Option::SoftNull);
    EXPECT_EQ(Fitting(filter), "a..d");
}

TEST(FilterGroup, JoinsItsConditions) {
    const struct {
        Group Operator;
        const char *OfNone, *OfOne, *OfTwo;
    } rows[] = {
        {Group::And, "abcd", "..cd", "..c."},
        {Group::Or, "abcd", "..cd", "abcd"},
        {Group::NotAnd, "abcd", "ab..", "ab.d"},
        {Group::NotOr, "abcd", "ab..", "...."},
    };
    for (const auto& row : rows) {
        SampleFilter filter;
        filter.Records = {1, 2, 3, 4};
        filter.Root().SetGroupOperator(row.Operator);
        EXPECT_EQ(Fitting(filter), row.OfNone);
        filter.Add(Kind::Greater, 2);
        EXPECT_EQ(Fitting(filter), row.OfOne);
        filter.Root().AddGroup(Group::And).AddCondition(nullptr, Kind::Less, 4, {});
        EXPECT_EQ(Fitting(filter), row.OfTwo);

        const auto ask = [&](const TqvFilterCriteriaItem& condition) {
            std::bitset<4> answers;
            for (int record = 0; record < 4; ++record)
                answers[std::size_t(record)] = condition.Prepared().Matches(filter.Records[std::size_t(record)]);
            return answers;
        };
        const auto answers = filter.Match(std::bitset<4>(0b1111), ask);
        for (int record = 0; record < 4; ++record)
            EXPECT_EQ(answers[std::size_t(record)], row.OfTwo[record] != '.');
    }
}

TEST(FilterPass, MeansTheDayOnWhichItBegins) {
    Clock::Hold(QDateTime(QDate(2024, 12, 31), QTime(23, 0)));
    const TDateTime new_year = EncodeDate(2025, 1, 1);
    SampleFilter filter;
    filter.Records = {DateValue{new_year - 0.5}, DateValue{new_year + 0.5}, DateValue{new_year + 1}, Null};
    filter.Add(Kind::Today, Null);
    filter.StartPass();
    EXPECT_EQ(Fitting(filter), "a...");
    Clock::Hold(QDateTime(QDate(2025, 1, 1), QTime(1, 0)));
    EXPECT_EQ(Fitting(filter), "a...");  // still the same pass
    filter.StartPass();
    EXPECT_EQ(Fitting(filter), ".b..");
    Clock::Release();
}

TEST(FilterChanges, AreReportedOnceAndOnlyWhenThereAreAny) {
    SampleFilter filter;
    int changes = 0;
    filter.OnChanged = [&](TPersistent& sender) { changes += &sender == &filter; };
    TqvFilterCriteriaItem& condition = filter.Add(Kind::Equal, 5);
    EXPECT_EQ(changes, 1);
    condition.SetValue(5);
    condition.SetOperatorKind(Kind::Equal);
    filter.SetPercentWildcard(u'%');
    filter.RemoveConditionsOfLink(&SampleFilter::Field(1));
    EXPECT_EQ(changes, 1);
    {
        const Updating updating(filter);
        condition.SetValue(6);
        filter.SetOptions(Option::SoftNull);
        filter.Root().AddGroup(Group::Or);
        EXPECT_EQ(changes, 1);
    }
    EXPECT_EQ(changes, 2);
    filter.ClearConditions();
    EXPECT_EQ(changes, 3);
}

TEST(FilterChanges, MayEndTheFilter) {
    auto filter = std::make_unique<SampleFilter>();
    filter->OnChanged = [&](TPersistent&) { filter.reset(); };
    TMemoryStream stream(OldFilter());
    filter->ReadFromStream(stream);
    EXPECT_FALSE(filter);
}

// Conditions of Size go; those of Name stay.
TEST(FilterTree, LosesGroupsThatHaveNoPurposeAnyMore) {
    const auto text_after_removal = [](Group operator_of_group, bool with_another) {
        SampleFilter filter;
        TqvFilterCriteriaItemList& outer = filter.Root().AddGroup(Group::And);
        TqvFilterCriteriaItemList& inner = outer.AddGroup(operator_of_group);
        inner.AddCondition(&SampleFilter::Field(1), Kind::Equal, 1, {});
        if (with_another)
            inner.AddCondition(&SampleFilter::Field(0), Kind::Equal, 2, {});
        filter.Add(Kind::Equal, 3);
        outer.AddCondition(&SampleFilter::Field(1), Kind::Equal, 4, {});
        filter.RemoveConditionsOfLink(&SampleFilter::Field(1));
        return filter.GetFilterText().toStdString();
    };
    EXPECT_EQ(text_after_removal(Group::Or, false), "(Name = 3)");
    EXPECT_EQ(text_after_removal(Group::Or, true), "(Name = 3) AND (Name = 2)");
    EXPECT_EQ(text_after_removal(Group::NotOr, true), "(Name = 3) AND (NOT ((Name = 2)))");
}

// Which it has chosen for conditions that it replaces one by one.
TEST(FilterTree, KeepsTheOperatorThatTheProgramHasGivenIt) {
    SampleFilter filter;
    filter.Root().SetGroupOperator(Group::NotOr);
    for (const int size : {1, 2}) {
        filter.RemoveConditionsOfLink(&SampleFilter::Field(1));
        filter.Add(Kind::Equal, size, {}, 1);
    }
    EXPECT_EQ(filter.GetFilterText(), u"NOT ((Size = 2))");
}

}  // namespace kwv

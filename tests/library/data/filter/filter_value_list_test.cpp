#include "library/data/filter/filter_value_list.h"
#include "tests/library/data/filter/filter_samples.h"

#include <gtest/gtest.h>

namespace kwv {

using EntryKind = FilterValueKind;

namespace {

std::string TextOf(const TqvFilterValueList& list) {
    QStringList texts;
    for (const TqvFilterValueItem& entry : list.Entries())
        texts += entry.Kind == EntryKind::Separator ? u"-"_s : entry.DisplayText;
    return texts.join(u' ').toStdString();
}

void AddSpecialEntries(TqvFilterValueList& list) {
    list.AddEntry(EntryKind::All, Null, u"All"_s);
    list.AddEntry(EntryKind::Custom, Null, u"Custom"_s);
}

}  // namespace

TEST(FilterValueList, KeepsValuesSortedBehindTheSpecialEntries) {
    SampleFilter filter;
    TqvFilterValueList list(filter);
    AddSpecialEntries(list);
    list.AddEntry(EntryKind::Value, 20, u"20"_s);
    list.AddEntry(EntryKind::Value, 3, u"3"_s);
    list.AddEntry(EntryKind::Value, 20.0, u"again"_s);
    list.AddValues({{EntryKind::Value, 10, u"10"_s},
                    {EntryKind::Value, 3, u"again"_s},
                    {EntryKind::Value, 10, u"10"_s},
                    {EntryKind::Value, 1, u"1"_s},
                    {EntryKind::Value, 1, u"1"_s}});
    list.AddEntry(EntryKind::Blanks, Null, u"Blanks"_s);
    list.AddEntry(EntryKind::Recent, 3, u"r3"_s);
    list.AddEntry(EntryKind::Recent, 7, u"r7"_s);
    EXPECT_EQ(TextOf(list), "r3 r7 - All Custom Blanks 1 3 10 20");
    EXPECT_EQ(list.FirstValueIndex(), 6);
    EXPECT_EQ(list.IndexOfValue(3), 0);
    EXPECT_EQ(list.IndexOfValue(10), 8);
    EXPECT_EQ(list.IndexOfValue(11), -1);
    list.AppendValue(2, u"2"_s);
    EXPECT_EQ(list.IndexOfValue(2), 10);
}

TEST(FilterValueList, CountsSpecialEntriesToItsLimit) {
    SampleFilter filter;
    filter.MaxValueListCount = 4;
    TqvFilterValueList list(filter);
    AddSpecialEntries(list);
    list.AddValues({{EntryKind::Value, 5, u"5"_s},
                    {EntryKind::Value, 5, u"5"_s},
                    {EntryKind::Value, 4, u"4"_s},
                    {EntryKind::Value, 1, u"1"_s}});
    EXPECT_EQ(TextOf(list), "All Custom 4 5");
}

TEST(FilterValueList, SortsByTextWhereAsked) {
    SampleFilter filter;
    filter.SetOptions(TqvFilterCriteriaOption::CaseInsensitive);
    TqvFilterValueList list(filter);
    list.SortByDisplayText = true;
    list.AddValues({{EntryKind::Value, 1, u"two"_s},
                    {EntryKind::Value, 2, u"One"_s},
                    {EntryKind::Value, 2, u"ONE"_s},
                    {EntryKind::Value, 3, u"one"_s}});
    EXPECT_EQ(TextOf(list), "One one two");
}

TEST(FilterValueList, KnowsWhichEntryAConditionCameFrom) {
    SampleFilter filter;
    TqvFilterValueList list(filter);
    AddSpecialEntries(list);
    list.AddEntry(EntryKind::Blanks, Null, u"Blanks"_s);
    list.AddEntry(EntryKind::NonBlanks, Null, u"NonBlanks"_s);
    list.AddEntry(EntryKind::Value, 5, u"5"_s);
    const struct {
        TqvFilterOperatorKind Operator;
        Variant Value;
        int Index;
        // clang-format off
    } rows[] = {
        {TqvFilterOperatorKind::Equal, 5, 4},     {TqvFilterOperatorKind::Equal, 6, 1},
        {TqvFilterOperatorKind::Less, 5, 1},      {TqvFilterOperatorKind::Equal, Null, 2},
        {TqvFilterOperatorKind::NotEqual, Null, 3},
    };
    // clang-format on
    for (const auto& row : rows)
        EXPECT_EQ(list.GetEntryIndexForCondition(&filter.Add(row.Operator, row.Value)), row.Index);
    EXPECT_EQ(list.GetEntryIndexForCondition(nullptr), 0);
}

}  // namespace kwv

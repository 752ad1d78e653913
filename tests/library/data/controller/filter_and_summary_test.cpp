// Which records a filter leaves, and what they add up to.
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"
#include "platform/base/clock.h"
#include "platform/base/scope.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/values/dates.h"
#include "tests/library/data/controller/sample_controller.h"
#include "tests/support/longer_runs.h"

#include <gmock/gmock.h>

#include <random>
#include <ranges>

namespace kwv {

using testing::ElementsAre;
using testing::IsEmpty;
using Kind = TqvSummaryKind;
using Operator = TqvFilterOperatorKind;

namespace {

// clang-format off
constexpr const TqvValueType* SummedTypes[] = {&TqvSmallintValueType, &TqvWordValueType,     &TqvIntegerValueType,
                                         &TqvFloatValueType,    &TqvDateTimeValueType, &TqvStringValueType,
                                         &TqvCurrencyValueType, &TqvVariantValueType};
// clang-format on

void FillAtRandom(SampleController& table, int count) {
    std::mt19937 random(WalkSeed(4));
    const Updating update(table);
    table.SetRecordCount(count);
    for (int record = 0; record < count; ++record)
        for (int item = 0; item < table.ItemCount(); ++item) {
            const int number = int(random() % 9);
            const TqvValueType& type = *table.GetItemValueTypeClass(item);
            if (&type == &TqvFloatValueType && number == 8)
                table.SetValue(record, item, NAN);
            else if (number > 0)
                table.SetValue(record, item,
                               type.IsDateTimeType() ? Variant(DateValue{number / 2.0}) : Variant(number));
        }
}

}  // namespace

// A whole column at once or each record by itself: the answers are the same.
TEST(DataFilter, AnswersForAColumnAsForEachRecord) {
    SampleController table({SummedTypes[0], SummedTypes[1], SummedTypes[2], SummedTypes[3], SummedTypes[4],
                            SummedTypes[5], SummedTypes[6], SummedTypes[7]});
    FillAtRandom(table, 200);
    TqvDataFilterCriteria filter(table);
    using Option = TqvFilterCriteriaOption;
    for (const TqvFilterCriteriaOptions options :
         {TqvFilterCriteriaOptions(Option::SoftCompare), Option::SoftCompare | Option::IgnoreNull,
          Option::SoftCompare | Option::SoftNull | Option::CaseInsensitive})
        for (int item = 0; item < table.ItemCount(); ++item)
            for (const FilterOperator& row : FilterOperators()) {
                const bool is_date = table.GetItemValueTypeClass(item)->IsDateTimeType();
                const bool is_text = table.GetItemValueTypeClass(item)->IsTextType();
                const auto value = [&](int number) -> Variant {
                    return is_date   ? Variant(DateValue{double(number)})
                           : is_text ? Variant(u"%1"_s.arg(number))
                                     : number;
                };
                filter.ClearConditions();
                filter.SetOptions(options);
                filter.AddCondition(nullptr, table.GetItem(item), row.Kind,
                                    row.Operand == FilterOperand::One ? value(3) : Variant::Array{value(2), value(4)},
                                    {});
                const Bits matching = filter.MatchingRecords();
                for (int record = 0; record < table.RecordCount(); ++record)
                    ASSERT_EQ(matching[record], filter.MatchRecord(record))
                        << "item " << item << ", operator " << int(row.Kind) << ", record " << record;
            }
}

// Each kind of column with each kind of value in a condition, among them the ends of their ranges.
TEST(DataFilter, AnswersSoForValuesOfOtherKindsToo) {
    const Variant::Array values = {true,
                                   0,
                                   -2,
                                   2.5,
                                   NAN,
                                   INFINITY,
                                   Currency{25'000},
                                   DecimalOf(-15, 1),
                                   DateValue{2},
                                   DateValue{-1.25},
                                   DateValue{-1.75},
                                   std::numeric_limits<std::int64_t>::max(),
                                   std::numeric_limits<std::int64_t>::min(),
                                   u"2",
                                   u"",
                                   u"straße",
                                   u"STRASSE",
                                   u"_T%E",
                                   u"李%",
                                   u"李四",
                                   Variant::Null()};
    SampleController table({&TqvBooleanValueType, &TqvWordValueType, &TqvLargeIntValueType, &TqvCurrencyValueType,
                            &TqvFloatValueType, &TqvDateTimeValueType, &TqvWideStringValueType});
    table.SetRecordCount(int(values.size()));
    for (int item = 0; item < table.ItemCount(); ++item)
        for (int record = 0; record < table.RecordCount(); ++record)
            if (Variant value = values[std::size_t(record)]; table.GetItemValueTypeClass(item)->CoerceValue(value))
                table.SetValue(record, item, value);
    table.InsertNewRecord(3);

    using Option = TqvFilterCriteriaOption;
    std::mt19937 random(WalkSeed(1));
    const auto any_value = [&] { return values[random() % values.size()]; };
    const auto filter = table.CreateExtraFilter();
    for (int round = 0; round < 1500; ++round) {
        filter->ClearConditions();
        filter->SetOptions(TqvFilterCriteriaOptions::fromInt(random() % 32) | Option::SoftCompare);
        filter->Root().SetGroupOperator(TqvFilterGroupOperator(random() % 4));
        const int item = int(random() % 7);
        const FilterOperator& row = FilterOperators()[random() % (round % 3 == 0 ? 2 : 12)];
        for (int count = row.Comparison == FilterComparison::Equal ? 1 + int(random() % 3) : 1; count > 0; --count)
            filter->AddCondition(
                nullptr, table.GetItem(item), row.Kind,
                row.Operand == FilterOperand::One ? any_value() : Variant::Array{any_value(), any_value()}, {});
        const Bits matching = filter->MatchingRecords();
        for (int record = 0; record < table.RecordCount(); ++record)
            ASSERT_EQ(matching[record], filter->MatchRecord(record))
                << "round " << round << ", item " << item << ", record " << record;
    }
}

// A reading that failed is neither above a limit nor below it.
TEST(DataFilter, FindsWhatIsNotANumberByItselfAlone) {
    SampleController table({&TqvFloatValueType, &TqvVariantValueType});
    table.Fill({{1.0, 1.0}, {NAN, NAN}, {5.0, 5.0}, {INFINITY, INFINITY}});
    const struct {
        Operator Kind;
        Variant Value;
        std::vector<int> Records;
    } cases[] = {
        {Operator::Greater, 1, {2, 3}},
        {Operator::GreaterEqual, 1, {0, 2, 3}},
        {Operator::Less, 5, {0}},
        {Operator::LessEqual, 5.0, {0, 2}},
        {Operator::Between, Variant::Array{0, 9}, {0, 2}},
        {Operator::Equal, NAN, {1}},
        {Operator::NotEqual, NAN, {0, 2, 3}},
        {Operator::InList, Variant::Array{5, NAN}, {1, 2}},
    };
    table.Filter().SetActive(true);
    for (const auto& [kind, value, records] : cases)
        for (int item = 0; item < table.ItemCount(); ++item) {
            table.Filter().ClearConditions();
            table.Filter().AddCondition(nullptr, table.GetItem(item), kind, value, {});
            EXPECT_EQ(table.FilteredRecords(), records) << "operator " << int(kind) << ", item " << item;
        }
}

TEST(DataFilter, ListsNumbersBySizeUnlessTheyAreSortedByText) {
    SampleController table({&TqvIntegerValueType});
    table.Fill({{10}, {2}, {1}, {2}});
    const auto texts = [&] {
        TqvFilterValueList list(table.Filter());
        table.Filter().LoadValues(list, 0, true, false);
        QStringList all;
        for (const TqvFilterValueItem& entry : list.Entries() | std::views::drop(list.FirstValueIndex()))
            all += entry.DisplayText;
        return all.join(u' ');
    };
    EXPECT_EQ(texts(), u"1 2 10");
    table.SetOptions(TqvDataControllerOption::SortByDisplayText);
    EXPECT_EQ(texts(), u"1 10 2");
    table.Filter().MaxValueListCount = 4;  // two of them are special entries
    EXPECT_EQ(texts(), u"10 2");
}

TEST(DataFilter, ByAHandlerMayDependOnOtherRecords) {
    SampleController table({&TqvIntegerValueType});
    table.Fill({{1}, {5}, {3}});
    table.SetOnFilterRecord([](TqvCustomDataController& data, int record, bool& is_largest) {
        for (int other = 0; other < data.RecordCount(); ++other)
            is_largest &= data.GetValue(other, 0).ToInt() <= data.GetValue(record, 0).ToInt();
    });
    EXPECT_EQ(table.FilteredRecords(), std::vector{1});
    table.SetValue(2, 0, 7);
    EXPECT_EQ(table.FilteredRecords(), std::vector{2});
}

TEST(DataFilter, HidesRecordsButNotTheOneInEdit) {
    SampleController table({&TqvIntegerValueType});
    table.Fill({{1}, {5}, {2}, {6}});
    table.Filter().SetActive(true);
    EXPECT_EQ(table.RowCount(), 4);
    table.Filter().AddCondition(nullptr, table.GetItem(0), Operator::Less, 4, {});
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(0, 2));
    EXPECT_EQ(table.GetFocusedRowIndex(), 0);

    table.SetEditValue(0, 9, TqvEditValueSource::Value);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(0, 2));
    table.SaveBookmark();
    table.Post();
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(2));
    EXPECT_EQ(table.GetFocusedRowIndex(), 0);
    EXPECT_FALSE(table.IsBookmarkAvailable());

    TqvDataFilterCriteria extra(table);  // hides nothing
    extra.SetActive(true);
    extra.AddCondition(nullptr, table.GetItem(0), Operator::Greater, 100, {});
    EXPECT_EQ(table.RowCount(), 1);
    table.RemoveItem(table.GetItem(0));
    EXPECT_TRUE(table.Filter().IsBlank());
    EXPECT_TRUE(extra.IsBlank());
}

TEST(DataFilter, IsStoredWithItsConditions) {
    SampleController table({&TqvIntegerValueType});
    table.Filter().SetActive(true);
    table.Filter().AddCondition(nullptr, table.GetItem(0), Operator::Less, 4, {});
    TMemoryStream stored;
    table.Filter().SaveToComponentStream(stored);
    table.Filter().ClearConditions();
    table.Filter().SetActive(false);
    stored.SetPosition(0);
    table.Filter().LoadFromComponentStream(stored);
    EXPECT_TRUE(table.Filter().IsFiltering());
    EXPECT_TRUE(table.Filter().MatchRecord(table.AppendNewRecord()));
    table.SetValue(0, 0, 4);
    EXPECT_FALSE(table.Filter().MatchRecord(0));
}

TEST(DataFilter, FollowsTheDayWhileNothingElseChanges) {
    Clock::Hold(QDateTime({2026, 6, 17}, {23, 59, 50}));
    const AtScopeEnd release(&Clock::Release);
    SampleController table({&TqvDateTimeValueType});
    table.Fill({{DateValue{Today()}}, {DateValue{Today() + 1.5}}, {DateValue{Today() + 2}}});
    table.Filter().AddCondition(nullptr, table.GetItem(0), Operator::Today, Variant::Null(), {});
    table.Filter().SetActive(true);
    table.ChangeFocusedRowIndex(0);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(0));
    Clock::Advance(60'000);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(1));
    EXPECT_EQ(table.GetFocusedRowIndex(), 0);
}

TEST(DataFilter, ListsTheValuesOfAnItem) {
    SampleController table({&TqvIntegerValueType, &TqvIntegerValueType});
    table.Fill({{3}, {1}, {3}, {Variant::Null()}});
    using Entry = FilterValueKind;
    const auto kinds_of = [&](int item) {
        TqvFilterValueList list(table.Filter());
        table.Filter().LoadValues(list, item, false, true);
        std::vector<Entry> kinds;
        for (const TqvFilterValueItem& entry : list.Entries())
            kinds.push_back(entry.Kind);
        return kinds;
    };
    EXPECT_THAT(kinds_of(0), testing::UnorderedElementsAre(Entry::All, Entry::Custom, Entry::Blanks, Entry::NonBlanks,
                                                           Entry::Value, Entry::Value));
    EXPECT_THAT(kinds_of(1), ElementsAre(Entry::All, Entry::Custom, Entry::Blanks, Entry::NonBlanks));
}

// ---- summaries ----

TEST(DataSummary, CountsNullUnlessToldNotTo) {
    SampleController table({&TqvIntegerValueType, &TqvStringValueType, &TqvDateTimeValueType});
    auto& items = table.Summary().FooterSummaryItems();
    for (const Kind kind : {Kind::Sum, Kind::Min, Kind::Max, Kind::Count, Kind::Average})
        items.AddItemFor(table.GetItem(0), TqvSummaryPosition::Footer, kind);
    items.AddItemFor(table.GetItem(1), TqvSummaryPosition::Footer, Kind::Sum);
    items.AddItemFor(table.GetItem(2), TqvSummaryPosition::Footer, Kind::Average);
    const auto text = [&](int index) { return table.Summary().GetFooterSummaryText(index); };
    items.AddItemFor(nullptr, TqvSummaryPosition::Footer, Kind::Count);
    EXPECT_EQ(text(0), u""_s);
    EXPECT_EQ(text(3), u"0"_s);
    EXPECT_EQ(text(7), u"0"_s);  // of nothing
    items.Delete(7);

    table.Fill({{1, u"12"_s, DateValue{10}}, {Variant::Null(), u"x"_s, DateValue{11}}, {2, u"0.5"_s, DateValue{12}}});
    const auto values = [&] {
        QStringList all;
        for (int i = 0; i < items.Count(); ++i)
            all += table.Summary().GetFooterSummaryValue(i).IsDate()
                       ? u"date"_s
                       : table.Summary().GetFooterSummaryValue(i).ToString();
        return all;
    };
    EXPECT_THAT(values(), ElementsAre(u"3"_s, u"1"_s, u"2"_s, u"3"_s, u"1"_s, u"12.5"_s, u"date"_s));
    table.Summary().SetOptions(TqvSummaryOption::NullIgnore);
    EXPECT_THAT(values(), ElementsAre(u"3"_s, u"1"_s, u"2"_s, u"2"_s, u"1.5"_s, u"12.5"_s, u"date"_s));
}

// A handler takes each value by itself; without one the columns are summed up at once.
TEST(DataSummary, IsTheSameWithAndWithoutAHandler) {
    SampleController table({SummedTypes[0], SummedTypes[1], SummedTypes[2], SummedTypes[4], SummedTypes[5],
                            SummedTypes[6], SummedTypes[7], SummedTypes[3]});
    FillAtRandom(table, 100);
    for (const double time : {-1.75, -1.25})  // 29 December 1899, 18:00 and 6:00
        table.SetValue(table.AppendNewRecord(), 3, DateValue{time});
    auto& items = table.Summary().FooterSummaryItems();
    for (int item = 0; item < table.ItemCount(); ++item)
        for (const Kind kind : {Kind::Sum, Kind::Min, Kind::Max, Kind::Count, Kind::Average})
            items.AddItemFor(table.GetItem(item), TqvSummaryPosition::Footer, kind);
    for (const TqvSummaryOptions options : {TqvSummaryOptions(), TqvSummaryOptions(TqvSummaryOption::NullIgnore)}) {
        items.OnSummary = nullptr;
        table.Summary().SetOptions(options);
        table.Refresh();
        std::vector<Variant> values;
        for (int i = 0; i < items.Count(); ++i)
            values.push_back(table.Summary().GetFooterSummaryValue(i));
        items.OnSummary = [](TqvDataSummaryItems&, TqvSummaryEventArguments&) {};
        table.Refresh();
        for (int i = 0; i < items.Count(); ++i)
            EXPECT_TRUE(values[std::size_t(i)].IsSameAs(table.Summary().GetFooterSummaryValue(i))) << i;
    }
}

TEST(DataSummary, OfGroupsIsWrittenInTheirRow) {
    SampleController table({&TqvIntegerValueType, &TqvFloatValueType});
    table.Fill({{1, 10}, {2, 5}, {1, 2.5}});
    auto& items = table.Summary().DefaultGroupSummaryItems();
    items.AddItemFor(table.GetItem(1), TqvSummaryPosition::Group, Kind::Sum);
    items.AddItemFor(nullptr, TqvSummaryPosition::Group, Kind::Count);
    table.ChangeGroupIndex(0, 0);
    EXPECT_EQ(table.Summary().GetGroupRowSummaryText(0), u"(SUM=12.50, COUNT=2)"_s);
    table.SetValue(0, 0, 2);
    EXPECT_EQ(table.Summary().GetGroupRowSummaryText(1), u"(SUM=15.00, COUNT=2)"_s);

    SetLibraryTextTranslator([](const QString& word) { return word == u"SUM" ? u"Ges. 0"_s : word; });
    EXPECT_EQ(table.Summary().GetGroupRowSummaryText(1), u"(Ges. 0=15.00, COUNT=2)"_s);
    SetLibraryTextTranslator({});
}

TEST(DataSummary, CanBeSetByColumn) {
    SampleController table({&TqvIntegerValueType});
    auto& items = table.Summary().DefaultGroupSummaryItems();
    constexpr auto InGroup = TqvSummaryPosition::Group;
    items.SetDataItemFormat(0, InGroup, QString());
    EXPECT_EQ(items.Count(), 0);
    items.SetDataItemKind(0, InGroup, Kind::Max);
    items.SetDataItemFormat(0, InGroup, u"0"_s);
    items.SetDataItemSorted(0, InGroup, true);
    EXPECT_EQ(items.Count(), 1);
    EXPECT_EQ(items.GetDataItemKind(0, InGroup), Kind::Max);
    EXPECT_EQ(items.GetDataItemFormat(0, InGroup), u"0");
    EXPECT_EQ(items.GetDataItemKind(0, TqvSummaryPosition::Footer), Kind::None);
    items.SetDataItemKind(0, InGroup, Kind::None);
    items.SetDataItemFormat(0, InGroup, QString());
    EXPECT_TRUE(items.GetDataItemSorted(0, InGroup));
    items.SetDataItemSorted(0, InGroup, false);
    EXPECT_EQ(items.Count(), 0);
    EXPECT_THROW(items.SetDataItemKind(1, InGroup, Kind::Max), EqvInvalidDataControllerOperation);
}

TEST(DataSummary, IsStoredWithAForm) {
    struct Form : TComponent {
        SampleController Table{&TqvIntegerValueType};
        TqvDataSummary& Summary() { return Table.Summary(); }
        static const ClassInfo& Info() {
            static const ClassInfo info = Describe<Form>("Form", TComponent::Info()).Object("Summary", &Form::Summary);
            return info;
        }
        const ClassInfo& Class() const override { return Info(); }
    } form, other;
    form.Summary().FooterSummaryItems().AddItemFor(nullptr, TqvSummaryPosition::Footer, Kind::Max, u"0"_s);
    auto& group = static_cast<TqvDataSummaryGroup&>(form.Summary().SummaryGroups().Add());
    group.SummaryItems().SetSeparator(u";"_s);
    group.SummaryItems().AddItemFor(nullptr, TqvSummaryPosition::Footer, Kind::Count);
    form.Summary().DefaultGroupSummaryItems().SetBeginText(QString());
    form.Summary().SetOptions(TqvSummaryOption::NullIgnore);

    const QString stored = WriteComponent(form);
    EXPECT_EQ(stored.count(u"Position"_s), 1);  // below a column it can't be another
    ReadComponent(stored, other);
    EXPECT_EQ(WriteComponent(other), stored);
    EXPECT_EQ(other.Summary().SummaryGroups()[0].SummaryItems().Separator(), u";");
}

TEST(DataSummary, IsToldWhenItIsReady) {
    auto table = std::make_unique<SampleController>(std::initializer_list<const TqvValueType*>{&TqvIntegerValueType});
    table->Summary().FooterSummaryItems().AddItemFor(table->GetItem(0), TqvSummaryPosition::Footer, Kind::Count);
    int told = 0;
    table->Summary().OnAfterSummary = [&](TqvDataSummary& summary) {
        ++told;
        EXPECT_EQ(summary.GetFooterSummaryValue(0), Variant(told));
        summary.Changed(false);  // isn't heard here
    };
    table->AppendNewRecord();
    table->AppendNewRecord();
    EXPECT_EQ(told, 2);
    table->Summary().OnAfterSummary = [&](TqvDataSummary&) { table.reset(); };
    table->AppendNewRecord();
    EXPECT_FALSE(table);
}

TEST(DataSummary, CanBeThatOfSelectedRecords) {
    SampleController table({&TqvIntegerValueType});
    table.Fill({{1}, {2}, {4}});
    table.SetMultiSelect(true);
    table.Summary().FooterSummaryItems().AddItemFor(table.GetItem(0), TqvSummaryPosition::Footer, Kind::Sum);
    table.Summary().SetOptions(TqvSummaryOption::MultipleSelectedRecords);
    const auto sum = [&] { return table.Summary().GetFooterSummaryValue(0).ToInt(); };
    table.ChangeRowSelection(1, true);
    EXPECT_EQ(sum(), 7);
    table.ChangeRowSelection(2, true);
    EXPECT_EQ(sum(), 6);
}

TEST(DataSummary, CanBeAnotherForTheGroupsOfACertainItem) {
    SampleController table({&TqvIntegerValueType, &TqvIntegerValueType});
    table.Fill({{1, 10}, {1, 20}});
    table.Summary().DefaultGroupSummaryItems().AddItemFor(table.GetItem(1), TqvSummaryPosition::Group, Kind::Sum);
    TqvDataSummaryGroups& groups = table.Summary().SummaryGroups();
    for (const Kind kind : {Kind::Min, Kind::Max}) {
        auto& group = static_cast<TqvDataSummaryGroup&>(groups.Add());
        group.SummaryItems().AddItemFor(table.GetItem(1), TqvSummaryPosition::Group, kind);
        static_cast<TqvDataSummaryGroupItemLink&>(group.Links().Add()).SetLinkedItem(table.GetItem(0));
    }
    table.ChangeGroupIndex(0, 0);  // linked to the second one last
    table.ChangeGroupIndex(1, 1);
    table.FullExpand();
    EXPECT_EQ(table.Summary().GetGroupRowSummaryText(0), u"(MAX=20.00)"_s);
    EXPECT_EQ(table.Summary().GetGroupRowSummaryText(1), u"(SUM=10.00)"_s);
}

TEST(DataSummary, CanGiveTheGroupsTheirOrder) {
    SampleController table({&TqvIntegerValueType, &TqvIntegerValueType});
    table.Fill({{1, 10}, {2, 5}, {3, 7}, {2, 1}, {4, 7}});
    TqvDataSummaryItem& sum =
        table.Summary().DefaultGroupSummaryItems().AddItemFor(table.GetItem(1), TqvSummaryPosition::Group, Kind::Sum);
    table.ChangeGroupIndex(0, 0);
    table.ChangeFocusedRowIndex(1);
    sum.SetSorted(true);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(1, 3, 2, 4, 0));
    EXPECT_EQ(table.GetFocusedRowIndex(), 0);
    table.SetItemSortOrder(0, TqvDataSortOrder::Descending);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(0, 4, 2, 1, 3));
    table.SetValue(3, 1, 100);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(1, 3, 0, 4, 2));
    table.FullExpand();
    EXPECT_EQ(table.GetRowInfo(2).RecordIndex, 3);
    sum.SetSorted(false);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(4, 2, 1, 3, 0));
}

TEST(DataSummary, FollowsAFieldThatSharesTheValuesOfAnother) {
    SampleController table({&TqvIntegerValueType, nullptr});
    table.FieldOf(1).SetReference(&table.FieldOf(0));
    table.Fill({{1}, {2}});
    table.Summary().FooterSummaryItems().AddItemFor(table.GetItem(1), TqvSummaryPosition::Footer, Kind::Sum);
    table.SetValue(0, 0, 5);
    EXPECT_EQ(table.Summary().GetFooterSummaryValue(0), Variant(7));
}

TEST(DataSummary, FollowsItsItemsWhenAValueChangesWithThem) {
    SampleController table({&TqvIntegerValueType, &TqvIntegerValueType});
    table.Fill({{1, 1}, {2, 2}, {3, 3}});
    table.SetItemSortOrder(0, TqvDataSortOrder::Ascending);
    TqvDataSummaryItems& items = table.Summary().FooterSummaryItems();
    items.AddItemFor(table.GetItem(1), TqvSummaryPosition::Footer, Kind::Sum);
    {
        const Updating update(table);
        table.SetValue(0, 0, 9);
        items[0].SetKind(Kind::Max);
        items.AddItemFor(table.GetItem(1), TqvSummaryPosition::Footer, Kind::Count);
    }
    EXPECT_EQ(table.Summary().GetFooterSummaryText(0), u"MAX=3.00");
    EXPECT_EQ(table.Summary().GetFooterSummaryText(1), u"3");
}

TEST(DataSummary, AsksItsHandlerRecordByRecord) {
    SampleController table({&TqvIntegerValueType});
    table.SetRecordCount(2);
    TqvDataSummaryItems& items = table.Summary().FooterSummaryItems();
    items.AddItemFor(table.GetItem(0), TqvSummaryPosition::Footer, Kind::Sum);
    items.AddItemFor(table.GetItem(0), TqvSummaryPosition::Footer, Kind::Max);
    QString asked;
    items.OnSummary = [&](auto&, TqvSummaryEventArguments& one) {
        asked += u"%1%2 "_s.arg(one.RecordIndex).arg(QChar(u'a' + one.Item.Index()));
    };
    table.Refresh();
    EXPECT_EQ(asked, u"0a 0b 1a 1b ");
}

TEST(Summaries, GoWhenThoseOfAControllerWithoutAnyAreAssigned) {
    SampleController table({&TqvIntegerValueType}), plain({&TqvIntegerValueType});
    table.Summary().FooterSummaryItems().AddItemFor(table.GetItem(0), TqvSummaryPosition::Footer, Kind::Sum);
    table.Assign(plain);
    EXPECT_EQ(table.Summary().FooterSummaryItems().Count(), 0);
}

}  // namespace kwv

// The order of the records that a data controller shows.
#include "library/data/values/order.h"
#include "platform/base/scope.h"
#include "platform/values/formats.h"
#include "tests/library/data/controller/sample_controller.h"
#include "tests/support/longer_runs.h"

#include <gmock/gmock.h>

#include <random>
#include <set>

namespace kwv {

using testing::ElementsAre;
using Order = TqvDataSortOrder;

namespace {

// clang-format off
constexpr const TqvValueType* AllTypes[] = {
    &TqvStringValueType,   &TqvWideStringValueType, &TqvSmallintValueType, &TqvIntegerValueType, &TqvWordValueType,
    &TqvBooleanValueType,  &TqvFloatValueType,      &TqvCurrencyValueType, &TqvDateTimeValueType, &TqvLargeIntValueType,
    &TqvFMTBcdValueType,   &TqvSQLTimeStampValueType, &TqvVariantValueType,
};
// clang-format on

Variant AnyValue(std::mt19937& random, const TqvValueType& type) {
    const int number = int(random() % 40) - 20;
    if (number == 0)
        return Variant::Null();
    if (type.IsTextType()) {
        static const QString texts[] = {u""_s,
                                        u"a"_s,
                                        u"a\0"_s,
                                        u"B"_s,
                                        u"abcdefg"_s,
                                        u"abcdefgh"_s,
                                        u"abcdefghijklmnop"_s,
                                        u"abcdefghijklmnoq"_s,
                                        u"李"_s,
                                        u"é"_s};
        return texts[random() % std::size(texts)];
    }
    if (&type == &TqvBooleanValueType)
        return number > 0;
    if (&type == &TqvWordValueType)
        return number + 20;
    if (&type == &TqvFloatValueType && number == 1)
        return NAN;
    return &type == &TqvDateTimeValueType ? Variant(DateValue{number / 4.0}) : Variant(number / 4.0);
}

std::vector<int> Numbers(int count) {
    std::vector<int> numbers(std::size_t(count), 0);
    std::iota(numbers.begin(), numbers.end(), 0);
    return numbers;
}

}  // namespace

TEST(DataSorting, IsThatOfAStableSort) {
    std::mt19937 random(WalkSeed(3));
    SampleController table(std::initializer_list<const TqvValueType*>{});
    std::vector<std::unique_ptr<TPersistent>> items;
    for (const TqvValueType* type : AllTypes)
        table.AddItem(items.emplace_back(std::make_unique<TPersistent>()).get()).SetValueType(type);
    constexpr int Count = 3'000;
    {
        const Updating update(table);
        table.SetRecordCount(Count);
        for (int record = 0; record < Count; ++record)
            for (int item = 0; item < table.ItemCount(); ++item)
                table.SetValue(record, item, AnyValue(random, *AllTypes[item]));
    }
    for (int first = 0; first < table.ItemCount(); ++first) {
        const std::pair<int, Order> fields[] = {{first, random() % 2 ? Order::Ascending : Order::Descending},
                                                {(first + 5) % table.ItemCount(), Order::Descending},
                                                {(first + 7) % table.ItemCount(), Order::Ascending}};
        {
            const Updating update(table);
            table.ClearSorting(false);
            for (const auto& [item, order] : fields)
                table.SetItemSortOrder(item, order);
        }
        std::vector<int> expected = Numbers(Count);
        std::ranges::stable_sort(expected, [&](int a, int b) {
            for (const auto& [item, order] : fields)
                if (const auto found = SortOrder(table.GetValue(a, item), table.GetValue(b, item)); found != 0)
                    return order == Order::Ascending ? found < 0 : found > 0;
            return false;
        });
        EXPECT_EQ(table.FilteredRecords(), expected) << "by item " << first;
    }
}

TEST(DataSorting, FollowsTheTextOptions) {
    SampleController table({&TqvStringValueType});
    table.Fill({{u"b"_s}, {u"B"_s}, {u"a"_s}, {u"é"_s}, {u"f"_s}, {Variant::Null()}, {u"A"_s}, {u"e\u0301"_s}});
    table.SetItemSortOrder(0, Order::Ascending);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(5, 6, 1, 2, 0, 7, 4, 3));

    using Option = TqvDataControllerOption;
    table.SetOptions(Option::CaseInsensitive);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(5, 2, 6, 0, 1, 7, 4, 3));

    const AtScopeEnd own_locale([] { SetLocaleForTests({}); });
    for (const auto& [locale, options] : {std::pair(u"C"_s, TqvDataControllerOptions(Option::AnsiSort)),
                                          std::pair(u"C"_s, Option::AnsiSort | Option::CaseInsensitive),
                                          std::pair(u"en_US"_s, TqvDataControllerOptions(Option::AnsiSort)),
                                          std::pair(u"sv_SE"_s, Option::AnsiSort | Option::CaseInsensitive)}) {
        SetLocaleForTests(locale);
        table.SetOptions(options);
        std::vector<int> expected = Numbers(8);
        std::ranges::stable_sort(expected, [&](int a, int b) {
            if (a == 5 || b == 5)
                return a == 5 && b != 5;
            const bool ignore_case = options.testFlag(Option::CaseInsensitive);
            return CompareTexts(table.GetDisplayText(a, 0), table.GetDisplayText(b, 0), ignore_case) < 0;
        });
        EXPECT_EQ(table.FilteredRecords(), expected);
    }
}

// Whatever a handler answers, each record is there once. Its exception leaves all of them.
TEST(DataSorting, SurvivesAHandlerThatContradictsItself) {
    SampleController table({&TqvIntegerValueType});
    table.SetRecordCount(1000);
    std::mt19937 random(WalkSeed(5));
    table.SetOnCompare(
        [&](auto&, int, int, int, const Variant&, const Variant&, int& compare) { compare = int(random() % 3) - 1; });
    table.SetItemSortOrder(0, Order::Ascending);
    std::vector<int> records = table.FilteredRecords();
    std::ranges::sort(records);
    EXPECT_EQ(records, Numbers(1000));

    const auto refuse = [](auto&, int, int, int, const Variant&, const Variant&, int&) { throw EAbort(); };
    EXPECT_THROW(table.SetOnCompare(refuse), EAbort);
    EXPECT_EQ(table.FilteredRecords(), Numbers(1000));
    table.SetOnCompare(nullptr);
    EXPECT_EQ(table.RowCount(), 1000);
}

TEST(DataSorting, KeepsTheRecordInEditInItsPlace) {
    SampleController table({&TqvIntegerValueType});
    table.Fill({{10}, {20}, {30}, {40}});
    table.SetItemSortOrder(0, Order::Ascending);
    table.ChangeFocusedRecordIndex(1);
    table.SetEditValue(0, 99, TqvEditValueSource::Value);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(0, 1, 2, 3));
    table.Post();
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(0, 2, 3, 1));
    EXPECT_EQ(table.GetFocusedRowIndex(), 3);

    table.SetEditValue(0, 5, TqvEditValueSource::Value);  // the last one stays last
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(0, 2, 3, 1));
    table.Cancel();
    EXPECT_EQ(table.GetValue(1, 0), Variant(99));
}

// Enough of them for each way of sorting keys, and of all kinds that share a double or a long beginning.
TEST(DataSorting, OfMixedValuesIsThatOfAStableSort) {
    std::mt19937 random(WalkSeed(8));
    const auto below = [&](int limit) { return int(random() % unsigned(limit)); };
    const auto path = [&] {
        return u"c:/Folder %1/%2 é/%3"_s.arg(below(3)).arg(below(2) ? u"sub" : u"SUB").arg(below(900));
    };
    const std::function<Variant(int)> makers[] = {
        [&](int record) { return record / 3; }, [&](int record) { return -record / 3; },
        [&](int) { return (std::int64_t(below(3000)) << 40) + below(3); }, [&](int) { return path(); },
        [&](int) -> Variant {
            const int number = below(20);
            const Variant any[] = {{},
                                   Variant::Null(),
                                   NAN,
                                   number / 10.0,
                                   Currency{number * 1000},
                                   DecimalOf(number, 1),
                                   DecimalOf("0.1000000000000000000" + QByteArray::number(number)),
                                   (std::int64_t(1) << 60) + number,
                                   DateValue{-number / 4.0},
                                   path(),
                                   Variant::Array{number}};
            return any[below(std::size(any))];
        }};
    constexpr int Count = 5'000;
    for (const auto& make : makers) {
        SampleController table({&TqvVariantValueType});
        std::vector<std::vector<Variant>> values;
        for (int record = 0; record < Count; ++record)
            values.push_back({make(record)});
        table.Fill(values);
        table.SetItemSortOrder(0, Order::Descending);
        const auto comes_before = [&](int a, int b) {
            const auto order = SortOrder(values[std::size_t(a)][0], values[std::size_t(b)][0]);
            return order > 0 || (order == 0 && a < b);
        };
        EXPECT_TRUE(std::ranges::is_sorted(table.FilteredRecords(), comes_before)) << &make - makers;
        EXPECT_EQ(std::set(table.FilteredRecords().begin(), table.FilteredRecords().end()).size(), values.size());
    }
}

TEST(DataSorting, KeepsTogetherWhatALanguageTakesForOneLetter) {
    const AtScopeEnd own_locale([] { SetLocaleForTests({}); });
    SetLocaleForTests(u"cs_CZ"_s);
    SampleController table({&TqvStringValueType});
    table.Fill({{u"pan ch"}, {Variant::Null()}, {u"pan cz"}, {u"pan ca"}});
    table.SetOptions(TqvDataControllerOption::AnsiSort);
    table.SetItemSortOrder(0, Order::Ascending);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(1, 3, 2, 0));
}

TEST(DataSorting, TakesTextsOfAnyLength) {
    SampleController table({&TqvStringValueType});
    const QString letters(300'000, u'x');
    table.Fill({{letters + u'B'}, {letters}, {u"y"}, {letters + u'a'}, {letters}});
    table.SetItemSortOrder(0, Order::Ascending);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(1, 4, 0, 3, 2));
    table.SetOptions(TqvDataControllerOption::CaseInsensitive);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(1, 4, 3, 0, 2));
}

TEST(DataSorting, GoesByTheTextsThatTheControlShows) {
    struct Zoo : SampleController {
        using SampleController::SampleController;
        QString GetDisplayText(int record, int item) const override {
            return QStringList{u"Zebra"_s, u"Mole"_s, u"Ant"_s}[GetValue(record, item).ToInt() - 1];
        }
    } table({&TqvIntegerValueType});
    table.Fill({{1}, {2}, {3}});
    table.SetOptions(TqvDataControllerOption::SortByDisplayText);
    table.ChangeGroupIndex(0, 0);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(2, 1, 0));
    table.ChangeFocusedRecordIndex(1);
    table.SetEditValue(0, 1, TqvEditValueSource::Value);  // in its group it counts with the text of its former value
    EXPECT_EQ(table.Groups().Count(), 3);
    table.Post();
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(2, 0, 1));
}

}  // namespace kwv

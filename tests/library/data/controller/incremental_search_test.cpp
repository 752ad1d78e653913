#include "library/data/controller/incremental_search.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/data/controller/sample_controller.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

enum Fruit { Apple, Avocado, Banana, Apricot, Cherry };

struct IncrementalSearch : testing::Test {
    SampleController Table{&TqvStringValueType, &TqvIntegerValueType};
    TqvDataControllerSearch& Search = Table.Search();

    IncrementalSearch() {
        Table.Fill({{u"Apple", 1}, {u"Avocado", 2}, {u"Banana", 1}, {u"Apricot", 2}, {u"Cherry", 1}});
        Table.ChangeFocusedRecordIndex(Banana);
        Table.Reported.clear();
    }

    bool Finds(const QString& text, int record) {
        return Search.Locate(0, text) && Search.GetSearchText() == text && Table.GetFocusedRecordIndex() == record;
    }
};

}  // namespace

TEST_F(IncrementalSearch, BeginsAtTheFocusAndWrapsOnce) {
    EXPECT_TRUE(Finds(u"ap"_s, Apricot));
    EXPECT_TRUE(Finds(u"apr"_s, Apricot));
    EXPECT_TRUE(Finds(u"av"_s, Avocado));
    EXPECT_EQ(Table.ReportsOf<TqvSearchChangedInfo>().size(), 3u);
    EXPECT_EQ(Search.GetItemIndex(), 0);

    EXPECT_FALSE(Search.Locate(0, u"avx"_s));
    EXPECT_FALSE(Search.Locate(0, QString()));
    EXPECT_FALSE(Search.Locate(1, u"av"_s));
    EXPECT_EQ(Search.GetSearchText(), u"av");
    EXPECT_EQ(Search.GetItemIndex(), 0);
    EXPECT_EQ(Table.GetFocusedRecordIndex(), Avocado);
    EXPECT_THROW(Search.Locate(2, u"a"_s), EqvInvalidDataControllerOperation);
}

TEST_F(IncrementalSearch, FollowsWhatItFindsWhenABlankRecordGoes) {
    Table.Insert();  // before Banana
    EXPECT_TRUE(Finds(u"ch"_s, Cherry));
    EXPECT_TRUE(Search.IsSearching());
}

TEST_F(IncrementalSearch, GoesOnInBothDirectionsToTheEnds) {
    EXPECT_FALSE(Search.LocateNext(true));  // for what?
    ASSERT_TRUE(Finds(u"a"_s, Apricot));
    EXPECT_FALSE(Search.LocateNext(true));
    EXPECT_TRUE(Search.LocateNext(false));
    EXPECT_EQ(Table.GetFocusedRecordIndex(), Avocado);
    EXPECT_TRUE(Search.LocateNext(false));
    EXPECT_FALSE(Search.LocateNext(false));
    EXPECT_EQ(Table.GetFocusedRecordIndex(), Apple);
    EXPECT_EQ(Search.GetSearchText(), u"a");
}

TEST_F(IncrementalSearch, FollowsTheOrderOfRowsAndOpensGroups) {
    Table.SetMultiSelect(true);
    Table.ChangeGroupIndex(1, 0);  // Apple, Banana, Cherry; Avocado, Apricot
    Table.ChangeFocusedRowIndex(0);
    ASSERT_TRUE(Finds(u"av"_s, Avocado));
    EXPECT_TRUE(Search.IsSearching());
    EXPECT_EQ(Table.GetRowInfo(Table.GetFocusedRowIndex()).Level, 1);
    EXPECT_EQ(Table.GetSelectedCount(), 1);
    EXPECT_TRUE(Table.IsRowSelected(Table.GetFocusedRowIndex()));
}

TEST_F(IncrementalSearch, EndsWhenSomethingElseBegins) {
    const std::function<void()> others[] = {
        [&] { Search.StopSearch(); },
        [&] { Table.ChangeFocusedRowIndex(0); },
        [&] { Table.ChangeFocusedRowIndex(-1); },
        [&] { Table.Edit(), Table.Cancel(); },
        [&] { Table.RemoveItem(Table.GetItem(0)); },
    };
    for (const auto& other : others) {
        ASSERT_TRUE(Finds(u"ch"_s, Cherry));
        Search.Lock();
        Table.SetValue(Apple, 1, 7);
        Search.StopSearch();
        Search.Unlock();
        EXPECT_TRUE(Search.IsSearching());
        Table.Reported.clear();
        other();
        EXPECT_FALSE(Search.IsSearching());
        EXPECT_TRUE(Search.GetSearchText().isEmpty());
        EXPECT_EQ(Table.ReportsOf<TqvSearchChangedInfo>().size(), 1u);
    }
}

// Somebody types "cher" in a table whose records others change.
TEST_F(IncrementalSearch, GoesOnWhileOtherRecordsChange) {
    Table.SetItemSortOrder(1, TqvDataSortOrder::Ascending);
    const std::function<void()> changes[] = {
        [&] { Table.SetValue(Apple, 1, 8); },
        [&] { Table.SetValue(Table.AppendNewRecord(), 0, u"Chestnut"_s); },
        [&] { Table.DeleteRecordAt(Apple); },
        [&] { Table.Refresh(); },
    };
    QString typed;
    for (const auto& change : changes) {
        typed = u"cher"_s.left(typed.size() + 1);
        ASSERT_TRUE(Search.Locate(0, typed));
        change();
        EXPECT_EQ(Search.GetSearchText(), typed);
        EXPECT_EQ(Table.GetDisplayText(Table.GetFocusedRecordIndex(), 0), u"Cherry"_s);
    }
}

// Each that is found is booked, and its name isn't the beginning of the next one's. The handler's own mark doesn't
// count.
TEST_F(IncrementalSearch, EndsWhenTheRecordThatItHasFoundChanges) {
    Table.OnUpdateControl = [&](const TqvUpdateControlInfo& info) {
        if (const auto* const focus = std::get_if<TqvFocusedRecordChangedInfo>(&info))
            Table.SetValue(focus->Record, 1, Table.GetValue(focus->Record, 1).ToInt() + 1);
    };
    for (const Fruit fruit : {Cherry, Apple, Banana}) {
        const QString name = Table.GetDisplayText(fruit, 0);
        ASSERT_TRUE(Finds(name.left(1), fruit));
        ASSERT_TRUE(Search.IsSearching());
        ASSERT_TRUE(Finds(name.left(2), fruit));
        {
            const Updating update(Table);
            Table.SetValue(Apricot, 1, 0);
            Table.SetValue(fruit, 1, 50);
        }
        EXPECT_FALSE(Search.IsSearching());
    }
}

// An instrument's uptime changes by itself, and its serial number can't be read.
TEST(IncrementalSearchInASource, GoesByTheRecordThatAChangeNames) {
    enum { Name, Uptime, SerialNumber };
    struct Instruments : ListSource {
        using ListSource::ListSource;
        int Seconds = 0;
        Variant GetValue(int record, int item) override {
            if (item == SerialNumber)
                throw EAbort();
            return item == Uptime ? ++Seconds : ListSource::GetValue(record, item);
        }
    } source(3);
    SampleController table({&TqvStringValueType, &TqvIntegerValueType, &TqvStringValueType});
    table.SetCustomDataSource(&source);
    table.SetRecordCount(3);
    for (int record = 0; const QString& name : {u"Ammeter"_s, u"Power supply"_s, u"Power amplifier"_s})
        source.All[std::size_t(record++)].Values[Name] = name;
    for (const auto& [typed, found] : {std::pair(u"power"_s, 1), std::pair(u"power a"_s, 2)}) {
        ASSERT_TRUE(table.Search().Locate(Name, typed));
        source.ValueChanged(source.All[0].Number, Uptime);
        EXPECT_EQ(table.GetFocusedRecordIndex(), found);
        EXPECT_TRUE(table.Search().IsSearching());
    }
    source.ValueChanged(source.All[2].Number, Uptime);
    EXPECT_FALSE(table.Search().IsSearching());
}

TEST(IncrementalSearchOfAColumn, FindsWhatIsFarAway) {
    struct Plain : SampleController {
        using SampleController::SampleController;
        bool ShowsStoredText(int) const override { return true; }
    } table({&TqvStringValueType});
    table.SetRecordCount(3000);
    table.DeleteRecordAt(0);
    table.SetValue(2000, 0, u"Élan"_s);
    table.SetValue(2500, 0, u"école"_s);
    EXPECT_TRUE(table.Search().Locate(0, u"ÉC"_s));
    EXPECT_EQ(table.GetFocusedRecordIndex(), 2500);
    EXPECT_EQ(table.FindRecordByDisplayText(0, 0, u"é"_s, false, false, true), -1);
    EXPECT_EQ(table.SetIncrementalFilter(0, u"é"_s), 2000);
    EXPECT_EQ(table.RowCount(), 2);
}

}  // namespace kwv

// Records that are edited, made and deleted, and what is told meanwhile.
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/incremental_search.h"
#include "library/data/controller/summaries/data_summary.h"
#include "platform/base/clock.h"
#include "platform/base/scope.h"
#include "platform/values/dates.h"
#include "tests/library/data/controller/sample_controller.h"

#include <gmock/gmock.h>

namespace kwv {

using testing::ElementsAre;
using testing::IsEmpty;
using Order = TqvDataSortOrder;
using Source = TqvEditValueSource;

namespace {

struct DataEditing : testing::Test {
    SampleController Table{{&TqvIntegerValueType, &TqvStringValueType}};
    QStringList Events;

    DataEditing() {
        Table.Fill({{10, u"a"_s}, {20, u"b"_s}, {30, u"c"_s}});
        const auto note = [this](const char* name) {
            return [this, name](TqvCustomDataController&) { Events += QString::fromLatin1(name); };
        };
        const auto note_record = [this](const char* name) {
            return
                [this, name](TqvCustomDataController&, int record) { Events += QString::fromLatin1(name).arg(record); };
        };
        Table.OnBeforeInsert = note("before insert");
        Table.OnNewRecord = note_record("new %1");
        Table.OnAfterInsert = note("after insert");
        Table.OnBeforePost = note("before post");
        Table.OnAfterPost = note("after post");
        Table.OnBeforeCancel = note("before cancel");
        Table.OnAfterCancel = note("after cancel");
        Table.OnBeforeDelete = note_record("before delete %1");
        Table.OnAfterDelete = note("after delete");
    }

    QStringList TakeEvents() { return std::exchange(Events, {}); }
};

}  // namespace

TEST_F(DataEditing, OfARecordCanBeCancelled) {
    Variant followed;  // by a program that looks at each record that has changed
    Table.OnRecordChanged = [&](auto&, int record, int) { followed = Table.GetValue(record, 0); };
    Table.ChangeFocusedRecordIndex(1);
    Table.SetEditValue(0, 99, Source::Value);
    Table.SetEditValue(1, u""_s, Source::Text);
    EXPECT_EQ(followed, Variant(99));
    EXPECT_TRUE(Table.GetValue(1, 1).IsNull());
    Table.Cancel();
    EXPECT_FALSE(Table.IsEditing());
    EXPECT_EQ(Table.GetValue(1, 0), Variant(20));
    EXPECT_EQ(followed, Variant(99)) << "it has its former values, and nothing is worked out from them";
    EXPECT_EQ(Table.GetDisplayText(1, 1), u"b"_s);
    EXPECT_THAT(TakeEvents(), ElementsAre(u"before cancel"_s, u"after cancel"_s));
}

TEST_F(DataEditing, OfANewRecordEndsWithItWhenNothingWasWritten) {
    Table.Append();
    Table.Append();  // the blank one is there already
    EXPECT_EQ(Table.RecordCount(), 4);
    EXPECT_EQ(Table.GetFocusedRecordIndex(), 3);
    EXPECT_THAT(TakeEvents(), ElementsAre(u"before insert"_s, u"new 3"_s, u"after insert"_s));
    Table.SetEditValue(0, u""_s, Source::Text);  // by an editor whose text was refused
    Table.Post();
    EXPECT_EQ(Table.RecordCount(), 3);
    EXPECT_THAT(TakeEvents(), ElementsAre(u"before cancel"_s, u"after cancel"_s));

    Table.Append();
    Table.SetEditValue(0, Variant::Null(), Source::Value);
    Table.Post();
    EXPECT_EQ(Table.RecordCount(), 4) << "a program has entered this";
    Table.DeleteRecordAt(3);

    Table.ChangeFocusedRecordIndex(1);
    Table.Insert();
    Table.SetEditValue(0, 15, Source::Value);
    Table.Post();
    EXPECT_EQ(Table.GetValue(1, 0), Variant(15));
    EXPECT_EQ(Table.GetValue(2, 0), Variant(20));
    EXPECT_EQ(TakeEvents().last(), u"after post"_s);
}

// A program saves each record of which it is told.
TEST_F(DataEditing, TellsOfANewRecordByItsNumber) {
    int told = -1;
    const auto listen = [&] { Table.OnRecordChanged = [&](auto&, int record, int) { told = record; }; };
    const auto type_into_new_item_row = [&] {
        Table.SetNewItemRowFocused(true);
        Table.SetEditValue(0, 1, Source::Value);
    };
    const std::function<void()> ways[] = {
        [&] {
            Table.Append();
            Table.SetEditValue(0, 1, Source::Value);
            listen();
            Table.Post();
        },
        [&] {
            Table.SetUseNewItemRowForEditing(true);
            type_into_new_item_row();
            listen();
            Table.Post();
        },
        [&] {
            listen();
            const Updating update(Table);
            type_into_new_item_row();
            Table.Post();
        },
        [&] {
            listen();
            const Updating update(Table);
            Table.SetValue(Table.AppendNewRecord(), 0, 1);
        },
    };
    for (const auto& way : ways) {
        SCOPED_TRACE(&way - ways);
        way();
        EXPECT_EQ(told, Table.RecordCount() - 1);
        Table.OnRecordChanged = nullptr;
    }

    listen();
    told = -1;
    const Updating update(Table);
    for (int i = 0; i < 2; ++i)
        Table.SetValue(Table.InsertNewRecord(1), 0, 1);
    EXPECT_EQ(told, -1);
}

TEST_F(DataEditing, LeavesSeveralMarkedRowsAloneWhenItAppends) {
    Table.SetMultiSelect(true);
    Table.ChangeFocusedRecordIndex(1);
    Table.SelectFocusedRowOnly();
    Table.Append();
    EXPECT_TRUE(Table.IsRowSelected(3) && Table.GetSelectedCount() == 1) << "or Delete would mean the former one";
    Table.Cancel();
    Table.SelectAll();
    Table.Append();
    EXPECT_EQ(Table.GetSelectedCount(), 3);
    Table.Cancel();
    Table.Insert();
    EXPECT_EQ(Table.GetSelectedCount(), 1);
}

TEST_F(DataEditing, OfANewRecordGivesTheFocusBack) {
    Table.ChangeFocusedRecordIndex(1);
    Table.Insert();
    Table.Cancel();
    EXPECT_EQ(Table.GetFocusedRecordIndex(), 1);
    Table.Append();
    Table.Cancel();
    EXPECT_EQ(Table.GetFocusedRecordIndex(), 2);

    Table.ChangeFocusedRecordIndex(0);
    Table.Insert();
    EXPECT_TRUE(Table.ChangeFocusedRowIndex(2));  // the blank record goes, and 20 moves up
    EXPECT_EQ(Table.GetFocusedRecordIndex(), 1);
    EXPECT_EQ(Table.GetFocusedRowIndex(), 1);
}

TEST_F(DataEditing, OfANewRecordCanBeCancelledAfterAHandlerHasThrown) {
    Table.OnNewRecord = [](TqvCustomDataController&, int) { throw EAbort(); };
    EXPECT_THROW(Table.Append(), EAbort);
    Table.Cancel();
    EXPECT_EQ(Table.RecordCount(), 3);
}

TEST_F(DataEditing, TellsOfAPostOnlyWhenThereIsSomethingToPost) {
    Table.ChangeFocusedRecordIndex(0);
    Table.Edit();
    Table.Append();
    EXPECT_THAT(TakeEvents(), ElementsAre(u"before insert"_s, u"new 3"_s, u"after insert"_s));
}

TEST_F(DataEditing, IsPostedOnceWhateverTheHandlerDoes) {
    int posts = 0;
    Table.OnBeforePost = [&](TqvCustomDataController& table) {
        ++posts;
        table.SetItemSortOrder(0, Order::Descending);
    };
    Table.ChangeFocusedRecordIndex(0);
    Table.SetEditValue(0, 99, Source::Value);
    Table.Post();
    EXPECT_EQ(posts, 1);
    EXPECT_THAT(Table.FilteredRecords(), ElementsAre(0, 2, 1));

    Table.OnBeforePost = [](TqvCustomDataController& table) { table.Cancel(); };
    Table.SetEditValue(0, 5, Source::Value);
    Table.Post();
    EXPECT_EQ(Table.GetValue(0, 0), Variant(99));
}

TEST_F(DataEditing, IsPostedWhenTheFocusMovesOn) {
    Table.SetItemSortOrder(0, Order::Ascending);
    Table.ChangeFocusedRecordIndex(0);
    Table.SetEditValue(0, 99, Source::Value);
    EXPECT_TRUE(Table.ChangeFocusedRowIndex(1));  // record 1, which is the first one then
    EXPECT_FALSE(Table.IsEditing());
    EXPECT_EQ(Table.GetFocusedRecordIndex(), 1);
    EXPECT_EQ(Table.GetFocusedRowIndex(), 0);

    Table.OnAfterPost = [](TqvCustomDataController& table) { table.Edit(); };  // a table that is always in edit
    Table.SetEditValue(0, 98, Source::Value);
    Table.ChangeFocusedRecordIndex(0);
    Table.SetEditValue(0, 5, Source::Value);
    EXPECT_EQ(Table.GetValue(1, 0), Variant(98));
    EXPECT_EQ(Table.GetValue(0, 0), Variant(5));
}

TEST_F(DataEditing, OfANewItemRowMakesTheRecordWhenItIsPosted) {
    Table.SetUseNewItemRowForEditing(true);
    Table.SetNewItemRowFocused(true);
    EXPECT_EQ(Table.GetFocusedRowIndex(), -1);
    Table.SetEditValue(0, 40, Source::Value);
    EXPECT_EQ(Table.RecordCount(), 3);
    EXPECT_EQ(Table.GetEditValue(0), Variant(40));
    Table.Post();
    EXPECT_EQ(Table.RecordCount(), 4);
    EXPECT_EQ(Table.GetValue(3, 0), Variant(40));
    EXPECT_TRUE(Table.GetEditValue(0).IsNull());
}

TEST_F(DataEditing, GivesANewRecordTheValuesOfItsGroup) {
    Table.ChangeGroupIndex(1, 0);
    Table.ChangeFocusedRecordIndex(1);
    Table.Insert();
    EXPECT_EQ(Table.GetDisplayText(1, 1), u"b"_s);
    EXPECT_EQ(Table.GetRowDisplayText(Table.GetRowInfo(1), 0), u"b"_s);
}

TEST_F(DataEditing, IsOverWhenTheRecordIsDeleted) {
    Table.ChangeFocusedRecordIndex(2);
    Table.SetEditValue(0, 99, Source::Value);
    Table.DeleteRecordAt(0);
    EXPECT_EQ(Table.GetEditingRecordIndex(), 1);  // the same one
    Table.DeleteRecordAt(1);
    EXPECT_FALSE(Table.IsEditing());
}

TEST_F(DataEditing, DeletesFromTheLastToTheFirst) {
    Table.SetMultiSelect(true);
    Table.ChangeFocusedRowIndex(2);
    Table.ChangeRowSelection(0, true);
    Table.ChangeRowSelection(2, true);
    TakeEvents();
    Table.DeleteSelection();
    EXPECT_THAT(TakeEvents(),
                ElementsAre(u"before delete 2"_s, u"after delete"_s, u"before delete 0"_s, u"after delete"_s));
    EXPECT_EQ(Table.RecordCount(), 1);
    EXPECT_EQ(Table.GetFocusedRecordIndex(), 0);
    EXPECT_EQ(Table.GetSelectedCount(), 0);
}

TEST_F(DataEditing, DeletesNothingThatAHandlerRefuses) {
    Table.OnBeforeDelete = [](TqvCustomDataController&, int) { throw EAbort(); };
    Table.ChangeFocusedRecordIndex(1);
    Table.SetMultiSelect(true);
    Table.Reported.clear();
    EXPECT_THROW(Table.DeleteFocused(), EAbort);
    EXPECT_EQ(Table.RecordCount(), 3);
    EXPECT_TRUE(Table.IsRowSelected(1));
    EXPECT_THAT(Table.Reported, IsEmpty());
}

TEST_F(DataEditing, DeletesTheSelectedRecordsWhileAHandlerDeletesOthers) {
    Table.Fill({{0}, {1}, {2}, {3}, {4}, {5}});
    Table.SetMultiSelect(true);
    for (const int row : {1, 2, 4})
        Table.ChangeRowSelection(row, true);
    Table.OnBeforeDelete = [&](auto&, int) {
        Table.OnBeforeDelete = nullptr;
        Table.DeleteRecordAt(1);
        Table.DeleteRecordAt(0);
    };
    Table.DeleteSelection();
    ASSERT_EQ(Table.RecordCount(), 2);
    EXPECT_EQ(Table.GetValue(0, 0), Variant(3));
    EXPECT_EQ(Table.GetValue(1, 0), Variant(5));
}

TEST(DataPost, MayRemoveTheItemThatIsAboutToBeSortedOrSearched) {
    const std::function<void(SampleController&)> steps[] = {
        [](auto& table) { table.SetItemSortOrder(1, Order::Ascending); },
        [](auto& table) { table.ChangeGroupIndex(1, 0); },
        [](auto& table) { table.Search().Locate(1, u"b"_s); },
    };
    for (const auto& step : steps) {
        SampleController table({&TqvIntegerValueType, &TqvStringValueType});
        table.Fill({{10, u"a"_s}, {20, u"b"_s}});
        table.ChangeFocusedRecordIndex(0);
        table.SetEditValue(0, 11, Source::Value);
        table.OnBeforePost = [&](auto&) { table.RemoveItem(table.GetItem(1)); };
        step(table);
        EXPECT_EQ(table.ItemCount(), 1);
        EXPECT_EQ(table.GetSortingItemCount() + table.GetGroupedItemCount(), 0);
        EXPECT_FALSE(table.Search().IsSearching());
    }
}

TEST_F(DataEditing, TellsTheControlThatTheNewItemRowIsEmptyAgain) {
    Table.SetUseNewItemRowForEditing(true);
    Table.SetNewItemRowFocused(true);
    Table.SetEditValue(0, 40, Source::Value);
    Table.Reported.clear();
    Table.Cancel();
    EXPECT_EQ(Table.ReportsOf<TqvDataChangedInfo>().size(), 1u);
}

TEST(DataEdit, AfterMidnightFiltersAllRecordsByTheNewDay) {
    Clock::Hold(QDateTime(QDate(2026, 6, 17), QTime(23, 0)));
    const AtScopeEnd release(Clock::Release);
    SampleController table({&TqvDateTimeValueType, &TqvIntegerValueType});
    table.Fill({{DateValue{Today()}}, {DateValue{Today() + 1}}, {DateValue{Today()}}});
    table.Filter().AddCondition(nullptr, table.GetItem(0), TqvFilterOperatorKind::Today, {}, {});
    table.Filter().SetActive(true);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(0, 2));
    Clock::Hold(QDateTime(QDate(2026, 6, 18), QTime(1, 0)));
    table.SetValue(0, 1, 5);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(1));
}

TEST_F(DataEditing, TellsOfADeletionWhenAllIsUpToDate) {
    Table.Summary().FooterSummaryItems().AddItemFor(Table.GetItem(0), TqvSummaryPosition::Footer, TqvSummaryKind::Sum);
    std::vector<int> seen;
    Table.OnAfterDelete = [&](auto&) {
        seen = {Table.RowCount(), Table.Summary().GetFooterSummaryValue(0).ToInt(), Table.GetFocusedRowIndex()};
    };
    Table.GotoLast();
    Table.DeleteFocused();
    EXPECT_THAT(seen, ElementsAre(2, 30, 1));
}

TEST_F(DataEditing, IsFilteredWhenSortingPostsIt) {
    Table.Filter().AddCondition(nullptr, Table.GetItem(0), TqvFilterOperatorKind::Less, 50, {});
    Table.Filter().SetActive(true);
    Table.ChangeFocusedRecordIndex(1);
    Table.SetEditValue(0, 99, Source::Value);
    Table.SetItemSortOrder(1, Order::Descending);
    EXPECT_THAT(Table.FilteredRecords(), ElementsAre(2, 0));
}

TEST_F(DataEditing, OfANewRecordMayBeBegunByTheHandler) {
    Table.OnBeforeInsert = [](TqvCustomDataController& table) {
        table.OnBeforeInsert = nullptr;
        table.Append();
    };
    Table.Append();
    EXPECT_EQ(Table.RecordCount(), 4);
    Table.Cancel();
    EXPECT_EQ(Table.RecordCount(), 3);
}

TEST(DataSteps, CanBeRefusedByADescendant) {
    struct Strict : SampleController {
        using SampleController::SampleController;
        void FireBeforePost() override {
            SampleController::FireBeforePost();
            if (GetEditValue(0).IsNull())
                throw EAbort();
        }
        bool CanFocusRecord(int record) const override { return record != 1; }
    } table({&TqvIntegerValueType});
    table.Fill({{1}, {2}, {3}});
    EXPECT_FALSE(table.ChangeFocusedRowIndex(1));
    EXPECT_TRUE(table.ChangeFocusedRowIndex(2));
    table.SetEditValue(0, u""_s, Source::Text);
    EXPECT_THROW(table.Post(), EAbort);
    EXPECT_TRUE(table.IsEditing());
}

TEST_F(DataEditing, PartsNoGroup) {
    Table.ChangeGroupIndex(0, 0);
    Table.ChangeFocusedRecordIndex(1);
    Table.Edit();
    Table.SetValue(0, 0, 30);
    EXPECT_THAT(Table.FilteredRecords(), ElementsAre(1, 0, 2));
    Table.Post();
    EXPECT_EQ(Table.Groups().Count(), 2);
}

TEST_F(DataEditing, RefusesWrongIndexes) {
    EXPECT_THROW(Table.GetValue(3, 0), EqvInvalidDataControllerOperation);
    EXPECT_THROW(Table.GetValue(0, 2), EqvInvalidDataControllerOperation);
    EXPECT_THROW(Table.GetRowInfo(3), EqvInvalidDataControllerOperation);
    EXPECT_THROW(Table.GetEditValue(0), EqvInvalidDataControllerOperation);  // of which record?
    EXPECT_THROW(Table.AddItem(Table.GetItem(0)), EqvInvalidDataControllerOperation);
    Table.SetRecordCount(-5);
    EXPECT_EQ(Table.RecordCount(), 0);
}

TEST_F(DataEditing, FindsTextsFromTheGivenRecordOn) {
    const auto find = [this](int start, const QString& text, bool wrap, bool forward) {
        return Table.FindRecordByDisplayText(start, 1, text, true, wrap, forward);
    };
    EXPECT_EQ(find(0, u"C"_s, false, true), 2);
    EXPECT_EQ(find(1, u"a"_s, false, true), -1);
    EXPECT_EQ(find(1, u"a"_s, true, true), 0);
    EXPECT_EQ(find(1, u"c"_s, true, false), 2);
    EXPECT_EQ(find(0, u"c"_s, true, false), -1);  // backwards from the first one it doesn't start again
    EXPECT_EQ(find(3, u"a"_s, true, true), -1);
}

}  // namespace kwv

// Several changes of any kinds in one update, also during an edit. One controller may take its shortcuts, and its twin
// has to work out everything anew.
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/data/storage/gap_list.h"
#include "library/data/values/order.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/data/controller/sample_controller.h"
#include "tests/support/longer_runs.h"

#include <gtest/gtest.h>

#include <random>

namespace kwv::gathered_changes {

namespace {

using Kind = TqvSummaryKind;
using Option = TqvDataControllerOption;

enum Items { Region, Name, Amount, Weight, Note, ItemsInAll };
constexpr int Arranging = Amount + 1;  // the items that may be sorted and grouped; a weight is only summed up
constexpr int Limit = 3;               // of the filter, on amounts

// Who keeps the records. A list knows them only by their places, and by their IDs. A window shows ten of them.
enum class Keeper { Table, Source, List, Window };

class WindowSource : public InWindow<ListSource> {
public:
    using InWindow::InWindow;

    std::vector<int> LoadRecords(const TqvCustomDataController& table) override {
        std::vector<int> records = ListSource::LoadRecords(table);
        if (table.IsGridMode()) {
            First = std::clamp(First, 0, LastStart());
            records = {records.begin() + First, records.begin() + std::min(First + Size, int(records.size()))};
        }
        return records;
    }

    static constexpr int Size = 10;

private:
    int LastStart() const override { return std::max(int(All.size()) - Size, 0); }
};

class ListWithIDs : public ListSource {
public:
    using ListSource::ListSource;

    std::vector<int> LoadRecords(const TqvCustomDataController&) override {
        return GapList::Ascending(int(All.size())).All();
    }
    bool HasRecordIDs() const override { return true; }
    Variant GetRecordID(int place) override { return NumberAt(place); }
    Variant GetValue(int place, int item) override { return ListSource::GetValue(NumberAt(place), item); }
    void SetValue(int place, int item, const Variant& value) override {
        ListSource::SetValue(NumberAt(place), item, value);
    }
    int AppendSourceRecord(const TqvCustomDataController& table) override {
        ListSource::AppendSourceRecord(table);
        return int(All.size()) - 1;
    }
    int InsertRecord(const TqvCustomDataController& table, int before) override {
        ListSource::InsertRecord(table, NumberAt(before));
        return before;
    }
    void DeleteSourceRecord(int place) override { ListSource::DeleteSourceRecord(NumberAt(place)); }

private:
    int NumberAt(int place) const { return All.at(std::size_t(place)).Number; }
};

// The same seed takes the same steps, as long as the controllers agree.
class Walker {
public:
    SampleController Table{&TqvIntegerValueType, &TqvStringValueType, &TqvIntegerValueType, &TqvFloatValueType,
                           &TqvIntegerValueType};

    Walker(unsigned seed, Keeper keeper) : random_(seed) {
        TqvCustomRecordSource* const keepers[] = {nullptr, &source_, &list_, &window_};
        Table.SetCustomDataSource(keepers[int(keeper)]);
        Table.Filter().AddCondition(nullptr, Table.GetItem(Amount), TqvFilterOperatorKind::Less, Limit, {});
        Table.SetMultiSelect(true);
        for (TqvDataSummaryItems* items : SummaryLists())
            items->AddItemFor(Table.GetItem(Weight), TqvSummaryPosition::Group, Kind::Sum);
    }

    // Not every update changes data: there are shortcuts for those that do not.
    void Update(bool refreshes) {
        Table.Reported.clear();
        const Updating update(Table);
        for (int steps = 1 + Below(5); steps > 0; --steps)
            Step();
        if (Table.RecordCount() == 0 || Below(3) == 0)
            return;
        SetValue(Below(Table.RecordCount()), Note);
        if (refreshes)
            Table.Refresh();
    }

    // All that a control can see.
    QString Picture() const {
        QString text = u"focus %1, record %2, edit %3, anchor %4, bookmark %5\n"_s.arg(Table.GetFocusedRowIndex())
                           .arg(Table.GetFocusedRecordIndex())
                           .arg(Table.GetEditState().toInt())
                           .arg(Table.GetSelectionAnchorRowIndex())
                           .arg(Table.IsBookmarkAvailable());
        for (int row = 0; row < Table.RowCount(); ++row) {
            const TqvRowInfo info = Table.GetRowInfo(row);
            text += u"level %1 record %2%3%4 %5\n"_s.arg(info.Level)
                        .arg(info.RecordIndex)
                        .arg(info.IsExpanded ? u" open" : u"", Table.IsRowSelected(row) ? u" selected" : u"",
                             Table.Summary().GetGroupRowSummaryText(row));
        }
        for (const int record : Table.FilteredRecords())
            text += u"%1 "_s.arg(record);
        text += u"\nreports"_s;
        for (const TqvUpdateControlInfo& info : Table.Reported)
            text += u" %1"_s.arg(info.index());
        return text;
    }

    // In grid mode the rows are the loaded records.
    void MoveAndCheckWindow() {
        switch (Below(8)) {
            case 0: Table.GotoFirst(); break;
            case 1: Table.GotoLast(); break;
            case 2: break;
            default: Table.ScrollGridMode(Below(9) - 4);
        }
        if (!Table.IsGridMode()) {
            ASSERT_EQ(Table.RecordCount(), int(window_.All.size()));
            return;
        }
        ASSERT_EQ(Table.RowCount(), Table.RecordCount());
        ASSERT_GE(Table.RowCount(), std::min(WindowSource::Size, int(window_.All.size())));
        for (int row = 0; row < Table.RowCount(); ++row) {
            ASSERT_EQ(Table.GetRowInfo(row).RecordIndex, row);
            ASSERT_EQ(Table.GetValue(row, Name), window_.All.at(std::size_t(window_.First + row)).Values[Name]);
        }
        ASSERT_EQ(Table.GetFocusedRowIndex(), Table.GetFocusedRecordIndex());
    }

    // What has to hold however the rows came about.
    void CheckByItself() {
        std::vector<int> fitting, listed = Table.FilteredRecords();
        for (int record = 0; record < Table.RecordCount(); ++record)
            if (!Table.Filter().Active() || Table.Filter().MatchRecord(record) || IsEdited(record))
                fitting.push_back(record);
        std::ranges::sort(listed);
        ASSERT_EQ(listed, fitting);
        TqvDataSummary& summary = Table.Summary();
        for (int i = 0; i < summary.FooterSummaryItems().Count(); ++i)
            ASSERT_EQ(summary.GetFooterSummaryValue(i), SummaryOf(summary.FooterSummaryItems()[i], listed));

        const GroupTree& groups = Table.Groups();
        ASSERT_EQ(groups.Levels(), Table.Grouping().Count());
        for (int index = 0; index < groups.Count(); ++index) {
            const TqvDataGroupInfo& group = groups[index];
            const std::vector<int> records(Table.FilteredRecords().begin() + group.First,
                                           Table.FilteredRecords().begin() + group.End);
            for (const int record : records)
                ASSERT_TRUE(IsEdited(record) ||
                            Table.GetRecordValue(record, *Table.Grouping()[group.Level].Field) == group.Value);
            for (int other = 0; other < index; ++other)
                ASSERT_FALSE(groups[other].Parent == group.Parent && groups[other].Value == group.Value);
            for (int i = 0; i < summary.DefaultGroupSummaryItems().Count(); ++i)
                ASSERT_EQ(group.Summaries.at(std::size_t(i)),
                          SummaryOf(summary.DefaultGroupSummaryItems()[i], records));
        }
    }

private:
    int Below(int count) { return int(random_() % unsigned(std::max(count, 1))); }
    bool IsEdited(int record) const { return Table.IsEditing() && Table.GetEditingRecordIndex() == record; }
    std::array<TqvDataSummaryItems*, 2> SummaryLists() {
        return {&Table.Summary().FooterSummaryItems(), &Table.Summary().DefaultGroupSummaryItems()};
    }

    Variant SummaryOf(const TqvDataSummaryItem& item, const std::vector<int>& records) {
        const bool counts_selection = Table.Summary().Options().testFlag(TqvSummaryOption::SelectedRecords);
        SummaryValue summary({item.Kind()});
        for (const int record : records)
            if (!counts_selection || Table.IsRowSelected(Table.GetRowIndexByRecordIndex(record, false)))
                summary.Add(Table.GetRecordValue(record, *item.Field()));
        return summary.Result();
    }

    Variant AnyValue(int item) {
        const int number = Below(5);
        return number == 4 ? Variant::Null() : item == Name ? Variant(QString(QChar(u'a' + number))) : number;
    }
    void SetValue(int record, int item) { Table.SetValue(record, item, AnyValue(item)); }

    void Step() {
        if (Table.RecordCount() < 8)
            return AddRecords(3);
        const int record = Below(Table.RecordCount()), item = Below(ItemsInAll), row = Below(Table.RowCount());
        if (const int kind = Below(10); kind < 3)
            SetValue(record, item);
        else if (kind < 5)
            Edit(item);
        else if (kind < 6)
            AddOrDelete(record);
        else if (kind < 7)
            ChangeSetting();
        else if (Table.RowCount() > 0)
            UseRow(row, record);
    }

    void AddRecords(int count) {
        for (; count > 0; --count) {
            // Behind a window it would come last of all, and stand there until the window is loaded anew.
            const int record = Table.InsertNewRecord(Below(Table.RecordCount() + !Table.IsGridMode()));
            for (int item = 0; item < ItemsInAll; ++item)
                SetValue(record, item);
        }
    }

    void AddOrDelete(int record) {
        switch (Below(Table.RecordCount() > 30 ? 12 : 8)) {
            case 0: return Table.DeleteFocused();
            case 1: return Table.DeleteSelection();
            case 2: return Table.DeleteRecordAt(record);
            case 3: return AddRecords(Below(6) == 0 ? 20 : 1);
            case 4:
            case 5:
            case 6:
            case 7: return AddRecords(1);
            default:
                for (int i = 0; i < 20; ++i)
                    Table.DeleteRecordAt(Below(Table.RecordCount()));
        }
    }

    void Edit(int item) {
        switch (Below(8)) {
            case 0: return Table.Insert();
            case 1: return Table.Append();
            case 2: return Table.Post();
            case 3: return Table.Cancel();
            default: Table.SetEditValue(item, AnyValue(item), TqvEditValueSource::Value);
        }
    }

    void UseRow(int row, int record) {
        switch (Below(9)) {
            case 0: return void(Table.ChangeFocusedRowIndex(row));
            case 1: return void(Table.ChangeFocusedRecordIndex(record));
            case 2: return Table.ChangeRowSelection(row, !Table.IsRowSelected(row));
            case 3: return Table.SelectFromAnchor(row, Below(2) == 0);
            case 4: return Table.SyncSelectionWithFocus();
            case 5: return Below(3) ? Table.FullExpand() : Table.FullCollapse();
            case 6: return Table.SaveBookmark();
            default: return Table.ChangeExpanding(row, !Table.GetRowInfo(row).IsExpanded, Below(2) == 0);
        }
    }

    void ChangeSetting() {
        const int item = Below(Arranging);
        TqvDataSummaryItems& items = *SummaryLists()[std::size_t(Below(2))];
        const auto any_kind = [&] { return Kind(1 + Below(4)); };
        switch (Below(12)) {
            case 0:
            case 1: return Table.SetItemSortOrder(item, TqvDataSortOrder(Below(3)));
            case 2:
            case 3: return Table.ChangeGroupIndex(item, Below(3) - 1);
            case 4: return Table.ChangeSortIndex(item, Below(3));
            case 5: return Table.Filter().SetActive(!Table.Filter().Active());
            case 6: return items[Below(items.Count())].SetKind(any_kind());
            case 7:
                if (items.Count() > 2)
                    return items.Delete(Below(items.Count()));
                return void(items.AddItemFor(Table.GetItem(Below(Note)), TqvSummaryPosition::Group, any_kind()));
            case 8: return items[0].SetSorted(!items[0].Sorted());
            case 9:
                return Table.Summary().SetOptions(Below(4) ? TqvSummaryOptions() : TqvSummaryOption::SelectedRecords);
            case 10: return Table.SetMultiSelect(Below(4) > 0);
            default:
                const Option others[] = {Option::SaveExpanding, Option::FocusTopRowAfterSorting,
                                         Option::GroupsAlwaysExpanded, Option::AssignGroupingValues};
                return Table.SetOptions(Below(2) ? DefaultDataControllerOptions
                                                 : DefaultDataControllerOptions ^ others[Below(4)]);
        }
    }

    std::mt19937 random_;
    ListSource source_{ItemsInAll};
    ListWithIDs list_{ItemsInAll};
    WindowSource window_{ItemsInAll};
};

void Walk(unsigned seed, Keeper keeper, int updates) {
    Walker quick(seed, keeper), thorough(seed, keeper);
    for (int update = 0; update < updates; ++update) {
        SCOPED_TRACE(update);
        quick.Update(false);
        thorough.Update(true);
        ASSERT_NO_FATAL_FAILURE(quick.CheckByItself());
        ASSERT_EQ(quick.Picture().toStdString(), thorough.Picture().toStdString());
    }
}

}  // namespace

TEST(GatheredChanges, EndAsAFullRecalculationDoes) { Walk(WalkSeed(1), Keeper::Table, 4'000); }
TEST(GatheredChanges, OfASourceDoSoToo) { Walk(WalkSeed(2), Keeper::Source, 1'000); }

TEST(GatheredChanges, AreTheSameWhereRecordsAreKnownByTheirIDs) {
    Walker source(WalkSeed(3), Keeper::Source), list(WalkSeed(3), Keeper::List);
    const auto rows_of = [](const Walker& walker) { return walker.Picture().section(u"reports"_s, 0, 0); };
    for (int update = 0; update < 500; ++update) {
        SCOPED_TRACE(update);
        source.Update(false);
        list.Update(false);
        ASSERT_EQ(rows_of(source).toStdString(), rows_of(list).toStdString());
    }
}

TEST(GatheredChanges, KeepAWindowOnItsRecords) {
    Walker window(WalkSeed(4), Keeper::Window);
    for (int update = 0; update < 1'000; ++update) {
        SCOPED_TRACE(update);
        window.Update(false);
        ASSERT_NO_FATAL_FAILURE(window.MoveAndCheckWindow());
    }
}

// New records make a window longer until it is loaded anew, and then the last ones are no longer in it.
TEST(GatheredChanges, LeaveTheFocusInAWindowThatGetsShorter) {
    const std::function<void(SampleController&)> steps[] = {
        [](auto& table) { table.DeleteFocused(); },
        [](auto& table) {
            table.Insert();
            table.Cancel();
        },
    };
    for (const auto& step : steps) {
        WindowSource source(1);
        SampleController table({&TqvIntegerValueType});
        for (int i = 0; i < WindowSource::Size; ++i)
            source.AppendSourceRecord(table);
        table.SetCustomDataSource(&source);
        for (int i = 0; i < 3; ++i) {
            table.Insert();
            table.Post(true);
        }
        table.ChangeFocusedRowIndex(table.RowCount() - 1);
        {
            const Updating update(table);
            step(table);
            EXPECT_LT(table.GetFocusedRecordIndex(), table.RecordCount());
        }
        EXPECT_EQ(table.RowCount(), WindowSource::Size);
        EXPECT_EQ(table.GetFocusedRowIndex(), WindowSource::Size - 1);
    }
}

TEST(GatheredChanges, OfAWindowBeginWhereANewRecordComes) {
    struct AtTheEndOnly : WindowSource {
        using WindowSource::WindowSource;
        bool CanInsert() const override { return false; }
    } source(1);
    SampleController table({&TqvIntegerValueType});
    table.SetCustomDataSource(&source);
    for (int i = 0; i < 30; ++i)
        source.AppendSourceRecord(table);
    table.ChangeFocusedRowIndex(3);
    table.Insert();
    EXPECT_EQ(source.First, 20);
    EXPECT_EQ(table.GetFocusedRowIndex(), WindowSource::Size);
}

TEST(GatheredChanges, GiveTheFocusBackWhereverASourcePutsANewRecord) {
    struct NewestFirst : ListWithIDs {
        using ListWithIDs::ListWithIDs;
        int AppendSourceRecord(const TqvCustomDataController& table) override {
            return All.empty() ? ListWithIDs::AppendSourceRecord(table) : InsertRecord(table, 0);
        }
    } source(1);
    SampleController table({&TqvIntegerValueType});
    table.SetCustomDataSource(&source);
    table.SetRecordCount(4);
    table.Append();
    EXPECT_EQ(table.GetFocusedRecordIndex(), 0);
    table.Cancel();
    EXPECT_EQ(table.GetFocusedRecordIndex(), 3);  // the last one, as ever
}

}  // namespace kwv::gathered_changes

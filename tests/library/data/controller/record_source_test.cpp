// A table whose records the application keeps.
#include "library/data/controller/details/data_details.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/incremental_search.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/data/storage/gap_list.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/data/controller/sorted_source.h"
#include "tests/library/data/controller/stored_controller.h"
#include "tests/support/longer_runs.h"

#include <gmock/gmock.h>
#include <random>

namespace kwv {

using testing::ElementsAre;
using testing::IsEmpty;
using Order = TqvDataSortOrder;

namespace {

enum Items { Name, Size };

// They may sort or compare by their numbers, backwards.
class Files : public ListSource {
public:
    bool SortsByItself = false, ComparesByItself = false;

    Files() : ListSource(2) {}

    bool Sort(const TqvCustomDataController&, std::vector<int>& records) override {
        std::ranges::sort(records, std::greater());
        return SortsByItself;
    }
    bool CanCompare() const override { return ComparesByItself; }
    int CompareValues(int record1, int record2, int) override { return record2 - record1; }
    bool HasDetailRecords(int record, int relation) override { return record == 101 && relation == 0; }
};

struct RecordSource : testing::Test {
    std::unique_ptr<Files> Source = std::make_unique<Files>();
    StoredController Table{&TqvStringValueType, &TqvIntegerValueType};

    RecordSource() {
        Table.SetRecordCount(7);
        Table.SetCustomDataSource(Source.get());
        Table.Fill({{u"b", 3}, {u"a", 20}, {u"c", 3}});
    }

    QString Names() const {
        QString names;
        for (const int record : Table.FilteredRecords())
            names += Table.GetDisplayText(record, Name) + u' ';
        return names.trimmed();
    }
    void ExpectToHaveAll() const {
        const auto& all = static_cast<const Files*>(Table.CustomDataSource())->All;
        ASSERT_EQ(Table.RecordCount(), int(all.size()));
        for (int record = 0; record < Table.RecordCount(); ++record)
            for (const int item : {Name, Size})
                EXPECT_EQ(Table.GetValue(record, item), all[std::size_t(record)].Values[std::size_t(item)]) << record;
    }
};

}  // namespace

TEST_F(RecordSource, IsShownLikeOwnRecords) {
    ExpectToHaveAll();
    Table.SetItemSortOrder(Name, Order::Descending);
    EXPECT_EQ(Names(), u"c b a");
    Table.SetOptions(TqvDataControllerOption::AnsiSort);
    EXPECT_EQ(Names(), u"c b a");
    Table.ChangeGroupIndex(Size, 0);
    EXPECT_EQ(Names(), u"c b a");
    EXPECT_EQ(Table.RowCount(), 2);
    Table.Summary().FooterSummaryItems().AddItemFor(Table.GetItem(Size), TqvSummaryPosition::Footer,
                                                    TqvSummaryKind::Sum);
    EXPECT_EQ(Table.Summary().GetFooterSummaryValue(0), Variant(26));
    Table.Filter().SetActive(true);
    Table.Filter().AddCondition(nullptr, Table.GetItem(Name), TqvFilterOperatorKind::NotEqual, u"b"_s, {});
    EXPECT_EQ(Names(), u"c a");
    EXPECT_EQ(Table.Summary().GetFooterSummaryValue(0), Variant(23));
}

TEST_F(RecordSource, MayAnswerAnEmptyVariantForAnEmptyCell) {
    Source->All[1].Values[Size] = {};
    Table.Filter().SetActive(true);
    for (const auto& [asked, names] : {std::pair{TqvFilterOperatorKind::Equal, u"a"},
                                       {TqvFilterOperatorKind::NotEqual, u"b c"},
                                       {TqvFilterOperatorKind::Today, u""}}) {
        Table.Filter().Root().Clear();
        Table.Filter().AddCondition(nullptr, Table.GetItem(Size), asked, Variant::Null(), {});
        EXPECT_EQ(Names(), names);
    }
}

TEST_F(RecordSource, AlsoServesAnInternalFieldThatShowsAnItem) {
    TqvCustomDataField& other = Table.Fields().AddInternal();
    other.SetReference(&Table.FieldOf(Size));
    EXPECT_EQ(Table.GetRecordValue(1, other), Variant(20));
}

TEST_F(RecordSource, TakesWhatIsEdited) {
    Table.ChangeFocusedRecordIndex(1);
    Table.SetEditValue(Name, u"x"_s, TqvEditValueSource::Value);
    ExpectToHaveAll();
    Table.SetEditValue(Size, u"7"_s, TqvEditValueSource::Text);
    EXPECT_TRUE(Source->All[1].Values[Size].IsSameAs(7));
    Table.SetEditValue(Size, u"1h30"_s, TqvEditValueSource::Text);
    EXPECT_EQ(Source->All[1].Values[Size], Variant(u"1h30"_s)) << "it may read that itself";
    Table.SetValue(1, Size, u"7"_s);
    EXPECT_TRUE(Source->All[1].Values[Size].IsSameAs(Variant(u"7"_s)));
    Table.Cancel();
    EXPECT_THAT(Source->All[1].Values, ElementsAre(Variant(u"a"_s), Variant(20)));

    Table.Insert();
    Table.SetEditValue(Name, u"new"_s, TqvEditValueSource::Value);
    Table.Post();
    Table.Append();
    Table.Cancel();
    Table.DeleteRecordAt(0);
    EXPECT_EQ(Names(), u"new a c");
    ExpectToHaveAll();
    Table.SetRecordCount(5);
    Table.SetRecordCount(1);
    EXPECT_EQ(Names(), u"new");
    ExpectToHaveAll();
}

TEST_F(RecordSource, MaySortOrCompareByItself) {
    Table.SetItemSortOrder(Name, Order::Ascending);
    Source->SortsByItself = true;
    Table.Refresh();
    EXPECT_EQ(Names(), u"c a b");
    Table.ChangeGroupIndex(Size, 0);
    EXPECT_EQ(Table.RowCount(), 3);  // each time the value changes
    Table.ClearGrouping();
    Source->SortsByItself = false;
    Source->ComparesByItself = true;
    Table.SetItemSortOrder(Name, Order::Descending);
    EXPECT_EQ(Names(), u"b a c");
}

TEST_F(RecordSource, TellsOfItsOwnChanges) {
    Table.SetItemSortOrder(Size, Order::Ascending);
    Table.Reported.clear();
    Source->All[0].Values[Size] = 30;
    Source->ValueChanged(100, Size);
    EXPECT_THAT(Table.ReportsOf<TqvDataChangedInfo>(), ElementsAre(TqvDataChangedInfo{DataChangeKind::Value, Size, 0}));
    EXPECT_EQ(Names(), u"c a b");

    Table.ChangeFocusedRecordIndex(2);
    Table.SetEditValue(Size, 50, TqvEditValueSource::Value);
    StoredController other{&TqvStringValueType, &TqvIntegerValueType};
    other.SetCustomDataSource(Source.get());
    other.DeleteRecordAt(0);
    EXPECT_EQ(Names(), u"c a");
    ExpectToHaveAll();
    EXPECT_EQ(Table.GetFocusedRecordIndex(), 1);  // still the same one
    Table.Cancel();
    EXPECT_EQ(Source->All[1].Values[Size], Variant(3));
}

TEST_F(RecordSource, LosesOnlyWhatItsTableTakesBack) {
    StoredController other{&TqvStringValueType, &TqvIntegerValueType};
    other.SetCustomDataSource(Source.get());
    const auto type = [](StoredController& table, int item, const Variant& value) {
        table.ChangeFocusedRecordIndex(1);
        table.SetEditValue(item, value, TqvEditValueSource::Value);
    };
    const std::vector<Variant>& values = Source->All[1].Values;
    type(Table, Name, u"x"_s);
    type(other, Size, 50);
    Table.Cancel();
    EXPECT_THAT(values, ElementsAre(u"a"_s, 50));
    other.Cancel();
    EXPECT_THAT(values, ElementsAre(u"a"_s, 20));

    type(Table, Name, u"x"_s);
    type(other, Name, u"y"_s);
    other.Post();
    type(Table, Name, u"z"_s);
    Table.Cancel();
    EXPECT_EQ(values[Name], Variant(u"y"_s));
    type(Table, Name, u"x"_s);
    other.SetValue(1, Name, u"b"_s);
    Table.Cancel();
    EXPECT_EQ(values[Name], Variant(u"b"_s));
}

TEST_F(RecordSource, FindsWhatHasChangedWhileRecordsComeAndGo) {
    const auto expect_each_to_be_found = [this] {
        constexpr int Often = 5;
        for (int round = 0; round < Often; ++round)
            for (int record = 0; record < Table.RecordCount(); ++record) {
                Table.Reported.clear();
                Source->RecordChanged(Source->All[std::size_t(record)].Number);
                EXPECT_THAT(Table.ReportsOf<TqvDataChangedInfo>(),
                            ElementsAre(TqvDataChangedInfo{DataChangeKind::Record, -1, record}));
            }
        Table.Reported.clear();
        Source->RecordChanged(99);
        EXPECT_THAT(Table.ReportsOf<TqvDataChangedInfo>(), IsEmpty());
    };
    expect_each_to_be_found();
    Table.InsertNewRecord(1);
    expect_each_to_be_found();
    Table.DeleteRecordAt(0);
    expect_each_to_be_found();
    Table.AppendNewRecord();
    expect_each_to_be_found();
}

// As when two pupils change places. Each group keeps a record, and so it stays open.
TEST_F(RecordSource, MayTellOfSeveralChangesOneAfterTheOther) {
    constexpr int Groups = 4, Few = 16, Rounds = 60;
    std::mt19937 random(WalkSeed(106));  // in 106 two parts of a group meet again
    const auto any = [&](int count) { return int(random() % unsigned(count)); };
    while (Table.RecordCount() < Few)
        Table.AppendNewRecord();
    for (int record = 0; record < Few; ++record)
        Source->All[std::size_t(record)].Values = {QString(QChar(u'a' + record % Groups)), record % Groups};
    Source->RecordsChanged();
    const auto rows = [this] {
        QString text;
        for (int row = 0; row < Table.RowCount(); ++row) {
            const TqvRowInfo info = Table.GetRowInfo(row);
            text += info.Level < Table.Groups().Levels()
                        ? u'[' + Table.Groups()[Table.Groups().GroupOfRow(row)].Value.ToString() + u"] "_s
                        : QString::number(info.RecordIndex) + u' ';
        }
        return text;
    };
    for (const int item : {-1, int(Size), int(Name)}) {
        item < 0 ? Table.SetItemSortOrder(Name, Order::Descending) : Table.ChangeGroupIndex(item, 0);
        Table.FullExpand();
        for (int round = 0; round < Rounds; ++round) {
            std::vector<int> changed(std::size_t(2 + any(3)));
            for (int& record : changed) {
                record = Groups + any(Few - Groups);
                Source->All[std::size_t(record)].Values = {QString(QChar(u'a' + any(Groups))), any(Groups)};
            }
            for (const int record : changed)
                Source->RecordChanged(Source->All[std::size_t(record)].Number);
            if (Table.Groups().Levels() > 1)
                Table.FullExpand();  // Inner groups come and go.
            const QString told = rows();
            Table.Refresh();
            Table.FullExpand();
            ASSERT_EQ(told, rows()) << item << ' ' << round;
        }
    }
}

TEST_F(RecordSource, LeavesAnEmptyTable) {
    Source.reset();
    EXPECT_EQ(Table.RecordCount(), 0);
    Table.Fill({{u"own"_s, 1}});
    EXPECT_EQ(Names(), u"own");
}

TEST_F(RecordSource, IsNotStoredOrReplaced) {
    StoredController own{&TqvStringValueType, &TqvIntegerValueType};
    EXPECT_THROW(Table.Stored(), EqvInvalidDataControllerOperation);
    EXPECT_THROW(Table.Read(own.Stored()), EqvInvalidDataControllerOperation);
    TqvValueDefReader reader;
    EXPECT_THROW(Table.LoadRecords(1, reader), EqvInvalidDataControllerOperation);
    ExpectToHaveAll();
}

TEST_F(RecordSource, OfAPatternIsThatOfAllDetails) {
    TPersistent level;
    SampleController pattern{&TqvStringValueType, &TqvIntegerValueType},
        detail{&TqvStringValueType, &TqvIntegerValueType};
    TqvCustomDataRelation& relation = Table.Details().Relations.AddRelation(&level);
    pattern.Details().SetPatternRelation(&relation, true);
    pattern.SetCustomDataSource(Source.get());
    EXPECT_EQ(pattern.RecordCount(), 0);
    detail.Details().SetMasterRelation(&relation, 1);
    EXPECT_EQ(detail.RecordCount(), 3);
    Source->All.push_back({500, {u"d"_s, 4}});
    Source->RegisterHandle(500, &detail);
    EXPECT_EQ(detail.RecordCount(), 4);
    EXPECT_EQ(Table.RecordCount(), 3);
    Source->RegisterHandle(500);
    EXPECT_EQ(pattern.RecordCount(), 0);
    detail.Details().SetMasterRelation(nullptr, -1);
    EXPECT_EQ(detail.RecordCount(), 0);
    EXPECT_TRUE(Table.Details().HasDetailChildren(1, 0));
    EXPECT_FALSE(Table.Details().HasDetailChildren(2, 0));
}

// A source that knows its records only by their places in a list. They may get their IDs when they are saved.
struct Rows : TqvCustomRecordSource {
    std::vector<std::pair<int, QString>> All{{7, u"a"_s}, {5, u"b"_s}, {9, u"c"_s}, {3, u"d"_s}};
    bool SavesAtOnce = true;

    std::vector<int> LoadRecords(const TqvCustomDataController&) override {
        return GapList::Ascending(int(All.size())).All();
    }
    bool HasRecordIDs() const override { return true; }
    Variant GetRecordID(int row) override {
        const int id = All.at(std::size_t(row)).first;
        return id > 0 ? Variant(id) : Variant::Null();
    }
    Variant GetValue(int row, int) override { return All.at(std::size_t(row)).second; }
    void SetValue(int row, int, const Variant& value) override { All.at(std::size_t(row)).second = value.ToString(); }
    bool CanInsert() const override { return true; }
    int InsertRecord(const TqvCustomDataController&, int before) override {
        All.insert(All.begin() + before, {SavesAtOnce ? 100 + int(All.size()) : 0, QString()});
        return before;
    }
    int AppendSourceRecord(const TqvCustomDataController& table) override {
        return InsertRecord(table, int(All.size()));
    }
    void DeleteSourceRecord(int row) override { All.erase(All.begin() + row); }
};

TEST(RecordSourceWithIDs, FindsThemAgainByTheirIDs) {
    Rows source;
    SampleController table({&TqvStringValueType});
    table.SetCustomDataSource(&source);
    table.SetMultiSelect(true);
    table.ChangeFocusedRecordIndex(2);
    table.ChangeRowSelection(1, true);

    std::ranges::sort(source.All);  // d b a c
    source.RecordsChanged();
    EXPECT_EQ(table.GetValue(table.GetFocusedRecordIndex(), 0), Variant(u"c"_s));
    EXPECT_TRUE(table.IsRowSelected(1));

    table.DeleteRecordAt(0);
    EXPECT_EQ(table.GetFocusedRecordIndex(), 2);
    table.Insert();
    table.SetEditValue(0, u"new"_s, TqvEditValueSource::Value);
    table.Post();
    QStringList names;
    for (int record = 0; record < table.RecordCount(); ++record)
        names += table.GetDisplayText(record, 0);
    EXPECT_THAT(names, ElementsAre(u"b"_s, u"a"_s, u"new"_s, u"c"_s));

    table.ClearSelection();
    table.ChangeRowSelection(0, true);
    table.ChangeRowSelection(2, true);
    table.DeleteSelection();
    ASSERT_EQ(source.All.size(), 2u);
    EXPECT_EQ(source.All[0].second + source.All[1].second, u"ac"_s);
}

// It can't list its records for once, or name one of them, just after one of them has come or gone.
TEST(RecordSourceWithIDs, MayFailToListThemAfterAChange) {
    struct Failing : Rows {
        int FailsAfter = -1;  // so many questions
        void Ask() {
            if (FailsAfter-- == 0)
                throw EAbort();
        }
        std::vector<int> LoadRecords(const TqvCustomDataController& table) override {
            Ask();
            return Rows::LoadRecords(table);
        }
        Variant GetRecordID(int row) override {
            Ask();
            return Rows::GetRecordID(row);
        }
    };
    for (int question = 0; question < 6; ++question) {
        Failing source;
        SampleController table({&TqvStringValueType});
        table.SetCustomDataSource(&source);
        const auto expect_all = [&](int id) {
            ASSERT_EQ(table.RecordCount(), int(source.All.size())) << question;
            for (int record = 0; record < table.RecordCount(); ++record)
                EXPECT_EQ(table.GetValue(record, 0), Variant(source.All[std::size_t(record)].second)) << question;
            EXPECT_EQ(table.GetRecordID(table.GetFocusedRecordIndex()), Variant(id)) << question;
        };
        table.ChangeFocusedRecordIndex(2);
        source.FailsAfter = question;
        table.DeleteRecordAt(0);
        source.FailsAfter = -1;
        expect_all(9);
        source.FailsAfter = question;
        table.SetValue(table.InsertNewRecord(1), 0, u"new"_s);
        source.FailsAfter = -1;
        EXPECT_EQ(source.All[1].second, u"new"_s);
        expect_all(9);
    }
}

// The twin loads all records anew after each change, and knows them by their IDs.
TEST(RecordSourceWithIDs, TellsWhichPlacesHaveComeOrGone) {
    struct Places : SortedSource {
        int Asked = 0;
        Variant GetRecordID(int place) override {
            ++Asked;
            return SortedSource::GetRecordID(place);
        }
    } told, twin;
    SampleController table({&TqvStringValueType, &TqvStringValueType}),
        other({&TqvStringValueType, &TqvStringValueType});
    std::mt19937 any(WalkSeed(1));
    for (int i = 0; i < 50; ++i)
        told.All.push_back({QString::number(i), QString::number(any() % 20)});
    twin.All = told.All;
    for (const auto& [controller, source] : {std::pair(&table, &told), std::pair(&other, &twin)}) {
        controller->SetMultiSelect(true);
        controller->SetCustomDataSource(source);
        controller->SetItemSortOrder(1, Order::Ascending);
        controller->ChangeFocusedRowIndex(20);
        for (const int row : {3, 20, 31})
            controller->ChangeRowSelection(row, true);
    }
    const auto seen = [](const SampleController& controller) {
        QStringList rows{QString::number(controller.GetFocusedRowIndex())};
        for (int row = 0; row < controller.RowCount(); ++row)
            rows += controller.GetDisplayText(controller.GetRowInfo(row).RecordIndex, 0) +
                    (controller.IsRowSelected(row) ? u"*"_s : u""_s);
        return rows;
    };
    for (int step = 0, name = 50; step < 100; ++step) {
        const int first = int(any() % (told.All.size() + 1)), count = int(any() % 4);
        told.Asked = 0;
        if (step % 2 == 0) {
            for (int i = 0; i < count; ++i)
                told.All.insert(told.All.begin() + first, {QString::number(name++), QString::number(any() % 20)});
            told.RecordsInserted(first, count);
        } else {
            const int gone = std::min(count, int(told.All.size()) - first);
            told.All.erase(told.All.begin() + first, told.All.begin() + first + gone);
            told.RecordsDeleted(first, gone);
        }
        EXPECT_LE(told.Asked, count);
        twin.All = told.All;
        twin.RecordsChanged();
        ASSERT_EQ(seen(table), seen(other)) << step;
    }
}

// Others add and delete records while a new one is typed, when it is saved, and afterwards.
TEST(RecordSourceWithIDs, MayGiveANewOneItsIDWhenItIsSaved) {
    enum { None, Comes, Goes, Both };
    for (const int change : {None, Comes, Goes, Both})
        for (const bool refreshes_at_once : {false, true}) {
            SCOPED_TRACE(testing::Message() << change << refreshes_at_once);
            Rows source;
            source.SavesAtOnce = false;
            auto change_others = [&, id = 20]() mutable {
                if (change & Comes)
                    source.All.insert(source.All.begin() + 1, {++id, u"other"_s});
                if (change & Goes)
                    source.All.erase(source.All.begin());
                source.RecordsChanged();
            };
            SampleController table({&TqvStringValueType});
            table.SetCustomDataSource(&source);
            const auto focused = [&] { return table.GetDisplayText(table.GetFocusedRecordIndex(), 0); };
            table.OnBeforePost = [&](auto&) {
                source.All.at(std::size_t(table.GetFocusedRecordIndex())).first = 50;
                if (refreshes_at_once)
                    source.RecordsChanged();
            };
            table.Append();
            change_others();
            table.SetEditValue(0, u"new"_s, TqvEditValueSource::Value);
            change_others();
            EXPECT_TRUE(table.IsEditing());
            table.Post();
            EXPECT_EQ(source.All.back(), std::pair(50, u"new"_s));
            EXPECT_EQ(focused(), u"new");

            table.Edit();
            change_others();
            table.SetEditValue(0, u"newer"_s, TqvEditValueSource::Value);
            table.Post();
            EXPECT_EQ(source.All.back(), std::pair(50, u"newer"_s));
            EXPECT_EQ(focused(), u"newer");
        }
}

// As a file does with its name. All are read anew, at once or later, and by then others may have come.
TEST(RecordSourceWithIDs, MayGiveOneAnotherIDWhenItIsSaved) {
    for (const bool is_saved_before : {true, false})
        for (const bool refreshes_at_once : {false, true}) {
            SCOPED_TRACE(testing::Message() << is_saved_before << refreshes_at_once);
            Rows source;
            SampleController table({&TqvStringValueType});
            table.SetCustomDataSource(&source);
            table.SetMultiSelect(true);
            table.ChangeFocusedRecordIndex(1);
            table.SyncSelectionWithFocus();
            (is_saved_before ? table.OnBeforePost : table.OnAfterPost) = [&](auto&) {
                source.All.at(1).first = 50;
                if (!refreshes_at_once)
                    return;
                std::ranges::sort(source.All);
                source.RecordsChanged();
            };
            table.SetEditValue(0, u"new"_s, TqvEditValueSource::Value);
            table.Post();
            source.All.insert(source.All.begin(), {20, u"other"_s});
            source.RecordsChanged();
            EXPECT_EQ(table.GetDisplayText(table.GetFocusedRecordIndex(), 0), u"new");
            EXPECT_EQ(table.GetSelectedCount(), 1);
        }
}

// A program saves each record of which it is told.
TEST(RecordSourceWithIDs, MayPutNewOnesFirst) {
    struct NewestFirst : Rows {
        int Lists = 0;
        std::vector<int> LoadRecords(const TqvCustomDataController& table) override {
            ++Lists;
            return Rows::LoadRecords(table);
        }
        int AppendSourceRecord(const TqvCustomDataController& table) override {
            RecordsChanged();
            return InsertRecord(table, 0);
        }
    } source;
    SampleController table({&TqvStringValueType});
    table.SetCustomDataSource(&source);
    QStringList told;
    table.OnRecordChanged = [&](auto&, int record, int) { told += table.GetDisplayText(record, 0); };
    source.Lists = 0;
    for (const bool in_new_item_row : {false, true}) {
        table.SetUseNewItemRowForEditing(in_new_item_row);
        const Updating update(table);
        table.Append();
        table.SetEditValue(0, u"new %1"_s.arg(in_new_item_row), TqvEditValueSource::Value);
        table.Post();
    }
    EXPECT_THAT(told, ElementsAre(u"new 0"_s, u"new 1"_s));
    EXPECT_EQ(source.Lists, 2);
    EXPECT_EQ(table.GetFilteredRecordCount(), 6);
}

TEST(RecordSourceWithIDs, MayChangeValuesOfOthersWhenOneGoes) {
    struct Ranks : Rows {
        void DeleteSourceRecord(int row) override {
            Rows::DeleteSourceRecord(row);
            std::swap(All.front().second, All.back().second);
            RecordsChanged();
        }
    } source;
    SampleController table({&TqvStringValueType});
    table.SetCustomDataSource(&source);
    table.SetItemSortOrder(0, Order::Ascending);
    table.DeleteRecordAt(0);
    EXPECT_THAT(table.FilteredRecords(), ElementsAre(2, 1, 0));
}

// It reads all anew, and somebody else's new record has the place of the one that is being typed.
TEST(RecordSourceWithIDs, MayDropANewOneThatIsNotSaved) {
    Rows source;
    source.SavesAtOnce = false;
    SampleController table({&TqvStringValueType});
    table.SetCustomDataSource(&source);
    table.Append();
    table.SetEditValue(0, u"mine"_s, TqvEditValueSource::Value);
    source.All.back() = {21, u"other"_s};
    source.RecordsChanged();
    EXPECT_FALSE(table.IsEditing());
    EXPECT_EQ(table.RecordCount(), 5);
}

TEST(RecordSourceWithIDs, MaySortThemWhileItTakesAValue) {
    SortedSource source;
    const auto before = source.All = {{u"Bo"_s, u"b"_s}, {u"Cy"_s, u"c"_s}, {u"Di"_s, u"d"_s}};
    SampleController table({&TqvStringValueType, &TqvStringValueType});
    table.SetCustomDataSource(&source);
    table.ChangeFocusedRecordIndex(0);
    table.SetEditValue(0, u"Xu"_s, TqvEditValueSource::Value);
    EXPECT_EQ(table.GetFocusedRecordIndex(), 2);
    table.SetEditValue(1, u"x"_s, TqvEditValueSource::Value);
    EXPECT_THAT(source.All[2], ElementsAre(u"Xu"_s, u"x"_s));
    table.Cancel();
    EXPECT_EQ(source.All, before);
    EXPECT_EQ(table.GetFocusedRecordIndex(), 0);

    table.SetUseNewItemRowForEditing(true);
    table.SetNewItemRowFocused(true);
    table.SetEditValue(0, u"An"_s, TqvEditValueSource::Value);
    table.SetEditValue(1, u"a"_s, TqvEditValueSource::Value);
    table.Post();
    ASSERT_EQ(source.All.size(), 4u);
    EXPECT_THAT(source.All[0], ElementsAre(u"An"_s, u"a"_s));
}

// A value that follows from others is shown at once.
TEST_F(RecordSource, MayChangeMoreThanItWasAskedFor) {
    struct Chained : Files {
        void SetValue(int record, int item, const Variant& value) override {
            Files::SetValue(record, item, value);
            if (record != 100)
                return;
            Files::SetValue(102, Size, value);
            ValueChanged(102, Size);
        }
    } source;
    source.All = Source->All;
    Table.SetCustomDataSource(&source);
    Table.SetItemSortOrder(Size, Order::Ascending);
    EXPECT_EQ(Names(), u"b c a");
    Table.SetValue(0, Size, 30);
    EXPECT_EQ(Names(), u"a b c");
}

TEST_F(RecordSource, HasAllBackThatHasChangedWithAValue) {
    struct Linked : Files {
        int Leading = Name;
        void SetValue(int record, int item, const Variant& value) override {
            Files::SetValue(record, item, value);
            if (item == Leading)
                Files::SetValue(record, 1 - item, Variant::Null());
        }
    } source;
    source.All = Source->All;
    Table.SetCustomDataSource(&source);
    Table.ChangeFocusedRecordIndex(1);
    for (const int leading : {Name, Size}) {
        source.Leading = leading;
        Table.SetEditValue(leading, 5, TqvEditValueSource::Value);
        EXPECT_TRUE(source.All[1].Values[std::size_t(1 - leading)].IsNull());
        Table.Cancel();
        EXPECT_THAT(source.All[1].Values, ElementsAre(u"a"_s, 20)) << leading;
    }
}

// A new file brings a log, and a deleted one takes the next along.
TEST_F(RecordSource, MayAddAndDeleteMoreThanItWasAskedFor) {
    struct Paired : Files {
        int AppendSourceRecord(const TqvCustomDataController& table) override {
            const int record = Files::AppendSourceRecord(table);
            Files::AppendSourceRecord(table);
            return record;
        }
        void DeleteSourceRecord(int record) override {
            const auto at = std::ranges::find(All, record, &Entry::Number);
            ASSERT_NE(at, All.end()) << record;
            if (at + 1 != All.end())
                All.erase(at + 1);
            Files::DeleteSourceRecord(record);
        }
    } source;
    Table.SetCustomDataSource(&source);
    Table.SetMultiSelect(true);
    for (const QString& name : {u"a"_s, u"b"_s}) {
        Table.Append();
        Table.SetEditValue(Name, name, TqvEditValueSource::Value);
        Table.Post();
    }
    ExpectToHaveAll();
    EXPECT_EQ(Names(), u"a  b"_s);
    EXPECT_EQ(Table.GetFocusedRecordIndex(), 2);
    Table.SelectAll();
    Table.DeleteSelection();
    EXPECT_EQ(Table.RecordCount(), 0);
    EXPECT_TRUE(source.All.empty());
}

// As when somebody else has deleted a file that is to be changed.
TEST_F(RecordSource, MayTellOfOthersBeforeItFails) {
    struct Shared : Files {
        [[noreturn]] void Fail() {
            All.erase(All.begin());
            RecordsChanged();
            throw EAbort();
        }
        int AppendSourceRecord(const TqvCustomDataController&) override { Fail(); }
        void DeleteSourceRecord(int) override { Fail(); }
        void SetValue(int, int, const Variant&) override { Fail(); }
    } source;
    source.All = Source->All;
    Table.SetCustomDataSource(&source);
    EXPECT_THROW(Table.SetValue(0, Size, 30), EAbort);
    ExpectToHaveAll();
    EXPECT_THROW(Table.DeleteRecordAt(1), EAbort);
    ExpectToHaveAll();
    EXPECT_THROW(Table.AppendNewRecord(), EAbort);
    ExpectToHaveAll();
}

// What was typed stays, and can be corrected. Until then no half of it is there.
TEST_F(RecordSource, MayRefuseAValueOfTheNewItemRow) {
    struct Strict : Files {
        void SetValue(int record, int item, const Variant& value) override {
            if (item == Size && value.ToInt() > 99)
                throw EAbort();
            Files::SetValue(record, item, value);
        }
    } source;
    Table.SetCustomDataSource(&source);
    Table.SetUseNewItemRowForEditing(true);
    Table.Append();
    Table.SetEditValue(Name, u"d"_s, TqvEditValueSource::Value);
    Table.SetEditValue(Size, 100, TqvEditValueSource::Value);
    for (int attempt = 0; attempt < 2; ++attempt) {
        EXPECT_THROW(Table.Post(), EAbort);
        EXPECT_TRUE(source.All.empty());
        EXPECT_TRUE(Table.IsNewItemRowEditing());
    }
    Table.SetEditValue(Size, 99, TqvEditValueSource::Value);
    Table.Post();
    ASSERT_EQ(source.All.size(), 1u);
    EXPECT_THAT(source.All[0].Values, ElementsAre(Variant(u"d"_s), Variant(99)));
}

// It may find out that its records have changed when it is asked for one of them.
TEST_F(RecordSource, MayTellOfOthersWhileItIsAsked) {
    struct Restless : Files {
        int Left = -1;
        bool IsListing = false;

        std::vector<int> LoadRecords(const TqvCustomDataController& table) override {
            if (!std::exchange(IsListing, true))
                RecordsChanged();  // for other tables
            IsListing = false;
            return Files::LoadRecords(table);
        }
        Variant GetValue(int record, int item) override {
            const Variant value = Files::GetValue(record, item);
            if (Left-- == 0) {
                All.erase(All.begin() + 1, All.end() - 1);
                std::ranges::reverse(All);
                RecordsChanged();
            }
            return value;
        }
    } source;
    for (int when = 0; when < 60; ++when) {
        source.All.clear();
        for (int number = 0; number < 12; ++number)
            source.All.push_back({number, {QString::number(number), number % 4}});
        Table.SetCustomDataSource(nullptr);
        Table.SetCustomDataSource(&source);
        Table.ChangeGroupIndex(Size, when % 2 - 1);
        Table.FullExpand();
        source.Left = when;
        Table.SetItemSortOrder(Name, when % 4 < 2 ? Order::Descending : Order::Ascending);
        source.Left = -1;
        ExpectToHaveAll();
        const QString names = Names();
        Table.Refresh();
        EXPECT_EQ(names, Names()) << when;

        source.Left = when % 20;
        Table.ChangeFocusedRecordIndex(0);
        Table.SetEditValue(Name, u"typed"_s, TqvEditValueSource::Value);
        Table.Cancel();
        source.Left = -1;
        for (const auto& [number, values] : source.All)
            EXPECT_THAT(values, ElementsAre(QString::number(number), number % 4)) << when;
    }
}

TEST(RecordSourceWithKeys, KeepsWhatOnlyItMayChange) {
    struct Keyed : ListSource {
        Keyed() : ListSource(2) {}
        int AppendSourceRecord(const TqvCustomDataController& table) override {
            const int record = ListSource::AppendSourceRecord(table);
            All.back().Values[0] = record;  // its key
            return record;
        }
        void SetValue(int record, int item, const Variant& value) override {
            if (item == 0)
                throw EAbort();
            ListSource::SetValue(record, item, value);
        }
    } source;
    SampleController table({&TqvIntegerValueType, &TqvStringValueType});
    table.SetCustomDataSource(&source);
    table.SetUseNewItemRowForEditing(true);
    table.SetNewItemRowFocused(true);
    table.SetEditValue(1, u"a"_s, TqvEditValueSource::Value);
    table.Post();
    ASSERT_EQ(table.RecordCount(), 1);
    EXPECT_THAT(source.All[0].Values, ElementsAre(Variant(100), Variant(u"a"_s)));

    table.ChangeFocusedRecordIndex(0);
    table.SetEditValue(1, u"b"_s, TqvEditValueSource::Value);
    table.Cancel();
    EXPECT_THAT(source.All[0].Values, ElementsAre(Variant(100), Variant(u"a"_s)));
    EXPECT_FALSE(table.IsEditing());
}

TEST(RecordSourceWithSums, IsAskedOnlyForAFieldThatHasASay) {
    struct Counting : ListSource {
        Counting() : ListSource(2) { All = {{100, {1, 2}}, {101, {3, 4}}}; }
        Variant GetValue(int record, int item) override {
            ++Asked;
            return ListSource::GetValue(record, item);
        }
        int Asked = 0;
    } source;
    SampleController table({&TqvIntegerValueType, &TqvIntegerValueType});
    table.SetCustomDataSource(&source);
    table.Summary().FooterSummaryItems().AddItemFor(table.GetItem(0), TqvSummaryPosition::Footer, TqvSummaryKind::Sum);
    table.SetItemSortOrder(0, TqvDataSortOrder::Descending);
    source.Asked = 0;
    table.SetItemValueTypeClass(1, &TqvFloatValueType);
    EXPECT_EQ(source.Asked, 0);
    table.SetItemValueTypeClass(0, &TqvFloatValueType);
    EXPECT_GT(source.Asked, 0);
    EXPECT_EQ(table.Summary().GetFooterSummaryValue(0).ToInt(), 4);
}

TEST(RecordSourceWithSums, WorksThemOutAgainWhenTheirValuesAreTakenBack) {
    enum { Sum, Monday, Tuesday };
    struct Days : ListSource {
        Days() : ListSource(3) { All = {{100, {0, 1, 2}}}; }
        Variant GetValue(int record, int item) override {
            return item == Sum ? GetValue(record, Monday).ToInt() + GetValue(record, Tuesday).ToInt()
                               : ListSource::GetValue(record, item);
        }
        void SetValue(int record, int item, const Variant& value) override {
            if (item == Sum || (item == Tuesday && value.ToInt() < GetValue(record, Monday).ToInt()))
                throw EAbort();
            ListSource::SetValue(record, item, value);
        }
    } source;
    SampleController table({&TqvIntegerValueType, &TqvIntegerValueType, &TqvIntegerValueType});
    table.SetCustomDataSource(&source);
    table.ChangeFocusedRecordIndex(0);
    table.SetEditValue(Monday, 5, TqvEditValueSource::Value);
    table.SetEditValue(Tuesday, 7, TqvEditValueSource::Value);
    table.Cancel();
    EXPECT_THAT(source.All[0].Values, ElementsAre(0, 1, 2));
    EXPECT_FALSE(table.IsEditing());
}

// The agreed sum isn't what the source would work out.
TEST(RecordSourceWithSums, HasTheFormerOneBackWhenItsRulesHaveChangedIt) {
    enum { Pieces, Sum };
    struct Orders : ListSource {
        Orders() : ListSource(2) {}
        void SetValue(int record, int item, const Variant& value) override {
            ListSource::SetValue(record, item, value);
            if (item == Pieces)
                ListSource::SetValue(record, Sum, value.ToInt() * 10);
        }
    };
    for (const int sum : {20, 45, 50}) {
        Orders source;
        source.All = {{100, {2, sum}}};
        SampleController table({&TqvIntegerValueType, &TqvIntegerValueType});
        table.SetCustomDataSource(&source);
        table.ChangeFocusedRecordIndex(0);
        table.SetEditValue(Pieces, 5, TqvEditValueSource::Value);
        table.Cancel();
        EXPECT_THAT(source.All[0].Values, ElementsAre(2, sum));
    }
}

TEST_F(RecordSource, HandsItsRecordsOverOneByOne) {
    Table.SetItemSortOrder(Name, Order::Ascending);
    Source->All.push_back({500, {u"aa"_s, 1}});
    Source->RegisterHandle(500);
    EXPECT_EQ(Names(), u"a aa b c");
    Source->All[3].Values = {u"z"_s, 2};
    Source->RecordChanged(500);
    EXPECT_EQ(Names(), u"a b c z");
}

// ---- more records than are loaded ----

namespace {

// A million numbers, of which a window of ten is loaded.
class Numbers : public InWindow<TqvCustomRecordSource> {
public:
    static constexpr int Most = 1'000'000, Window = 10;

    std::vector<int> LoadRecords(const TqvCustomDataController& table) override {
        std::vector<int> records;
        const int count = table.IsGridMode() ? Window : 100;  // as if these were all
        for (int i = 0; i < count; ++i)
            records.push_back(table.Sorting().Count() > 0 ? Most - 1 - First - i : First + i);
        return records;
    }
    Variant GetValue(int record, int) override { return record; }
    void SetValue(int, int, const Variant&) override {}
    int AppendSourceRecord(const TqvCustomDataController&) override { throw EAbort(); }
    void DeleteSourceRecord(int) override { ++First; }

    std::optional<int> SearchInGridMode(const TqvCustomDataController&, const WindowSearch& search) override {
        const int found = search.IsNext ? *search.From + 1000 : search.Text.toInt();
        First = found - 3;
        return found;
    }

private:
    int LastStart() const override { return Most - Window; }
};

struct GridMode : testing::Test {
    Numbers Source;
    SampleController Table{&TqvIntegerValueType};

    GridMode() { Table.SetCustomDataSource(&Source); }
    int Focused() const { return Table.GetValue(Table.GetFocusedRecordIndex(), 0).ToInt(); }
};

}  // namespace

TEST_F(GridMode, ShowsAWindowThatFollowsTheFocus) {
    EXPECT_EQ(Table.RowCount(), 10);
    EXPECT_TRUE(Table.IsBOF());
    Table.ChangeFocusedRowIndex(5);
    EXPECT_EQ(Table.ScrollGridMode(3), 3);
    EXPECT_EQ(Table.GetFocusedRowIndex(), 2);
    EXPECT_EQ(Focused(), 5);
    Table.ScrollGridMode(100);
    EXPECT_EQ(Focused(), 103);  // the nearest one
    EXPECT_TRUE(Table.GotoLast());
    EXPECT_EQ(Focused(), 999'999);
    EXPECT_TRUE(Table.IsEOF());
    EXPECT_EQ(Table.ScrollGridMode(1), 0);
    EXPECT_TRUE(Table.GotoFirst());
    EXPECT_EQ(Focused(), 0);
    Table.DeleteFocused();
    EXPECT_EQ(Table.RowCount(), 10);
    EXPECT_EQ(Focused(), 1);
}

TEST_F(GridMode, DoesNotTakeItsWindowForAllRecords) {
    for (const int count : {3, 20}) {
        Table.SetRecordCount(count);
        EXPECT_EQ(Table.RecordCount(), 10);
        EXPECT_EQ(Source.First, 0);  // none was deleted
    }
}

TEST_F(GridMode, LeavesOrderAndFilterToTheSource) {
    Table.SetOnFilterRecord([](TqvCustomDataController&, int, bool& accept) { accept = false; });
    Table.Filter().AddCondition(nullptr, Table.GetItem(0), TqvFilterOperatorKind::Equal, 3, {});
    Table.Filter().SetActive(true);
    EXPECT_EQ(Table.RowCount(), 10);
    Table.SetItemSortOrder(0, Order::Descending);
    EXPECT_EQ(Table.GetValue(Table.FilteredRecords()[0], 0), Variant(999'999));
    Table.Summary().FooterSummaryItems().AddItemFor(Table.GetItem(0), TqvSummaryPosition::Footer, TqvSummaryKind::Sum);
    EXPECT_TRUE(Table.Summary().GetFooterSummaryValue(0).IsNull());
    TqvFilterValueList values(Table.Filter());
    Table.Filter().LoadValues(values, 0, false, true);
    EXPECT_EQ(values.Entries().size(), 4u);

    Table.SetOnFilterRecord(nullptr);
    Table.Filter().SetActive(false);
    Table.ChangeGroupIndex(0, 0);  // needs all of them
    EXPECT_FALSE(Table.IsGridMode());
    EXPECT_EQ(Table.RowCount(), 100);
    Table.ClearGrouping();
    EXPECT_EQ(Table.RowCount(), 10);
}

TEST_F(GridMode, SearchesBeyondTheWindow) {
    EXPECT_TRUE(Table.Search().Locate(0, u"5000"_s));
    EXPECT_EQ(Focused(), 5000);
    EXPECT_TRUE(Table.Search().LocateNext(true));
    EXPECT_EQ(Focused(), 6000);
    EXPECT_TRUE(Table.Search().IsSearching());
    Table.ScrollGridMode(1);
    EXPECT_TRUE(Table.Search().IsSearching()) << "what was found is still in the window";
    Table.ScrollGridMode(100);
    EXPECT_FALSE(Table.Search().IsSearching());
}

TEST(GridModeSearch, SurvivesWhatThePostTakesAway) {
    for (const bool takes_table : {false, true}) {
        Numbers source;
        auto table = std::make_unique<SampleController>(
            std::initializer_list<const TqvValueType*>{&TqvIntegerValueType, &TqvIntegerValueType});
        table->SetCustomDataSource(&source);
        table->ChangeFocusedRowIndex(0);
        table->SetEditValue(0, 3, TqvEditValueSource::Value);
        table->OnBeforePost = [&](TqvCustomDataController& posted) {
            takes_table ? table.reset() : posted.RemoveItem(posted.GetItem(1));
        };
        EXPECT_FALSE(table->Search().Locate(1, u"5"_s));
    }
}

}  // namespace kwv

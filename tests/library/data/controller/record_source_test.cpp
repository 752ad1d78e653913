// A table whose records the application keeps.
#include "library/data/controller/details/data_details.h"
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/data/controller/stored_controller.h"

#include <gmock/gmock.h>

namespace kwv {

using testing::ElementsAre;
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
        ASSERT_EQ(Table.RecordCount(), int(Source->All.size()));
        for (int record = 0; record < Table.RecordCount(); ++record)
            for (const int item : {Name, Size})
                EXPECT_EQ(Table.GetValue(record, item), Source->All[std::size_t(record)].Values[std::size_t(item)])
                    << record;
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
    Table.Filter().AddCondition(nullptr, Table.GetItem(Name), TqvFilterOperatorKind::NotEqual, u"b"_qs, {});
    EXPECT_EQ(Names(), u"c a");
    EXPECT_EQ(Table.Summary().GetFooterSummaryValue(0), Variant(23));
}

TEST_F(RecordSource, TakesWhatIsEdited) {
    Table.ChangeFocusedRecordIndex(1);
    Table.SetEditValue(Name, u"x"_qs, TqvEditValueSource::Value);
    ExpectToHaveAll();
    Table.Cancel();
    EXPECT_EQ(Source->All[1].Values[Name], Variant(u"a"_qs));

    Table.Insert();
    Table.SetEditValue(Name, u"new"_qs, TqvEditValueSource::Value);
    Table.Post();
    Table.Append();
    Table.Cancel();
    Table.DeleteRecord(0);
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
    other.DeleteRecord(0);
    EXPECT_EQ(Names(), u"c a");
    ExpectToHaveAll();
    EXPECT_EQ(Table.GetFocusedRecordIndex(), 1);  // still the same one
    Table.Cancel();
    EXPECT_EQ(Source->All[1].Values[Size], Variant(3));
}

TEST_F(RecordSource, LeavesAnEmptyTable) {
    Source.reset();
    EXPECT_EQ(Table.RecordCount(), 0);
    Table.Fill({{u"own"_qs, 1}});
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
    detail.Details().SetMasterRelation(nullptr, -1);
    EXPECT_EQ(detail.RecordCount(), 0);
    EXPECT_TRUE(Table.Details().HasDetailChildren(1, 0));
    EXPECT_FALSE(Table.Details().HasDetailChildren(2, 0));
}

}  // namespace kwv

// What a control asks of its data controller besides rows: permissions, states, the way through the rows, its form.
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/data/controller/sample_controller.h"

#include <gmock/gmock.h>

namespace kwv {

using testing::ElementsAre;
using Order = TqvDataSortOrder;
using Source = TqvEditValueSource;

namespace {

struct ControlledTable : SampleController {
    using SampleController::SampleController;
    bool IsReadOnly = false, HoldsFocus = false;
    int UnselectableRow = -1, Prepared = 0;
    std::vector<TPersistent*> Columns;  // when they stand in another order

    bool CanModify() const override { return !IsReadOnly; }
    bool CanDelete() const override { return !IsReadOnly && SampleController::CanDelete(); }
    bool CanChangeFocusWhileEditing() const override { return !HoldsFocus; }
    bool CanSelectRow(int row) const override { return row != UnselectableRow; }
    void PrepareDetailChange() override { ++Prepared; }
    TPersistent* GetItem(int item) const override {
        return Columns.empty() ? SampleController::GetItem(item) : Columns[std::size_t(item)];
    }
    Variant GetSortingValue(int record, const TqvCustomDataField& field, SortPurpose) const override {
        const Variant value = GetRecordValue(record, field);
        return value.IsNumeric() ? -value : value;
    }
};

struct DataOperations : testing::Test {
    ControlledTable Table{&TqvIntegerValueType, &TqvStringValueType};
    DataOperations() { Table.Fill({{1, u"b"}, {2, u"a"}, {3, u"b"}, {4, u"Ab"}, {5, u"c"}}); }
};

}  // namespace

TEST_F(DataOperations, AreLeftUndoneWhenTheyAreForbidden) {
    EXPECT_TRUE(Table.Active());
    EXPECT_EQ(Table.GetEditOperations().toInt(), 31);
    Table.IsReadOnly = true;
    EXPECT_EQ(Table.GetEditOperations(), TqvDataEditOperation::ShowEditor);
    Table.GotoFirst();
    Table.Append();
    Table.Insert();
    Table.Edit();
    Table.DeleteFocused();
    EXPECT_FALSE(Table.SetEditValue(0, 9, Source::Value));
    EXPECT_FALSE(Table.IsEditing());
    EXPECT_EQ(Table.RecordCount(), 5);
}

TEST_F(DataOperations, TellHowFarAnEditHasCome) {
    std::vector<int> states;
    const std::function<void()> steps[] = {
        [&] { Table.GotoFirst(); },  [&] { Table.Edit(); },
        [&] { Table.EditItem(0); },  [&] { Table.SetEditValue(0, 9, Source::Value); },
        [&] { Table.UpdateData(); }, [&] { Table.Append(); },
        [&] { Table.Cancel(); }};
    for (const auto& step : steps) {
        step();
        states.push_back(Table.GetEditState().toInt());
    }
    EXPECT_THAT(states, ElementsAre(0, 2, 6, 14, 10, 1, 0));
    EXPECT_TRUE(Table.GetEditValue(0, Source::Text).IsSameAs(u"5"_s));
}

TEST_F(DataOperations, KeepTheFocusOnAnEditIfTheControlSaysSo) {
    Table.HoldsFocus = true;
    EXPECT_TRUE(Table.GotoLast() && Table.IsEOF() && !Table.IsBOF());
    Table.Edit();
    EXPECT_FALSE(Table.GotoFirst());
    EXPECT_FALSE(Table.ChangeFocusedRecordIndex(1));
    Table.SetUseNewItemRowForEditing(true);  // which cancels
    Table.SetNewItemRowFocused(true);
    EXPECT_TRUE(Table.IsNewItemRowEditing());
    Table.Edit();
    EXPECT_TRUE(Table.GotoFirst() && Table.IsBOF());  // a new record is always left
    EXPECT_FALSE(Table.IsNewItemRowEditing());
}

TEST_F(DataOperations, SelectRangesOfRows) {
    Table.SetMultiSelect(true);
    Table.UnselectableRow = 2;
    Table.SetSelectionAnchor(4);
    Table.SelectFromAnchor(1, false);
    EXPECT_THAT(Table.SelectedRows(), ElementsAre(IndexRange{1, 2}, IndexRange{3, 5}));
    EXPECT_TRUE(Table.FocusSelectedRow(2));
    EXPECT_EQ(Table.GetFocusedRowIndex(), 4);
    Table.UnselectableRow = -1;
    Table.SelectAll();
    Table.ChangeRowSelection(4, false);
    EXPECT_THAT(Table.SelectedRows(), ElementsAre(IndexRange{0, 4}));
    EXPECT_FALSE(Table.IsSelectionAnchorSet());
    Table.SelectFocusedRowOnly();
    EXPECT_THAT(Table.SelectedRows(), ElementsAre(IndexRange{4, 5}));
}

TEST_F(DataOperations, KnowTheFocusedRowAsTheOnlySelectedOne) {
    EXPECT_EQ(Table.GetSelectedRowIndex(0), -1);
    EXPECT_FALSE(Table.FocusSelectedRow(0));
    Table.ChangeFocusedRowIndex(3);
    EXPECT_THAT((std::array{Table.GetSelectedRowIndex(0), Table.GetSelectedRowIndex(1)}), ElementsAre(3, -1));
    EXPECT_FALSE(Table.FocusSelectedRow(1));
    EXPECT_EQ(Table.GetFocusedRowIndex(), 3);
}

TEST_F(DataOperations, VisitRowsWhoseRecordsAreDeletedMeanwhile) {
    Table.SetItemSortOrder(0, Order::Descending);
    Table.SetRecordCount(3000);
    for (const Updating update(Table); const int record : {1500, 2999})
        Table.SetValue(record, 0, record);
    Table.ForEachRow(ControlledTable::Rows::All, [&](int, const TqvRowInfo& row) {
        if (Table.GetValue(row.RecordIndex, 0).IsNull() || Table.GetValue(row.RecordIndex, 0) == Variant(2))
            Table.DeleteRecordAt(row.RecordIndex);
    });
    EXPECT_THAT(Table.FilteredRecords(), ElementsAre(5, 4, 3, 2, 1, 0));
    EXPECT_EQ(Table.GetValue(4, 0), Variant(1500));
}

TEST_F(DataOperations, TellTheRowOfAGroupFromThatOfItsFirstRecord) {
    Table.Summary().DefaultGroupSummaryItems().AddItemFor(Table.GetItem(0), TqvSummaryPosition::Group,
                                                          TqvSummaryKind::Sum);
    Table.ChangeGroupIndex(1, 0);  // Ab, a, b, c
    EXPECT_EQ(Table.GetGroupedItemIndex(0), 1);
    Table.ChangeFocusedRecordIndex(0);
    Table.SaveBookmark();
    EXPECT_THAT((std::array{Table.IsBookmarkRow(2), Table.IsBookmarkRow(3)}), ElementsAre(false, true));
    EXPECT_THAT(Table.Summary().GetGroupRowSummary(2).value().Values, ElementsAre(Variant(4)));
    EXPECT_FALSE(Table.Summary().GetGroupRowSummary(3));
    Table.ChangeExpanding(1, false, false);
    EXPECT_EQ(Table.Prepared, 0);
    Table.ChangeExpanding(2, false, false);  // with the focus in it
    EXPECT_EQ(Table.Prepared, 1);
    EXPECT_EQ(Table.GetFocusedRowIndex(), 2);
}

TEST_F(DataOperations, KeepTheFocusOnAGroupWhoseFirstRecordGoesWhileOthersClose) {
    Table.ChangeGroupIndex(1, 0);  // Ab, a, b, c
    Table.FullExpand();
    Table.ChangeFocusedRowIndex(4);
    {
        const Updating update(Table);
        Table.DeleteRecordAt(0);
        Table.FullCollapse();
    }
    EXPECT_EQ(Table.GetFocusedRowIndex(), 2);
}

TEST_F(DataOperations, ChangeWhichItemDecidesFirst) {
    Table.SetItemSortOrder(0, Order::Descending);
    EXPECT_FALSE(Table.RefreshIfItemSorted(1));
    Table.SetItemSortOrder(1, Order::Ascending);
    Table.ChangeSortIndex(1, 0);
    EXPECT_THAT(Table.FilteredRecords(), ElementsAre(3, 1, 2, 0, 4));
    Table.SetItemCustomCompare(0, true);  // the control negates these
    EXPECT_THAT(Table.FilteredRecords(), ElementsAre(3, 1, 0, 2, 4));

    Table.Columns = {Table.GetItem(1), Table.GetItem(0)};
    Table.SyncItemIndexes();
    EXPECT_EQ(Table.GetItemSortingIndex(0), 0);
    EXPECT_EQ(Table.GetSortingItemIndex(1), 1);
    EXPECT_EQ(Table.GetDisplayText(3, 0), u"Ab");
    EXPECT_TRUE(Table.RefreshIfItemSorted(0));
    EXPECT_THAT(Table.FilteredRecords(), ElementsAre(3, 1, 0, 2, 4));
}

TEST_F(DataOperations, FilterByTheBeginningOfStoredTexts) {
    EXPECT_EQ(Table.SetIncrementalFilter(1, u"a"_s), 1);
    EXPECT_THAT(Table.FilteredRecords(), ElementsAre(1, 3));
    Table.SetItemTextStored(0, true);
    EXPECT_EQ(Table.SetIncrementalFilter(0, u"fo"_s), -1);
    Table.SetDisplayText(3, 0, u"Four"_s);
    EXPECT_THAT(Table.FilteredRecords(), ElementsAre(3));
    Table.ResetIncrementalFilter();
    EXPECT_EQ(Table.RowCount(), 5);
}

TEST_F(DataOperations, KnowRecordsByTheirIDs) {
    EXPECT_TRUE(Table.GetRecordID(0).IsNull());
    Table.SetUsesRecordIDs(true);
    const Variant id = Table.GetRecordID(3);
    Table.DeleteRecordAt(0);
    EXPECT_EQ(Table.GetRecordID(2), id);
    EXPECT_NE(Table.GetRecordID(Table.InsertNewRecord(2)), id);
}

TEST_F(DataOperations, LoadRecordsStepByStep) {
    struct Reader : TqvValueDefReader {
        int Next = 10;
        Variant ProvideValue(const TqvValueDef&) override { return Next++; }
    } reader;
    Table.Reported.clear();
    const int count = Table.RecordCount();
    Table.BeginLoadRecords();
    EXPECT_TRUE(Table.IsProviderLocked());
    EXPECT_EQ(Table.AddRecordFromReader(reader), count);
    Table.AddRecordFromReader(reader);
    Table.EndLoadRecords();
    EXPECT_EQ(Table.ReportsOf<TqvDataChangedInfo>().size(), 1u);
    EXPECT_EQ(Table.RowCount(), count + 2);
    EXPECT_EQ(Table.GetValue(count + 1, 0), Variant(12));
    EXPECT_EQ(Table.GetRecordKeyValue(count, {0, 1}), Variant(Variant::Array{10, u"11"}));
    Table.AddRecordFromReader(reader);  // also by itself
    EXPECT_EQ(Table.RowCount(), count + 3);
}

TEST_F(DataOperations, KeepSharedValuesWhenTheFieldBetweenThemGoes) {
    TqvCustomDataFieldList& fields = Table.Fields();
    const auto show = [&](TqvCustomDataField* source) -> TqvCustomDataField& {
        TqvCustomDataField& added = fields.AddInternal();
        added.SetReference(source);
        return added;
    };
    TqvCustomDataField& between = show(nullptr);
    TqvCustomDataField& last = show(&between);
    between.SetReference(&fields[0]);
    const Variant value = Table.GetRecordValue(0, fields[0]);
    EXPECT_EQ(Table.GetRecordValue(0, last), value);
    fields.Remove(between);
    EXPECT_EQ(Table.GetRecordValue(0, last), value);
}

TEST_F(DataOperations, TellHandlersWhenTheTableIsNotReady) {
    struct WatchedSource : ListSource {
        using ListSource::ListSource;
        bool WasLocked = false;
        std::vector<int> LoadRecords(const TqvCustomDataController& table) override {
            WasLocked = table.IsProviderLocked();
            return {};
        }
    } source(2);
    bool was_ready = true;
    Table.SetOnFilterRecord([&](auto& table, int, bool&) { was_ready = table.IsInfoReady(); });
    Table.SetCustomDataSource(&source);
    EXPECT_TRUE(!was_ready && source.WasLocked);
    EXPECT_TRUE(Table.IsInfoReady() && !Table.IsProviderLocked());
}

TEST(DataController, IsStoredWithItsOptionsAndEvents) {
    struct Form : TComponent {
        SampleController Table{{&TqvIntegerValueType}, this};
        TqvDataController& Controller() { return Table; }
        static const ClassInfo& Info() {
            static const ClassInfo info = Describe<Form>("Form", TComponent::Info()).Object("Data", &Form::Controller);
            return info;
        }
        const ClassInfo& Class() const override { return Info(); }
    } form;
    form.Table.Fill({{1}, {2}, {3}});
    const HandlerTable handlers = {
        {u"Odd"_s, DataControllerEvents::AllowEvent([](auto&, int record, bool& accept) { accept = record != 1; })},
        {u"Posted"_s, DataControllerEvents::NotifyEvent([](auto&) {})},
        {u"Values"_s, decltype(TqvDataFilterCriteria::OnGetValueList)([](auto&&...) {})},
        {u"Text"_s, decltype(TqvDataSummaryItem::OnGetText)([](auto&, auto&, bool, QString& text) { text += u'!'; })},
        {u"Twice"_s,
         decltype(TqvDataSummaryItems::OnSummary)([](auto&, auto& arguments) { ++arguments.Summary.Count; })},
        {u"Summed"_s, decltype(TqvDataSummary::OnAfterSummary)([](auto&) {})},
    };
    const QString text = uR"(object Form1: Form
  Data.Filter.OnGetValueList = Values
  Data.Options = [dcoAnsiSort, dcoInsertOnNewItemRowFocusing]
  Data.Summary.FooterSummaryItems = <
    item
      Kind = skCount
      OnGetText = Text
    end
  >
  Data.Summary.FooterSummaryItems.OnSummary = Twice
  Data.Summary.OnAfterSummary = Summed
  Data.OnAfterPost = Posted
  Data.OnFilterRecord = Odd
end
)"_s;
    ReadComponent(text, form, handlers);
    form.Table.FlushPendingNotifications();
    EXPECT_THAT(form.Table.FilteredRecords(), ElementsAre(0, 2));
    form.Table.Summary().FooterSummaryItems()[0].SetLinkedItem(form.Table.GetItem(0));
    EXPECT_EQ(form.Table.Summary().GetFooterSummaryText(0), u"4!");
    EXPECT_EQ(WriteComponent(form).toStdString(), text.toStdString());
}

}  // namespace kwv

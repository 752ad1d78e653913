// What a data controller reports, and that its handlers may do what they like.
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"
#include "platform/objects/object_text.h"
#include "tests/library/data/controller/sample_controller.h"

#include <gmock/gmock.h>

namespace kwv {

using testing::ElementsAre;

namespace {

constexpr TqvDataChangedInfo RecordFive{DataChangeKind::Record, -1, 5};

struct DataChanges : testing::Test {
    std::unique_ptr<SampleController> Table = std::make_unique<SampleController>(
        std::initializer_list<const TqvValueType*>{&TqvIntegerValueType, &TqvIntegerValueType, &TqvStringValueType});

    DataChanges() {
        Table->SetRecordCount(10);
        Table->Reported.clear();
    }

    void ChangeRecordFive() {
        const Updating update(*Table);
        Table->SetValue(5, 0, 1);
        Table->SetValue(5, 1, 2);
        Table->SetValue(5, 2, u"x"_s);
        EXPECT_TRUE(Table->Reported.empty());
    }
};

}  // namespace

TEST_F(DataChanges, OfOneRecordAreReportedOnce) {
    ChangeRecordFive();
    EXPECT_THAT(Table->ReportsOf<TqvDataChangedInfo>(), ElementsAre(RecordFive));
}

TEST_F(DataChanges, OnlyWiden) {
    const auto join = [](TqvDataChangedInfo a, TqvDataChangedInfo b) {
        EXPECT_EQ(JoinChanges(a, b), JoinChanges(b, a));
        return JoinChanges(a, b);
    };
    using Kind = DataChangeKind;
    const TqvDataChangedInfo value{Kind::Value, 1, 5}, other_value{Kind::Value, 2, 5}, elsewhere{Kind::Value, 1, 6};
    EXPECT_EQ(join(value, value), value);
    EXPECT_EQ(join(value, other_value), RecordFive);
    EXPECT_EQ(join(value, RecordFive), RecordFive);
    EXPECT_EQ(join(value, elsewhere), TqvDataChangedInfo());
    EXPECT_EQ(join(value, {Kind::Added}), TqvDataChangedInfo());
    EXPECT_EQ(join({Kind::Added}, {Kind::Added}), TqvDataChangedInfo{Kind::Added});
}

TEST(DataController, TellsOfItsRecordsWhenItsOwnerIsLoaded) {
    struct Form : TComponent {
        Event<> OnRead;
        void ReadState(const std::function<void()>& read, TComponent* parent) override {
            TComponent::ReadState(read, parent);
            OnRead();
        }
    } form;
    SampleController table({&TqvIntegerValueType}, &form);
    QStringList told;
    table.OnDataChanged = [&](TqvCustomDataController&) { told += u"data"_s; };
    table.Summary().OnAfterSummary = [&](TqvDataSummary&) { told += u"summary"_s; };
    form.OnRead = [&] {
        table.AppendNewRecord();
        table.AppendNewRecord();
    };
    ReadComponent(u"object Form: TComponent\nend\n"_s, form);
    EXPECT_THAT(told, testing::IsEmpty());
    table.FlushPendingNotifications();
    table.FlushPendingNotifications();
    EXPECT_THAT(told, ElementsAre(u"data"_s, u"summary"_s));
}

TEST_F(DataChanges, SurviveAHandlerThatThrows) {
    Table->OnDataChanged = [](TqvCustomDataController&) { throw EAbort(); };
    EXPECT_THROW(ChangeRecordFive(), EAbort);
    EXPECT_THAT(Table->ReportsOf<TqvDataChangedInfo>(), ElementsAre(RecordFive));

    Table->OnDataChanged = nullptr;
    Table->Reported.clear();
    Table->SetValue(7, 0, 1);  // nothing of the last change is left
    EXPECT_THAT(Table->ReportsOf<TqvDataChangedInfo>(), ElementsAre(TqvDataChangedInfo{DataChangeKind::Value, 0, 7}));
}

TEST_F(DataChanges, SurviveAHandlerThatSortsAgain) {
    Table->OnDataChanged = [](TqvCustomDataController& table) {
        table.SetItemSortOrder(0, TqvDataSortOrder::Descending);
    };
    ChangeRecordFive();
    EXPECT_THAT(Table->ReportsOf<TqvDataChangedInfo>(), ElementsAre(RecordFive));
    EXPECT_EQ(Table->FilteredRecords().front(), 5);
}

TEST_F(DataChanges, BeginAnewWhenAHandlerUngroupsInTheMiddle) {
    Table->ChangeGroupIndex(0, 0);
    Table->ChangeGroupIndex(1, 1);
    Table->SetOnCompare([](TqvCustomDataController& table, auto&&...) { table.ClearGrouping(); });
    EXPECT_EQ(Table->GetGroupedItemCount(), 0);
    EXPECT_EQ(Table->RowCount(), 10);
}

// Whichever handler interrupts the work, and by whatever: the groups are as open as before, and the focus, the selected
// group and the anchor where they were.
TEST_F(DataChanges, KeepTheRowsWhenAHandlerInterruptsThem) {
    for (int record = 0; record < 10; ++record) {
        Table->SetValue(record, 0, record % 2);
        Table->SetValue(record, 1, record % 3);
    }
    Table->ChangeGroupIndex(0, 0);
    Table->ChangeGroupIndex(1, 1);
    Table->FullExpand();
    Table->ChangeExpanding(6, false, false);
    Table->SetMultiSelect(true);
    Table->ChangeFocusedRecordIndex(4);
    Table->SetSelectionAnchor(6);
    Table->ChangeRowSelection(6, true);
    const auto state = [this] {
        return std::tuple(Table->RowCount(), Table->GetFocusedRowIndex(), Table->GetFocusedRecordIndex(),
                          Table->GetSelectionAnchorRowIndex(), Table->SelectedRows().size());
    };
    const auto before = state();

    bool is_due = true, throws = false;
    const auto interrupt = [&](TqvCustomDataController& table) {
        if (!std::exchange(is_due, false))
            return;
        if (throws)
            throw EAbort();
        table.ChangeSortIndex(2, -1);
        table.SetItemSortOrder(2, TqvDataSortOrder::Descending);
    };
    Table->SetOnFilterRecord([&](TqvCustomDataController& table, int, bool&) { interrupt(table); });
    EXPECT_EQ(state(), before);
    Table->SetOnFilterRecord(nullptr);
    for (const bool by_exception : {false, true}) {
        throws = by_exception;
        is_due = false;
        Table->SetOnCompare(
            [&](TqvCustomDataController& table, int, int, int item, const Variant& a, const Variant& b, int& compare) {
                interrupt(table);
                compare = item < 2 ? a.ToInt() - b.ToInt() : 0;
            });
        is_due = true;
        if (by_exception)
            EXPECT_THROW(Table->Refresh(), EAbort);
        Table->Refresh();
        EXPECT_EQ(state(), before) << by_exception;
    }

    is_due = true;
    EXPECT_THROW(Table->Refresh(), EAbort);
    Table->ClearSelection();
    Table->SetSelectionAnchor(7);
    Table->ChangeRowSelection(7, true);
    Table->Refresh();
    ASSERT_EQ(Table->GetSelectedCount(), 1) << "the group that was selected before isn't now";
    EXPECT_EQ(Table->GetRowInfo(Table->GetSelectedRowIndex(0)).RecordIndex, 7);
    EXPECT_EQ(Table->GetSelectionAnchorRowIndex(), Table->GetSelectedRowIndex(0));
}

TEST(Grouping, AnswersForItsRowsWhileTheyGetTheirValues) {
    struct AskingTable : SampleController {
        using SampleController::SampleController;
        Variant GetSortingValue(int record, const TqvCustomDataField& field, SortPurpose purpose) const override {
            GetRowValue(GetRowInfo(0), 1);
            return SampleController::GetSortingValue(record, field, purpose);
        }
    };
    AskingTable table({&TqvIntegerValueType, &TqvIntegerValueType});
    table.SetRecordCount(3);
    table.ChangeGroupIndex(0, 0);
    EXPECT_EQ(table.RowCount(), 1);
}

TEST_F(DataChanges, SurviveAHandlerThatDestroysTheController) {
    Table->OnRecordChanged = [this](TqvCustomDataController&, int, int) { Table.reset(); };
    const Updating update(*Table);
    Table->SetValue(5, 0, 1);
    Table->EndUpdate();
    EXPECT_FALSE(Table);
}

TEST_F(DataChanges, SurviveAControlThatDoesSo) {
    Table->ChangeGroupIndex(0, 0);
    Table->OnUpdateControl = [this](const TqvUpdateControlInfo& info) {
        if (std::holds_alternative<TqvGroupingChangingInfo>(info))
            Table.reset();
    };
    Table->SetValue(5, 0, 1);
    EXPECT_FALSE(Table);
}

TEST_F(DataChanges, SurviveThatWhileARecordIsPosted) {
    Table->OnBeforePost = [this](TqvCustomDataController&) { Table.reset(); };
    Table->ChangeFocusedRecordIndex(5);
    Table->SetEditValue(0, 1, TqvEditValueSource::Value);
    Table->SetItemSortOrder(0, TqvDataSortOrder::Ascending);
    EXPECT_FALSE(Table);
}

TEST(Editing, SurvivesAnEditorThatDestroysTheControllerWhileItWrites) {
    struct EditedTable : SampleController {
        using SampleController::SampleController;
        Event<> OnFlush;
        void FlushEditorValue() override { std::exchange(OnFlush, nullptr)(); }
    };
    const std::function<void(EditedTable&)> calls[] = {[](EditedTable& table) { table.UpdateData(); },
                                                       [](EditedTable& table) { table.Post(); },
                                                       [](EditedTable& table) { table.Append(); }};
    for (const auto& call : calls) {
        auto table = std::make_unique<EditedTable>(std::initializer_list<const TqvValueType*>{&TqvIntegerValueType});
        table->SetRecordCount(1);
        table->ChangeFocusedRecordIndex(0);
        table->EditItem(0);
        table->OnFlush = [&] { table.reset(); };
        call(*table);
        EXPECT_FALSE(table);
    }
}

// A handler that asks for more each time it is asked must not go on for ever.
TEST_F(DataChanges, EndAfterAFewRounds) {
    int passes = 0;
    Table->SetOnFilterRecord([&](TqvCustomDataController& table, int record, bool&) {
        passes += record == 0;
        table.Refresh();
    });
    EXPECT_EQ(passes, 4);
}

TEST_F(DataChanges, EndWhenAHandlerWritesWhatIsThere) {
    int told = 0;
    Table->OnDataChanged = [&](TqvCustomDataController& table) {
        ++told;
        table.SetValue(0, 1, 77);
    };
    ChangeRecordFive();
    EXPECT_EQ(told, 2);
}

TEST_F(DataChanges, ThatMoveOtherRowsAreNotReportedAsOneRecord) {
    int told = 0;
    Table->OnDataChanged = [&](auto&) { ++told; };
    Table->ChangeGroupIndex(0, 0);
    {
        const Updating update(*Table);
        Table->SetValue(5, 1, 1);
        Table->SetItemSortOrder(1, TqvDataSortOrder::Ascending);
    }
    EXPECT_THAT(Table->ReportsOf<TqvDataChangedInfo>(), ElementsAre(TqvDataChangedInfo(), TqvDataChangedInfo()));
    EXPECT_EQ(told, 2);
}

TEST_F(DataChanges, OfTheSelectionComeWithADeletedRecord) {
    for (const bool multi_select : {false, true}) {
        Table->SetMultiSelect(multi_select);
        Table->ChangeFocusedRowIndex(3);
        Table->SyncSelectionWithFocus();
        Table->Reported.clear();
        Table->DeleteRecordAt(3);
        EXPECT_EQ(Table->ReportsOf<TqvSelectionChangedInfo>().size(), 1u);
    }
}

// Without multi-select the selection goes along with the focus, which has a report of its own.
TEST_F(DataChanges, OfASingleSelectionNameTheRowThatHasIt) {
    const auto rows_told = [&](const auto& change) {
        Table->Reported.clear();
        change();
        std::vector<std::vector<int>> rows;
        for (const TqvSelectionChangedInfo& info : Table->ReportsOf<TqvSelectionChangedInfo>())
            rows.push_back(info.Rows);
        return rows;
    };
    const auto focus = [&](int row) { return rows_told([=, this] { Table->ChangeFocusedRowIndex(row); }); };
    const auto clear = [&] { return rows_told([this] { Table->ClearSelection(); }); };
    focus(1);
    clear();
    EXPECT_THAT(focus(2), ElementsAre(ElementsAre(2)));  // it is selected again
    EXPECT_THAT(focus(3), ElementsAre());
    EXPECT_THAT(clear(), ElementsAre(ElementsAre(3)));
}

TEST_F(DataChanges, ThatFailDoSoOnce) {
    Table->SetValue(0, 2, u"no date"_s);
    Table->Filter().AddCondition(nullptr, Table->GetItem(2), TqvFilterOperatorKind::Today, {}, {});
    EXPECT_THROW(Table->Filter().SetActive(true), EVariantError);
    for (const int row : {1, 2, 3})
        EXPECT_TRUE(Table->ChangeFocusedRowIndex(row));
    Table->SetValue(0, 2, Variant::Null());  // now it works
    EXPECT_EQ(Table->RowCount(), 0);
}

TEST_F(DataChanges, AreExpandedWithTheGroupsThatTheyBring) {
    Table->ChangeGroupIndex(0, 0);
    {
        const Updating update(*Table);
        Table->DeleteRecordAt(9);
        Table->DeleteRecordAt(0);
        Table->FullExpand();
        Table->SetValue(0, 0, 1);
    }
    EXPECT_EQ(Table->RowCount(), 2 + 8);
}

}  // namespace kwv

#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

class Records : public SampleGrid {
protected:
    TqvCustomGridRecord& Row(int row) { return view->ViewData().GetRecord(row); }
    int MadeCount() {
        int count = 0;
        for (int row = 0; row < Data().RowCount(); ++row)
            count += view->ViewData().GetRecordFromList(row) != nullptr;
        return count;
    }
};

TEST_F(Records, OnlyRowsThatAreAskedForGetAnObject) {
    FillTo(2000);
    city->SetGroupIndex(0);
    view->ViewData().ExpandAll(Recurse::Yes);
    Data().SetMultiSelect(true);
    Controller().SelectAll();
    Controller().InvalidateSelection();
    view->BestFitItems();
    EXPECT_FALSE(Row(1500).ParentRecord()->IsData());
    EXPECT_LT(MadeCount(), 40);
    EXPECT_EQ(&Row(1500), view->ViewData().GetRecordByRecordIndex(Row(1500).RecordIndex()));
}

TEST_F(Records, OneThatHasLostItsRowChangesNoOtherRecord) {
    const KeepLateObjects as_in_a_handler;
    TqvCustomGridRecord &li = Row(0), &bo = Row(2);
    Data().DeleteRecord(1);
    bo.SetValue(0, Variant::Text("x"));
    bo.SetFocused(true);
    li.SetValue(0, Variant::Text("Lu"));
    EXPECT_EQ(Rows(), "Lu Bo Cy Di");
    EXPECT_EQ(Controller().FocusedRecord(), &li);
}

TEST_F(Records, KnowTheGroupsAroundThemAndWhichEndWithThem) {
    city->SetGroupIndex(0);
    qty->SetGroupIndex(1);
    view->ViewData().ExpandAll(Recurse::No);
    ASSERT_EQ(Rows(), "[Wuhan] [5] Li [20] Bo [Xian] [1] Cy [30] An [Yulin] [7] Di");
    const struct { int Row, Parent, Ending; } cases[] = {{1, 0, 0}, {2, 1, 1}, {4, 3, 2}, {8, 5, 0}, {12, 11, 2}};
    for (const auto& one : cases) {
        EXPECT_EQ(Row(one.Row).ParentRecord(), &Row(one.Parent)) << one.Row;
        EXPECT_EQ(Row(one.Row).GetLastLevelCount(), one.Ending) << one.Row;
    }
    EXPECT_EQ(Row(5).ParentRecord(), nullptr);
}

TEST_F(Records, CollapsingAllWithoutRecursionLeavesHiddenGroupsAsTheyAre) {
    city->SetGroupIndex(0);
    qty->SetGroupIndex(1);
    view->ViewData().ExpandAll(Recurse::Yes);
    Row(0).SetExpanded(false);
    view->ViewData().CollapseAll(Recurse::No);
    Row(1).SetExpanded(true);
    Row(0).SetExpanded(true);
    EXPECT_EQ(Rows(), "[Wuhan] [5] Li [20] Bo [Xian] [1] [30] [Yulin]");
}

TEST_F(Records, TheTextsOfAHandlerAreShownAndSortedBy) {
    qty->OnGetDataText = [&](auto&, int record, QString& text) { text = u"#%1"_qs.arg(9 - record); };
    qty->SetSortOrder(TqvDataSortOrder::Ascending);
    EXPECT_EQ(Rows(), "Di Cy Bo An Li");
    EXPECT_EQ(Row(0).DisplayText(qty->Index()), "#5");
}

TEST_F(Records, AColumnMayBeReleasedWhileItsTextsAreSorted) {
    qty->OnGetDataText = [&](auto& column, int, QString&) {
        if (!Data().IsInfoReady())
            Release(&column);
    };
    qty->SetSortOrder(TqvDataSortOrder::Ascending);
    Settle();
    EXPECT_EQ(Data().ItemCount(), 2);
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
}

TEST_F(Records, AreTakenOverFromAViewWithTheSameColumnsOnly) {
    const auto source = MakeOwned<TqvGridTableView>();
    source->Assign(*view);
    source->DataController().AssignData(Data());
    FillTo(100);
    qty->SetSortOrder(TqvDataSortOrder::Descending);
    Controller().SetFocusedRowIndex(80);

    Data().AssignData(source->DataController());
    EXPECT_EQ(Rows(), "An Bo Di Li Cy");
    EXPECT_EQ(Controller().TopRowIndex(), 0);

    Release(&source->Column(2));
    EXPECT_ANY_THROW(Data().AssignData(source->DataController()));
    EXPECT_EQ(Rows(), "An Bo Di Li Cy");
}

}  // namespace
}  // namespace kwv

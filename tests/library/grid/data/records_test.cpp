#include "library/data/controller/table/record_source.h"
#include "library/grid/layout/table_view_info.h"
#include "tests/library/data/controller/list_source.h"
#include "tests/library/grid/sample_grid.h"

#include <numeric>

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
    Data().DeleteRecordAt(1);
    bo.SetValue(0, Variant::Text("x"));
    bo.SetFocused(true);
    li.SetValue(0, Variant::Text("Lu"));
    EXPECT_EQ(Rows(), "Lu Bo Cy Di");
    EXPECT_EQ(Controller().FocusedRecord(), &li);
}

// A click may open a dialog for days, and the table around it follows live data.
TEST_F(Records, ThoseMadeWhileADialogIsOpenDontWaitForItsEnd) {
    struct Counted : LateObject {
        explicit Counted(int& count) : freed(count) {}
        ~Counted() override { ++freed; }
        int& freed;
    };
    int old_ones = 0, new_ones = 0;
    {
        const KeepLateObjects as_in_a_click;
        LatePtr<Counted> old = MakeLate<Counted>(old_ones);
        Desk::Get().RunLoop([&] {
            old.reset();
            {
                const KeepLateObjects as_in_an_update;
                MakeLate<Counted>(new_ones).reset();
                EXPECT_EQ(new_ones, 0);
            }
            EXPECT_EQ(new_ones, 1);
            return true;
        });
        EXPECT_EQ(old_ones, 0);
    }
    EXPECT_EQ(old_ones, 1);
}

TEST_F(Records, KnowTheGroupsAroundThemAndWhichEndWithThem) {
    city->SetGroupIndex(0);
    qty->SetGroupIndex(1);
    view->ViewData().ExpandAll(Recurse::No);
    ASSERT_EQ(Rows(), "[Wuhan] [5] Li [20] Bo [Xian] [1] Cy [30] An [Yulin] [7] Di");
    const struct {
        int Row, Parent, Ending;
    } cases[] = {{1, 0, 0}, {2, 1, 1}, {4, 3, 2}, {8, 5, 0}, {12, 11, 2}};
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
    qty->OnGetDataText = [&](auto&, int record, QString& text) { text = u"#%1"_s.arg(9 - record); };
    qty->SetSortOrder(TqvDataSortOrder::Ascending);
    EXPECT_EQ(Rows(), "Di Cy Bo An Li");
    EXPECT_EQ(Row(0).DisplayText(qty->Index()), "#5");
}

// What handlers use is often kept behind the form, and so has gone before it.
TEST_F(Records, AreNotArrangedAnyMoreWhenTheGridEnds) {
    int questions = 0;
    for (const bool with_form : {false, true}) {
        if (with_form)
            MakeSample();
        name->SetSortOrder(TqvDataSortOrder::Ascending);
        city->SetGroupIndex(0);
        Data().SetOnCompare([&](auto&&...) { ++questions; });
        Data().SetOnFilterRecord([&](auto&&...) { ++questions; });
        EXPECT_GT(std::exchange(questions, 0), 0);
        if (with_form)
            form.reset();
        else
            Release(grid);
        EXPECT_EQ(questions, 0);
    }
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

// ---- records that the application keeps

// Each value names its record and its column.
struct CellNames : TqvCustomRecordSource {
    std::vector<int> LoadRecords(const TqvCustomDataController&) override { return {7, 8}; }
    Variant GetValue(int record, int column) override { return u"%1/%2"_s.arg(record).arg(column); }
    void SetValue(int record, int column, const Variant&) override { Written = u"%1/%2"_s.arg(record).arg(column); }
    int AppendSourceRecord(const TqvCustomDataController&) override { throw EAbort(); }
    void DeleteSourceRecord(int) override {}
    QString Written;
};

TEST_F(Records, OfASourceStayInTheirColumnsWhenThoseAreMoved) {
    CellNames source;
    Data().SetCustomDataSource(&source);
    name->SetIndex(2);
    EXPECT_EQ(Row(1).DisplayText(name->Index()), "8/0");
    EXPECT_EQ(Row(1).DisplayText(city->Index()), "8/1");
    Data().SetValue(0, name->Index(), Variant::Text("x"));
    EXPECT_EQ(source.Written, "7/0");
    Release(city);
    EXPECT_EQ(Row(1).DisplayText(name->Index()), "8/0");
    Data().SetCustomDataSource(nullptr);
}

// A thousand records, of which a window of twenty is loaded.
struct ManyRecords : InWindow<CellNames> {
    static constexpr int Count = 1000, Window = 20;

    std::vector<int> LoadRecords(const TqvCustomDataController&) override {
        std::vector<int> records(Window);
        std::iota(records.begin(), records.end(), First);
        return records;
    }
    int LastStart() const override { return Count - Window; }
};

TEST_F(Records, AreLoadedAsTheUserGoesOn) {
    ManyRecords source;
    Data().SetCustomDataSource(&source);
    Settle();
    const auto record_in = [&](int row) { return source.First + row; };
    const auto focused = [&] { return record_in(Controller().FocusedRowIndex()); };
    const auto top = [&] { return record_in(Controller().TopRowIndex()); };
    const int page = view->ViewInfo().VisibleRecordCount();
    ASSERT_LT(page, ManyRecords::Window);
    Controller().SetFocusedRowIndex(0);

    for (int step = 0; step < 30; ++step)
        hand.Key(u"Down"_s);
    EXPECT_EQ(focused(), 30);
    EXPECT_EQ(top(), 30 - page + 1);
    EXPECT_EQ(Row(Controller().FocusedRowIndex()).DisplayText(name->Index()), "30/0");
    for (int step = 0; step < 30; ++step)
        hand.Key(u"Up"_s);
    EXPECT_EQ(focused(), 0);
    EXPECT_EQ(top(), 0);
    EXPECT_TRUE(Controller().IsAtFirstRecord());

    for (int step = 0; step < 5; ++step)
        hand.Key(u"PgDown"_s);
    EXPECT_EQ(focused(), top() + page - 1);
    EXPECT_GT(focused(), 3 * page);
    Controller().FocusLastRecord();
    EXPECT_EQ(focused(), ManyRecords::Count - 1);
    EXPECT_TRUE(Controller().IsAtLastRecord());
    Controller().ScrollRecords(Way::Backward, 100);
    Settle();
    EXPECT_EQ(top(), ManyRecords::Count - page - 100);

    Controller().FocusFirstRecord();
    hand.Move(Site(), 50, 100);
    for (int step = 0; step < 40; ++step)
        hand.Wheel(-1);
    EXPECT_GE(top(), 40);
    EXPECT_GE(focused(), top() - ManyRecords::Window);  // the nearest one that is loaded

    // The thumb stays where it is dragged, and others are loaded when it is released.
    const int before = top();
    int position = ManyRecords::Window + 2 - page;
    Controller().Scroll(ScrollBarKind::Vertical, ScrollCode::Track, position);
    EXPECT_EQ(position, ManyRecords::Window + 2 - page);
    EXPECT_EQ(top(), before);
    Controller().Scroll(ScrollBarKind::Vertical, ScrollCode::Position, position);
    EXPECT_GT(top(), before);
    Data().SetCustomDataSource(nullptr);
}

TEST_F(Records, OfASourceAreSharedUntilOthersAreTakenOver) {
    const auto other = MakeOwned<TqvGridTableView>();
    other->Assign(*view);
    ListSource source(3);
    other->DataController().SetCustomDataSource(&source);
    for (const char* const text : {"Wu", "Xu", "Yu"})
        other->DataController().SetValue(other->DataController().AppendNewRecord(), 0, Variant::Text(text));

    Data().AssignData(other->DataController());
    EXPECT_EQ(Rows(), "Wu Xu Yu");
    Data().SetValue(1, 0, Variant::Text("Lu"));
    EXPECT_EQ(other->ViewData().GetRecord(1).DisplayText(0), "Lu");
    source.DeleteSourceRecord(100);
    EXPECT_EQ(Rows(), "Lu Yu");
    name->SetIndex(2);
    EXPECT_EQ(Rows(), "Lu Yu");
    source.SetValue(102, 0, Variant::Text("Mu"));
    source.ValueChanged(102, 0);
    EXPECT_EQ(Rows(), "Lu Mu");

    const auto plain = MakeOwned<TqvGridTableView>();
    EXPECT_ANY_THROW(Data().AssignData(plain->DataController()));
    EXPECT_EQ(Rows(), "Lu Mu");
    plain->Assign(*view);
    plain->DataController().SetValue(plain->DataController().AppendNewRecord(), name->Index(), Variant::Text("Zu"));
    Data().AssignData(plain->DataController());
    EXPECT_EQ(Rows(), "Zu");
    EXPECT_EQ(source.All.size(), 2u);
}

}  // namespace
}  // namespace kwv

#include "library/grid/editing/editing_controller.h"
#include "library/grid/table/cell_selection.h"
#include "tests/library/grid/table/input_test.h"

namespace kwv {
namespace {

class RowSelection : public TableInputTest {
protected:
    RowSelection() {
        FillTo(10);
        view->OptionsSelection().SetMultiSelect(true);
    }
};

TEST_F(RowSelection, FollowsClicksAndKeys) {
    ClickRow(2);
    ClickRow(5, Shift::Shift);
    EXPECT_EQ(SelectedRows(), "2-5");
    ClickRow(8, Shift::Ctrl);
    ClickRow(6, Shift::Ctrl | Shift::Shift);
    EXPECT_EQ(SelectedRows(), "2-8");
    EXPECT_TRUE(!IsHighlighted(1, 1) && IsHighlighted(2, 1) && IsHighlighted(8, 1) && !IsHighlighted(9, 1));

    PressAt(50, MiddleOf(3));
    EXPECT_EQ(SelectedRows(), "2-8");
    hand.Release();
    EXPECT_EQ(SelectedRows(), "3");

    Keys({"Ctrl+Down", "Ctrl+Space"});
    EXPECT_EQ(SelectedRows(), "3-4");
    EXPECT_FALSE(Controller().EditingController().IsEditing());
    hand.Type(u"a"_qs);
    ASSERT_TRUE(Controller().EditingController().IsEditing());
    Keys({"Return"});
    EXPECT_EQ(Data().GetDisplayText(4, name->Index()), u"a"_qs);
}

TEST_F(RowSelection, ByKeysAlone) {
    const struct {
        const char *Key, *Selected;
    } steps[] = {
        {"Down", "1"},     {"Shift+Down", "1-2"},     {"Shift+Down", "1-3"}, {"Shift+PgUp", "0-1"}, {"Right", "0-1"},
        {"Up", "0"},       {"Ctrl+Shift+End", "0-9"}, {"Ctrl+Space", "0-8"}, {"Down", "9"},         {"Ctrl+Space", ""},
        {"Shift+Up", "8"}, {"Ctrl+A", "0-9"},         {"Ctrl+Home", "0-9"},  {"Shift+Down", "0-1"},
    };
    for (const auto& [key, selected] : steps) {
        Keys({key});
        EXPECT_EQ(SelectedRows(), selected) << key;
    }
}

TEST_F(RowSelection, APressOnASelectedRowActsOnlyWhenItIsReleasedThere) {
    Keys({"Ctrl+A"});
    hand.Click(Site(), 50, MiddleOf(1), MouseButton::Right);
    hand.Drag(Site(), {50, MiddleOf(2)}, {50, MiddleOf(4)});
    EXPECT_EQ(SelectedRows(), "0-9");
    ClickRow(5, Shift::Ctrl);
    EXPECT_EQ(SelectedRows(), "0-4 6-9");
    hand.Click(Site(), 50, MiddleOf(5), MouseButton::Right);
    EXPECT_EQ(SelectedRows(), "5");
}

TEST_F(RowSelection, KeepsToTheClickedRecordWhenPostingMovesIt) {
    Data().SetRecordCount(5);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    ClickRow(0);
    hand.Type(u"Zed"_qs);
    ClickRow(2);
    EXPECT_EQ(Rows(), "Bo Cy Di Li Zed");
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);
    EXPECT_EQ(SelectedRows(), "1");
}

TEST_F(RowSelection, KeepsToTheClickedRecordWhenAnUntouchedNewOneGoes) {
    Keys({"Down", "Ins"});
    ClickRow(4);
    EXPECT_EQ(Data().RecordCount(), 10);
    EXPECT_EQ(Controller().FocusedRowIndex(), 3);
    EXPECT_EQ(SelectedRows(), "3");
}

TEST_F(RowSelection, AMergedCellStandsForItsFirstRow) {
    city->SetSortOrder(TqvDataSortOrder::Descending);
    city->Options().SetCellMerging(true);
    ClickRow(2, {}, 150);
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);
    EXPECT_EQ(SelectedRows(), "1");
    ClickRow(4, Shift::Ctrl, 150);
    EXPECT_EQ(SelectedRows(), "1 3");
}

// --- blocks of cells

class CellSelection : public TableInputTest {
protected:
    CellSelection() { view->OptionsSelection().SetCellMultiSelect(true); }
};

TEST_F(CellSelection, IsABlockFromTheAnchorToTheFocus) {
    EXPECT_EQ(Copied(), "Name/Li");
    ClickRow(0, {}, 150);
    Keys({"Shift+Right", "Shift+Down"});
    EXPECT_EQ(Copied(), "City|Qty/Wuhan|5/Xian|30");
    EXPECT_TRUE(IsHighlighted(0, 1) && IsHighlighted(0, 2) && IsHighlighted(1, 1) && IsHighlighted(1, 2));
    EXPECT_FALSE(IsHighlighted(0, 0) || IsHighlighted(2, 1));

    hand.Click(Site(), 150, MiddleOf(1), MouseButton::Right);
    EXPECT_EQ(Copied(), "City|Qty/Wuhan|5/Xian|30");
    ClickRow(2, Shift::Shift);
    EXPECT_EQ(Copied(), "Name|City/Li|Wuhan/An|Xian/Bo|Wuhan");
    EXPECT_TRUE(IsHighlighted(0, 0) && !IsHighlighted(0, 2));
    ClickRow(4, Shift::Ctrl);
    Keys({"Right"});
    EXPECT_EQ(Copied(), "City/Yulin");
    EXPECT_FALSE(IsHighlighted(4, 0));

    view->OptionsBehavior().SetFocusCellOnTab(true);
    Keys({"Shift+Tab"});
    EXPECT_EQ(Copied(), "Name/Di");
    Keys({"Ctrl+A"});
    EXPECT_EQ(Controller().Selection().SelectedColumnCount(), 3);
}

TEST_F(CellSelection, FollowsThePressedMouseAndTakesWholeRowsFromTheIndicator) {
    hand.Drag(Site(), {230, MiddleOf(3)}, {150, MiddleOf(2)});
    EXPECT_EQ(Copied(), "City|Qty/Wuhan|20/Xian|1");
    view->OptionsView().SetIndicator(true);
    hand.Drag(Site(), {5, MiddleOf(0)}, {5, MiddleOf(1)});
    EXPECT_EQ(Copied(), "Name|City|Qty/Li|Wuhan|5/An|Xian|30");
}

TEST_F(CellSelection, ReportsEachNewRangeOnceAndOutlivesItsColumns) {
    GridCellSelection& selection = Controller().Selection();
    int changes = 0;
    view->OnSelectionChanged = [&](auto&) { ++changes; };
    selection.SelectColumnRange(qty, city);
    selection.SelectColumnRange(city, nullptr);
    EXPECT_EQ(changes, 1);
    view->OnSelectionChanged = {};

    city->Focus();
    Keys({"Shift+Right"});
    city->SetVisible(false);
    EXPECT_EQ(selection.ColumnSelectionAnchor(), qty);
    Release(qty);
    EXPECT_EQ(selection.ColumnSelectionAnchor(), name);
    EXPECT_EQ(selection.SelectedColumnCount(), 1);
    Controller().ClearSelection();
    EXPECT_FALSE(city->Selected());
}

// --- pull focusing

class PullFocusing : public TableInputTest {
protected:
    PullFocusing() { view->OptionsBehavior().SetPullFocusing(true); }
};

TEST_F(PullFocusing, ScrollsOneRowEvery50MillisecondsAndAppendsNone) {
    FillTo(1000);
    view->OptionsData().SetAppending(true);
    view->OptionsSelection().SetMultiSelect(true);
    PressAt(50, MiddleOf(2));
    hand.Move(Site(), 150, MiddleOf(4));
    EXPECT_TRUE(city->Focused());
    EXPECT_EQ(SelectedRows(), "2-4");

    hand.Move(Site(), 150, 302);
    Wait(49);
    EXPECT_EQ(Controller().TopRowIndex(), 0);
    for (int step = 1; step <= 3; ++step) {
        Wait(step == 1 ? 1 : 50);
        EXPECT_EQ(Controller().TopRowIndex(), step);
    }
    EXPECT_EQ(SelectedRows(), "2-14");

    Controller().SetTopRowIndex(985);
    for (int step = 0; step < 6; ++step)
        Wait(50);
    EXPECT_EQ(SelectedRows(), "2-999");
    EXPECT_EQ(Data().RecordCount(), 1000);

    hand.Move(Site(), 150, 40);
    Wait(50);
    hand.Release();
    Wait(200);
    EXPECT_EQ(SelectedRows(), "2-987");
}

TEST_F(PullFocusing, GoesSidewaysInItsRowAndEndsWithTheView) {
    city->SetWidth(400);
    PressAt(50, MiddleOf(2));
    hand.Move(Site(), 420, MiddleOf(2));
    Wait(50);
    Wait(50);
    EXPECT_TRUE(qty->Focused());
    EXPECT_EQ(Controller().FocusedRowIndex(), 2);

    hand.Move(Site(), -20, MiddleOf(2));
    view->OnFocusedItemChanged = [&](auto&&...) { Release(view); };
    const WeakLink<TqvGridTableView> alive(view);
    Wait(200);
    EXPECT_FALSE(alive);
    hand.Release();
}

}  // namespace
}  // namespace kwv

#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/set/checks/check_box.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/table/cell_selection.h"
#include "tests/library/grid/grid_walk.h"
#include "tests/library/grid/table/input_test.h"

#include <set>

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
    hand.Type(u"a"_s);
    ASSERT_TRUE(Controller().EditingController().IsEditing());
    Keys({"Return"});
    EXPECT_EQ(Data().GetDisplayText(4, name->Index()), u"a"_s);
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

TEST_F(RowSelection, ControlAndSpaceLeaveTheTextAlone) {
    const QString text = Data().GetDisplayText(2, name->Index());
    for (const bool several : {true, false})
        for (const char* const key : {"Ctrl+Space", "Ctrl+Shift+Space"}) {
            view->OptionsSelection().SetMultiSelect(several);
            ClickRow(2);
            Keys({"Esc", key, "Down"});
            EXPECT_EQ(Data().GetDisplayText(2, name->Index()), text) << key << several;
        }
}

// Of Li, An, Bo, Cy and Di, An and Cy are in Xian.
TEST_F(RowSelection, BeginsAtTheSameRecordWhenOtherRowsGo) {
    TqvDataFilterCriteria& filter = Data().Filter();
    ClickRow(3);
    filter.AddCondition(nullptr, city, TqvFilterOperatorKind::NotEqual, u"Wuhan"_s, u"Wuhan"_s);
    filter.SetActive(true);
    Settle();
    EXPECT_EQ(SelectedRows(), "1");
    Keys({"Shift+Down"});
    EXPECT_EQ(SelectedRows(), "1-2");
    filter.SetActive(false);
    Settle();
    Keys({"Shift+Down"});
    EXPECT_EQ(SelectedRows(), "3-5");

    city->SetGroupIndex(0);
    view->ViewData().ExpandAll(Recurse::Yes);
    Data().ChangeFocusedRecordIndex(3);
    Settle();
    Keys({"Up", "Down"});
    Data().ChangeExpanding(0, false, false);
    Settle();
    const int row = Controller().FocusedRowIndex();
    Keys({"Shift+Up"});
    EXPECT_EQ(SelectedRows(), u"%1-%2"_s.arg(row - 1).arg(row).toStdString());
}

TEST_F(RowSelection, GoesToANewRecordHoweverItIsMade) {
    const struct {
        const char* Way;
        std::function<void()> Make;
    } ways[] = {{"Ins", [&] { Keys({"Ins"}); }},
                {"Insert", [&] { Data().Insert(); }},
                {"Append", [&] { Data().Append(); }},
                {"InsertOrAppend", [&] { Controller().InsertOrAppend(NewRecordPlace::AtEnd); }}};
    view->OptionsData().SetDeletingConfirmation(false);
    for (const auto& [way, make] : ways) {
        ClickRow(2);
        make();
        hand.Type(u"new"_s);
        Keys({"Return"});
        const int row = Controller().FocusedRowIndex();
        EXPECT_EQ(SelectedRows(), std::to_string(row)) << way;
        Keys({"Shift+Up"});
        EXPECT_EQ(SelectedRows(), u"%1-%2"_s.arg(row - 1).arg(row).toStdString()) << way;
        Keys({"Shift+Down", "Del"});
        EXPECT_EQ(Data().RecordCount(), 10) << way;
        EXPECT_EQ(Rows().find("new"), std::string::npos) << way;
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

    // Others come above it before the release.
    for (const auto& [keys, selected] : {std::pair(ShiftState(Shift::Ctrl), "7"), {ShiftState(), "4"}}) {
        Wait(1000);
        ClickRow(3);
        ClickRow(6, Shift::Ctrl);
        hand.Keys = keys;
        PressAt(50, MiddleOf(3));
        Data().InsertNewRecord(0);
        hand.Release();
        hand.Keys = {};
        EXPECT_EQ(SelectedRows(), selected);
    }
}

TEST_F(RowSelection, KeepsWhatADoubleClickWithAKeyFinds) {
    const auto double_click = [&](int row, ShiftState keys) {
        hand.Keys = keys;
        hand.DoubleClick(Site(), 50, MiddleOf(row));
        hand.Keys = {};
    };
    ClickRow(2);
    double_click(5, Shift::Ctrl);
    EXPECT_EQ(SelectedRows(), "2 5");
    double_click(7, Shift::Shift);
    EXPECT_EQ(SelectedRows(), "5-7");
}

// As when mail arrives while somebody marks some.
TEST_F(RowSelection, FollowsAClickDuringWhichOthersComeAboveTheRecord) {
    const auto click = [&](int row, ShiftState keys) {
        hand.Keys = keys;
        PressAt(50, MiddleOf(row));
        Data().InsertNewRecord(0);
        Settle();
        hand.Release();
        hand.Keys = {};
    };
    Keys({"Ctrl+A"});
    click(5, Shift::Ctrl);
    EXPECT_EQ(SelectedRows(), "1-5 7-10");
    click(3, {});
    EXPECT_EQ(SelectedRows(), "4");
}

// Otherwise the next record would go along with those that are marked after it.
TEST_F(RowSelection, IsEmptyAfterDeleting) {
    ClickRow(2);
    Keys({"Del"});
    EXPECT_EQ(SelectedRows(), "");
    Keys({"Shift+Down", "Del"});
    EXPECT_EQ(SelectedRows(), "");
    EXPECT_EQ(Data().RecordCount(), 7);
}

TEST_F(RowSelection, KeepsToTheClickedRecordWhenPostingMovesIt) {
    Data().SetRecordCount(5);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    ClickRow(0);
    hand.Type(u"Zed"_s);
    ClickRow(2);
    EXPECT_EQ(Rows(), "Bo Cy Di Li Zed");
    EXPECT_EQ(Controller().FocusedRowIndex(), 1);
    EXPECT_EQ(SelectedRows(), "1");

    // The editor of a check box takes the mouse over as it is pressed.
    TqvGridColumn& paid = AddColumn("Paid", 60, TqvBooleanValueType);
    paid.UseProperties<TqvCheckBoxProperties>();
    for (int record = 0; record < 5; ++record)
        Data().SetValue(record, paid.Index(), false);
    name->SetSortOrder(TqvDataSortOrder::None);
    paid.SetSortOrder(TqvDataSortOrder::Ascending);
    Settle();
    view->OptionsBehavior().SetImmediateEditor(true);
    for (const int row : {0, 2})
        ClickRow(row, {}, 294);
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

// --- any clicks and keys, beside a plain model

class RowSelectionWalk : public GridWalk<TableInputTest> {
protected:
    void Begin(int seed) {
        BeginWalk(seed);
        FillTo(10);
        view->OptionsSelection().SetMultiSelect(true);
        view->OptionsData().SetEditing(false);
        focus_ = anchor_ = 0;
        selected_ = {0};
        Keys({"Ctrl+Home", "Up"});
    }

    void TakeStep() {
        const bool has_shift = Noted("| shift", OneIn(3)), has_ctrl = Noted("ctrl", OneIn(3));
        const QString held = (has_ctrl ? u"Ctrl+"_s : QString()) + (has_shift ? u"Shift+"_s : QString());
        const int row = Noted("row", Below(10));
        switch (Noted("step", Below(6))) {
            case 0: hand.Key(held + u"Up"_s); return MoveByKey(std::max(focus_ - 1, 0), has_shift, has_ctrl);
            case 1: hand.Key(held + u"Down"_s); return MoveByKey(std::min(focus_ + 1, 9), has_shift, has_ctrl);
            case 2: Keys({"Ctrl+Space"}); return Toggle(focus_);
            case 3:  // a new record goes again when another one is clicked
                if (row == focus_)
                    return;
                Keys({"Ins"});
                ClickRow(row < focus_ ? row : row + 1);
                return Move(row, false, false);
            default:
                ClickRow(row, (has_shift ? Shift::Shift : ShiftState()) | (has_ctrl ? Shift::Ctrl : ShiftState()));
                Wait(1000);  // or two clicks would be a double one
                return Click(row, has_shift, has_ctrl);
        }
    }

    void ExpectAsInModel() const {
        std::set<int> selected;
        for (int row = 0; row < Data().RowCount(); ++row)
            if (Data().IsRowSelected(row))
                selected.insert(row);
        ASSERT_EQ(Controller().FocusedRowIndex(), focus_) << trace;
        ASSERT_EQ(selected, selected_) << trace;
    }

private:
    void Move(int row, bool extends, bool keeps) {
        focus_ = row;
        anchor_ = extends && anchor_ >= 0 ? anchor_ : row;
        if (!keeps)
            selected_.clear();
        for (int each = std::min(anchor_, row); each <= std::max(anchor_, row); ++each)
            selected_.insert(each);
    }
    void MoveByKey(int row, bool has_shift, bool has_ctrl) {
        if (has_shift || !has_ctrl)
            return Move(row, has_shift, false);
        focus_ = anchor_ = row;
    }
    void Click(int row, bool has_shift, bool has_ctrl) {
        if (has_shift || !has_ctrl)
            return Move(row, has_shift, has_ctrl);
        focus_ = anchor_ = row;
        Toggle(row);
    }
    void Toggle(int row) {
        if (selected_.erase(row) == 0)
            selected_.insert(row);
        else if (anchor_ == row)
            anchor_ = -1;
    }

    int focus_ = 0, anchor_ = 0;
    std::set<int> selected_;
};

TEST_F(RowSelectionWalk, FollowsTheModel) {
    for (const int seed : Seeds()) {
        Begin(seed);
        for (int step = 0; step < 40; ++step) {
            TakeStep();
            ASSERT_NO_FATAL_FAILURE(ExpectAsInModel()) << "seed " << seed;
        }
    }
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

    view->OptionsBehavior().SetFocusCellOnCycle(true);  // which a block doesn't follow
    Keys({"Shift+Left", "Shift+Left"});
    EXPECT_EQ(Copied(), "Name|City/Di|Yulin");
    Keys({"Right"});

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

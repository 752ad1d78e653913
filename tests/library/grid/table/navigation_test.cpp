#include "library/grid/layout/table_view_info.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_selection.h"
#include "tests/library/grid/sample_grid.h"

#include <QWheelEvent>

namespace kwv {
namespace {

class Navigation : public SampleGrid {
protected:
    struct Step {
        const char* Key;
        int Top, Row;
    };
    void Walk(std::initializer_list<Step> steps) {
        for (const Step& step : steps) {
            hand.Key(step.Key);
            EXPECT_EQ(Controller().TopRowIndex(), step.Top) << step.Key;
            EXPECT_EQ(Controller().FocusedRowIndex(), step.Row) << step.Key;
        }
    }
    void UseTenColumns() {
        qty->SetWidth(100);
        while (view->ColumnCount() < 10)
            AddColumn("More");
    }
    TqvScrollBar& Bar(ScrollBarKind kind) { return *Site().ScrollBar(kind); }
};

TEST(FindNextIndex, TriesEachIndexOnceWhateverTheStart) {
    using enum Way;
    const struct {
        int From;
        Way Towards;
        Cycle Cycles;
        std::vector<int> Tried;
    } cases[] = {
        {-1, Forward, Cycle::No, {0, 1, 2}},  {1, Forward, Cycle::No, {2}},
        {1, Forward, Cycle::Yes, {2, 0, 1}},  {1, Backward, Cycle::Yes, {0, 2, 1}},
        {-1, Backward, Cycle::No, {}},        {-1, Backward, Cycle::Yes, {2, 1, 0}},
        {7, Forward, Cycle::Yes, {0, 1, 2}},  {7, Backward, Cycle::No, {2, 1, 0}},
        {-9, Forward, Cycle::Yes, {0, 1, 2}},
    };
    for (const auto& one : cases) {
        std::vector<int> tried;
        const auto refuse = [&](int index) {
            tried.push_back(index);
            return false;
        };
        EXPECT_EQ(FindNextIndex(one.From, 3, one.Towards, one.Cycles, refuse).Index, -1);
        EXPECT_EQ(tried, one.Tried) << "from " << one.From;
    }
}

TEST_F(Navigation, KeysAndWheelMoveThroughAThousandRecords) {
    FillTo(1000);
    EXPECT_EQ(Controller().LastVisibleRowIndex(), 11);
    EXPECT_EQ(Bar(ScrollBarKind::Vertical).PageSize(), 12);
    Walk({{"PgDown", 0, 11},
          {"PgDown", 11, 22},
          {"Down", 12, 23},
          {"Up", 12, 22},
          {"PgUp", 12, 12},
          {"PgUp", 1, 1},
          {"PgUp", 0, 0},
          {"Up", 0, 0},
          {"Ctrl+End", 988, 999},
          {"Down", 988, 999},
          {"PgDown", 988, 999},
          {"Ctrl+Home", 0, 0},
          {"PgDown", 0, 11},
          {"PgDown", 11, 22},
          {"PgUp", 11, 11},
          {"PgUp", 0, 0}});

    hand.Move(Site(), 50, 100);
    hand.Wheel(-1);
    EXPECT_EQ(Controller().TopRowIndex(), 3);
    EXPECT_EQ(Bar(ScrollBarKind::Vertical).Position(), 3);
    EXPECT_EQ(HitAt(50, 50).RowIndex, 3);
    Walk({{"Down", 1, 1}});

    const auto lose = [&](int row, int count = 1) {  // somebody else deletes it, and others before it
        Controller().SetFocusedRowIndex(row);
        {
            const Updating update(Data());
            for (int deleted = 0; deleted < count; ++deleted)
                Data().DeleteRecordAt(row - deleted);
        }
        EXPECT_EQ(Controller().FocusedRowIndex(), -1);
    };
    lose(505);
    Walk({{"Down", 494, 505}});
    lose(505);
    Walk({{"Up", 494, 504}});
    lose(505, 4);
    Walk({{"Down", 494, 502}});
    lose(505, 4);
    Walk({{"Up", 494, 501}});
    lose(505);
    Data().DeleteRecordAt(20);
    Walk({{"Down", 494, 504}});
    lose(Data().RowCount() - 1);
    Walk({{"Down", 975, 986}});
    lose(0);
    Walk({{"Up", 0, 0}});
}

TEST_F(Navigation, TheLastPageIsFullWhateverTheHeightsOfItsRows) {
    FillTo(200);
    city->SetGroupIndex(0);
    view->ViewData().ExpandAll(Recurse::Yes);
    const int last = Data().RowCount() - 1;
    for (const int height : {20, 33}) {
        view->OptionsView().SetDataRowHeight(height);
        Controller().SetTopRowIndexChecked(last);
        EXPECT_EQ(Controller().LastVisibleRowIndex(), last);
        EXPECT_FALSE(Controller().CanScrollInDirection(ScrollDirection::Down));
        Controller().ScrollInDirection(ScrollDirection::Up);
        EXPECT_LT(Controller().LastVisibleRowIndex(), last);
    }
}

TEST_F(Navigation, TheTopRowFollowsWhenRecordsGoOrRoomComes) {
    FillTo(100);
    Walk({{"Ctrl+End", 88, 99}});
    grid->SetHeight(340);
    EXPECT_EQ(Controller().TopRowIndex(), 86);
    Data().SetRecordCount(20);
    EXPECT_EQ(Controller().TopRowIndex(), 6);
    Data().SetRecordCount(0);
    Walk({{"PgDown", -1, -1}, {"PgUp", -1, -1}, {"Down", -1, -1}, {"Ctrl+End", -1, -1}});
    FillTo(1);
    EXPECT_EQ(HitAt(50, 50).RowIndex, 0);
}

TEST_F(Navigation, TheViewFollowsAChangedRecordToItsNewRow) {
    FillTo(1000);
    qty->SetSortOrder(TqvDataSortOrder::Ascending);
    Controller().SetFocusedRowIndex(0);
    qty->Focus();
    hand.Type("9999");
    Walk({{"Down", 988, 999}});  // it has become the last, so the step ends there

    Controller().SetTopRowIndex(500);
    for (const int value : {300, 505, 9999}) {
        Data().SetValue(Data().GetFocusedRecordIndex(), qty->Index(), value);
        Settle();
        EXPECT_EQ(Controller().TopRowIndex(), 500) << "who reads elsewhere isn't called back by new values";
    }
}

TEST_F(Navigation, TheFocusedColumnIsScrolledIntoView) {
    FillTo(1000);
    UseTenColumns();
    hand.Key("End");
    EXPECT_EQ(Controller().FocusedItemIndex(), 9);
    EXPECT_EQ(Controller().LeftPos(), 617);
    EXPECT_EQ(Bar(ScrollBarKind::Horizontal).Position(), 617);
    for (int step = 0; step < 3; ++step)
        hand.Key("Left");
    EXPECT_EQ(Controller().LeftPos(), 600);

    view->Column(7).SetWidth(500);
    hand.Key("Right");
    EXPECT_EQ(Controller().LeftPos(), 700) << "a column wider than the view shows its left edge";
    while (view->ColumnCount() > 3)
        Release(&view->Column(3));
    EXPECT_EQ(Controller().LeftPos(), 0);
}

// By a wheel that tilts, or by two fingers, which make small steps and never go quite straight.
TEST_F(Navigation, ColumnsFollowASidewaysTurnOfTheWheel) {
    FillTo(1000);
    UseTenColumns();
    hand.Move(Site(), 50, 100);
    const std::pair<QPoint, int> turns[] = {{{-240, 0}, 60}, {{-60, 9}, 60}, {{-60, -9}, 90}, {{120, 0}, 60}};
    for (const auto& [angle, left] : turns) {
        const QPoint at = Desk::Get().Pointer().ToQt();
        QWheelEvent turn(form->Widget()->mapFromGlobal(at), at, {}, angle, {}, {}, Qt::NoScrollPhase, false);
        QCoreApplication::sendEvent(form->Widget(), &turn);
        EXPECT_EQ(Controller().LeftPos(), left) << angle.x();
    }
    EXPECT_EQ(Controller().TopRowIndex(), 0);
}

TEST_F(Navigation, WithoutCellSelectTheArrowsScrollAndHomeAndEndGoByRows) {
    UseTenColumns();
    view->OptionsSelection().SetCellSelect(false);
    Walk({{"Right", 0, 0}, {"Right", 0, 0}, {"Left", 0, 0}, {"End", 0, 4}, {"Home", 0, 0}});
    EXPECT_EQ(Controller().LeftPos(), 10);
}

TEST_F(Navigation, RowsAndColumnsThatRefuseTheFocusAreSkipped) {
    view->OnCanFocusRecord = [](auto&, TqvCustomGridRecord& record, bool& allow) { allow = record.Index() % 3 != 1; };
    city->Options().SetFocusing(false);
    view->OptionsBehavior().SetFocusCellOnCycle(true);
    Click(50, 75);
    EXPECT_EQ(Controller().FocusedRowIndex(), 0);

    Walk({{"Right", 0, 0}});
    EXPECT_EQ(Controller().FocusedColumn(), qty);
    Walk({{"Right", 0, 2}});
    EXPECT_EQ(Controller().FocusedColumn(), name);
    Walk({{"Left", 0, 0}, {"Ctrl+End", 0, 3}, {"Right", 0, 3}});
    EXPECT_EQ(Controller().FocusedColumn(), qty);
    EXPECT_TRUE(Controller().IsAtLastRecord());
    EXPECT_FALSE(Controller().IsAtFirstRecord());
}

TEST_F(Navigation, KeysExpandAndCollapseGroups) {
    city->SetGroupIndex(0);
    qty->SetGroupIndex(1);
    view->ViewData().CollapseAll(Recurse::Yes);
    hand.Key("Home");
    const std::pair<int, const char*> steps[] = {
        {VK_RIGHT, "[Wuhan] [5] [20] [Xian] [Yulin]"},          {VK_SUBTRACT, "[Wuhan] [Xian] [Yulin]"},
        {VK_MULTIPLY, "[Wuhan] [5] Li [20] Bo [Xian] [Yulin]"}, {VK_LEFT, "[Wuhan] [Xian] [Yulin]"},
        {VK_ADD, "[Wuhan] [5] Li [20] Bo [Xian] [Yulin]"},
    };
    for (const auto& [key, rows] : steps) {
        Site().Perform(WM_KEYDOWN, key);
        EXPECT_EQ(Rows(), rows) << key;
    }
}

TEST_F(Navigation, AMoveBeginsAtTheGivenRowWhileNothingIsTyped) {
    Data().Edit();
    Controller().FocusNextRecord(2, Way::Forward);
    EXPECT_EQ(Controller().FocusedRowIndex(), 3);
}

TEST_F(Navigation, EventsTellOfEachMoveOnce) {
    const auto name_of = [](TqvCustomGridRecord* record) {
        return record ? record->DisplayText(0).toStdString() : "none";
    };
    view->OnFocusedRecordChanged = [&](auto&, auto* previous, auto* focused, bool) {
        log.push_back(name_of(previous) + " to " + name_of(focused));
    };
    view->OnFocusedItemChanged = [&](auto&, auto* previous, auto* focused) {
        log.push_back((previous->Caption() + " to " + focused->Caption()).toStdString());
    };
    Click(150, 75);
    EXPECT_EQ(TakeLog(), (Log{"Li to An", "Name to City"}));
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    EXPECT_EQ(TakeLog(), Log{"An to An"});
    Data().DeleteFocused();  // the next record comes into its row
    EXPECT_EQ(TakeLog(), Log{"none to Bo"});
    hand.Key(u"Ins"_s);
    EXPECT_EQ(TakeLog(), Log{"Bo to "});
}

TEST_F(Navigation, TheThumbEndsAtTheLastPageWhetherItsRowsAreHigherOrLower) {
    FillTo(60);
    for (const auto& [height_behind_30, last_top] : {std::pair(49, 55), std::pair(11, 39)}) {
        view->OnGetCellHeight = [own = height_behind_30](auto&, auto& record, auto&, auto&, int& height) {
            height = record.Index() < 30 ? 19 : own;
        };
        Controller().SetTopRowIndex(0);
        view->Changed(TqvViewChangeKind::Size);
        int position = 60 - view->ViewInfo().VisibleRecordCount();
        Controller().Scroll(ScrollBarKind::Vertical, ScrollCode::Track, position);
        EXPECT_EQ(Controller().TopRowIndex(), last_top);
    }
}

TEST_F(Navigation, AColumnThatIsFocusedDuringAnUpdateIsScrolledIntoView) {
    while (view->ColumnCount() < 10)
        AddColumn("More");
    {
        const Updating update(*view);
        view->Column(5).Focus();
        view->Column(6).Focus();
    }
    EXPECT_EQ(Controller().LeftPos(), 664 - 400);
    {
        const Updating update(*grid);
        AddRecord("Ed", "Zibo", 1);
        name->Focus();
    }
    EXPECT_EQ(Controller().LeftPos(), 0);
}

// Twelve rows fill the view exactly, but the last one has the closing line too.
TEST_F(Navigation, PageDownReachesTheLastRowBetweenVerticalGridLines) {
    FillTo(30);
    view->OptionsView().SetGridLines(TqvGridLines::Vertical);
    grid->SetHeight(48 + 12 * 20);
    for (int page = 0; page < 4; ++page)
        hand.Key(u"PgDown"_s);
    EXPECT_EQ(Controller().FocusedRowIndex(), 29);
}

TEST_F(Navigation, AStepFromAGroupToItsFirstRecordIsToldAsOneToAnotherRow) {
    city->SetGroupIndex(0);
    view->ViewData().ExpandAll(Recurse::Yes);
    Controller().SetFocusedRowIndex(0);
    std::vector<std::pair<int, int>> moves;
    view->OnFocusedRecordChanged = [&](auto&, TqvCustomGridRecord* previous, TqvCustomGridRecord* focused, bool) {
        moves.emplace_back(previous->Index(), focused->Index());
    };
    hand.Key(u"Down"_s);
    qty->SetSortOrder(TqvDataSortOrder::Descending);  // Li only changes places with Bo
    EXPECT_THAT(moves, testing::ElementsAre(std::pair(0, 1), std::pair(2, 2)));
    view->OnFocusedRecordChanged = {};
}

}  // namespace
}  // namespace kwv

#include "library/grid/options/item_options.h"
#include "library/grid/options/options_customize.h"
#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

class HeaderClick : public SampleGrid {
protected:
    // The columns are 100 wide, and each level of groups moves them to the right.
    void ClickHeader(const TqvGridColumn* column, ShiftState keys = {}) {
        Click(column->VisibleIndex() * 100 + 40, Data().Grouping().Count() > 1 ? 48 : 40, keys);
    }
};

TEST_F(HeaderClick, SortsTurnsAddsAndTakesAwayWhileTheFocusStaysWithItsRecord) {
    const struct {
        const TqvGridColumn* Column;
        ShiftState Keys;
        const char* Rows;
    } clicks[] = {
        {qty, {}, "Cy Li Di Bo An"},           {qty, {}, "An Bo Di Li Cy"},           {city, {}, "Li Bo An Cy Di"},
        {qty, Shift::Shift, "Li Bo Cy An Di"}, {city, Shift::Ctrl, "Cy Li Di Bo An"},
    };
    for (const auto& click : clicks) {
        ClickHeader(click.Column, click.Keys);
        EXPECT_EQ(Rows(), click.Rows);
        EXPECT_EQ(Controller().FocusedRecord()->DisplayText(0), "Li");
        EXPECT_EQ(Controller().HeaderPressedColumn(), nullptr);
    }
}

TEST_F(HeaderClick, HoldsOnceAHandlerThatHasFailedWorksAgain) {
    bool fails = true;
    Data().SetOnCompare([&](auto&, int, int, int, const Variant& a, const Variant& b, int& compare) {
        if (fails)
            throw Exception(u"no connection"_s);
        compare = a.ToString().compare(b.ToString());
    });
    ClickHeader(name);
    EXPECT_EQ(std::exchange(errors, {}), Log{"no connection"});
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    fails = false;
    Data().Refresh();
    EXPECT_EQ(Rows(), "An Bo Cy Di Li");
    EXPECT_EQ(name->SortOrder(), TqvDataSortOrder::Ascending);
}

TEST_F(HeaderClick, BringsTheFocusedRecordIntoView) {
    FillTo(1000);
    ClickHeader(qty);
    ClickHeader(qty);
    EXPECT_GT(Controller().FocusedRowIndex(), 990);
    EXPECT_TRUE(Controller().FocusedRecord()->Visible());
}

TEST_F(HeaderClick, IsToldAtThePressAndSortsNeitherAfterAMoveNorAColumnThatRefuses) {
    view->OnColumnHeaderClick = [&](auto&, TqvGridColumn& column) { log.push_back(column.Caption().toStdString()); };
    hand.Move(Site(), 240, 40);
    hand.Press();
    EXPECT_EQ(TakeLog(), Log{"Qty"});
    EXPECT_EQ(Controller().HeaderPressedColumn(), qty);
    hand.Move(Site(), 220, 40);
    hand.Release();
    city->Options().SetSorting(false);
    ClickHeader(city);
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
}

TEST_F(HeaderClick, WithGroupBySortingTheFirstSortedColumnIsTheGroupedOne) {
    view->OptionsCustomize().SetGroupBySorting(true);
    ClickHeader(city);
    ClickHeader(qty, Shift::Shift);
    EXPECT_EQ(city->GroupIndex(), 0);
    EXPECT_EQ(view->GroupedColumnCount(), 1);

    ClickHeader(city, Shift::Ctrl);
    EXPECT_EQ(city->SortOrder(), TqvDataSortOrder::None);
    EXPECT_EQ(qty->GroupIndex(), 0);

    qty->SetVisible(false);
    ClickHeader(name);
    EXPECT_EQ(name->GroupIndex(), 0);
    EXPECT_EQ(view->GroupedColumnCount(), 1);
    EXPECT_TRUE(qty->Visible());
}

}  // namespace
}  // namespace kwv

#include "tests/library/grid/sample_grid.h"

namespace kwv {
namespace {

using ViewItems = SampleGrid;

TEST_F(ViewItems, AMovedColumnTakesItsValuesAndItsSortingAlong) {
    qty->SetSortOrder(TqvDataSortOrder::Descending);
    name->SetIndex(99);
    qty->SetIndex(-5);
    EXPECT_THAT(view->VisibleItems(), testing::ElementsAre(qty, city, name));
    EXPECT_EQ(Rows(), "An Bo Di Li Cy");
    EXPECT_EQ(&view->SortedItem(0), qty);
    EXPECT_EQ(HitAt(10, 50).Item, qty);
}

TEST_F(ViewItems, TheFocusLeavesAColumnThatIsHiddenOrReleased) {
    Controller().SetFocusedItem(city);
    city->SetVisible(false);
    EXPECT_EQ(Controller().FocusedColumn(), qty);
    Release(qty);
    EXPECT_EQ(Controller().FocusedColumn(), name);
    name->SetVisible(false);
    EXPECT_EQ(Controller().FocusedColumn(), nullptr);
    city->SetVisible(true);
    EXPECT_EQ(Controller().FocusedColumn(), city);
}

TEST_F(ViewItems, OnlyTheLastIDIsGivenOutAgain) {
    Release(name);
    EXPECT_EQ(AddColumn("A").ID(), 3);
    Release(view->FindItemByID(3));
    EXPECT_EQ(AddColumn("B").ID(), 3);
    view->ClearItems();
    EXPECT_EQ(AddColumn("C").ID(), 0);
}

TEST_F(ViewItems, AssignMatchesColumnsByIDAndGroupsThemInTheSourcesOrder) {
    const auto source = MakeOwned<TqvGridTableView>();
    source->Assign(*view);
    source->CreateColumn().SetCaption("New");
    Release(&source->Column(1));
    source->Column(0).SetIndex(1);
    for (const int index : {2, 0, 1})
        source->Column(index).SetGroupIndex(source->GroupedColumnCount());

    const WeakLink<TqvGridColumn> surplus = city;
    view->Assign(*source);
    EXPECT_FALSE(surplus);
    ASSERT_EQ(view->ColumnCount(), 3);
    EXPECT_EQ(&view->Column(1), name);
    EXPECT_EQ(Data().GetDisplayText(1, name->Index()), "An");
    for (int level = 0; level < 3; ++level)
        EXPECT_EQ(view->GroupedColumn(level).Caption(), source->GroupedColumn(level).Caption());
}

TEST_F(ViewItems, ThoseNamedAfterTheViewAreRenamedWithIt) {
    view->SetName(u"People"_s);
    name->SetName(u"PeopleName"_s);
    city->SetName(u"Town"_s);
    view->SetName(u"Staff"_s);
    EXPECT_EQ(name->Name(), "StaffName");
    EXPECT_EQ(city->Name(), "Town");
}

}  // namespace
}  // namespace kwv

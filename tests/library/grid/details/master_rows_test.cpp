// Where details stand, and how focus and scrolling pass through them.
#include "library/data/controller/filtering/data_filter.h"
#include "library/editors/text/text_edit.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_selection.h"
#include "library/grid/options/special_row_options.h"
#include "tests/library/grid/details/sample_details.h"

namespace kwv {
namespace {

using MasterRows = SampleDetails;
using ::testing::ElementsAre;
constexpr ScrollBarKind Vertical = ScrollBarKind::Vertical, Horizontal = ScrollBarKind::Horizontal;

TEST_F(MasterRows, ShowTheirDetailBelowTheCells) {
    Click(8, 58);
    TqvGridSite& window = Detail(Li).Site();
    EXPECT_EQ(DetailsSite(0).Bounds(), (TRect{17, 68, 400, 146}));
    EXPECT_EQ(window.BoundsRect(), (TRect{18, 69, 399, 145}));
    EXPECT_EQ(window.Parent(), &Site());
    EXPECT_EQ(RowLayout(1).Bounds().Top, 146);
    EXPECT_EQ(ColorAt(399, 100), ColorToRGB(clBtnText));
    EXPECT_FALSE(window.IsScrollBarVisible(Vertical));
    EXPECT_EQ(HitAt(30, 110).Record(), &Detail(Li).ViewData().GetRecord(1));
    EXPECT_EQ(HitAt(30, 110).Record()->ParentRecord(), &view->ViewData().GetRecord(0));
    EXPECT_EQ(orders->Clones().size(), 1u);

    for (TqvGridLevel* const level : {view->Level(), orders->Level()}) {
        level->SetMaxDetailHeight(50);
        EXPECT_EQ(RowLayout(1).Bounds().Top, 118);
        EXPECT_TRUE(window.IsScrollBarVisible(Vertical));
        EXPECT_TRUE(RowLayout(0).GetFullyVisible());
        level->SetMaxDetailHeight(0);
    }

    Click(8, 58);
    EXPECT_EQ(RowLayout(1).Bounds().Top, 68);
    EXPECT_FALSE(window.HandleAllocated());
}

TEST_F(MasterRows, FollowTheSizeOfTheirDetail) {
    Expand(Li);
    TqvGridTableView& detail = Detail(Li);
    const auto height = [&] { return DetailsSite(0).Bounds().Height(); };
    Fill(detail, 5);
    EXPECT_EQ(height(), 118);

    Fill(detail, 50);
    detail.Controller().SetTopRowIndexChecked(30);
    EXPECT_EQ(DetailsSite(0).Bounds().Bottom, view->ViewInfo().GetContentBounds().Bottom);
    Fill(detail, 3);
    EXPECT_EQ(height(), 78);
    EXPECT_EQ(detail.Controller().TopRowIndex(), 0);

    detail.Column(0).SetWidth(400);
    EXPECT_TRUE(detail.Site().IsScrollBarVisible(Horizontal));
    EXPECT_FALSE(detail.Site().IsScrollBarVisible(Vertical));
    EXPECT_EQ(height(), 78 + detail.ViewInfo().HScrollBarHeight());

    name->SetWidth(600);
    Controller().SetLeftPos(50);
    EXPECT_EQ(detail.Site().Left(), 18);
}

TEST_F(MasterRows, LetTheArrowKeysWalkThroughTheirDetails) {
    Expand(Li);
    int keys = 0;
    view->OnKeyDown = orders->OnKeyDown = [&](TWinControl&, int&, ShiftState) { ++keys; };
    EXPECT_THAT(FocusAfterEach("Down", 4), ElementsAre("Li a", "Li b", "Li c", "An"));
    EXPECT_THAT(FocusAfterEach("Up", 5), ElementsAre("Li c", "Li b", "Li a", "Li", "Li"));
    EXPECT_EQ(keys, 9);
    EXPECT_THAT(FocusAfterEach("Shift+Down", 1), ElementsAre("An"));

    orders->NewItemRow().SetVisible(true);
    Expand(An);
    EXPECT_THAT(FocusAfterEach("Down", 2), ElementsAre("An *", "Bo"));
    EXPECT_THAT(FocusAfterEach("Up", 2), ElementsAre("An *", "An"));
}

TEST_F(MasterRows, ScrollUpWhenTheFocusEntersADetailOfTheirDetailThatHasNoRoom) {
    AddLevel(*orders->Level(), u"&Parts"_s);
    Fill(Detail(Cy), 2);
    Expand(Cy);
    TqvGridTableView& parts = DetailOf(Detail(Cy), 0);
    Fill(parts, 2);
    Detail(Cy).Details().Expand(0, Recurse::No);
    grid->SetHeight(170);
    Settle();

    Detail(Cy).Controller().SetFocusedRowIndex(0);
    EXPECT_EQ(Controller().TopRowIndex(), 0);
    hand.Key(u"Down"_s);
    EXPECT_EQ(Focus(), "Cy a a");
    EXPECT_EQ(Controller().TopRowIndex(), 3);
    EXPECT_GE(parts.Site().Height(), 16 + 20);
}

TEST_F(MasterRows, PassTheSelectionOnWithTheFocus) {
    view->OptionsSelection().SetMultiSelect(true);
    orders->OptionsSelection().SetMultiSelect(true);
    Expand(Li);
    Controller().SetFocusedRowIndex(An);
    Data().SelectFocusedRowOnly();
    hand.Key(u"Up"_s);
    EXPECT_EQ(Controller().SelectedRecordCount(), 0);
    EXPECT_TRUE(Detail(Li).DataController().IsRowSelected(2));
    hand.Key(u"Down"_s);
    EXPECT_EQ(Detail(Li).Controller().SelectedRecordCount(), 0);
    EXPECT_TRUE(Data().IsRowSelected(An));
}

TEST_F(MasterRows, FollowAClickInTheirDetail) {
    Expand(Li);
    Controller().SetFocusedRowIndex(Bo);
    view->OnCellClick = orders->OnCellClick = [&](TqvCustomGridTableView& sender, auto&&...) {
        log.push_back(sender.IsClone() ? "detail" : "master");
    };
    Click(40, 115);
    EXPECT_EQ(Focus(), "Li b");
    Click(40, 155);
    EXPECT_EQ(Focus(), "An");
    EXPECT_THAT(log, ElementsAre("detail", "master"));
}

// The click posts a record above, which goes to its place far below. So the detail moves up by a row.
TEST_F(MasterRows, TakeAClickAlongThatMovesTheirDetail) {
    FillTo(50);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    Expand(Li);
    TqvGridTableView& detail = Detail(Li);
    detail.NewItemRow().SetVisible(true);
    Settle();
    const auto click_after_a_change = [&](int y, bool twice = false) {
        Controller().SetFocusedRowIndex(0);
        name->SetEditValue(u"Zo"_s);
        Settle();
        const int top = detail.Site().Top();
        twice ? hand.DoubleClick(detail.Site(), 100, y) : hand.Click(detail.Site(), 100, y);
        EXPECT_LT(detail.Site().Top(), top);
    };
    click_after_a_change(detail.ViewInfo().RecordsViewInfo().Item(1).Bounds().Top + 9);
    EXPECT_EQ(Focus(), "Li b");
    EXPECT_EQ(detail.Controller().FocusedItem(), &detail.Column(1));
    click_after_a_change(detail.ViewInfo().RecordsViewInfo().Item(0).Bounds().Top - 15);
    EXPECT_EQ(Focus(), "Li *");
    click_after_a_change(detail.ViewInfo().RecordsViewInfo().Item(2).Bounds().Top + 9, true);
    EXPECT_EQ(Focus(), "Li c") << "though the next row of the master lies below the mouse by the second click";
    click_after_a_change(8);
    EXPECT_EQ(detail.Column(1).SortOrder(), TqvDataSortOrder::Ascending);
}

// A record that goes to a place above, behind which another detail stands, would push this one out of view.
TEST_F(MasterRows, StayInPlaceBelowAClickInTheirDetail) {
    FillTo(50);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    Fill(Detail(Cy), 6);
    Expand(Cy);
    Expand(Li);
    Controller().SetFocusedRowIndex(5);
    Controller().SetTopRowIndex(3);
    name->SetEditValue(u"Aa"_s);
    Settle();
    TqvGridTableView& detail = Detail(Li);
    const int top = detail.Site().Top();
    hand.Click(detail.Site(), 100, detail.ViewInfo().RecordsViewInfo().Item(2).Bounds().Top + 9);
    EXPECT_EQ(Focus(), "Li c");
    EXPECT_EQ(detail.Controller().FocusedItem(), &detail.Column(1));
    EXPECT_EQ(detail.Site().Top(), top);
}

// Its record is the posted one, and goes out of view with it for a moment.
TEST_F(MasterRows, ComeBackWithTheDetailThatWasClicked) {
    FillTo(50);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    for (const int record : {An, Bo, Cy, Di, Li}) {
        TqvGridTableView& detail = Detail(record);
        Fill(detail, 3);
        Expand(record);
        Controller().SetTopRowIndex(0);
        Controller().SetFocusedRowIndex(Data().GetRowIndexByRecordIndex(record, false));
        hand.Key(u"F2"_s);
        hand.Key(u"Ctrl+A"_s);
        hand.Type(u"zz"_s);
        hand.Click(detail.Site(), 100, detail.ViewInfo().RecordsViewInfo().Item(2).Bounds().Top + 9);
        EXPECT_EQ(Focus(), "zz c");
        EXPECT_EQ(detail.Controller().FocusedItem(), &detail.Column(1));
        Data().SetValue(record, name->Index(), u"A"_s);
    }
}

// The same with their buttons. The posted record may go out of view, but not the pressed row.
TEST_F(MasterRows, OpenAndCloseInViewWhileAnotherIsPosted) {
    FillTo(50);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    Settle();
    for (const bool opens : {true, false}) {
        Controller().SetTopRowIndex(0);
        Controller().SetFocusedRowIndex(0);
        name->SetEditValue(u"Zo"_s);
        Settle();
        Click(8, RowLayout(Data().GetRowIndexByRecordIndex(Cy, false)).Bounds().Top + 10);
        EXPECT_FALSE(Data().IsEditing());
        EXPECT_EQ(Controller().TopRowIndex(), 0);
        EXPECT_EQ(view->Details().IsExpanded(Cy), opens);
    }
}

TEST_F(MasterRows, KeepTheEditorOfADetailThatIsScrolledAway) {
    FillTo(1000);
    Expand(Li);
    Fill(Detail(An), 1);
    Expand(An);
    TqvGridTableView& detail = Detail(Li);
    Click(40, 115);
    hand.Key(u"Ctrl+A"_s);
    hand.Type(u"typed"_s);

    Controller().SetTopRowIndex(500);
    Settle();
    EXPECT_TRUE(detail.Site().IsParked());
    EXPECT_FALSE(Detail(An).Site().HandleAllocated());
    EXPECT_EQ(Controller().TopRowIndex(), 500);
    Controller().SetTopRowIndex(0);
    Settle();
    EXPECT_EQ(detail.Site().Left(), 18);
    EXPECT_EQ(Focus().substr(0, 2), "Li");
    hand.Type(u"!"_s);
    hand.Key(u"Return"_s);
    EXPECT_EQ(RowsOf(detail), "atyped!c");

    Controller().SetTopRowIndex(500);
    EXPECT_THAT(FocusAfterEach("Down", 1), ElementsAre("Li c"));
    EXPECT_EQ(Controller().TopRowIndex(), 0);
}

TEST_F(MasterRows, TakeTheFocusBackFromADetailThatCloses) {
    const std::pair<std::function<void()>, const char*> ways[] = {
        {[&] { Data().DeleteFocused(); }, "An"},
        {[&] { Data().DeleteRecordAt(Li); }, "-"},
        {[&] { view->Details().Collapse(Li, Recurse::No); }, "Li"},
        {[&] { city->SetGroupIndex(0), view->ViewData().GetRecord(0).SetExpanded(false); }, "Wuhan"},
        {[&] { orders->Level()->SetVisible(false); }, "Li"},
        {[&] { Release(&Detail(Li)); }, "Li"},
    };
    for (const auto& [close, focus] : ways) {
        Expand(Li);
        EXPECT_THAT(FocusAfterEach("Down", 1), ElementsAre("Li a"));
        close();
        Settle();
        EXPECT_EQ(Focus(), focus);
        Release(grid);
        MakeSample();
        AddOrders();
    }
}

TEST_F(MasterRows, StayOpenWhileTheirDetailRefusesWhatWasTyped) {
    Expand(Li);
    Detail(Li).Controller().SetFocusedRowIndex(0);
    hand.Type(u"x"_s);
    orders->DataController().OnBeforePost = [](auto&) { throw EInvalidOperation(u"not so"_s); };
    EXPECT_THROW(view->Details().Collapse(Li, Recurse::No), EInvalidOperation);
    EXPECT_TRUE(view->Details().IsExpanded(Li) && Detail(Li).Focused());
    orders->DataController().OnBeforePost = nullptr;
    view->Details().Collapse(Li, Recurse::No);
    EXPECT_EQ(RowsOf(Detail(Li)), "xbc");
    EXPECT_FALSE(Detail(Li).DataController().IsEditing());
}

TEST_F(MasterRows, DontScrollForADetailThatIsFilledOutOfView) {
    FillTo(100);
    Expand(90);
    Fill(Detail(90), 4);
    Detail(90).DataController().ChangeFocusedRowIndex(3);
    EXPECT_EQ(Controller().TopRowIndex(), 0);
    Detail(90).ViewData().GetRecord(3).MakeVisible();
    EXPECT_TRUE(Detail(90).IsVisible());
}

TEST_F(MasterRows, OpenAllBelowThemAndKeepEachDetailWithItsRecord) {
    AddLevel(*orders->Level(), u"Parts"_s);
    Fill(Detail(Li), 2);
    Fill(DetailOf(Detail(Li), 1), 1);
    Fill(Detail(Bo), 1);
    hand.Key(u"Num+*"_s);
    EXPECT_TRUE(Detail(Li).Details().IsExpanded(0));
    EXPECT_FALSE(view->Details().IsExpanded(An));
    EXPECT_THAT(FocusAfterEach("Down", 4), ElementsAre("Li a", "Li b", "Li b a", "An"));
    EXPECT_THAT(FocusAfterEach("Up", 1), ElementsAre("Li b a"));

    view->Details().Collapse(Li, Recurse::Yes);
    EXPECT_FALSE(Detail(Li).Details().IsExpanded(0));
    Expand(Bo);
    name->SetSortOrder(TqvDataSortOrder::Ascending);
    EXPECT_EQ(DetailsSite(1).GetActiveGridView(), &Detail(Bo));
    Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Wuhan"_s, u"Wuhan"_s);
    Data().Filter().SetActive(true);
    EXPECT_EQ(Rows(), "Bo Li");
    EXPECT_EQ(RowsOf(static_cast<TqvGridTableView&>(*DetailsSite(0).GetActiveGridView())), "a");
    EXPECT_EQ(Detail(Bo).MasterRecord()->Index(), 0);
}

TEST_F(MasterRows, GiveTheScrollBarOneMorePositionForALongLastDetail) {
    Fill(Detail(Di), 30);
    Expand(Di);
    ASSERT_TRUE(Site().IsScrollBarVisible(Vertical));
    EXPECT_EQ(view->ViewInfo().VisibleRecordCount(), 5);
    EXPECT_EQ(Site().ScrollBar(Vertical)->Max(), 5);
    hand.Move(Site(), 300, 60);
    hand.Wheel(-3);
    EXPECT_EQ(Controller().TopRowIndex(), 4);

    Fill(Detail(Di), 1);
    EXPECT_EQ(Controller().TopRowIndex(), 0);
    EXPECT_FALSE(Site().IsScrollBarVisible(Vertical));
}

TEST_F(MasterRows, FollowTheWheelWhereTheDetailBelowItHasEnded) {
    Fill(Detail(Li), 30);
    Expand(Li);
    Site().SetFocus();
    hand.Move(Detail(Li).Site(), 100, 60);
    hand.Wheel(-1);
    EXPECT_EQ(Controller().TopRowIndex(), 0);
    EXPECT_EQ(Detail(Li).Controller().TopRowIndex(), 3);
    hand.Wheel(-30);
    EXPECT_GT(Controller().TopRowIndex(), 0);
}

TEST_F(MasterRows, HaveAButtonForEmptyDetailsOnlyIfTheOptionsSaySo) {
    EXPECT_EQ(HitAt(8, 78).Code, TqvGridHitCode::ExpandButton);
    view->OptionsView().SetExpandButtonsForEmptyDetails(false);
    EXPECT_EQ(HitAt(8, 58).Code, TqvGridHitCode::ExpandButton);
    EXPECT_TRUE(RowLayout(1).ExpandButtonBounds().IsEmpty());
    Fill(Detail(An), 1);
    EXPECT_FALSE(RowLayout(1).ExpandButtonBounds().IsEmpty());

    view->ViewData().ExpandAll(Recurse::No);
    EXPECT_TRUE(view->Details().IsExpanded(An));
    EXPECT_FALSE(view->Details().IsExpanded(Bo));

    Release(orders->Level());
    EXPECT_EQ(view->ViewData().MasterRow(0), nullptr);
    EXPECT_EQ(HitAt(8, 58).Code, TqvGridHitCode::Cell);
}

}  // namespace
}  // namespace kwv

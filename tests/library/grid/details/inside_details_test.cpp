// What a person does in any table, done in a detail. Each change there spreads to its siblings and lays its master out.
#include "library/data/controller/filtering/data_filter.h"
#include "library/data/controller/summaries/data_summary.h"
#include "library/editors/set/checks/check_list_box.h"
#include "library/grid/columns/column_summary.h"
#include "library/grid/customize/customization_form.h"
#include "library/grid/customize/customization_popup.h"
#include "library/grid/customize/items_list_box.h"
#include "library/grid/editing/editing_controller.h"
#include "library/grid/filter/filter_popup.h"
#include "library/grid/navigator/navigator_buttons.h"
#include "library/grid/navigator/navigator_view_info.h"
#include "library/grid/options/options_behavior.h"
#include "library/grid/options/options_customize.h"
#include "library/grid/options/options_data.h"
#include "library/grid/options/special_row_options.h"
#include "library/grid/table/table_navigator.h"
#include "platform/system/settings_store.h"
#include "platform/windows/desk.h"
#include "tests/library/grid/details/sample_details.h"
#include "tests/support/own_registry.h"

namespace kwv {
namespace {

using enum TqvNavigatorAction;

class InsideDetails : public SampleDetails {
protected:
    InsideDetails() {
        form->SetHeight(460);
        grid->SetHeight(450);
        Fill(Detail(An), 2);
        Expand(Li);
        Expand(An);
    }

    static TPoint MiddleOf(const TControl& control, const TRect& rect) {
        return control.ClientToScreen({(rect.Left + rect.Right) / 2, (rect.Top + rect.Bottom) / 2});
    }
    static TPoint OnButton(TqvGridTableView& detail, TqvNavigatorAction action) {
        for (const TqvNavigatorButtonViewInfo& shown : detail.Navigator().ViewInfo().Buttons())
            if (shown.Button->Action() == action)
                return MiddleOf(detail.Site(), shown.Bounds);
        return {};
    }
    void OpenFilterPopup(TqvGridTableView& detail) {
        hand.Move(detail.Site(), 8, 8);
        hand.Click(detail.Site(), 70, 8);
        SettleActive();
    }
    void Choose(TqvGridTableView& detail, const QString& text) {
        TqvGridPopupListBox& list = detail.Controller().GetFilterPopup().ListBox();
        ASSERT_TRUE(list.Popup().IsOpen()) << text.toStdString();
        hand.Click(MiddleOf(list, list.ItemRect(list.InnerListBox().FindItem(text))));
    }
    void Wait(int milliseconds) {
        Clock::Advance(milliseconds);
        Settle();
    }
    static std::string ColumnsOf(const TqvGridTableView& shown) {
        QStringList captions;
        for (const TqvCustomGridTableItem* const item : shown.VisibleItems())
            captions << item->Caption();
        return captions.join(u' ').toStdString();
    }
    static std::size_t ShownWindows() {
        return std::size_t(std::ranges::count_if(Desk::Get().Forms(), &TCustomForm::Visible));
    }
    std::string Both() const { return RowsOf(Detail(Li)) + " " + RowsOf(Detail(An)); }
};

TEST_F(InsideDetails, TheNavigatorWorksOnItsOwnRecords) {
    orders->OptionsView().SetNavigator(true);
    orders->OptionsData().SetDeletingConfirmation(false);
    TqvGridTableView& an = Detail(An);
    Settle();
    hand.Click(OnButton(an, Last));
    EXPECT_EQ(Focus(), "An b");
    hand.Click(OnButton(an, Insert));
    hand.Type(u"new"_s);
    hand.Click(OnButton(an, Post));
    EXPECT_EQ(Both(), "abc anewb");
    hand.Click(OnButton(Detail(Li), Last));
    hand.Click(OnButton(Detail(Li), Delete));
    EXPECT_EQ(Both(), "ab anewb");

    Fill(an, 60);
    Settle();
    hand.Click(OnButton(an, First));
    hand.Move(OnButton(an, Next));
    hand.Press();
    for (const int milliseconds : {400, 100, 100, 100})
        Wait(milliseconds);
    hand.Release();
    EXPECT_EQ(Focus(), "An f");
}

TEST_F(InsideDetails, TheMastersNavigatorTakesTheFocusAndStoresWhatWasTyped) {
    view->OptionsView().SetNavigator(true);
    hand.Key(u"Down"_s);
    hand.Type(u"x"_s);
    hand.Click(OnButton(*view, Next));
    EXPECT_EQ(Focus(), "An");
    EXPECT_EQ(Both(), "xbc ab");
}

TEST_F(InsideDetails, AHeaderIsMovedAndGroupedForAllOfThem) {
    orders->OptionsView().SetGroupByBox(true);
    Settle();
    hand.Drag(Detail(An).Site(), {120, 40}, {10, 40});
    EXPECT_EQ(ColumnsOf(Detail(Li)), "Count Item");
    EXPECT_EQ(Both(), "abc ab");
    hand.Drag(Detail(Li).Site(), {120, 40}, {60, 12});
    EXPECT_EQ(ColumnsOf(Detail(An)), "Count");
    EXPECT_EQ(Detail(An).GroupedColumnCount(), 1);
    EXPECT_EQ(ColumnsOf(*view), "Name City Qty");
    EXPECT_EQ(view->GroupedColumnCount(), 0);
}

// These points lie in the details. Taken as the details know them, they would lie in the master's group-by box.
TEST_F(InsideDetails, AGestureOfTheMasterOnlyPassesOverThem) {
    hand.Drag(Site(), {150, 40}, {40, 76});
    EXPECT_EQ(view->GroupedColumnCount(), 0);
    EXPECT_EQ(ColumnsOf(Detail(Li)), "Item Count");

    view->OptionsBehavior().SetPullFocusing(true);
    hand.Move(Site(), 150, 155);
    hand.Press();
    hand.Move(Site(), 60, 195);
    Wait(500);
    hand.Release();
    EXPECT_EQ(Controller().FocusedRowIndex(), An);
    EXPECT_TRUE(view->Focused());
}

TEST_F(InsideDetails, ADragAtTheEdgeOfTheGridScrollsTheirMaster) {
    TqvGridTableView& li = Detail(Li);
    const auto middle_of_row = [&](int row) {
        return MiddleOf(li.Site(), li.ViewData().GetRecord(row).ViewInfo()->Bounds());
    };
    grid->SetHeight(grid->ScreenToClient(middle_of_row(1)).Y + 5);
    Settle();
    li.SetDragMode(DragMode::Automatic);
    hand.Move(middle_of_row(0));
    hand.Press();
    const TPoint edge = middle_of_row(1);
    hand.Move({edge.X + 20, edge.Y});
    hand.Move({edge.X + 21, edge.Y});
    EXPECT_EQ(Controller().TopRowIndex(), Li);
    for (int step = 0; step < 4; ++step)  // the detail first scrolls as far as it can
        Wait(20);
    EXPECT_EQ(Controller().TopRowIndex(), An);
    hand.Release();
}

TEST_F(InsideDetails, TheFilterPopupStaysOpenWhileItsDetailShrinks) {
    OpenFilterPopup(Detail(An));
    Choose(Detail(An), u"b"_s);
    EXPECT_EQ(Both(), "b b");
    Choose(Detail(An), u"a"_s);
    EXPECT_EQ(Both(), "ab ab");
    Choose(Detail(An), u"(All)"_s);
    EXPECT_EQ(Both(), "abc ab");
    EXPECT_TRUE(Detail(An).Site().HoldsFocus());
}

TEST_F(InsideDetails, TheFilterRowKeepsItsEditorWhileItFilters) {
    orders->FilterRow().SetVisible(true);
    orders->FilterRow().SetApplyChanges(TqvGridFilterRowApplyChangesMode::Immediately);
    Settle();
    hand.Click(Detail(An).Site(), 30, 25);
    hand.Type(u"c"_s);
    EXPECT_EQ(Both(), "c ");
    hand.Key(u"Backspace"_s);
    hand.Type(u"b"_s);
    EXPECT_EQ(Both(), "b b");
    EXPECT_EQ(Focus(), "An *");
}

TEST_F(InsideDetails, TheQuickPopupStaysOpen) {
    orders->OptionsCustomize().SetColumnsQuickCustomization(true);
    TqvGridTableView& an = Detail(An);
    Settle();
    hand.Move(an.Site(), 7, 8);
    hand.Click(an.Site(), 5, 8);
    SettleActive();
    TqvCustomGridCustomizationPopup& popup = an.Controller().GetItemsCustomizationPopup();
    ASSERT_TRUE(popup.IsOpen());
    const TqvCustomInnerCheckListBox& checks = popup.CheckListBox().InnerCheckListBox();
    hand.Click(MiddleOf(checks, checks.GetCheckRect(0)));
    EXPECT_EQ(ColumnsOf(Detail(Li)), "Count");
    ASSERT_TRUE(popup.IsOpen());
    view->Details().Collapse(An, Recurse::No);
    Settle();
    EXPECT_FALSE(popup.IsOpen());
    EXPECT_EQ(Focus(), "An");
}

TEST_F(InsideDetails, TheFormServesItsDetailUntilThatCloses) {
    TqvGridTableView& li = Detail(Li);
    li.ShowLayoutCustomization();
    SettleActive();
    auto& window = dynamic_cast<TqvCustomGridTableCustomizationForm&>(*li.Controller().CustomizationForm());
    const TqvCustomGridItemsListBox& list = window.ItemsListBox();
    Detail(An).Column(1).SetVisible(false);
    ASSERT_EQ(list.Count(), 1);
    hand.Drag(li.Site(), li.Site().ScreenToClient(MiddleOf(list, list.ItemRect(0))), {10, 8});
    EXPECT_EQ(ColumnsOf(Detail(An)), "Count Item");

    view->Details().Collapse(Li, Recurse::No);
    Wait(100);
    EXPECT_FALSE(li.Controller().Customization());
}

TEST_F(InsideDetails, TypedTextOutlastsChangesOfTheOthers) {
    const std::function<void()> changes[] = {
        [&] { Fill(Detail(Li), 5); },
        [&] { orders->Column(0).SetWidth(120); },
        [&] { Detail(Li).Column(1).SetIndex(0); },
        [&] { Detail(Li).Column(0).SetSortOrder(TqvDataSortOrder::Ascending); },
        [&] { Data().SetValue(Bo, 1, u"Harbin"_s); },
        [&] { Data().InsertNewRecord(Cy); },
        [&] { name->SetSortOrder(TqvDataSortOrder::Ascending); },
        [&] { view->Details().Collapse(Li, Recurse::No); },
        [&] { grid->LookAndFeel().SetKind(TqvLookAndFeelKind::Standard); },
    };
    TqvGridTableView& an = Detail(An);
    an.Controller().SetFocusedRowIndex(0);
    for (const auto& change : changes) {
        SCOPED_TRACE(&change - changes);
        const int record = an.DataController().GetFocusedRecordIndex();
        const QString text = u"t%1"_s.arg(&change - changes);
        hand.Type(text);
        change();
        Settle();
        EXPECT_TRUE(an.Site().HoldsFocus());
        an.NavigatorDataSource()->PerformAction(Post);
        an.Controller().EditingController().HideEditor(TypedValue::Accept);
        Settle();
        EXPECT_EQ(an.DataController().GetValue(record, an.FindItemByID(0)->Index()).ToString(), text);
    }
}

TEST_F(InsideDetails, TypedTextIsStoredWhenItsMasterHidesIt) {
    const std::function<void()> changes[] = {
        [&] { city->SetGroupIndex(0), view->ViewData().CollapseAll(Recurse::No); },
        [&] {
            Data().Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Wuhan"_s, u"Wuhan"_s);
            Data().Filter().SetActive(true);
            Controller().SetFocusedRowIndex(0);  // until then the filter leaves it
        },
        [&] { view->ViewData().CollapseAll(Recurse::Yes); },
        [&] { AddLevel(grid->Levels(), u"Other"_s).Level()->SetActive(true); },
    };
    for (const auto& change : changes) {
        SCOPED_TRACE(&change - changes);
        Detail(An).Controller().SetFocusedRowIndex(0);
        hand.Type(u"x"_s);
        change();
        Settle();
        EXPECT_EQ(RowsOf(Detail(An)), "xb");
        EXPECT_FALSE(Detail(An).DataController().IsEditing());
        Release(grid);
        MakeSample();
        AddOrders();
        Fill(Detail(An), 2);
        Expand(An);
    }
}

TEST_F(InsideDetails, ADetailMayGoInTheMiddleOfAnyGesture) {
    const auto carry = [&](TPoint from, TPoint to) {
        hand.Move(Detail(Li).Site(), from.X, from.Y);
        hand.Press();
        hand.Move(Detail(Li).Site(), to.X, to.Y);
    };
    const std::function<void()> gestures[] = {
        [&] { carry({120, 8}, {10, 8}); },
        [&] { carry({79, 8}, {100, 8}); },
        [&] { orders->OptionsBehavior().SetPullFocusing(true), carry({30, 25}, {30, 200}); },
        [&] { orders->SetDragMode(DragMode::Automatic), carry({30, 25}, {30, 60}); },
        [&] { hand.Move(OnButton(Detail(Li), Next)), hand.Press(); },
        [&] { OpenFilterPopup(Detail(Li)); },
        [&] { Detail(Li).ShowLayoutCustomization(), SettleActive(); },
    };
    const std::function<void()> endings[] = {
        [&] { Data().DeleteRecordAt(Li); },
        [&] { view->Details().Collapse(Li, Recurse::No); },
    };
    orders->OptionsView().SetNavigator(true);
    for (const auto& gesture : gestures)
        for (const auto& end : endings) {
            SCOPED_TRACE(testing::Message() << &gesture - gestures << " ended by " << &end - endings);
            Fill(Detail(Li), 3);
            Expand(Li);
            const std::size_t windows = ShownWindows();
            gesture();
            end();
            Wait(500);
            EXPECT_EQ(ShownWindows(), windows);
            EXPECT_FALSE(Desk::Get().Capture());
            hand.Release();
            SettleActive();
            EXPECT_TRUE(Site().HoldsFocus());
            EXPECT_EQ(ColumnsOf(*orders), "Item Count");
            EXPECT_EQ(orders->Column(0).Width(), 80);
            FillTo(5);
        }
}

TEST_F(InsideDetails, TheNewItemRowAppendsToAnEmptyOne) {
    orders->NewItemRow().SetVisible(true);
    Expand(Bo);
    hand.Click(Detail(Bo).Site(), 30, 25);
    hand.Type(u"z"_s);
    hand.Key(u"Down"_s);
    EXPECT_EQ(RowsOf(Detail(Bo)), "z");
    EXPECT_EQ(Both(), "abc ab");
}

TEST_F(InsideDetails, WhatIsArrangedInOneComesBackInAll) {
    const OwnRegistry registry;
    const auto name_views = [&] { view->StoringName = u"People"_s, orders->StoringName = u"Orders"_s; };
    name_views();
    name->SetSortOrder(TqvDataSortOrder::Descending);
    TqvGridTableView& li = Detail(Li);
    OpenFilterPopup(li);
    Choose(li, u"a"_s);
    Choose(li, u"c"_s);
    hand.Key(u"Esc"_s);
    li.Column(1).Summary().SetFooterKind(TqvSummaryKind::Sum);
    li.Column(1).Summary().SetFooterFormat(u" \"合计\" 0 "_s);
    li.OptionsView().SetFooter(true);
    li.Column(1).SetSortOrder(TqvDataSortOrder::Ascending);
    li.Column(1).SetIndex(0);
    TRegistryStore written;
    view->StoreTo(written, u"Software\\Shop"_s);
    orders->StoreTo(written, u"Software\\Shop"_s);

    Release(grid);
    MakeSample();
    AddOrders();
    name_views();
    Expand(Li);
    hand.Key(u"Down"_s);
    hand.Type(u"c"_s);
    TRegistryStore read;
    view->RestoreFrom(read, u"\\Software\\Shop\\"_s);
    orders->RestoreFrom(read, u"Software\\Shop"_s);
    Detail(Li).NavigatorDataSource()->PerformAction(Post);
    Fill(Detail(An), 2);
    EXPECT_EQ(Rows(), "Li Di Cy Bo An");
    EXPECT_EQ(Both(), "cc a");
    EXPECT_EQ(ColumnsOf(Detail(An)), "Count Item");
    EXPECT_EQ(Detail(Li).DataController().Summary().GetFooterSummaryValue(0).ToString(), u"16"_s);
    EXPECT_EQ(Detail(An).Column(0).Summary().FooterFormat(), u" \"合计\" 0 "_s);
}

}  // namespace
}  // namespace kwv

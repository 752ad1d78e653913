#include "library/editors/push_button/push_button.h"
#include "library/grid/details/master/grid_details.h"
#include "library/grid/editing/special_rows.h"
#include "library/grid/layout/group_by_box_view_info.h"
#include "library/grid/options/item_options.h"
#include "library/grid/options/special_row_options.h"
#include "platform/windows/desk.h"
#include "tests/library/grid/filter/filtered_grid.h"

namespace kwv {
namespace {

class GridFilterPopup : public FilteredGrid {
protected:
    TqvGridItemFilterPopupOptions& Options() const { return view->Filtering().ColumnPopup(); }
};

TEST_F(GridFilterPopup, ItsButtonComesWithTheMouseAndTakesRoomFromTheCaption) {
    const TRect whole = HeaderOf(*city).GetTextAreaBounds();
    EXPECT_EQ(HitAt(190, 40).Code, TqvGridHitCode::ColumnHeader);
    hand.Move(Site(), 120, 40);
    EXPECT_EQ(HitAt(190, 40).Code, TqvGridHitCode::ColumnHeaderFilterButton);
    EXPECT_EQ(HitAt(190, 40).Item.Get(), city);
    EXPECT_EQ(HeaderOf(*city).GetTextAreaBounds().Right, whole.Right - 17);

    view->OptionsView().SetShowColumnFilterButtons(TqvGridShowItemFilterButtons::Always);
    city->Options().SetFilteringPopup(false);
    EXPECT_EQ(HitAt(90, 40).Code, TqvGridHitCode::ColumnHeaderFilterButton);
    EXPECT_EQ(HitAt(190, 40).Code, TqvGridHitCode::ColumnHeader);
}

TEST_F(GridFilterPopup, TicksFilterAtOnceWhileItStaysOverTheRebuiltHeader) {
    Open(*city);
    EXPECT_EQ(Entries(), "(All)|(Custom...)|Wuhan|Xian|Yulin");
    EXPECT_EQ(Site().ScreenToClient(Popup().BoundsRect().TopLeft()).X, 100);
    EXPECT_EQ(Popup().Width(), 100);
    EXPECT_TRUE(view->IsControlFocused());
    EXPECT_EQ(city->SortOrder(), TqvDataSortOrder::None);

    Choose("Wuhan");
    EXPECT_EQ(Rows(), "Li Bo");
    EXPECT_EQ(Entries(), "(All)|(Custom...)|+Wuhan|Xian|Yulin");
    EXPECT_EQ(Popup().PopupOwner(), HeaderOf(*city).FilterButton());
    EXPECT_EQ(HeaderOf(*city).FilterButton()->GetState(), TqvGridCellState::Pressed);
    Choose("Xian");
    EXPECT_EQ(Rows(), "Li An Bo Cy");
    EXPECT_EQ(Caption(), "((City = Wuhan) or (City = Xian))");

    hand.Key(u"Esc"_s);
    EXPECT_FALSE(Popup().IsOpen());
    EXPECT_TRUE(Site().Focused());
    EXPECT_FALSE(HeaderOf(*city).FilterButton()->GetVisible());
    EXPECT_EQ(view->Filtering().MRUItems().Count(), 1);

    Open(*qty);
    Choose("30");
    EXPECT_EQ(Rows(), "An");
    Open(*city);
    EXPECT_EQ(Entries(), "(All)|(Custom...)|+Wuhan|+Xian|Yulin");
    Choose("(All)");
    EXPECT_FALSE(Popup().IsOpen());
    EXPECT_EQ(Caption(), "(Qty = 30)");
}

TEST_F(GridFilterPopup, EachPressOnItsButtonOpensOrClosesIt) {
    Open(*city);
    for (const bool is_open : {false, true, false, true}) {
        hand.Press();
        hand.Release();
        EXPECT_EQ(Popup().IsOpen(), is_open);
    }
    hand.Key(u"Esc"_s);
    hand.Press();
    hand.Release();
    EXPECT_TRUE(Popup().IsOpen());
    Click(300, 200);
    EXPECT_FALSE(Popup().IsOpen());
    EXPECT_EQ(city->SortOrder(), TqvDataSortOrder::None);
}

TEST_F(GridFilterPopup, ItsButtonIsThereWhenTheTableComesBackUnderARestingMouse) {
    hand.Move(Site(), 190, 40);
    for (const bool is_shown : {false, true}) {
        grid->SetVisible(is_shown);
        Settle();
    }
    hand.Press();
    hand.Release();
    EXPECT_TRUE(Popup().IsOpen());
    EXPECT_EQ(city->SortOrder(), TqvDataSortOrder::None);
}

TEST_F(GridFilterPopup, WithTheApplyButtonNothingChangesBeforeItsClick) {
    Options().SetApplyMultiSelectChanges(TqvGridItemFilterPopupApplyChangesMode::OnButtonClick);
    Open(*city);
    Choose("Xian");
    hand.Key(u"Esc"_s);
    EXPECT_EQ(Caption(), "");

    Open(*city);
    const TqvButton& apply = Popup().ApplyButton();
    const TRect list = Popup().ListBox().BoundsRect();
    EXPECT_EQ(apply.BoundsRect(), (TRect{list.Left, list.Bottom, list.Right, Popup().GetClientBounds().Bottom}));
    EXPECT_FALSE(apply.Enabled());
    Choose("Yulin");
    Choose("Wuhan");
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    hand.Click(apply, 5, 5);
    EXPECT_FALSE(Popup().IsOpen());
    EXPECT_EQ(Rows(), "Li Bo Di");
}

TEST_F(GridFilterPopup, WithoutCheckBoxesAChoiceClosesItAndComesFirstNextTime) {
    Options().SetMultiSelect(false);
    view->Filtering().SetColumnMRUItemsListCount(2);
    Open(*city);
    Choose("Xian");
    EXPECT_FALSE(Popup().IsOpen());
    EXPECT_EQ(Rows(), "An Cy");

    Open(*city);
    EXPECT_EQ(Entries(), "Xian||(All)|(Custom...)|Wuhan|Xian|Yulin");
    EXPECT_EQ(Popup().ListBox().ItemIndex(), 0);
    Choose("Wuhan");
    Open(*city);
    Choose("Yulin");
    EXPECT_EQ(Caption(), "(City = Yulin)");

    Filter().SetActive(false);
    Open(*city);
    EXPECT_EQ(Entries(), "Yulin|Wuhan||(All)|(Custom...)|Wuhan|Xian|Yulin");
    ClickOn(Popup().ListBox(), Popup().ListBox().ItemRect(2));
    EXPECT_FALSE(Filter().Active()) << "a separator does nothing";
}

TEST_F(GridFilterPopup, IsWorkedByKeys) {
    Open(*city);
    hand.Type(u"y"_s);
    hand.Key(u"Space"_s);
    hand.Key(u"Up"_s);
    hand.Key(u"Return"_s);
    EXPECT_EQ(Rows(), "An Cy Di");
    hand.Key(u"Home"_s);
    hand.Key(u"Return"_s);
    EXPECT_FALSE(Popup().IsOpen());
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    EXPECT_FALSE(Controller().EditingItem());
}

TEST_F(GridFilterPopup, WhatWasTypedIntoACellIsKeptAndFilteredToo) {
    Click(150, 58);
    hand.Type(u"Xian"_s);
    Open(*city);
    Choose("Xian");
    EXPECT_EQ(Rows(), "Li An Cy");
    EXPECT_TRUE(Popup().IsOpen());
    hand.Key(u"Esc"_s);
    EXPECT_TRUE(view->IsControlFocused());
}

TEST_F(GridFilterPopup, ARecordThatCantBePostedStaysInEditAndTheOthersAreFiltered) {
    Data().OnBeforePost = [](auto&) { throw std::runtime_error("refused"); };
    Click(50, 58);
    hand.Type(u"Zed"_s);
    Open(*city);
    Choose("Xian");
    EXPECT_EQ(std::exchange(errors, {}), Log{"refused"});
    EXPECT_EQ(Box().Text, "(City = Xian)");
    EXPECT_EQ(Rows(), "Zed An Cy");
    hand.Key(u"Esc"_s);
    hand.Key(u"Esc"_s);
    EXPECT_EQ(Rows(), "An Cy");
}

TEST_F(GridFilterPopup, ATickNeedsPressAndReleaseOnTheSameEntry) {
    Open(*city);
    const TqvGridPopupListBox& list = Popup().ListBox();
    hand.Drag(list, {30, list.ItemRect(2).Top + 5}, {30, list.ItemRect(3).Top + 5});
    EXPECT_EQ(Entries(), "(All)|(Custom...)|Wuhan|Xian|Yulin");
    EXPECT_TRUE(Popup().IsOpen());
}

TEST_F(GridFilterPopup, OffersBlanksAndCanListOnlyWhatIsShown) {
    Data().SetValue(4, city->Index(), Variant::Null());
    view->Filtering().SetColumnFilteredItemsList(true);
    Open(*city);
    EXPECT_EQ(Entries(), "(All)|(Custom...)|(Blanks)|(NonBlanks)|Wuhan|Xian");
    Choose("(Blanks)");
    Choose("Xian");
    EXPECT_EQ(Rows(), "An Cy Di");
    Open(*name);
    EXPECT_EQ(Entries(), "(All)|(Custom...)|An|Cy|Di");
    Open(*city);
    EXPECT_EQ(Entries(), "(All)|(Custom...)|+(Blanks)|(NonBlanks)|+Xian");
    Choose("(NonBlanks)");
    EXPECT_EQ(Rows(), "Li An Bo Cy");
}

TEST_F(GridFilterPopup, AChoiceIsJoinedByNothingThatCantBeSeen) {
    using enum TqvFilterGroupOperator;
    view->FilterRow().SetVisible(true);
    const auto not_in_wuhan = [&](TqvFilterGroupOperator joins) {
        Filter().ClearConditions();
        Filter().Root().SetGroupOperator(joins);
        Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, u"Wuhan", u"Wuhan"_s);
        Filter().SetActive(true);
        EXPECT_EQ(Rows(), "An Cy Di");
    };
    for (const TqvFilterGroupOperator joins : {NotAnd, NotOr}) {
        not_in_wuhan(joins);
        Open(*qty);
        Choose("30");
        EXPECT_EQ(Rows(), "An");
        Choose("7");
        EXPECT_EQ(Rows(), "An Di");
        EXPECT_EQ(Entries(), "(All)|(Custom...)|1|5|+7|20|+30");
        hand.Key(u"Esc"_s);
        not_in_wuhan(joins);
        view->ViewData().FilterRow()->SetValue(qty->Index(), 30);
        EXPECT_EQ(Rows(), "An");
    }

    Filter().ClearConditions();
    Filter().Root().SetGroupOperator(Or);
    for (const char16_t* const place : {u"Wuhan", u"Xian"})
        Filter().AddCondition(nullptr, city, TqvFilterOperatorKind::Equal, place, QString::fromUtf16(place));
    Open(*city);
    Choose("(All)");
    for (const auto& [column, text] : {std::pair{qty, "30"}, {city, "Xian"}}) {
        Open(*column);
        Choose(text);
        EXPECT_EQ(Rows(), "An");
    }
}

TEST_F(GridFilterPopup, TheApplicationAddsEntriesAndRenamesValues) {
    city->Options().SetSortByDisplayText(TqvGridItemSortByDisplayText::On);
    city->OnGetFilterValues = [](auto&, TqvFilterValueList& list) {
        list.AddEntry(FilterValueKind::User, 10, u"Large orders"_s);
    };
    city->OnUserFiltering = [&](auto&, const Variant& least, const QString&) {
        Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::Greater, least, least.ToString());
    };
    city->OnGetFilterDisplayText = [](auto&, const Variant& value, QString& text) {
        if (value.IsText() && text == u"Xian")
            text = u"西安"_s;
    };
    Open(*city);
    Choose("Large");
    EXPECT_EQ(Rows(), "An Bo");
    Open(*city);
    Choose(u"西安"_s);
    EXPECT_EQ(Caption(), "(Qty > 10) and (City = 西安)");
    hand.Key(u"Esc"_s);
    Open(*city);
    EXPECT_EQ(Entries(), "(All)|(Custom...)|Large orders|Wuhan|+西安|Yulin");
}

TEST_F(GridFilterPopup, ItsSizeFollowsTheTextsWithinTheLimits) {
    FillTo(3000);
    Data().SetValue(2500, name->Index(), Variant::Text(u"w"_s.repeated(40)));
    const int scroll_bar = Desk::Get().Metrics.ScrollBarWidth;
    const std::pair<int, int> widths_by_limit[] = {{0, 200 + 4 + 17 + scroll_bar}, {150, 150 + scroll_bar}, {20, 96}};
    for (const auto& [limit, width] : widths_by_limit) {
        Options().SetDropDownWidth(limit);
        Open(*name);
        const int inside = std::max(width, 100 - Popup().GetHorzBordersSize());
        EXPECT_EQ(Popup().ListBox().Width(), inside) << limit;
        EXPECT_EQ(Popup().ListBox().Height(), 15 * 17);
        hand.Key(u"Esc"_s);
    }
}

TEST_F(GridFilterPopup, StaysWithTheHeaderInTheGroupByBoxThatHasOpenedIt) {
    city->SetGroupIndex(0);
    const auto in_box = [&]() -> auto& { return view->ViewInfo().GroupByBoxViewInfo().Item(0); };
    ClickFilterButton(in_box());
    Choose("Xian");
    EXPECT_EQ(Rows(), "[Xian]");
    EXPECT_EQ(Popup().PopupOwner(), in_box().FilterButton());
    EXPECT_FALSE(HeaderOf(*city).FilterButton()->GetVisible());
    Release(city);
    EXPECT_FALSE(Popup().IsOpen());
}

TEST_F(GridFilterPopup, StaysOpenOverADetailThatItsTicksResize) {
    auto& pattern = grid->CreateView<TqvGridTableView>();
    view->Level()->Add().SetGridView(&pattern);
    pattern.OptionsView().SetGroupByBox(false);
    pattern.CreateColumn().SetWidth(100);
    const auto detail_of = [&](int record) -> auto& {
        return dynamic_cast<TqvGridTableView&>(*view->Details().View(record, 0));
    };
    for (const int record : {0, 1}) {
        TqvGridDataController& data = detail_of(record).DataController();
        for (const QString& text : {u"a"_s, u"b"_s, u"c"_s})
            data.SetValue(data.AppendNewRecord(), 0, text);
        view->Details().Expand(record, Recurse::No);
    }
    TqvGridTableView& detail = detail_of(0);
    hand.Move(detail.Site(), 20, 8);
    hand.Click(detail.Site(), 90, 8);
    TqvGridFilterPopup& popup = detail.Controller().GetFilterPopup();
    Choose(popup.ListBox(), "b");
    Choose(popup.ListBox(), "c");
    EXPECT_EQ(Entries(popup.ListBox()), "(All)|(Custom...)|a|+b|+c");
    EXPECT_EQ(detail.ViewData().RecordCount(), 2);
    EXPECT_EQ(detail_of(1).ViewData().RecordCount(), 2);

    Data().DeleteRecordAt(0);
    Settle();
    EXPECT_TRUE(Site().Focused());
}

// On a display the choices come from outside, and the popup changes its size each time.
TEST_F(GridFilterPopup, EachOfManyChoicesArrivesOnce) {
    Options().SetMultiSelect(false);
    view->Filtering().SetColumnMRUItemsList(false);
    int changes = 0;
    Filter().OnChanged = [&](TPersistent&) { ++changes; };
    const std::pair<const char*, const char*> choices[] = {{"Wuhan", "Li Bo"}, {"Xian", "An Cy"}, {"Yulin", "Di"}};
    for (int count = 1; count <= (IsRealDisplay() ? 100 : 6); ++count) {
        const auto& [value, rows] = choices[count % 3];
        Options().SetMaxDropDownItemCount(4 + count % 2);
        Open(*city);
        Choose(value);
        ASSERT_EQ(Rows(), rows) << count;
        ASSERT_EQ(changes, count);
    }
}

}  // namespace
}  // namespace kwv

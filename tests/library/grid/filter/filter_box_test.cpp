#include "library/grid/layout/footer_view_info.h"
#include "library/grid/options/item_options.h"
#include "platform/objects/object_text.h"
#include "platform/windows/desk.h"
#include "tests/library/grid/filter/filtered_grid.h"
#include "tests/support/outside.h"

namespace kwv {
namespace {

using enum TqvGridFilterButtonKind;

class GridFilterBox : public FilteredGrid {
protected:
    void FilterBy(TqvGridColumn& column, const QString& text) {
        view->Filtering().ColumnPopup().SetMultiSelect(false);
        Open(column);
        Choose(text);
    }

    // The work is done while the dialog is shown, and has to close it.
    void InDialog(const std::function<void(TCustomForm&)>& work) {
        InNextLoop([work] {
            SettleActive();
            work(*Desk::Get().ActiveForm());
        });
    }
    void ClickButton(const TCustomForm& dialog, const QString& button) {
        hand.Click(dynamic_cast<TControl&>(*dialog.FindComponent(button)), 5, 5);
    }
};

TEST_F(GridFilterBox, ShowsTheFilterSwitchesItAndClearsIt) {
    EXPECT_EQ(Box().PartHeight(), 0);
    Open(*city);
    Choose("Wuhan");
    Choose("Xian");
    hand.Key(u"Esc"_s);
    EXPECT_EQ(Box().Bounds(), (TRect{0, 274, 400, 300}));
    EXPECT_EQ(Box().Text, "((City = Wuhan) or (City = Xian))");
    EXPECT_EQ(Box().FindButton(Close)->Bounds(), (TRect{4, 280, 20, 294}));
    EXPECT_EQ(Box().FindButton(Activate)->Bounds(), (TRect{24, 281, 37, 294}));
    EXPECT_EQ(Box().FindButton(Customize)->Bounds().Right, 396);
    EXPECT_FALSE(Box().FindButton(DropDown));

    ClickInBox(Activate);
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    EXPECT_EQ(Box().Text, "((City = Wuhan) or (City = Xian))");
    ClickInBox(Activate);
    EXPECT_EQ(Rows(), "Li An Bo Cy");
    hand.Drag(Site(), {10, 285}, {200, 200});
    EXPECT_EQ(Rows(), "Li An Bo Cy") << "released beside the cross";
    ClickInBox(Close);
    EXPECT_EQ(Rows(), "Li An Bo Cy Di");
    EXPECT_EQ(Box().PartHeight(), 0);
}

// Each record has the view laid out anew, and a press takes longer than the next one.
TEST_F(GridFilterBox, ButtonsAndHeadersKeepTheMouseWhileRecordsCome) {
    FilterBy(*city, "Wuhan");
    const TRect button = Box().FindButton(Activate)->Bounds();
    hand.Move(Site(), button.Left + 5, button.Top + 5);
    hand.Press();
    AddRecord("Ed", "Wuhan", 9);
    Settle();
    EXPECT_EQ(Box().FindButton(Activate)->GetState(), TqvGridCellState::Pressed);
    hand.Release();
    EXPECT_EQ(Rows(), "Li An Bo Cy Di Ed");

    hand.Move(Site(), 120, 40);
    AddRecord("Fu", "Xian", 3);
    Settle();
    EXPECT_EQ(HeaderOf(*city).GetState(), TqvGridCellState::Hot) << "and so it shows its filter button";
    EXPECT_EQ(HeaderOf(*name).GetState(), TqvGridCellState::Normal);
}

TEST_F(GridFilterBox, LiesOutsideOfHeaderAndFooter) {
    view->OptionsView().SetFooter(true);
    view->FilterBox().SetVisible(TqvGridFilterVisible::Always);
    view->FilterBox().SetCustomizeDialog(false);
    EXPECT_EQ(Box().Text, "<Filter is Empty>");
    EXPECT_EQ(Box().Bounds(), (TRect{0, 280, 400, 300}));
    EXPECT_EQ(view->ViewInfo().FooterViewInfo().Bounds().Bottom, 280);
    EXPECT_EQ(HitAt(10, 290).Code, TqvGridHitCode::Filter);

    view->FilterBox().SetPosition(TqvGridFilterPosition::Top);
    EXPECT_EQ(Box().Bounds(), (TRect{0, 32, 400, 52}));
    EXPECT_EQ(HeaderOf(*name).Bounds().Top, 52);
}

TEST_F(GridFilterBox, OffersTheOtherFiltersUsedLast) {
    FilterBy(*city, "Xian");
    FilterBy(*city, "Wuhan");
    EXPECT_EQ(Box().FindButton(DropDown)->Bounds().Left, Box().GetTextRect().Right + 9);
    ClickInBox(DropDown);
    EXPECT_EQ(Entries(RecentPopup().ListBox()), "(City = Xian)");
    const TPoint listed = RecentPopup().ListBox().ClientToScreen({2, 0});
    EXPECT_EQ(Site().ScreenToClient(listed).X, Box().GetTextRect().Left);
    Choose(RecentPopup().ListBox(), "(City = Xian)");
    EXPECT_EQ(Rows(), "An Cy");

    view->Filtering().SetMRUItemsListCount(2);
    FilterBy(*qty, "30");
    FilterBy(*qty, "1");
    ClickOn(Site(), Box().GetTextRect());
    EXPECT_EQ(Entries(RecentPopup().ListBox()), "(City = Xian) and (Qty = 30)|(City = Xian)");
    ClickOn(Site(), Box().GetTextRect());
    EXPECT_FALSE(RecentPopup().IsOpen());

    // The text is a link, and looks like one only below the mouse.
    const TRect link = Box().GetTextRect(), button = Box().FindButton(Activate)->Bounds();
    hand.Move(Site(), link.Left + 5, link.Top + 5);
    EXPECT_EQ(Box().GetState(), TqvGridCellState::Hot);
    hand.Move(Site(), button.Left + 2, button.Top + 2);
    EXPECT_TRUE(Await([&] { return Box().GetState() == TqvGridCellState::Normal; }));

    ClickInBox(DropDown);
    Release(city);
    EXPECT_FALSE(RecentPopup().IsOpen());
    EXPECT_EQ(view->Filtering().MRUItems().Count(), 2);
    Release(qty);
    EXPECT_EQ(view->Filtering().MRUItems().Count(), 0);
    EXPECT_EQ(Box().PartHeight(), 0);
}

TEST_F(GridFilterBox, TheCustomDialogFiltersTheRows) {
    Open(*city);
    InDialog([&](TCustomForm& dialog) {
        EXPECT_EQ(dialog.Caption(), "Custom Filter");
        hand.Key(u"Tab"_s);
        hand.Type(u"%an"_s);
        ClickButton(dialog, u"btnOK"_s);
    });
    Choose("(Custom...)");
    EXPECT_EQ(Rows(), "Li An Bo Cy");
    EXPECT_EQ(view->Filtering().MRUItems().Count(), 1);
    Open(*city);
    EXPECT_EQ(Popup().ListBox().ItemIndex(), 1);
}

TEST_F(GridFilterBox, TheBuilderFiltersTheRowsAsSoonAsItApplies) {
    name->Options().SetFiltering(false);
    view->FilterBox().SetVisible(TqvGridFilterVisible::Always);
    view->OnFilterControlDialogShow = [&](TPersistent&) { log.push_back("show"); };
    InDialog([&](TCustomForm& dialog) {
        for (const char* const key : {"Insert", "Right", "Right"})
            hand.Key(QString::fromLatin1(key));
        hand.Type(u"X%"_s);
        hand.Key(u"Return"_s);
        ClickButton(dialog, u"btApply"_s);
        EXPECT_EQ(Rows(), "An Cy");
        ClickButton(dialog, u"btCancel"_s);
    });
    ClickInBox(Customize);
    EXPECT_EQ(Box().Text, "(City LIKE X%)");
    EXPECT_EQ(TakeLog(), Log{"show"});

    // The same from the popup, for a filter that is beyond the custom dialog.
    Filter().Root().SetGroupOperator(TqvFilterGroupOperator::Or);
    Filter().AddCondition(nullptr, qty, TqvFilterOperatorKind::Equal, 7, u"7"_s);
    Open(*city);
    InDialog([&](TCustomForm& dialog) { ClickButton(dialog, u"btCancel"_s); });
    Choose("(Custom...)");
    EXPECT_EQ(TakeLog(), Log{"show"});
}

TEST_F(GridFilterBox, TheApplicationMayShowDialogsOfItsOwn) {
    view->OnFilterDialogShow = [&](auto&, TqvCustomGridTableItem* item, bool& done) {
        log.push_back(item ? item->Caption().toStdString() : "none");
        done = item != nullptr;
    };
    view->OnFilterCustomization = [&](auto&, bool& done) {
        log.push_back("builder");
        done = true;
    };
    FilterBy(*city, "(Custom...)");
    FilterBy(*city, "Xian");
    ClickInBox(Customize);
    EXPECT_EQ(TakeLog(), (Log{"City", "none", "builder"}));
}

TEST_F(GridFilterBox, OlderFormsHaveItsSettingsElsewhere) {
    ReadComponent(uR"(object View: TqvGridTableView
  Filtering.Position = fpTop
  Filtering.Visible = fvAlways
  Filtering.CustomizeDialog = False
  Filtering.MaxDropDownCount = 4
  Filtering.ColumnPopupDropDownWidth = 90
end)"_s,
                  *view);
    auto& copy = grid->CreateView<TqvGridTableView>();
    copy.Assign(*view);
    EXPECT_THAT(WriteComponent(copy).toStdString(),
                testing::AllOf(testing::HasSubstr("FilterBox.Position = fpTop"),
                               testing::HasSubstr("FilterBox.Visible = fvAlways"),
                               testing::HasSubstr("FilterBox.CustomizeDialog = False"),
                               testing::HasSubstr("Filtering.ColumnPopup.MaxDropDownItemCount = 4"),
                               testing::HasSubstr("Filtering.ColumnPopup.DropDownWidth = 90")));
}

}  // namespace
}  // namespace kwv

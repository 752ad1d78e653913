#include "library/pagecontrol/painters/tab_painter.h"
#include "library/pagecontrol/row_balancing.h"
#include "platform/drawing/image_list.h"
#include "tests/library/pagecontrol/tab_stage.h"

namespace kwv {

using TabLayoutTest = TabControlStage;

TEST(RowBalancing, FillsRowsEvenly) {
    const struct {
        std::vector<int> Extents;
        int RowLength;
        int Spacing;
        std::vector<TabRange> Rows;
        RowFilling Filling = RowFilling::Balanced;
    } cases[] = {
        {std::vector(7, 30), 100, 0, {{0, 2}, {3, 4}, {5, 6}}},
        {std::vector(7, 30), 100, 0, {{0, 2}, {3, 5}, {6, 6}}, RowFilling::Greedy},
        {std::vector(7, 900), 3000, 0, {{0, 2}, {3, 4}, {5, 6}}},  // 2 to the power of 2,100 is no double
        {std::vector(9, 30), 130, 0, {{0, 2}, {3, 5}, {6, 8}}},    // by way of a shift that gains nothing
        {std::vector(3, 30), 96, 3, {{0, 2}}},
        {std::vector(3, 30), 95, 3, {{0, 1}, {2, 2}}},
        {std::vector(4, 30), 100, -7, {{0, 3}}},
        {{30, 30, 30, 30, 100, 30, 30, 30, 30}, 100, 0, {{0, 1}, {2, 3}, {4, 4}, {5, 6}, {7, 8}}},
        {{200, 200}, 100, 0, {{0, 0}, {1, 1}}},
        {{}, 100, 0, {}},
    };
    for (const auto& each : cases)
        EXPECT_EQ(DistributeTabsToRows(each.Extents, each.RowLength, each.Spacing, each.Filling), each.Rows)
            << ::testing::PrintToString(each.Extents) << " in " << each.RowLength;
}

TEST_F(TabLayoutTest, RowsAreJustifiedAndTheCurrentOneLiesAtThePage) {
    control->SetMultiLine(true);
    control->SetTabWidth(30);
    control->SetWidth(104);
    Fill(7);
    EXPECT_EQ(control->Layout().GetDisplayRowBounds(), (std::vector<TabRange>{{3, 4}, {5, 6}, {0, 2}}));
    EXPECT_EQ(RectOf(0), (TRect{2, 38, 35, 56}));
    EXPECT_EQ(RectOf(2), (TRect{68, 38, 102, 56}));
    EXPECT_EQ(RectOf(3), (TRect{2, 2, 52, 20}));

    control->SetRaggedRight(true);
    EXPECT_EQ(RectOf(2), (TRect{62, 38, 92, 56}));
    control->SetRaggedRight(false);

    control->SetScrollOpposite(true);
    control->SetTabIndex(3);
    EXPECT_EQ(RectOf(5), (TRect{2, 182, 52, 200}));
    EXPECT_EQ(control->Tabs()[5].GetEffectiveSide(), TqvTabPosition::Bottom);
    EXPECT_LT(control->CalcDisplayRect().Bottom, 182);
    control->SetScrollOpposite(false);

    control->SetTabWidth(900);
    control->SetWidth(3004);
    EXPECT_EQ(control->Layout().GetDisplayRowBounds(), (std::vector<TabRange>{{5, 6}, {0, 2}, {3, 4}}));

    control->SetTabWidth(30);
    control->SetWidth(134);
    control->SetTabIndex(0);
    Fill(9);
    EXPECT_EQ(control->Layout().GetDisplayRowBounds(), (std::vector<TabRange>{{3, 5}, {6, 8}, {0, 2}}));
    control->SetStyle(2);
    EXPECT_EQ(control->Layout().GetDisplayRowBounds(), (std::vector<TabRange>{{0, 2}, {3, 5}, {6, 8}}))
        << "rows of buttons keep their order";
}

TEST_F(TabLayoutTest, FlatTabsWithoutACaptionKeepRoomAroundTheirImage) {
    const auto images = MakeOwned<TCustomImageList>();
    images->Add(TBitmap(32, 16), nullptr);
    control->Tabs().SetLines({QString(), QString()});
    for (const int style : {5, 6, 8}) {
        control->SetStyle(style);
        control->SetImages(images.get());
        EXPECT_EQ(RectOf(1).Width(), 16 + 4 + 21) << style;
        control->SetImages(nullptr);
        EXPECT_EQ(RectOf(1).Width(), 21) << style;
    }
}

TEST_F(TabLayoutTest, ATabWiderThanTheRowIsNarrowedOrComesFirst) {
    Fill(4);
    control->Tabs()[2].SetCaption(QString(60, u'a'));
    control->SetTabIndex(2);
    EXPECT_EQ(control->GetShownRange(), (TabRange{2, 2}));
    control->SetMultiLine(true);
    EXPECT_EQ(control->RowCount(), 3);
    EXPECT_EQ(RectOf(2).Width(), 196);
}

TEST_F(TabLayoutTest, OneRowScrollsNoFurtherThanItMust) {
    Fill(10);
    const TqvPCCustomPainter& painter = control->TabPainter();
    EXPECT_EQ(painter.GetNavigatorButtonBounds(TqvPCNavigatorButton::TopLeft), (TRect{160, 0, 180, 20}));
    EXPECT_EQ(painter.GetNavigatorButtonBounds(TqvPCNavigatorButton::BottomRight), (TRect{180, 0, 200, 20}));
    EXPECT_EQ(control->GetShownRange(), (TabRange{0, 2}));
    for (const auto& [tab, first] : {std::pair{5, 3}, {4, 3}, {1, 1}, {9, 7}}) {
        control->SetTabIndex(tab);
        EXPECT_EQ(control->FirstShownTab(), first) << "tab " << tab;
    }
    control->SetFirstShownTab(99);
    EXPECT_EQ(control->FirstShownTab(), 7);
    control->SetWidth(310);
    EXPECT_EQ(control->FirstShownTab(), 5) << "the room that it gains shows earlier tabs";
    EXPECT_FALSE(control->Tabs()[4].IsShown());
}

TEST_F(TabLayoutTest, NavigatorButtonsFollowTheOptions) {
    using Button = TqvPCNavigatorButton;
    using enum TqvPCOption;
    const struct {
        int Tabs;
        TqvPCOptions Options;
        TqvPCNavigatorButtons Buttons;
    } cases[] = {
        {2, GoDialog, {}},
        {2, GoDialog | AlwaysShowGoDialogButton | CloseButton, Button::GoDialog | Button::Close},
        {9, GoDialog, Button::GoDialog | Button::TopLeft | Button::BottomRight},
        {9, NoArrows | AlwaysShowGoDialogButton, {}},
        {0, CloseButton, {}},
    };
    for (const auto& each : cases) {
        Fill(each.Tabs);
        control->SetOptions(each.Options);
        EXPECT_EQ(control->Layout().NavigatorButtons, each.Buttons) << each.Options.toInt();
    }
}

TEST_F(TabLayoutTest, ButtonsStayWhereThereIsNoRoomForTabs) {
    Fill(3);
    control->SetWidth(38);
    Show();
    const QImage whole = control->Picture();
    control->InvalidateRect({10, 5, 30, 15}, false);
    EXPECT_TRUE(control->Picture() == whole);

    using enum TqvTabPosition;
    for (const TqvTabPosition side : {Top, Bottom, Left, Right}) {
        const bool is_low = side == Left || side == Right;
        control->SetTabPosition(side);
        control->SetBounds(0, 0, is_low ? 200 : 38, is_low ? 38 : 200);
        const TRect page = control->CalcDisplayRect();
        EXPECT_EQ(is_low ? page.Height() : page.Width(), 34) << int(side);
        EXPECT_EQ(is_low ? page.Width() : page.Height(), 197) << int(side);
    }
}

TEST_F(TabLayoutTest, RotatedTabsAreAsWideAsTheWidestThatIsShown) {
    Fill(20);
    control->Tabs()[19].SetCaption(QString(16, u'a'));
    control->SetTabPosition(TqvTabPosition::Left);
    control->SetRotate(true);
    EXPECT_EQ(RectOf(1), (TRect{2, 60, 54, 78})) << "below the arrows";
    Enable(TqvPCOption::FixedTabWidthWhenRotated);
    EXPECT_EQ(RectOf(1).Width(), 92);
    EXPECT_EQ(control->WidestRotatedCaption(), 80);
    control->SetMaxRotatedTabWidth(5);
    EXPECT_EQ(control->MaxRotatedTabWidth(), 42);
    EXPECT_EQ(RectOf(1).Width(), 42);
}

TEST_F(TabLayoutTest, MeasuresWithoutAParent) {
    control->SetParent(nullptr);
    EXPECT_EQ(control->CalcSizeToFitTabs(), 0);
    Fill(3);
    EXPECT_EQ(control->CalcSizeToFitTabs(), 160);
    control->SetWidth(160);
    EXPECT_FALSE(control->Layout().NavigatorButtons);
    control->SetWidth(159);
    EXPECT_EQ(control->CalcSizeToFitTabs(), 160);
    EXPECT_TRUE(control->Layout().NavigatorButtons) << "measuring takes no arrows away";

    control->SetWidth(200);
    control->SetEmbeddedLook(true);
    EXPECT_EQ(control->CalcSizeToFitTabs(), 164);
    EXPECT_EQ(control->CalcDisplayRect(), (TRect{2, 25, 198, 198}));
}

}  // namespace kwv

#include "library/pagecontrol/painters/tab_painter.h"
#include "platform/base/clock.h"
#include "platform/base/scope.h"
#include "platform/windows/menu.h"
#include "tests/library/pagecontrol/tab_stage.h"

#include <QApplication>

namespace kwv {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using Button = TqvPCNavigatorButton;
using NavigatorState = TqvPCNavigatorButtonState;

namespace {

class TabMouseAndKeys : public TabControlStage {
protected:
    TPoint OnButton(Button button) const { return MiddleOf(control->TabPainter().GetNavigatorButtonBounds(button)); }
    void ShowFocused() {
        Show();
        control->SetFocus();
    }
};
using GoDialog = TabMouseAndKeys;

}  // namespace

TEST_F(TabMouseAndKeys, APressSelectsAndOnlyTheCurrentTabGivesTheFocus) {
    TWitness* const other = Add("other", 210, 0);
    Fill(3);
    control->Tabs()[2].SetEnabled(false);
    Show();
    other->SetFocus();
    hand.Move(OnTab(1));
    hand.Press();
    EXPECT_EQ(control->TabIndex(), 1);
    hand.Release();
    hand.Click(OnTab(2));
    EXPECT_EQ(control->TabIndex(), 1);
    EXPECT_TRUE(other->Focused());
    hand.Click(OnTab(1));
    EXPECT_TRUE(control->Focused());
}

TEST_F(TabMouseAndKeys, AHeldArrowRepeatsUntilTheEnd) {
    Fill(10);
    Show();
    Clock::Hold(QDateTime::currentDateTime());
    const AtScopeEnd release_clock([] { Clock::Release(); });
    EXPECT_EQ(control->NavigatorButtonState(Button::TopLeft), NavigatorState::Disabled);
    hand.Move(OnButton(Button::BottomRight));
    hand.Press();
    int now = 0;
    for (const auto& [time, first] : {std::pair{0, 1}, {299, 1}, {300, 2}, {449, 2}, {450, 3}, {1049, 6}, {1050, 7}}) {
        Clock::Advance(time - std::exchange(now, time));
        EXPECT_EQ(control->FirstShownTab(), first) << time << " ms";
    }
    EXPECT_EQ(control->NavigatorButtonState(Button::BottomRight), NavigatorState::Disabled);
    hand.Release();

    hand.Move(OnButton(Button::TopLeft));
    hand.Press();
    EXPECT_EQ(control->NavigatorButtonState(Button::TopLeft), NavigatorState::Pressed);
    hand.Move(*control, 100, 100);
    Clock::Advance(1000);
    EXPECT_EQ(control->FirstShownTab(), 6) << "the pointer has left the arrow";
    hand.Release();
    EXPECT_THAT(TakeLog(), IsEmpty());
}

TEST_F(TabMouseAndKeys, TheWheelScrollsOverTheRowOnly) {
    Fill(10);
    Enable(TqvPCOption::NoArrows);
    Show();
    hand.Move(*control, 100, 100);
    hand.Wheel(-1);
    EXPECT_EQ(control->FirstShownTab(), 0);
    hand.Move(*control, 100, 10);
    hand.Wheel(-1);
    hand.Wheel(-1);
    hand.Wheel(1);
    EXPECT_EQ(control->FirstShownTab(), 1);
}

TEST_F(TabMouseAndKeys, HotTrackingFollowsPointerAndLayout) {
    Fill(10);
    Show();
    hand.Move(OnTab(1));
    EXPECT_EQ(control->HotTab(), -1);
    control->SetHotTrack(true);
    EXPECT_EQ(control->HotTab(), 1);
    control->SetFirstShownTab(2);
    EXPECT_EQ(control->HotTab(), 3) << "another tab has come under the pointer";
    hand.Move(OnButton(Button::TopLeft));
    EXPECT_EQ(control->HotTab(), -1);
    EXPECT_EQ(control->NavigatorButtonState(Button::TopLeft), NavigatorState::Hot);
    hand.Move(*form, 250, 10);
    EXPECT_EQ(control->NavigatorButtonState(Button::TopLeft), NavigatorState::Normal);
}

TEST_F(TabMouseAndKeys, KeysSkipDisabledTabsAndRunBackwardsInAReversedRow) {
    Fill(4);
    control->Tabs()[1].SetEnabled(false);
    control->Tabs()[2].SetCaption(u"&x"_s);
    ShowFocused();
    const auto expect = [&](std::initializer_list<std::pair<const char*, int>> keys) {
        for (const auto& [key, tab] : keys) {
            hand.Key(QLatin1String(key));
            EXPECT_EQ(control->TabIndex(), tab) << key;
        }
    };
    expect({{"Left", 0}, {"Right", 2}, {"Alt+Right", 2}, {"Down", 3}, {"Down", 3}, {"Ctrl+Tab", 0}});
    expect({{"Ctrl+Shift+Tab", 3}, {"Home", 0}, {"End", 3}, {"Alt+X", 2}});
    control->SetTabPosition(TqvTabPosition::Left);
    expect({{"Up", 3}, {"Ctrl+Tab", 2}, {"End", 0}, {"Home", 3}});
    control->Focusable = false;
    expect({{"Alt+X", 2}});
}

TEST_F(TabMouseAndKeys, ButtonsAreSelectedAtTheRelease) {
    control->SetStyle(2);
    Fill(3);
    Show();
    hand.Move(OnTab(1));
    hand.Press();
    EXPECT_EQ(control->PressedTab(), 1);
    EXPECT_EQ(control->TabIndex(), 0);
    hand.Release();
    EXPECT_EQ(control->TabIndex(), 1);

    hand.Move(OnTab(2));
    hand.Press();
    hand.Move(OnTab(0));
    EXPECT_EQ(control->PressedTab(), -1);
    hand.Release();
    EXPECT_EQ(control->TabIndex(), 1);
}

TEST_F(TabMouseAndKeys, ButtonsHaveAFocusOfTheirOwn) {
    control->SetStyle(2);
    Fill(3);
    ShowFocused();
    hand.Key(u"Right"_s);
    EXPECT_EQ(control->FocusedTab(), 1);
    EXPECT_EQ(control->TabIndex(), 0);
    hand.Key(u"Space"_s);
    EXPECT_EQ(control->FocusedTab(), -1);
    EXPECT_EQ(control->TabIndex(), 1);

    hand.Key(u"Right"_s);
    control->Tabs().Delete(2);
    hand.Key(u"Return"_s);
    EXPECT_EQ(control->TabIndex(), 1);
}

TEST_F(TabMouseAndKeys, CtrlClickSelectsSeveralButtons) {
    Fill(3);
    control->Tabs()[1].SetSelected(true);
    EXPECT_FALSE(control->Tabs()[1].Selected()) << "ordinary tabs have no selection";
    control->SetStyle(2);
    control->MultiSelect = true;
    Show();
    hand.Keys = Shift::Ctrl;
    for (const int tab : {1, 2, 1})
        hand.Click(OnTab(tab));
    EXPECT_FALSE(control->Tabs()[1].Selected());
    EXPECT_TRUE(control->Tabs()[2].Selected());
    EXPECT_EQ(control->TabIndex(), 0);
    hand.Click(OnTab(0));
    EXPECT_EQ(control->TabIndex(), -1);
    EXPECT_FALSE(control->Tabs()[2].Selected());
}

TEST_F(TabMouseAndKeys, TheCloseButtonAsksFirst) {
    Fill(3);
    control->SetTabIndex(2);
    Enable(TqvPCOption::CloseButton);
    Show();
    control->OnCanClose = [](TPersistent&, bool& can_close) { can_close = false; };
    hand.Click(OnButton(Button::Close));
    EXPECT_EQ(control->Tabs().Count(), 3);
    EXPECT_THAT(TakeLog(), IsEmpty());

    control->OnCanClose = {};
    hand.Click(OnButton(Button::Close));
    EXPECT_EQ(control->Tabs().Count(), 2);
    EXPECT_EQ(control->TabIndex(), 1);
    EXPECT_THAT(TakeLog(), ElementsAre("change"));

    control->OnCanClose = [&](TPersistent&, bool&) { control->Tabs().Delete(1); };
    hand.Click(OnButton(Button::Close));
    EXPECT_EQ(control->Tabs().Count(), 1) << "the handler has closed it already";

    Fill(3);
    control->SetTabIndex(2);
    const TqvTab* const other = &control->Tabs()[0];
    control->OnCanClose = [&](TPersistent&, bool&) { control->SetTabIndex(0); };
    hand.Click(OnButton(Button::Close));
    EXPECT_EQ(control->Tabs().Count(), 2);
    EXPECT_EQ(&control->Tabs()[0], other) << "nobody was asked about the one that is active by now";
}

TEST_F(GoDialog, ListsTheTabsThatCanBeChosen) {
    control->Tabs().SetLines({u"&Zeta"_s, u"Beta"_s, u"Alpha"_s});
    control->Tabs()[1].SetEnabled(false);
    Enable(TqvPCOption::GoDialog | TqvPCOption::Sort);
    Show();
    const MenuRunner before = SetMenuRunner([&](TPopupMenu& menu, TPoint at) {
        EXPECT_EQ(at, control->ClientToScreen({188, 20}));
        EXPECT_EQ(control->NavigatorButtonState(Button::GoDialog), NavigatorState::Pressed);
        for (int index = 0; index < menu.Items().Count(); ++index) {
            const TMenuItem& item = menu.Items().Item(index);
            log.push_back(item.Caption.toStdString() + (item.Checked ? " checked" : "") +
                          (item.Default ? " bold" : ""));
        }
        return &menu.Items().Item(0);
    });
    hand.Click(OnButton(Button::GoDialog));
    SetMenuRunner(before);
    EXPECT_THAT(TakeLog(), ElementsAre("Alpha", "&Zeta checked bold", "change"));
    EXPECT_EQ(control->TabIndex(), 2);
    EXPECT_EQ(control->NavigatorButtonState(Button::GoDialog), NavigatorState::Normal);
}

TEST_F(GoDialog, MayBeAWindowOfAnySizeInItsPlace) {
    using enum TqvPCNavigatorPosition;
    Fill(2);
    Enable(TqvPCOption::GoDialog);
    const struct {
        TqvTabPosition Side;
        TqvPCNavigatorPosition Navigator;
        TPoint Corner;
    } cases[] = {
        {TqvTabPosition::Top, LeftBottom, {0, 20}},
        {TqvTabPosition::Bottom, RightTop, {150, 150}},
        {TqvTabPosition::Left, RightBottom, {0, 157}},
        {TqvTabPosition::Right, LeftTop, {150, 13}},
    };
    for (const auto& each : cases) {
        control->SetTabPosition(each.Side);
        control->SetNavigatorPosition(each.Navigator);
        EXPECT_EQ(control->TabPainter().GetGoDialogPopupPoint({50, 30}), each.Corner) << int(each.Side);
    }
}

TEST_F(GoDialog, AClickOnItsButtonClosesItForGood) {
    Fill(2);
    Enable(TqvPCOption::GoDialog);
    Show();
    for (int round = 0; round < 2; ++round) {
        InNextLoop([&] {
            log.push_back(QApplication::activePopupWidget() ? "open" : "not open");
            SetMenuRunner([&](TPopupMenu&, TPoint) {
                log.push_back("open again");
                return nullptr;
            });
            hand.Click(OnButton(Button::GoDialog));
        });
        hand.Click(OnButton(Button::GoDialog));
        Settle();
        SetMenuRunner({});
    }
    EXPECT_THAT(TakeLog(), ElementsAre("open", "open"));
    EXPECT_FALSE(QApplication::activePopupWidget());
}

}  // namespace kwv

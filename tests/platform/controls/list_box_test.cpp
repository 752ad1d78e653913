#include "platform/controls/list_box.h"

#include "platform/base/change_lock.h"
#include "platform/drawing/text.h"
#include "tests/platform/controls/control_test.h"
#include "tests/support/picture.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

class ListTest : public ControlTest {
protected:
    // Inside its frame it is 60 wide and 40 high: four rows.
    TListBox* const list = Put<TListBox>(10, 10, 64, 44);

    void Fill(int count) {
        for (int i = 0; i < count; ++i)
            list->Items().Add(QString(QChar(u'a' + i)));
    }
    // "2 [1 2] top 0": the current item, those selected, the first one to be seen.
    std::string State() const {
        std::string state = std::to_string(list->ItemIndex()) + " [";
        for (int i = 0; i < list->Count(); ++i)
            state += list->Selected(i) ? " " + std::to_string(i) : "";
        return state + " ] " + std::to_string(list->TopIndex());
    }
};

}  // namespace

TEST_F(ListTest, IsChosenFromByMouseAndKeys) {
    Fill(8);
    Show();
    list->OnClick = [&](TPersistent&) { log.push_back("click " + std::to_string(list->ItemIndex())); };
    list->OnMouseUp = [&](auto&&...) { log.push_back("up"); };
    EXPECT_TRUE(list->Focused());
    EXPECT_EQ(State(), "-1 [ ] 0") << "the focus alone chooses nothing";

    hand.Click(*list, 5, 25);
    EXPECT_EQ(State(), "2 [ 2 ] 0");
    EXPECT_THAT(TakeLog(), ElementsAre("click 2", "up"));
    hand.Drag(*list, {5, 5}, {5, 60});  // beyond the lower edge it scrolls
    EXPECT_EQ(State(), "4 [ 4 ] 1");
    EXPECT_THAT(TakeLog(), ElementsAre("click 4", "up"));
    const struct {
        QString Key;
        std::string State;
        // clang-format off
    } steps[] = {
        {u"Up"_s, "3 [ 3 ] 1"},     {u"Home"_s, "0 [ 0 ] 0"}, {u"PgDown"_s, "3 [ 3 ] 0"},
        {u"PgDown"_s, "6 [ 6 ] 3"}, {u"End"_s, "7 [ 7 ] 4"},  {u"Down"_s, "7 [ 7 ] 4"},
    };
    // clang-format on
    for (const auto& [key, state] : steps) {
        hand.Key(key);
        EXPECT_EQ(State(), state) << key.toStdString();
    }
    EXPECT_THAT(TakeLog(), ElementsAre("click 3", "click 0", "click 3", "click 6", "click 7"));
    hand.Type(u"c"_s);
    EXPECT_EQ(State(), "2 [ 2 ] 2");
    list->SetItemIndex(-1);
    EXPECT_EQ(State(), "-1 [ ] 2");
}

TEST_F(ListTest, SeveralItems) {
    if (IsRealDisplay())
        GTEST_SKIP() << "the hand holds no keys there while it presses";
    Fill(6);
    list->SetMultiSelect(true);
    Show();
    hand.Click(*list, 5, 5);
    hand.Keys = Shift::Shift;
    hand.Click(*list, 5, 25);
    EXPECT_EQ(State(), "2 [ 0 1 2 ] 0");
    hand.Keys = Shift::Ctrl;
    hand.Click(*list, 5, 15);
    EXPECT_EQ(State(), "1 [ 0 2 ] 0");
    hand.Keys = {};
    hand.Key(u"Shift+Down"_s);
    EXPECT_EQ(State(), "2 [ 1 2 ] 0");
    hand.Key(u"Ctrl+Down"_s);
    EXPECT_EQ(State(), "3 [ 1 2 ] 0");
    hand.Key(u"Space"_s);
    EXPECT_EQ(State(), "3 [ 1 2 3 ] 0");
    hand.Key(u"Ctrl+Space"_s);
    EXPECT_EQ(State(), "3 [ 1 2 ] 0");
    hand.Drag(*list, {5, 5}, {5, 15});
    EXPECT_EQ(State(), "1 [ 0 1 ] 0");

    list->ExtendedSelect = false;
    hand.Click(*list, 5, 35);
    hand.Click(*list, 5, 5);
    EXPECT_EQ(State(), "0 [ 1 3 ] 0");
}

TEST_F(ListTest, SpaceChoosesTheItemInTheFrame) {
    Fill(6);
    Show();
    for (const bool several : {false, true}) {
        list->SetMultiSelect(several);
        list->SetItemIndex(-1);
        list->SetTopIndex(1);
        EXPECT_EQ(list->FocusedIndex(), 1);
        hand.Key(u"Space"_s);
        EXPECT_EQ(State(), "1 [ 1 ] 1");
    }
}

TEST_F(ListTest, TheChoiceFollowsItsItem) {
    for (const QString& text : {u"b"_s, u"d"_s, u"c"_s})
        list->Items().Add(text);
    list->SetItemIndex(1);
    list->Items().SetSorted(true);
    list->SetItemIndex(2);  // "d"
    EXPECT_EQ(list->Items().Add(u"a"_s), 0);
    EXPECT_EQ(list->ItemText(list->ItemIndex()), u"d"_s);
    list->Items().Delete(0);
    EXPECT_EQ(list->ItemIndex(), 2);
    list->Items().Delete(2);
    EXPECT_EQ(list->ItemIndex(), -1);
}

TEST_F(ListTest, FindsPlaces) {
    Fill(3);
    EXPECT_EQ(list->ItemAtPos({5, 25}, true), 2);
    EXPECT_EQ(list->ItemAtPos({5, 35}, true), -1);
    EXPECT_EQ(list->ItemAtPos({5, 35}, false), 3);
    EXPECT_EQ(list->ItemAtPos({5, 45}, false), -1);
    EXPECT_EQ(list->ItemRect(2), (TRect{0, 20, 60, 30}));

    Fill(9);  // twelve now, in two columns of four
    list->SetColumns(2);
    list->SetBounds(10, 10, 64, 44 + 17);  // a strip has come
    EXPECT_EQ(list->ItemAtPos({35, 15}, true), 5);
    EXPECT_TRUE(list->Strip(ScrollBarKind::Horizontal).Visible);
    EXPECT_EQ(list->Strip(ScrollBarKind::Horizontal).Values, (ScrollValues{0, 2, 2, 0}));
    list->SetItemIndex(9);
    EXPECT_EQ(list->TopIndex(), 4);
    EXPECT_EQ(list->ItemRect(9), (TRect{30, 10, 60, 20}));
    EXPECT_EQ(list->ItemRect(3), (TRect{-30, 30, 0, 40}));
    list->Perform(WM_HSCROLL, SB_LINEUP);
    EXPECT_EQ(list->TopIndex(), 0);
}

TEST_F(ListTest, KeepsStripsFree) {
    Fill(4);
    EXPECT_FALSE(list->Strip(ScrollBarKind::Vertical).Visible);
    list->SetScrollWidth(61);  // now the fourth row is covered, and both are needed
    EXPECT_TRUE(list->Strip(ScrollBarKind::Vertical).Visible);
    EXPECT_EQ(list->ClientRect(), (TRect{0, 0, 43, 23}));
    EXPECT_EQ(list->Strip(ScrollBarKind::Horizontal).Values, (ScrollValues{0, 60, 43, 0}));
    EXPECT_EQ(list->Strip(ScrollBarKind::Vertical).Values, (ScrollValues{0, 3, 2, 0}));
    list->Perform(WM_HSCROLL, SB_BOTTOM);
    EXPECT_EQ(list->ItemRect(0), (TRect{-18, 0, 43, 10}));
    list->SetScrollWidth(0);
    EXPECT_FALSE(list->Strip(ScrollBarKind::Vertical).Visible);
    EXPECT_EQ(list->ItemRect(0).Left, 0);
}

TEST_F(ListTest, ItemsOfDifferentHeights) {
    list->OnMeasureItem = [](TListBox&, int index, int& height) { height = 10 + 5 * index; };
    std::vector<std::string> drawn;
    list->OnDrawItem = [&](TListBox&, TCanvas& canvas, int index, const TRect& rect, ItemState state) {
        canvas.FillRect(rect);
        drawn.push_back(std::to_string(index) + (state.Selected ? "s" : "") + (state.Focused ? "f" : "") + " " +
                        std::to_string(rect.Top) + "-" + std::to_string(rect.Bottom));
    };
    list->SetListStyle(ListStyle::OwnerDrawVariable);
    Fill(4);  // 10, 15, 20, 25 high
    list->SetItemIndex(1);
    Show();
    drawn.clear();
    list->Repaint();
    EXPECT_THAT(drawn, ElementsAre("0 0-10", "1sf 10-25", "2 25-45"));
    list->SetItemIndex(2);
    EXPECT_EQ(list->TopIndex(), 1);
    list->SetTopIndex(3);
    EXPECT_EQ(list->TopIndex(), 3);
    EXPECT_EQ(list->ItemAtPos({5, 24}, true), 3);
}

TEST_F(ListTest, KnowsOnlyTheNumberOfItsItems) {
    list->SetListStyle(ListStyle::Virtual);
    list->OnData = [](TListBox&, int index, QString& text) { text = QString::number(index); };
    list->SetCount(1'000'000);
    list->SetItemIndex(999'999);
    EXPECT_EQ(list->TopIndex(), 999'996);
    EXPECT_EQ(list->ItemText(17), u"17"_s);
}

// A container hands these on without knowing what they mean.
TEST_F(ListTest, MessagesDoTheSame) {
    QString text = u"beta"_s;
    TMessage message{.Text = &text};
    const auto send = [&](int msg, int wparam = 0, int lparam = 0) {
        message.Msg = msg;
        message.WParam = wparam;
        message.LParam = lparam;
        message.Result = 0;
        return int(list->Perform(message));
    };
    EXPECT_EQ(send(LB_ADDSTRING), 0);
    text = u"alpha"_s;
    send(LB_INSERTSTRING, 0);
    text = u"BE"_s;
    EXPECT_EQ(send(LB_FINDSTRING, -1), 1);
    send(LB_SETCURSEL, 1);
    EXPECT_EQ(State(), "1 [ 1 ] 0");
    send(LB_DELETESTRING, 0);
    EXPECT_EQ(State(), "0 [ 0 ] 0");
    send(LB_RESETCONTENT);
    EXPECT_EQ(list->Count(), 0);
}

TEST_F(ListTest, IsLaidOutAtTheEndOfAnUpdate) {
    Fill(8);
    Show();
    list->SetTopIndex(4);
    {
        const Updating update(list->Items());
        while (list->Count() > 2)
            list->Items().Delete(0);
        EXPECT_TRUE(list->Strip(ScrollBarKind::Vertical).Visible);
    }
    EXPECT_FALSE(list->Strip(ScrollBarKind::Vertical).Visible);
    EXPECT_EQ(list->TopIndex(), 0);
}

TEST_F(ListTest, KeepsWhatIsInViewWhenOthersComeAndGoAbove) {
    Fill(12);
    Show();
    list->Items().Insert(0, u"new"_s);
    EXPECT_EQ(State(), "-1 [ ] 0") << "at the very top one sees what comes";
    list->SetTopIndex(4);
    list->Items().Insert(4, u"new"_s);
    EXPECT_EQ(State(), "-1 [ ] 5");
    list->Items().Delete(0);
    list->Items().Delete(4);
    EXPECT_EQ(State(), "-1 [ ] 4");
}

TEST_F(ListTest, HasTabStopsAndAReadingDirection) {
    list->Items().Add(u"a\tb"_s);
    list->SetHasFrame(false);
    Show();
    const auto text_ends = [&] { return DrawnPart(PartOf(list->Picture(), {0, 3, 64, 4})).Right; };
    Desk::Get().SetFocus(form.get());
    EXPECT_EQ(text_ends(), 16);
    list->SetTabWidth(24);
    EXPECT_EQ(text_ends(), 6 * AverageCharWidth(list->Font()) + 6);
    list->SetBiDiMode(BiDiMode::RightToLeft);
    EXPECT_EQ(text_ends(), 61);
}

TEST_F(ListTest, LooksFocusedWhenItIsTold) {
    list->SetBounds(10, 10, 16, 24);
    Fill(2);
    list->SetItemIndex(1);
    form->SetFocus();
    form->Show();
    Desk::Get().SetFocus(form.get());
    EXPECT_EQ(list->PixelAt(0, 10), ColorToRGB(clHighlight));
    struct Inner : TListBox {
        using TListBox::DefaultHandler;
    };
    TMessage message{.Msg = WM_SETFOCUS};
    (list->*&Inner::DefaultHandler)(message);
    EXPECT_FALSE(list->Focused());
    EXPECT_NE(list->PixelAt(0, 10), ColorToRGB(clHighlight)) << "a focus rectangle";
}

TEST_F(ListTest, DiesInItsHandlers) {
    const auto press = [&](TListBox& dying) {
        dying.Items().Add(u"a"_s);
        hand.Click(dying, 5, 5);
    };
    DieInEach<TListBox>({
        {"mouse down", [](auto& dying, auto die) { dying.OnMouseDown = [die](auto&&...) { die(); }; }, press},
        {"click", [](auto& dying, auto die) { dying.OnClick = [die](auto&) { die(); }; }, press},
        {"enter", [](auto& dying, auto die) { dying.OnEnter = [die](auto&) { die(); }; }, press},
        {"key", [](auto& dying, auto die) { dying.OnClick = [die](auto&) { die(); }; },
         [&](TListBox& dying) {
             dying.Items().Add(u"a"_s);
             dying.SetFocus();
             hand.Key(u"Down"_s);
         }},
        {"measuring", [](auto& dying, auto die) { dying.OnMeasureItem = [die](auto&&...) { die(); }; },
         [](TListBox& dying) {
             dying.SetListStyle(ListStyle::OwnerDrawVariable);
             dying.Items().Add(u"a"_s);
         }},
        {"painting", [](auto& dying, auto die) { dying.OnDrawItem = [die](auto&&...) { die(); }; },
         [](TListBox& dying) { dying.Items().Add(u"a"_s); }},
    });
}

TEST_F(ListTest, MayLoseItemsWhileTheyAreMeasured) {
    list->SetListStyle(ListStyle::OwnerDrawVariable);
    Fill(3);
    list->OnMeasureItem = [&](TListBox&, int index, int&) {
        if (index == 2)
            list->Items().Clear();
    };
    list->SetItemHeight(20);
    EXPECT_EQ(list->Count(), 0);
}

TEST_F(ListTest, ASortedListMayIgnoreWhatItHas) {
    list->Items().SetSorted(true);
    list->Items().WhenDuplicate = Duplicates::Ignore;
    for (const QString& text : {u"b"_s, u"a"_s, u"b"_s})
        list->Items().Add(text);
    Show();
    EXPECT_EQ(list->Count(), 2);
}

}  // namespace kwv

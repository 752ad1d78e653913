#include "tests/platform/windows/witness.h"

#include <QApplication>
#include <QMessageBox>
#include <QMouseEvent>
#include <QTimer>

namespace kwv {

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

class Mouse : public WindowTest {};

// A list below an editor. It never takes the focus.
class PassivePopup : public Mouse {
protected:
    PassivePopup() : editor(Add("editor", 10, 10)), other(Add("other", 150, 10)) {
        popup->SetKind(WindowKind::Passive);
        row->SetParent(popup.get());
        row->TakesFocus = false;
        row->SetBounds(0, 0, 80, 20);
        Show();
        const TPoint below = editor->ClientToScreen({0, 20});
        popup->SetBounds(below.X, below.Y, 80, 60);
    }
    TWitness *editor, *other;
    Owned<TForm> popup = MakeOwned<TForm>();
    TWitness* row = Create<TWitness>(popup.get(), QStringLiteral("row"), log);
};

}  // namespace

TEST_F(Mouse, ClicksWhereItIsReleasedAgain) {
    TWitness* const a = Add("a", 10, 10);
    Add("b", 10, 40);
    Show();
    hand.Click(*a, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("a down", "a click", "a up"));

    hand.Drag(*a, {5, 5}, {5, 40});
    EXPECT_THAT(TakeLog(), ElementsAre("a down", "a up")) << "captured, but released outside";

    hand.DoubleClick(*a, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("a down", "a click", "a up", "a double", "a up"));
    a->Style.DoubleClicks = false;
    hand.DoubleClick(*a, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("a down", "a click", "a up", "a down", "a click", "a up"));
}

// What is pressed may stand there only since the last press, which Qt doesn't mind.
TEST_F(Mouse, CountsEachOfSomeQuickClicksOnce) {
    TWitness* const button = Add("button", 10, 10);
    TWitness* const cover = Add("cover", 10, 10);
    button->Style.DoubleClicks = cover->Style.DoubleClicks = false;
    cover->OnPress = [&] { cover->SetVisible(false); };
    Show();
    const auto clicks_after = [&](const std::vector<int>& pauses) {
        TakeLog();
        for (const int pause : pauses) {
            SetMouseManner({{}, pause});
            PressMouse(*form->Widget(), {15, 15});
            SetMouseManner({{}, 0});
            ReleaseMouse(*form->Widget(), {15, 15});
        }
        SetMouseManner({});
        return std::ranges::count(TakeLog(), "button click");
    };
    EXPECT_EQ(clicks_after({1000, 100, 100, 100, 100}), 4) << "the first one has opened the way";
    EXPECT_EQ(clicks_after({1000, 100, 100, 100, 100}), 5);
    EXPECT_EQ(clicks_after({1000, 450, 300}), 3);
    EXPECT_EQ(clicks_after({1000, 450, 300, 450, 300, 300}), 6);
}

TEST_F(Mouse, DoubleClicksAsSlowlyAsTheDesktopAllows) {
    Add("a", 10, 10);
    Show();
    const int usual = QApplication::doubleClickInterval();
    for (const int allowed : {900, 300}) {
        QApplication::setDoubleClickInterval(allowed);
        TakeLog();
        for (const int pause : {2000, 600}) {
            SetMouseManner({{}, pause});
            PressMouse(*form->Widget(), {15, 15});
            SetMouseManner({{}, 0});
            ReleaseMouse(*form->Widget(), {15, 15});
        }
        EXPECT_EQ(std::ranges::count(TakeLog(), "a double"), allowed > 600 ? 1 : 0) << allowed;
    }
    SetMouseManner({});
    QApplication::setDoubleClickInterval(usual);
}

// Tests of Qt's kind send the second press alone, and no release.
TEST_F(Mouse, DoubleClicksWhenAProgramSaysSo) {
    TWitness* const a = Add("a", 10, 10);
    TWitness* const b = Add("b", 10, 40);
    Show();
    const auto send = [&](const TWitness& to) {
        const QPointF at(to.Left() + 5, to.Top() + 5);
        const QPointF on_screen = form->Widget()->mapToGlobal(at);
        QMouseEvent press(QEvent::MouseButtonDblClick, at, on_screen, Qt::LeftButton, Qt::LeftButton, {});
        QApplication::sendEvent(form->Widget(), &press);
    };
    a->TakesFocus = b->TakesFocus = false;
    send(*a);
    EXPECT_THAT(TakeLog(), ElementsAre("a down", "a click", "a up", "a double"));
    send(*b);
    EXPECT_THAT(TakeLog(), ElementsAre("a up", "b down", "b click", "b up", "b double"));
    hand.Click(*a, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("b up", "a down", "a click", "a up"));
}

TEST_F(Mouse, IsOutsideWhenTheWindowBelowItHasGone) {
    TWitness* const a = Add("a", 10, 10);
    Show();
    hand.Move(*a, 5, 5);
    EXPECT_EQ(Desk::Get().Pointer(), a->ClientToScreen({5, 5}));
    form->Hide();
    EXPECT_EQ(Desk::Get().Pointer(), (TPoint{-32000, -32000}));
}

// A double click doesn't focus what it is on, since its first press has done that.
TEST_F(Mouse, BeginsAnewWhenAKeyHasMovedTheFocusBetweenTwoPresses) {
    Add("a", 10, 10);
    Add("b", 10, 40);
    Show();
    SetMouseManner({{}, 50});
    ClickMouse(*form->Widget(), {15, 15});
    TypeKey(*form->Widget(), Qt::Key_Tab);
    TakeLog();
    ClickMouse(*form->Widget(), {15, 15});
    SetMouseManner({});
    EXPECT_THAT(TakeLog(), Contains("a down"));
}

TEST_F(Mouse, HasNoButtonDownAfterADialogOfQtsThatHadTheRelease) {
    TWitness* const a = Add("a", 10, 10);
    Show();
    a->OnPress = [&] {
        QMessageBox box;
        QTimer::singleShot(0, &box, [&] {
            hand.Release();
            box.accept();
        });
        box.exec();
    };
    hand.Move(*a, 5, 5);
    hand.Press();
    EXPECT_FALSE(Desk::Get().Shift() & AnyButton);
}

// As an editor that opens in a cell: the press opens it, and the drag selects in it.
TEST_F(Mouse, GoesAlongIntoWhatThePressHasOpened) {
    TWitness* const site = Add("site", 10, 10, 200, 100);
    TWitness* editor = nullptr;
    std::vector<int> moves;
    site->OnPress = [&] {
        editor = Add("editor", 10, 10, 200, 20);
        editor->OnMove = [&] { moves.push_back(editor->ScreenToClient(Desk::Get().Pointer()).X); };
        editor->SetFocus();
        Desk::Get().ReplayPress(*editor);
    };
    Show();
    hand.Drag(*site, {6, 5}, {46, 5});
    EXPECT_THAT(moves, ElementsAre(26, 46));
    EXPECT_THAT(TakeLog(), ::testing::IsSupersetOf({"site cancel", "editor down", "editor up"}));
    EXPECT_EQ(Desk::Get().Capture(), nullptr);

    site->OnPress = {};
    hand.Click(*site, 5, 60);
    EXPECT_THAT(TakeLog(), ::testing::IsSupersetOf({"site down", "site click", "site up"}));
}

TEST_F(Mouse, LosesItsHolderToWhateverComesBetween) {
    TWitness* const a = Add("a", 10, 10);
    TWitness* const b = Add("b", 10, 40);
    Show();
    const std::vector<std::function<void()>> losses = {
        [&] { a->SetVisible(false); },         [&] { a->SetEnabled(false); },
        [&] { b->SetMouseCapture(true); },     [&] { Desk::Get().DeactivateApplication(); },
        [&] { const Desk::ForeignLoop menu; },
    };
    for (const auto& lose : losses) {
        a->SetVisible(true);
        a->SetEnabled(true);
        Settle();
        hand.Move(*a, 5, 5);
        hand.Press();
        EXPECT_TRUE(a->MouseCapture());
        TakeLog();
        lose();
        EXPECT_THAT(TakeLog(), ::testing::Contains("a cancel"));
        EXPECT_FALSE(a->MouseCapture());
        hand.Release();
        EXPECT_THAT(TakeLog(), ::testing::Not(::testing::Contains("a click")));
    }
}

// A mode that goes on without a button, as scrolling with the middle one does.
TEST_F(Mouse, IsHeldEverywhereWhenCapturedWithoutAButton) {
    if (!IsRealDisplay())
        GTEST_SKIP() << "only a real display reports to the window below the pointer";
    TWitness* const a = Add("a", 10, 10);
    std::vector<int> moves;
    a->OnMove = [&] { moves.push_back(Desk::Get().Pointer().X); };
    Show();
    hand.Move(*a, 5, 5);
    moves.clear();
    a->SetMouseCapture(true);
    hand.Move({700, 500});
    hand.Move({720, 500});
    a->SetMouseCapture(false);
    hand.Move({740, 500});
    EXPECT_THAT(moves, ElementsAre(700, 720));
}

TEST_F(Mouse, EntersWhatMovesUnderIt) {
    TWitness* const a = Add("a", 10, 10);
    std::vector<std::string> hovers;
    a->OnMouseEnter = [&](TPersistent&) { hovers.push_back("enter"); };
    a->OnMouseLeave = [&](TPersistent&) { hovers.push_back("leave"); };
    Show();
    hand.Move(*form, 50, 100);
    hovers.clear();
    a->SetTop(90);
    Settle();
    EXPECT_THAT(hovers, ElementsAre("enter"));
    EXPECT_EQ(Desk::Get().Hot(), a);
    a->SetTop(10);
    Settle();
    EXPECT_THAT(hovers, ElementsAre("enter", "leave"));
}

TEST_F(Mouse, WheelTurnsWhatIsBelowThePointerThenItsParents) {
    struct TWheel : TWitness {
        using TWitness::TWitness;
        int Turned = 0;
        bool DoMouseWheel(ShiftState, int delta, TPoint) override {
            Turned += delta;
            return true;
        }
    };
    auto* const outer = Create<TWheel>(form.get(), QStringLiteral("outer"), log);
    outer->SetParent(form.get());
    outer->SetBounds(10, 10, 200, 100);
    TWitness* const inner = Add("inner", 0, 0);
    inner->SetParent(outer);
    TWitness* const elsewhere = Add("elsewhere", 10, 150);
    Show();
    elsewhere->SetFocus();
    hand.Move(*inner, 5, 5);
    hand.Wheel(2);
    hand.Wheel(-1);
    EXPECT_EQ(outer->Turned, 120);
    inner->SetFocus();
    hand.Move(*elsewhere, 5, 5);
    hand.Wheel(1);
    EXPECT_EQ(outer->Turned, 120);
}

TEST_F(PassivePopup, OpensOnAPressAndTakesTheRelease) {
    editor->OnPress = [&] {
        editor->SetMouseCapture(false);
        popup->Show();
    };
    hand.Move(*editor, 5, 5);
    hand.Press();
    hand.Move(*row, 20, 5);
    hand.Release();
    EXPECT_THAT(TakeLog(), ElementsAre("editor down", "row up"));
}

TEST_F(PassivePopup, IsClosedByAPressOutsideThatStillArrives) {
    const Listening closer = Desk::Get().HookMouse([&](SeenMessage seen) {
        if (IsPress(seen.Message.Msg) && GetParentForm(seen.Receiver) != popup.get())
            popup->Hide();
        return false;
    });
    popup->Show();
    Settle();

    hand.Type(QStringLiteral("ab"));
    hand.Click(*row, 5, 5);
    hand.Type(QStringLiteral("c"));
    EXPECT_THAT(TakeLog(), ElementsAre("row down", "row click", "row up"));
    EXPECT_EQ(editor->Typed, QStringLiteral("abc"));
    EXPECT_TRUE(editor->Focused());
    EXPECT_TRUE(form->Active());
    EXPECT_TRUE(popup->Visible());

    hand.Click(*other, 5, 5);
    EXPECT_FALSE(popup->Visible());
    EXPECT_TRUE(other->Focused());
    EXPECT_THAT(TakeLog(), ::testing::Contains("other down"));
}

TEST_F(PassivePopup, LiesBelowWhatItOpens) {
    popup->SetOwnerForm(form.get());
    popup->Show();
    const auto upper = MakeOwned<TForm>();
    upper->SetKind(WindowKind::Popup);
    upper->SetOwnerForm(popup.get());
    upper->SetBounds(popup->BoundsRect());
    auto* const inner = Create<TWitness>(upper.get(), u"inner"_s, log);
    inner->SetParent(upper.get());
    inner->SetBounds(0, 0, 80, 20);
    upper->Show();
    SettleActive();
    TakeLog();
    hand.Click(*inner, 5, 5);
    hand.Type(u"x"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("inner down", "inner click", "inner up"));
    EXPECT_EQ(inner->Typed, u"x"_s);
    upper->Hide();
    Settle();
    hand.Type(u"y"_s);
    EXPECT_EQ(editor->Typed, u"y"_s);
}

}  // namespace kwv

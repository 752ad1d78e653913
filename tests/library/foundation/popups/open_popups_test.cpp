// Popups that belong to a control: how they open, who gets the keys, and what closes them.
#include "library/foundation/popups/custom_popup_window.h"
#include "library/foundation/popups/open_popups.h"
#include "library/foundation/start_up.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/outside.h"

#include <QLineEdit>
#include <QScrollArea>
#include <QScrollBar>
#include <QVBoxLayout>

namespace kwv {

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Not;

namespace {

class TTestPopup : public TqvCustomPopupWindow {
public:
    using TqvCustomPopupWindow::TqvCustomPopupWindow;
    bool KeepsClick = false, Shrinks = false;
    int TimesAsked = 0;  // about a press outside
    int RowHeight = 1;
    TWitness* Inner = nullptr;

protected:
    bool ConsumesOutsideClick(TWinControl&, const TMessage&) override {
        ++TimesAsked;
        return KeepsClick;
    }
    bool AdjustsSizeToDesktop() const override { return Shrinks; }
    bool CanResize(int&, int& height) override {
        height -= height % RowHeight;
        return true;
    }
};

// A form with an edit and a button. The first popup opens from the edit, the second from a control in the first.
class OpenPopups : public WindowTest {
protected:
    OpenPopups() {
        a->TakesFocus = false;
        Show();
        a->SetFocus();
        first = Make("first", *a);
        second = Make("second", *first->Inner);
        second->AnchorBounds = first->ClientRect();
        log.clear();
    }
    ~OpenPopups() override {
        second.reset();
        first.reset();
        EXPECT_THAT(OpenPopupWindows(), IsEmpty());
    }

    Owned<TTestPopup> Make(const char* name, TWinControl& owner) {
        auto popup = MakeOwned<TTestPopup>(owner);
        popup->SetTakesFocus(false);
        popup->AnchorControl = &owner;
        popup->AnchorBounds = owner.ClientRect();
        popup->Inner = Create<TWitness>(popup.get(), QString::fromLatin1(name), log);
        popup->Inner->SetParent(popup.get());
        popup->Inner->SetBounds(0, 0, 60, 20);
        popup->SizeToChildren = false;
        popup->SetBounds(0, 0, 100, 60);
        const std::pair<TNotifyEvent*, const char*> events[] = {{&popup->OnPopupShowing, "showing"},
                                                                {&popup->OnPopupShown, "shown"},
                                                                {&popup->OnPopupClosing, "closing"},
                                                                {&popup->OnPopupClosed, "closed"}};
        for (const auto& [event, what] : events)
            *event = [this, name, what](TPersistent&) { log.push_back(std::string(name) + " " + what); };
        return popup;
    }
    void Open(TTestPopup& popup) {
        popup.Popup(nullptr);
        Settle();
        log.clear();
    }
    // What was heard, without the focus.
    Log Heard() {
        Log heard = TakeLog();
        std::erase_if(heard, [](const std::string& line) {
            return line.find("focus") != line.npos || line.ends_with(" enter") || line.ends_with(" exit");
        });
        return heard;
    }
    void OpenBoth() {
        Open(*first);
        Open(*second);
    }

    const StartUp library{LibraryFoundationStartUp()};
    TWitness *a = Add("a", 10, 10), *b = Add("b", 200, 150);
    Owned<TTestPopup> first, second;
};

}  // namespace

TEST_F(OpenPopups, CloseAtAPressOutside) {
    for (const bool second_takes_focus : {false, true}) {
        second->RunsMessageLoop = false;
        second->SetTakesFocus(second_takes_focus);
        OpenBoth();
        EXPECT_EQ(second->Active(), second_takes_focus);
        hand.Click(*second->Inner, 5, 5);
        EXPECT_THAT(Heard(), ElementsAre("second down", "second click", "second up"));
        EXPECT_TRUE(first->IsOpen() && second->IsOpen());

        hand.Click(*first->Inner, 5, 5);
        EXPECT_THAT(Heard(), ElementsAre("second closing", "second closed", "first down", "first click", "first up"));
        EXPECT_TRUE(first->Visible());
        EXPECT_FALSE(second->Visible());

        Open(*second);
        hand.Click(*b, 5, 5);
        EXPECT_THAT(Heard(), ElementsAre("second closing", "second closed", "first closing", "first closed", "b down",
                                         "b click", "b up"));
        EXPECT_FALSE(first->Visible() || second->Visible());
        EXPECT_TRUE(b->Focused());
        a->SetFocus();
    }
}

TEST_F(OpenPopups, ThePressOnTheirOwnerAlwaysArrives) {
    first->KeepsClick = true;
    first->RunsMessageLoop = false;
    // A display activates the window before it reports the press, which must find the popup open even so.
    for (const bool takes_focus : {true, false}) {
        first->SetTakesFocus(takes_focus);
        first->TimesAsked = 0;
        Open(*first);
        hand.Click(*a, 5, 5);
        EXPECT_THAT(Heard(), ElementsAre("first closing", "first closed", "a down", "a click", "a up"));

        Open(*first);
        hand.Click(*b, 5, 5);
        EXPECT_THAT(Heard(), ElementsAre("first closing", "first closed", "b up")) << "the popup has used the press up";
        EXPECT_EQ(first->TimesAsked, 2);
    }

    const auto other = MakeOwned<TForm>();
    auto* const c = Create<TWitness>(other.get(), u"c"_s, log);
    c->SetParent(other.get());
    c->SetBounds(10, 10, 80, 20);
    other->SetBounds(500, 80, 200, 100);
    other->Show();
    SettleActive();
    a->SetFocus();
    Settle();
    Open(*first);
    hand.Click(*c, 5, 5);
    EXPECT_THAT(Heard(), ElementsAre("first closing", "first closed", "c down", "c click", "c up"));
    EXPECT_EQ(first->TimesAsked, 2) << "another window's presses are not its own";
    other->Hide();
    a->SetFocus();
    Settle();

    first->OnPopupClosed = [&](TPersistent&) { a->SetVisible(false); };
    Open(*first);
    hand.Click(*a, 5, 5);
    EXPECT_THAT(Heard(), ElementsAre("first closing")) << "nobody is there any more to be pressed";
}

TEST_F(OpenPopups, KeepTheWheelFromWhatIsAroundThem) {
    std::string turned;
    const std::pair<TControl*, const char*> controls[] = {
        {form.get(), "form "}, {first->Inner, "first "}, {second->Inner, "second "}};
    for (const auto& [control, name] : controls)
        control->OnMouseWheel = [&turned, name](auto&&...) { turned += name; };
    const auto turn_all = [&] {
        for (const TWitness* const below : {b, first->Inner, second->Inner}) {
            if (!below->IsShowing())
                continue;
            hand.Move(*below, 5, 5);
            hand.Wheel(-1);
        }
        return std::exchange(turned, {});
    };
    OpenBoth();
    EXPECT_EQ(turn_all(), "second ");
    second->CloseUp();
    EXPECT_EQ(turn_all(), "first ");
    first->CloseUp();
    EXPECT_EQ(turn_all(), "form ");
}

TEST_F(OpenPopups, InAScrollAreaOfTheHosts) {
    const auto hosted = MakeOwned<TForm>();
    auto* const inside = Create<TWitness>(hosted.get(), u"inside"_s, log);
    inside->SetParent(hosted.get());
    inside->SetBounds(0, 0, 80, 20);
    QScrollArea area;
    auto* const tall = new QWidget;
    tall->setFixedSize(100, 900);
    hosted->Widget()->setParent(tall);
    hosted->Widget()->show();
    area.setWidget(tall);
    area.setGeometry(500, 300, 300, 200);
    area.show();
    SettleActive();
    const auto popup = Make("popup", *inside);
    for (const bool is_open : {true, false}) {
        is_open ? Open(*popup) : popup->CloseUp();
        const QPoint beside = area.mapToGlobal(QPoint(200, 150));
        hand.Move({beside.x(), beside.y()});
        hand.Wheel(-1);
        EXPECT_EQ(area.verticalScrollBar()->value() == 0, is_open) << "the wheel turns what is open";
    }

    area.verticalScrollBar()->setValue(0);
    Open(*first);
    hand.Wheel(-1);
    EXPECT_GT(area.verticalScrollBar()->value(), 0) << "it stands in another window, perhaps in a dialog above";
    first->CloseUp();

    area.verticalScrollBar()->setValue(0);
    Open(*popup);
    const int top = popup->Top();
    area.verticalScrollBar()->setValue(10);
    Settle();
    EXPECT_EQ(popup->Top(), top - 10);
    area.verticalScrollBar()->setValue(500);
    Settle();
    EXPECT_FALSE(popup->IsOpen());
}

TEST_F(OpenPopups, CloseWhenThePersonTurnsToSomethingElse) {
    const auto other = MakeOwned<TForm>();
    QLineEdit another;
    const struct {
        const char* What;
        std::function<void()> Happens;
        std::function<void()> Undo = [] {};
    } rows[] = {
        {"the person moves the window", [&] { form->Widget()->move(form->Left() + 20, form->Top()); }},
        {"it is hidden", [&] { form->Hide(); }, [&] { form->Show(); }},
        {"it is closed", [&] { form->Widget()->close(); }, [&] { form->Show(); }},
        {"it refuses to close", [&] { form->Widget()->close(); }},
        {"the edit is hidden", [&] { a->SetVisible(false); }, [&] { a->SetVisible(true); }},
        {"the edit is disabled", [&] { a->SetEnabled(false); }, [&] { a->SetEnabled(true); }},
        {"another window is active", [&] { other->Show(); }, [&] { other->Hide(); }},
        {"a window of Qt's is active",
         [&] {
             another.show();
             another.activateWindow();
         },
         [&] { another.hide(); }},
        {"another program is active", [&] { Desk::Get().DeactivateApplication(); }, [&] { a->SetFocus(); }},
        {"the popup is hidden", [&] { first->Hide(); }},
    };
    for (const auto& row : rows) {
        form->OnCloseQuery = [&](TCustomForm&, bool& can_close) {
            can_close = row.What != std::string("it refuses to close");
        };
        OpenBoth();
        EXPECT_EQ(OpenPopupWindows().size(), 2u) << row.What;
        row.Happens();
        Await([] { return OpenPopupWindows().empty(); });
        EXPECT_THAT(OpenPopupWindows(), IsEmpty()) << row.What;
        EXPECT_FALSE(first->Visible() || second->Visible()) << row.What;
        row.Undo();
        SettleActive();
    }
}

// Such a popup stays open beside another program. A window of this one is a place to which the person has turned.
TEST_F(OpenPopups, WithTheKeysCloseForAWindowOfQts) {
    QLineEdit another;
    first->RunsMessageLoop = false;
    first->SetTakesFocus(true);
    Open(*first);
    Desk::Get().DeactivateApplication();
    EXPECT_TRUE(first->IsOpen());
    another.show();
    another.activateWindow();
    EXPECT_TRUE(Await([&] { return !first->IsOpen(); }));
}

// A popup of Qt's has the whole mouse and all keys while it is open.
TEST_F(OpenPopups, WorkInAPopupOfQts) {
    const auto hosted = MakeOwned<TForm>();
    auto* const inside = Create<TWitness>(hosted.get(), u"inside"_s, log);
    inside->SetParent(hosted.get());
    inside->SetBounds(0, 0, 80, 20);
    QWidget panel(nullptr, Qt::Popup);
    (new QVBoxLayout(&panel))->addWidget(hosted->Widget());
    panel.setGeometry(500, 300, 200, 100);
    for (const bool takes_focus : {false, true}) {
        panel.show();
        Settle();
        hand.Click(*inside, 5, 5);
        const auto popup = Make("popup", *inside);
        popup->RunsMessageLoop = false;
        popup->SetTakesFocus(takes_focus);
        Open(*popup);
        hand.Click(*popup->Inner, 5, 5);
        EXPECT_THAT(Heard(), ElementsAre("popup down", "popup click", "popup up"));
        hand.Type(u"x"_s);
        EXPECT_EQ(std::exchange((takes_focus ? popup->Inner : inside)->Typed, {}), u"x"_s);

        hand.Click(*inside, 5, 5);
        EXPECT_THAT(Heard(), ElementsAre("popup closing", "popup closed", "inside down", "inside click", "inside up"));
        EXPECT_TRUE(panel.isVisible());
        Open(*popup);
        hand.Click(TPoint{20, 700});
        EXPECT_FALSE(popup->IsOpen() || panel.isVisible());
    }
}

// Where the focus follows the mouse, the keys go with it.
TEST_F(OpenPopups, StayWhenThePointerSlipsOverAnotherForm) {
    const auto other = MakeOwned<TForm>();
    other->SetBounds(500, 300, 200, 100);
    other->Show();
    SettleActive();
    a->SetFocus();
    SettleActive();
    for (const bool by_key : {true, false}) {
        OpenBoth();
        hand.Move(*other, 50, 50);
        other->Widget()->activateWindow();
        SettleActive();
        EXPECT_TRUE(other->Active());
        EXPECT_EQ(OpenPopupWindows().size(), 2u);
        by_key ? hand.Key(u"F2"_s) : hand.Click(*other, 50, 50);
        EXPECT_THAT(OpenPopupWindows(), IsEmpty());
        a->SetFocus();
        SettleActive();
    }
}

TEST_F(OpenPopups, FollowTheirOwnerWhenTheProgramMovesIt) {
    const auto places = [&] {
        const TPoint owner = a->ClientToScreen({0, 0});
        return std::pair{first->BoundsRect().TopLeft() - owner, second->BoundsRect().TopLeft() - owner};
    };
    hand.Move(*form, 280, 5);
    OpenBoth();
    const auto before = places();
    form->SetBounds(form->Left() + 20, form->Top() + 10, form->Width() + 40, form->Height());
    SettleActive();
    EXPECT_TRUE(first->IsOpen() && second->IsOpen());
    EXPECT_EQ(places(), before) << "the window has moved";
    a->SetTop(40);
    Settle();
    EXPECT_EQ(places(), before);

    hand.Move(*second->Inner, 5, 5);
    const TRect below_mouse = second->BoundsRect();
    a->SetTop(60);
    Settle();
    EXPECT_EQ(second->BoundsRect(), below_mouse) << "somebody is choosing there";
    hand.Move(*form, 280, 5);
    EXPECT_EQ(places(), before);

    a->SetTop(1000);
    Settle();
    EXPECT_THAT(OpenPopupWindows(), IsEmpty());
}

// What is being typed there would go on elsewhere.
TEST_F(OpenPopups, WithTheKeysOutlastAnOwnerOutOfSight) {
    first->RunsMessageLoop = false;
    first->SetTakesFocus(true);
    Open(*first);
    a->SetTop(1000);
    hand.Type(u"x"_s);
    EXPECT_TRUE(first->IsOpen());
    a->SetTop(30);
    Settle();
    EXPECT_EQ(first->BoundsRect().TopLeft(), a->ClientToScreen({0, a->Height()}));
}

TEST_F(OpenPopups, OpenAgainWhenTheirWindowHasBeenAnIcon) {
    for (const bool takes_focus : {false, true}) {
        first->RunsMessageLoop = false;
        first->SetTakesFocus(takes_focus);
        Open(*first);
        form->Widget()->showMinimized();
        SettleActive();
        form->Widget()->showNormal();
        form->Widget()->activateWindow();
        SettleActive();
        first->CloseUp();
        Open(*first);
        SettleActive();
        EXPECT_TRUE(first->IsOpen() && !first->IsMinimized() && !form->IsMinimized());
        first->CloseUp();
        Settle();
    }
}

TEST_F(OpenPopups, OpenAgainToStayOnTop) {
    form->SetStaysOnTop(true);
    SettleActive();
    Open(*first);
    EXPECT_FALSE(first->StaysOnTop());
    first->SetKeepTopmost(true);
    EXPECT_TRUE(first->IsOpen() && first->StaysOnTop());
}

TEST_F(OpenPopups, StayWhileAModalWindowAsksSomething) {
    first->SetTakesFocus(true);
    first->RunsMessageLoop = false;
    const auto question = MakeOwned<TForm>();
    question->SetBounds(10, 300, 200, 100);
    auto* const answer = Create<TWitness>(question.get(), u"answer"_s, log);
    answer->SetParent(question.get());
    int keys = 0;
    answer->OnKey = [&] { ++keys; };
    Open(*first);
    InNextLoop([&] {
        EXPECT_TRUE(question->Active());
        TypeKey(*question->Widget(), Qt::Key_X, Qt::AltModifier, u"x"_s);
        EXPECT_EQ(keys, 1);
        hand.Click(*question, 50, 50);
        EXPECT_TRUE(first->IsOpen());
        question->Result = mrOk;
    });
    EXPECT_EQ(question->ShowModal(), mrOk);
    Settle();
    EXPECT_TRUE(first->IsOpen());
    EXPECT_TRUE(first->Active());
}

// Such as the list of an editor: it would lie above the window.
TEST_F(OpenPopups, CloseBelowAModalWindowWhenTheyLeaveTheKeysToTheirOwner) {
    const auto question = MakeOwned<TForm>();
    Open(*first);
    InNextLoop([&] {
        EXPECT_FALSE(first->IsOpen());
        question->Result = mrOk;
    });
    question->ShowModal();
    EXPECT_TRUE(a->Focused());
}

TEST_F(OpenPopups, TakeTheFocusAndGiveItBack) {
    std::vector<std::string> activations;
    form->OnActivate = [&](TPersistent&) { activations.push_back("on"); };
    form->OnDeactivate = [&](TPersistent&) { activations.push_back("off"); };
    first->SetTakesFocus(true);
    int asked = 0;
    first->OnCloseQuery = [&](TCustomForm&, bool& can_close) {
        can_close = ++asked > 1;
        if (!can_close)
            Desk::Get().PostWork([&] { first->Result = first->Result == mrNone ? mrCancel : mrNo; });
    };
    InNextLoop([&] {
        EXPECT_TRUE(first->Inner->Focused());
        EXPECT_TRUE(first->Focused());
        hand.Type(u"x"_s);
        first->Result = mrOk;
    });
    first->Popup(first->Inner);
    EXPECT_FALSE(first->IsOpen());
    EXPECT_EQ(first->Result, mrCancel);
    EXPECT_EQ(asked, 2);
    EXPECT_EQ(first->Inner->Typed, u"x"_s);
    EXPECT_TRUE(a->Focused());
    EXPECT_THAT(activations, IsEmpty()) << "the window around it stays the active one for the program";
    EXPECT_THAT(TakeLog(), Not(Contains("a exit")));

    first->RunsMessageLoop = false;
    first->Popup(nullptr);
    first->PostCloseUp();
    EXPECT_TRUE(first->IsOpen());
    Settle();
    EXPECT_FALSE(first->IsOpen());

    int questions = 0;
    form->OnCloseQuery = [&](TCustomForm&, bool&) { ++questions; };
    first->Widget()->close();  // as Qt does on Wayland, when the window goes that it stood above
    EXPECT_EQ(questions, 0);
}

// Whatever ends them: their window was the active one all the time, and now another is.
TEST_F(OpenPopups, WithTheKeysLeaveTheirWindowActive) {
    std::vector<std::string> activations;
    const auto other = MakeOwned<TForm>();
    other->SetBounds(400, 80, 200, 100);
    other->Show();
    form->OnActivate = [&](TPersistent&) { activations.push_back("on"); };
    form->OnDeactivate = [&](TPersistent&) { activations.push_back("off"); };
    other->OnActivate = [&](TPersistent&) { activations.push_back("other on"); };
    other->OnDeactivate = [&](TPersistent&) { activations.push_back("other off"); };
    first->RunsMessageLoop = false;
    first->SetTakesFocus(true);
    for (const auto& turn_away :
         std::vector<std::function<void()>>{[&] { form->Hide(); }, [&] { hand.Click(*other, 50, 50); }}) {
        Show();
        a->SetFocus();
        SettleActive();
        activations.clear();
        Open(*first);
        EXPECT_TRUE(first->Active());
        turn_away();
        SettleActive();
        EXPECT_FALSE(first->IsOpen());
        EXPECT_THAT(activations, ElementsAre("off", "other on"));
    }
}

TEST_F(OpenPopups, LeaveTheKeysToTheEditor) {
    Open(*first);
    hand.Type(u"x"_s);
    EXPECT_EQ(a->Typed, u"x"_s);

    std::vector<int> keys;
    form->KeyPreview = true;
    form->OnKeyDown = [&](TWinControl&, int& key, ShiftState) { keys.push_back(key); };
    for (const char* const key : {"Alt+Down", "Alt+PgUp", "Alt+S", "Alt+Return"})
        hand.Key(QString::fromLatin1(key));
    EXPECT_THAT(keys, ElementsAre(VK_DOWN, VK_PRIOR)) << "accelerators of the window are out of reach";
}

TEST_F(OpenPopups, CanDieWithAnyEvent) {
    TNotifyEvent TqvCustomPopupWindow::* const events[] = {
        &TqvCustomPopupWindow::OnPopupShowing, &TqvCustomPopupWindow::OnPopupShown,
        &TqvCustomPopupWindow::OnPopupClosing, &TqvCustomPopupWindow::OnPopupClosed};
    for (const bool takes_focus : {false, true})
        for (const auto event : events) {
            auto popup = Make("victim", *a);
            popup->SetTakesFocus(takes_focus);
            popup->RunsMessageLoop = event == &TqvCustomPopupWindow::OnPopupShown;
            (*popup).*event = [&](TPersistent&) { popup.reset(); };
            popup->Popup(nullptr);
            if (popup)
                hand.Click(*b, 5, 5);
            EXPECT_FALSE(popup);
            EXPECT_THAT(OpenPopupWindows(), IsEmpty());
            a->SetFocus();
        }
}

TEST_F(OpenPopups, CloseWhenTheirOwnerDies) {
    const WeakLink<TTestPopup> owned(Create<TTestPopup>(a, *a));
    owned->SetTakesFocus(false);
    Open(*owned);
    OpenBoth();
    Release(a);
    EXPECT_THAT(OpenPopupWindows(), IsEmpty());
    EXPECT_FALSE(owned);
    EXPECT_FALSE(first->Visible());
    first->Popup(nullptr);
    EXPECT_FALSE(first->IsOpen()) << "there is nobody to open it for";
}

TEST_F(OpenPopups, CloseWhenTheyFailToOpen) {
    first->OnPopupShown = [](TPersistent&) { throw Exception(u"no data"_s); };
    EXPECT_THROW(first->Popup(nullptr), Exception);
    EXPECT_FALSE(first->IsOpen() || first->Visible());
}

TEST_F(OpenPopups, ShrinkToTheRowsThatFit) {
    const TRect work = Desk::Get().WorkArea({0, 0});
    form->SetBounds(work.Left, work.Bottom - 150, 300, 100);
    Settle();
    const int above = a->ClientToScreen({0, 0}).Y - work.Top;
    first->Shrinks = true;
    first->RowHeight = 16;
    first->SetBounds(0, 0, 100, 1600);
    Open(*first);
    EXPECT_EQ(first->Height(), above / 16 * 16);
    EXPECT_EQ(first->Top() + first->Height(), a->ClientToScreen({0, 0}).Y) << "it stands on its owner";
}

TEST_F(OpenPopups, EscLetsGoOfTheMouseFirst) {
    first->RunsMessageLoop = false;
    first->SetTakesFocus(true);
    std::vector<int> keys;
    first->OnKeyDown = [&](TWinControl&, int& key, ShiftState) { keys.push_back(key); };
    Open(*first);
    first->SetMouseCapture(true);
    hand.Key(u"Esc"_s);
    EXPECT_FALSE(first->MouseCapture());
    EXPECT_THAT(keys, IsEmpty());
    hand.Key(u"Esc"_s);
    EXPECT_THAT(keys, ElementsAre(VK_ESCAPE));
}

TEST_F(OpenPopups, WorkInAModalWindowThatIsShownAgain) {
    const auto dialog = MakeOwned<TForm>();
    dialog->SetBounds(400, 80, 200, 100);
    auto* const edit = Create<TWitness>(dialog.get(), u"edit"_s, log);
    edit->SetParent(dialog.get());
    edit->SetBounds(10, 10, 80, 20);
    const auto popup = Make("inner", *edit);
    for (int round = 0; round < 2; ++round) {
        InNextLoop([&] {
            SettleActive();
            Open(*popup);
            hand.Click(*popup->Inner, 5, 5);
            EXPECT_THAT(Heard(), ElementsAre("inner down", "inner click", "inner up")) << round;
            EXPECT_EQ(Desk::Get().Hot(), popup->Inner) << round;
            hand.Click(*dialog, 150, 80);
            EXPECT_FALSE(popup->IsOpen()) << round;
            dialog->Result = mrOk;
        });
        dialog->ShowModal();
    }
}

}  // namespace kwv

// Who has the keys when several windows are open: a form of its own, a plain window of Qt's, and a host with forms on
// the pages of a tab widget and beside it.
#include "tests/platform/windows/witness.h"
#include "tests/support/outside.h"

#include <QApplication>
#include <QHBoxLayout>
#include <QKeyEvent>
#include <QLibrary>
#include <QLineEdit>
#include <QMessageBox>
#include <QProcess>
#include <QTabBar>
#include <QTabWidget>

namespace kwv {

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Not;

namespace {

class SeveralWindows : public WindowTest {
protected:
    SeveralWindows() {
        alone = Add("alone", 10, 10);
        first = AddTo(*page, "first");
        second = AddTo(*other_page, "second");
        neighbour = AddTo(*beside, "neighbour");

        tabs.addTab(page->Widget(), u"One"_s);
        tabs.addTab(other_page->Widget(), u"Two"_s);
        auto* const layout = new QHBoxLayout(&host);
        for (QWidget* const widget : {beside->Widget(), static_cast<QWidget*>(&tabs), static_cast<QWidget*>(&line)}) {
            widget->setMinimumSize(120, 100);
            layout->addWidget(widget);
        }
        host.setGeometry(420, 80, 500, 200);
    }
    ~SeveralWindows() override {
        tabs.setParent(nullptr);
        line.setParent(nullptr);
    }

    TWitness* AddTo(TForm& parent, const char* name) {
        auto* const control = Create<TWitness>(&parent, QString::fromLatin1(name), log);
        control->SetParent(&parent);
        control->SetBounds(10, 10, 80, 20);
        return control;
    }
    void ShowHost() {
        host.show();
        host.activateWindow();
        SettleActive();
    }
    void ClickTab(int index) {
        const QPoint at = tabs.tabBar()->mapToGlobal(tabs.tabBar()->tabRect(index).center());
        hand.Click(TPoint{at.x(), at.y()});
    }
    // Somebody turns to another window of the program. Once the display says so, its form follows at once, and doesn't
    // wait until a question of ours would be over. How late the display is doesn't matter.
    void Choose(QWidget& window, const TForm& form) {
        QTimer limit;
        limit.setSingleShot(true);
        QObject::connect(qApp, &QGuiApplication::focusWindowChanged, &limit, [&](const QWindow* now) {
            if (now == window.windowHandle())
                limit.start(300);
        });
        QObject::connect(&limit, &QTimer::timeout, [&] { EXPECT_TRUE(form.Active()) << "at once"; });
        window.activateWindow();
        EXPECT_TRUE(Await([&] { return form.Active(); }));
    }
    // What arrives where the person expects it.
    void ExpectKeysIn(TWitness& control) {
        control.Typed.clear();
        hand.Type(u"x"_s);
        EXPECT_EQ(control.Typed, u"x"_s) << control.Name().toStdString();
        EXPECT_TRUE(control.Focused()) << control.Name().toStdString();
    }

    Owned<TForm> page = MakeOwned<TForm>(), other_page = MakeOwned<TForm>(), beside = MakeOwned<TForm>();
    QTabWidget tabs;
    QLineEdit line;
    QWidget host;
    TWitness *alone, *first, *second, *neighbour;
};

}  // namespace

TEST_F(SeveralWindows, OpenWithTheFirstControlOfAHostedForm) {
    ShowHost();
    ExpectKeysIn(*neighbour);
    hand.Click(*first, 5, 5);
    ClickTab(1);
    ExpectKeysIn(*second);
}

TEST_F(SeveralWindows, GetTheKeysBackFromAModalForm) {
    Show();
    ShowHost();
    for (TWitness* const opener : {first, alone, first, neighbour}) {
        hand.Click(*opener, 5, 5);
        const auto dialog = MakeOwned<TForm>();
        InNextLoop([&] { dialog->Result = mrOk; });
        dialog->ShowModal();
        Settle();
        ExpectKeysIn(*opener);
    }
}

// Also when a form of ours has been pressed meanwhile.
TEST_F(SeveralWindows, GiveTheKeysBackToAWindowOfQts) {
    Show();
    ShowHost();
    QLineEdit plain;
    plain.setGeometry(60, 400, 200, 30);
    plain.show();
    for (QLineEdit* const opener : {&plain, &line, &plain}) {
        opener->activateWindow();
        opener->setFocus();
        SettleActive();
        const auto dialog = MakeOwned<TForm>();
        dialog->SetBounds(700, 400, 200, 100);
        InNextLoop([&] {
            hand.Click(*alone, 5, 5);
            SettleActive();
            dialog->Result = mrOk;
        });
        dialog->ShowModal();
        if (IsRealDisplay())  // offscreen nobody knows who that was
            EXPECT_TRUE(Await([&] { return opener->hasFocus(); }));
        EXPECT_EQ(Desk::Get().Focus(), nullptr);
    }
}

// A timer shows a reminder while somebody types into a dialog. It can be answered, and stays when the dialog is over.
TEST_F(SeveralWindows, OpenAboveAModalOneAndCanBeUsed) {
    Show();
    const auto reminder = MakeOwned<TForm>(), dialog = MakeOwned<TForm>();
    reminder->SetBounds(700, 400, 200, 100);
    dialog->SetBounds(420, 400, 200, 100);
    TWitness *const answer = AddTo(*reminder, "answer"), *const typed = AddTo(*dialog, "typed");
    for (TForm* const owner : {static_cast<TForm*>(nullptr), form.get()}) {
        reminder->SetOwnerForm(owner);
        InNextLoop([&] {
            SettleActive();
            ExpectKeysIn(*typed);
            reminder->Show();
            SettleActive();
            ExpectKeysIn(*answer);
            reminder->Close();
            SettleActive();
            ExpectKeysIn(*typed);
            reminder->Show();
            SettleActive();
            dialog->Result = mrOk;
        });
        dialog->ShowModal();
        SettleActive();
        ExpectKeysIn(*answer);
        reminder->Close();
        SettleActive();
        if (IsRealDisplay())  // offscreen nobody knows who follows it
            ExpectKeysIn(*alone);
    }
}

// A program and its plugin may each hold a copy of this layer. The classes have the same names in both.
TEST_F(SeveralWindows, BelongToTheCopyThatHasMadeThem) {
    QLibrary plugin(QStringLiteral(SECOND_COPY));
    ASSERT_TRUE(plugin.load()) << plugin.errorString().toStdString();
    const auto open = reinterpret_cast<QWidget* (*)()>(plugin.resolve("OpenForm"));
    const auto presses = reinterpret_cast<int (*)()>(plugin.resolve("Presses"));
    const auto is_theirs_active = reinterpret_cast<bool (*)()>(plugin.resolve("HasActiveForm"));
    const auto close = reinterpret_cast<void (*)()>(plugin.resolve("CloseForm"));
    QWidget& theirs = *open();
    Show();
    const QPoint button = theirs.mapToGlobal(QPoint(20, 20));
    for (int round = 1; round <= 2; ++round) {
        hand.Click(TPoint{button.x(), button.y()});
        EXPECT_TRUE(Await([&] { return is_theirs_active() && !Desk::Get().ActiveForm(); }));
        hand.Key(u"Space"_s);
        EXPECT_TRUE(Await([&] { return presses() == 2 * round; })) << "the release of the key arrives";
        hand.Click(*alone, 5, 5);
        ExpectKeysIn(*alone);
        EXPECT_FALSE(is_theirs_active());
    }
    close();
    EXPECT_TRUE(plugin.unload());
    Settle();  // what Qt still has to say to it arrives
}

// The display knows who was active before, and offscreen nobody does.
TEST_F(SeveralWindows, LeaveItToTheDisplayWhoFollowsThem) {
    Show();
    QLineEdit plain;
    plain.setGeometry(60, 400, 200, 30);
    auto closing = MakeOwned<TForm>(), next = MakeOwned<TForm>();
    closing->SetBounds(420, 400, 200, 100);
    next->SetBounds(700, 400, 200, 100);
    TWitness *inner = AddTo(*closing, "inner"), *last = AddTo(*next, "last");
    for (int round = 0; round < 3; ++round) {
        plain.show();
        plain.activateWindow();
        SettleActive();
        closing->Show();
        SettleActive();
        ExpectKeysIn(*inner);
        next->Show();
        SettleActive();
        ExpectKeysIn(*last);
        if (round > 0) {
            closing->Show();
            SettleActive();
            std::swap(closing, next);
            std::swap(inner, last);
        }
        next->Close();
        SettleActive();
        ExpectKeysIn(*inner);
        closing->Close();
        if (IsRealDisplay())
            EXPECT_TRUE(Await([&] { return QApplication::activeWindow() == &plain; }));
        EXPECT_FALSE(form->Active());
    }
}

// A click below a dialog brings its window up, and Qt tells nobody.
TEST_F(SeveralWindows, FollowInTheOrderInWhichTheyWereClickedBelowADialog) {
    if (!IsRealDisplay())
        GTEST_SKIP() << "offscreen no window comes up by itself";
    Show();
    const auto before = MakeOwned<TForm>(), opener = MakeOwned<TForm>(), dialog = MakeOwned<TForm>();
    before->SetBounds(420, 400, 200, 100);
    opener->SetBounds(700, 400, 200, 100);
    dialog->SetBounds(420, 80, 200, 100);
    for (TForm* const shown : {before.get(), opener.get()}) {
        shown->Show();
        SettleActive();
    }
    InNextLoop([&] {
        hand.Click(*alone, 5, 5);
        SettleActive();
        EXPECT_TRUE(dialog->Active());
        dialog->Result = mrOk;
    });
    dialog->ShowModal();
    SettleActive();
    EXPECT_TRUE(opener->Active());
    opener->Close();
    EXPECT_TRUE(Await([&] { return form->Active(); }));
}

// Over a slow line, or while a handler works, the display sends the next keys to a window that is gone by then.
TEST_F(SeveralWindows, TakeWhatWasTypedWhileADialogClosed) {
    if (!IsRealDisplay())
        GTEST_SKIP() << "offscreen each key comes at once";
    Show();
    alone->SetFocus();
    {
        const auto dialog = MakeOwned<TForm>();
        AddTo(*dialog, "inner")->OnKey = [&] {
            QProcess::execute(u"xdotool"_s, {u"type"_s, u"on"_s});
            dialog->Result = mrOk;
        };
        InNextLoop([] { QProcess::startDetached(u"xdotool"_s, {u"key"_s, u"Return"_s}); });
        dialog->ShowModal();
    }
    SettleActive();
    EXPECT_EQ(alone->Typed, u"on"_s);
}

// Somebody types faster than the dialog closes. That mustn't change what it has taken.
TEST_F(SeveralWindows, TakeWhatWasTypedBehindTheKeyThatClosesADialog) {
    Show();
    alone->SetFocus();
    const auto dialog = MakeOwned<TForm>();
    TWitness* const inner = AddTo(*dialog, "inner");
    inner->OnKey = [&] { dialog->Result = mrOk; };
    InNextLoop([&] {
        for (const QChar letter : u"abc"_s)
            TypeKey(*dialog->Widget(), letter.toUpper().unicode(), {}, letter);
    });
    dialog->ShowModal();
    EXPECT_TRUE(Await([&] { return alone->Typed == u"bc"; })) << alone->Typed.toStdString();
    EXPECT_EQ(inner->Typed, u"a"_s);
}

// The handler of a value asks something, and works on. A key that comes with the keyboard would else move on at once,
// have the same question asked again, and the next key would answer it.
TEST_F(SeveralWindows, KeepWhatIsTypedBehindAQuestionUntilItsHandlerIsDone) {
    if (!IsRealDisplay())
        GTEST_SKIP() << "offscreen no window gets the keyboard back";
    TWitness* const next = Add("next", 10, 40);
    Show();
    alone->SetFocus();
    alone->OnLeave = [&] {
        QMessageBox question;
        QTimer::singleShot(0, &question, [&] {
            EXPECT_TRUE(Await([] { return !Desk::Get().Focus(); }));
            question.reject();
        });
        question.exec();
        bool is_typed = false;
        const QObject watch;
        QObject::connect(qApp, &QApplication::focusChanged, &watch, [&](QWidget*, QWidget* now) {
            if (is_typed || now != form->Widget())
                return;
            is_typed = true;
            TypeKey(*now, Qt::Key_X, {}, u"x"_s);
        });
        EXPECT_TRUE(Await([&] { return is_typed; }));
        Settle();
        EXPECT_EQ(next->Typed, u""_s);
    };
    next->SetFocus();
    EXPECT_TRUE(Await([&] { return next->Typed == u"x"; }));
}

// A key that still comes to a closed window may open the next one, which stays for long.
TEST_F(SeveralWindows, OutliveTheirLastKey) {
    if (!IsRealDisplay())
        GTEST_SKIP() << "offscreen none comes to a window that has closed";
    Show();
    alone->SetFocus();
    auto dialog = MakeOwned<TForm>();
    InNextLoop([&] { dialog->Result = mrOk; });
    dialog->ShowModal();
    const QPointer<QWidget> closed = dialog->Widget();
    dialog.reset();
    alone->OnKey = [&] {
        const auto next = MakeOwned<TForm>();
        QTimer::singleShot(2 * KeyboardQuestion::AnswerTime, [&] { next->Result = mrOk; });
        next->ShowModal();
        EXPECT_NE(closed, nullptr);
    };
    PressKey(*closed, Qt::Key_F3);
    EXPECT_TRUE(Await([&] { return !closed; }));
}

TEST_F(SeveralWindows, LeaveNeighboursOfOneHostAsControlsAreLeft) {
    ShowHost();
    hand.Click(*first, 5, 5);
    TakeLog();
    hand.Click(*neighbour, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("first lost focus to neighbour", "neighbour got focus from first", "first exit",
                                       "neighbour enter", "neighbour down", "neighbour click", "neighbour up"));

    neighbour->OnLeave = [] { throw Exception(u"not yet"_s); };
    for (int round = 0; round < 3; ++round) {
        hand.Click(*first, 5, 5);
        EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not yet"));
        ExpectKeysIn(*neighbour);
    }
    EXPECT_THAT(TakeLog(), Not(Contains("first down")));

    // Also when another window was active in between.
    neighbour->OnLeave = {};
    Show();
    ExpectKeysIn(*alone);
    TakeLog();
    hand.Click(*first, 5, 5);
    EXPECT_THAT(TakeLog(), Contains("neighbour exit"));
    ExpectKeysIn(*first);
}

TEST_F(SeveralWindows, LetGoWhatTheirHostHides) {
    ShowHost();
    hand.Click(*first, 5, 5);
    first->OnLeave = [] { throw Exception(u"not a number"_s); };
    for (int round = 0; round < 3; ++round) {
        ExpectKeysIn(*first);
        TakeLog();
        ClickTab(1);
        EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not a number")) << "once";
        ExpectKeysIn(*second);
        hand.Click(*neighbour, 5, 5);
        ExpectKeysIn(*neighbour);
        hand.Click(*second, 5, 5);
        EXPECT_THAT(errors, IsEmpty()) << "nobody sees it: it isn't asked again";
        ClickTab(0);
        EXPECT_THAT(TakeLog(), Not(Contains("first enter"))) << "what was typed still stands there";
    }
    first->OnLeave = {};
    hand.Click(*neighbour, 5, 5);
    EXPECT_THAT(TakeLog(), Contains("first exit"));
}

// A popup that closes for the press asks for its owner, while the display has long activated the other window.
TEST_F(SeveralWindows, StayActiveWhenTheClickClosesAPopupElsewhere) {
    Show();
    ShowHost();
    const auto popup = MakeOwned<TForm>();
    popup->SetKind(WindowKind::Popup);
    popup->SetOwnerForm(form.get());
    popup->SetBounds(80, 300, 100, 60);
    AddTo(*popup, "inner");
    popup->OnHide = [&](TPersistent&) { alone->SetFocus(); };
    const Listening watch = Desk::Get().HookMouse([&](SeenMessage seen) {
        if (IsPress(seen.Message.Msg))
            popup->Hide();
        return false;
    });
    for (TWitness* const clicked : {first, neighbour, first}) {
        hand.Click(*alone, 5, 5);
        popup->Show();
        SettleActive();
        EXPECT_TRUE(popup->Active());
        TakeLog();
        hand.Click(*clicked, 5, 5);
        EXPECT_THAT(TakeLog(), Contains(clicked->Name().toStdString() + " click"));
        ExpectKeysIn(*clicked);
    }
}

// A busy program hears of its window and of the first key in one go.
TEST_F(SeveralWindows, TakeTheFirstKeyAsWell) {
    Show();
    const auto other = MakeOwned<TForm>();
    other->SetBounds(420, 400, 200, 100);
    TWitness* const chosen = AddTo(*other, "chosen");
    other->Show();
    chosen->SetFocus();
    ShowHost();
    for (const auto& [form, control] : {std::pair(this->form.get(), alone), std::pair(other.get(), chosen)}) {
        const QPoint at = line.mapToGlobal(QPoint(5, 5));
        hand.Click(TPoint{at.x(), at.y()});
        QWidget* const window = form->Widget();
        QObject sender;
        QObject::connect(qApp, &QApplication::focusChanged, &sender, [&](QWidget*, const QWidget* now) {
            QKeyEvent key(QEvent::KeyPress, Qt::Key_X, {}, u"x"_s);
            if (now == window)
                QApplication::sendEvent(window, &key);
        });
        window->activateWindow();
        SettleActive();
        EXPECT_EQ(control->Typed, u"x") << control->Name().toStdString();
    }
}

// A program may send a key to any of them, and need not wait until the display has followed.
TEST_F(SeveralWindows, GetTheKeysThatAProgramSendsThem) {
    Show();
    ShowHost();
    for (const auto& [form, control] :
         {std::pair(this->form.get(), alone), std::pair(beside.get(), neighbour), std::pair(this->form.get(), alone)}) {
        control->Typed.clear();
        QKeyEvent key(QEvent::KeyPress, Qt::Key_X, {}, u"x"_s);
        QApplication::sendEvent(form->Widget(), &key);
        EXPECT_EQ(control->Typed, u"x"_s) << control->Name().toStdString();
    }

    const auto unseen = MakeOwned<TForm>();
    TWitness* const control = AddTo(*unseen, "unseen");
    unseen->SetActiveControl(control);
    QKeyEvent key(QEvent::KeyPress, Qt::Key_X, {}, u"x"_s);
    QApplication::sendEvent(unseen->Widget(), &key);
    EXPECT_EQ(control->Typed, u"x"_s);
}

// Who turns to another window in the first moment of a popup types there. The popup's owner may be one that never
// showed.
TEST_F(SeveralWindows, TakeTheKeysFromAPopupThatHasJustOpened) {
    const auto other = MakeOwned<TForm>(), unseen = MakeOwned<TForm>();
    other->SetBounds(420, 400, 200, 100);
    TWitness* const chosen = AddTo(*other, "chosen");
    other->Show();
    SettleActive();
    QWidget* const other_window = QApplication::activeWindow();
    for (TForm* const owner : {form.get(), unseen.get()}) {
        Show();
        const auto popup = MakeOwned<TForm>();
        popup->SetKind(WindowKind::Popup);
        popup->SetOwnerForm(owner);
        popup->SetBounds(80, 300, 100, 60);
        popup->Show();
        Settle();
        EXPECT_TRUE(popup->Active());
        Choose(*other_window, *other);
        ExpectKeysIn(*chosen);
    }
}

// Back and forth while the display may still speak of the popup.
TEST_F(SeveralWindows, AreChosenTwiceInTheFirstMomentAfterAPopup) {
    const auto other = MakeOwned<TForm>();
    other->SetBounds(420, 400, 200, 100);
    AddTo(*other, "chosen");
    other->Show();
    SettleActive();
    QWidget* const other_window = QApplication::activeWindow();
    Show();
    const auto popup = MakeOwned<TForm>();
    popup->SetKind(WindowKind::Popup);
    popup->SetOwnerForm(form.get());
    popup->Show();
    Settle();
    popup->Hide();
    Settle();
    for (int round = 0; round < 2; ++round) {
        Choose(*other_window, *other);
        alone->SetFocus();
        Settle();
    }
    EXPECT_TRUE(alone->Focused());
}

}  // namespace kwv

// A form inside an ordinary Qt window, between two of Qt's own line edits.
#include "tests/platform/windows/witness.h"
#include "tests/support/outside.h"

#include <QAction>
#include <QDialogButtonBox>
#include <QLineEdit>
#include <QMdiArea>
#include <QPushButton>
#include <QScrollArea>
#include <QScrollBar>
#include <QVBoxLayout>

namespace kwv {

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Not;

namespace {

class Hosting : public WindowTest {
protected:
    Hosting() {
        a = Add("a", 10, 10);
        b = Add("b", 10, 40);
        auto* const layout = new QVBoxLayout(&host);
        layout->addWidget(&above);
        layout->addWidget(form->Widget());
        layout->addWidget(&below);
        form->Widget()->setMinimumSize(200, 80);
        host.setGeometry(100, 100, 300, 250);
        host.show();
        host.activateWindow();
        SettleActive();
        above.setFocus();
        Settle();
        log.clear();
    }
    ~Hosting() override {
        above.setParent(nullptr);
        below.setParent(nullptr);
    }
    std::string Where() const {
        const TWinControl* const focus = Desk::Get().Focus();
        return above.hasFocus()   ? "above"
               : below.hasFocus() ? "below"
               : focus            ? focus->Name().toStdString()
                                  : "nowhere";
    }
    void ClickOn(const QWidget& widget) {
        const QPoint at = widget.mapToGlobal(QPoint(5, 5));
        hand.Click(TPoint{at.x(), at.y()});
    }

    QLineEdit above, below;
    QWidget host;
    TWitness *a, *b;
};

}  // namespace

TEST_F(Hosting, LetsTabPassThrough) {
    const auto nothing_to_focus = MakeOwned<TForm>();
    static_cast<QVBoxLayout*>(host.layout())->insertWidget(1, nothing_to_focus->Widget());
    Settle();
    for (const char* const next : {"a", "b", "below", "above"}) {
        hand.Key(u"Tab"_s);
        EXPECT_EQ(Where(), next);
    }
    for (const char* const next : {"below", "b"}) {
        hand.Key(u"Shift+Tab"_s);
        EXPECT_EQ(Where(), next);
    }
    log.clear();
    hand.Key(u"Tab"_s);
    EXPECT_THAT(log, ElementsAre("b lost focus to", "b exit")) << "an editor then shows its value as it isn't edited";
    for (const char* const next : {"b", "a", "above"}) {
        hand.Key(u"Shift+Tab"_s);
        EXPECT_EQ(Where(), next);
    }
}

// As a line edit in a scroll area: nobody types where it can't be seen.
TEST_F(Hosting, IsScrolledToTheControlThatTheKeysReach) {
    QScrollArea area;
    TWitness* const last = Add("last", 10, 600);
    form->Widget()->setFixedSize(200, 700);
    area.setWidget(form->Widget());
    area.setGeometry(100, 100, 260, 200);
    area.show();
    area.activateWindow();
    SettleActive();
    b->SetFocus();
    Settle();
    EXPECT_EQ(area.verticalScrollBar()->value(), 0);
    hand.Key(u"Tab"_s);
    EXPECT_TRUE(last->Focused());
    const QPoint place = form->Widget()->mapTo(area.viewport(), QPoint(10, 600));
    EXPECT_TRUE(area.viewport()->rect().contains(QRect(place, QSize(80, 20))));

    // The person looks at something else there, and another window is active for a moment.
    area.verticalScrollBar()->setValue(100);
    for (QWidget* const window : {&host, static_cast<QWidget*>(&area)}) {
        window->activateWindow();
        SettleActive();
    }
    EXPECT_TRUE(last->Focused());
    EXPECT_EQ(area.verticalScrollBar()->value(), 100);
    hand.Key(u"Shift+Tab"_s);
    EXPECT_LT(area.verticalScrollBar()->value(), 40);

    // What was typed is refused when the person has scrolled on and clicks there.
    b->OnLeave = [] { throw Exception(u"not a number"_s); };
    area.verticalScrollBar()->setValue(500);
    hand.Click(*last, 5, 5);
    EXPECT_TRUE(b->Focused());
    EXPECT_LT(area.verticalScrollBar()->value(), 40);
    b->OnLeave = {};
    errors.clear();
    area.takeWidget();
}

// As the only widget in the window of an MDI area.
TEST_F(Hosting, KeepsTabWhenNobodyElseIsThere) {
    QMdiArea area;
    area.addSubWindow(form->Widget());
    area.setGeometry(100, 100, 400, 300);
    area.show();
    area.activateWindow();
    SettleActive();
    hand.Click(*a, 5, 5);
    for (const char* const next : {"b", "a", "b"}) {
        hand.Key(u"Tab"_s);
        EXPECT_EQ(Where(), next);
    }
    form->Widget()->setParent(&host);
}

// As any widget of the host's that is hidden for a moment.
TEST_F(Hosting, ShowsAgainWithoutTakingTheKeys) {
    hand.Click(*a, 5, 5);
    hand.Type(u"x"_s);
    ClickOn(above);
    for (const bool by_show : {false, true}) {
        form->Hide();
        Settle();
        EXPECT_FALSE(form->Widget()->isVisible());
        by_show ? form->Show() : form->SetVisible(true);
        Settle();
        EXPECT_TRUE(form->Widget()->isVisible());
        EXPECT_EQ(Where(), "above");
    }
    hand.Click(*b, 5, 5);
    EXPECT_EQ(Where(), "b");
    form->Hide();
    Settle();
    EXPECT_EQ(Where(), "below");
    form->Show();
}

TEST_F(Hosting, ShowsInAWindowOfItsOwnWhenTheHostIsGone) {
    const std::function<void(TForm&)> shows[] = {[](TForm& form) { form.Show(); },
                                                 [](TForm& form) { form.Hide(), form.SetVisible(true); }};
    for (const auto& show : shows) {
        auto guest = MakeOwned<TForm>();
        auto other = std::make_unique<QWidget>();
        (new QVBoxLayout(other.get()))->addWidget(guest->Widget());
        other->show();
        other.reset();
        show(*guest);
        SettleActive();
        EXPECT_TRUE(guest->Widget()->isVisible());
        EXPECT_TRUE(guest->Active());
    }
}

// Its host's layout shows it only in a moment, or the program isn't the active one yet.
TEST_F(Hosting, HasTheKeysThatItWasGivenTooEarly) {
    const auto late = MakeOwned<TForm>();
    auto* const control = Create<TWitness>(late.get(), u"late"_s, log);
    control->SetParent(late.get());
    host.layout()->addWidget(late->Widget());
    control->SetFocus();
    Settle();
    EXPECT_EQ(Where(), "late");

    above.setFocus();
    Settle();
    QWidget other;
    (new QVBoxLayout(&other))->addWidget(new QLineEdit);
    other.layout()->addWidget(late->Widget());
    other.show();
    Desk::Get().DeactivateApplication();
    control->SetFocus();
    other.activateWindow();
    SettleActive();
    EXPECT_EQ(Where(), "late");
}

TEST_F(Hosting, ShowsTheHostsCursorWhereItHasNone) {
    const auto shown_at = [&](int x) {
        hand.Move(*a, x, 5);
        return form->Widget()->cursor().shape();
    };
    a->SetCursor(crIBeam);
    form->Widget()->setCursor(Qt::PointingHandCursor);
    EXPECT_EQ(shown_at(150), Qt::PointingHandCursor);
    EXPECT_EQ(shown_at(5), Qt::IBeamCursor);
    form->Widget()->setCursor(Qt::CrossCursor);
    EXPECT_EQ(form->Widget()->cursor().shape(), Qt::IBeamCursor);
    EXPECT_EQ(shown_at(150), Qt::CrossCursor);
    form->Widget()->unsetCursor();
    host.setCursor(Qt::WaitCursor);
    EXPECT_EQ(shown_at(150), Qt::WaitCursor);
}

TEST_F(Hosting, TreatsTheHostsWidgetsAsNeighbours) {
    hand.Click(*b, 5, 5);
    hand.Type(u"x"_s);
    EXPECT_EQ(b->Typed, u"x"_s);
    TakeLog();
    ClickOn(below);
    EXPECT_EQ(Where(), "below");
    EXPECT_THAT(TakeLog(), ElementsAre("b lost focus to", "b exit"));

    hand.Click(*a, 5, 5);
    a->OnLeave = [] { throw Exception(u"not yet"_s); };
    ClickOn(above);
    EXPECT_EQ(Where(), "a");
    hand.Key(u"Shift+Tab"_s);
    EXPECT_EQ(Where(), "a");
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not yet", "not yet"));
    a->OnLeave = {};
}

TEST_F(Hosting, RefusesNobodyWhoCancelsTheDialog) {
    QDialogButtonBox buttons(QDialogButtonBox::Ok | QDialogButtonBox::Cancel);
    std::string chosen;
    QObject::connect(&buttons, &QDialogButtonBox::accepted, [&] { chosen = "OK"; });
    QObject::connect(&buttons, &QDialogButtonBox::rejected, [&] { chosen = "Cancel"; });
    buttons.button(QDialogButtonBox::Ok)->setText(u"&OK"_s);
    buttons.button(QDialogButtonBox::Cancel)->setText(u"&Cancel"_s);
    host.layout()->addWidget(&buttons);
    Settle();
    hand.Click(*a, 5, 5);
    a->OnLeave = [] { throw Exception(u"not yet"_s); };
    const auto choose = [&](const std::function<void()>& how) {
        chosen.clear();
        how();
        for (int i = 0; i < 100 && chosen.empty() && errors.empty(); ++i)
            Wait(5);  // a letter clicks after a moment
        return std::pair(chosen, std::exchange(errors, {}).size());
    };
    EXPECT_EQ(choose([&] { ClickOn(*buttons.button(QDialogButtonBox::Ok)); }),
              std::pair(std::string(), std::size_t(1)));
    EXPECT_EQ(choose([&] { ClickOn(*buttons.button(QDialogButtonBox::Cancel)); }),
              std::pair(std::string("Cancel"), std::size_t(0)));
    EXPECT_EQ(choose([&] { hand.Key(u"Alt+C"_s); }), std::pair(std::string("Cancel"), std::size_t(0)));
    a->OnLeave = {};
    buttons.setParent(nullptr);
}

TEST_F(Hosting, TellsOnceThatALetterWithAltIsRefused) {
    struct TRefusing : TWitness {
        using TWitness::TWitness;
        void Dispatch(TMessage& message) override {
            if (message.Msg == CM_DIALOGCHAR)
                throw Exception(u"not yet"_s);
            TWitness::Dispatch(message);
        }
    };
    auto* const page = Create<TRefusing>(form.get(), u"page"_s, log);
    page->SetParent(form.get());
    hand.Click(*a, 5, 5);
    hand.Key(u"Alt+T"_s);
    EXPECT_EQ(std::exchange(errors, {}).size(), 1U);
}

// What it holds can be dropped then: nobody gets back to it.
TEST_F(Hosting, TellsAControlThatRefusedUnseenWhenAnotherIsEntered) {
    hand.Click(*a, 5, 5);
    int asked = 0;
    a->OnLeave = [&] {
        ++asked;
        throw Exception(u"not yet"_s);
    };
    form->Widget()->hide();
    Settle();
    a->SetEnabled(false);
    form->Widget()->show();
    SettleActive();
    EXPECT_EQ(asked, 1);
    hand.Click(*b, 5, 5);
    EXPECT_EQ(asked, 2);
    EXPECT_EQ(Where(), "b");
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not yet"));
}

TEST_F(Hosting, StoresWhatIsTypedWhenItIsHiddenButNotAsAnIcon) {
    struct TTyped : TWitness {
        using TWitness::TWitness;
        void StoreOwnTyping() override { ++Stored; }
        int Stored = 0;
    };
    auto* const typed = Create<TTyped>(form.get(), u"typed"_s, log);
    typed->SetParent(form.get());
    hand.Click(*a, 5, 5);
    typed->SetFocus();
    Settle();
    host.showMinimized();
    Settle();
    EXPECT_EQ(typed->Stored, 0) << "somebody is called away, and goes on later";
    host.showNormal();
    SettleActive();
    form->Widget()->hide();
    Settle();
    EXPECT_EQ(typed->Stored, 1);
}

TEST_F(Hosting, GivesBackWhatNobodyUses) {
    struct TDeaf : TWitness {
        using TWitness::TWitness;
        int WantedKeys(ShiftState) const override { return 0; }
        void KeyPress(QChar&) override {}
    };
    auto* const deaf = Create<TDeaf>(form.get(), u"deaf"_s, log);
    deaf->SetParent(form.get());
    deaf->SetFocus();
    Settle();
    struct : QObject {
        std::vector<int> Keys;
        bool eventFilter(QObject*, QEvent* event) override {
            if (event->type() == QEvent::KeyPress)
                Keys.push_back(static_cast<QKeyEvent*>(event)->key());
            return false;
        }
    } listener;
    host.installEventFilter(&listener);
    hand.Key(u"Esc"_s);
    hand.Key(u"F4"_s);
    a->SetFocus();
    a->OnKey = [&] { Release(a); };
    hand.Key(u"F5"_s);
    EXPECT_THAT(std::exchange(listener.Keys, {}), ElementsAre(Qt::Key_Escape, Qt::Key_F4));

    const auto popup = MakeOwned<TForm>();
    popup->SetKind(WindowKind::Popup);
    popup->SetOwnerForm(form.get());
    Create<TWitness>(popup.get(), u"inner"_s, log)->SetParent(popup.get());
    popup->Show();
    SettleActive();
    hand.Key(u"Esc"_s);
    EXPECT_THAT(listener.Keys, IsEmpty()) << "or Escape in a popup would close the dialog below";
}

// Else the next editor would take Tab for a click, and not select its text.
TEST_F(Hosting, KnowsThatAButtonIsUpWhoseReleaseTheHostGot) {
    a->OnPress = [&] { form->Widget()->hide(); };
    hand.Click(*a, 5, 5);
    EXPECT_FALSE(Desk::Get().Shift() & AnyButton);
}

TEST_F(Hosting, LeavesTheHostItsShortcuts) {
    struct TCopier : TWitness {
        using TWitness::TWitness;
        void KeyPress(QChar& key) override {
            constexpr char16_t copy = 3;
            if (key != copy)
                return;
            Write("copies");
            key = {};
        }
    };
    auto* const copier = Create<TCopier>(form.get(), u"copier"_s, log);
    copier->SetParent(form.get());
    std::vector<std::string> used;
    for (const char* const keys : {"Ctrl+S", "Ctrl+C", "Ctrl+Shift+C"}) {
        auto* const action = new QAction(&host);
        action->setShortcut(QKeySequence(QString::fromLatin1(keys)));
        QObject::connect(action, &QAction::triggered, [&used, keys] { used.push_back(keys); });
        host.addAction(action);
    }
    copier->SetFocus();
    Settle();
    hand.Key(u"Ctrl+S"_s);
    hand.Key(u"Ctrl+C"_s);
    hand.Key(u"Ctrl+Shift+C"_s);
    EXPECT_THAT(used, ElementsAre("Ctrl+S", "Ctrl+Shift+C"));
    EXPECT_THAT(log, Contains("copier copies"));
}

TEST_F(Hosting, HearsOfTheHostsMoves) {
    int moves = 0;
    const Listening watch = Desk::Get().HookSent(
        [&](SeenMessage seen) { moves += seen.Receiver == form.get() && seen.Message.Msg == WM_MOVE; });
    host.move(160, 170);
    Settle();
    EXPECT_GT(moves, 0) << "open popups close";
}

TEST_F(Hosting, EndsWithEither) {
    QPointer<QWidget> surface = form->Widget();
    form.reset();
    Settle();
    EXPECT_EQ(surface, nullptr);

    auto other = MakeOwned<TForm>();
    {
        QWidget window;
        other->Widget()->setParent(&window);
        window.show();
        Settle();
    }
    other->Invalidate();
    Settle();

    QWidget next;
    other->Widget()->setParent(&next);
    next.show();
    Settle();
    EXPECT_TRUE(other->Widget()->isVisible());
}

TEST_F(Hosting, KeepsItsPlaceWhenItsFrameChanges) {
    form->SetBorderStyle(BorderStyle::None);
    form->SetStaysOnTop(true);
    EXPECT_EQ(form->Widget()->window(), &host);
}

TEST_F(Hosting, CannotBecomeADialog) {
    form->Hide();
    EXPECT_THROW(form->ShowModal(), EInvalidOperation);
    form->Show();
    EXPECT_EQ(form->Widget()->window(), &host);
    EXPECT_TRUE(form->Widget()->isVisible());
}

}  // namespace kwv

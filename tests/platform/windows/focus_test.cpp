#include "platform/windows/dialogs.h"
#include "tests/platform/windows/witness.h"
#include "tests/support/outside.h"

#include <QApplication>
#include <QMessageBox>

namespace kwv {

using ::testing::AnyOf;
using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Not;

namespace {

class Focus : public WindowTest {};

}  // namespace

TEST_F(Focus, IsToldToBothAndThenTheFormRunsExitAndEnter) {
    TWitness* const a = Add("a", 10, 10);
    TWitness* const b = Add("b", 10, 40);
    Show();
    EXPECT_TRUE(a->Focused()) << "the first in the tab order";

    b->SetFocus();
    EXPECT_THAT(TakeLog(), ElementsAre("a lost focus to b", "b got focus from a", "a exit", "b enter"));
    EXPECT_EQ(form->ActiveControl(), b);
}

TEST_F(Focus, LeavesAndEntersAlongTheParents) {
    TWitness* const outer = Add("outer", 10, 10, 200, 60);
    TWitness* const first = Add("first", 0, 0);
    TWitness* const second = Add("second", 0, 30);
    TWitness* const beside = Add("beside", 10, 100);
    first->SetParent(outer);
    second->SetParent(outer);
    Show();
    first->SetFocus();
    TakeLog();
    second->SetFocus();
    EXPECT_THAT(TakeLog(),
                ElementsAre("first lost focus to second", "second got focus from first", "first exit", "second enter"));
    beside->SetFocus();
    EXPECT_THAT(TakeLog(), ElementsAre("second lost focus to beside", "beside got focus from second", "second exit",
                                       "outer exit", "beside enter"));

    // An exit that moves the focus itself doesn't run twice.
    first->SetFocus();
    TakeLog();
    outer->OnLeave = [&] { beside->SetFocus(); };
    Add("late", 10, 130)->SetFocus();
    EXPECT_TRUE(beside->Focused());
    const Log moved = TakeLog();
    EXPECT_EQ(std::ranges::count(moved, "outer exit"), 1);
    EXPECT_EQ(std::ranges::count(moved, "late enter"), 0);
}

TEST_F(Focus, GoesToTheFormWhenItsControlCannotHoldIt) {
    TWitness* const a = Add("a", 10, 10);
    Show();
    for (const auto& end : std::vector<std::function<void()>>{
             [&] { a->SetVisible(false); }, [&] { a->SetEnabled(false); }, [&] { a->SetParent(nullptr); }}) {
        a->SetParent(form.get());
        a->SetVisible(true);
        a->SetEnabled(true);
        a->SetFocus();
        ASSERT_TRUE(a->Focused());
        end();
        EXPECT_EQ(Desk::Get().Focus(), form.get());
        EXPECT_EQ(form->ActiveControl(), nullptr);
        a->SetFocus();
        EXPECT_FALSE(a->Focused());
    }
}

// One answer hides or disables the fields behind it, or its own.
TEST_F(Focus, GoesOnFromAControlThatIsHiddenOrDisabled) {
    TWitness* const a = Add("a", 10, 10);
    TWitness* const b = Add("b", 10, 40);
    TWitness* const c = Add("c", 10, 70);
    Show();
    for (const auto& open : std::vector<std::function<void(bool)>>{[&](bool value) { b->SetVisible(value); },
                                                                   [&](bool value) { b->SetEnabled(value); }}) {
        a->SetFocus();
        a->OnLeave = [&] { open(false); };
        hand.Key(u"Tab"_s);
        hand.Type(u"x"_s);
        EXPECT_EQ(std::exchange(c->Typed, {}), u"x"_s) << "b was closed while Tab went there";
        a->OnLeave = {};

        for (const auto& [key, next] : {std::pair{u"Tab"_s, c}, {u"Shift+Tab"_s, a}}) {
            open(true);
            b->SetFocus();
            open(false);
            hand.Key(key);
            EXPECT_TRUE(next->Focused()) << "from where it was";
        }
        open(true);
        b->SetFocus();
        open(false);
        const auto message = MakeOwned<TForm>();
        InNextLoop([&] { message->Result = mrOk; });
        message->ShowModal();
        SettleActive();
        EXPECT_TRUE(c->Focused()) << "who closes the message is asked the next question";
        open(true);
    }
}

TEST_F(Focus, StaysWithAnEditorThatRefusesToBeLeft) {
    TWitness* const a = Add("a", 10, 10);
    TWitness* const b = Add("b", 10, 40);
    TWitness* const c = Add("c", 10, 70);
    a->OnLeave = [] { throw Exception(QStringLiteral("not a number")); };
    Show();
    for (TWitness* const other : {b, c}) {
        hand.Click(*other, 5, 5);
        EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not a number"));
        EXPECT_TRUE(a->Focused());
        EXPECT_EQ(form->ActiveControl(), a);
        EXPECT_EQ(Desk::Get().Capture(), nullptr);
        EXPECT_THAT(TakeLog(), Not(Contains("a exit")));
    }
    hand.Type(u"7"_s);
    EXPECT_EQ(a->Typed, u"7"_s);

    EXPECT_THROW(b->SetFocus(), Exception) << "who asks in code hears of it";
    EXPECT_TRUE(a->Focused());

    // It may also say so itself, by a message or a dialog.
    const auto dialog = MakeOwned<TForm>();
    for (const auto& say : std::vector<std::function<void()>>{[] { SystemDialogs().ShowMessage(MessageDialog()); },
                                                              [&] { dialog->ShowModal(); }}) {
        a->OnLeave = [&] {
            say();
            throw EAbort();
        };
        InNextLoop([&] {
            dialog->Result = mrOk;
            if (QWidget* const box = QApplication::activeModalWidget())
                box->close();
        });
        TakeLog();
        hand.Click(*b, 5, 5);
        EXPECT_TRUE(a->Focused());
        EXPECT_THAT(TakeLog(), Not(AnyOf(Contains("a enter"), Contains("b enter"))));
    }

    a->OnLeave = [] {
        QMessageBox box;
        QTimer::singleShot(0, &box, [&] {
            EXPECT_TRUE(Await([] { return !Desk::Get().Focus(); }));
            box.accept();
        });
        box.exec();
        throw EAbort();
    };
    hand.Click(*b, 5, 5);
    SettleActive();
    EXPECT_TRUE(a->Focused()) << "also after a box that the program has opened by itself";

    a->OnLeave = {};
    hand.Click(*c, 5, 5);
    EXPECT_TRUE(c->Focused());
}

TEST_F(Focus, ReturnsToAnEditorThatCouldNotHaveItForAMoment) {
    TWitness* const panel = Add("panel", 10, 10, 100, 40);
    TWitness* const a = Add("a", 0, 0);
    TWitness* const b = Add("b", 10, 60);
    a->SetParent(panel);
    a->OnLeave = panel->OnLeave = [] { throw Exception(QStringLiteral("not a number")); };
    Show();
    a->SetFocus();
    panel->SetEnabled(false);
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not a number"));
    EXPECT_EQ(Desk::Get().Focus(), form.get());
    panel->SetEnabled(true);
    hand.Click(*b, 5, 5);
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not a number"));
    EXPECT_TRUE(a->Focused());

    panel->SetVisible(false);
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not a number"));
    hand.Click(*b, 5, 5);
    EXPECT_TRUE(b->Focused()) << "what can't have the focus is let go, without another word";
}

// As when a program locks its window for a login.
TEST_F(Focus, ComesBackWithWhatWasHiddenOrDisabled) {
    TWitness* const panel = Add("panel", 10, 10, 100, 60);
    TWitness* const a = Add("a", 0, 0);
    TWitness* const b = Add("b", 0, 30);
    a->SetParent(panel);
    b->SetParent(panel);
    Show();
    const auto login = MakeOwned<TForm>();
    const auto log_in = [&] {
        InNextLoop([&] { login->Result = mrOk; });
        login->ShowModal();
    };
    const std::pair<std::function<void()>, std::function<void()>> locks[] = {
        {[&] { panel->SetVisible(false); }, [&] { panel->SetVisible(true); }},
        {[&] { panel->SetEnabled(false); }, [&] { panel->SetEnabled(true); }},
    };
    for (const auto& [lock, unlock] : locks)
        for (const bool with_dialog : {false, true}) {
            b->SetFocus();
            lock();
            EXPECT_FALSE(b->Focused());
            if (with_dialog)
                log_in();
            unlock();
            SettleActive();
            EXPECT_TRUE(b->Focused());
        }

    b->SetEnabled(false);
    a->SetFocus();
    b->SetEnabled(true);
    EXPECT_TRUE(a->Focused()) << "somebody has gone on elsewhere";

    a->OnLeave = [&] { panel->SetEnabled(false); };  // until an instrument has answered
    hand.Key(u"Tab"_s);
    a->OnLeave = {};
    panel->SetEnabled(true);
    EXPECT_TRUE(b->Focused()) << "where Tab was going";
}

}  // namespace kwv

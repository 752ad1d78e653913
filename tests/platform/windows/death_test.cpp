// A control may be destroyed by any of its own handlers. The sanitizers watch.
#include "tests/platform/windows/witness.h"

#include "platform/windows/menu.h"
#include "platform/windows/timer.h"

namespace kwv {

namespace {

class Death : public WindowTest {
protected:
    Death() {
        victim = Add("victim", 10, 10);
        other = Add("other", 10, 60);
    }
    std::function<void()> Kill() {
        return [this] { Release(victim.Get()); };
    }
    WeakLink<TWitness> victim;
    TWitness* other = nullptr;
};

struct Moment {
    const char* Name;
    Event<> TWitness::* Event;
    std::function<void(Hand& hand, TWitness& victim, TWitness& other)> Cause;
};

const Moment Moments[] = {
    {"press", &TWitness::OnPress, [](Hand& hand, TWitness& victim, TWitness&) { hand.Click(victim, 5, 5); }},
    {"move", &TWitness::OnMove, [](Hand& hand, TWitness& victim, TWitness&) { hand.Move(victim, 5, 5); }},
    {"release", &TWitness::OnRelease, [](Hand& hand, TWitness& victim, TWitness&) { hand.Click(victim, 5, 5); }},
    {"key", &TWitness::OnKey, [](Hand& hand, TWitness&, TWitness&) { hand.Key(QStringLiteral("A")); }},
    {"character", &TWitness::OnCharacter, [](Hand& hand, TWitness&, TWitness&) { hand.Type(QStringLiteral("a")); }},
    {"exit", &TWitness::OnLeave, [](Hand&, TWitness&, TWitness& other) { other.SetFocus(); }},
    {"focus lost", &TWitness::OnFocusLost, [](Hand&, TWitness&, TWitness& other) { other.SetFocus(); }},
    {"focus", &TWitness::OnFocus,
     [](Hand&, TWitness& victim, TWitness& other) {
         other.SetFocus();
         victim.SetFocus();
     }},
    {"paint", &TWitness::OnPaint, [](Hand&, TWitness& victim, TWitness&) { victim.Invalidate(); }},
};

}  // namespace

TEST_F(Death, ComesInAnyOfItsOwnHandlers) {
    Show();
    for (const Moment& moment : Moments) {
        SCOPED_TRACE(moment.Name);
        if (!victim)
            victim = Add("victim", 10, 10);
        victim->SetFocus();
        Settle();
        victim.Get()->*moment.Event = Kill();
        moment.Cause(hand, *victim, *other);
        Settle();
        EXPECT_FALSE(victim) << ::testing::PrintToString(log);
        hand.Click(*other, 5, 5);
        EXPECT_TRUE(other->Focused()) << "the form lives on";
    }
}

TEST_F(Death, ComesInATimersTickAndFromItsMenu) {
    Show();
    TTimer* const timer = Create<TTimer>(victim.Get());
    timer->SetInterval(1);
    timer->SetOnTimer([&](TPersistent&) { Release(victim.Get()); });
    while (victim)
        QCoreApplication::processEvents(QEventLoop::WaitForMoreEvents);

    victim = Add("victim", 10, 10);
    auto* const menu = Create<TPopupMenu>(victim.Get());
    menu->Items().Add(QStringLiteral("Remove"), [&](TPersistent&) { Release(victim.Get()); });
    victim->SetPopupMenu(menu);
    const MenuRunner before = SetMenuRunner([](TPopupMenu& shown, TPoint) { return &shown.Items().Item(0); });
    hand.Click(*victim, 5, 5, MouseButton::Right);
    SetMenuRunner(before);
    EXPECT_FALSE(victim);
}

TEST_F(Death, ComesWhileItIsTakenOutOfItsWindow) {
    Show();
    victim->SetFocus();
    victim->OnFocusLost = Kill();
    victim->SetParent(nullptr);
    EXPECT_FALSE(victim);
    EXPECT_EQ(form->ControlCount(), 1);
}

TEST_F(Death, EndsThePrivateLoopThatItsPressHasOpened) {
    Show();
    victim->OnPress = [&] {
        Desk::Get().PostWork(Kill());
        Desk::Get().RunFiltered([](SeenMessage) { return Desk::Filtered::PassOn; });
    };
    hand.Click(*victim, 5, 5);
    EXPECT_FALSE(victim);
}

TEST_F(Death, ReachesTheParentOfAControlThatIsEndingItself) {
    struct TFarewell : TWinControl {
        using TWinControl::TWinControl;
        void BeforeDestruction() override {
            OnEnd();
            TWinControl::BeforeDestruction();
        }
        Event<> OnEnd;
    };
    auto* const child = Create<TFarewell>(form.get());
    child->SetParent(victim.Get());
    child->OnEnd = Kill();
    Release(child);
    EXPECT_FALSE(victim);
    EXPECT_EQ(form->ControlCount(), 1);
}

TEST_F(Death, LeavesAChildBehindThatWantsToStay) {
    struct TClinging : TWinControl {
        using TWinControl::TWinControl;
        void SetParent(TWinControl* parent) override {
            if (parent)
                TWinControl::SetParent(parent);
        }
    };
    const auto child = MakeOwned<TClinging>();
    child->SetParent(victim.Get());
    Release(victim.Get());
    EXPECT_EQ(child->Parent(), nullptr);
}

// Qt's own mouse code is still on the stack when the form is gone.
TEST_F(Death, TakesAWholeFormAlong) {
    Show();
    auto popup = MakeOwned<TForm>();
    popup->SetKind(WindowKind::Popup);
    popup->SetBounds(100, 300, 100, 50);
    auto* const inner = Create<TWitness>(popup.get(), QStringLiteral("inner"), log);
    inner->SetParent(popup.get());
    inner->SetBounds(0, 0, 100, 50);
    popup->Show();
    Settle();
    inner->OnPress = [&] { popup.reset(); };
    hand.Click(*inner, 5, 5, MouseButton::Right);
    EXPECT_EQ(popup, nullptr);
    EXPECT_EQ(Desk::Get().ActiveForm(), form.get());
}

// Qt tells a window of its new size at once, and that paints it.
TEST_F(Death, TakesAFormThatIsBeingResized) {
    auto dialog = MakeOwned<TForm>();
    auto* const inner = Create<TWitness>(dialog.get(), QStringLiteral("inner"), log);
    inner->SetParent(dialog.get());
    inner->SetBounds(0, 0, 100, 50);
    dialog->Show();
    Settle();
    inner->OnPaint = [&] { dialog.reset(); };
    inner->Invalidate();
    dialog->SetBounds(100, 100, 200, 150);
    EXPECT_EQ(dialog, nullptr);
}

}  // namespace kwv

#include "platform/base/clock.h"
#include "platform/base/scope.h"
#include "platform/windows/timer.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

class Queue : public WindowTest {
protected:
    struct TEcho : TWitness {
        using TWitness::TWitness;
        Event<int /*msg*/> OnMessage;
        void Dispatch(TMessage& message) override {
            if (message.Msg == WM_DESTROY)
                Write("window gone");
            if (message.Msg < 0x8000 || message.Msg > 0x8FFF)
                return TWitness::Dispatch(message);
            Write(std::to_string(message.Msg - 0x8000).c_str());
            message.Result = 7;
            OnMessage(message.Msg - 0x8000);
        }
    };
    Queue() : echo(Create<TEcho>(form.get(), QStringLiteral("echo"), log)) { echo->SetParent(form.get()); }
    void Post(int number) { Desk::Get().Post(*echo, 0x8000 + number); }
    TEcho* echo;
};

}  // namespace

TEST_F(Queue, KeepsOrderAndGivesMessagesBack) {
    Show();
    for (const int number : {1, 2, 3, 4, 5})
        Post(number);
    EXPECT_TRUE(Desk::Get().IsPending(*echo, 0x8003));
    EXPECT_TRUE(Desk::Get().RemovePending(*echo, 0x8002, 0x8004, false));
    EXPECT_TRUE(Desk::Get().RemovePending(*echo, 0x8003));
    EXPECT_FALSE(Desk::Get().RemovePending(*echo, 0x8003));
    echo->OnMessage = [&](int number) {
        if (number == 1) {
            Post(6);
            throw Exception(QStringLiteral("one"));  // ends this message, not the queue
        }
    };
    Settle();
    EXPECT_THAT(TakeLog(), ElementsAre("echo 1", "echo 4", "echo 5", "echo 6"));
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("one"));
}

TEST_F(Queue, DeliversInsideANestedLoopWhatWasPostedBefore) {
    Show();
    bool over = false;
    echo->OnMessage = [&](int number) {
        if (number == 1)
            Desk::Get().RunLoop([&] { return over; });
        if (number == 2)
            over = true;
        if (number == 1)
            Post(3);
    };
    Post(1);
    Post(2);
    Settle();
    EXPECT_THAT(TakeLog(), ElementsAre("echo 1", "echo 2", "echo 3"));
}

// In a process of their own, because nothing runs after the end.
TEST_F(Queue, EndsItsLoopsWithTheProgram) {
    if (IsRealDisplay())
        GTEST_SKIP() << "two processes can't share a connection to the display";
    const std::function<void()> ends[] = {
        [] { Desk::Get().Terminate(); },
        [] { QCoreApplication::postEvent(qApp, new QEvent(QEvent::Quit)); },
    };
    for (const auto& end : ends)
        EXPECT_EXIT(
            {
                InNextLoop(end);
                Desk::Get().RunLoop([] { return false; });
                std::_Exit(Desk::Get().Terminated() ? 7 : 1);
            },
            ::testing::ExitedWithCode(7), "");
}

TEST_F(Queue, ShowsMessagesToHooksAndProceduresFirst) {
    Show();
    Desk& desk = Desk::Get();
    const auto drop = [](int msg) {
        return [msg](SeenMessage seen) {
            if (seen.Message.Msg == msg)
                seen.Message.Msg = WM_NULL;
        };
    };
    Listening sent = desk.HookSent(drop(0x8001));
    Listening fetched = desk.HookFetched(drop(0x8002));
    const auto procedure = [&](const char* name) {
        return [this, name](TMessage& message, const std::function<void(TMessage&)>& next) {
            if (message.Msg > 0x8000)
                log.push_back(name);
            next(message);
        };
    };
    Listening first = desk.AddProcedure(*echo, procedure("first"));
    Listening second = desk.AddProcedure(*echo, procedure("second"));
    EXPECT_EQ(echo->Perform(0x8001), 0);
    EXPECT_EQ(echo->Perform(0x8002), 7);
    EXPECT_THAT(TakeLog(), ElementsAre("second", "first", "echo 2"));
    second.Stop();
    Post(1);
    Post(2);
    Settle();
    EXPECT_THAT(TakeLog(), ElementsAre("first", "echo 1"));
    Release(echo);
    EXPECT_THAT(TakeLog(), ElementsAre("first", "echo window gone"))
        << "the dying are told as well, first that they are left";
}

TEST(Timer, FollowsTheProgramsClock) {
    Clock::Hold(QDateTime::currentDateTime());
    std::vector<std::string> ticks;
    TTimer a, b;
    a.SetInterval(10);
    EXPECT_FALSE(a.IsRunning()) << "without a handler";
    a.SetOnTimer([&](TPersistent&) {
        ticks.push_back("a");
        b.SetEnabled(false);  // its tick is due as well, and falls away
    });
    b.SetInterval(20);
    b.SetOnTimer([&](TPersistent&) { ticks.push_back("b"); });
    a.SetInterval(0);
    EXPECT_EQ(a.Interval(), 10);
    Clock::Advance(9);
    EXPECT_THAT(ticks, ::testing::IsEmpty());
    b.SetEnabled(true);
    Clock::Advance(11);
    EXPECT_THAT(ticks, ElementsAre("a", "a"));

    TTimer* const own = Create<TTimer>(nullptr);
    own->SetInterval(5);
    own->SetOnTimer([&](TPersistent&) { Release(own); });
    Clock::Advance(50);

    // One that works for longer than its interval is told again when it has ended. The others go on meanwhile.
    ticks.clear();
    b.SetOnTimer([&](TPersistent&) { ticks.push_back("b"); });
    a.SetOnTimer([&](TPersistent&) {
        ticks.push_back("a");
        Clock::Advance(25);
        ticks.push_back("end of a");
    });
    b.SetEnabled(true);
    Clock::Advance(10);
    EXPECT_THAT(ticks, ElementsAre("a", "b", "end of a"));
    Clock::Release();
}

// Who polls and shows an alarm goes on polling. A second alarm may open above the first, but not one above each.
TEST(Timer, GoesOnWhileItsHandlerShowsADialog) {
    Clock::Hold(QDateTime::currentDateTime());
    std::vector<int> ticks;
    int open = 0;
    TTimer timer;
    timer.SetInterval(10);
    timer.SetOnTimer([&](TPersistent&) {
        const CountInScope dialogs(open);
        ticks.push_back(open);
        const Desk::ForeignLoop loop;
        Clock::Advance(20);
    });
    Clock::Advance(10);
    EXPECT_THAT(ticks, ElementsAre(1, 2, 2));
    Clock::Release();
}

}  // namespace kwv

// The small devices that everything else holds on to: listener lists, weak links, update brackets, the clock.
#include "platform/base/change_lock.h"
#include "platform/base/clock.h"
#include "platform/base/event.h"
#include "platform/base/finally.h"
#include "platform/base/listeners.h"
#include "platform/base/weak_link.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>

namespace kwv {

namespace {

TEST(Listeners, MayLeaveArriveAndEndTheSourceDuringACall) {
    auto source = std::make_unique<Listeners<int>>();
    std::string told;
    Listening second, late;
    const Listening first = source->Add([&](int) {
        told += "1";
        second.Stop();
        late = source->Add([&](int) { told += "late"; });
    });
    second = source->Add([&](int) { told += "2"; });
    Listening third = source->Add([&](int) {
        told += "3";
        third.Stop();
        source.reset();
    });
    const Listening fourth = source->Add([&](int) { told += "4"; });
    source->Tell(0);
    EXPECT_EQ(told, "134");
}

TEST(Listeners, OneThatLeftDuringItsCallIsNotFoundByANestedOne) {
    Listeners<> source;
    int calls = 0;
    Listening once = source.Add([&] {
        once.Stop();
        if (++calls == 1)
            source.Tell();
    });
    source.Tell();
    EXPECT_EQ(calls, 1);
}

TEST(Events, HoldTheirHandlerDuringItsCall) {
    auto event = std::make_unique<Event<std::string&>>();
    *event = [&event, name = std::string(100, 'x')](std::string& seen) {
        event.reset();
        seen = name;
    };
    std::string seen;
    (*event)(seen);
    EXPECT_EQ(seen, std::string(100, 'x'));
}

TEST(Events, TellTheirOwnerOfEachOtherHandler) {
    struct Owner final : EventOwner {
        void HandlerChanged() override { ++Changes; }
        int Changes = 0;
    } owner;
    Event<int&> event;
    event.SetOwner(owner);
    const Event<int&> handler = [](int& number) { number = 5; };
    event = nullptr;
    EXPECT_EQ(owner.Changes, 0);
    event = handler;
    event = handler;
    EXPECT_EQ(owner.Changes, 1);
    const Event<int&> former = std::exchange(event, nullptr);
    EXPECT_EQ(owner.Changes, 2);

    Event<int&> copy = former;  // has no owner
    copy = [](int&) {};
    EXPECT_EQ(owner.Changes, 2);
    int number = 0;
    former(number);
    EXPECT_EQ(number, 5);
}

TEST(WeakLinks, ReadNullAfterTheObjectAndNeverFollowACopy) {
    struct Target : Linkable {};
    auto target = std::make_unique<Target>();
    const WeakLink<Target> link(target.get());
    const Target copy(*target);
    EXPECT_TRUE(link);
    target.reset();
    EXPECT_EQ(link.Get(), nullptr);
    EXPECT_TRUE(WeakLink<const Target>(copy));
}

TEST(UpdateBrackets, LetTheFirstErrorThrough) {
    struct Bracket {
        void BeginUpdate() {}
        void EndUpdate() { throw std::runtime_error("second"); }
    } bracket;
    QString reported;
    const ExceptionHandler before = SetExceptionHandler([&](const QString& message) { reported = message; });
    EXPECT_THROW(
        {
            const Updating update(bracket);
            throw std::logic_error("first");
        },
        std::logic_error);
    EXPECT_THROW(const Updating update(bracket), std::runtime_error);
    SetExceptionHandler(before);
    EXPECT_EQ(reported, u"second"_s);
}

TEST(CallAll, ThrowsTheFirstErrorReportsTheOthersAndEndsWithItsHolder) {
    struct Holder : Linkable {};
    auto holder = std::make_unique<Holder>();
    QStringList reported;
    const ExceptionHandler before = SetExceptionHandler([&](const QString& message) { reported += message; });
    CallAll calls(*holder);
    for (const char* const error : {"first", "second", "third"})
        calls([&] { throw std::runtime_error(error); });
    calls([&] { holder.reset(); });
    calls([] { FAIL() << "called for a holder that has ended"; });
    SetExceptionHandler(before);
    EXPECT_EQ(reported, QStringList({u"second"_s, u"third"_s}));
    EXPECT_THAT([&] { calls.ThrowFirst(); }, testing::ThrowsMessage<std::runtime_error>("first"));
}

TEST(HeldClock, MovesOnlyWhenAdvancedAndTellsEachMillisecond) {
    const QDateTime noon(QDate(2024, 2, 29), QTime(12, 0));
    const std::int64_t before = Clock::Ticks();
    Clock::Hold(noon);
    const std::int64_t start = Clock::Ticks();
    EXPECT_GE(start, before);
    std::vector<std::int64_t> moments;
    const Listening listening = Clock::Advanced().Add([&] { moments.push_back(Clock::Ticks() - start); });
    Clock::Advance(3);
    EXPECT_EQ(moments, (std::vector<std::int64_t>{1, 2, 3}));
    EXPECT_EQ(Clock::Now(), noon.addMSecs(3));

    Clock::Advance(10000);
    Clock::Release();
    EXPECT_GE(Clock::Ticks(), start + 10003);  // never back, or timers would sleep for as long
    EXPECT_FALSE(Clock::IsHeld());
}

}  // namespace

}  // namespace kwv

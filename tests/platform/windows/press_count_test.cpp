// Which of several quick presses a press is.
#include "platform/windows/press_count.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

constexpr PressCount::Limits Limits{500, 4};
constexpr auto Left = MouseButton::Left, Right = MouseButton::Right;

struct PressStep {
    int Expected;
    int Later = 100;  // than the press before
    int X = 0;
    MouseButton Button = Left;
    bool ElsewhereBefore = false, KeyBefore = false;
};

struct PressStory {
    const char* What;
    std::vector<PressStep> Steps;
};

}  // namespace

TEST(PressCount, TellsSecondAndThirdPressesFromFirstOnes) {
    const PressStory stories[] = {
        {"five quick ones", {{1}, {2}, {3}, {2}, {3}}},
        {"just in time", {{1}, {2, 500}, {3, 500}}},
        {"too late", {{1}, {1, 501}, {2}, {1, 501}}},
        {"just near enough, each from the one before", {{1}, {2, 100, 4}, {3, 100, 8}}},
        {"too far away", {{1}, {1, 100, 5}, {2, 100, 5}}},
        {"another button", {{1}, {1, 100, 0, Right}, {2, 100, 0, Right}, {1}}},
        {"another window", {{1}, {1, 100, 0, Left, true}, {2}}},
        {"a key in between", {{1}, {1, 100, 0, Left, false, true}, {2}, {1, 100, 0, Left, false, true}}},
    };
    for (const PressStory& story : stories) {
        SCOPED_TRACE(story.What);
        PressCount count;
        PressCount::Press press{Left, {}, 1000};
        for (const PressStep& step : story.Steps) {
            press = {step.Button, {step.X, 7}, press.Time + step.Later};
            if (step.KeyBefore)
                count.Interrupt();
            const int number = step.ElsewhereBefore ? 1 : count.NumberOf(press, Limits);
            EXPECT_EQ(number, step.Expected);
            count.Take(press, number);
        }
    }
}

// Each of them as Qt tells it, with its time.
TEST(PressCount, ASecondPressThatAProgramSendsStandsForBoth) {
    struct Told {
        bool IsSecond;
        int Time;
        bool StandsForBoth;
    };
    const std::pair<const char*, std::vector<Told>> stories[] = {
        {"from the desktop", {{false, 100, false}, {true, 200, false}, {false, 300, false}, {true, 400, false}}},
        {"sent alone, twice", {{true, 100, true}, {true, 200, true}}},
        {"sent long after a click", {{false, 100, false}, {true, 601, true}}},
        {"sent without a time", {{false, 100, false}, {true, 0, true}}},
    };
    for (const auto& [what, steps] : stories) {
        SCOPED_TRACE(what);
        PressCount count;
        for (const Told& told : steps)
            EXPECT_EQ(count.StandsForBoth(told.IsSecond, told.Time, Limits), told.StandsForBoth) << told.Time;
    }
}

}  // namespace kwv

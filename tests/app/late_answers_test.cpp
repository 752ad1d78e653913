#include "app/late_answers.h"

#include <gtest/gtest.h>

namespace kwv {

using namespace std::chrono_literals;

namespace {

constexpr char Again[] = "ask again", None[] = "no answer";

struct Step {
    const char* Command;   // the same as before where the question goes out again
    const char* Received;  // within the second after it
    const char* Expected;  // the answer, or one of the above
    std::chrono::seconds Pause = 0s;
};

constexpr Step PressedInVain = {"KEY K_TRIG", "", None};

const struct {
    const char* Name;
    std::vector<Step> Steps;
} Conversations[] = {
    {"nothing is late", {{"VOLT?", "1\n", "1"}, {"FUNC?", "two\nlines\r\n", "two\nlines\r"}, {"FREQ?", "\n", ""}}},
    {"an answer is lost: only the next question goes out again",
     {{"VOLT?", "", None}, {"FUNC?", "SIN\n", Again}, {"FUNC?", "SIN\n", "SIN"}, {"FREQ?", "5\n", "5"}}},
    {"an answer is late, and so are all that follow",
     {{"VOLT?", "", None}, {"FUNC?", "1\n", Again}, {"FUNC?", "SIN\n", "SIN"}, {"FREQ?", "SIN\n5\n", "5"}}},
    {"two are late, and come together",
     {{"VOLT?", "", None}, {"OFFS?", "", None}, {"FUNC?", "1\n0\n", Again}, {"FUNC?", "SIN\nSIN\n", "SIN"}}},
    {"the next value is the same: it may be that of before",
     {{"VOLT?", "", None},
      {"OFFS?", "1\n", Again},
      {"OFFS?", "0\n", "0"},
      {"BIAS?", "0\n", Again},
      {"BIAS?", "7\n", "7"}}},
    {"half an answer is none, and the rest of it is no other",
     {{"VOLT?", "12", None}, {"FUNC?", "34\n", Again}, {"FUNC?", "SIN\n", "SIN"}, {"FREQ?", "N\n", Again}}},
    {"after a long pause nothing is late", {{"VOLT?", "", None}, {"FUNC?", "SIN\n", "SIN", 31s}}},
    {"the presence check takes any line, and asks once",
     {{"VOLT?", "", None}, {"*IDN?", "1\n", "1"}, {"FUNC?", "name\n", Again}, {"FUNC?", "SIN\n", "SIN"}}},
    {"keys are never answered",
     {PressedInVain, PressedInVain, {"VOLT?", "1\n", "1"}, PressedInVain, {"FUNC?", "SIN\n", "SIN"}}},
    {"keys are answered late",
     {PressedInVain, {"KEY K_TRIG", "ok\n", "ok"}, {"VOLT?", "ok\n", Again}, {"VOLT?", "1\n", "1"}}},
    {"keys are answered very late, which the second line tells",
     {PressedInVain,
      PressedInVain,
      {"VOLT?", "ok\nok\n", Again},
      {"VOLT?", "1\n", "1"},
      PressedInVain,
      {"FUNC?", "ok\n", Again}}},
    {"a late value isn't taken for the answer to a key",
     {{"VOLT?", "", None}, {"KEY K_TRIG", "1\n", "1"}, {"FUNC?", "SIN\n", "SIN"}}},
};

TEST(LateAnswers, Conversations) {
    for (const auto& [name, steps] : Conversations) {
        LateAnswers late;
        LateAnswers::Clock::time_point now(100s);
        bool asks_again = false;
        for (const Step& step : steps) {
            now += step.Pause;
            if (!asks_again)
                late.Begin(QByteArray(step.Command) + '\n', now);
            const auto verdict = late.Judge(step.Received);
            asks_again = verdict.AskAgain;
            EXPECT_EQ(asks_again ? Again : verdict.Answer.value_or(None), step.Expected)
                << name << ": " << step.Command;
        }
    }
}

TEST(LateAnswers, ListensOnOnlyWhileKeysMayBeAnswered) {
    LateAnswers late;
    const auto listens_on = [&](const char* command, const char* received) {
        late.Begin(command, {});
        const bool listens = late.ListenOn() > 0ms;
        late.Judge(received);
        return listens;
    };
    EXPECT_FALSE(listens_on("VOLT?\n", "1\n"));
    EXPECT_FALSE(listens_on("KEY KEY_OK\n", ""));
    EXPECT_FALSE(listens_on("KEY K_TRIG\n", ""));
    EXPECT_TRUE(listens_on("VOLT?\n", "1\n"));
    EXPECT_FALSE(listens_on("FUNC?\n", "SIN\n")) << "only the first question after them";
    EXPECT_FALSE(listens_on("KEY K_TRIG\n", "ok\n"));
    EXPECT_FALSE(listens_on("KEY K_TRIG\n", ""));
    EXPECT_FALSE(listens_on("VOLT?\n", "ok\n")) << "it is known to answer them";
}

}  // namespace

}  // namespace kwv

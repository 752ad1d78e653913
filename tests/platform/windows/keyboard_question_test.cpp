// What the display says about the keyboard, and when it is old news.
#include "platform/windows/form.h"
#include "platform/windows/keyboard_question.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

using namespace std::chrono_literals;
using Answer = KeyboardQuestion::Answer;
constexpr Answer True = Answer::True, Old = Answer::Old, AskAgain = Answer::AskAgain;

struct Step {
    char Holder;  // ' ' is none of our forms
    Answer Expected;
    std::chrono::milliseconds Later = 10ms;
};

struct Story {
    const char* What;
    const char* Asked;  // one after the other; the last one has the keyboard as we know
    std::vector<Step> Steps;
};

}  // namespace

TEST(KeyboardQuestion, TellsOldNewsFromAChoice) {
    const Story stories[] = {
        {"nothing was asked", "", {{'b', True}, {' ', True}}},
        {"it answers, and then somebody chooses", "a", {{'a', True}, {'b', True}}},
        {"older news come first", "a", {{'b', Old}, {'a', True}, {'b', True}}},
        {"for a moment nobody has it", "a", {{' ', AskAgain}, {'a', True}}},
        {"it never answers", "a", {{'b', Old}, {'b', True, 500ms}}},
        {"the first answer is for an earlier question", "ba", {{'b', AskAgain}, {'a', True}}},
        {"the earlier question is answered last", "ba", {{'a', True}, {'b', AskAgain}, {'a', True}}},
        {"after both somebody chooses a third", "ba", {{'a', True}, {'c', True}, {'b', True}}},
    };
    const TCustomForm forms[3];
    const auto named = [&](char name) { return name == ' ' ? nullptr : &forms[name - 'a']; };
    for (const Story& story : stories) {
        SCOPED_TRACE(story.What);
        KeyboardQuestion question;
        auto now = KeyboardQuestion::Clock::now();
        const TCustomForm* ours = nullptr;
        for (const char* name = story.Asked; *name; ++name)
            question.Ask(*(ours = named(*name)), now);
        for (const Step& step : story.Steps) {
            now += step.Later;
            const TCustomForm* const holder = named(step.Holder);
            question.Awaited(holder, ours);
            EXPECT_EQ(int(question.Judge(holder, ours, now)), int(step.Expected)) << step.Holder;
        }
    }
}

}  // namespace kwv

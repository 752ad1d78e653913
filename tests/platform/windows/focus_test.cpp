#include "tests/platform/windows/witness.h"

namespace kwv {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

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
        EXPECT_THAT(TakeLog(), ::testing::Not(::testing::Contains("a exit")));
    }
    hand.Type(u"7"_qs);
    EXPECT_EQ(a->Typed, u"7"_qs);

    EXPECT_THROW(b->SetFocus(), Exception) << "who asks in code hears of it";
    EXPECT_TRUE(a->Focused());

    a->OnLeave = {};
    hand.Click(*c, 5, 5);
    EXPECT_TRUE(c->Focused());
}

}  // namespace kwv

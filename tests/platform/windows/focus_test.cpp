#include "tests/platform/windows/witness.h"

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

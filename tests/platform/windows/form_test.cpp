// Stage one: a form on the screen.
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "tests/support/hand.h"
#include "tests/support/picture.h"

#include <gtest/gtest.h>

namespace {

class TBox : public TCustomControl {
public:
    using TCustomControl::TCustomControl;
};

}  // namespace

TEST(Form, ShowsItsControls) {
    const auto form = MakeOwned<TForm>();
    form->SetBounds(100, 100, 12, 8);
    auto* const box = Create<TBox>(form.get());
    box->SetParent(form.get());
    box->SetBounds(2, 2, 4, 3);
    form->Show();
    EXPECT_EQ(Letters(form->Picture()), R"(
FFFFFFFFFFFF
FFFFFFFFFFFF
FFFFFFFFFFFF
FFFFFFFFFFFF
FFFFFFFFFFFF
FFFFFFFFFFFF
FFFFFFFFFFFF
FFFFFFFFFFFF
)");
}

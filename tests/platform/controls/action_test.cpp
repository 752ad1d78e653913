#include "platform/windows/action.h"

#include "platform/controls/check_buttons.h"
#include "platform/controls/edit.h"
#include "platform/objects/object_text.h"
#include "tests/platform/controls/control_test.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

class ActionTest : public ControlTest {
protected:
    Owned<TAction> action = MakeOwned<TAction>();
};

// Empties whatever edit has the focus.
class ClearAction : public TAction {
public:
    using TAction::TAction;
    bool HandlesTarget(const TControl& target) const override {
        return dynamic_cast<const TCustomEdit*>(&target) != nullptr;
    }
    void ExecuteTarget(TControl& target) override { target.SetText({}); }
    void UpdateTarget(TControl& target) override { SetEnabled(!target.Text().isEmpty()); }
};

}  // namespace

TEST_F(ActionTest, ButtonsFollowItExceptInWhatIsTheirOwn) {
    action->SetCaption(u"Send"_s);
    action->SetEnabled(false);
    auto* const plain = Put<TButton>(10, 10, 80, 20);
    auto* const named = Put<TButton>(10, 40, 80, 20);
    plain->SetAction(action.get());
    named->SetAction(action.get());
    EXPECT_EQ(plain->Caption(), u"Send"_s);
    EXPECT_FALSE(plain->Enabled());

    named->SetCaption(u"Send now"_s);
    action->SetCaption(u"Transmit"_s);
    action->SetEnabled(true);
    EXPECT_EQ(plain->Caption(), u"Transmit"_s);
    EXPECT_EQ(named->Caption(), u"Send now"_s);
    EXPECT_TRUE(named->Enabled());

    action.reset();
    EXPECT_EQ(plain->Action(), nullptr);
    EXPECT_EQ(plain->Caption(), u"Transmit"_s);
}

TEST_F(ActionTest, AClickExecutesItUnlessTheButtonHasAHandler) {
    action->OnExecute = [this](TPersistent&) { log.push_back("action"); };
    auto* const button = Put<TButton>(10, 10, 80, 20);
    button->SetAction(action.get());
    Show();
    hand.Click(*button, 5, 5);
    button->OnClick = [this](TPersistent&) { log.push_back("button"); };
    hand.Click(*button, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("action", "button"));
}

// Its handler switches it, as for a menu item.
TEST_F(ActionTest, AllCheckBoxesOfOneActionAreCheckedTogether) {
    auto* const first = Put<TCheckBox>(10, 10, 80, 20);
    auto* const second = Put<TCheckBox>(10, 40, 80, 20);
    first->SetAction(action.get());
    second->SetAction(action.get());
    action->OnExecute = [&](TPersistent&) { action->SetChecked(!action->Checked()); };
    Show();
    for (const bool is_on : {true, false}) {
        hand.Click(*first, 5, 5);
        EXPECT_EQ(std::tuple(action->Checked(), first->Checked(), second->Checked()), std::tuple(is_on, is_on, is_on));
    }
    hand.Click(*second, 5, 5);
    second->SetMark(CheckBoxState::Grayed);
    action->SetCaption(u"Repeat"_s);
    EXPECT_EQ(second->Mark(), CheckBoxState::Grayed);
}

TEST_F(ActionTest, WithoutAHandlerItIsForTheFocusedControl) {
    const auto clear = MakeOwned<ClearAction>();
    auto* const edit = Put<TCustomEdit>(10, 10, 80, 20);
    auto* const button = Put<TButton>(10, 40, 80, 20);
    button->SetAction(clear.get());
    Show();
    edit->SetFocus();
    hand.Type(u"1"_s);
    EXPECT_TRUE(button->Enabled());
    EXPECT_TRUE(clear->Execute());
    EXPECT_EQ(edit->Text(), QString());
    EXPECT_FALSE(clear->Execute());
    EXPECT_FALSE(button->Enabled());
}

TEST_F(ActionTest, AnUpdateThatFailsIsToldOnceAndTheOthersGoOn) {
    const auto next = MakeOwned<TAction>();
    int updates = 0;
    next->OnUpdate = [&](TPersistent&) { ++updates; };
    const auto rest = [&] {
        for (int i = 0; i < 3; ++i)
            Desk::Get().Enter([] {});
        return std::exchange(errors, {});
    };
    action->OnUpdate = [](TPersistent&) { throw Exception(u"no record"_s); };
    EXPECT_THAT(rest(), ElementsAre("no record"));
    EXPECT_EQ(updates, 3);
    action->OnUpdate = {};
    EXPECT_THAT(rest(), ElementsAre());
    action->OnUpdate = [](TPersistent&) { throw Exception(u"not again"_s); };
    EXPECT_THAT(rest(), ElementsAre("not again"));
}

TEST_F(ActionTest, AFormStoresOnlyWhatDiffersFromTheAction) {
    action->SetCaption(u"Send"_s);
    action->SetName(u"send"_s);
    auto* const button = Put<TButton>(10, 10, 80, 20);
    button->SetAction(action.get());
    EXPECT_FALSE(WriteComponent(*button).contains(u"Caption"_s));
    button->SetCaption(u"Go"_s);
    EXPECT_TRUE(WriteComponent(*button).contains(u"Caption = 'Go'"_s));
}

}  // namespace kwv

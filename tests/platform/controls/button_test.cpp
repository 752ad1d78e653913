#include "platform/controls/check_buttons.h"

#include "platform/controls/edit.h"
#include "tests/platform/controls/control_test.h"

namespace kwv {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

class ButtonTest : public ControlTest {
protected:
    template <class T>
    T* Add(const char* name, int top, const QString& caption = {}) {
        T* const control = Put<T>(10, top, 80, 20);
        control->SetName(QString::fromLatin1(name));
        control->SetCaption(caption);
        control->OnClick = [this, name](TPersistent&) { log.push_back(name); };
        return control;
    }
};

// The face of a pressed button is framed the other way round.
bool LooksPressed(TButton& button) { return button.PixelAt(1, 1) == ColorToRGB(cl3DDkShadow); }

}  // namespace

TEST_F(ButtonTest, AClickIsAPressAndAReleaseInside) {
    Add<TButton>("first", 10);
    auto* const button = Add<TButton>("button", 40);
    Show();
    hand.Move(*button, 5, 5);
    hand.Press();
    EXPECT_TRUE(button->Focused() && button->MouseCapture());
    hand.Move(*button, 5, 50);
    hand.Release();
    EXPECT_THAT(TakeLog(), IsEmpty());
    hand.Drag(*button, {5, 5}, {70, 15});
    hand.DoubleClick(*button, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("button", "button", "button"));
    hand.Key(u"Space"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("button"));
    button->SetEnabled(false);
    hand.Click(*button, 5, 5);
    EXPECT_THAT(TakeLog(), IsEmpty());
}

// Its handler may let events come while it works. A click on another control then is meant for that one.
TEST_F(ButtonTest, HoldsNoMouseWhileItsHandlerWorks) {
    auto* const working = Add<TButton>("working", 10);
    auto* const other = Add<TButton>("other", 40);
    working->OnClick = [&](TPersistent&) { Hand().Click(*other, 5, 5); };
    Show();
    hand.Click(*working, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("other"));
}

TEST_F(ButtonTest, EscapeGivesUpAPressBeforeItCancelsTheDialog) {
    auto* const cancel = Add<TButton>("cancel", 10);
    cancel->Cancel = true;
    const auto give_up = [&](const TControl& button) {
        hand.Move(button, 5, 5);
        hand.Press();
        hand.Key(u"Esc"_s);
        hand.Release();
    };
    auto* const button = Add<TButton>("button", 40);
    auto* const box = Add<TCheckBox>("box", 70);
    Show();
    give_up(*button);
    give_up(*box);
    EXPECT_THAT(TakeLog(), IsEmpty());
    hand.Key(u"Esc"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("cancel"));
}

TEST_F(ButtonTest, LooksPressedWhileItIsHeld) {
    Add<TButton>("first", 10);
    auto* const button = Add<TButton>("button", 40);
    Show();
    EXPECT_FALSE(LooksPressed(*button));
    hand.Move(*button, 5, 5);
    hand.Press();
    const bool pressed = LooksPressed(*button);
    hand.Move(*button, 5, 50);
    const bool pressed_outside = LooksPressed(*button);
    hand.Move(*button, 5, 5);
    Desk::Get().CancelCapture();
    EXPECT_TRUE(pressed);
    EXPECT_FALSE(pressed_outside || LooksPressed(*button));
    hand.Release();
    EXPECT_THAT(TakeLog(), IsEmpty()) << "whoever took the capture took the click";
}

TEST_F(ButtonTest, KeysOfTheForm) {
    auto* const ok = Add<TButton>("ok", 10, u"O&K"_s);
    auto* const cancel = Add<TButton>("cancel", 40, u"Cancel"_s);
    auto* const editor = Put<TCustomEdit>(10, 70, 80, 20);
    ok->SetDefault(true);
    cancel->Cancel = true;
    Show();
    editor->SetFocus();
    hand.Key(u"Return"_s);
    hand.Key(u"Esc"_s);
    hand.Key(u"Alt+K"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("ok", "cancel", "ok"));
    cancel->SetFocus();
    hand.Key(u"Return"_s);
    hand.Key(u"K"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("cancel", "ok")) << "the default look goes with the focus";
}

TEST_F(ButtonTest, EndsAModalForm) {
    auto* const ok = Add<TButton>("ok", 10);
    ok->ModalResult = mrOk;
    ok->OnClick = [&](TPersistent&) {
        log.push_back(std::to_string(form->Result));
        throw Exception(u"not saved"_s);
    };
    InNextLoop([&] { hand.Click(*ok, 5, 5); });
    EXPECT_EQ(form->ShowModal(), mrOk) << "an error in the handler doesn't take the result back";
    EXPECT_THAT(TakeLog(), ElementsAre("1"));
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not saved"));
}

TEST_F(ButtonTest, RadioButtonsReleaseEachOther) {
    auto* const first = Add<TButton>("button", 10);
    auto* const a = Add<TRadioButton>("a", 40, u"&And"_s);
    auto* const b = Add<TRadioButton>("b", 60, u"&Or"_s);
    Show();
    hand.Key(u"Tab"_s);
    EXPECT_TRUE(a->Focused() && !a->Checked()) << "who passes by has chosen nothing";
    hand.Key(u"Tab"_s);
    EXPECT_TRUE(first->Focused());
    a->SetChecked(true);
    hand.Click(*b, 5, 5);
    EXPECT_TRUE(b->Checked() && !a->Checked());
    hand.Click(*b, 5, 5);
    EXPECT_THAT(TakeLog(), ElementsAre("a", "b"));
    hand.Key(u"Up"_s);
    EXPECT_TRUE(a->Checked() && a->Focused());
    hand.Key(u"Alt+O"_s);
    EXPECT_TRUE(b->Checked() && b->Focused());
    EXPECT_THAT(TakeLog(), ElementsAre("a", "b"));
    hand.Key(u"Tab"_s);
    hand.Key(u"Tab"_s);
    EXPECT_TRUE(b->Focused()) << "Tab goes to the checked one";
}

TEST_F(ButtonTest, CheckBoxesGoRound) {
    auto* const box = Add<TCheckBox>("box", 10, u"&Box"_s);
    box->AllowGrayed = true;
    Show();
    std::vector<CheckBoxState> marks;
    for (int i = 0; i < 3; ++i) {
        hand.Key(u"Space"_s);
        marks.push_back(box->Mark());
    }
    EXPECT_THAT(marks, ElementsAre(CheckBoxState::Grayed, CheckBoxState::Checked, CheckBoxState::Unchecked));
    box->AllowGrayed = false;
    hand.Key(u"Alt+B"_s);
    EXPECT_TRUE(box->Checked());
    EXPECT_EQ(TakeLog().size(), 4u);
}

TEST_F(ButtonTest, DiesInItsHandlers) {
    const auto press = [&](auto& dying) { hand.Click(dying, 5, 5); };
    const auto space = [&](auto& dying) {
        dying.SetFocus();
        hand.Key(u"Space"_s);
    };
    DieInEach<TButton>({
        {"mouse down", [](auto& dying, auto die) { dying.OnMouseDown = [die](auto&&...) { die(); }; }, press},
        {"click", [](auto& dying, auto die) { dying.OnClick = [die](auto&) { die(); }; }, press},
        {"enter", [](auto& dying, auto die) { dying.OnEnter = [die](auto&) { die(); }; }, press},
        {"key", [](auto& dying, auto die) { dying.OnKeyDown = [die](auto&&...) { die(); }; }, space},
        {"click by key", [](auto& dying, auto die) { dying.OnClick = [die](auto&) { die(); }; }, space},
    });
    DieInEach<TRadioButton>({
        {"click", [](auto& dying, auto die) { dying.OnClick = [die](auto&) { die(); }; }, press},
        {"click by focus", [](auto& dying, auto die) { dying.OnClick = [die](auto&) { die(); }; },
         [this](auto& dying) {
             Put<TRadioButton>(10, 60, 100, 40)->SetChecked(true);
             dying.SetFocus();
         }},
    });
}

}  // namespace kwv

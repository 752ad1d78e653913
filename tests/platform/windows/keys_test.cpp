#include "platform/controls/button.h"
#include "platform/windows/menu.h"
#include "tests/platform/windows/witness.h"

namespace kwv {

using ::testing::ElementsAre;

namespace {

class Keys : public WindowTest {};

struct KeyCase {
    int Key;
    Qt::KeyboardModifiers Modifiers;
    QString Text;  // as Qt gives it
    int Code;
    QString Characters;  // as controls get them
};

}  // namespace

TEST_F(Keys, HaveCodesAndCharactersOfTheirOwn) {
    const KeyCase cases[] = {
        {Qt::Key_A, {}, u"a"_s, 'A', u"a"_s},
        {Qt::Key_A, Qt::ControlModifier, u"\x01"_s, 'A', QChar(1)},
        {Qt::Key_A, Qt::AltModifier, u"a"_s, 'A', u"a"_s},
        {Qt::Key_Return, Qt::ControlModifier, u"\r"_s, 13, QChar(10)},
        {Qt::Key_Enter, Qt::KeypadModifier, u"\r"_s, 13, QChar(13)},
        {Qt::Key_Backtab, Qt::ShiftModifier, {}, 9, QChar(9)},
        {Qt::Key_Delete, {}, QChar(127), 46, {}},
        {Qt::Key_Space, Qt::ControlModifier, QChar(0), 32, {}},
        {Qt::Key_Space, Qt::ShiftModifier, u" "_s, 32, u" "_s},
        {Qt::Key_Left, {}, {}, 37, {}},
        {Qt::Key_Plus, Qt::KeypadModifier, u"+"_s, 107, u"+"_s},
        {Qt::Key_7, Qt::KeypadModifier, u"7"_s, 103, u"7"_s},
        {Qt::Key_F1, {}, {}, 112, {}},
        {0x597D, {}, u"好"_s, 0, u"好"_s},
    };
    for (const KeyCase& row : cases) {
        const QKeyEvent event(QEvent::KeyPress, row.Key, row.Modifiers, row.Text);
        EXPECT_EQ(KeyCode(event), row.Code) << row.Key;
        EXPECT_EQ(KeyCharacters(event), row.Characters) << row.Key;
    }
    EXPECT_EQ(MakeShortCut('C', Shift::Ctrl | Shift::Shift), 0x6043);
    EXPECT_EQ(TextToShortCut(u"shift+ctrl+del"_s), 0x6000 + VK_DELETE);
    EXPECT_EQ(ShortCutToText(0x6000 + VK_DELETE), u"Ctrl+Shift+Del"_s);
    for (const char* const text : {"Ctrl++", "+", "Alt+-", "Ctrl+,", "Shift+F5"})
        EXPECT_EQ(ShortCutToText(TextToShortCut(QString::fromLatin1(text))).toStdString(), text);
}

TEST_F(Keys, GiveACharacterThatTheirHandlerCanTakeBack) {
    TWitness* const a = Add("a", 10, 10);
    TWitness* opened = nullptr;
    Show();
    hand.Type(u"x"_s);
    a->OnKey = [&] { Desk::Get().RemovePending(*a, WM_CHAR); };
    hand.Type(u"y"_s);
    EXPECT_EQ(a->Typed, u"x"_s);

    // Showing a window lets Qt call in: nothing may be delivered from there.
    a->OnKey = [&] {
        const auto other = MakeOwned<TForm>();
        other->Show();
        Desk::Get().RemovePending(*a, WM_CHAR);
    };
    hand.Type(u"z"_s);
    EXPECT_EQ(a->Typed, u"x"_s);

    // The character goes to the control that got the key, which may hand it on.
    a->OnKey = [&] {
        opened = Add("opened", 10, 40);
        opened->SetFocus();
    };
    a->OnCharacter = [&] { opened->Perform(WM_CHAR, a->Typed.back().unicode()); };
    hand.Type(u"k"_s);
    EXPECT_EQ(opened->Typed, u"k"_s);
    EXPECT_TRUE(opened->Focused());

    opened->OnKey = [] { throw Exception(QStringLiteral("key")); };
    hand.Type(u"l"_s);
    EXPECT_EQ(opened->Typed, u"kl"_s) << "a handler that fails doesn't eat the character";
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("key"));
}

TEST_F(Keys, DoNothingInADisabledForm) {
    TWitness* const a = Add("a", 10, 10);
    Show();
    form->SetEnabled(false);
    hand.Type(u"x"_s);
    form->SetEnabled(true);
    hand.Type(u"y"_s);
    EXPECT_EQ(a->Typed, u"y"_s);
}

TEST_F(Keys, GoThroughTheControlsInTheirOrder) {
    TWitness* const a = Add("a", 10, 10);
    TWitness* const b = Add("b", 10, 40);
    TWitness* const c = Add("c", 10, 70);
    TWitness* const skipped = Add("skipped", 10, 100);
    skipped->SetTabStop(false);
    c->SetTabOrder(0);
    Show();
    const std::pair<const char*, TWitness*> steps[] = {{"Tab", a},       {"Tab", b},        {"Tab", c},
                                                       {"Shift+Tab", b}, {"Down", skipped}, {"Left", b}};
    ASSERT_TRUE(c->Focused());
    for (const auto& [key, next] : steps) {
        hand.Key(QString::fromLatin1(key));
        EXPECT_TRUE(next->Focused()) << key << " reached " << Desk::Get().Focus()->Name().toStdString();
    }
}

TEST_F(Keys, AreOfferedToMenusAndAcceleratorsFirst) {
    TWitness* const a = Add("a", 10, 10);
    struct TLabelled : TWitness {
        using TWitness::TWitness;
        void Dispatch(TMessage& message) override {
            if (message.Msg == CM_DIALOGCHAR && message.WParam == 'o') {
                Write("accelerator");
                message.Result = 1;
                return;
            }
            TWitness::Dispatch(message);
        }
    };
    auto* const labelled = Create<TLabelled>(form.get(), QStringLiteral("labelled"), log);
    labelled->SetParent(form.get());
    auto* const menu = Create<TPopupMenu>(form.get());
    int saved = 0;
    menu->Items().Add(QStringLiteral("Save"), [&](TPersistent&) { ++saved; })->ShortCut =
        MakeShortCut('S', Shift::Ctrl);
    form->SetPopupMenu(menu);
    Show();
    hand.Key(u"Ctrl+S"_s);
    EXPECT_EQ(saved, 1);
    hand.Key(u"Alt+O"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("labelled accelerator"));
    const quint32 key_of_o = 32;
    QKeyEvent russian(QEvent::KeyPress, 0x0429, Qt::AltModifier, key_of_o, 0, 0, u"щ"_s);
    QApplication::sendEvent(form->Widget(), &russian);
    Settle();
    EXPECT_THAT(TakeLog(), ElementsAre("labelled accelerator")) << "also with another alphabet";
    hand.Type(u"o"_s);
    EXPECT_EQ(a->Typed, u"o"_s) << "a control that takes text keeps its letters";
}

TEST_F(Keys, AreOnePressWhileTheyAreHeld) {
    auto* const button = Create<TButton>(form.get());
    button->SetParent(form.get());
    int clicks = 0, downs = 0, ups = 0;
    button->OnClick = [&](TPersistent&) { ++clicks; };
    button->OnKeyDown = [&](TWinControl&, int&, ShiftState) { ++downs; };
    button->OnKeyUp = [&](TWinControl&, int&, ShiftState) { ++ups; };
    Show();
    hand.Hold(u"Space"_s);
    EXPECT_EQ(clicks, 1);
    EXPECT_EQ(ups, 1);
    EXPECT_GT(downs, 2) << "it repeats itself";

    auto* const before = Create<TButton>(form.get());
    before->SetParent(form.get());
    before->OnKeyDown = [&](TWinControl&, int&, ShiftState) { button->SetFocus(); };
    before->SetFocus();
    hand.Hold(u"Space"_s);
    EXPECT_TRUE(button->Focused());
    EXPECT_EQ(clicks, 1) << "the key was pressed elsewhere";
    hand.Key(u"Space"_s);
    EXPECT_EQ(clicks, 2);
}

}  // namespace kwv

#include "platform/controls/edit.h"

#include "platform/base/clock.h"
#include "platform/controls/button.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/menu.h"
#include "tests/platform/controls/control_test.h"
#include "tests/support/picture.h"

#include <QApplication>
#include <QStyleHints>

namespace kwv {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

namespace {

class EditTest : public ControlTest {
protected:
    EditTest() {
        edit->SetHasFrame(false);
        other->SetHasFrame(false);
    }
    TCustomEdit* const edit = Put<TCustomEdit>(10, 10, 100, 10);
    TCustomEdit* const other = Put<TCustomEdit>(10, 40, 100, 10);
};

}  // namespace

TEST_F(EditTest, TakesTextFromKeyboardAndMouse) {
    Show();
    hand.Click(*edit, 5, 5);
    hand.Type(u"one two"_s);
    EXPECT_EQ(edit->Text(), u"one two"_s);
    hand.Drag(*edit, {1, 5}, {14, 5});
    EXPECT_EQ(edit->SelText(), u"one"_s);
    hand.Move(*edit, 30, 5);
    EXPECT_EQ(edit->SelText(), u"one"_s) << "the button is up";
    hand.DoubleClick(*edit, 25, 5);
    EXPECT_EQ(edit->SelText(), u"two"_s);

    hand.Key(u"Ctrl+X"_s);
    hand.Key(u"Home"_s);
    hand.Key(u"Shift+Insert"_s);
    EXPECT_EQ(edit->Text(), u"twoone "_s);
    hand.Key(u"Ctrl+Z"_s);
    EXPECT_EQ(edit->Text(), u"one "_s);
    hand.Key(u"Shift+Right"_s);
    hand.Key(u"Ctrl+Ins"_s);
    EXPECT_EQ(ClipboardText(), u"o"_s);
    EXPECT_TRUE(edit->Modified);
    hand.Key(u"End"_s);
    hand.Type(u"more"_s);
    hand.Key(u"Ctrl+Backspace"_s);
    EXPECT_EQ(edit->Text(), u"one "_s);

    edit->SetPasswordChar(u'*');
    edit->SelectAll();
    hand.Key(u"Shift+Del"_s);
    EXPECT_EQ(ClipboardText(), u"o"_s);
    EXPECT_EQ(edit->Text(), u"one "_s);
}

TEST_F(EditTest, IsTypedOnThoughAHandlerPutsAnotherTextThere) {
    Show();
    edit->SetFocus();
    edit->OnChange = [&](auto&) { edit->SetText(edit->Text().toUpper().remove(u' ')); };
    hand.Type(u"one two"_s);
    EXPECT_EQ(edit->Text(), u"ONETWO"_s);
    edit->SetSelStart(3);
    hand.Type(u" and "_s);
    EXPECT_EQ(edit->Text(), u"ONEANDTWO"_s);

    edit->OnChange = [&](auto&) {
        edit->SetText(u"three"_s);
        edit->SetSelStart(1);
    };
    hand.Type(u"x"_s);
    EXPECT_EQ(edit->SelStart(), 1) << "it may move the caret as well";
}

TEST_F(EditTest, KeepsItsSelectionWithoutTheFocus) {
    edit->SetText(u"abc"_s);
    other->SetText(u"def"_s);
    Show();
    EXPECT_EQ(edit->SelText(), u"abc"_s) << "the focus selects all";
    edit->Select(1, 2);
    const auto is_selected = [&](TCustomEdit& which, int x) { return which.PixelAt(x, 0) == ColorToRGB(clHighlight); };
    EXPECT_TRUE(is_selected(*edit, 6));

    hand.Click(*other, 6, 5);
    EXPECT_EQ(other->SelLength(), 0) << "a press puts the caret";
    EXPECT_EQ(other->SelStart(), 1);
    EXPECT_EQ(edit->SelText(), u"b"_s);
    EXPECT_FALSE(is_selected(*edit, 6));
    edit->SetHideSelection(false);
    EXPECT_TRUE(is_selected(*edit, 6));

    edit->AutoSelect = false;
    edit->SetFocus();
    EXPECT_EQ(edit->SelText(), u"b"_s);
}

TEST_F(EditTest, IsTypedOnWhereItsWindowWasLeft) {
    Show();
    edit->SetFocus();
    hand.Type(u"ab"_s);
    const auto dialog = MakeOwned<TForm>();
    InNextLoop([&] { dialog->Result = mrOk; });
    dialog->ShowModal();
    SettleActive();
    hand.Type(u"c"_s);
    EXPECT_EQ(edit->Text(), u"abc"_s);

    other->SetFocus();
    edit->SetFocus();
    EXPECT_EQ(edit->SelText(), u"abc"_s) << "it is entered anew";
}

TEST_F(EditTest, HasACaretThatBlinksOnlyIfThePersonWantsIt) {
    Clock::Hold(QDateTime::currentDateTime());
    Show();
    edit->SetFocus();
    Settle();
    const int wanted = QGuiApplication::styleHints()->cursorFlashTime();
    for (const int flash_time : {wanted, 0}) {
        QGuiApplication::styleHints()->setCursorFlashTime(flash_time);
        const auto turn = [&] {
            Clock::Advance(Desk::Get().Metrics.CaretBlinkTime);
            Settle();
            return form->Widget()->grab().toImage();
        };
        turn();
        EXPECT_EQ(turn() == turn(), flash_time == 0);
    }
    QGuiApplication::styleHints()->setCursorFlashTime(wanted);
    Clock::Release();
}

TEST_F(EditTest, MayStandLeftOnlyWhileItIsEdited) {
    edit->SetText(u"ab"_s);
    edit->SetAlignment(Alignment::Right);
    edit->SetLeftAlignedEditing(true);
    Show();
    EXPECT_EQ(edit->PlaceOf(0).X, 0);
    other->SetFocus();
    EXPECT_EQ(edit->PlaceOf(0).X, 100 - 1 - 10);
}

// The edit hears of its change before its parent acts, and finds text and caret as they are now.
TEST_F(EditTest, TellsItsParent) {
    Show();
    const Listening parent = Desk::Get().AddProcedure(*form, [&](TMessage& message, const auto& next) {
        next(message);
        if (message.Msg == WM_COMMAND)
            log.push_back("parent " + std::to_string(message.WParam));
    });
    edit->OnChange = [&](TPersistent&) {
        log.push_back("change " + edit->Text().toStdString() + std::to_string(edit->Caret()));
    };
    edit->OnSelectionSet = [&](TPersistent&) { log.push_back("selection set"); };
    edit->SetText(u"a"_s);
    edit->SetText(u"a"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("change a0", "parent 768"));
    hand.Key(u"End"_s);
    hand.Type(u"b"_s);
    EXPECT_THAT(TakeLog(), ElementsAre("change ab2", "parent 768"));
    edit->Select(0, 1);
    EXPECT_THAT(TakeLog(), ElementsAre("selection set"));
    edit->SetSelText(QString(40, u'c'));
    EXPECT_THAT(TakeLog(), ElementsAre("change " + std::string(40, 'c') + "b40", "parent 768",
                                       "parent " + std::to_string(EN_HSCROLL)));
    EXPECT_GT(edit->FirstVisibleCharacter(), 10);
}

// Whoever stands around the edit may look at each step, alter it or refuse it.
TEST_F(EditTest, StepsAreMessages) {
    edit->SetText(u"abc"_s);
    Show();
    const Listening guard = Desk::Get().AddProcedure(*edit, [&](TMessage& message, const auto& next) {
        if (message.Msg == EM_REPLACESEL)
            *message.Text = message.Text->toUpper();
        if (message.Msg != WM_CLEAR && message.Msg != WM_UNDO)
            next(message);
    });
    SetClipboardText(u"x"_s);
    hand.Key(u"Ctrl+V"_s);
    EXPECT_EQ(edit->Text(), u"X"_s);
    hand.Key(u"Ctrl+Z"_s);
    edit->SelectAll();
    edit->ClearSelection();
    EXPECT_EQ(edit->Text(), u"X"_s);

    QString text;
    TMessage message{.Msg = WM_GETTEXT, .Text = &text};
    edit->SetText(u"0123456789"_s);
    for (const int room : {0, 1, 4, 20}) {
        message.WParam = room;
        EXPECT_EQ(edit->Perform(message), std::clamp(room - 1, 0, 10));
        EXPECT_EQ(text, edit->Text().first(std::clamp(room - 1, 0, 10)));
    }
}

TEST_F(EditTest, AnIdleKeyIsLeftToOthers) {
    edit->SetText(u"abc"_s);
    Show();
    EXPECT_EQ(edit->Perform(WM_KEYDOWN, VK_UP), 0);
    EXPECT_EQ(edit->Perform(WM_KEYDOWN, VK_F4), 0);
    EXPECT_NE(edit->Perform(WM_KEYDOWN, VK_LEFT), 0);
    EXPECT_EQ(edit->Perform(WM_CHAR, 27), 0);
    hand.Key(u"Tab"_s);
    EXPECT_TRUE(other->Focused());
}

// A masked edit always selects the character that is typed over next. With Shift it sends keys of its own.
TEST_F(EditTest, AnOverwritingCaretCanExtendItsSelection) {
    edit->SetText(u"123456"_s);
    Show();
    edit->OnSelectionSet = [&](TPersistent&) {
        if (edit->SelLength() == 0)
            edit->SetSelLength(1);
    };
    edit->Select(3, 4);
    bool sending = false;
    edit->OnKeyDown = [&](TWinControl&, int& key, ShiftState) {
        if (key != VK_LEFT || std::exchange(sending, true))
            return;
        edit->SetSelStart(4);
        edit->Perform(WM_KEYDOWN, VK_LEFT);
        edit->Perform(WM_KEYDOWN, VK_LEFT);
    };
    hand.Key(u"Shift+Left"_s);
    EXPECT_EQ(edit->SelStart(), 2);
    EXPECT_EQ(edit->SelLength(), 2);
}

TEST_F(EditTest, ItsMenuClosesWhenTheEditHasGone) {
    Show();
    const std::function<void()> ways[] = {[&] { edit->SetVisible(false); }, [&] { Release(other); }};
    for (TCustomEdit* const opener : {edit, other}) {
        InNextLoop([&] {
            ASSERT_TRUE(QApplication::activePopupWidget());
            Desk::Get().Enter(ways[opener == other]);
            EXPECT_FALSE(QApplication::activePopupWidget());
            if (QWidget* const left = QApplication::activePopupWidget())
                left->close();
        });
        hand.Click(*opener, 5, 5, MouseButton::Right);
    }
}

TEST_F(EditTest, GetsWhatIsTypedBehindAnAnswer) {
    Show();
    edit->SetFocus();
    InNextLoop([&] {
        QWidget* const box = QApplication::activeModalWidget();
        ASSERT_TRUE(box);
        hand.Key(u"Esc"_s);
        for (const QString key : {"1", "2"}) {  // already on their way to the question
            QKeyEvent press(QEvent::KeyPress, key[0].unicode(), {}, key);
            QCoreApplication::sendEvent(box->windowHandle(), &press);
        }
    });
    MessageDialog question;
    question.Buttons = {DialogButton::Yes, DialogButton::No, DialogButton::Cancel};
    EXPECT_EQ(SystemDialogs().ShowMessage(question), DialogButton::Cancel);

    SettleActive();
    EXPECT_TRUE(edit->Focused());
    EXPECT_TRUE(edit->Text().endsWith(u"12"_s)) << edit->Text().toStdString();
}

// The default button has asked the question, and what was typed before has nothing to do with the answer.
TEST_F(EditTest, TheKeyAfterAWordAnswersAQuestion) {
    Show();
    edit->SetFocus();
    hand.Type(u"word"_s);
    InNextLoop([&] { hand.Type(u"y"_s); });
    MessageDialog question;
    question.Buttons = {DialogButton::Yes, DialogButton::No};
    EXPECT_EQ(SystemDialogs().ShowMessage(question), DialogButton::Yes);

    SettleActive();
    hand.Type(u"word"_s);
    const auto alarm = MakeOwned<TForm>();
    auto* const release = Create<TButton>(alarm.get());
    release->SetParent(alarm.get());
    int presses = 0;
    release->OnClick = [&](auto&) { ++presses; };
    alarm->Show();
    hand.Type(u" "_s);
    EXPECT_EQ(presses, 1);
}

// As when a click on a tab shows a page.
TEST_F(EditTest, WhoComesByAPressElsewhereReplacesItsText) {
    edit->SetText(u"350"_s);
    auto* const tab = Put<TCustomControl>(10, 60, 50, 10);
    tab->OnMouseDown = [&](auto&&...) { edit->SetFocus(); };
    Show();
    edit->SetSelStart(1);
    other->SetFocus();
    hand.Click(*tab, 5, 5);
    hand.Type(u"7"_s);
    EXPECT_EQ(edit->Text(), u"7"_s);
}

TEST_F(EditTest, HasAMenuOfItsOwn) {
    SetClipboardText(u"something to paste"_s);
    edit->SetText(u"abc"_s);
    Show();
    std::string enabled;
    QString choice = u"Cu&t"_s;
    const MenuRunner before = SetMenuRunner([&](TPopupMenu& menu, TPoint) {
        TMenuItem* chosen = nullptr;
        enabled.clear();
        for (int i = 0; i < menu.Items().Count(); ++i) {
            enabled += menu.Items().Item(i).Caption == u"-"_s ? '-' : menu.Items().Item(i).Enabled ? '1' : '0';
            if (menu.Items().Item(i).Caption == choice)
                chosen = &menu.Items().Item(i);
        }
        return chosen;
    });
    hand.Click(*edit, 5, 5, MouseButton::Right);
    EXPECT_EQ(enabled, "0-1111-0");
    EXPECT_EQ(edit->Text(), QString());
    EXPECT_EQ(ClipboardText(), u"abc"_s);
    choice = u"&Undo"_s;
    hand.Key(u"Shift+F10"_s);
    EXPECT_EQ(edit->Text(), u"abc"_s);
    edit->SetReadOnly(true);
    hand.Click(*edit, 5, 5, MouseButton::Right);
    EXPECT_EQ(enabled, "0-0100-0");

    choice = u"&Paste"_s;
    other->SetText(u"ab"_s);
    hand.Click(*other, 6, 5, MouseButton::Right);
    EXPECT_TRUE(other->Focused()) << "what is pasted is typed here, and has to be checked when the edit is left";
    EXPECT_EQ(other->Text(), u"abcab"_s);
    edit->SetReadOnly(false);
    other->OnExit = [](TPersistent&) { throw Exception(u"not yet"_s); };
    enabled.clear();
    hand.Click(*edit, 5, 5, MouseButton::Right);
    EXPECT_EQ(enabled, "") << "it was refused the focus";
    EXPECT_THAT(std::exchange(errors, {}), ElementsAre("not yet"));
    other->OnExit = {};
    SetMenuRunner(before);
}

TEST_F(EditTest, ShowsWhatAnInputMethodComposes) {
    edit->SetText(u"ab"_s);
    Show();
    edit->Select(1, 1);
    const auto send = [&](const QString& composing, const QString& committed) {
        QInputMethodEvent event(composing, {{QInputMethodEvent::Cursor, int(composing.size()), 1, {}}});
        event.setCommitString(committed);
        QCoreApplication::sendEvent(form->Widget(), &event);
        Settle();
    };
    send(u"ni"_s, {});
    EXPECT_EQ(edit->Text(), u"ab"_s);
    EXPECT_EQ(edit->PlaceOf(2).X, 20);
    EXPECT_EQ(form->Widget()->inputMethodQuery(Qt::ImCursorRectangle).toRect(), QRect(10 + 15, 10, 1, 10));
    send({}, u"你\U0001F600"_s);
    EXPECT_EQ(edit->Text(), u"a你\U0001F600b"_s);
    EXPECT_EQ(edit->Caret(), 4);
}

// As a keyboard on the screen does, which knows the words around the caret.
TEST_F(EditTest, AnInputMethodCorrectsAndTakesBackWhatStandsBesideTheCaret) {
    edit->SetText(u"see teh cat"_s);
    Show();
    edit->Select(8, 8);
    const auto replace = [&](int from, int length, const QString& committed) {
        QInputMethodEvent event;
        event.setCommitString(committed, from, length);
        QCoreApplication::sendEvent(form->Widget(), &event);
    };
    replace(-4, 3, u"the"_s);
    Settle();
    EXPECT_EQ(edit->Text(), u"see the cat"_s);
    EXPECT_EQ(edit->Caret(), 7);
    replace(-3, 3, {});
    replace(0, 0, u"a"_s);
    replace(0, 4, {});
    Settle();
    EXPECT_EQ(edit->Text(), u"see a"_s) << "one after the other, though all came at once";
}

// The press that brings an edit under the mouse goes on in it.
TEST_F(EditTest, APressCanGoOnInANewEdit) {
    edit->SetText(u"abcdef"_s);
    edit->SetVisible(false);
    Show();
    form->OnMouseDown = [&](TControl&, MouseButton, ShiftState, int, int) {
        edit->SetVisible(true);
        edit->SetFocus();
        Desk::Get().ReplayPress(*edit);
    };
    hand.Drag(*form, {10 + 6, 15}, {10 + 16, 15});
    EXPECT_EQ(edit->SelText(), u"bc"_s);
    EXPECT_EQ(Desk::Get().Capture(), nullptr);
}

TEST_F(EditTest, StandsInTheMiddleOfItsFrame) {
    edit->SetBounds(10, 10, 20, 16);
    edit->SetHasFrame(true);
    edit->SetText(u"ab"_s);
    Show();
    other->SetFocus();
    EXPECT_EQ(Letters(edit->Picture()), R"(
SSSSSSSSSSSSSSSSSSSH
SDDDDDDDDDDDDDDDDDLH
SDHHHHHHHHHHHHHHHHLH
SDHHHHHHHHHHHHHHHHLH
SDHHKKKKHKKKKHHHHHLH
SDHHKKKKHKKKKHHHHHLH
SDHHKKKKHKKKKHHHHHLH
SDHHKKKKHKKKKHHHHHLH
SDHHKKKKHKKKKHHHHHLH
SDHHKKKKHKKKKHHHHHLH
SDHHKKKKHKKKKHHHHHLH
SDHHHHHHHHHHHHHHHHLH
SDHHHHHHHHHHHHHHHHLH
SDHHHHHHHHHHHHHHHHLH
SLLLLLLLLLLLLLLLLLLH
HHHHHHHHHHHHHHHHHHHH
)");
}

TEST_F(EditTest, InputMethodsSeeTheTextAroundTheCaret) {
    const auto ask = [](Qt::InputMethodQuery query) { return QInputMethod::queryFocusObject(query, {}); };
    Show();
    edit->SetFocus();
    edit->SetText(u"abcdef"_s);
    edit->Select(1, 4);
    EXPECT_EQ(ask(Qt::ImSurroundingText).toString(), u"abcdef"_s);
    EXPECT_EQ(ask(Qt::ImCursorPosition).toInt(), 4);
    EXPECT_EQ(ask(Qt::ImAnchorPosition).toInt(), 1);

    edit->SetText(QString(50'000, u'a') + u"b"_s + QString(50'000, u'c'));
    edit->Select(0, 50'001);
    const QString around = ask(Qt::ImSurroundingText).toString();
    EXPECT_LT(around.size(), 5'000);
    EXPECT_EQ(around.indexOf(u'b') + 1, ask(Qt::ImCursorPosition).toInt());
    EXPECT_EQ(ask(Qt::ImAnchorPosition).toInt(), 0);
}

TEST_F(EditTest, DiesInItsHandlers) {
    const auto press = [&](TCustomEdit& dying) { hand.Click(dying, 5, 5); };
    const auto type = [&](TCustomEdit& dying) {
        dying.SetFocus();
        hand.Type(u"a"_s);
    };
    DieInEach<TCustomEdit>({
        {"mouse down", [](auto& dying, auto die) { dying.OnMouseDown = [die](auto&&...) { die(); }; }, press},
        {"mouse up", [](auto& dying, auto die) { dying.OnMouseUp = [die](auto&&...) { die(); }; }, press},
        {"click", [](auto& dying, auto die) { dying.OnClick = [die](auto&) { die(); }; }, press},
        {"enter", [](auto& dying, auto die) { dying.OnEnter = [die](auto&) { die(); }; }, press},
        {"selection set", [](auto& dying, auto die) { dying.OnSelectionSet = [die](auto&) { die(); }; }, type},
        {"key down", [](auto& dying, auto die) { dying.OnKeyDown = [die](auto&&...) { die(); }; }, type},
        {"key press", [](auto& dying, auto die) { dying.OnKeyPress = [die](auto&&...) { die(); }; }, type},
        {"change", [](auto& dying, auto die) { dying.OnChange = [die](auto&) { die(); }; }, type},
        {"change by code", [](auto& dying, auto die) { dying.OnChange = [die](auto&) { die(); }; },
         [](auto& dying) { dying.SetText(u"a"_s); }},
        {"menu", [](auto& dying, auto die) { dying.OnContextPopup = [die](auto&&...) { die(); }; },
         [&](auto& dying) { hand.Click(dying, 5, 5, MouseButton::Right); }},
    });
}

}  // namespace kwv

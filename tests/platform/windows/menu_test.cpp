#include "platform/base/error_box.h"
#include "platform/objects/class_info.h"
#include "platform/objects/object_text.h"
#include "platform/windows/dialogs.h"
#include "platform/windows/menu.h"
#include "tests/platform/windows/witness.h"

#include <QApplication>
#include <QFileDialog>
#include <QLineEdit>
#include <QMessageBox>
#include <QTemporaryDir>
#include <QWindow>

namespace kwv {

using ::testing::Contains;
using ::testing::ElementsAre;
using ::testing::Not;

namespace {

class Menu : public WindowTest {
protected:
    Menu() {
        a = Add("a", 10, 10);
        b = Add("b", 200, 150);
        menu->Items().Add(QStringLiteral("First"), [this](TPersistent&) { log.push_back("first"); });
        menu->Items().Add(QStringLiteral("-"));
        menu->Items().Add(QStringLiteral("Last"), [this](TPersistent&) { log.push_back("last"); });
        a->OnContextPopup = [this](TControl& sender, TPoint at, bool& handled) {
            const TPoint screen = sender.ClientToScreen(at);
            menu->Popup(screen.X, screen.Y);
            log.push_back("closed");
            still_waiting = Desk::Get().IsPending(*b, WM_LBUTTONDOWN);
            handled = true;
        };
    }
    TWitness *a, *b;
    Owned<TPopupMenu> menu = MakeOwned<TPopupMenu>();
    bool still_waiting = false;
};

}  // namespace

TEST_F(Menu, RunsTheChosenItemAfterTheCallHasReturned) {
    Show();
    InNextLoop([&] {
        EXPECT_TRUE(QApplication::activePopupWidget());
        EXPECT_TRUE(a->Focused()) << "an open menu is no loss of the focus";
        hand.Key(QStringLiteral("Down"));
        hand.Key(QStringLiteral("Down"));
        hand.Key(QStringLiteral("Return"));
    });
    hand.Click(*a, 5, 5, MouseButton::Right);
    EXPECT_THAT(TakeLog(), ElementsAre("a down", "a up", "closed", "last"));
    hand.Type(QStringLiteral("x"));
    EXPECT_EQ(a->Typed, QStringLiteral("x"));
}

TEST_F(Menu, WhatWasDisabledWhileItShowedDoesNothing) {
    Show();
    for (bool TMenuItem::* const field : {&TMenuItem::Enabled, &TMenuItem::Visible}) {
        InNextLoop([&] {
            menu->Items().Item(2).*field = false;
            hand.Key(QStringLiteral("Up"));
            hand.Key(QStringLiteral("Return"));
        });
        hand.Click(*a, 5, 5, MouseButton::Right);
        EXPECT_THAT(TakeLog(), Not(Contains("last")));
        menu->Items().Item(2).*field = true;
    }
}

TEST_F(Menu, ShowsWhatComesAndGoesWhileItIsOpen) {
    Show();
    InNextLoop([&] {
        hand.Key(QStringLiteral("Down"));
        Desk::Get().PostWork([this] {
            Release(&menu->Items().Item(2));
            menu->Items().Add(QStringLiteral("New"), [this](TPersistent&) { log.push_back("new"); });
        });
        Settle();
        hand.Key(QStringLiteral("Down"));
        hand.Key(QStringLiteral("Return"));
    });
    hand.Click(*a, 5, 5, MouseButton::Right);
    EXPECT_THAT(TakeLog(), ElementsAre("a down", "a up", "closed", "new"));
}

TEST_F(Menu, OpensWhenAProgramAsksForIt) {
    Show();
    a->SetFocus();
    Settle();
    TakeLog();
    const QPoint at(a->Left() + 5, a->Top() + 5);
    for (const auto reason : {QContextMenuEvent::Mouse, QContextMenuEvent::Keyboard}) {
        InNextLoop([&] {
            hand.Key(QStringLiteral("Up"));
            hand.Key(QStringLiteral("Return"));
        });
        QContextMenuEvent question(reason, at, form->Widget()->mapToGlobal(at));
        QApplication::sendEvent(form->Widget(), &question);
        Settle();
        EXPECT_THAT(TakeLog(), ElementsAre("closed", "last"));
    }
}

TEST_F(Menu, HandsOnThePressThatClosedIt) {
    Show();
    InNextLoop([&] { hand.Click(*b, 5, 5); });
    hand.Click(*a, 5, 5, MouseButton::Right);
    Settle();
    EXPECT_TRUE(still_waiting) << "whoever opened the menu can find it, or take it back";
    EXPECT_THAT(TakeLog(), ::testing::IsSupersetOf({"closed", "b down", "b click", "b up"}));
    EXPECT_TRUE(b->Focused());
    EXPECT_EQ(Desk::Get().Capture(), nullptr);
    Q_EMIT qGuiApp->focusWindowChanged(QGuiApplication::focusWindow());
    Settle();
    EXPECT_TRUE(b->Focused()) << "the display has the menu's window no more, and none instead unless it is asked";
}

// So it is on Wayland for a moment after each menu. Qt crashes there when it is asked for another window.
TEST_F(Menu, NobodyAsksForTheKeyboardWhileQtNamesAClosedWindow) {
    if (IsRealDisplay())
        return;  // X11 has no news of a window that is gone
    Show();
    QWindow closed;
    closed.show();
    Settle();
    closed.requestActivate();  // the answer comes late
    closed.destroy();
    Settle();
    ASSERT_EQ(QGuiApplication::focusWindow(), &closed);
    b->SetFocus();
    Settle();
    EXPECT_EQ(QGuiApplication::focusWindow(), &closed);
    Q_EMIT qGuiApp->focusWindowChanged(nullptr);
    form->Widget()->windowHandle()->requestActivate();
    Settle();
    EXPECT_TRUE(form->Widget()->hasFocus());
    EXPECT_TRUE(b->Focused());
}

TEST_F(Menu, KnowsItsHeightAndWhetherItOpensByItself) {
    Show();
    int height = 0;
    InNextLoop([&] {
        height = QApplication::activePopupWidget()->height();
        hand.Key(QStringLiteral("Esc"));
    });
    EXPECT_TRUE(ShowPopupMenu(*a, menu.get(), {100, 100}));
    EXPECT_EQ(menu->PopupComponent, a);
    EXPECT_EQ(menu->Height(), height);
    menu->AutoPopup = false;
    EXPECT_FALSE(ShowPopupMenu(*a, menu.get(), {100, 100}));
    EXPECT_FALSE(ShowPopupMenu(*a, nullptr, {100, 100}));
}

TEST_F(Menu, TextKeepsItsLinesOnTheClipboard) {
    SetClipboardText(u"one\ttwo\r\nthree"_s);
    EXPECT_EQ(ClipboardText(), u"one\ttwo\r\nthree"_s);
}

TEST_F(Menu, HasNoShortcutForKeysWithoutACode) {
    a->SetPopupMenu(menu.get());
    menu->Items().Item(2).ShortCut = TextToShortCut(u"Ctrl+L"_s);
    Show();
    const auto type = [&](int key, Qt::KeyboardModifiers modifiers, const QString& text) {
        TypeKey(*form->Widget(), key, modifiers, text);
        Settle();
    };
    type(Qt::Key_Eacute, {}, u"\u00e9"_s);
    type(Qt::Key_L, Qt::ControlModifier, {});
    EXPECT_THAT(TakeLog(), ElementsAre("last"));
    EXPECT_EQ(a->Typed, u"\u00e9"_s);
}

TEST_F(Menu, HasTheShortcutOfASignOnEveryKeyThatTypesIt) {
    a->SetPopupMenu(menu.get());
    menu->Items().Item(2).ShortCut = TextToShortCut(u"Ctrl++"_s);
    Show();
    for (const Qt::KeyboardModifier with : {Qt::NoModifier, Qt::ShiftModifier, Qt::KeypadModifier})
        TypeKey(*form->Widget(), Qt::Key_Plus, Qt::ControlModifier | with, {});
    Settle();
    EXPECT_THAT(TakeLog(), ElementsAre("last", "last", "last"));
}

TEST_F(Menu, IsStoredWithItsItems) {
    RegisterClass(TPopupMenu::Info());
    RegisterClass(TMenuItem::Info());
    const QString text = uR"(object Stored: TForm
  object Pop: TPopupMenu
    Alignment = paRight
    object Open: TMenuItem
      Caption = 'Open'
      object Last: TMenuItem
        Caption = 'Last'
      end
    end
    object Quit: TMenuItem
      Caption = 'Quit'
    end
  end
end
)"_s;
    const auto stored = MakeOwned<TForm>();
    ReadComponent(text, *stored);
    auto* const read = dynamic_cast<TPopupMenu*>(stored->FindComponent(u"Pop"_s));
    ASSERT_TRUE(read);
    ASSERT_EQ(read->Items().Count(), 2);
    EXPECT_EQ(read->Items().Item(0).Item(0).Caption, u"Last"_s);
    const QString menu_text = text.section(u'\n', 1, -3);
    EXPECT_TRUE(WriteComponent(*stored).contains(menu_text)) << qPrintable(WriteComponent(*stored));

    Release(stored->FindComponent(u"Quit"_s));
    EXPECT_EQ(read->Items().Count(), 1);
    Release(read);
    EXPECT_FALSE(stored->FindComponent(u"Last"_s)) << "items go with their menu";

    const QString circle = u"  inherited Open: TMenuItem end object Last: TMenuItem"_s;
    EXPECT_THROW(ReadComponent(QString(text).replace(u"object Last: TMenuItem"_s, circle), *MakeOwned<TForm>()),
                 EReadError);
    UnregisterClass(TPopupMenu::Info());
    UnregisterClass(TMenuItem::Info());
}

TEST_F(Menu, DialogsTakeTextsAndPatternsAsTheyAreMeant) {
    Show();
    const auto lies_above_form = [&](const QWidget& dialog) {
        return dialog.windowHandle()->transientParent() == form->Widget()->windowHandle();
    };
    const auto look_and_close = [&] {
        auto* const box = qobject_cast<QMessageBox*>(QApplication::activeModalWidget());
        ASSERT_TRUE(box);
        EXPECT_TRUE(lies_above_form(*box));
        EXPECT_EQ(box->textFormat(), Qt::PlainText);
        box->close();
    };
    InNextLoop(look_and_close);
    MessageDialog message;
    message.Text = u"<i>.txt</i> is gone"_s;
    SystemDialogs().ShowMessage(message);

    // So is what a handler throws, and whoever has read it types on.
    const ExceptionHandler handler = SetExceptionHandler(ShowErrorBox);
    a->SetFocus();
    InNextLoop(look_and_close);
    Desk::Get().Enter([&] { throw Exception(message.Text); });
    SetExceptionHandler(handler);
    EXPECT_TRUE(a->Focused());

    InNextLoop([&] {
        auto* const dialog = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
        ASSERT_TRUE(dialog);
        EXPECT_TRUE(lies_above_form(*dialog));
        EXPECT_THAT(dialog->nameFilters(), ElementsAre(u"Texts (*.txt *.log)"_s, u"All files (*)"_s));
        dialog->close();
    });
    FileDialog file;
    file.Filter = u"Texts|*.txt;*.log|All files (*.*)|*.*"_s;
    EXPECT_EQ(SystemDialogs().ChooseFile(file), QString());
}

TEST_F(Menu, AFileGetsItsExtensionWhateverItsNameIs) {
    Show();
    const QTemporaryDir folder;
    FileDialog file;
    file.Save = file.Preview = true;
    file.Folder = folder.path();
    file.Filter = u"Photographs (*.jpg)|*.jpg"_s;
    file.DefaultExtension = u"jpg"_s;
    for (const auto& [typed, expected] : {std::pair{u"bench"_s, u"bench.jpg"_s},
                                          {u"Bench 2026.12.28"_s, u"Bench 2026.12.28.jpg"_s},
                                          {u"b.JPG"_s, u"b.JPG"_s},
                                          {u"b.png"_s, u"b.png"_s}}) {
        InNextLoop([&] {
            auto* const dialog = qobject_cast<QFileDialog*>(QApplication::activeModalWidget());
            ASSERT_TRUE(dialog);
            auto* const name = dialog->findChild<QLineEdit*>(u"fileNameEdit"_s);
            name->setText(typed);
            TypeKey(*name, Qt::Key_Return);
        });
        EXPECT_EQ(SystemDialogs().ChooseFile(file), folder.filePath(expected));
    }
}

}  // namespace kwv

#include "platform/controls/edit.h"
#include "tests/platform/windows/witness.h"

#include <QInputMethod>
#include <QInputMethodEvent>
#include <QWindow>
#include <QtGui/qtestsupport_gui.h>

static int keyboards_shown = 0;

// The displays of tests have no keyboard on the screen.
void QInputMethod::show() { ++keyboards_shown; }

namespace kwv {

using ::testing::ElementsAre;

namespace {

class InputMethod : public WindowTest {
protected:
    struct TComposer : TWitness {
        using TWitness::TWitness;
        QString Composing;
        void Compose(const QString& text, int) override { Composing = text; }
        QVariant InputMethodQuery(Qt::InputMethodQuery query) const override {
            return query == Qt::ImCursorRectangle ? QRect(3, 2, 1, 12) : QVariant();
        }
    };
    TComposer* AddComposer(const char* name, int top) {
        auto* const control = Create<TComposer>(form.get(), QString::fromLatin1(name), log);
        control->SetParent(form.get());
        control->SetBounds(20, top, 80, 20);
        return control;
    }
    static void Send(const QString& composing, const QString& committed) {
        QInputMethodEvent event(composing, {});
        event.setCommitString(committed);
        QCoreApplication::sendEvent(QGuiApplication::focusObject(), &event);
        Settle();
    }
    static QVariant Ask(Qt::InputMethodQuery query) {
        QInputMethodQueryEvent event(query);
        QCoreApplication::sendEvent(QGuiApplication::focusObject(), &event);
        return event.value(query);
    }
};

}  // namespace

TEST_F(InputMethod, ComposesInTheControlAndCommitsCharacters) {
    TComposer* const a = AddComposer("a", 30);
    TComposer* const b = AddComposer("b", 60);
    Show();
    EXPECT_EQ(Ask(Qt::ImCursorRectangle), QRect(23, 32, 1, 12)) << "in the form's coordinates";
    Send(u"ni hao"_s, {});
    EXPECT_EQ(a->Composing, u"ni hao"_s);
    EXPECT_EQ(a->Typed, QString());
    Send({}, u"你好"_s);
    EXPECT_EQ(a->Typed, u"你好"_s);
    EXPECT_EQ(a->Composing, QString());

    Send(u"ma"_s, {});
    hand.Click(*a, 5, 5);
    EXPECT_EQ(a->Composing, QString()) << "a press ends it, also where the focus stays";

    Send(u"ma"_s, {});
    b->SetFocus();
    EXPECT_EQ(a->Composing, QString()) << "it doesn't stay behind";
    EXPECT_EQ(b->Composing, QString());
}

// It trembles by a few pixels.
TEST_F(InputMethod, AFingerOnATextAsksForTheKeyboardOnTheScreen) {
    auto* const text = Create<TCustomEdit>(form.get());
    text->SetParent(form.get());
    text->SetBounds(20, 30, 80, 20);
    TWitness* const button = Add("button", 20, 60);
    Show();
    const std::unique_ptr<QPointingDevice> screen(QTest::createTouchDevice());
    const auto touch = [&](const TControl& control, TPoint way) {
        keyboards_shown = 0;
        QWindow& window = *form->Widget()->windowHandle();
        for (const auto state :
             {QEventPoint::State::Pressed, QEventPoint::State::Updated, QEventPoint::State::Released}) {
            const TPoint at = control.ClientToScreen(TPoint{5, 5});
            const QPointF place = state == QEventPoint::State::Pressed ? at.ToQt() : (at + way).ToQt();
            qt_handleTouchEvent(&window, screen.get(), {QEventPoint(0, state, window.mapFromGlobal(place), place)});
        }
        Settle();
        return keyboards_shown > 0;
    };
    EXPECT_TRUE(touch(*text, {}));
    TPoint seen;
    button->OnMove = [&] { seen = Desk::Get().Pointer(); };
    EXPECT_FALSE(touch(*button, {4, 4}));
    EXPECT_TRUE(button->Focused());
    EXPECT_EQ(seen, button->ClientToScreen({5, 5})) << "it rests";
    touch(*button, {20, 4});
    EXPECT_EQ(seen, button->ClientToScreen({25, 9}));
}

// As a grid cell that opens its editor on the first key.
TEST_F(InputMethod, AnnouncesItselfWithAKeySoThatAnEditorCanOpen) {
    TWitness* const cell = Add("cell", 10, 10);
    TComposer* editor = nullptr;
    cell->OnKey = [&] {
        editor = AddComposer("editor", 30);
        editor->SetFocus();
    };
    Show();
    EXPECT_TRUE(Ask(Qt::ImEnabled).toBool());
    Send(u"n"_s, {});
    ASSERT_TRUE(editor);
    EXPECT_EQ(editor->Composing, u"n"_s);
}

TEST_F(InputMethod, AWordThatOpensAnEditorGoesOnInIt) {
    TWitness* const cell = Add("cell", 10, 10);
    TComposer* const editor = AddComposer("editor", 30);
    editor->SetParent(cell);
    cell->OnCharacter = [&] { editor->SetFocus(); };
    Show();
    Send({}, u"中文字"_s);
    EXPECT_EQ(cell->Typed, u"中"_s);
    EXPECT_EQ(editor->Typed, u"文字"_s);
}

// Qt's input methods forget a word only when its event has returned, and send it again if the focus moves before.
TEST_F(InputMethod, AWordIsHandedOnOnceItsEventIsOverAndToWhoseItIs) {
    TComposer* const a = AddComposer("a", 30);
    TComposer* const b = AddComposer("b", 60);
    Show();
    a->OnCharacter = [&] { b->SetFocus(); };
    Send(u"zhong guo"_s, {});
    QInputMethodEvent word;
    word.setCommitString(u"中国"_s);
    QCoreApplication::sendEvent(QGuiApplication::focusObject(), &word);
    EXPECT_EQ(a->Typed, QString());
    EXPECT_TRUE(a->Focused());
    Settle();
    EXPECT_EQ(a->Typed, u"中国"_s);
    EXPECT_EQ(a->Composing, QString());
    EXPECT_TRUE(b->Focused());

    QString typed_before_key;
    b->OnKey = [&] { typed_before_key = b->Typed; };
    QCoreApplication::sendEvent(QGuiApplication::focusObject(), &word);
    TypeKey(*form->Widget(), Qt::Key_F4);
    EXPECT_EQ(typed_before_key, u"中国"_s);
}

}  // namespace kwv

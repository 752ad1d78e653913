// The button in a window, used with mouse and keyboard.
#include "controls/hottrack/color_arithmetic.h"
#include "controls/hottrack/hot_track_button.h"
#include "platform/base/errors.h"
#include "platform/base/guard.h"
#include "tests/support/input.h"
#include "tests/support/picture.h"

#include <QApplication>
#include <QDialog>
#include <QLineEdit>
#include <QPushButton>
#include <gtest/gtest.h>

namespace kwv {

namespace {

constexpr QPoint Inside{20, 10};
constexpr QPoint Outside{20, 60};

class HotTrackButton : public ::testing::Test {
protected:
    HotTrackButton() {
        window_.setPalette(QPalette(ToQt(clBtnText), ToQt(clBtnFace)));
        window_.resize(300, 200);
        edit_->setGeometry(200, 150, 80, 25);
        Add(first_, QStringLiteral("first"), 0);
        Add(second_, QStringLiteral("second"), 100);
        ShowActive(window_);
        edit_->setFocus(Qt::MouseFocusReason);
    }
    ~HotTrackButton() override { MoveMouse(window_, {290, 190}); }

    void Add(TWqButton* button, const QString& name, int x) {
        button->setGeometry(x, 0, 87, 35);
        button->SetHotTrack(true);
        button->OnClick = [this, name] { clicks_ += name + QLatin1Char(' '); };
    }
    QString TakeClicks() { return std::exchange(clicks_, {}); }

    TColor PixelAt(int x, int y) { return PixelOf(window_.grab().toImage(), first_->x() + x, first_->y() + y); }

    QDialog window_;
    QLineEdit* edit_ = new QLineEdit(&window_);
    TWqButton* first_ = new TWqButton(&window_);
    TWqButton* second_ = new TWqButton(&window_);
    QString clicks_;
};

}  // namespace

TEST_F(HotTrackButton, LightsUpUnderTheMouse) {
    EXPECT_EQ(PixelAt(0, 0), Rgb(0xF0, 0xF0, 0xF0));
    EXPECT_EQ(PixelAt(40, 0), Rgb(0xDB, 0xDB, 0xDB));
    EXPECT_EQ(PixelAt(1, 1), Rgb(0xDB, 0xDB, 0xDB));
    EXPECT_EQ(PixelAt(40, 1), Rgb(0x69, 0x69, 0x69));
    EXPECT_EQ(PixelAt(40, 34), Rgb(0xFF, 0xFF, 0xFF));
    EXPECT_EQ(PixelAt(10, 32), Rgb(0xD0, 0xD0, 0xD0));

    QString heard;
    first_->OnMouseEnter = [&] { heard += QStringLiteral("in "); };
    first_->OnMouseLeave = [&] { heard += QStringLiteral("out "); };
    MoveMouse(*first_, Inside);
    EXPECT_EQ(PixelAt(10, 32), Rgb(0xF0, 0x9B, 0x14));
    first_->SetHotTrackColorType(TWqHotTrackColorType::Complement);
    EXPECT_GT(BlueOf(PixelAt(10, 32)), RedOf(PixelAt(10, 32)));
    MoveMouse(*first_, Outside);
    EXPECT_EQ(PixelAt(10, 32), Rgb(0xD0, 0xD0, 0xD0));
    EXPECT_EQ(heard, QStringLiteral("in out "));
}

TEST_F(HotTrackButton, EveryLookKeepsWholePixelsOnAFineScreen) {
    const auto picture = [this](int scale) {
        QImage image(first_->size() * scale, QImage::Format_RGB32);
        image.setDevicePixelRatio(scale);
        image.fill(ToQt(clBtnFace));
        first_->render(&image, {}, {}, {});
        return image;
    };
    const auto check = [&](const char* look) {
        const QImage fine = picture(2);
        EXPECT_TRUE(fine == picture(1).scaled(fine.size())) << look;
    };
    first_->SetGroupIndex(1);
    for (const bool hot_track : {true, false}) {
        first_->SetHotTrack(hot_track);
        check("normal");
        MoveMouse(*first_, Inside);
        check("hot");
        MoveMouse(*first_, Outside);
        first_->SetDown(true);
        check("down");
        TypeKey(window_, Qt::Key_Tab);
        ASSERT_TRUE(first_->hasFocus());
        check("focused");
        first_->setEnabled(false);
        check("disabled");
        first_->setEnabled(true);
        edit_->setFocus();
    }
}

TEST_F(HotTrackButton, ClassicLookIsRaisedAndSinksWhenPressed) {
    first_->SetHotTrack(false);
    EXPECT_EQ(PixelAt(0, 0), ColorToRGB(clBtnHighlight));
    EXPECT_EQ(PixelAt(86, 34), ColorToRGB(cl3DDkShadow));
    PressMouse(*first_, Inside);
    EXPECT_EQ(PixelAt(0, 0), ColorToRGB(clBtnText));
    ReleaseMouse(*first_, Inside);
    EXPECT_EQ(PixelAt(0, 0), ColorToRGB(clWindowFrame)) << "the focused button is the default one";
}

TEST_F(HotTrackButton, CaptionHasItsPlaceAndEffect) {
    QFont boxes(QStringLiteral("Test Boxes"));  // each letter is a box of 4 x 7 pixels
    boxes.setPixelSize(10);
    first_->setFont(boxes);
    first_->SetCaption(QStringLiteral("&a"));
    first_->resize(27, 24);
    first_->SetGroupIndex(1);
    first_->SetShowDownPattern(false);
    first_->SetDown(true);  // a plain face
    first_->SetTextHighlightColor(clRed);
    first_->SetTextShadowColor(clBlue);
    const auto text = [this] {
        const QImage picture = window_.grab(first_->geometry().adjusted(5, 5, -5, -5)).toImage();
        const TColor face = hottrack::DarkenColor(clBtnFace, 10);
        return Letters(picture, {{face, '.'}, {clBlack, 'K'}, {clRed, 'R'}, {clBlue, 'B'}});
    };
    first_->SetTextStyle(TTextStyle::Raised);
    EXPECT_EQ(text(), R"(
.................
.................
.....RRRR........
.....RKKKK.......
.....RKKKKB......
.....RKKKKB......
.....RKKKKB......
.....RKKKKB......
.....RKKKKB......
......KKKKB......
.......BBBB......
.................
.................
.................
)");
    first_->SetTextStyle(TTextStyle::Shadow);
    first_->SetAlignment(Qt::AlignRight);
    first_->SetAlignmentVertical(Qt::AlignBottom);
    EXPECT_EQ(text(), R"(
.................
.................
.................
.................
..........KKKK...
..........KKKK...
..........KKKKBB.
..........KKKKBB.
..........KKKKBB.
..........KKKKBB.
..........KKKKBB.
............BBBB.
............BBBB.
.................
)");
    const std::string at_right = text();
    first_->setLayoutDirection(Qt::RightToLeft);
    first_->SetAlignment(Qt::AlignLeft);
    EXPECT_EQ(text(), at_right);
    first_->SetTextStyle(TTextStyle::Normal);
    const std::string plain = text();
    TypeKey(window_, Qt::Key_Alt, Qt::AltModifier);
    EXPECT_NE(text(), plain) << "the letter for Alt is underlined";
}

TEST_F(HotTrackButton, ClicksWhenReleasedInside) {
    ClickMouse(*first_, Inside);
    EXPECT_EQ(TakeClicks(), QStringLiteral("first "));
    EXPECT_TRUE(first_->hasFocus());

    PressMouse(*first_, Inside);
    const TColor pressed = PixelAt(10, 32);
    MoveMouse(*first_, Outside);
    EXPECT_NE(PixelAt(10, 32), pressed);
    ReleaseMouse(*first_, Outside);
    EXPECT_EQ(TakeClicks(), QString());

    PressMouse(*first_, Inside);
    MoveMouse(*first_, Outside);
    MoveMouse(*first_, Inside);
    EXPECT_EQ(PixelAt(10, 32), pressed);
    ReleaseMouse(*first_, Inside);
    EXPECT_EQ(TakeClicks(), QStringLiteral("first "));

    PressMouse(*first_, Inside, Qt::RightButton);
    ReleaseMouse(*first_, Inside, Qt::RightButton);
    EXPECT_EQ(TakeClicks(), QString()) << "the right button";

    second_->SetCancel(true);
    PressMouse(*first_, Inside);
    TypeKey(window_, Qt::Key_Escape);
    ReleaseMouse(*first_, Inside);
    EXPECT_EQ(TakeClicks(), QString()) << "given up by Escape";

    PressMouse(*first_, Inside);
    first_->setEnabled(false);
    first_->setEnabled(true);
    ReleaseMouse(*first_, Inside);
    EXPECT_EQ(TakeClicks(), QString()) << "disabled meanwhile";
}

TEST_F(HotTrackButton, SpaceClicksOnceAndNeverWithAlt) {
    first_->setFocus();
    TypeKey(window_, Qt::Key_Space);
    EXPECT_EQ(TakeClicks(), QStringLiteral("first "));
    TypeKey(window_, Qt::Key_Space, Qt::AltModifier);
    TypeKey(window_, Qt::Key_Space, Qt::AltModifier);
    EXPECT_EQ(TakeClicks(), QString());

    PressKey(window_, Qt::Key_Space);
    TypeKey(window_, Qt::Key_Escape);
    ReleaseKey(window_, Qt::Key_Space);
    EXPECT_EQ(TakeClicks(), QString()) << "given up by Escape";

    PressKey(window_, Qt::Key_Space);
    second_->setFocus();
    ReleaseKey(window_, Qt::Key_Space);
    first_->setFocus();
    ReleaseKey(window_, Qt::Key_Space);
    EXPECT_EQ(TakeClicks(), QString()) << "the focus moved on";
}

TEST_F(HotTrackButton, EnterEscapeAndLettersFindTheirButton) {
    QPushButton other(&window_);
    other.setAutoDefault(false);
    other.show();
    first_->SetDefault(true);
    first_->SetCaption(QStringLiteral("&Set"));
    second_->SetCancel(true);
    const struct {
        const char* name;
        QWidget* focused;
        int key;
        Qt::KeyboardModifiers modifiers;
        const char* clicked;
    } cases[] = {
        {"the default button", edit_, Qt::Key_Return, {}, "first "},
        {"keypad", edit_, Qt::Key_Enter, Qt::KeypadModifier, "first "},
        {"with Shift", edit_, Qt::Key_Return, Qt::ShiftModifier, ""},
        {"the focused button comes first", second_, Qt::Key_Return, {}, "second "},
        {"a button of another kind has the focus", &other, Qt::Key_Return, {}, ""},
        {"the cancel button", first_, Qt::Key_Escape, {}, "second "},
        {"a letter", edit_, Qt::Key_S, Qt::AltModifier, "first "},
        {"another letter", edit_, Qt::Key_E, Qt::AltModifier, ""},
    };
    for (const auto& one : cases) {
        one.focused->setFocus();
        TypeKey(window_, one.key, one.modifiers);
        EXPECT_EQ(TakeClicks(), QLatin1String(one.clicked)) << one.name;
    }
    second_->SetCaption(QStringLiteral("&Send"));
    TypeKey(window_, Qt::Key_S, Qt::AltModifier);
    TypeKey(window_, Qt::Key_S, Qt::AltModifier);
    const QString both = TakeClicks();
    EXPECT_TRUE(both == QLatin1String("first second ") || both == QLatin1String("second first ")) << both.toStdString();
    second_->SetCaption({});
    edit_->setFocus();
    QKeyEvent held(QEvent::KeyPress, Qt::Key_Return, {}, QStringLiteral("\r"), true);
    QApplication::sendEvent(edit_, &held);
    EXPECT_EQ(TakeClicks(), QString()) << "held down";
    first_->setEnabled(false);
    TypeKey(window_, Qt::Key_Return);
    TypeKey(window_, Qt::Key_S, Qt::AltModifier);
    EXPECT_EQ(TakeClicks(), QString()) << "disabled";
}

TEST_F(HotTrackButton, DefaultRingFollowsTheFocus) {
    first_->SetDefault(true);
    const TColor ring = PixelAt(10, 32);
    EXPECT_NE(ring, Rgb(0xD0, 0xD0, 0xD0));
    second_->setFocus();
    EXPECT_EQ(PixelAt(10, 32), Rgb(0xD0, 0xD0, 0xD0));
    first_->SetDefault(false);
    first_->setFocus();
    EXPECT_EQ(PixelAt(10, 32), ring);
    first_->setEnabled(false);
    EXPECT_FALSE(first_->hasFocus());
}

TEST_F(HotTrackButton, FocusRectangleWaitsForTheKeyboard) {
    ClickMouse(*first_, Inside);
    EXPECT_NE(PixelAt(3, 4), clBlack);
    TypeKey(window_, Qt::Key_Alt, Qt::AltModifier);
    EXPECT_EQ(PixelAt(3, 4), clBlack);
    EXPECT_NE(PixelAt(3, 5), clBlack);
    first_->SetShowFocusRect(false);
    EXPECT_NE(PixelAt(3, 4), clBlack);
}

TEST_F(HotTrackButton, OneOfAGroupStaysDown) {
    first_->SetDown(true);
    EXPECT_FALSE(first_->Down()) << "without a group";
    first_->SetGroupIndex(3);
    second_->SetGroupIndex(3);
    ClickMouse(*first_, Inside);
    ClickMouse(*first_, Inside);
    EXPECT_TRUE(first_->Down());
    ClickMouse(*second_, Inside);
    EXPECT_TRUE(second_->Down());
    EXPECT_FALSE(first_->Down());
    TypeKey(window_, Qt::Key_Return);
    EXPECT_TRUE(second_->Down()) << "Enter clicks without toggling";

    first_->SetAllowAllUp(true);
    ClickMouse(*second_, Inside);
    EXPECT_FALSE(second_->Down()) << "the whole group follows";
    EXPECT_EQ(TakeClicks(), QStringLiteral("first first second second second "));
}

TEST_F(HotTrackButton, ModalResultEndsTheDialogUnlessTheHandlerFails) {
    first_->SetModalResult(7);
    QStringList errors;
    const ExceptionHandler before = SetExceptionHandler([&](const QString& message) { errors += message; });
    first_->OnClick = [] { throw Exception(QStringLiteral("no such port")); };
    ClickMouse(*first_, Inside);
    SetExceptionHandler(before);
    EXPECT_EQ(errors, QStringList(QStringLiteral("no such port")));
    EXPECT_TRUE(window_.isVisible());

    first_->OnClick = nullptr;
    ClickMouse(*first_, Inside);
    EXPECT_FALSE(window_.isVisible());
    EXPECT_EQ(window_.result(), 7);
}

TEST_F(HotTrackButton, MayBeDeletedByItsOwnClick) {
    const std::function<void(TWqButton&)> ways[] = {
        [](TWqButton& button) { ClickMouse(button, Inside); },
        [this](TWqButton&) { TypeKey(window_, Qt::Key_Space); },
        [this](TWqButton&) { TypeKey(window_, Qt::Key_Return); },
        [this](TWqButton&) { TypeKey(window_, Qt::Key_D, Qt::AltModifier); },
    };
    for (const auto& click : ways) {
        auto* button = new TWqButton(&window_);
        const QString name = QStringLiteral("gone ");
        button->SetCaption(QStringLiteral("&Delete"));
        button->SetModalResult(1);
        button->OnClick = [this, button, name] {
            delete button;
            clicks_ += name;
        };
        button->move(100, 100);
        button->show();
        button->setFocus();
        click(*button);
        EXPECT_EQ(TakeClicks(), QStringLiteral("gone "));
        EXPECT_TRUE(window_.isVisible());
    }
}

}  // namespace kwv

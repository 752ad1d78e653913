// The port dialog, opened from the main window and used with mouse and keyboard.
#include "tests/app/panel.h"

#include <QAbstractItemView>
#include <QDialog>
#include <gtest/gtest.h>

namespace kwv {

namespace {

class PortDialog : public ::testing::Test {
protected:
    PortDialog() {
        panel_.Click("btn2");
        panel_.Line.LinkAs(AppPath + u"ports/COM12"_s);
    }

    // Opens the dialog with F1 in an edit and answers it.
    void Answer(const std::function<void(QDialog& dialog)>& answer) {
        ShowActive(*panel_.Window);
        bool shown = false;
        const QObject here;  // ends the timer
        QTimer::singleShot(0, &here, [&] {
            auto* dialog = dynamic_cast<QDialog*>(QApplication::activeModalWidget());
            ASSERT_TRUE(dialog);
            shown = true;
            answer(*dialog);
            if (dialog->isVisible()) {
                ADD_FAILURE() << "still open";
                dialog->reject();
            }
        });
        panel_.Get("edt1").setFocus();
        TypeKey(*panel_.Window, Qt::Key_F1);
        EXPECT_TRUE(shown);
    }
    static QComboBox& PortsOf(QDialog& dialog) { return *dialog.findChild<QComboBox*>(u"cb1"_s); }
    static void Click(QDialog& dialog, const QString& button) {
        ClickMouse(*dialog.findChild<QWidget*>(button), {9, 9});
    }
    QString Stored() { return IniReadString(u"config.ini"_s, u"Port Info"_s, u"com"_s, u"nothing"_s); }

    Panel panel_;
};

TEST_F(PortDialog, EnterInTheListTakesThePort) {
    QFile::remove(AppPath + u"ports/com3"_s);
    panel_.Click("btn1_1");
    EXPECT_EQ(panel_.Status(2), "发送失败");
    panel_.Window->move(0, 0);
    Answer([](QDialog& dialog) {
        EXPECT_EQ(dialog.pos() + dialog.rect().center(), dialog.screen()->availableGeometry().center());
        EXPECT_EQ(dialog.windowTitle(), u"通讯串口选择");
        PortsOf(dialog).setFocus();
        PortsOf(dialog).setCurrentText(u"COM12"_s);
        TypeKey(dialog, Qt::Key_Return);
    });
    EXPECT_EQ(panel_.Status(0), "COM12");
    for (const int status : {1, 2})
        EXPECT_EQ(panel_.Status(status), "") << "that was com3, not this one";
    EXPECT_EQ(Stored(), u"COM12");
    EXPECT_EQ(UserInfo.PortNumber, 12);
    panel_.Click("btn3");
    EXPECT_EQ(panel_.Received(), (Lines{"SYSTem:REMote\n", "SYSTem:LOCal\n"}));
}

TEST_F(PortDialog, EnterInTheOpenListTakesThePort) {
    Answer([](QDialog& dialog) {
        QComboBox& ports = PortsOf(dialog);
        ports.showPopup();
        ports.view()->setCurrentIndex(ports.model()->index(ports.findText(u"COM12"_s), 0));
        TypeKey(*ports.view(), Qt::Key_Return);
        QApplication::processEvents();
    });
    EXPECT_EQ(PortStr, u"COM12");
}

TEST_F(PortDialog, OnlyOkChangesThePort) {
    PortStr = u"COM3"_s;
    Answer([](QDialog& dialog) {
        EXPECT_EQ(PortsOf(dialog).currentText(), u"com3") << "names ignore case";
        TypeKey(dialog, Qt::Key_Escape);
        EXPECT_TRUE(dialog.isVisible());
        PortsOf(dialog).setCurrentText(u"COM12"_s);
        Click(dialog, u"btncancel"_s);
    });
    EXPECT_EQ(PortStr, u"COM3");

    PortStr = u"com77"_s;  // isn't there
    Answer([](QDialog& dialog) {
        EXPECT_EQ(PortsOf(dialog).currentIndex(), -1);
        Click(dialog, u"btnok"_s);
        EXPECT_TRUE(dialog.isVisible()) << "nothing is chosen";
        Click(dialog, u"btncancel"_s);
    });
    EXPECT_EQ(PortStr, u"com77");
    EXPECT_EQ(Stored(), u"nothing");
}

TEST_F(PortDialog, PortHoldsEvenIfItCannotBeStored) {
    Answer([](QDialog& dialog) {
        PortsOf(dialog).setCurrentText(u"COM12"_s);
        AppPath += u"no such folder/"_s;
        Click(dialog, u"btnok"_s);
    });
    EXPECT_EQ(panel_.Boxes,
              Lines{"提示: 现在使用 COM12。程序文件夹中的 config.ini 无法写入，下次启动后需要重新选择串口。"});
    EXPECT_EQ(UserInfo.PortNumber, 12);
    EXPECT_EQ(panel_.Status(0), "COM12");
}

}  // namespace

}  // namespace kwv

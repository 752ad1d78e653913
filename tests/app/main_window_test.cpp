// The main window in an operator's hands: what arrives at the instrument, and what the window shows.
#include "platform/values/formats.h"
#include "tests/app/panel.h"
#include "tests/support/tenths.h"

#include <QAbstractItemView>
#include <QDeadlineTimer>
#include <QDialog>
#include <QMenuBar>
#include <QProxyStyle>
#include <QScrollBar>
#include <QToolButton>
#include <gtest/gtest.h>

namespace kwv {

namespace {

constexpr int Port = 0, Connection = 1, Sending = 2, Time = 3;  // panels of the status bar

TEST(MainWindow, DcSet) {
    Panel panel;
    panel.Click("btn2");
    panel.Type("edt1", u"-500"_s);
    panel.Choose("cbb5", u"mV"_s);
    panel.Click("rb2");
    panel.Click("btn1_1");
    EXPECT_EQ(panel.Received(), (Lines{"SYSTem:REMote\n", "SOUR2:FUNC:ARB DC\n", "SOUR2:VOLT 0.101\n",
                                       "SOUR2:VOLT:OFFS -0.5000\n", "OUTPut2 ON\n"}));
    EXPECT_EQ(panel.Boxes, Lines());
}

TEST(MainWindow, AcSetLogsAllButTheFunction) {
    Panel panel;
    panel.Click("btn2");
    panel.ShowTab(1);
    panel.Choose("cb_bx", u"任意波"_s);
    panel.Choose("cb_ryb", u"ATTAlt(指数衰减振荡)"_s);
    panel.Type("edt4", u"32"_s);
    panel.Choose("cbb6", u"mVpp"_s);
    panel.Type("x_1", u"234"_s);
    panel.Choose("cbb61", u"mVdc"_s);
    panel.Type("edt13", u"60"_s);
    panel.Choose("cbb7", u"MHz"_s);
    panel.Click("btn2_1");
    EXPECT_EQ(panel.Received(),
              (Lines{"SYSTem:REMote\n", "SOUR1:FUNC ARBitrary\n", "SOUR1:FUNC:ARBitrary ATTAlt\n", "SOUR1:VOLT 0.032\n",
                     "SOUR1:VOLT:OFFS 0.234\n", "SOUR1:FREQ 60000000.000000\n", "SOUR1:PHASe 0.0\n", "OUTPut1 ON\n"}));
    EXPECT_EQ(panel.Log(u"comm"_s),
              (Lines{"send:SYSTem:REMote", "send:SOUR1:VOLT 0.032", "send:SOUR1:VOLT:OFFS 0.234",
                     "send:SOUR1:FREQ 60000000.000000", "send:SOUR1:PHASe 0.0", "send:OUTPut1 ON"}));
}

TEST(MainWindow, PulseSet) {
    Panel panel;
    panel.Click("btn2");
    panel.ShowTab(2);
    panel.Type("edt16", u"2"_s);
    panel.Type("x_11", u"-1.5"_s);
    panel.Type("edt14", u"3"_s);
    panel.Choose("cbb9", u"kHz"_s);
    panel.Type("edt7", u"40"_s);
    panel.Choose("cbb3", u"OFF"_s);
    panel.Click("rb6");
    panel.Click("btn3_1");
    EXPECT_EQ(panel.Received(),
              (Lines{"SYSTem:REMote\n", "SOUR2:FUNC SQU\n", "SOUR2:VOLT 2.000\n", "SOUR2:VOLT:OFFS -1.500\n",
                     "SOUR2:FREQ 3000.000000\n", "SOUR2:FUNC:SQU:DCYC 40\n", "OUTPut2 OFF\n"}));
}

TEST(MainWindow, BurstSetAsksForLimitsFirst) {
    Panel panel;
    panel.Click("btn2");
    panel.ShowTab(3);
    panel.Type("edt19", u"2"_s);
    panel.Type("x_12", u"-1.5"_s);
    panel.Type("edt18", u"20"_s);
    panel.Choose("cbb11", u"ms"_s);
    panel.Type("edt17", u"3"_s);
    panel.Choose("cbb10", u"kHz"_s);
    panel.Type("edt10", u"7"_s);
    panel.Choose("cb_cfy", u"手动触发"_s);
    panel.Click("btn4_1");
    const Lines received = panel.Received();
    ASSERT_EQ(received.size(), 17u);
    EXPECT_EQ(Lines(received.begin() + 1, received.begin() + 7),
              (Lines{"BURSt:INTernal:PERiod?max\n", "BURSt:INTernal:PERiod?min\n", "SOURce1:FREQuency?max\n",
                     "SOURce1:FREQuency?min\n", "BURSt:NCYCles?max\n", "BURSt:NCYCles?min\n"}));
    EXPECT_EQ(Lines(received.begin() + 7, received.end()),
              (Lines{"BURS:MODE NCYC\n", "BURS:SOUR INT\n", "BURS:STAT ON\n", "OUTP1 ON\n", "SOUR1:VOLT 2.000\n",
                     "SOUR1:VOLT:OFFS -1.500\n", "BURS:INT:PER 0.020000\n", "SOURce1:FREQuency 3000.000000\n",
                     "BURS:NCYC 7\n", "BURSt:SOURce MANual\n"}));
}

TEST(MainWindow, TextThatIsNoNumberSendsNothing) {
    Panel panel;
    panel.Click("btn2");
    for (const QString& text : {u"nan"_s, u"inf"_s, u"."_s}) {
        panel.Paste("edt1", text);
        EXPECT_EQ(panel.Get<QLineEdit>("edt1").text(), text);
        panel.Click("btn1_1");
        EXPECT_EQ(std::exchange(panel.Boxes, {}), Lines{"error"}) << text.toStdString();
        EXPECT_TRUE(panel.Get("btn1_1").isEnabled());
    }
    EXPECT_EQ(panel.Received(), Lines{"SYSTem:REMote\n"});
}

TEST(MainWindow, RefusalLeadsToTheField) {
    Panel panel;
    panel.Click("btn2");
    panel.ShowTab(1);
    panel.Click("btn2_1");
    EXPECT_EQ(panel.Boxes, Lines{"提示: 幅值有效值[2mV~20V]"});
    EXPECT_EQ(panel.Window->focusWidget(), &panel.Get("edt4"));
    EXPECT_TRUE(panel.Get("btn2_1").isEnabled());
    panel.Type("edt4", u"1"_s);
    panel.Type("edt13", u"50"_s);
    panel.Click("btn2_1");
    EXPECT_EQ(panel.Received().size(), 7u);
    EXPECT_EQ(panel.Window->focusWidget(), &panel.Get("btn2_1")) << "where the operator left it";
}

TEST(MainWindow, WhatIsTypedAfterARefusalReplacesTheValue) {
    Panel panel;
    panel.Click("btn2");
    SetWarningBox([](const QString&, const QString&) {
        QDialog box;
        QTimer::singleShot(0, &box, &QDialog::accept);
        box.exec();
    });
    panel.Type("edt1", u"30"_s);
    panel.Click("btn1_1");
    ShowActive(*panel.Window);
    TypeKey(*panel.Window, Qt::Key_5, {}, u"5"_s);
    EXPECT_EQ(panel.Get<QLineEdit>("edt1").text(), u"5");
}

TEST(MainWindow, PresenceCheck) {
    Panel panel;
    EXPECT_EQ(panel.Status(Port), "com3");
    panel.Click("btn1");
    EXPECT_EQ(panel.Status(Connection), "巡检成功,设备在线");
    EXPECT_FALSE(panel.Get("pgc1").isEnabled());
}

TEST(MainWindow, PresenceCheckWithoutAnAnswerTakesOneSecond) {
    Panel panel;
    panel.Line.AnswerNext({});
    const std::string time_before = panel.Status(Time);
    const Tenths time;
    const QDeadlineTimer second(1000, Qt::PreciseTimer);
    panel.Click("btn1");
    EXPECT_TRUE(second.hasExpired());
    EXPECT_LE(time.Passed(), 12);
    EXPECT_EQ(panel.Status(Connection), "巡检失败,未找到设备");
    EXPECT_NE(panel.Status(Time), time_before);
}

TEST(MainWindow, UnreachableInstrument) {
    Panel panel(u"ENG"_s);
    UserInfo.PortNumber = 99;
    panel.Click("btn2");
    EXPECT_EQ(panel.Status(Connection), "Failed to connect device");
    EXPECT_TRUE(panel.Get("pgc1").isEnabled());
    panel.Click("btn1_1");
    EXPECT_EQ(panel.Status(Sending), "Failed to send");
    EXPECT_EQ(panel.Boxes, Lines());
    EXPECT_EQ(panel.Log(u"comm"_s).size(), 5u);
    EXPECT_EQ(panel.Log(u"COMM"_s).size(), 5u);
    panel.Click("btn3");
    EXPECT_EQ(panel.Status(Connection), "Failed to disconnect device");
    EXPECT_TRUE(panel.Get("grp12").isEnabled());

    UserInfo.PortNumber = 3;
    panel.Type("edt1", u"10"_s);
    panel.Click("btn1_1");
    EXPECT_EQ(panel.Boxes.size(), 1u);
    EXPECT_EQ(panel.Status(Sending), "Failed to send") << "the instrument still lacks the settings";
    panel.Type("edt1", u"1"_s);
    panel.Click("btn1_1");
    EXPECT_EQ(panel.Status(Sending), "");
}

TEST(MainWindow, BurstSaysThatItsQuestionsFoundNoInstrument) {
    Panel panel(u"ENG"_s);
    panel.Click("btn2");
    panel.ShowTab(3);
    UserInfo.PortNumber = 9;
    panel.Type("edt19", "1");
    panel.Click("btn4_1");
    EXPECT_EQ(panel.Status(Sending), "Failed to send");
}

TEST(MainWindow, LostCommandKeepsTheOutputAsItWas) {
    Panel panel;
    panel.Click("btn2");
    panel.ShowTab(1);
    panel.Type("edt4", u"1"_s);
    panel.Type("edt13", u"50"_s);
    panel.Choose("cb_bx", u"任意波"_s);
    panel.Get<QComboBox>("cb_ryb").addItem(u"☃"_s);  // can't be sent
    panel.Choose("cb_ryb", u"☃"_s);
    panel.Click("btn2_1");
    EXPECT_EQ(panel.Received(), (Lines{"SYSTem:REMote\n", "SOUR1:FUNC ARBitrary\n"}));
    EXPECT_EQ(panel.Status(Sending), "发送失败");
}

TEST(MainWindow, SettingsDuringAWaitAreNotLostInSilence) {
    Panel panel;
    panel.Click("btn2");
    panel.Line.AnswerNext({{.Bytes = "1\n", .After = 200}});
    QTimer::singleShot(50, [&] { panel.Click("btn1_1"); });
    panel.Click("btn1");
    EXPECT_EQ(panel.Received(), (Lines{"SYSTem:REMote\n", "*IDN?\n"}));
    EXPECT_EQ(panel.Status(Sending), "发送失败");

    panel.Click("btn1_1");
    EXPECT_EQ(panel.Status(Sending), "");
    panel.ShowTab(3);
    for (const char* edit : {"edt19", "edt18", "edt17", "edt10"})
        panel.Type(edit, u"1"_s);
    panel.Line.AnswerNext({{.Bytes = "1\n", .After = 200}});
    QTimer::singleShot(50, [&] {
        panel.ShowTab(0);
        panel.Click("btn1_1");
    });
    panel.Click("btn4_1");
    EXPECT_EQ(panel.Received().back(), "BURSt:SOURce INTernal\n");
    EXPECT_EQ(panel.Status(Sending), "发送失败") << "one Set got through, the other one didn't";
}

TEST(MainWindow, ASecondClickOnTriggerIsNoFailure) {
    Panel panel;
    panel.Click("btn2");
    panel.ShowTab(3);
    for (int i = 0; i < 2; ++i)
        panel.Line.AnswerNext({{.Bytes = "OK\n", .After = 200}});
    QTimer::singleShot(50, [&] { panel.Click("Btn4_2"); });
    panel.Click("Btn4_2");
    EXPECT_EQ(panel.Received(), (Lines{"SYSTem:REMote\n", "KEY KEY_OK\n", "KEY K_TRIG\n"}));
    EXPECT_EQ(panel.Status(Sending), "");
}

TEST(MainWindow, TabGoesOnFromAButtonThatWaits) {
    Panel panel;
    panel.Click("btn2");
    panel.ShowTab(3);
    panel.Type("edt19", u"1"_s);
    panel.Line.AnswerNext({{.Bytes = "1\n", .After = 200}});
    QTimer::singleShot(50, [&] {
        for (int i = 0; i < 4; ++i)
            TypeKey(*panel.Window, Qt::Key_Backtab, Qt::ShiftModifier);
        EXPECT_FALSE(panel.Get("btn4_1").isEnabled());
        TypeKey(*panel.Window, Qt::Key_7, {}, u"7"_s);
    });
    panel.Click("btn4_1");
    EXPECT_EQ(panel.Get<QLineEdit>("edt10").text(), u"7");
}

TEST(MainWindow, ReadsBackUntilTheInstrumentIsSilent) {
    Panel panel(u"ENG"_s);
    panel.Click("btn2");
    panel.ShowTab(1);
    panel.Click("rb8");
    panel.Line.AnswerNext({{"SIN\r\n"}});
    panel.Line.AnswerNext({{"2.000000e+00\n"}});
    panel.Line.AnswerNext({});
    panel.Click("btnRead");
    EXPECT_EQ(panel.Memo(), (Lines{"waveform: SIN", "Amplitude: 2v", "Read failed"}));
    EXPECT_EQ(panel.Received().back(), "SOUR2:VOLT:OFFS?\n");
    panel.Click("btnclear");
    EXPECT_EQ(panel.Memo(), Lines());

    panel.Line.AnswerNext({{"Maker,Generator,0,1.0\n"}});
    panel.Line.AnswerNext({{"\r\n"}});
    panel.Click("btnRead");
    EXPECT_EQ(panel.Memo(), Lines{"Read failed"}) << "an empty line is no waveform";

    QScrollBar& place = *panel.Get<QPlainTextEdit>("mmo1").verticalScrollBar();
    while (place.maximum() == 0)
        panel.Click("btnRead");
    place.setValue(0);
    panel.Click("btnRead");
    EXPECT_EQ(place.value(), place.maximum()) << "the new values are in sight, and not the old ones";
}

TEST(MainWindow, AskedInstrumentStaysTheSameWhenAnotherPortIsChosenMeanwhile) {
    Panel panel(u"ENG"_s);
    panel.Click("btn2");
    panel.ShowTab(3);
    panel.Line.OnCommand = [](const QByteArray&, const QByteArray&) { UserInfo.PortNumber = 9; };
    panel.Click("btnRead");
    EXPECT_EQ(panel.Memo().size(), 6u);
    EXPECT_EQ(panel.Memo().back(), "Trigger source: INTernal");

    UserInfo.PortNumber = 3;
    const std::string before = panel.Status(Connection);
    panel.Click("btn1");
    EXPECT_EQ(panel.Status(Connection), before) << "nobody has asked the instrument on the new port";
}

TEST(MainWindow, SpeaksEnglish) {
    Panel panel(u"ENG"_s);
    EXPECT_EQ(panel.Get<QToolButton>("btn1").text(), u"Inspection equipment");
    EXPECT_EQ(panel.Get<QTabWidget>("pgc1").tabText(3), u"Pulse train signal source");
    EXPECT_EQ(panel.Get<QComboBox>("cb_bx").currentText(), u"SINesoid");
    EXPECT_EQ(panel.Get<QComboBox>("cb_ryb").itemText(2), u"ATTAlt");
    EXPECT_EQ(panel.Get<QLineEdit>("edt10").toolTip(), u"范围(1~65535),溢出按极值计算");
    panel.Click("btn2");
    panel.ShowTab(1);
    panel.Click("btn2_1");
    EXPECT_EQ(panel.Boxes, Lines{"prompt: Effective value of amplitude[2mV~20V]"});
}

TEST(MainWindow, ShowsOnlyWhatTheChoiceNeeds) {
    Panel panel;
    panel.Click("btn2");
    panel.ShowTab(1);
    const struct {
        QString Waveform;
        bool Arbitrary, DutyCycle;
    } cases[] = {
        {u"任意波"_s, true, false}, {u"方波"_s, false, true}, {u"脉冲波"_s, false, true}, {u"噪声"_s, false, false}};
    for (const auto& one : cases) {
        panel.Choose("cb_bx", one.Waveform);
        EXPECT_EQ(panel.Get("cb_ryb").isVisible(), one.Arbitrary);
        EXPECT_EQ(panel.Get("zkb_2").isVisible(), one.DutyCycle);
    }
    EXPECT_TRUE(panel.Get("rb7").isVisible());

    panel.ShowTab(3);
    EXPECT_FALSE(panel.Get("rb7").isVisible());
    EXPECT_TRUE(panel.Get("Btn4_2").isVisible()) << "until a source is chosen";
    panel.Choose("cb_cfy", u"外部源"_s);
    EXPECT_FALSE(panel.Get("Btn4_2").isVisible());
    panel.Choose("cb_cfy", u"手动触发"_s);
    panel.Line.AnswerNext({{"OK\n"}});
    panel.Line.AnswerNext({{"OK\n"}});
    panel.Click("Btn4_2");
    const Lines received = panel.Received();
    EXPECT_EQ(Lines(received.end() - 2, received.end()), (Lines{"KEY KEY_OK\n", "KEY K_TRIG\n"}));
}

TEST(MainWindow, FieldsTakeOnlyTheirCharacters) {
    Panel panel;
    panel.Click("btn2");
    const struct {
        const char* Edit;
        int Tab;
        QStringView Taken;
    } cases[] = {{"edt1", 0, u"-1.5"}, {"edt13", 1, u"1.5"}, {"edt14", 2, u"-1.5"}, {"edt10", 3, u"15"}};
    for (const auto& [name, tab, taken] : cases) {
        panel.ShowTab(tab);
        panel.Type(name, u"x-1 .5e"_s);
        auto& edit = panel.Get<QLineEdit>(name);
        EXPECT_EQ(edit.text(), taken) << name;

        TypeKey(edit, Qt::Key_unknown, {}, u"😀"_s);
        EXPECT_EQ(edit.text(), taken) << name;

        edit.clear();
        QInputMethodEvent composed;
        composed.setCommitString(u"负－1。５"_s);
        QApplication::sendEvent(&edit, &composed);
        EXPECT_EQ(edit.text(), taken) << name << " from an input method";

        for (const QString& keys : {u"－１。5"_s, u"-١٫٥"_s}) {
            edit.clear();
            for (const QChar character : keys)
                TypeKey(edit, Qt::Key_unknown, {}, character);
            EXPECT_EQ(edit.text(), taken) << name << " from full-width and Arabic keys";
        }
    }
}

TEST(MainWindow, ACommaNeverMakesAnotherNumber) {
    Panel panel;
    panel.Click("btn2");
    panel.Choose("cbb5", u"mV"_s);
    const struct {
        const char *Locale, *Typed, *Shown, *Sent;  // none: it is refused
    } cases[] = {{"de_DE", "0,5", "0.5", "0.0005"},     {"de_DE", "0.5", "0.5", "0.0005"},
                 {"en_US", "1,500", "1,500", "1.5000"}, {"en_US", "0,5", "0,5", nullptr},
                 {"zh_CN", "1，5", "1,5", nullptr},     {"de_CH", "1,500", "1,500", nullptr}};
    for (const auto& [locale, typed, shown, sent] : cases) {
        SCOPED_TRACE(testing::Message() << locale << ' ' << typed);
        SetLocaleForTests(QString::fromUtf8(locale));
        panel.Type("edt1", QString::fromUtf8(typed));
        EXPECT_EQ(panel.Get<QLineEdit>("edt1").text(), QString::fromUtf8(shown));
        const std::size_t before = panel.Received().size();
        panel.Click("btn1_1");
        const Lines received = panel.Received();
        EXPECT_EQ(std::exchange(panel.Boxes, {}), sent ? Lines() : Lines{"error"});
        ASSERT_EQ(received.size() - before, sent ? 4u : 0u);
        if (sent)
            EXPECT_EQ(received[before + 2], "SOUR1:VOLT:OFFS " + std::string(sent) + '\n');
    }
    SetLocaleForTests({});
}

TEST(MainWindow, LongNumbersShowTheirFirstDigits) {
    Panel panel;
    panel.Click("btn2");
    panel.Type("edt1", u"1.23456789012345678901234567890123456789"_s);
    TypeKey(*panel.Window, Qt::Key_Return);
    EXPECT_EQ(panel.Get<QLineEdit>("edt1").cursorPosition(), 40) << "there is more to type";
    panel.Click("btn1_1");
    EXPECT_EQ(panel.Get<QLineEdit>("edt1").cursorPosition(), 0);
}

TEST(MainWindow, TypingGoesOnWhereItWas) {
    Panel panel;
    panel.Click("btn2");
    auto& menus = panel.Get<QMenuBar>("mm1");
    const struct {
        const char* Meanwhile;
        std::function<void()> Act;
    } cases[] = {{"a menu",
                  [&] {
                      ClickMouse(menus, menus.actionGeometry(menus.actions().front()).center());
                      ASSERT_TRUE(QApplication::activePopupWidget());
                      TypeKey(*QApplication::activePopupWidget(), Qt::Key_Escape);
                      TypeKey(*panel.Window, Qt::Key_Escape);
                  }},
                 {"the port dialog",
                  [&] {
                      QTimer::singleShot(0, panel.Window.get(), [] { QApplication::activeModalWidget()->close(); });
                      TypeKey(*panel.Window, Qt::Key_F1);
                      ShowActive(*panel.Window);
                  }},
                 {"a look at another tab", [&] {
                      panel.ShowTab(1);
                      panel.ShowTab(0);
                  }}};
    for (const auto& [meanwhile, act] : cases) {
        panel.Type("edt1", u"2."_s);
        act();
        TypeKey(*panel.Window, Qt::Key_5, {}, u"5"_s);
        EXPECT_EQ(panel.Get<QLineEdit>("edt1").text(), u"2.5") << meanwhile;
    }
}

TEST(MainWindow, ALetterFindsTheUnitThatIsWrittenWithIt) {
    Panel panel;
    panel.Click("btn2");
    panel.ShowTab(1);
    auto& units = panel.Get<QComboBox>("cbb7");
    units.setFocus();
    for (int from = 0; from < units.count(); ++from)
        for (const auto& [letter, found] : {std::pair{u"M"_s, u"MHz"_s}, {u"m"_s, u"mHz"_s}, {u"K"_s, u"kHz"_s}}) {
            units.view()->keyboardSearch({});  // ends the search by the letter before
            units.setCurrentIndex(from);
            TypeKey(*panel.Window, letter.toUpper().front().unicode(), {}, letter);
            EXPECT_EQ(units.currentText(), found) << letter.toStdString() << " from item " << from;
        }
}

TEST(MainWindow, StatusBarStaysInSightOnALowScreen) {
    static int TitleBar;
    TitleBar = 279;  // leaves about as much as one of 20 on a screen of 800 at 150 %
    struct HighTitleBars : QProxyStyle {
        int pixelMetric(PixelMetric metric, const QStyleOption* option, const QWidget* widget) const override {
            return metric == PM_TitleBarHeight ? TitleBar : QProxyStyle::pixelMetric(metric, option, widget);
        }
    };
    Panel panel;
    const int height = panel.Window->height();
    QApplication::setStyle(new HighTitleBars);
    const auto tell_of_screen = [&] {
        panel.Window->screen()->availableGeometryChanged({});
        QApplication::processEvents();
    };
    for (const bool is_open_already : {true, false}) {
        if (is_open_already)
            tell_of_screen();
        else
            panel.Window = std::make_unique<TFrmMain>();
        ShowActive(*panel.Window);
        EXPECT_LE(panel.Window->height() + TitleBar, panel.Window->screen()->availableGeometry().height());
        EXPECT_TRUE(panel.Get("grp12").rect().contains(panel.Get("btnclear").geometry()));
        EXPECT_GT(panel.Get("btnRead").geometry().top(), panel.Get("rb7").parentWidget()->geometry().bottom());
        EXPECT_GT(panel.Get("btnRead").geometry().left(), panel.Get("mmo1").geometry().right());
    }
    TitleBar = 450;  // at 200 %
    tell_of_screen();
    EXPECT_LE(panel.Window->height() + TitleBar, panel.Window->screen()->availableGeometry().height());
    EXPECT_EQ(panel.Get("stat1").visibleRegion().boundingRect().height(), panel.Get("stat1").height());
    QApplication::setStyle(new QProxyStyle);
    tell_of_screen();
    EXPECT_EQ(panel.Window->height(), height);
}

TEST(MainWindow, LooksTheSameWhenAThemeComesLate) {
    Panel panel;
    const QFont font = panel.Get("btn1").font();
    QFont large = font;
    large.setPixelSize(20);
    const QColor ground = panel.Window->palette().color(QPalette::Window);
    QApplication::setPalette(Qt::black);
    EXPECT_EQ(panel.Window->palette().color(QPalette::Window), ground);
    for (const char* controls : {"", "QToolButton"}) {
        QApplication::setFont(large, *controls ? controls : nullptr);
        EXPECT_EQ(panel.Get("btn1").font().toString().toStdString(), font.toString().toStdString()) << controls;
    }
}

TEST(MainWindow, ClosesWhenTheInstrumentIsFreeAndGivesItBack) {
    Panel panel;
    panel.Line.AnswerNext({});
    QTimer::singleShot(100, [&] {
        EXPECT_FALSE(panel.Window->close());
        EXPECT_FALSE(panel.Window->close());
        panel.Click("btn2");  // comes too late
    });
    panel.Click("btn1");
    EXPECT_FALSE(panel.Window->isVisible());
    EXPECT_EQ(panel.Received(), (Lines{"*IDN?\n", "SYSTem:LOCal\n"}));
}

}  // namespace

}  // namespace kwv

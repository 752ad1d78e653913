#include "app/start.h"
#include "serial/port_error.h"
#include "tests/app/panel.h"
#include "tests/i18n/catalogs.h"

#include <csignal>
#include <cstring>
#include <gtest/gtest.h>

namespace kwv {

TEST(Start, RunsUntilTheWindowIsClosed) {
    InstrumentOnCom3 instrument;
    IniWriteString(u"config.ini"_s, u"Language Info"_s, u"language"_s, u"ENG"_s);
    QTimer::singleShot(0, [] {
        QWidget* window = nullptr;
        for (QWidget* widget : QApplication::topLevelWidgets())
            if (dynamic_cast<TFrmMain*>(widget))
                window = widget;
        ASSERT_TRUE(window);
        EXPECT_EQ(window->windowTitle(), u"KWV [1.0.0.0]");
        EXPECT_EQ(window->findChild<QTabWidget*>()->tabText(0), u"DC signal source");
        window->close();
    });
    EXPECT_EQ(RunPanel(AppPath), 0);
    EXPECT_EQ(instrument.Received(), Lines{"SYSTem:LOCal\n"});
}

TEST(Start, GivesTheInstrumentBackWhenTheSessionEnds) {
    for (const int signal : {SIGTERM, SIGINT, SIGHUP}) {
        InstrumentOnCom3 instrument;
        QTimer::singleShot(0, [&] {
            QTimer::singleShot(0, [&] {
                EXPECT_TRUE(QApplication::activeModalWidget());
                std::raise(signal);
            });
            for (QWidget* widget : QApplication::topLevelWidgets())
                if (dynamic_cast<TFrmMain*>(widget))
                    widget->findChild<QAction*>(u"N01"_s)->trigger();
        });
        EXPECT_EQ(RunPanel(AppPath), 0);
        EXPECT_EQ(instrument.Received(), Lines{"SYSTem:LOCal\n"}) << strsignal(signal);
    }
}

TEST(Start, TranslatesByTheCatalogBesideTheProgram) {
    InstrumentOnCom3 instrument;
    const QByteArray language = qgetenv("LANG");
    qputenv("LANG", "de_DE.UTF-8");
    WriteFile(CatalogPath(AppPath, u"de"_s), CatalogFile({{"Unable to open com port", "Der Anschluss ist nicht da"}}));
    QString text;
    QTimer::singleShot(0, [&] {
        text = ComErrorMessage(1);
        for (QWidget* widget : QApplication::topLevelWidgets())
            widget->close();
    });
    EXPECT_EQ(RunPanel(AppPath), 0);
    EXPECT_EQ(text, u"Der Anschluss ist nicht da");
    qputenv("LANG", language);
}

TEST(Start, FailureIsOneLineAndAnExitCode) {
    const QTemporaryDir folder;
    QDir(folder.path()).mkdir(u"config.ini"_s);  // can't be read as a file
    ::testing::internal::CaptureStderr();
    EXPECT_EQ(RunPanel(folder.path()), 1);
    const std::string message = ::testing::internal::GetCapturedStderr();
    EXPECT_THAT(message, ::testing::MatchesRegex("KWV can't start: .+config.ini.*\n"));
}

}  // namespace kwv

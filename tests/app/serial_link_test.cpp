#include "app/serial_link.h"

#include "tests/app/instrument_on_com3.h"
#include "tests/support/tenths.h"

#include <QDeadlineTimer>
#include <ctime>
#include <fcntl.h>
#include <gtest/gtest.h>
#include <pty.h>
#include <unistd.h>

namespace kwv {

using namespace std::chrono_literals;

namespace {

const QString Query = u"SOUR1:VOLT?"_s;

TEST(SerialLink, SendsOneLineAndReadsOne) {
    InstrumentOnCom3 instrument;
    QFile::remove(AppPath + u"config.ini"_s);  // the port means the same device until the program ends
    const CommandResult result = SendLoggedCommand(u"*IDN?"_s, true);
    EXPECT_TRUE(result.Delivered);
    EXPECT_EQ(result.Reply, u"Simulated two-channel generator");
    EXPECT_EQ(instrument.Received(), Lines{"\x2A\x49\x44\x4E\x3F\x0A"});
    EXPECT_EQ(instrument.Log(u"comm"_s).front(), "send:*IDN?");

    EXPECT_TRUE(SendLoggedCommand(u"SOUR2:VOLT 0.101"_s).Delivered);
    EXPECT_EQ(SendLoggedCommand(u"SOURce2:VOLTage?"_s, true).Reply, u"1.0100000000000e-01");
}

TEST(SerialLink, LogsAllThatHasComeSoFar) {
    InstrumentOnCom3 instrument;
    instrument.Line.AnswerNext({{"3.0"}, {"0000e+0"}, {"0\n"}});
    EXPECT_EQ(SendLoggedCommand(Query, true).Reply, u"3.00000e+00");
    EXPECT_EQ(instrument.Log(u"comm"_s), (Lines{"send:SOUR1:VOLT?", "rece:332E30", "rece:332E3030303030652B30",
                                                "rece:332E3030303030652B30300A", "rece:3.00000e+00"}));

    instrument.Line.AnswerNext({{"two\nlines\r\n"}});
    EXPECT_EQ(SendCommand(3, Query, true).Reply, u"two\nlines\r") << "only the last line feed is no part of it";

    const QByteArray kilobyte(1024, 'x');
    instrument.Line.AnswerNext({{kilobyte}, {kilobyte}, {kilobyte}});  // and no end
    EXPECT_EQ(SendCommand(3, Query, true).Reply, QString());
    const Lines log = instrument.Log(u"comm"_s);
    EXPECT_EQ(log.back(), "rece:and 2048 more bytes");
    EXPECT_EQ(log.size(), 9u);
}

TEST(SerialLink, SilenceTakesOneSecondAndHardlyAnyWork) {
    InstrumentOnCom3 instrument;
    instrument.Line.AnswerNext({});
    const Tenths time;
    int events = 0;
    for (auto after = 100ms; after < 1s; after += 100ms)
        QTimer::singleShot(after, Qt::PreciseTimer, [&] { ++events; });

    const QDeadlineTimer second(1s, Qt::PreciseTimer);
    const std::clock_t work_before = std::clock();
    const CommandResult result = SendCommand(3, Query, true);
    EXPECT_LT(double(std::clock() - work_before) / CLOCKS_PER_SEC, 0.05);
    EXPECT_TRUE(result.Delivered);
    EXPECT_EQ(result.Reply, QString());
    EXPECT_TRUE(second.hasExpired());
    EXPECT_LE(time.Passed(), 12);
    EXPECT_EQ(events, 9) << "the window lives all the while";
}

TEST(SerialLink, SecondCommandDuringAWaitFailsAtOnce) {
    InstrumentOnCom3 instrument;
    instrument.Line.AnswerNext({{.Bytes = "1\n", .After = 200}});
    CommandResult second{.Delivered = true, .Reply = {}};
    QTimer click;
    click.setSingleShot(true);
    QObject::connect(&click, &QTimer::timeout, [&] { second = SendCommand(3, u"SECOND?"_s, true); });
    click.start(50);
    EXPECT_EQ(SendCommand(3, Query, true).Reply, u"1") << "the first one isn't disturbed";
    EXPECT_FALSE(second.Delivered);
    EXPECT_EQ(instrument.Log(u"COMM"_s), Lines{"send bad."});
    EXPECT_EQ(instrument.Received(), Lines{"SOUR1:VOLT?\n"});
}

TEST(SerialLink, ABoxThatOpensDuringAWaitDoesNotHoldThePort) {
    InstrumentOnCom3 instrument;
    instrument.Line.AnswerNext({{.Bytes = "1\n", .After = 100}});
    CommandResult meanwhile;
    QTimer::singleShot(50ms, [&] {  // it stays open until the port is free
        for (const QDeadlineTimer until(5s); !meanwhile.Delivered && !until.hasExpired(); Delay(10))
            meanwhile = SendCommand(3, u"SOUR1:FUNC?"_s, true);
    });
    EXPECT_EQ(SendCommand(3, Query, true).Reply, u"1");
    EXPECT_EQ(meanwhile.Reply, u"SIN");
}

// Each way in which an instrument can be late, and the next question gets its own answer.
TEST(SerialLink, LateAnswersAreNotMixedUp) {
    InstrumentOnCom3 instrument;
    const QString waveform = u"SOUR1:FUNC?"_s;
    instrument.Line.AnswerNext({{"12"}, {.Bytes = "34\n", .After = 1050}});
    EXPECT_EQ(SendCommand(3, Query, true).Reply, QString()) << "half a number is none";
    EXPECT_EQ(SendCommand(3, waveform, true).Reply, u"SIN") << "the rest belongs to the first question";

    instrument.Line.AnswerNext({{.Bytes = "offset\n", .After = 1500}});
    instrument.Line.AnswerNext({{.Bytes = "amplitude\n", .After = 1500}});
    EXPECT_EQ(SendCommand(3, u"SOUR1:VOLT:OFFS?"_s, true).Reply, QString());
    EXPECT_EQ(SendCommand(3, Query, true).Reply, QString()) << "it got the offset, and nothing after that";
    EXPECT_EQ(SendCommand(3, waveform, true).Reply, u"SIN");
}

TEST(SerialLink, LateAnswersToKeysAreNotReadAsValues) {
    for (const int late : {2300, 1200}) {  // behind the second key, and behind the first
        InstrumentOnCom3 instrument;
        instrument.Line.AnswerNext({{.Bytes = "first\n", .After = late}});
        instrument.Line.AnswerNext({{"second\n"}});
        SendCommand(3, u"KEY KEY_OK"_s, true);
        SendCommand(3, u"KEY K_TRIG"_s, true);
        EXPECT_EQ(SendCommand(3, u"SOUR1:FUNC?"_s, true).Reply, u"SIN") << late;
    }
}

TEST(SerialLink, OnlyTheNextQuestionGoesOutAgain) {
    InstrumentOnCom3 instrument;
    const auto ask = [&](std::initializer_list<const char*> commands) {
        const std::size_t before = instrument.Received().size();
        for (const char* const command : commands)
            SendCommand(3, QString::fromLatin1(command), true);
        const Lines received = instrument.Received();
        return Lines(received.begin() + std::ptrdiff_t(before), received.end());
    };
    EXPECT_EQ(ask({"KEY KEY_OK", "KEY K_TRIG", "SOUR1:VOLT?", "KEY K_TRIG", "*IDN?", "SOUR1:FUNC?"}),
              (Lines{"KEY KEY_OK\n", "KEY K_TRIG\n", "SOUR1:VOLT?\n", "KEY K_TRIG\n", "*IDN?\n", "SOUR1:FUNC?\n"}))
        << "pressed keys needn't be answered";
    instrument.Line.AnswerNext({});
    EXPECT_EQ(ask({"*IDN?", "SOUR1:VOLT?", "SOUR1:FUNC?", "SOUR1:VOLT?"}),
              (Lines{"*IDN?\n", "SOUR1:VOLT?\n", "SOUR1:VOLT?\n", "SOUR1:FUNC?\n", "SOUR1:VOLT?\n"}));
}

TEST(SerialLink, HalfACommandDoesNotSpoilTheNextOne) {
    InstrumentOnCom3 instrument;
    char name[64];
    int far_end = -1, near_end = -1;
    ASSERT_EQ(openpty(&far_end, &near_end, name, nullptr, nullptr), 0);
    ASSERT_TRUE(QFile::link(QString::fromLatin1(name), PortLinks + u"/com4"_s));
    EXPECT_FALSE(SendCommand(4, QString(1'000'000, u'x'), false).Delivered);

    fcntl(far_end, F_SETFL, O_NONBLOCK);
    QByteArray received(1'000'000, 0);
    while (read(far_end, received.data(), received.size()) > 0)
        continue;
    EXPECT_TRUE(SendCommand(4, Query, false).Delivered);
    received.truncate(read(far_end, received.data(), received.size()));
    EXPECT_EQ(received, "\nSOUR1:VOLT?\n");
    close(near_end);
    close(far_end);
}

TEST(SerialLink, UnpluggedInTheMiddleOfAReply) {
    InstrumentOnCom3 instrument;
    instrument.Line.AnswerNext({{"3.0"}, {.HangUp = true}});
    const Tenths time;
    const CommandResult result = SendCommand(3, Query, true);
    EXPECT_LT(time.Passed(), 9);
    EXPECT_TRUE(result.Delivered);
    EXPECT_EQ(result.Reply, QString());

    EXPECT_FALSE(SendCommand(3, Query, true).Delivered);
    EXPECT_FALSE(SendCommand(0, Query, true).Delivered) << "no port is chosen";
    EXPECT_EQ(instrument.Log(u"COMM"_s), (Lines{"send bad.", "send bad."}));
}

TEST(SimulatedInstrument, TakesOverTheNameOfAnotherButNoRealDevice) {
    const QTemporaryDir folder;
    const QString link = folder.filePath(u"com3"_s);
    auto first = std::make_unique<InstrumentLine>();
    first->LinkAs(link);
    {
        InstrumentLine second;
        second.LinkAs(link);
        first.reset();
        EXPECT_EQ(QFile::symLinkTarget(link), second.Device());
    }
    EXPECT_TRUE(QFileInfo(link).isSymLink()) << "the number falls to no other device";
    EXPECT_FALSE(QFileInfo::exists(link));

    QFile::remove(link);
    QFile::link(u"/dev/null"_s, link);
    EXPECT_THROW(InstrumentLine().LinkAs(link), Exception);
}

}  // namespace

}  // namespace kwv

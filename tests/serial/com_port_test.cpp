#include "platform/base/change_lock.h"
#include "platform/objects/object_text.h"
#include "tests/serial/port_on_terminal.h"

#include <QTemporaryDir>
#include <unistd.h>

namespace kwv {

namespace {

using namespace std::chrono_literals;

using ComPort = PortOnTerminal;

int CodeOf(const std::function<void()>& work) {
    try {
        work();
    } catch (const EComPort& error) {
        return error.Code;
    }
    return 0;
}

TEST_F(ComPort, CountsWhatArrivesWhileItsEventWaitsForTheLoop) {
    int announced = 0;
    Port->OnRxChar = [&](TPersistent&, int count) { announced = count; };
    Port->Open();
    for (const int expected : {5, 10}) {
        Send("12345");
        const QDeadlineTimer until(20s);
        while (Port->QueuedInputCount() < expected && !until.hasExpired())
            QThread::msleep(10);
        EXPECT_EQ(Port->QueuedInputCount(), expected);
    }
    EXPECT_TRUE(Await([&] { return announced == 10; }));
}

TEST_F(ComPort, SetsTheDeviceAtOnce) {
    termios device;
    Port->SetBaudRate(br115200);
    Port->SetStopBits(sbTwoStopBits);
    Port->SetFlowControl({.XonXoffOut = true, .XonXoffIn = true, .XonChar = 5, .XoffChar = 6});
    Port->Open();
    tcgetattr(NearEnd, &device);
    EXPECT_EQ(cfgetospeed(&device), speed_t(B115200));
    EXPECT_EQ(device.c_cflag & (CSTOPB | CRTSCTS), tcflag_t(CSTOPB));
    EXPECT_EQ(device.c_iflag, tcflag_t(IGNBRK | IXON | IXOFF));
    EXPECT_EQ(device.c_cc[VSTART], 5);
    EXPECT_EQ(device.c_cc[VSTOP], 6);

    {
        const Updating updating(*Port);
        Port->SetStopBits(sbOneStopBit);
        tcgetattr(NearEnd, &device);
        EXPECT_TRUE(device.c_cflag & CSTOPB);
    }
    tcgetattr(NearEnd, &device);
    EXPECT_FALSE(device.c_cflag & CSTOPB);
    TComFlowControl flow;
    flow.SetFlowControl(fcHardware);
    Port->SetFlowControl(flow);
    tcgetattr(NearEnd, &device);
    EXPECT_EQ(device.c_cflag & (CSTOPB | CRTSCTS), tcflag_t(CRTSCTS));

    Port->SetBaudRate(br128000);  // no constant of the system's stands for this one
    tcgetattr(NearEnd, &device);
    EXPECT_EQ(cfgetospeed(&device), speed_t(CBAUDEX));
}

TEST_F(ComPort, StaysClosedWithSettingsThatTheDeviceCannotHave) {
    const std::pair<int, std::function<void(TComPort&)>> rows[] = {
        {9, [](TComPort& port) { port.SetBuffer({.InputSize = -3}); }},
        {7, [](TComPort& port) { port.SetStopBits(sbOne5StopBits); }},
        {7, [](TComPort& port) { port.SetFlowControl({.OutDSRFlow = true}); }},
        {7,
         [](TComPort& port) {
             port.SetBaudRate(brCustom);
             port.SetCustomBaudRate(0);
         }},
        {1, [](TComPort& port) { port.SetPort(u"/dev/missing"_s); }},
    };
    for (const auto& [code, set] : rows) {
        const auto port = MakeOwned<TComPort>();
        port->SetPort(Port->Port());
        set(*port);
        EXPECT_EQ(CodeOf([&] { port->Open(); }), code);
        EXPECT_FALSE(port->Connected());
        EXPECT_EQ(port->Handle(), -1);
        EXPECT_EQ(CodeOf([&] { port->Signals(); }), 11);
    }
    Port->Open();
    const auto another = MakeOwned<TComPort>();
    another->SetPort(Port->Port());
    EXPECT_EQ(CodeOf([&] { another->Open(); }), 1) << "the device is held";
}

TEST_F(ComPort, KeepsItsSyncMethodWhileOpen) {
    Port->Open();
    EXPECT_EQ(CodeOf([this] { Port->SetSyncMethod(smNone); }), 14);
    EXPECT_EQ(Port->SyncMethod(), smThreadSync);
    Port->Close();
    Port->SetSyncMethod(smNone);
    EXPECT_EQ(Port->SyncMethod(), smNone);
    EXPECT_EQ(Port->Handle(), -1);
}

TEST_F(ComPort, FollowsItsName) {
    const QTemporaryDir links;
    QFile::link(Port->Port(), links.filePath(u"com7"_s));
    std::string told;
    Port->OnAfterOpen = [&](TPersistent&) { told += "open "; };
    Port->OnAfterClose = [&](TPersistent&) { told += "closed "; };
    Port->Open();
    Port->PortLinks = links.path();
    Port->SetPort(u"COM7"_s);
    EXPECT_TRUE(Port->Connected());
    EXPECT_THROW(Port->SetPort(u"COM8"_s), EComPort);
    EXPECT_FALSE(Port->Connected());
    EXPECT_EQ(told, "open closed open closed ");
}

TEST_F(ComPort, OpensWhenItsFormIsLoaded) {
    Port->SetEventChar('\r');
    Port->SetDataBits(dbSeven);  // a terminal does without, each time
    Port->SetParity({.Bits = prOdd});
    Port->SetTimeouts({.ReadTotalConstant = 500});
    Port->Open();
    const QString form = WriteComponent(*Port);
    EXPECT_TRUE(form.contains(u"  Connected = True\n  BaudRate = br9600\n")) << form.toStdString();
    EXPECT_TRUE(form.contains(u"  EventChar = #13\n  Events = [evRxChar, evTxEmpty, "));
    EXPECT_TRUE(form.contains(u"  Timeouts.ReadTotalConstant = 500\n"));
    Port->Close();

    const auto loaded = MakeOwned<TComPort>();
    ReadComponent(form, *loaded);
    EXPECT_TRUE(loaded->Connected());
    EXPECT_EQ(loaded->EventChar(), '\r');

    QString reported;
    const ExceptionHandler before = SetExceptionHandler([&](const QString& message) { reported = message; });
    const auto second = MakeOwned<TComPort>();
    ReadComponent(form, *second);  // the first one has the device
    SetExceptionHandler(before);
    EXPECT_FALSE(second->Connected());
    const int code = geteuid() == 0 ? EAGAIN : EBUSY;  // root may open a busy device, and is stopped by its lock
    EXPECT_EQ(reported, ComErrorMessage(1) + u" (win error code: %1)"_s.arg(code));
}

TEST_F(ComPort, ReadsAsLongAsTimeoutsSay) {
    const int threads = ThreadCount();
    Port->Events = {};  // the bytes come straight from the device
    Port->Open();
    EXPECT_EQ(ThreadCount(), threads);
    EXPECT_EQ(ReadAll(), "");
    Send("12345");
    EXPECT_EQ(Port->QueuedInputCount(), 5);
    EXPECT_EQ(ReadAll(), "12345");

    const auto read_two = [this](const TComTimeouts& timeouts, const QByteArray& sent) {
        Port->SetTimeouts(timeouts);
        std::thread sender([&] {
            for (const char byte : sent) {
                QThread::msleep(20);  // the read has to wait for it
                Send({&byte, 1});
            }
        });
        char bytes[2];
        const int count = Port->Read(bytes, 2);
        sender.join();
        return count;
    };
    EXPECT_EQ(read_two({.ReadInterval = 0}, "ab"), 2) << "no end";
    EXPECT_EQ(read_two({.ReadInterval = 5}, "a"), 1);
    EXPECT_EQ(read_two({.ReadTotalMultiplier = 5, .ReadTotalConstant = 10}, ""), 0);
    constexpr int Hour = 3'600'000;
    EXPECT_EQ(read_two({.ReadTotalMultiplier = -1, .ReadTotalConstant = Hour}, "a"), 1) << "the first byte is enough";
}

TEST_F(ComPort, FinishesWhatWasBegun) {
    TComPortLink link;
    QByteArray sent;
    link.DataSent = [&](TCustomComPort&, const char* buffer, int count) { sent.append(buffer, count); };
    Port->Links.emplace_back(link);
    bool is_empty = false;
    Port->OnTxEmpty = [&](TPersistent&) { is_empty = true; };
    Port->SetTimeouts({.ReadTotalConstant = 5000});
    Port->Open();

    EXPECT_EQ(Port->Write("*IDN?\n"), 6);
    EXPECT_EQ(Received(), "*IDN?\n");
    EXPECT_EQ(sent, "*IDN?\n");
    EXPECT_TRUE(Await([&] { return is_empty; }));

    char answer[4];
    TAsyncRecord read;
    Port->StartOverlappedRead(answer, 4, &read);
    Send("answer");
    EXPECT_EQ(Port->AwaitOverlapped(&read), 4);
    EXPECT_EQ(QByteArray(answer, 4), "answ");

    std::thread canceller([this] {
        QThread::msleep(20);
        Port->CancelAllOverlapped();
    });
    char many[100];
    EXPECT_EQ(CodeOf([&] { Port->Read(many, 100); }), 3);
    canceller.join();
    EXPECT_EQ(CodeOf([&] { Port->AwaitOverlapped(nullptr); }), 4);
}

TEST_F(ComPort, TellsLinksOnlyWhatWasSent) {
    TComPortLink link;
    int sent = 0;
    link.DataSent = [&](TCustomComPort&, const char*, int count) { sent = count; };
    Port->Links.emplace_back(link);
    Port->SetTimeouts({.WriteTotalMultiplier = 0, .WriteTotalConstant = 50});
    Port->Open();
    TAsyncRecord write;
    write.Data = QByteArray(1'000'000, 'x');  // nobody takes so much
    EXPECT_LT(Port->AwaitOverlapped(&write), write.Data.size());
    EXPECT_EQ(sent, write.Done);
    Port->Close();
    qsizetype arrived = 0;
    while (arrived < sent)
        arrived += Received().size();
    EXPECT_EQ(arrived, sent);

    Port->Open();
    HangUp();
    TAsyncRecord last;
    EXPECT_EQ(CodeOf([&] { Port->AwaitOverlapped(&last); }), 2) << "what the driver still had is lost";
}

TEST_F(ComPort, WritesALongTextToADeviceThatEchoes) {
    const QByteArray text(500'000, 'x');  // no driver holds so much
    qsizetype echoed = 0;
    Port->SetTriggersOnRxChar(false);
    Port->OnRxBuf = [&](TPersistent&, const char*, int count) {
        EXPECT_LE(count, Port->Buffer().InputSize);
        echoed += count;
    };
    Port->SetTimeouts({.WriteTotalMultiplier = 0, .WriteTotalConstant = 60'000});
    Port->Open();
    std::thread device([&] {
        for (qsizetype taken = 0; taken < text.size();) {
            const QByteArray bytes = Received();
            taken += bytes.size();
            Send(bytes);
        }
    });
    EXPECT_EQ(Port->Write(text), text.size());
    EXPECT_TRUE(Await([&] { return echoed == text.size(); })) << echoed;
    device.join();
}

TEST_F(ComPort, TellsThatItsDeviceIsGone) {
    Port->Open();
    Send("12");
    EXPECT_TRUE(Await([&] { return Port->QueuedInputCount() == 2; }));
    HangUp();
    EXPECT_EQ(CodeOf([&] { Port->Signals(); }), 11);
    EXPECT_EQ(Port->QueuedInputCount(), 2) << "these had come before";
    EXPECT_EQ(ReadAll(), "12");
    EXPECT_EQ(CodeOf([&] { Port->QueuedInputCount(); }), 10);
}

TEST_F(ComPort, LetsNobodyWaitOnceItIsClosed) {
    ComLine line(Port->Port());
    line.SetTimeouts({.ReadInterval = 0, .WriteTotalMultiplier = 0, .WriteTotalConstant = 0});
    line.Close();
    char byte;
    TAsyncRecord read, write;
    read.Buffer = &byte;
    read.Size = 1;
    write.Data = "1";
    EXPECT_EQ(CodeOf([&] { line.FinishRead(read); }), 3);
    EXPECT_EQ(CodeOf([&] { line.Write(write); }), 2);
}

}  // namespace

}  // namespace kwv

// What a port tells while it is open, by each of its three ways.
#include "tests/serial/port_on_terminal.h"

#include <atomic>
#include <ctime>
#include <random>

namespace kwv {

namespace {

class ComPortEvents : public PortOnTerminal, public ::testing::WithParamInterface<TSyncMethod> {
protected:
    ComPortEvents() { Port->SetSyncMethod(GetParam()); }

    bool IsOnRightThread() const {
        return (QThread::currentThread() == qApp->thread()) == (Port->SyncMethod() != smNone);
    }
};

INSTANTIATE_TEST_SUITE_P(By, ComPortEvents, ::testing::Values(smThreadSync, smWindowSync, smNone),
                         [](const auto& method) { return NamesOf<TSyncMethod>::Names[method.param]; });

TEST_P(ComPortEvents, CountWhatCameInAndLeaveItThere) {
    std::atomic<int> counted = 0;
    Port->OnRxChar = [&](TPersistent&, int count) {
        EXPECT_TRUE(IsOnRightThread());
        counted = count;
    };
    Port->Open();
    Send("12345");
    EXPECT_TRUE(Await([&] { return counted > 0; }));
    EXPECT_EQ(counted, 5);
    EXPECT_EQ(Port->QueuedInputCount(), 5);
    EXPECT_EQ(ReadAll(), "12345");
}

TEST_P(ComPortEvents, BringTheBytesThemselves) {
    std::string told;
    std::atomic<bool> is_over = false;
    Port->SetTriggersOnRxChar(false);
    Port->OnRxChar = [&](TPersistent&, int) { told += "count "; };
    Port->OnRxBuf = [&](TPersistent&, const char* buffer, int count) {
        told += std::string(buffer, count);
        is_over = true;
    };
    Port->Open();
    Send("12345");
    EXPECT_TRUE(Await([&] { return is_over.load(); }));
    Port->Close();
    EXPECT_EQ(told, "12345");
}

TEST_P(ComPortEvents, ArriveInTheirOrderAndLinksHearFirst) {
    std::string told;
    std::atomic<bool> is_over = false;
    TComPortLink link;
    link.ReceiveActivity = [&](TCustomComPort&, bool on) { told += on ? "<" : "> "; };
    link.DataReceived = [&](TCustomComPort&, const char*, int count) { told += "link " + std::to_string(count) + ' '; };
    Port->Links.emplace_back(link);
    Port->HasRxBufLink = true;
    Port->SetEventChar('\n');
    Port->SetBuffer({.InputSize = 10});
    Port->OnRxBuf = [&](TPersistent&, const char*, int count) { told += "port " + std::to_string(count) + ' '; };
    Port->OnRxFlag = [&](TPersistent&) { told += "flag "; };
    Port->OnRx80Full = [&](TPersistent&) {
        told += "80";
        is_over = true;
    };
    Port->Open();
    Send("1234567\n");
    EXPECT_TRUE(Await([&] { return is_over.load(); }));
    Port->Close();
    EXPECT_EQ(told, "<> port 8 link 8 flag 80");
}

TEST_P(ComPortEvents, EndWhenTheOtherEndHangsUp) {
    const int threads = ThreadCount();
    std::atomic<int> errors = 0;
    Port->OnError = [&](TPersistent&, TComErrors reported) { errors = reported.toInt(); };
    Port->Open();
    EXPECT_EQ(ThreadCount(), threads + 1);
    HangUp();
    EXPECT_TRUE(Await([&] { return errors != 0 && ThreadCount() == threads; }));
    EXPECT_EQ(errors, ceIO);
    const std::clock_t start = std::clock();
    QThread::msleep(100);
    EXPECT_LT(std::clock() - start, CLOCKS_PER_SEC / 100) << "nobody is busy";
    Port->Close();
    EXPECT_FALSE(Port->Connected());
}

TEST_P(ComPortEvents, TellOfAHangUpThoughNobodyReads) {
    std::atomic<int> errors = 0;
    Port->OnError = [&](TPersistent&, TComErrors reported) { errors = reported.toInt(); };
    Port->SetBuffer({.InputSize = 4});
    Port->Open();
    Send("12345678");
    EXPECT_TRUE(Await([&] { return Port->QueuedInputCount() == 4; }));
    HangUp();
    EXPECT_TRUE(Await([&] { return errors == ceIO; }));
    EXPECT_EQ(ReadAll(), "1234");
}

TEST_P(ComPortEvents, MayCloseThePortOrOpenItAnew) {
    const int threads = ThreadCount();
    std::string told;
    std::atomic<int> closed = 0;
    Port->OnBeforeClose = [&](TPersistent&) { Port->Close(); };  // it's under way already
    Port->OnRxChar = [&](TPersistent&, int) {
        told += "char ";
        Port->Close();
        if (closed == 0)
            Port->Open();
        ++closed;
    };
    Port->OnRxFlag = [&](TPersistent&) { told += "flag "; };
    Port->SetEventChar('\n');
    Port->Open();
    for (int times = 1; times <= 2; ++times) {
        Send("1\n");
        EXPECT_TRUE(Await([&] { return closed == times; }));
    }
    EXPECT_FALSE(Port->Connected());
    EXPECT_TRUE(Await([&] { return ThreadCount() == threads; }));
    EXPECT_EQ(told, "char char ");
}

TEST_F(PortOnTerminal, IsClosedOrEndedWhileItsEventThreadReconnects) {
    const int threads = ThreadCount();
    for (int i = 0; i < 400; ++i) {
        const auto port = MakeOwned<TComPort>();
        port->SetPort(Port->Port());
        port->SetSyncMethod(smNone);
        port->OnRxChar = [same = port.get()](TPersistent&, int) {
            same->Close();
            same->Open();
        };
        port->Open();
        Send("1");
        QThread::usleep(i);
        if (i % 2 == 0)
            continue;
        port->Close();
        EXPECT_FALSE(port->Connected());
        EXPECT_TRUE(Await([&] { return ThreadCount() == threads; })) << "a handler has opened it again";
    }
}

TEST_P(ComPortEvents, ComeFromAPortThatAnotherThreadOpensAndEnds) {
    const int threads = ThreadCount();
    for (int i = 0; i < 50; ++i) {
        std::atomic<int> told = 0;
        std::atomic<bool> has_ended = false;
        std::thread worker([&] {
            Owned<TComPort> port = MakeOwned<TComPort>();
            port->SetPort(Port->Port());
            port->SetSyncMethod(GetParam());
            port->OnRxChar = [&, same = port.get()](TPersistent&, int) {
                EXPECT_EQ(QThread::currentThread() == qApp->thread(), GetParam() != smNone);
                EXPECT_FALSE(has_ended);
                ++told;
                QThread::usleep(100);
                if (i % 2 == 0)
                    same->Close();
            };
            port->Open();
            Send("1");
            while (told == 0)
                QThread::usleep(10);
            Send("2");
            port.reset();
            has_ended = true;
        });
        EXPECT_TRUE(Await([&] { return has_ended.load(); }));
        worker.join();
    }
    EXPECT_TRUE(Await([&] { return ThreadCount() == threads; }));
}

TEST_P(ComPortEvents, EndBeforeTheirPortDoes) {
    std::atomic<bool> is_through = false;
    Port->OnRxChar = [&](TPersistent&, int) {
        Port->Close();
        QThread::msleep(20);
        is_through = true;
    };
    Port->Open();
    Send("1");
    EXPECT_TRUE(Await([&] { return !Port->Connected(); }));
    Port.reset();
    EXPECT_TRUE(is_through);
}

// Bytes come in, and whoever hears of them in this place closes the port, or ends it.
TEST_P(ComPortEvents, MayEndThePort) {
    QString reported;
    const ExceptionHandler before = SetExceptionHandler([&](const QString& message) { reported += message; });
    const int threads = ThreadCount();
    for (const bool ends : {false, true}) {
        for (int place = 0; place < 5; ++place) {
            Owned<TComPort> port = MakeOwned<TComPort>();
            std::atomic<int> told = 0;
            const auto tell = [&](int here) {
                if (here == place && ends)
                    port.reset();
                else if (here == place)
                    port->Close();
                told += here >= place;
            };
            TComPortLink link;
            link.ReceiveActivity = [&](TCustomComPort&, bool on) { tell(on ? 0 : 1); };
            link.DataReceived = [&](TCustomComPort&, const char*, int) { tell(3); };
            port->Links.emplace_back(link);
            port->HasRxBufLink = true;
            port->OnRxBuf = [&](TPersistent&, const char*, int) { tell(2); };
            port->OnRxFlag = [&](TPersistent&) { tell(4); };
            port->SetEventChar('\n');
            port->SetPort(Port->Port());
            port->SetSyncMethod(GetParam());
            port->Open();
            Send("1\n");
            EXPECT_TRUE(Await([&] { return told > 0 && ThreadCount() == threads; }));
            EXPECT_EQ(reported, u"") << place << ends;
        }
    }
    SetExceptionHandler(before);
}

TEST_P(ComPortEvents, HandTheirExceptionsToTheApplication) {
    QString reported;
    const ExceptionHandler before = SetExceptionHandler([&](const QString& message) {
        EXPECT_EQ(QThread::currentThread(), qApp->thread());
        reported += message;
    });
    Port->OnRxChar = [&](TPersistent&, int) {
        ReadAll();
        throw Exception(u"fault "_s);
    };
    Port->Open();
    for (const QString& all : {u"fault "_s, u"fault fault "_s}) {
        Send("1");
        EXPECT_TRUE(Await([&] { return reported == all; }));
    }
    Port->Close();
    SetExceptionHandler(before);
}

TEST_P(ComPortEvents, LoseNothingOfTenMegabytes) {
    QByteArray sent(10'000'000, Qt::Uninitialized);
    std::generate(sent.begin(), sent.end(), [random = std::minstd_rand()]() mutable { return char(random()); });
    QByteArray received;
    std::atomic<bool> is_over = false;
    Port->SetTriggersOnRxChar(false);
    Port->OnRxBuf = [&](TPersistent&, const char* buffer, int count) {
        received.append(buffer, count);
        is_over = received.size() >= sent.size();
    };
    Port->Open();
    std::thread sender([&] { Send(sent); });
    EXPECT_TRUE(Await([&] { return is_over.load(); }));
    sender.join();
    Port->Close();
    EXPECT_TRUE(received == sent) << received.size();
}

}  // namespace

}  // namespace kwv

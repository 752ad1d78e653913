// A port on a pseudo-terminal whose other end is held by the test.
#pragma once

#include "platform/base/guard.h"
#include "serial/com_port.h"
#include "serial/port_error.h"

#include <QApplication>
#include <QDir>
#include <QThread>
#include <gmock/gmock.h>
#include <pty.h>
#include <termios.h>
#include <unistd.h>

namespace kwv {

// Dispatches events until the condition holds; false when that takes a minute.
template <class Condition>
bool Await(Condition condition) {
    const QDeadlineTimer until(std::chrono::minutes(1));
    while (!condition() && !until.hasExpired()) {
        QApplication::processEvents();
        QThread::usleep(50);
    }
    return condition();
}

inline int ThreadCount() { return int(QDir(u"/proc/self/task"_s).entryList(QDir::Dirs | QDir::NoDotAndDotDot).size()); }

class PortOnTerminal : public ::testing::Test {
protected:
    PortOnTerminal() {
        char name[64];
        EXPECT_EQ(openpty(&far_end_, &NearEnd, name, nullptr, nullptr), 0);
        Port->SetPort(QString::fromLatin1(name));
    }
    ~PortOnTerminal() override {
        Port.reset();
        HangUp();
        close(NearEnd);
    }

    void Send(const QByteArray& bytes) const {
        for (qsizetype sent = 0; sent < bytes.size();)
            sent += std::max<ssize_t>(write(far_end_, bytes.constData() + sent, bytes.size() - sent), 0);
    }
    QByteArray Received() const {
        QByteArray bytes(4096, '\0');
        return bytes.first(std::max<ssize_t>(read(far_end_, bytes.data(), bytes.size()), 0));
    }
    void HangUp() {
        if (far_end_ >= 0)
            close(std::exchange(far_end_, -1));
    }
    QByteArray ReadAll() {
        QByteArray bytes(4096, '\0');
        return bytes.first(Port->Read(bytes.data(), int(bytes.size())));
    }

    Owned<TComPort> Port = MakeOwned<TComPort>();
    int NearEnd = -1;

private:
    int far_end_ = -1;
};

}  // namespace kwv

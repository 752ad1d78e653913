#include "platform/system/serial_device.h"

#include <QEventLoop>
#include <QFileInfo>
#include <QTimer>

#ifdef Q_OS_UNIX
#include <fcntl.h>
#include <sys/file.h>
#include <sys/ioctl.h>
#include <termios.h>
#endif

using namespace std::chrono_literals;

namespace {

#ifdef Q_OS_UNIX

// Qt's own lock file stops only programs that use Qt, so the device itself is locked as well.
bool Lock(QFile& lock, const QString& device) {
    const int line = open(QFile::encodeName(device).constData(), O_RDWR | O_NOCTTY | O_NONBLOCK | O_CLOEXEC);
    return line >= 0 && lock.open(line, QIODevice::ReadWrite, QFileDevice::AutoCloseHandle) &&
           flock(line, LOCK_EX | LOCK_NB) == 0;
}

// The settings of our line; flow control stays as the port has it.
bool Configure(int line, termios& settings) {
    if (tcgetattr(line, &settings) != 0)
        return false;
    const tcflag_t flow_control = settings.c_iflag & (IXON | IXOFF | IXANY);
    cfmakeraw(&settings);
    settings.c_iflag |= flow_control;
    settings.c_cflag &= ~tcflag_t(CSTOPB);
    settings.c_cflag |= CLOCAL | CREAD;
    cfsetspeed(&settings, B115200);
    return tcsetattr(line, TCSANOW, &settings) == 0;
}

// Opens the port with exactly these settings. Qt puts the line back to what it found when it closes, even while the
// last bytes still go out at our speed, so it must find our settings. And it would set a flow control of its own.
bool OpenPort(QSerialPort& port, QFile& lock) {
    termios settings;
    return Configure(lock.handle(), settings) && port.open(QIODevice::ReadWrite) &&
           tcsetattr(port.handle(), TCSANOW, &settings) == 0;
}

qint64 BytesInDriver(const QSerialPort& port) {
    int count = 0;
    return ioctl(port.handle(), TIOCOUTQ, &count) == 0 ? count : 0;
}

#else

bool Lock(QFile&, const QString&) { return true; }   // the system opens a port only once
bool OpenPort(QSerialPort& port, QFile&) { return port.open(QIODevice::ReadWrite); }
qint64 BytesInDriver(const QSerialPort&) { return 0; }   // Qt counts them itself

#endif

}  // namespace

std::unique_ptr<SerialDevice> SerialDevice::Open(const QString& device) {
    std::unique_ptr<SerialDevice> line(new SerialDevice);
    const QString behind_link = QFileInfo(device).canonicalFilePath();
    line->port_.setPortName(behind_link.isEmpty() ? device : behind_link);
    line->port_.setBaudRate(QSerialPort::Baud115200);
    const bool open = Lock(line->lock_, device) && OpenPort(line->port_, line->lock_) &&
                      line->port_.clear(QSerialPort::Input);
    return open ? std::move(line) : nullptr;
}

bool SerialDevice::Write(const QByteArray& bytes, QDeadlineTimer until) {
    port_.write(bytes);
    while (port_.error() == QSerialPort::NoError) {
        if (port_.bytesToWrite() + BytesInDriver(port_) == 0)
            return true;
        if (until.hasExpired())
            break;
        // Nobody tells when the driver's queue is empty.
        WaitForInput(std::min(until, QDeadlineTimer(1ms, Qt::PreciseTimer)), QEventLoop::ExcludeUserInputEvents);
    }
    port_.clear(QSerialPort::Output);   // or closing would wait for the rest
    return false;
}

QByteArray SerialDevice::Read(QDeadlineTimer until) {
    if (port_.bytesAvailable() == 0 && port_.error() == QSerialPort::NoError && !until.hasExpired())
        WaitForInput(until, QEventLoop::AllEvents);
    return port_.readAll();
}

void SerialDevice::WaitForInput(QDeadlineTimer until, QEventLoop::ProcessEventsFlags events) {
    QEventLoop loop;
    QObject::connect(&port_, &QSerialPort::readyRead, &loop, &QEventLoop::quit);
    QObject::connect(&port_, &QSerialPort::errorOccurred, &loop, &QEventLoop::quit);
    QTimer::singleShot(until.remainingTime(), Qt::PreciseTimer, &loop, &QEventLoop::quit);
    loop.exec(events);
}

#include "platform/system/serial_device.h"

#include "platform/system/serial_line.h"

#include <QEventLoop>
#include <QFileInfo>
#include <QTimer>
#include <sys/ioctl.h>

namespace kwv {

using namespace std::chrono_literals;

namespace {

// Qt's own lock file stops only programs that use Qt, so the device itself is locked as well.
bool Lock(QFile& lock, const QString& device) {
    const int line = OpenAlone(device);
    return line >= 0 && lock.open(line, QIODevice::ReadWrite, QFileDevice::AutoCloseHandle);
}

// Opens the port with our settings; flow control stays as the port has it. Qt puts the line back to what it found when
// it closes, even while the last bytes still go out at our speed, so it must find our settings. And it would set a flow
// control of its own.
bool OpenPort(QSerialPort& port, int line) {
    termios found;
    if (tcgetattr(line, &found) != 0)
        return false;
    const LineSettings settings{.Control = CS8 | (found.c_cflag & CRTSCTS),
                                .Input = found.c_iflag & (IXON | IXOFF | IXANY),
                                .Xon = found.c_cc[VSTART],
                                .Xoff = found.c_cc[VSTOP]};
    return SetUpLine(line, settings) && port.open(QIODevice::ReadWrite) && SetUpLine(port.handle(), settings);
}

qint64 BytesInDriver(const QSerialPort& port) {
    int count = 0;
    return ioctl(port.handle(), TIOCOUTQ, &count) == 0 ? count : 0;
}

}  // namespace

std::unique_ptr<SerialDevice> SerialDevice::Open(const QString& device) {
    std::unique_ptr<SerialDevice> line(new SerialDevice);
    const QString behind_link = QFileInfo(device).canonicalFilePath();
    line->port_.setPortName(behind_link.isEmpty() ? device : behind_link);
    line->port_.setBaudRate(QSerialPort::Baud115200);
    const bool open = Lock(line->lock_, device) && OpenPort(line->port_, line->lock_.handle()) &&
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
    port_.clear(QSerialPort::Output);  // or closing would wait for the rest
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

}  // namespace kwv

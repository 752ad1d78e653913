#include "platform/system/serial_device.h"

#include "platform/system/serial_line.h"

#include <poll.h>
#include <sys/ioctl.h>
#include <thread>
#include <unistd.h>

namespace kwv {

using namespace std::chrono_literals;

namespace {

// After a read or write that did nothing: whether the line is only busy, and not gone.
bool IsBusy() { return errno == EAGAIN || errno == EINTR; }

// Gives the line what it takes now. Answers how many bytes have yet to go out, or nothing if the line is gone.
std::optional<qsizetype> Send(int line, QByteArrayView& rest) {
    if (!rest.isEmpty()) {
        const ssize_t count = write(line, rest.data(), std::size_t(rest.size()));
        if (count < 0 && !IsBusy())
            return {};
        rest = rest.sliced(std::max<ssize_t>(count, 0));
    }
    int in_driver = 0;
    if (ioctl(line, TIOCOUTQ, &in_driver) != 0)
        return {};
    return rest.size() + in_driver;
}

// Whether there is news of the line: bytes, or its end.
bool WaitForInput(int line, QDeadlineTimer until) {
    pollfd file{line, POLLIN, 0};
    int news = 0;
    do
        news = poll(&file, 1, int(std::min<qint64>(until.remainingTime(), std::numeric_limits<int>::max())));
    while (news < 0 && errno == EINTR);
    return news > 0;
}

}  // namespace

std::unique_ptr<SerialDevice> SerialDevice::Open(const QString& device) {
    const int line = OpenAlone(device);
    if (line < 0)
        return nullptr;
    std::unique_ptr<SerialDevice> opened(new SerialDevice(line));
    return opened->SetUp() ? std::move(opened) : nullptr;
}

SerialDevice::~SerialDevice() {
    ioctl(line_, TIOCNXCL);
    close(line_);
}

// Flow control stays as the port has it.
bool SerialDevice::SetUp() {
    termios found;
    if (tcgetattr(line_, &found) != 0)
        return false;
    ioctl(line_, TIOCEXCL);  // for programs that don't look at locks
    const LineSettings settings{.Control = CS8 | (found.c_cflag & CRTSCTS),
                                .Input = found.c_iflag & (IXON | IXOFF | IXANY),
                                .Xon = found.c_cc[VSTART],
                                .Xoff = found.c_cc[VSTOP]};
    return SetUpLine(line_, settings) && tcflush(line_, TCIFLUSH) == 0;
}

bool SerialDevice::Write(const QByteArray& bytes, QDeadlineTimer until) {
    QByteArrayView rest = bytes;
    while (const auto left = Send(line_, rest)) {
        if (*left == 0)
            return true;
        if (until.hasExpired())
            break;
        std::this_thread::sleep_for(1ms);  // nobody tells when the driver's queue is empty
    }
    tcflush(line_, TCOFLUSH);  // or closing would wait for the rest
    return false;
}

QByteArray SerialDevice::Read(QDeadlineTimer until) {
    if (until.hasExpired())
        return {};
    QByteArray bytes(1 << 15, Qt::Uninitialized);
    ssize_t count = 0;
    do
        count = read(line_, bytes.data(), std::size_t(bytes.size()));
    while (count < 0 && IsBusy() && WaitForInput(line_, until));
    bytes.truncate(std::max<ssize_t>(count, 0));
    return bytes;
}

}  // namespace kwv

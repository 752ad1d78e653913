#include "serial/com_line.h"

#include <poll.h>
#include <sys/file.h>
#include <sys/ioctl.h>
#include <unistd.h>

namespace kwv {

using namespace std::chrono_literals;

namespace {

constexpr auto BetweenLooks = 50ms;  // nobody tells when a modem line changes

}  // namespace

ComLine::ComLine(const QString& device) : line_(OpenAlone(device)) {
    if (line_ < 0)
        throw EComPort(OpenFailed, errno);
    ioctl(line_, TIOCEXCL);  // for programs that don't look at locks
    tcflush(line_, TCIFLUSH);
    known_ = StateOfLine(line_);
    has_signals_ = known_.HasSignals;
}

ComLine::~ComLine() {
    Close();
    close(line_);
}

void ComLine::Close() {
    if (is_closed_.exchange(true))
        return;
    CancelAll();
    tcflush(line_, TCIFLUSH);
    ioctl(line_, TIOCNXCL);
    flock(line_, LOCK_UN);
    wake_up_.Call();
}

bool ComLine::IsGone() const {
    pollfd file{line_, 0, 0};
    return has_hung_up_ || (poll(&file, 1, 0) > 0 && (file.revents & (POLLHUP | POLLERR)));
}

// --- Settings

bool ComLine::SetUp(const DeviceSettings& settings) {
    const Lock lock(lock_);
    if (!SetUpLine(line_, settings.Line))
        return false;
    const int outputs = TIOCM_DTR | TIOCM_RTS, off = outputs & ~settings.ModemOutputs;
    ioctl(line_, TIOCMBIS, &settings.ModemOutputs);
    ioctl(line_, TIOCMBIC, &off);
    queue_.SetRules(settings.Received);
    reported_errors_ = settings.ReportedErrors;
    return true;
}

void ComLine::SetTimeouts(const TComTimeouts& timeouts) {
    const Lock lock(lock_);
    timeouts_ = timeouts;
}

void ComLine::SetInputSize(int size) {
    const Lock lock(lock_);
    queue_.SetSize(size);
    wake_up_.Call();
}

// --- What comes in

int ComLine::Count() {
    const Lock lock(lock_);
    // The event thread may be waiting for the very caller, who waits for more.
    while (ReceiveNow(queue_.Room()) > 0)
        wake_up_.Call();
    return queue_.Count();
}

int ComLine::ReceiveNow(int most) {
    char buffer[1 << 15];  // who asks for more gets more at once
    const int room = std::min({most, queue_.Room(), int(sizeof buffer)});
    int count = std::min(room, int(ahead_.size()));
    if (count > 0) {
        std::copy_n(ahead_.constData(), count, buffer);
        ahead_.remove(0, count);
    } else {
        count = ReadNow(buffer, room);
    }
    if (count > 0)
        events_ |= queue_.Add({buffer, count});
    return count;
}

// A device that echoes takes nothing more until somebody has its echo. That may be the very caller who writes.
void ComLine::ReceiveAhead() {
    const Lock lock(lock_);
    char buffer[1 << 15];
    ahead_.append(buffer, ReadNow(buffer, sizeof buffer));
    wake_up_.Call();
}

int ComLine::ReadNow(char* buffer, int most) {
    if (most == 0 || has_hung_up_ || is_closed_)
        return 0;
    const ssize_t count = read(line_, buffer, std::size_t(most));
    if (count == 0 || (count < 0 && errno != EAGAIN && errno != EINTR))
        HangUp();
    return int(std::max<ssize_t>(count, 0));
}

void ComLine::HangUp() {
    if (has_hung_up_.exchange(true))
        return;
    errors_ |= ceIO;
    events_ |= evError;
}

TComErrors ComLine::TakeErrors() {
    const Lock lock(lock_);
    Look();
    return std::exchange(errors_, {}) & reported_errors_;
}

void ComLine::Look() {
    const LineState now = StateOfLine(line_);
    errors_ |= ErrorsBetween(known_, now);
    events_ |= EventsBetween(known_, now);
    known_ = now;
    next_look_.setRemainingTime(BetweenLooks);
}

// --- The event thread

TComEvents ComLine::WaitForEvents(TComEvents wanted) {
    while (!is_closed_) {
        {
            const Lock lock(lock_);
            while (!ahead_.isEmpty() && ReceiveNow(queue_.Room()) > 0)
                continue;
            const TComEvents events = std::exchange(events_, {}) & wanted;
            if (events || has_hung_up_)
                return events;
        }
        WaitForNews();
    }
    return {};
}

void ComLine::WaitForNews() {
    // While the queue is full the device keeps the rest, and the other end is told to wait.
    pollfd files[] = {{wake_up_.Descriptor(), POLLIN, 0}, {line_, short(HasRoom() ? POLLIN : 0), 0}};
    poll(files, std::size(files), has_signals_ ? int(BetweenLooks / 1ms) : -1);
    if (files[0].revents)
        wake_up_.Clear();

    const Lock lock(lock_);
    if (files[1].revents & POLLIN)
        ReceiveNow(queue_.Room());
    else if (files[1].revents)
        HangUp();
    if (has_signals_ && next_look_.hasExpired())
        Look();
}

bool ComLine::HasRoom() {
    const Lock lock(lock_);
    return queue_.Room() > 0;
}

}  // namespace kwv

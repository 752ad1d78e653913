// Reads and writes of a line, and how long they wait.
#include "serial/com_line.h"

#include <poll.h>
#include <sys/ioctl.h>
#include <unistd.h>

namespace kwv {

using namespace std::chrono_literals;

namespace {

constexpr int Never = -1;

// For an operation of so many bytes. The settings are numbers of 32 bits without a sign.
QDeadlineTimer TotalTime(int for_each_byte, int constant, std::int64_t count) {
    const std::int64_t for_bytes = for_each_byte == Never ? 0 : std::uint32_t(for_each_byte) * count;
    const std::int64_t time = for_bytes + std::uint32_t(constant);
    return time > 0 ? QDeadlineTimer(time, Qt::PreciseTimer) : QDeadlineTimer::Forever;
}

// Only for a moment: another thread may have taken what this one waits for, or have cancelled it.
void WaitFor(int line, short event, QDeadlineTimer until) {
    pollfd file{line, event, 0};
    poll(&file, 1, int(std::min(until, QDeadlineTimer(2ms, Qt::PreciseTimer)).remainingTime()));
}

int Unsent(int line) {
    int count = 0;
    if (ioctl(line, TIOCOUTQ, &count) != 0)
        throw EComPort(WriteFailed, errno);  // the device is gone, with what it still had
    return count;
}

// A pseudo terminal counts what it has taken as sent. To flush it would drop that before the other end has read it.
bool DropUnsent(int line) {
    int count = 0;
    return ioctl(line, TIOCOUTQ, &count) == 0 && (count == 0 || tcflush(line, TCOFLUSH) == 0);
}

}  // namespace

void ComLine::ThrowIfCancelled(int cancelled_before, int code) const {
    if (is_closed_ || cancelled_ != cancelled_before)
        throw EComPort(code, ECANCELED);
}

// --- Reads

void ComLine::BeginRead(TAsyncRecord& read) {
    {
        const Lock lock(lock_);
        read.Until = TotalTime(timeouts_.ReadTotalMultiplier, timeouts_.ReadTotalConstant, read.Size);
    }
    GoOnWith(read);
}

void ComLine::FinishRead(TAsyncRecord& read) {
    const int cancelled = cancelled_;
    while (!GoOnWith(read)) {
        ThrowIfCancelled(cancelled, ReadFailed);
        const QDeadlineTimer until = std::min(read.Until, read.UntilNextByte);
        if (until.hasExpired())
            return;
        WaitFor(line_, POLLIN, until);
    }
    if (has_hung_up_ && read.Done == 0 && read.Size > 0)
        throw EComPort(ReadFailed, EIO);
}

bool ComLine::GoOnWith(TAsyncRecord& read) {
    const Lock lock(lock_);
    const bool was_full = queue_.Room() == 0;
    const int before = read.Done;
    do
        read.Done += queue_.Take(read.Buffer + read.Done, read.Size - read.Done);
    while (read.Done < read.Size && ReceiveNow(read.Size - read.Done) > 0);
    if (was_full || events_)
        wake_up_.Call();

    if (read.Done > before && timeouts_.ReadInterval > 0)
        read.UntilNextByte = QDeadlineTimer(timeouts_.ReadInterval, Qt::PreciseTimer);
    return read.Done == read.Size || has_hung_up_ || TakesWhatIsThere(read);
}

// By an interval of -1: a read without times never waits, and with -1 for each byte it waits for the first one only.
bool ComLine::TakesWhatIsThere(const TAsyncRecord& read) const {
    if (timeouts_.ReadInterval != Never)
        return false;
    const int for_each_byte = timeouts_.ReadTotalMultiplier;
    return for_each_byte == Never ? read.Done > 0 : for_each_byte == 0 && timeouts_.ReadTotalConstant == 0;
}

// --- Writes

void ComLine::Write(TAsyncRecord& write) {
    const int cancelled = cancelled_;
    const QDeadlineTimer until = [&] {
        const Lock lock(lock_);
        return TotalTime(timeouts_.WriteTotalMultiplier, timeouts_.WriteTotalConstant, write.Data.size());
    }();
    const auto left = [&write] { return write.Data.size() - write.Done; };
    while (left() > 0 || Unsent(line_) > 0) {
        ThrowIfCancelled(cancelled, WriteFailed);
        const ssize_t count = left() > 0 ? ::write(line_, write.Data.constData() + write.Done, left()) : 0;
        if (count > 0) {
            write.Done += int(count);
            continue;
        }
        if (count < 0 && errno != EAGAIN && errno != EINTR)
            throw EComPort(WriteFailed, errno);
        if (until.hasExpired()) {
            write.Done -= Unsent(line_);  // nobody will send it any more
            DropUnsent(line_);
            return;
        }
        ReceiveAhead();
        WaitFor(line_, short(POLLIN | (left() > 0 ? POLLOUT : 0)), until);
    }
    ThrowIfCancelled(cancelled, WriteFailed);  // then the driver has dropped the rest
    const Lock lock(lock_);
    events_ |= evTxEmpty;
    wake_up_.Call();
}

bool ComLine::CancelAll() {
    ++cancelled_;
    return DropUnsent(line_) || errno == EIO;  // what is gone has nothing left to send
}

}  // namespace kwv

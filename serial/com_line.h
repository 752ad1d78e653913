// The open line of a port. The port and its event thread share it, and either may call anything here.
#pragma once

#include "platform/system/serial_line.h"
#include "serial/line_state.h"
#include "serial/receive_queue.h"
#include "serial/wake_up.h"

#include <QDeadlineTimer>
#include <atomic>
#include <mutex>

namespace kwv {

// A read or a write that was begun and is awaited later.
enum TAsyncKind : std::uint8_t { akWrite, akRead };
struct TAsyncRecord {
    TAsyncKind Kind = akWrite;
    QByteArray Data;         // of a write
    char* Buffer = nullptr;  // of a read
    int Size = 0;
    int Done = 0;  // bytes so far
    QDeadlineTimer Until = QDeadlineTimer::Forever;
    QDeadlineTimer UntilNextByte = QDeadlineTimer::Forever;
};

struct DeviceSettings {
    LineSettings Line;
    int ModemOutputs = 0;  // TIOCM_DTR, TIOCM_RTS: those that are on
    TComErrors ReportedErrors;
    ReceiveQueue::Rules Received;
};

class ComLine {
public:
    // EComPort when the device is missing or somebody holds it. An event thread is the only one that fills the queue.
    explicit ComLine(const QString& device);
    ~ComLine();
    ComLine(const ComLine&) = delete;
    ComLine& operator=(const ComLine&) = delete;

    int Handle() const { return line_; }

    // Gives the device back and ends every wait. Its handle lasts until the last user is gone.
    void Close();
    bool IsClosed() const { return is_closed_; }
    bool IsGone() const;  // the device was pulled out, or the other end hung up

    bool SetUp(const DeviceSettings& settings);  // false: errno tells why
    void SetTimeouts(const TComTimeouts& timeouts);
    void SetInputSize(int size);

    // The bytes that have come in
    int Count();
    void BeginRead(TAsyncRecord& read);   // takes what is there
    void FinishRead(TAsyncRecord& read);  // waits for the rest, as long as the time-outs say
    void Write(TAsyncRecord& write);      // waits until the last byte has gone out
    bool CancelAll();                     // ends reads that wait and drops what hasn't gone out

    TModemSignals Signals() const { return StateOfLine(Handle()).Signals; }
    TComErrors TakeErrors();  // since the last call

    // For the event thread. No events: the line was closed, or its other end hung up and all has been told.
    TComEvents WaitForEvents(TComEvents wanted);

private:
    using Lock = std::lock_guard<std::mutex>;

    void ThrowIfCancelled(int cancelled_before, int code) const;
    void WaitForNews();
    bool HasRoom();
    void Look();  // with the lock held, as the next one
    int ReceiveNow(int most);
    void ReceiveAhead();
    int ReadNow(char* buffer, int most);
    void HangUp();
    bool GoOnWith(TAsyncRecord& read);  // true: this is all it will get
    bool TakesWhatIsThere(const TAsyncRecord& read) const;

    const WakeUp wake_up_;  // for the event thread
    const int line_;
    bool has_signals_ = false;
    std::atomic<bool> is_closed_ = false;
    std::atomic<bool> has_hung_up_ = false;
    std::atomic<int> cancelled_ = 0;  // how often

    std::mutex lock_;  // of all that follows
    ReceiveQueue queue_;
    QByteArray ahead_;  // what came in during a write, on its way to the queue
    TComTimeouts timeouts_;
    LineState known_;
    QDeadlineTimer next_look_;
    TComErrors errors_;  // not asked for yet
    TComErrors reported_errors_;
    TComEvents events_;  // not told yet
};

}  // namespace kwv

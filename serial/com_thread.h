// The event thread of an open port: it waits for what happens on the line and brings it to the port's handlers, on the
// thread that the port's SyncMethod names.
#pragma once

#include "serial/com_line.h"

#include <QSocketNotifier>
#include <thread>

namespace kwv {

class TCustomComPort;
class Handover;

enum TThreadPriority : std::uint8_t { tpIdle, tpLowest, tpLower, tpNormal, tpHigher, tpHighest, tpTimeCritical };

class TComThread {
public:
    TComThread(TCustomComPort& port, const std::shared_ptr<ComLine>& line);
    void Start();  // nothing comes before

    // Closes the line and waits for the thread and for handlers, but not for those that call. The port hears nothing
    // any more.
    void Stop();
    bool HasEnded() const;  // with its last handler
    ~TComThread();

    // Whether the caller runs one of this port's handlers.
    static bool IsServing(const TCustomComPort& port);

private:
    const std::weak_ptr<ComLine> line_;  // the device is free once the thread has ended
    const std::shared_ptr<Handover> handover_;
    std::unique_ptr<QSocketNotifier, void (*)(QSocketNotifier*)> notifier_;  // lives in the window thread
    std::thread thread_;
};

}  // namespace kwv

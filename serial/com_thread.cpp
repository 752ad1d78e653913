#include "serial/com_thread.h"

#include "serial/com_port.h"

#include <condition_variable>
#include <sys/resource.h>

namespace kwv {

// Takes events from the event thread to the window thread, which a descriptor wakes.
class Handover {
public:
    int Descriptor() const { return wake_up_.Descriptor(); }

    // The event thread returns when the handlers have begun, or when they are through.
    void Give(TComEvents events, bool waits_for_end) {
        std::unique_lock lock(lock_);
        events_ |= events;
        wake_up_.Call();
        changed_.wait(lock, [&] { return is_closed_ || (!events_ && !(waits_for_end && running_ > 0)); });
    }

    TComEvents Begin() {
        const std::lock_guard lock(lock_);
        wake_up_.Clear();
        ++running_;
        changed_.notify_all();
        return std::exchange(events_, {});
    }
    void End() {
        const std::lock_guard lock(lock_);
        --running_;
        changed_.notify_all();
    }

    void WaitForStart() {
        std::unique_lock lock(lock_);
        changed_.wait(lock, [this] { return is_started_ || is_closed_; });
    }
    void Start() {
        const std::lock_guard lock(lock_);
        is_started_ = true;
        changed_.notify_all();
    }
    void Close() {
        const std::lock_guard lock(lock_);
        is_closed_ = true;
        changed_.notify_all();
    }

private:
    const WakeUp wake_up_;
    std::mutex lock_;
    std::condition_variable changed_;
    TComEvents events_;  // not taken yet
    int running_ = 0;    // handlers can open a dialog, and be called again meanwhile
    bool is_started_ = false;
    bool is_closed_ = false;
};

namespace {

thread_local const TCustomComPort* served = nullptr;

// The higher ones need rights that a program rarely has; then it stays as it is.
void SetPriority(TThreadPriority priority) {
    constexpr int Nice[] = {19, 10, 5, 0, -5, -10, -20};
    if (priority != tpNormal)
        setpriority(PRIO_PROCESS, 0, Nice[priority]);  // of this thread
}

}  // namespace

TComThread::TComThread(TCustomComPort& port, const std::shared_ptr<ComLine>& line)
    : line_(line), handover_(std::make_shared<Handover>()) {
    const TSyncMethod method = port.SyncMethod();
    if (method != smNone) {
        notifier_ = std::make_unique<QSocketNotifier>(handover_->Descriptor(), QSocketNotifier::Read);
        QObject::connect(notifier_.get(), &QSocketNotifier::activated, [&port, line, handover = handover_] {
            port.DeliverEvents(handover->Begin(), *line);  // which may end the port
            handover->End();
        });
    }
    thread_ =
        std::thread([&port, line, handover = handover_, method, wanted = port.Events, priority = port.EventPriority] {
            served = &port;
            SetPriority(priority);
            handover->WaitForStart();
            while (const TComEvents events = line->WaitForEvents(wanted)) {
                if (method == smNone)
                    port.DeliverEvents(events, *line);
                else
                    handover->Give(events, method == smThreadSync);
            }
        });
}

void TComThread::Start() {
    const std::shared_ptr<Handover> handover = handover_;  // a handler may end this object at once
    handover->Start();
}

void TComThread::Stop() {
    notifier_.reset();
    if (const std::shared_ptr<ComLine> line = line_.lock())
        line->Close();
    handover_->Close();
    if (thread_.joinable() && thread_.get_id() != std::this_thread::get_id())
        thread_.join();
}

bool TComThread::IsServing(const TCustomComPort& port) { return served == &port; }

TComThread::~TComThread() {
    Stop();
    if (thread_.joinable())
        thread_.detach();  // a handler ends the port; the thread ends when it returns
}

}  // namespace kwv

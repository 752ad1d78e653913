#include "serial/com_thread.h"

#include "platform/base/scope.h"
#include "serial/com_port.h"

#include <QCoreApplication>
#include <QThread>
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

    // No events: the line was closed, and the port may have ended.
    TComEvents Begin() {
        const std::lock_guard lock(lock_);
        wake_up_.Clear();
        if (is_closed_ || !events_)
            return {};
        ++running_;
        runner_ = std::this_thread::get_id();
        changed_.notify_all();
        return std::exchange(events_, {});
    }
    void End() {
        const std::lock_guard lock(lock_);
        --running_;
        changed_.notify_all();
    }
    bool IsRunning() {
        const std::lock_guard lock(lock_);
        return running_ > 0;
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
    // Nothing begins any more. What has begun is waited for, unless it calls.
    void Close() {
        std::unique_lock lock(lock_);
        is_closed_ = true;
        changed_.notify_all();
        changed_.wait(lock, [this] { return running_ == 0 || runner_ == std::this_thread::get_id(); });
    }

private:
    const WakeUp wake_up_;
    std::mutex lock_;
    std::condition_variable changed_;
    TComEvents events_;  // not taken yet
    int running_ = 0;    // handlers can open a dialog, and be called again meanwhile
    std::thread::id runner_;
    bool is_started_ = false;
    bool is_closed_ = false;
};

namespace {

thread_local const TCustomComPort* served = nullptr;

// Any thread may open and close a port, but a notifier works and ends in the window thread only.
void EndNotifier(QSocketNotifier* notifier) {
    if (notifier->thread() == QThread::currentThread())
        delete notifier;
    else
        notifier->deleteLater();
}

// The higher ones need rights that a program rarely has; then it stays as it is.
void SetPriority(TThreadPriority priority) {
    constexpr int Nice[] = {19, 10, 5, 0, -5, -10, -20};
    if (priority != tpNormal)
        setpriority(PRIO_PROCESS, 0, Nice[priority]);  // of this thread
}

}  // namespace

TComThread::TComThread(TCustomComPort& port, const std::shared_ptr<ComLine>& line)
    : line_(line), handover_(std::make_shared<Handover>()), notifier_(nullptr, EndNotifier) {
    const TSyncMethod method = port.SyncMethod();
    if (method != smNone) {
        QSocketNotifier* const notifier = new QSocketNotifier(QSocketNotifier::Read);
        notifier_.reset(notifier);
        notifier->setSocket(handover_->Descriptor());
        QObject::connect(notifier, &QSocketNotifier::activated, [&port, line, handover = handover_] {
            const TComEvents events = handover->Begin();
            if (!events)
                return;
            const InScope<const TCustomComPort*> serving(served, &port);
            port.DeliverEvents(events, *line);  // which may end the port
            handover->End();
        });
        if (qApp)
            notifier->moveToThread(qApp->thread());
        QMetaObject::invokeMethod(notifier, [notifier] { notifier->setEnabled(true); });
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

bool TComThread::HasEnded() const { return !thread_.joinable() && !handover_->IsRunning(); }

bool TComThread::IsServing(const TCustomComPort& port) { return served == &port; }

TComThread::~TComThread() {
    Stop();
    if (thread_.joinable())
        thread_.detach();  // a handler ends the port; the thread ends when it returns
}

}  // namespace kwv

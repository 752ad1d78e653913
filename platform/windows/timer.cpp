#include "platform/windows/timer.h"

#include "platform/base/clock.h"
#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"

#include <QTimer>

namespace kwv {

namespace {

// All running timers, woken by one of Qt's. Whether one is due is decided by the program's clock alone.
class TimerList {
public:
    static TimerList& Get() {
        static TimerList* const list = new TimerList;  // timers may end later than any static object
        return *list;
    }

    int Start(int interval, std::function<void()> tick) {
        running_.push_back({++last_number_, interval, Clock::Ticks() + interval, std::move(tick)});
        WakeInTime();
        return last_number_;
    }
    void Stop(int number) {
        std::erase_if(running_, [number](const Running& timer) { return timer.Number == number; });
    }

private:
    struct Running {
        int Number;
        int Interval;
        std::int64_t Due;
        std::function<void()> Tick;
    };

    TimerList() {
        alarm_.setSingleShot(true);
        alarm_.setTimerType(Qt::PreciseTimer);
        QObject::connect(&alarm_, &QTimer::timeout, [this] { LookForDue(); });
    }

    // A late timer ticks once. The alarm is set before anybody ticks, because a tick may run a loop of its own.
    void LookForDue() {
        const std::int64_t now = Clock::Ticks();
        std::vector<std::pair<std::int64_t, int>> due;
        for (Running& timer : running_)
            if (timer.Due <= now) {
                due.emplace_back(timer.Due, timer.Number);
                timer.Due = std::max(timer.Due + timer.Interval, now + 1);
            }
        std::ranges::sort(due);
        WakeInTime();
        for (const auto& [time, number] : due)
            Desk::Get().Enter([this, wanted = number] {
                // One that was stopped by an earlier tick is no longer in the list.
                const auto timer = std::ranges::find(running_, wanted, &Running::Number);
                if (timer != running_.end())
                    std::function(timer->Tick)();
            });
    }

    void WakeInTime() {
        if (running_.empty())
            return alarm_.stop();
        const std::int64_t first = std::ranges::min(running_, {}, &Running::Due).Due;
        alarm_.start(int(std::clamp<std::int64_t>(first - Clock::Ticks(), 1, 60000)));
    }

    std::vector<Running> running_;
    int last_number_ = 0;
    QTimer alarm_;
    Listening clock_ = Clock::Advanced().Add([this] { LookForDue(); });
};

}  // namespace

const ClassInfo& TTimer::Info() {
    static const ClassInfo info = Describe<TTimer>("TTimer", TComponent::Info())
                                      .Property("Enabled", &TTimer::Enabled, &TTimer::SetEnabled, true)
                                      .Property("Interval", &TTimer::Interval, &TTimer::SetInterval, 1000)
                                      .Event("OnTimer", &TTimer::OnTimer, &TTimer::SetOnTimer);
    return info;
}

TTimer::~TTimer() { Stop(); }

void TTimer::BeforeDestruction() {
    TComponent::BeforeDestruction();
    Stop();
}

void TTimer::SetEnabled(bool value) {
    if (std::exchange(enabled_, value) != value)
        Restart();
}

void TTimer::SetInterval(int value) {
    if (value > 0 && std::exchange(interval_, value) != value)
        Restart();
}

void TTimer::SetOnTimer(TNotifyEvent value) {
    on_timer_ = std::move(value);
    Restart();
}

void TTimer::Stop() {
    if (run_ != 0)
        TimerList::Get().Stop(std::exchange(run_, 0));
}

void TTimer::Restart() {
    Stop();
    if (enabled_ && on_timer_ && !IsReleased())
        run_ = TimerList::Get().Start(interval_, [this] { Tick(); });
}

}  // namespace kwv

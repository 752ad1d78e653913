#include "platform/windows/timer.h"

#include "platform/base/clock.h"
#include "platform/base/scope.h"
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
        const int number = ++last_number_;
        const std::int64_t due = Clock::Ticks() + interval;
        running_.emplace(number, Running{interval, due, std::move(tick)});
        queue_.emplace(due, number);
        if (queue_.begin()->second == number)
            WakeInTime();
        return number;
    }
    // The alarm may then ring for nobody, which costs less than setting it anew each time.
    void Stop(int number) {
        const auto timer = running_.find(number);
        queue_.erase({timer->second.Due, number});
        running_.erase(timer);
    }

private:
    struct Running {
        int Interval;
        std::int64_t Due;
        std::function<void()> Tick;
        int Ticks = 0;      // on the stack
        int LoopDepth = 0;  // in which the first of them began
    };

    TimerList() {
        alarm_.setSingleShot(true);
        alarm_.setTimerType(Qt::PreciseTimer);
        QObject::connect(&alarm_, &QTimer::timeout, [this] { LookForDue(); });
    }

    // A late timer ticks once. The alarm is set before anybody ticks, because a tick may run a loop of its own, in
    // which the others go on.
    void LookForDue() {
        const std::int64_t now = Clock::Ticks();
        std::vector<int> due;
        while (!queue_.empty() && queue_.begin()->first <= now) {
            const int number = queue_.extract(queue_.begin()).value().second;
            Running& timer = running_.at(number);
            timer.Due = std::max(timer.Due + timer.Interval, now + 1);
            queue_.emplace(timer.Due, number);
            due.push_back(number);
        }
        WakeInTime();
        for (const int number : due)
            Desk::Get().Enter([this, number] { Tick(number); });
    }

    // One that was stopped by an earlier tick is no longer running. One that works longer than its interval, and lets
    // events come meanwhile, isn't called again before it has ended: such calls would pile up on the stack. While it
    // shows a dialog it goes on, and may open another one. Then it waits until one of them is closed.
    void Tick(int number) {
        const auto found = running_.find(number);
        if (found == running_.end())
            return;
        Running& timer = found->second;
        const int depth = Desk::Get().LoopDepth();
        if (timer.Ticks == 0)
            timer.LoopDepth = depth;
        else if (timer.Ticks > 1 || depth == timer.LoopDepth)
            return;
        ++timer.Ticks;
        const AtScopeEnd over([this, number] {
            if (const auto still = running_.find(number); still != running_.end())
                --still->second.Ticks;
        });
        std::function(timer.Tick)();
    }

    void WakeInTime() {
        if (queue_.empty())
            return alarm_.stop();
        alarm_.start(int(std::clamp<std::int64_t>(queue_.begin()->first - Clock::Ticks(), 1, 60000)));
    }

    std::unordered_map<int, Running> running_;
    std::set<std::pair<std::int64_t /*due*/, int /*number*/>> queue_;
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

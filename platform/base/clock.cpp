#include "platform/base/clock.h"

#include <chrono>

namespace kwv {

namespace {

struct HeldTime {
    bool is_held = false;
    QDateTime start;  // the moment at which it was held
    std::int64_t start_ticks = 0;
    std::int64_t ticks = 0;
    std::int64_t ahead = 0;  // of the real ticks, by all that was advanced
};
HeldTime held;

std::int64_t RealTicks() {
    using namespace std::chrono;
    return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}

}  // namespace

std::int64_t Clock::Ticks() { return held.is_held ? held.ticks : RealTicks() + held.ahead; }

QDateTime Clock::Now() {
    return held.is_held ? held.start.addMSecs(held.ticks - held.start_ticks) : QDateTime::currentDateTime();
}

void Clock::Hold(const QDateTime& now) {
    held.ticks = held.start_ticks = Ticks();
    held.start = now;
    held.is_held = true;
}

// By single milliseconds, so that timers fall due in their order, and those that a tick starts within the same span.
void Clock::Advance(int milliseconds) {
    for (; milliseconds > 0 && held.is_held; --milliseconds) {
        ++held.ticks;
        Advanced().Tell();
    }
}

void Clock::Release() {
    if (!held.is_held)
        return;
    held.ahead = held.ticks - RealTicks();
    held.is_held = false;
}

bool Clock::IsHeld() { return held.is_held; }

Listeners<>& Clock::Advanced() {
    static Listeners<> listeners;
    return listeners;
}

}  // namespace kwv

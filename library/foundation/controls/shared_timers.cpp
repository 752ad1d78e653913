#include "library/foundation/controls/shared_timers.h"

namespace kwv {

namespace {

TComponent* timers = nullptr;

}  // namespace

TComponent* SharedTimers() { return timers; }

void StartSharedTimers() { timers = Create<TComponent>(nullptr); }

void StopSharedTimers() {
    const std::size_t left = timers->Components().size();
    if (left > 0)
        qWarning("%zu timers were still there when the program ended", left);
    Release(std::exchange(timers, nullptr));
}

}  // namespace kwv

// The one clock: ticks for timers and waits, the time of day for dates. Tests can hold it and move it on.
#pragma once

#include "platform/base/listeners.h"

#include <QDateTime>
#include <cstdint>

namespace kwv {

class Clock {
public:
    static std::int64_t Ticks();  // milliseconds since some moment in the past; never goes back
    static QDateTime Now();       // local time

    // For tests: time stands still at this moment and moves only by Advance, which also runs timers that fall due.
    static void Hold(const QDateTime& now);
    static void Advance(int milliseconds);
    static void Release();
    static bool IsHeld();

    // Told at each single millisecond of an Advance: whoever waits for a time looks whether it has come.
    static Listeners<>& Advanced();
};

}  // namespace kwv

#include "serial/line_state.h"

#include <sys/ioctl.h>
#include <termios.h>

namespace kwv {

namespace {

constexpr struct {
    int Bit;
    TModemSignal Signal;
    TComEvent Changed;
} Signals[] = {
    {TIOCM_CTS, msCTS, evCTS},
    {TIOCM_DSR, msDSR, evDSR},
    {TIOCM_RNG, msRing, evRing},
    {TIOCM_CAR, msRLSD, evRLSD},
};

constexpr struct {
    int serial_icounter_struct::* Counter;
    TComError Error;
    TComEvent Event;
} Errors[] = {
    {&serial_icounter_struct::frame, ceFrame, evError},     {&serial_icounter_struct::parity, ceRxParity, evError},
    {&serial_icounter_struct::overrun, ceOverrun, evError}, {&serial_icounter_struct::buf_overrun, ceRxOver, evError},
    {&serial_icounter_struct::brk, ceBreak, evBreak},
};

}  // namespace

LineState StateOfLine(int line) {
    LineState state;
    int bits = 0;
    state.HasSignals = ioctl(line, TIOCMGET, &bits) == 0;
    for (const auto& row : Signals)
        state.Signals.setFlag(row.Signal, bits & row.Bit);
    if (ioctl(line, TIOCGICOUNT, &state.Counters) != 0)
        state.Counters = {};
    return state;
}

TComErrors ErrorsBetween(const LineState& before, const LineState& now) {
    TComErrors errors;
    for (const auto& row : Errors)
        errors.setFlag(row.Error, before.Counters.*row.Counter < now.Counters.*row.Counter);
    return errors;
}

TComEvents EventsBetween(const LineState& before, const LineState& now) {
    TComEvents events;
    for (const auto& row : Signals)
        events.setFlag(row.Changed, (before.Signals ^ now.Signals) & row.Signal);
    events.setFlag(evRing, (now.Signals & msRing) && !(before.Signals & msRing));  // its end is no ring
    for (const auto& row : Errors)
        if (before.Counters.*row.Counter < now.Counters.*row.Counter)
            events |= row.Event;
    return events;
}

}  // namespace kwv

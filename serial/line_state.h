// What the driver knows of a line beside its bytes: modem signals, and how many errors there have been.
#pragma once

#include "serial/port_settings.h"

#include <linux/serial.h>

namespace kwv {

struct LineState {
    TModemSignals Signals;  // a device without such lines has them all off
    serial_icounter_struct Counters = {};
    bool HasSignals = false;
};
LineState StateOfLine(int line);

// What has happened between two looks at a line.
TComErrors ErrorsBetween(const LineState& before, const LineState& now);
TComEvents EventsBetween(const LineState& before, const LineState& now);

}  // namespace kwv

// What every program does with a serial line of this system before the first byte: hold it alone, and set it up.
#pragma once

#include <QString>
#include <termios.h>

namespace kwv {

// Opens the device for this program alone, until it is closed. -1: it is missing or held by another, and errno says so.
int OpenAlone(const QString& device);

// Bytes pass as they are; the line works without modem signals.
struct LineSettings {
    int Rate = 115200;
    tcflag_t Control = CS8;  // data bits, parity, stop bits, hardware flow control
    tcflag_t Input = 0;      // flow control by characters, what becomes of bytes with errors
    cc_t Xon = 17;
    cc_t Xoff = 19;
};
bool SetUpLine(int line, const LineSettings& settings);

// For rates that termios has no name for.
bool SetUnusualRate(int line, int rate);

}  // namespace kwv

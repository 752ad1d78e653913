// What can go wrong with a serial port. The 23 texts go through the translator.
#pragma once

#include "platform/base/errors.h"
#include "platform/base/start_up.h"

namespace kwv {

// The codes that the port itself reports.
enum : int {
    OpenFailed = 1,
    WriteFailed = 2,
    ReadFailed = 3,
    InvalidAsync = 4,
    PurgeFailed = 5,
    SetStateFailed = 7,
    SetTimeoutsFailed = 8,
    SetQueuesFailed = 9,
    ErrorStateFailed = 10,
    ModemStateFailed = 11,
    OnlyWhileClosed = 14,
};

class EComPort : public Exception {
public:
    explicit EComPort(int code);
    EComPort(int code, int system_error);  // the text names the system's code as well

    const int Code;          // 1 to 23
    const int WinCode = -1;  // the system's; -1: there is none
};

QString ComErrorMessage(int code);

std::span<const StartStep> SerialStartUp();  // comes after the translator

}  // namespace kwv

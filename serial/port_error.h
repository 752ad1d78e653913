// What can go wrong with a serial port. The 23 texts go through the translator.
#pragma once

#include "platform/base/errors.h"
#include "platform/base/start_up.h"

namespace kwv {

// The codes that the port itself reports.
enum : int {
    kOpenFailed = 1,
    kWriteFailed = 2,
    kReadFailed = 3,
    kInvalidAsync = 4,
    kPurgeFailed = 5,
    kSetStateFailed = 7,
    kSetTimeoutsFailed = 8,
    kSetQueuesFailed = 9,
    kErrorStateFailed = 10,
    kModemStateFailed = 11,
    kOnlyWhileClosed = 14,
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

#include "serial/port_error.h"

#include "i18n/translator.h"
#include "platform/objects/class_info.h"
#include "serial/com_port.h"

namespace kwv {

namespace {

// clang-format off
constexpr std::array Texts = {
    "Unable to open com port",
    "WriteFile function failed",
    "ReadFile function failed",
    "Invalid Async parameter",
    "PurgeComm function failed",
    "Unable to get async status",
    "SetCommState function failed",
    "SetCommTimeouts failed",
    "SetupComm function failed",
    "ClearCommError function failed",
    "GetCommModemStatus function failed",
    "EscapeCommFunction function failed",
    "TransmitCommChar function failed",
    "Cannot set property while connected",
    "EnumPorts function failed",
    "Failed to store settings",
    "Failed to load settings",
    "Link (un)registration failed",
    "Cannot change led state if ComPort is selected",
    "Cannot wait for event if event thread is created",
    "WaitForEvent method failed",
    "A component is linked to OnRxBuf event",
    "Registry error",
};
// clang-format on

// A translation is no pattern: nothing in it is replaced but this.
QString SystemErrorText(int system_error) {
    return u" (win error code: %d)"_tr.replace(u"%d"_s, QString::number(system_error));
}

}  // namespace

QString ComErrorMessage(int code) { return TranslateLibraryText(QString::fromLatin1(Texts.at(std::size_t(code - 1)))); }

EComPort::EComPort(int code) : Exception(ComErrorMessage(code)), Code(code) {}

EComPort::EComPort(int code, int system_error)
    : Exception(ComErrorMessage(code) + SystemErrorText(system_error)), Code(code), WinCode(system_error) {}

std::span<const StartStep> SerialStartUp() {
    static constexpr StartStep Steps[] = {
        {"texts of the serial port", [] { AddResourceStringDomain(u"vansel"_s); }},
        {"serial ports in forms", [] { RegisterClass(TComPort::Info()); }, [] { UnregisterClass(TComPort::Info()); }},
    };
    return Steps;
}

}  // namespace kwv

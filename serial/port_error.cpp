#include "serial/port_error.h"

#include "i18n/translator.h"
#include "serial/com_port.h"
#include "platform/objects/class_info.h"

namespace kwv {

namespace {

// clang-format off
constexpr const char* kTexts[] = {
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

std::array<QString, std::size(kTexts)> translations;  // empty: the text itself

void Start() {
    AddResourceStringDomain(u"vansel"_qs);
    for (std::size_t i = 0; i < std::size(kTexts); ++i)
        translations[i] = TranslateText(QString::fromLatin1(kTexts[i]));
}

void Stop() { translations.fill({}); }

// A translation is no pattern: nothing in it is replaced but this.
QString SystemErrorText(int system_error) {
    return TranslateText(u" (win error code: %d)"_qs).replace(u"%d"_qs, QString::number(system_error));
}

}  // namespace

QString ComErrorMessage(int code) {
    const QString& translation = translations.at(code - 1);
    return translation.isEmpty() ? QString::fromLatin1(kTexts[code - 1]) : translation;
}

EComPort::EComPort(int code) : Exception(ComErrorMessage(code)), Code(code) {}

EComPort::EComPort(int code, int system_error)
    : Exception(ComErrorMessage(code) + SystemErrorText(system_error)), Code(code), WinCode(system_error) {}

std::span<const StartStep> SerialStartUp() {
    static constexpr StartStep Steps[] = {
        {"texts of the serial port", Start, Stop},
        {"serial ports in forms", [] { RegisterClass(TComPort::Info()); }, [] { UnregisterClass(TComPort::Info()); }},
    };
    return Steps;
}

}  // namespace kwv

// How a serial port is set: the kinds of values, and the groups of settings that belong together. Their names are those
// of stored forms.
#pragma once

#include "platform/objects/class_info.h"

namespace kwv {

enum TBaudRate : std::uint8_t {
    brCustom,
    br110,
    br300,
    br600,
    br1200,
    br2400,
    br4800,
    br9600,
    br14400,
    br19200,
    br38400,
    br56000,
    br57600,
    br115200,
    br128000,
    br256000,
};
template <>
struct NamesOf<TBaudRate> {
    // clang-format off
    static constexpr const char* Names[] = {"brCustom", "br110",   "br300",   "br600",   "br1200",  "br2400",
                                            "br4800",   "br9600",  "br14400", "br19200", "br38400", "br56000",
                                            "br57600",  "br115200", "br128000", "br256000"};
    // clang-format on
};

enum TStopBits : std::uint8_t { sbOneStopBit, sbOne5StopBits, sbTwoStopBits };
template <>
struct NamesOf<TStopBits> {
    static constexpr const char* Names[] = {"sbOneStopBit", "sbOne5StopBits", "sbTwoStopBits"};
};

enum TDataBits : std::uint8_t { dbFive, dbSix, dbSeven, dbEight };
template <>
struct NamesOf<TDataBits> {
    static constexpr const char* Names[] = {"dbFive", "dbSix", "dbSeven", "dbEight"};
};

enum TSyncMethod : std::uint8_t {
    smThreadSync,  // handlers run on the window thread, and the event thread waits for them
    smWindowSync,  // the same, but the event thread goes on as soon as they begin
    smNone,        // handlers run on the event thread and leave windows alone
};
template <>
struct NamesOf<TSyncMethod> {
    static constexpr const char* Names[] = {"smThreadSync", "smWindowSync", "smNone"};
};

enum TComEvent {
    evRxChar = 1,
    evTxEmpty = 2,
    evRxFlag = 4,
    evRing = 8,
    evBreak = 16,
    evCTS = 32,
    evDSR = 64,
    evError = 128,
    evRLSD = 256,
    evRx80Full = 512,
};
Q_DECLARE_FLAGS(TComEvents, TComEvent)
Q_DECLARE_OPERATORS_FOR_FLAGS(TComEvents)
template <>
struct NamesOf<TComEvent> {
    // clang-format off
    static constexpr const char* Names[] = {"evRxChar", "evTxEmpty", "evRxFlag", "evRing", "evBreak",
                                            "evCTS",    "evDSR",     "evError",  "evRLSD", "evRx80Full"};
    // clang-format on
};

enum TComError {
    ceFrame = 1,
    ceRxParity = 2,
    ceOverrun = 4,
    ceBreak = 8,
    ceIO = 16,
    ceMode = 32,
    ceRxOver = 64,
    ceTxFull = 128,
};
Q_DECLARE_FLAGS(TComErrors, TComError)
Q_DECLARE_OPERATORS_FOR_FLAGS(TComErrors)

enum TModemSignal { msCTS = 1, msDSR = 2, msRing = 4, msRLSD = 8 };
Q_DECLARE_FLAGS(TModemSignals, TModemSignal)
Q_DECLARE_OPERATORS_FOR_FLAGS(TModemSignals)

// Which settings are kept in an INI file or in the registry.
enum TStoredGroup { sgLine = 1, sgFlowControl = 2, sgBuffer = 4, sgTimeouts = 8, sgParity = 16, sgOthers = 32 };
Q_DECLARE_FLAGS(TStoredGroups, TStoredGroup)
Q_DECLARE_OPERATORS_FOR_FLAGS(TStoredGroups)

// --- Parity

enum TParityBits : std::uint8_t { prNone, prOdd, prEven, prMark, prSpace };
template <>
struct NamesOf<TParityBits> {
    static constexpr const char* Names[] = {"prNone", "prOdd", "prEven", "prMark", "prSpace"};
};

struct TComParity {
    TParityBits Bits = prNone;
    bool Check = false;    // report bytes with wrong parity
    bool Replace = false;  // and put this one in their place
    char ReplaceChar = 0;
    bool operator==(const TComParity&) const = default;
};
template <>
struct FieldsOf<TComParity> {
    static constexpr std::tuple Fields{FieldOf{"Bits", &TComParity::Bits}, FieldOf{"Check", &TComParity::Check},
                                       FieldOf{"Replace", &TComParity::Replace},
                                       FieldOf{"ReplaceChar", &TComParity::ReplaceChar}};
};

// --- Flow control

enum TDTRFlowControl : std::uint8_t { dtrDisable, dtrEnable, dtrHandshake };
template <>
struct NamesOf<TDTRFlowControl> {
    static constexpr const char* Names[] = {"dtrDisable", "dtrEnable", "dtrHandshake"};
};

enum TRTSFlowControl : std::uint8_t { rtsDisable, rtsEnable, rtsHandshake, rtsToggle };
template <>
struct NamesOf<TRTSFlowControl> {
    static constexpr const char* Names[] = {"rtsDisable", "rtsEnable", "rtsHandshake", "rtsToggle"};
};

enum TFlowControl : std::uint8_t { fcHardware, fcSoftware, fcNone, fcCustom };

struct TComFlowControl {
    bool OutCTSFlow = false;  // send only while this line is on
    bool OutDSRFlow = false;
    TDTRFlowControl ControlDTR = dtrDisable;
    TRTSFlowControl ControlRTS = rtsDisable;
    bool XonXoffOut = false;      // obey these characters
    bool XonXoffIn = false;       // send them
    bool DSRSensitivity = false;  // ignore what arrives while DSR is off
    bool TxContinueOnXoff = false;
    char XonChar = 17;
    char XoffChar = 19;
    bool operator==(const TComFlowControl&) const = default;

    // The usual kinds in one word. fcCustom, when set, changes nothing.
    TFlowControl FlowControl() const;
    void SetFlowControl(TFlowControl value);
};
template <>
struct FieldsOf<TComFlowControl> {
    using T = TComFlowControl;
    static constexpr std::tuple Fields{FieldOf{"OutCTSFlow", &T::OutCTSFlow},
                                       FieldOf{"OutDSRFlow", &T::OutDSRFlow},
                                       FieldOf{"ControlDTR", &T::ControlDTR},
                                       FieldOf{"ControlRTS", &T::ControlRTS},
                                       FieldOf{"XonXoffOut", &T::XonXoffOut},
                                       FieldOf{"XonXoffIn", &T::XonXoffIn},
                                       FieldOf{"DSRSensitivity", &T::DSRSensitivity},
                                       FieldOf{"TxContinueOnXoff", &T::TxContinueOnXoff},
                                       FieldOf{"XonChar", &T::XonChar},
                                       FieldOf{"XoffChar", &T::XoffChar}};
};

// --- Time-outs and queues

// Milliseconds that one read or write may take: the constant, and so much more for each byte. 0 and 0: no end. Between
// two bytes a read waits for the interval at most; -1 alone: it takes what is there and never waits.
struct TComTimeouts {
    int ReadInterval = -1;
    int ReadTotalMultiplier = 0;
    int ReadTotalConstant = 0;
    int WriteTotalMultiplier = 100;
    int WriteTotalConstant = 1000;
    bool operator==(const TComTimeouts&) const = default;
};
template <>
struct FieldsOf<TComTimeouts> {
    using T = TComTimeouts;
    static constexpr std::tuple Fields{
        FieldOf{"ReadInterval", &T::ReadInterval}, FieldOf{"ReadTotalMultiplier", &T::ReadTotalMultiplier},
        FieldOf{"ReadTotalConstant", &T::ReadTotalConstant}, FieldOf{"WriteTotalMultiplier", &T::WriteTotalMultiplier},
        FieldOf{"WriteTotalConstant", &T::WriteTotalConstant}};
};

struct TComBuffer {
    int InputSize = 1024;   // bytes; always even
    int OutputSize = 1024;  // kept for stored settings: the driver sizes its own queue
    bool operator==(const TComBuffer&) const = default;
};
template <>
struct FieldsOf<TComBuffer> {
    static constexpr std::tuple Fields{FieldOf{"InputSize", &TComBuffer::InputSize},
                                       FieldOf{"OutputSize", &TComBuffer::OutputSize}};
};

}  // namespace kwv

// How the settings of a port read in INI files, in the registry and in lists to choose from. Texts are understood in
// capital and small letters; one that says nothing stands for the usual value.
#pragma once

#include "serial/port_settings.h"

namespace kwv {

template <class Value>
struct TextsOf;
template <>
struct TextsOf<TBaudRate> {
    // clang-format off
    static constexpr const char* Texts[] = {"Custom", "110",   "300",   "600",   "1200",  "2400",   "4800",   "9600",
                                            "14400",  "19200", "38400", "56000", "57600", "115200", "128000", "256000"};
    // clang-format on
    static constexpr TBaudRate Usual = br9600;
};
template <>
struct TextsOf<TStopBits> {
    static constexpr const char* Texts[] = {"1", "1.5", "2"};
    static constexpr TStopBits Usual = sbOneStopBit;
};
template <>
struct TextsOf<TDataBits> {
    static constexpr const char* Texts[] = {"5", "6", "7", "8"};
    static constexpr TDataBits Usual = dbEight;
};
template <>
struct TextsOf<TParityBits> {
    static constexpr const char* Texts[] = {"None", "Odd", "Even", "Mark", "Space"};
    static constexpr TParityBits Usual = prNone;
};
template <>
struct TextsOf<TFlowControl> {
    static constexpr const char* Texts[] = {"Hardware", "Software", "None", "Custom"};
    static constexpr TFlowControl Usual = fcCustom;
};
template <>
struct TextsOf<TDTRFlowControl> {
    static constexpr const char* Texts[] = {"Disable", "Enable", "Handshake"};
    static constexpr TDTRFlowControl Usual = dtrDisable;
};
template <>
struct TextsOf<TRTSFlowControl> {
    static constexpr const char* Texts[] = {"Disable", "Enable", "Handshake", "Toggle"};
    static constexpr TRTSFlowControl Usual = rtsDisable;
};
template <>
struct TextsOf<bool> {
    static constexpr const char* Texts[] = {"No", "Yes"};
    static constexpr bool Usual = false;
};

template <class Value>
QString PortText(Value value) {
    return QLatin1String(TextsOf<Value>::Texts[value]);
}

template <class Value>
Value FromPortText(const QString& text) {
    for (int i = 0; i < int(std::size(TextsOf<Value>::Texts)); ++i)
        if (text.compare(QLatin1String(TextsOf<Value>::Texts[i]), Qt::CaseInsensitive) == 0)
            return Value(i);
    return TextsOf<Value>::Usual;
}

// A character that can't be seen is written as its code: #17.
template <>
QString PortText(char value);
template <>
char FromPortText(const QString& text);

// The same, with a name for each kind of setting.
inline QString BaudRateToText(TBaudRate value) { return PortText(value); }
inline QString StopBitsToText(TStopBits value) { return PortText(value); }
inline QString DataBitsToText(TDataBits value) { return PortText(value); }
inline QString ParityBitsToText(TParityBits value) { return PortText(value); }
inline QString FlowControlToText(TFlowControl value) { return PortText(value); }
inline QString DTRFlowControlToText(TDTRFlowControl value) { return PortText(value); }
inline QString RTSFlowControlToText(TRTSFlowControl value) { return PortText(value); }
inline QString BoolToYesNo(bool value) { return PortText(value); }
inline QString CharToText(char value) { return PortText(value); }

inline TBaudRate TextToBaudRate(const QString& text) { return FromPortText<TBaudRate>(text); }
inline TStopBits TextToStopBits(const QString& text) { return FromPortText<TStopBits>(text); }
inline TDataBits TextToDataBits(const QString& text) { return FromPortText<TDataBits>(text); }
inline TParityBits TextToParityBits(const QString& text) { return FromPortText<TParityBits>(text); }
inline TFlowControl TextToFlowControl(const QString& text) { return FromPortText<TFlowControl>(text); }
inline TDTRFlowControl TextToDTRFlowControl(const QString& text) { return FromPortText<TDTRFlowControl>(text); }
inline TRTSFlowControl TextToRTSFlowControl(const QString& text) { return FromPortText<TRTSFlowControl>(text); }
inline bool YesNoToBool(const QString& text) { return FromPortText<bool>(text); }
inline char TextToChar(const QString& text) { return FromPortText<char>(text); }

}  // namespace kwv

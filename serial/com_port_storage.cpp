// A port's settings in an INI file and in the registry. Other programs know these keys, their order and their texts.
#include "platform/system/settings_store.h"
#include "platform/values/numbers.h"
#include "serial/com_port.h"
#include "serial/port_texts.h"

#include <utility>

namespace kwv {

namespace {

constexpr std::string_view CustomBaudRateKey = "CustomBaudRate";

// Visits every setting of the stored groups: its key, its value, and how to set it.
template <class Visitor>
void VisitSettings(TCustomComPort& port, Visitor visit) {
    using T = TCustomComPort;
    const auto value = [&](const char* key, auto get, auto set) {
        visit(key, (port.*get)(), [&](const auto& read) { (port.*set)(read); });
    };
    const auto part = [&](const char* key, auto get, auto set, auto field) {
        visit(key, (port.*get)().*field, [&](const auto& read) {
            auto whole = (port.*get)();
            whole.*field = read;
            (port.*set)(whole);
        });
    };

    const TStoredGroups groups = port.StoredGroups;
    if (groups & sgLine) {
        value("Port", &T::Port, &T::SetPort);
        value("BaudRate", &T::BaudRate, &T::SetBaudRate);
        if (port.BaudRate() == brCustom)
            value(CustomBaudRateKey.data(), &T::CustomBaudRate, &T::SetCustomBaudRate);
        value("StopBits", &T::StopBits, &T::SetStopBits);
        value("DataBits", &T::DataBits, &T::SetDataBits);
        part("Parity", &T::Parity, &T::SetParity, &TComParity::Bits);
        visit("FlowControl", port.FlowControl().FlowControl(), [&](TFlowControl read) {
            TComFlowControl whole = port.FlowControl();
            whole.SetFlowControl(read);
            port.SetFlowControl(whole);
        });
    }
    if (groups & sgOthers) {
        value("EventChar", &T::EventChar, &T::SetEventChar);
        value("DiscardNull", &T::DiscardNull, &T::SetDiscardNull);
    }
    if (groups & sgParity) {
        part("Parity.Check", &T::Parity, &T::SetParity, &TComParity::Check);
        part("Parity.Replace", &T::Parity, &T::SetParity, &TComParity::Replace);
        part("Parity.ReplaceChar", &T::Parity, &T::SetParity, &TComParity::ReplaceChar);
    }
    if (groups & sgBuffer) {
        part("Buffer.OutputSize", &T::Buffer, &T::SetBuffer, &TComBuffer::OutputSize);
        part("Buffer.InputSize", &T::Buffer, &T::SetBuffer, &TComBuffer::InputSize);
    }
    if (groups & sgTimeouts) {
        const auto time = [&](const char* key, auto field) { part(key, &T::Timeouts, &T::SetTimeouts, field); };
        time("Timeouts.ReadInterval", &TComTimeouts::ReadInterval);
        time("Timeouts.ReadTotalConstant", &TComTimeouts::ReadTotalConstant);
        time("Timeouts.ReadTotalMultiplier", &TComTimeouts::ReadTotalMultiplier);
        time("Timeouts.WriteTotalConstant", &TComTimeouts::WriteTotalConstant);
        time("Timeouts.WriteTotalMultiplier", &TComTimeouts::WriteTotalMultiplier);
    }
    if (groups & sgFlowControl) {
        const auto flow = [&](const char* key, auto field) { part(key, &T::FlowControl, &T::SetFlowControl, field); };
        flow("FlowControl.ControlRTS", &TComFlowControl::ControlRTS);
        flow("FlowControl.ControlDTR", &TComFlowControl::ControlDTR);
        flow("FlowControl.DSRSensitivity", &TComFlowControl::DSRSensitivity);
        flow("FlowControl.OutCTSFlow", &TComFlowControl::OutCTSFlow);
        flow("FlowControl.OutDSRFlow", &TComFlowControl::OutDSRFlow);
        flow("FlowControl.TxContinueOnXoff", &TComFlowControl::TxContinueOnXoff);
        flow("FlowControl.XonXoffIn", &TComFlowControl::XonXoffIn);
        flow("FlowControl.XonXoffOut", &TComFlowControl::XonXoffOut);
        flow("FlowControl.XoffChar", &TComFlowControl::XoffChar);
        flow("FlowControl.XonChar", &TComFlowControl::XonChar);
    }
}

QString TextOf(const QString& value) { return value; }
template <class Value>
QString TextOf(Value value) {
    return PortText(value);
}

Variant Stored(int value) { return value; }
// The text "1.5" would stand in quotes, and others read these settings as well. A number has none.
Variant Stored(TStopBits value) { return *TryStrToFloat(TextOf(value)); }
template <class Value>
Variant Stored(const Value& value) {
    return TextOf(value);
}

void SaveSettings(TCustomComPort& port, TSettingsStore& store) {
    VisitSettings(
        port, [&](const char* key, const auto& value, const auto&) { store.Write(QLatin1String(key), Stored(value)); });
    store.Save();
}

// A port can't do without a name.
QString FromText(const QString& text, const QString& present) { return text.isEmpty() ? present : text; }
template <class Value>
Value FromText(const QString& text, Value) {
    return FromPortText<Value>(text);
}

}  // namespace

void TCustomComPort::SaveSettingsToRegistry(TRegistryStore& store) { SaveSettings(*this, store); }

void TCustomComPort::SaveSettingsToIni(TIniStore& store) {
    const KeepOpenedKey opened(store);
    store.OpenKey(Name());
    SaveSettings(*this, store);
}

// What is missing reads as an empty text; a missing number is an error.
void TCustomComPort::LoadSettingsFromRegistry(TRegistryStore& store) {
    VisitSettings(*this, [&]<class Value>(const char* key, const Value& present, const auto& set) {
        if constexpr (std::is_same_v<Value, int>)
            set(store.Read(QLatin1String(key)).ToInt());
        else
            set(FromText(store.Read(QLatin1String(key), QString()).ToString(), present));
    });
}

// What is missing stays as it is, but for a rate that BaudRate has just asked for.
void TCustomComPort::LoadSettingsFromIni(TIniStore& store) {
    const KeepOpenedKey opened(store);
    store.OpenKey(Name());
    VisitSettings(*this, [&]<class Value>(const char* key, const Value& present, const auto& set) {
        if constexpr (std::is_same_v<Value, int>) {
            const auto number = TryStrToInt(store.Read(QLatin1String(key)).ToString());
            const int usual = key == CustomBaudRateKey ? 9600 : present;
            set(number && std::in_range<int>(*number) ? int(*number) : usual);
        } else {
            set(FromText(store.Read(QLatin1String(key), TextOf(present)).ToString(), present));
        }
    });
}

}  // namespace kwv

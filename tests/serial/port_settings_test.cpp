// Settings as texts, and where they are kept.
#include "platform/system/settings_store.h"
#include "platform/values/formats.h"
#include "serial/com_port.h"
#include "serial/port_texts.h"
#include "tests/support/own_registry.h"

#include <gmock/gmock.h>

namespace kwv {

namespace {

TEST(PortTexts, AreReadInAnyCaseAndHaveAUsualValue) {
    EXPECT_EQ(TextToBaudRate(u"custom"_s), brCustom);
    EXPECT_EQ(TextToBaudRate(u"fast"_s), br9600);
    EXPECT_EQ(TextToFlowControl(u""_s), fcCustom);
    EXPECT_EQ(StopBitsToText(sbOne5StopBits), u"1.5");
    EXPECT_TRUE(YesNoToBool(u"yes"_s));
    // clang-format off
    const std::pair<char, const char*> characters[] = {{'\0', "#0"}, {17, "#17"}, {' ', "#32"}, {'#', "#"},
                                                       {'A', "A"},   {127, "\x7F"}, {char(200), "#200"}};
    // clang-format on
    for (const auto& [character, text] : characters) {
        EXPECT_EQ(CharToText(character), QLatin1String(text));
        EXPECT_EQ(TextToChar(QLatin1String(text)), character);
    }
    EXPECT_EQ(TextToChar(u""_s), '\0');
    EXPECT_EQ(TextToChar(u"#x"_s), '\0');
    EXPECT_EQ(TextToChar(u"xyz"_s), 'x');
}

TEST(FlowControl, IsSummedUpInOneWord) {
    TComFlowControl flow;
    flow.ControlDTR = dtrEnable;
    EXPECT_EQ(flow.FlowControl(), fcNone);
    for (const TFlowControl kind : {fcHardware, fcSoftware, fcNone}) {
        flow.SetFlowControl(kind);
        EXPECT_EQ(flow.FlowControl(), kind);
        flow.SetFlowControl(fcCustom);
        EXPECT_EQ(flow.FlowControl(), kind) << "it changes nothing";
    }
    flow.ControlRTS = rtsEnable;
    EXPECT_EQ(flow.FlowControl(), fcCustom);
    EXPECT_EQ(flow.ControlDTR, dtrEnable);
}

class PortSettings : public ::testing::Test {
protected:
    PortSettings() { Port->SetName(u"Scale"_s); }
    ~PortSettings() override { SetLocaleForTests({}); }

    // Each call stands for a run of a program.
    void WithIni(const std::function<void(TIniStore&)>& work) const {
        TIniStore store(Path);
        work(store);
    }
    void WithRegistry(const std::function<void(TRegistryStore&)>& work) const {
        TRegistryStore store;
        store.OpenKey(u"Software\\Scale"_s);
        work(store);
    }
    std::string IniText() const {
        QFile file(Path);
        return file.open(QIODevice::ReadOnly) ? file.readAll().simplified().toStdString() : "";
    }

    const OwnRegistry Registry;
    const QTemporaryDir Folder;
    const QString Path = Folder.filePath(u"ports.ini"_s);
    Owned<TComPort> Port = MakeOwned<TComPort>();
};

TEST_F(PortSettings, HaveKeysAndTextsThatOthersKnow) {
    WithIni([&](TIniStore& store) {
        store.OpenKey(u"Program"_s);
        Port->SaveSettingsToIni(store);
        EXPECT_EQ(store.OpenedKey(), "Program");
    });
    EXPECT_EQ(IniText(), "[Scale] Port=COM1 BaudRate=9600 StopBits=1 DataBits=8 Parity=None FlowControl=None");

    const auto nameless = MakeOwned<TComPort>();
    nameless->SetBaudRate(brCustom);
    nameless->SetCustomBaudRate(250'000);
    nameless->SetStopBits(sbOne5StopBits);
    nameless->StoredGroups = TStoredGroups::fromInt(63);
    QFile::remove(Path);
    WithIni([&](TIniStore& store) { nameless->SaveSettingsToIni(store); });
    EXPECT_EQ(IniText(),
              "Port=COM1 BaudRate=Custom CustomBaudRate=250000 StopBits=1.5 DataBits=8 Parity=None FlowControl=None "
              "EventChar=#0 DiscardNull=No "
              "Parity.Check=No Parity.Replace=No Parity.ReplaceChar=#0 "
              "Buffer.OutputSize=1024 Buffer.InputSize=1024 "
              "Timeouts.ReadInterval=-1 Timeouts.ReadTotalConstant=0 Timeouts.ReadTotalMultiplier=0 "
              "Timeouts.WriteTotalConstant=1000 Timeouts.WriteTotalMultiplier=100 "
              "FlowControl.ControlRTS=Disable FlowControl.ControlDTR=Disable FlowControl.DSRSensitivity=No "
              "FlowControl.OutCTSFlow=No FlowControl.OutDSRFlow=No FlowControl.TxContinueOnXoff=No "
              "FlowControl.XonXoffIn=No FlowControl.XonXoffOut=No FlowControl.XoffChar=#19 FlowControl.XonChar=#17");
}

// Every setting differs from a new port's.
void SetAll(TCustomComPort& port) {
    port.StoredGroups = TStoredGroups::fromInt(63);
    port.SetPort(u"ttyUSB3"_s);
    port.SetBaudRate(brCustom);
    port.SetCustomBaudRate(31'250);
    port.SetStopBits(sbOne5StopBits);
    port.SetDataBits(dbSeven);
    port.SetEventChar(';');
    port.SetDiscardNull(true);
    port.SetParity({prEven, true, true, '?'});
    port.SetBuffer({4096, 2048});
    port.SetTimeouts({10, 20, 30, 40, 50});
    port.SetFlowControl({true, true, dtrHandshake, rtsToggle, true, true, true, true, 'a', char(0xF0)});
}

void ExpectSame(const TCustomComPort& port, const TCustomComPort& other) {
    EXPECT_EQ(port.Port(), other.Port());
    EXPECT_EQ(port.BaudRate(), other.BaudRate());
    EXPECT_EQ(port.CustomBaudRate(), other.CustomBaudRate());
    EXPECT_EQ(port.StopBits(), other.StopBits());
    EXPECT_EQ(port.DataBits(), other.DataBits());
    EXPECT_EQ(port.EventChar(), other.EventChar());
    EXPECT_EQ(port.DiscardNull(), other.DiscardNull());
    EXPECT_EQ(port.Parity(), other.Parity());
    EXPECT_EQ(port.Buffer(), other.Buffer());
    EXPECT_EQ(port.Timeouts(), other.Timeouts());
    EXPECT_EQ(port.FlowControl(), other.FlowControl());
}

TEST_F(PortSettings, ComeBackFromBothStoresInAnyCountry) {
    SetLocaleForTests(u"de_DE"_s);
    SetAll(*Port);
    WithIni([&](TIniStore& store) { Port->SaveSettingsToIni(store); });
    WithRegistry([&](TRegistryStore& store) { Port->SaveSettingsToRegistry(store); });

    const auto from_ini = MakeOwned<TComPort>(), from_registry = MakeOwned<TComPort>();
    from_ini->SetName(Port->Name());
    from_ini->StoredGroups = from_registry->StoredGroups = Port->StoredGroups;
    WithIni([&](TIniStore& store) { from_ini->LoadSettingsFromIni(store); });
    ExpectSame(*from_ini, *Port);
    WithRegistry([&](TRegistryStore& store) { from_registry->LoadSettingsFromRegistry(store); });
    ExpectSame(*from_registry, *Port);
}

TEST_F(PortSettings, StayWhereTheIniFileSaysNothing) {
    SetAll(*Port);
    TIniStore ini(Path);
    Port->LoadSettingsFromIni(ini);
    const auto expected = MakeOwned<TComPort>();
    SetAll(*expected);
    expected->SetCustomBaudRate(9600);
    ExpectSame(*Port, *expected);

    ini.OpenKey(Port->Name());
    ini.Write(u"Buffer.InputSize"_s, u"large"_s);
    ini.Write(u"StopBits"_s, u"many"_s);
    ini.Write(u"Port"_s, u""_s);
    Port->LoadSettingsFromIni(ini);
    expected->SetStopBits(sbOneStopBit);
    ExpectSame(*Port, *expected);
}

TEST_F(PortSettings, AreUsualWhereTheRegistrySaysNothing) {
    SetAll(*Port);
    Port->StoredGroups = sgLine | sgParity;
    WithRegistry([&](TRegistryStore& store) { Port->LoadSettingsFromRegistry(store); });
    EXPECT_EQ(Port->Port(), u"ttyUSB3");
    EXPECT_EQ(Port->BaudRate(), br9600);
    EXPECT_EQ(Port->DataBits(), dbEight);
    EXPECT_EQ(Port->Parity(), TComParity());
    EXPECT_EQ(Port->FlowControl().ControlRTS, rtsToggle) << "no text is a custom one";

    Port->StoredGroups = sgBuffer | sgTimeouts;
    WithRegistry([&](TRegistryStore& store) { EXPECT_THROW(Port->LoadSettingsFromRegistry(store), Exception); });
    EXPECT_EQ(Port->Timeouts().ReadInterval, 10);
}

}  // namespace

}  // namespace kwv

// A serial port as a component: its settings are properties, and what happens on its line comes as events.
//
//     const auto port = MakeOwned<TComPort>();
//     port->SetPort(u"COM3"_s);
//     port->SetBaudRate(br115200);
//     port->SetTriggersOnRxChar(false);
//     port->OnRxBuf = [&](TPersistent&, const char* buffer, int count) { received.append(buffer, count); };
//     port->Open();
#pragma once

#include "platform/base/event.h"
#include "platform/base/literals.h"
#include "platform/objects/component.h"
#include "serial/com_thread.h"
#include "serial/turns.h"

namespace kwv {

class TIniStore;
class TRegistryStore;

using TRxCharEvent = Event<TPersistent&, int /*count*/>;
using TRxBufEvent = Event<TPersistent&, const char* /*buffer*/, int /*count*/>;
using TComErrorEvent = Event<TPersistent&, TComErrors>;
using TComSignalEvent = Event<TPersistent&, bool /*on_off*/>;

// Hears what the port does, before the port's own handlers. Those that are set are called.
struct TComPortLink : Linkable {
    using Notice = Event<TCustomComPort&>;
    using Change = Event<TCustomComPort&, bool /*on*/>;
    using Transfer = Event<TCustomComPort&, const char* /*buffer*/, int /*count*/>;

    Change ConnectionChanged;
    Transfer DataReceived;  // the port has read what came in
    Transfer DataSent;
    Notice TransmitEmpty;
    Notice EventCharReceived;
    Change CTSChanged, DSRChanged, RLSDChanged;
    Notice RingDetected;
    Change TransmitActivity;
    Change ReceiveActivity;  // off: all that came in has been read
};

class TCustomComPort : public TComponent {
public:
    explicit TCustomComPort(TComponent* owner = nullptr);
    ~TCustomComPort() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Any thread may do this. OnAfterOpen and the like come in the thread that calls.
    void Open();
    void Close();
    bool Connected() const { return connected_; }
    void SetConnected(bool value);
    int Handle() const;  // -1 while it is closed

    // --- Settings. A change goes to the open device at once, or with all others when the outermost update ends.
    void BeginUpdate() { ++UpdateCount; }
    void EndUpdate();
    const QString& Port() const { return port_; }  // COM3, ttyUSB0, /dev/serial/by-id/…
    void SetPort(const QString& value);
    TBaudRate BaudRate() const { return baud_rate_; }
    void SetBaudRate(TBaudRate value) { Change(baud_rate_, value, &TCustomComPort::WriteLineSettings); }
    int CustomBaudRate() const { return custom_baud_rate_; }
    void SetCustomBaudRate(int value) { Change(custom_baud_rate_, value, &TCustomComPort::WriteLineSettings); }
    TStopBits StopBits() const { return stop_bits_; }
    void SetStopBits(TStopBits value) { Change(stop_bits_, value, &TCustomComPort::WriteLineSettings); }
    TDataBits DataBits() const { return data_bits_; }
    void SetDataBits(TDataBits value) { Change(data_bits_, value, &TCustomComPort::WriteLineSettings); }
    bool DiscardNull() const { return discard_null_; }
    void SetDiscardNull(bool value) { Change(discard_null_, value, &TCustomComPort::WriteLineSettings); }
    char EventChar() const { return event_char_; }
    void SetEventChar(char value) { Change(event_char_, value, &TCustomComPort::WriteLineSettings); }
    const TComParity& Parity() const { return parity_; }
    void SetParity(const TComParity& value) { Change(parity_, value, &TCustomComPort::WriteLineSettings); }
    const TComFlowControl& FlowControl() const { return flow_control_; }
    void SetFlowControl(const TComFlowControl& value) {
        Change(flow_control_, value, &TCustomComPort::WriteLineSettings);
    }
    const TComTimeouts& Timeouts() const { return timeouts_; }
    void SetTimeouts(const TComTimeouts& value) { Change(timeouts_, value, &TCustomComPort::WriteTimeouts); }
    const TComBuffer& Buffer() const { return buffer_; }
    void SetBuffer(TComBuffer value);
    TSyncMethod SyncMethod() const { return sync_method_; }
    void SetSyncMethod(TSyncMethod value);  // only while closed
    bool TriggersOnRxChar() const { return triggers_on_rx_char_ && !HasRxBufLink; }
    void SetTriggersOnRxChar(bool value) { triggers_on_rx_char_ = value; }  // false: OnRxBuf in place of OnRxChar

    TComEvents Events = TComEvents::fromInt(1023);  // all; this and the next hold from the next Open on
    TThreadPriority EventPriority = tpNormal;
    TStoredGroups StoredGroups = sgLine;
    QString PortLinks;    // the folder whose links give devices the names COM1, COM2, …
    int UpdateCount = 0;  // while it isn't 0, settings stay away from the device
    std::vector<WeakLink<TComPortLink>> Links;
    bool HasRxBufLink = false;  // one of them takes what comes in

    // --- Bytes and signals. EComPort once the device is gone, and all that came in before has been asked for.
    int QueuedInputCount();
    TModemSignals Signals();
    TComErrors LastErrors();            // since the last call
    int Read(char* buffer, int count);  // as long as Timeouts say; answers how many there were
    int Write(const QByteArray& data);  // the same; waits until the last byte has gone out
    int StartOverlappedRead(char* buffer, int count, TAsyncRecord* async);
    int AwaitOverlapped(TAsyncRecord* async);  // finishes a read, or a write of the record's data
    void CancelAllOverlapped();

    TNotifyEvent OnAfterOpen, OnAfterClose, OnBeforeOpen, OnBeforeClose;
    TRxCharEvent OnRxChar;
    TRxBufEvent OnRxBuf;
    TNotifyEvent OnTxEmpty, OnBreak, OnRing;
    TComSignalEvent OnCTSChange, OnDSRChange, OnRLSDChange;
    TNotifyEvent OnRxFlag;
    // With ceIO the device was pulled out. The port stays Connected until it is closed.
    TComErrorEvent OnError;
    TNotifyEvent OnRx80Full;

    // --- Where settings are kept: the section with the component's name, or the key that is open
    virtual void SaveSettingsToRegistry(TRegistryStore& store);
    virtual void SaveSettingsToIni(TIniStore& store);
    virtual void LoadSettingsFromRegistry(TRegistryStore& store);
    virtual void LoadSettingsFromIni(TIniStore& store);

protected:
    void BeforeDestruction() override;
    void Loaded() override;

    virtual void OpenDeviceHandle();
    virtual void CloseDeviceHandle();
    virtual void ConfigureDevice();
    virtual void WriteLineSettings();
    virtual void WriteTimeouts();
    virtual void WriteQueueSizes();

    virtual void FireBeforeOpen() { OnBeforeOpen(*this); }
    virtual void FireAfterOpen() { OnAfterOpen(*this); }
    virtual void FireBeforeClose() { OnBeforeClose(*this); }
    virtual void FireAfterClose() { OnAfterClose(*this); }
    virtual void FireRxChar(int count) { OnRxChar(*this, count); }
    virtual void FireRxBuf(const char* buffer, int count) { OnRxBuf(*this, buffer, count); }
    virtual void FireTxEmpty() { OnTxEmpty(*this); }
    virtual void FireBreak() { OnBreak(*this); }
    virtual void FireRing() { OnRing(*this); }
    virtual void FireRxFlag() { OnRxFlag(*this); }
    virtual void FireCTSChange(bool on) { OnCTSChange(*this, on); }
    virtual void FireDSRChange(bool on) { OnDSRChange(*this, on); }
    virtual void FireRLSDChange(bool on) { OnRLSDChange(*this, on); }
    virtual void FireError(TComErrors errors) { OnError(*this, errors); }
    virtual void FireRx80Full() { OnRx80Full(*this); }

private:
    friend class TComThread;
    using Step = void (TCustomComPort::*)();
    using SignalStep = void (TCustomComPort::*)(bool on);

    template <class Value>
    void Change(Value& setting, const std::type_identity_t<Value>& value, Step write) {
        if (setting == value)
            return;
        setting = value;
        (this->*write)();
    }
    // False: the port didn't outlive it.
    template <class Handler, class... Args>
    bool TellLinks(Handler TComPortLink::* handler, Args... args);

    // Whoever opens or closes the port has the turn.
    Turn TakeTurn() const;
    bool OpenLine();
    bool CloseLine();
    void StopEventThreads();
    std::shared_ptr<ComLine> Line(int code_if_closed) const;
    std::shared_ptr<ComLine> LineForSettings() const;  // none: they are only kept
    DeviceSettings SettingsOfDevice() const;

    // What the event thread brings, and what is told at first. Handlers may close the line: nothing follows then.
    void DeliverEvents(TComEvents events, const ComLine& line) noexcept;
    void HandleAfterOpen(const ComLine& line);
    void HandleBeforeClose();
    void HandleRxChar();
    bool OfferReceivedData(int count);
    void HandleTxEmpty();
    void HandleRxFlag();
    void HandleRing();
    void HandleError();
    void HandleCTSChange() { TellSignal(msCTS, &TComPortLink::CTSChanged, &TCustomComPort::FireCTSChange); }
    void HandleDSRChange() { TellSignal(msDSR, &TComPortLink::DSRChanged, &TCustomComPort::FireDSRChange); }
    void HandleRLSDChange() { TellSignal(msRLSD, &TComPortLink::RLSDChanged, &TCustomComPort::FireRLSDChange); }
    void TellSignal(TModemSignal signal, TComPortLink::Change TComPortLink::* changed, SignalStep fire);

    QString port_ = u"COM1"_s;
    TBaudRate baud_rate_ = br9600;
    int custom_baud_rate_ = 9600;
    TStopBits stop_bits_ = sbOneStopBit;
    TDataBits data_bits_ = dbEight;
    bool discard_null_ = false;
    char event_char_ = 0;
    TComParity parity_;
    TComFlowControl flow_control_;
    TComTimeouts timeouts_;
    TComBuffer buffer_;
    TSyncMethod sync_method_ = smThreadSync;
    bool triggers_on_rx_char_ = true;

    // A handler on the event thread may close the port.
    std::atomic<bool> connected_ = false;
    std::atomic<bool> is_ending_ = false;  // nobody opens it any more
    std::atomic<std::shared_ptr<ComLine>> line_;
    const std::shared_ptr<Turns> turns_ = std::make_shared<Turns>();
    // The last one serves the open line. A handler that closed it, and perhaps opened it anew, still runs on its own.
    std::vector<std::shared_ptr<TComThread>> event_threads_;
};

template <class Handler, class... Args>
bool TCustomComPort::TellLinks(Handler TComPortLink::* handler, Args... args) {
    const WeakLink<TCustomComPort> self(this);
    const auto present = Links;
    for (const auto& link : present) {
        const Handler call = self && link ? link.Get()->*handler : nullptr;
        if (call)
            call(*this, args...);
    }
    return bool(self);
}

// The one for forms: it publishes its properties.
class TComPort : public TCustomComPort {
public:
    using TCustomComPort::TCustomComPort;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

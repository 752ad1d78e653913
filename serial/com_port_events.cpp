// What an open port tells its links and its handlers.
#include "platform/base/guard.h"
#include "serial/com_port.h"

namespace kwv {

void TCustomComPort::DeliverEvents(TComEvents events, const ComLine& line) noexcept {
    static constexpr struct {
        TComEvent Event;
        Step Handle;
    } Steps[] = {
        {evError, &TCustomComPort::HandleError},     {evRxChar, &TCustomComPort::HandleRxChar},
        {evTxEmpty, &TCustomComPort::HandleTxEmpty}, {evBreak, &TCustomComPort::FireBreak},
        {evRing, &TCustomComPort::HandleRing},       {evCTS, &TCustomComPort::HandleCTSChange},
        {evDSR, &TCustomComPort::HandleDSRChange},   {evRxFlag, &TCustomComPort::HandleRxFlag},
        {evRLSD, &TCustomComPort::HandleRLSDChange}, {evRx80Full, &TCustomComPort::FireRx80Full},
    };
    for (const auto& step : Steps)
        if (events.testFlag(step.Event) && !line.IsClosed())
            Guarded([&] { (this->*step.Handle)(); });
}

void TCustomComPort::HandleAfterOpen(const ComLine& line) {
    if (!TellLinks(&TComPortLink::ConnectionChanged, true))
        return;
    for (const Step step : {&TCustomComPort::FireAfterOpen, &TCustomComPort::HandleCTSChange,
                            &TCustomComPort::HandleDSRChange, &TCustomComPort::HandleRLSDChange})
        if (!line.IsClosed())
            (this->*step)();
}

void TCustomComPort::HandleBeforeClose() {
    const WeakLink<TCustomComPort> self(this);
    for (const auto changed : {&TComPortLink::CTSChanged, &TComPortLink::DSRChanged, &TComPortLink::RLSDChanged})
        if (self)
            TellLinks(changed, false);
    for (const SignalStep fire :
         {&TCustomComPort::FireCTSChange, &TCustomComPort::FireDSRChange, &TCustomComPort::FireRLSDChange})
        if (self)
            (this->*fire)(false);
    if (self)
        FireBeforeClose();
}

void TCustomComPort::HandleRxChar() {
    const std::shared_ptr<ComLine> line = line_;  // another thread may close it now
    const int count = line ? line->Count() : 0;
    if (count == 0 || !TellLinks(&TComPortLink::ReceiveActivity, true) || !connected_)
        return;
    if (TriggersOnRxChar() || !OfferReceivedData(count))
        FireRxChar(count);
}

// Reads the data for whoever wants it. False: nobody does.
bool TCustomComPort::OfferReceivedData(int count) {
    const bool is_wanted = std::ranges::any_of(Links, [](const auto& link) { return link && link->DataReceived; });
    if (!is_wanted && triggers_on_rx_char_)
        return false;
    const WeakLink<TCustomComPort> self(this);
    QByteArray data(count, Qt::Uninitialized);
    count = Read(data.data(), count);  // links hear of it
    if (self)
        FireRxBuf(data.constData(), count);
    if (self)
        TellLinks(&TComPortLink::DataReceived, data.constData(), count);
    return true;
}

void TCustomComPort::HandleTxEmpty() {
    if (TellLinks(&TComPortLink::TransmitActivity, false) && TellLinks(&TComPortLink::TransmitEmpty))
        FireTxEmpty();
}

void TCustomComPort::HandleRxFlag() {
    if (TellLinks(&TComPortLink::EventCharReceived))
        FireRxFlag();
}

void TCustomComPort::HandleRing() {
    if (TellLinks(&TComPortLink::RingDetected))
        FireRing();
}

void TCustomComPort::HandleError() {
    const std::shared_ptr<ComLine> line = line_;
    const TComErrors errors = line ? line->TakeErrors() : TComErrors();
    if (errors)
        FireError(errors);
}

void TCustomComPort::TellSignal(TModemSignal signal, TComPortLink::Change TComPortLink::* changed, SignalStep fire) {
    const std::shared_ptr<ComLine> line = line_;  // another thread may close it now
    const bool on = line && line->Signals().testFlag(signal);
    if (TellLinks(changed, on))
        (this->*fire)(on);
}

}  // namespace kwv

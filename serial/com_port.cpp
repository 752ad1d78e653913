#include "serial/com_port.h"

#include "platform/base/guard.h"
#include "platform/base/scope.h"
#include "platform/system/serial_ports.h"
#include "serial/port_error.h"

namespace kwv {

const ClassInfo& TCustomComPort::Info() {
    static const ClassInfo info = Describe<TCustomComPort>("TCustomComPort", TComponent::Info());
    return info;
}

const ClassInfo& TComPort::Info() {
    static const ClassInfo info =
        Describe<TComPort>("TComPort", TCustomComPort::Info())
            .Property("Connected", &TComPort::Connected, &TComPort::SetConnected, false)
            .Property("BaudRate", &TComPort::BaudRate, &TComPort::SetBaudRate)
            .Property("Port", &TComPort::Port, &TComPort::SetPort)
            .Property("Parity", &TComPort::Parity, &TComPort::SetParity, TComParity())
            .Property("StopBits", &TComPort::StopBits, &TComPort::SetStopBits)
            .Property("DataBits", &TComPort::DataBits, &TComPort::SetDataBits)
            .Property("DiscardNull", &TComPort::DiscardNull, &TComPort::SetDiscardNull, false)
            .Property("EventChar", &TComPort::EventChar, &TComPort::SetEventChar, '\0')
            .Field("Events", &TComPort::Events)
            .Property("Buffer", &TComPort::Buffer, &TComPort::SetBuffer, TComBuffer())
            .Property("FlowControl", &TComPort::FlowControl, &TComPort::SetFlowControl, TComFlowControl())
            .Property("Timeouts", &TComPort::Timeouts, &TComPort::SetTimeouts, TComTimeouts())
            .Property("SyncMethod", &TComPort::SyncMethod, &TComPort::SetSyncMethod, smThreadSync)
            .Event("OnAfterOpen", &TComPort::OnAfterOpen)
            .Event("OnAfterClose", &TComPort::OnAfterClose)
            .Event("OnBeforeOpen", &TComPort::OnBeforeOpen)
            .Event("OnBeforeClose", &TComPort::OnBeforeClose)
            .Event("OnRxChar", &TComPort::OnRxChar)
            .Event("OnRxBuf", &TComPort::OnRxBuf)
            .Event("OnTxEmpty", &TComPort::OnTxEmpty)
            .Event("OnBreak", &TComPort::OnBreak)
            .Event("OnRing", &TComPort::OnRing)
            .Event("OnCTSChange", &TComPort::OnCTSChange)
            .Event("OnDSRChange", &TComPort::OnDSRChange)
            .Event("OnRLSDChange", &TComPort::OnRLSDChange)
            .Event("OnRxFlag", &TComPort::OnRxFlag)
            .Event("OnError", &TComPort::OnError)
            .Event("OnRx80Full", &TComPort::OnRx80Full);
    return info;
}

TCustomComPort::TCustomComPort(TComponent* owner) : TComponent(owner), PortLinks(UserPortLinks()) {
    const WeakLink<TCustomComPort> first(this);  // from now on links to it can be made by several threads
}

TCustomComPort::~TCustomComPort() = default;

void TCustomComPort::BeforeDestruction() {
    is_ending_ = true;
    Guarded([this] { Close(); });
    const Turn turn(turns_, Turns::IfTaken::Wait);
    StopEventThreads();  // a handler may have kept the port from closing
    TComponent::BeforeDestruction();
}

void TCustomComPort::Loaded() {
    TComponent::Loaded();
    if (Is(ComponentState::Designing) || !connected_.exchange(false))
        return;
    Guarded([this] { Open(); });
}

// --- Opening and closing

void TCustomComPort::SetConnected(bool value) {
    if (Is(ComponentState::Designing) || Is(ComponentState::Loading))
        connected_ = value;
    else if (value)
        Open();
    else
        Close();
}

void TCustomComPort::Open() {
    if (Is(ComponentState::Designing))
        return;
    std::shared_ptr<ComLine> line;
    std::shared_ptr<TComThread> event_thread;
    {
        const Turn turn = TakeTurn();
        if (!turn || connected_ || is_ending_ || !OpenLine())
            return;
        line = line_;
        if (!event_threads_.empty())
            event_thread = event_threads_.back();
    }
    if (event_thread)
        event_thread->Start();
    HandleAfterOpen(*line);
}

void TCustomComPort::Close() {
    if (Is(ComponentState::Designing))
        return;
    if (const Turn turn = TakeTurn(); !turn || !CloseLine())
        return;
    if (TellLinks(&TComPortLink::ConnectionChanged, false))
        FireAfterClose();
}

// A handler waits for nobody: whoever has the turn may be closing the port, and waiting for it.
Turn TCustomComPort::TakeTurn() const {
    return Turn(turns_, TComThread::IsServing(*this) ? Turns::IfTaken::GiveUp : Turns::IfTaken::Wait);
}

bool TCustomComPort::OpenLine() {
    const WeakLink<TCustomComPort> self(this);
    FireBeforeOpen();
    if (!self)
        return false;
    StopEventThreads();  // of a line that a handler has closed
    OpenDeviceHandle();
    connected_ = true;
    try {
        ConfigureDevice();
        if (Events)
            event_threads_.push_back(std::make_shared<TComThread>(*this, line_));
    } catch (...) {
        CloseDeviceHandle();
        connected_ = false;
        throw;
    }
    return true;
}

bool TCustomComPort::CloseLine() {
    if (!connected_) {
        StopEventThreads();  // so that no handler opens the port behind the caller's back
        return false;
    }
    const WeakLink<TCustomComPort> self(this);
    HandleBeforeClose();
    if (!self)
        return false;
    CancelAllOverlapped();
    StopEventThreads();
    CloseDeviceHandle();
    connected_ = false;
    return true;
}

// Waits until their handlers are through. Only the thread that calls goes on, and ends when its own handler returns.
void TCustomComPort::StopEventThreads() {
    if (const std::shared_ptr<ComLine> line = line_)
        line->Close();  // any of them may be waiting for its bytes
    for (const auto& thread : event_threads_)
        thread->Stop();
    std::erase_if(event_threads_, [](const auto& thread) { return thread->HasEnded(); });
}

void TCustomComPort::OpenDeviceHandle() { line_ = std::make_shared<ComLine>(SerialDeviceNamed(port_, PortLinks)); }

void TCustomComPort::CloseDeviceHandle() {
    if (const std::shared_ptr<ComLine> line = line_.exchange(nullptr))
        line->Close();
}

int TCustomComPort::Handle() const {
    const std::shared_ptr<ComLine> line = line_;
    return line ? line->Handle() : -1;
}

// --- Settings

void TCustomComPort::SetPort(const QString& value) {
    if (port_ == value)
        return;
    port_ = value;
    if (!connected_ || Is(ComponentState::Designing) || Is(ComponentState::Loading))
        return;
    const WeakLink<TCustomComPort> self(this);
    Close();
    if (self)
        Open();
}

void TCustomComPort::SetBuffer(TComBuffer value) {
    for (int* const size : {&value.InputSize, &value.OutputSize})
        if (*size > 0 && *size % 2 != 0)
            --*size;
    Change(buffer_, value, &TCustomComPort::WriteQueueSizes);
}

void TCustomComPort::SetSyncMethod(TSyncMethod value) {
    if (sync_method_ == value)
        return;
    if (connected_ && !Is(ComponentState::Designing) && !Is(ComponentState::Loading))
        throw EComPort(OnlyWhileClosed);
    sync_method_ = value;
}

void TCustomComPort::EndUpdate() {
    if (UpdateCount > 0 && --UpdateCount == 0)
        ConfigureDevice();
}

std::shared_ptr<ComLine> TCustomComPort::LineForSettings() const {
    const bool are_kept = UpdateCount != 0 || Is(ComponentState::Designing) || Is(ComponentState::Loading);
    return are_kept ? nullptr : line_.load();
}

void TCustomComPort::ConfigureDevice() {
    WriteQueueSizes();
    WriteLineSettings();
    WriteTimeouts();
}

void TCustomComPort::WriteLineSettings() {
    const std::shared_ptr<ComLine> line = LineForSettings();
    if (line && !line->SetUp(SettingsOfDevice()))
        throw EComPort(SetStateFailed, errno);
}

void TCustomComPort::WriteTimeouts() {
    if (const std::shared_ptr<ComLine> line = LineForSettings())
        line->SetTimeouts(timeouts_);
}

void TCustomComPort::WriteQueueSizes() {
    const std::shared_ptr<ComLine> line = LineForSettings();
    if (!line)
        return;
    if (buffer_.InputSize <= 0)
        throw EComPort(SetQueuesFailed, EINVAL);
    line->SetInputSize(buffer_.InputSize);
}

// --- Bytes and signals

std::shared_ptr<ComLine> TCustomComPort::Line(int code_if_closed) const {
    std::shared_ptr<ComLine> line = line_;
    if (!line)
        throw EComPort(code_if_closed, EBADF);
    return line;
}

// What had come before the device was pulled out is still told.
int TCustomComPort::QueuedInputCount() {
    const std::shared_ptr<ComLine> line = Line(ErrorStateFailed);
    const int count = line->Count();
    if (count == 0 && line->IsGone())
        throw EComPort(ErrorStateFailed, EIO);
    return count;
}

TComErrors TCustomComPort::LastErrors() {
    const std::shared_ptr<ComLine> line = Line(ErrorStateFailed);
    const TComErrors errors = line->TakeErrors();
    if (!errors && line->IsGone())
        throw EComPort(ErrorStateFailed, EIO);
    return errors;
}

TModemSignals TCustomComPort::Signals() {
    const std::shared_ptr<ComLine> line = Line(ModemStateFailed);
    if (line->IsGone())
        throw EComPort(ModemStateFailed, EIO);
    return line->Signals();
}

int TCustomComPort::Read(char* buffer, int count) {
    TAsyncRecord read;
    StartOverlappedRead(buffer, count, &read);
    return AwaitOverlapped(&read);
}

int TCustomComPort::Write(const QByteArray& data) {
    TAsyncRecord write{.Kind = akWrite, .Data = data};
    return AwaitOverlapped(&write);
}

int TCustomComPort::StartOverlappedRead(char* buffer, int count, TAsyncRecord* async) {
    if (!async)
        throw EComPort(InvalidAsync);
    *async = {};
    async->Kind = akRead;
    async->Buffer = buffer;
    async->Size = count;
    Line(ReadFailed)->BeginRead(*async);
    return async->Done;
}

int TCustomComPort::AwaitOverlapped(TAsyncRecord* async) {
    if (!async)
        throw EComPort(InvalidAsync);
    if (async->Kind == akWrite) {
        Line(WriteFailed)->Write(*async);
        if (async->Done > 0)
            TellLinks(&TComPortLink::DataSent, async->Data.constData(), async->Done);
    } else {
        const std::shared_ptr<ComLine> line = Line(ReadFailed);
        line->FinishRead(*async);
        if (line->Count() == 0)
            TellLinks(&TComPortLink::ReceiveActivity, false);
    }
    return async->Done;
}

void TCustomComPort::CancelAllOverlapped() {
    if (!Line(PurgeFailed)->CancelAll())
        throw EComPort(PurgeFailed, errno);
}

}  // namespace kwv

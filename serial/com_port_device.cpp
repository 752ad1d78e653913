// The port's settings in the terms of this system.
#include "serial/com_port.h"
#include "serial/port_error.h"
#include "serial/port_texts.h"

#include <sys/ioctl.h>

namespace kwv {

namespace {

constexpr tcflag_t DataBitFlags[] = {CS5, CS6, CS7, CS8};
constexpr tcflag_t ParityFlags[] = {0, PARENB | PARODD, PARENB, PARENB | PARODD | CMSPAR, PARENB | CMSPAR};

// One and a half stop bits exist with five data bits only, and two with all others. The flag is the same.
bool AreStopBitsPossible(TStopBits stop_bits, TDataBits data_bits) {
    return stop_bits != (data_bits == dbFive ? sbTwoStopBits : sbOne5StopBits);
}

// To open the port and do without them could lose data.
bool IsFlowControlPossible(const TComFlowControl& flow) {
    return !flow.OutDSRFlow && !flow.DSRSensitivity && flow.ControlDTR != dtrHandshake && flow.ControlRTS != rtsToggle;
}

// The system has CTS and RTS in one flag.
tcflag_t HardwareFlow(const TComFlowControl& flow) {
    return flow.OutCTSFlow || flow.ControlRTS == rtsHandshake ? CRTSCTS : 0;
}

}  // namespace

DeviceSettings TCustomComPort::SettingsOfDevice() const {
    const int rate = baud_rate_ == brCustom ? custom_baud_rate_ : PortText(baud_rate_).toInt();
    if (rate <= 0 || !AreStopBitsPossible(stop_bits_, data_bits_))
        throw EComPort(SetStateFailed, EINVAL);
    if (!IsFlowControlPossible(flow_control_))
        throw EComPort(SetStateFailed, ENOTSUP);

    DeviceSettings device;
    device.Line.Rate = rate;
    device.Line.Control = DataBitFlags[data_bits_] | ParityFlags[parity_.Bits] | HardwareFlow(flow_control_) |
                          (stop_bits_ == sbOneStopBit ? 0 : CSTOPB);
    const bool replaces = parity_.Check && parity_.Replace;
    device.Line.Input = IGNBRK | (flow_control_.XonXoffOut ? IXON : 0) | (flow_control_.XonXoffIn ? IXOFF : 0) |
                        (replaces ? INPCK | PARMRK : 0);
    device.Line.Xon = cc_t(flow_control_.XonChar);
    device.Line.Xoff = cc_t(flow_control_.XoffChar);
    device.ModemOutputs = (flow_control_.ControlDTR == dtrEnable ? TIOCM_DTR : 0) |
                          (flow_control_.ControlRTS == rtsDisable ? 0 : TIOCM_RTS);
    device.ReportedErrors = TComErrors::fromInt(-1);
    device.ReportedErrors.setFlag(ceRxParity, parity_.Check);
    device.Received.DiscardNull = discard_null_;
    device.Received.EventChar = event_char_;
    if (replaces)
        device.Received.ForWrongParity = parity_.ReplaceChar;
    return device;
}

}  // namespace kwv

#include "serial/port_settings.h"

namespace kwv {

TFlowControl TComFlowControl::FlowControl() const {
    if (ControlRTS == rtsHandshake && OutCTSFlow && !XonXoffOut && !XonXoffIn)
        return fcHardware;
    if (ControlRTS != rtsDisable || OutCTSFlow || XonXoffOut != XonXoffIn)
        return fcCustom;
    return XonXoffOut ? fcSoftware : fcNone;
}

void TComFlowControl::SetFlowControl(TFlowControl value) {
    if (value == fcCustom)
        return;
    ControlRTS = value == fcHardware ? rtsHandshake : rtsDisable;
    OutCTSFlow = value == fcHardware;
    XonXoffIn = XonXoffOut = value == fcSoftware;
}

}  // namespace kwv

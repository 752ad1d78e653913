// Tells when the mouse has left a place: for what lights up below it and is no control of its own.
#pragma once

#include "platform/windows/timer.h"
#include "platform/windows/win_control.h"

namespace kwv {

class MouseTracking : public Linkable {
public:
    using Contains = std::function<bool(TPoint at)>;

    // Calls once and is over then; it also ends with this object. The bounds lie in the control's client area, without
    // a control on the screen. Whether a point belongs to the place can be asked instead. While it runs, nothing new
    // begins.
    void Start(TWinControl* control, const TRect& bounds, std::function<void()> on_leave, Contains contains = {});
    void Stop() { timer_.reset(); }
    bool IsActive() const { return timer_ != nullptr; }

private:
    Owned<TTimer> timer_;
};

}  // namespace kwv

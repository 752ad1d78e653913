#include "library/foundation/controls/mouse_tracking.h"

#include "library/foundation/controls/input.h"
#include "platform/windows/desk.h"

namespace kwv {

void MouseTracking::Start(TWinControl* control, const TRect& bounds, std::function<void()> on_leave,
                          Contains contains) {
    constexpr int Interval = 10;
    if (IsActive())
        return;
    const TPoint origin = control ? control->ClientToScreen({0, 0}) : TPoint{};
    const TRect on_screen = bounds.MovedBy(origin);
    const auto is_inside = [=, link = WeakLink<TWinControl>(control)] {
        const TPoint pointer = Desk::Get().Pointer();
        if (!control)
            return contains ? contains(pointer) : on_screen.Contains(pointer);
        if (!link || !link->HandleAllocated() || !IsWindowChainEnabled(*link))
            return false;
        return contains ? contains(link->ScreenToClient(pointer)) : on_screen.Contains(pointer);
    };
    timer_ = MakeOwned<TTimer>();
    timer_->SetInterval(Interval);
    timer_->SetOnTimer([=, this](TPersistent&) {
        const WeakLink<MouseTracking> self(this);
        if (is_inside() || !self)
            return;
        Stop();
        on_leave();  // which may end this object, or start it anew
    });
}

}  // namespace kwv

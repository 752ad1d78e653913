#include "library/foundation/controls/drag_detection.h"

#include "platform/windows/desk.h"

DragDetection DetectMouseDrag(TWinControl& control, TPoint pressed_at) {
    using enum Desk::Filtered;
    Desk& desk = Desk::Get();
    const int threshold = desk.Metrics.DragThreshold;
    const TRect near = TRect{pressed_at.X, pressed_at.Y, pressed_at.X, pressed_at.Y}.Inflated(threshold, threshold);
    const WeakLink<TWinControl> alive(control);
    DragDetection result = DragDetection::Cancelled;
    control.SetMouseCapture(true);
    desk.RunFiltered([&](SeenMessage seen) {
        const int msg = seen.Message.Msg;
        if ((msg == WM_KEYDOWN || msg == WM_KEYUP) && seen.Message.WParam == VK_ESCAPE) {
            if (seen.Receiver)                             // the control may want to know; a dialog around it may not
                seen.Receiver->Perform(seen.Message);
            return LastUsedUp;
        }
        if (msg == WM_MOUSEMOVE && !near.Contains(desk.Pointer())) {
            result = DragDetection::Drag;
            return LastPassedOn;
        }
        if (IsButtonMessage(msg) && IsRelease(msg)) {
            result = DragDetection::Click;
            return LastPassedOn;
        }
        return PassOn;
    });
    if (alive)
        control.SetMouseCapture(false);
    return result;
}

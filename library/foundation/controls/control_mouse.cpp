// The mouse on a control: presses and the focus, the capture of a part, drags inside the control and to others.
#include "library/foundation/controls/control.h"
#include "library/foundation/controls/drag_control_object.h"
#include "library/foundation/controls/input.h"
#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/under_pointer.h"

namespace kwv {

// --- presses

// Whoever has the focus may refuse to be left, and a handler may send it elsewhere. Then the press ends here, also for
// the descendant that has called this: it raises.
void TqvControl::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    if (!shift.testFlag(Shift::Double) && CanFocusOnClickAt({x, y})) {
        const TPoint screen = ClientToScreen({x, y});
        try {
            SetFocus();
            if (!IsReleased() && !IsFocused() && !AllowMouseDownWithoutFocus())
                throw EAbort();
        } catch (...) {
            ForgetPress();
            SetMouseCapture(false);
            throw;
        }
        if (IsReleased())
            return;
        const TPoint at = ScreenToClient(screen);  // the focus may have moved the control
        x = at.X;
        y = at.Y;
    }
    last_press_ = {x, y};
    ArmDragAndDrop(button, shift, {x, y});
    if (!IsReleased())
        BeforeMouseDown(button, shift, x, y);
    if (!IsReleased())
        TCustomControl::MouseDown(button, shift, x, y);
}

void TqvControl::AfterMouseDown(MouseButton button, TPoint at) {
    if (button == MouseButton::Middle) {
        const InScope scrolling(is_content_scrolling_, true);
        return ScrollContentByMouse(*this);
    }
    if (button == MouseButton::Left && DragMode() == kwv::DragMode::Automatic && MouseCapture() && CanDragAt(at))
        BeginDrag(false);  // once the mouse has moved away
}

void TqvControl::MouseMove(ShiftState shift, int x, int y) {
    TCustomControl::MouseMove(shift, x, y);
    if (!IsReleased() && drag_phase_ == DragPhase::Starting && !IsNearLastPressPoint({x, y}))
        BeginDragAndDrop();
    if (IsReleased() || drag_phase_ != DragPhase::Running)
        return;
    bool accepted = false;
    DragAndDrop({x, y}, accepted);
}

void TqvControl::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    EndMouseOperations();
    if (!IsReleased())
        TCustomControl::MouseUp(button, shift, x, y);
}

void TqvControl::EndMouseOperations() {
    FinishDragAndDrop(true);
    if (!IsReleased())
        SetCaptureHolder(nullptr);
}

void TqvControl::CancelMouseOperations() { SetCaptureHolder(nullptr); }

void TqvControl::SetCaptureHolder(IqvCaptureHolder* value) {
    const bool had_holder = std::exchange(has_capture_holder_, value != nullptr);
    if (capture_holder_ == value && had_holder == has_capture_holder_)  // one that has died still has the mouse
        return;
    const bool had_capture = MouseCapture();
    const WeakLink<IqvCaptureHolder> before = std::exchange(capture_holder_, value);
    if (before)
        before->CaptureLost();
    if (IsReleased())
        return;
    SetMouseCapture(bool(capture_holder_));
    if (!IsReleased() && had_capture && !MouseCapture() && drag_phase_ == DragPhase::Starting)
        Perform(WM_CANCELMODE);
}

bool TqvControl::IsNearLastPressPoint(TPoint at) const { return IsWithinDragThreshold(last_press_, at); }

bool TqvControl::IsClickPosition(TPoint at) const {
    return DragMode() == kwv::DragMode::Manual || IsNearLastPressPoint(at);
}

// What another window covers doesn't light up, although the pointer is at its place.
void TqvControl::PostMouseMove() {
    if (MouseCapture() || IsUnderPointer(*this))
        PostMoveTo(ScreenToClient(Desk::Get().Pointer()));
}

void TqvControl::PostMouseMoveAt(TPoint at) {
    if (!Desk::Get().Capture())
        PostMoveTo(at);
}

void TqvControl::PostMoveTo(TPoint at) {
    if (!HandleAllocated())
        return;
    Desk::Get().Post(*this, {.Msg = WM_MOUSEMOVE, .At = at, .Shift = Desk::Get().Shift()});
}

// --- drags inside the control. Who calls the object holds it: it may end the drag, or the control.

void TqvControl::ArmDragAndDrop(MouseButton button, ShiftState shift, TPoint at) {
    FinishDragAndDrop(false);
    if (IsReleased() || button != MouseButton::Left || shift.testFlag(Shift::Double))
        return;
    std::unique_ptr<TqvDragAndDropObject> object = StartDragAndDrop(at);
    if (IsReleased() || !object)
        return;
    drag_object_ = std::move(object);
    if (drag_object_->StartsAtOnce())
        BeginDragAndDrop();
    else
        drag_phase_ = DragPhase::Starting;
}

void TqvControl::RunDragAndDrop(std::unique_ptr<TqvDragAndDropObject> object) {
    FinishDragAndDrop(false);
    if (IsReleased())
        return;
    drag_object_ = std::move(object);
    BeginDragAndDrop();
}

void TqvControl::BeginDragAndDrop() {
    cursor_before_drag_ = Desk::Get().ScreenCursor();
    drag_phase_ = DragPhase::Running;
    if (const auto object = drag_object_)
        object->BeginDragAndDrop();
    if (!IsReleased() && drag_phase_ == DragPhase::Running)
        SetMouseCapture(true);
}

void TqvControl::DragAndDrop(TPoint at, bool& accepted) {
    if (const auto object = drag_object_)
        object->DragAndDrop(at, accepted);
}

void TqvControl::EndDragAndDrop(bool accepted) {
    drag_phase_ = DragPhase::None;
    SetMouseCapture(false);
    SetCaptureHolder(nullptr);
    if (IsReleased())
        return;
    if (const auto object = drag_object_)
        object->EndDragAndDrop(accepted);
}

void TqvControl::FinishDragAndDrop(bool accepted) {
    if (is_finishing_drag_ || drag_phase_ == DragPhase::None)
        return;
    const InScope finishing(is_finishing_drag_, true);
    if (drag_phase_ == DragPhase::Running) {
        Desk::Get().SetScreenCursor(cursor_before_drag_);
        EndDragAndDrop(accepted);
    }
    if (IsReleased())
        return;
    drag_phase_ = DragPhase::None;
    drag_object_.reset();
}

// --- drags to other controls

bool TqvControl::IsCopyDragDrop() const { return Desk::Get().Shift().testFlag(Shift::Ctrl); }

void TqvControl::DoStartDrag(TDragObject*& object) {
    Update();
    if (!IsReleased())
        TCustomControl::DoStartDrag(object);
    if (IsReleased())
        return;
    if (!object)
        object = std::make_unique<TqvDragControlObject>(*this).release();
    if (!CanStartDrag(*object))
        EndDrag(false);
}

}  // namespace kwv

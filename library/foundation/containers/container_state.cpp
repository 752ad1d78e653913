// The cycle by which a container follows its state, and what sets it off.
#include "library/base/geometry.h"
#include "library/foundation/containers/container.h"
#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/enabled_in_effect.h"
#include "platform/windows/under_pointer.h"

namespace kwv {

using enum TqvContainerStateItem;

void TqvContainer::UpdateStateFromCursor(bool is_mouse_event) {
    const Desk& desk = Desk::Get();
    UpdateState(IsUnderPointer(*this) ? ScreenToClient(desk.Pointer()) : TPoint{-1, -1}, MouseButton::None,
                desk.Shift(), is_mouse_event);
}

void TqvContainer::UpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event) {
    is_state_due_ = true;
    if (!CanUpdateState())
        return;
    {
        const InScope updating(is_updating_state_, true);
        is_state_due_ = false;
        DoUpdateState(at, button, shift, is_mouse_event);
    }
    if (is_state_due_)
        TqvControl::Invalidate();
    if (!is_mouse_event || is_handling_mouse_)
        return;
    const InScope handling(is_handling_mouse_, true);
    HandleMouseStateUpdate();
}

void TqvContainer::EnsureStateUpdated() {
    if (is_state_due_)
        UpdateStateFromCursor();
}

bool TqvContainer::CanUpdateState() const {
    return !is_updating_state_ && HandleAllocated() && !Is(ComponentState::Destroying);
}

void TqvContainer::DoUpdateState(TPoint at, MouseButton, ShiftState shift, bool) {
    CalculateViewInfo(at, !(shift & AnyButton) && Style().HotTrack());
    AlignInnerControl();
    SyncInnerControlAppearance();
    UpdateWindowRegion();
    QRegion changed(0, 0, Width(), Height());
    if (inner_control_)
        changed -= view_info_->BorderRect.ToQt();
    InvalidateRegion(changed, HasTransparentBackground());
}

// The state comes first: it decides on the style, and the style on the rest.
void TqvContainer::CalculateViewInfo(TPoint at, bool can_be_hot) {
    TqvContainerViewInfo& info = *view_info_;
    const bool is_hot = can_be_hot && GetHotTrackBounds().Contains(at);
    info.State = !IsEnabledInEffect(*this) ? Disabled : Focused() ? Active : Normal;
    info.State.setFlag(Hot, is_hot);

    const bool is_native = IsNativeStyle();
    const TqvContainerStyle& style = GetActiveStyle();
    info.AddedPainter = Style().LookAndFeel().AddedPainter();
    info.NativePart = is_native ? std::optional(GetNativePart()) : std::nullopt;
    info.BorderStyle = is_native ? Style().BorderStyle() : GetDrawnBorderStyle(style.BorderStyle(), info.AddedPainter);
    info.BorderWidth = GetContainerBorderWidth(info.BorderStyle);
    info.Edges = style.Edges();
    info.HotTrackKind = !style.HotTrack()             ? TqvHotTrackKind::Off
                        : info.State & (Active | Hot) ? TqvHotTrackKind::Highlighted
                                                      : TqvHotTrackKind::Normal;
    info.Shadow = HasShadow();
    info.Bounds = {0, 0, Width(), Height()};
    info.BorderRect = info.ClientRect = RectInsideMargins(info.Bounds, GetBorderExtent());
    info.BorderColor = GetBorderColor();
    info.SetBackgroundColor(GetBackgroundColor());
}

TqvContainerStyle& TqvContainer::GetActiveStyle() const {
    const TqvContainerState state = view_info_->State;
    if (state & Disabled)
        return Style(ContainerState::Disabled);
    if (state & Active)
        return Style(ContainerState::Focused);
    return Style(state & Hot && Style().HotTrack() ? ContainerState::Hot : ContainerState::Normal);
}

// --- what sets it off

void TqvContainer::InitControl() {
    TqvControl::InitControl();
    UpdateStateFromCursor();
}

void TqvContainer::Resize() {
    TqvControl::Resize();
    UpdateStateFromCursor();
}

void TqvContainer::FocusChanged() {
    TqvControl::FocusChanged();
    UpdateStateFromCursor();
}

void TqvContainer::MouseEnter(TControl* child) {
    TqvControl::MouseEnter(child);
    UpdateStateFromCursor(true);
}

void TqvContainer::MouseLeave(TControl* child) {
    TqvControl::MouseLeave(child);
    UpdateStateFromCursor(true);
}

void TqvContainer::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvControl::MouseDown(button, shift, x, y);
    UpdateState({x, y}, button, shift, true);
}

void TqvContainer::MouseMove(ShiftState shift, int x, int y) {
    TqvControl::MouseMove(shift, x, y);
    UpdateState({x, y}, MouseButton::None, shift, true);
}

void TqvContainer::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TqvControl::MouseUp(button, shift, x, y);
    UpdateState({x, y}, button, shift, true);
}

}  // namespace kwv

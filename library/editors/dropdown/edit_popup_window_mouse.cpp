// The mouse in the system panel of an editor's popup: the size grip and the close button.
#include "library/editors/dropdown/drop_down_edit.h"
#include "library/editors/dropdown/edit_popup_window.h"
#include "library/editors/dropdown/popup_geometry.h"
#include "library/foundation/popups/drag_images.h"
#include "platform/windows/desk.h"

namespace kwv {

void TqvCustomEditPopupWindow::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TqvCustomPopupWindow::MouseDown(button, shift, x, y);
    UpdateCloseButton();
    if (button == MouseButton::Left && MouseCapture() && ViewInfo().GripHitBounds.Contains({x, y}))
        BeginResizing({x, y});
}

void TqvCustomEditPopupWindow::MouseMove(ShiftState shift, int x, int y) {
    TqvCustomPopupWindow::MouseMove(shift, x, y);
    if (resizing_)
        MoveOutline({x, y});
    else
        UpdateCloseButton();
}

void TqvCustomEditPopupWindow::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TqvCustomPopupWindow::MouseUp(button, shift, x, y);
    const bool is_close_button_released = ViewInfo().CloseButtonState == TqvButtonState::Pressed;
    UpdateCloseButton();
    if (button != MouseButton::Left)
        return;
    if (resizing_) {
        const TRect outline = resizing_->SizeFrame->BoundsRect();
        CancelResizing();
        if (outline != BoundsRect())
            ApplySize(outline);
    } else if (is_close_button_released && CloseQuery()) {
        edit_.CloseUp(TqvEditCloseUpReason::Toggle);
    }
}

void TqvCustomEditPopupWindow::MouseLeave(TControl&) { UpdateCloseButton(); }

void TqvCustomEditPopupWindow::KeyDown(int& key, ShiftState shift) {
    if (key != VK_ESCAPE || !resizing_)
        return TqvCustomPopupWindow::KeyDown(key, shift);
    CancelResizing();
    key = 0;
}

// --- the grip

bool TqvCustomEditPopupWindow::ShowGripCursor(TPoint at) const {
    const GripCorner corner = ViewInfo().GripCorner;
    if (!resizing_ && !ViewInfo().GripHitBounds.Contains(at))
        return false;
    Desk::Get().ShowCursor(IsAtLeft(corner) == IsAtTop(corner) ? crSizeNWSE : crSizeNESW);
    return true;
}

void TqvCustomEditPopupWindow::BeginResizing(TPoint at) {
    if (resizing_)
        return;
    auto* const outline = Create<TqvSizeFrame>(this, std::max(2, ViewInfo().GetBorderWidth()));
    resizing_ = {at, outline};
    outline->SetOwnerForm(this);
    outline->SetFrameBounds(BoundsRect());
    outline->Show();
}

void TqvCustomEditPopupWindow::MoveOutline(TPoint at) {
    const GripCorner corner = ViewInfo().GripCorner;
    TSize size = SizeAfterDrag(BoundsRect(), corner, at - resizing_->Start);
    if (!CanResize(size.Width, size.Height) || !resizing_)
        return;
    const PopupSurroundings around{GetOwnerScreenBounds(), Desk::Get().WorkArea(ClientToScreen(at))};
    if (const TRect outline = ResizeAtGrip(BoundsRect(), corner, size, around); !outline.IsEmpty())
        resizing_->SizeFrame->SetFrameBounds(outline);
}

void TqvCustomEditPopupWindow::CancelResizing() {
    if (!resizing_)
        return;
    Release(std::exchange(resizing_, std::nullopt)->SizeFrame.Get());
    SetMouseCapture(false);
}

// --- the close button

void TqvCustomEditPopupWindow::UpdateCloseButton() {
    const Desk& desk = Desk::Get();
    TqvCustomEditPopupWindowViewInfo& info = ViewInfo();
    TqvButtonState state = TqvButtonState::Normal;
    if (!resizing_ && info.CloseButtonBounds.Contains(ScreenToClient(desk.Pointer())))
        state = desk.Shift().testFlag(Shift::Left) && MouseCapture() ? TqvButtonState::Pressed : TqvButtonState::Hot;
    if (std::exchange(info.CloseButtonState, state) != state)
        InvalidateRect(info.CloseButtonBounds);
}

}  // namespace kwv

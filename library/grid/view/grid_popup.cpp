#include "library/grid/view/grid_popup.h"

#include "library/foundation/look/painter.h"
#include "library/grid/control/grid_control.h"
#include "library/grid/view/cell_view_info.h"
#include "library/grid/view/grid_view.h"
#include "library/grid/view/site.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

TqvPopupFrameStyle FrameOf(TqvEditPopupBorderStyle style) {
    switch (style) {
        case TqvEditPopupBorderStyle::Flat: return TqvPopupFrameStyle::Raised;
        case TqvEditPopupBorderStyle::Frame3D: return TqvPopupFrameStyle::DoubleRaised;
        default: return TqvPopupFrameStyle::Line;
    }
}

}  // namespace

TqvCustomGridPopup::TqvCustomGridPopup(TComponent* owner, TqvCustomGridView& view)
    : TqvCustomPopupWindow(owner, view.Site()), view_(view) {
    RunsMessageLoop = false;
    AnchorControl = view.Site();
}

void TqvCustomGridPopup::Initialize() {
    TqvCustomPopupWindow::Initialize();
    SetColor(clWindow);
    SetKeepTopmost(true);
}

// --- its cell

void TqvCustomGridPopup::SetPopupOwner(TqvCustomGridCellViewInfo* cell) {
    if (!cell && popup_owner_ && popup_owner_->ClosePopupWhenDetached())
        CloseUp();
    popup_owner_ = cell;
}

TRect TqvCustomGridPopup::GetOwnerBounds() const {
    return popup_owner_ ? popup_owner_->GetOwnerBounds() : AnchorBounds;
}

TRect TqvCustomGridPopup::GetOwnerScreenBounds() const {
    return GetOwnerBounds().MovedBy(view_.Site().ClientToScreen({0, 0}));
}

int TqvCustomGridPopup::GetMinWidth() const { return GetOwnerBounds().Width() - GetHorzBordersSize(); }

// --- opening and closing

void TqvCustomGridPopup::ShowPopup() {
    Desk::Get().SetCapture(nullptr);
    if (!IsOpen())
        SetActiveControl(nullptr);  // each opening begins anew
    Popup(FindNextControl(nullptr, true, false, true));
}

void TqvCustomGridPopup::InitPopup() {
    TqvCustomPopupWindow::InitPopup();
    FrameStyle = FrameOf(view_.LookAndFeelPainter().DefaultPopupBorderStyle());
    if (const TqvGridControl* const grid = view_.Control())
        SetFont(grid->Font());
    AnchorBounds = GetOwnerBounds();
}

void TqvCustomGridPopup::NotifyClosed() {
    const KeepLateObjects keep;
    if (popup_owner_)
        popup_owner_->PopupClosed();
    // A cell opens its popup only while it is hot. Unless it is a press that has closed the popup, the cell below the
    // mouse becomes so without waiting for a move.
    const Desk& desk = Desk::Get();
    const bool is_cell_there = popup_owner_ && !popup_owner_->IsDestroying();
    if (is_cell_there && !(desk.Shift() & AnyButton) && desk.WindowAt(desk.Pointer()) == &view_.Site()) {
        const TqvGridHitTest hit = view_.GetHitTest(view_.Site().ScreenToClient(desk.Pointer()));
        if (hit.Cell)
            hit.Cell->MouseMove(hit, {});
    }
    if (TqvGridControl* const grid = view_.Control())
        grid->UpdateContainsFocus();
    TqvCustomPopupWindow::NotifyClosed();
}

}  // namespace kwv

// An editor in place. The key or the click that begins the editing has gone to the owner of the cells, and is repeated
// in the editor.
#include "library/editors/control/custom_edit.h"
#include "library/editors/view/edit_utilities.h"
#include "library/foundation/popups/open_popups.h"
#include "platform/controls/edit.h"
#include "platform/windows/desk.h"

namespace kwv {

// An editor may move from cell to cell without being left and entered, so it remembers its value here too.
void TqvCustomEdit::Activate(TqvEditDataSlot& edit_data) {
    if (!edit_data)
        edit_data = CreateEditData();
    if (edit_data)
        edit_data->edit_ = this;
    activation_data_ = edit_data.get();
    CheckClearedEditData();

    SetVisible(true);
    const bool takes_focus = HandleAllocated() && CanFocus();
    if (takes_focus)
        SetFocus();
    SynchronizeDisplayValue();
    if (takes_focus && ActiveProperties().AutoSelect())
        SelectAll();
    RememberValueOnEntry();
    SetModifiedAfterEnter(false);
}

void TqvCustomEdit::ActivateByKey(QChar key, TqvEditDataSlot& edit_data) {
    Activate(edit_data);
    if (CanForwardActivationKey(key))
        Perform(WM_CHAR, key.unicode());
}

void TqvCustomEdit::ActivateByMouse(ShiftState shift, TPoint at, TqvEditDataSlot& edit_data) {
    Activate(edit_data);
    if (!Parent())
        return;
    const TPoint screen = Parent()->ClientToScreen(at);
    const bool is_on_text = InnerEditDisplaysValue() && inner_edit_->HitTest(inner_edit_->ScreenToClient(screen));
    TWinControl& window = is_on_text ? static_cast<TWinControl&>(*inner_edit_) : *this;
    double_click_timer_.SetEnabled(false);
    ReplayMouse(window, shift, window.ScreenToClient(screen));
    double_click_timer_.SetInterval(Desk::Get().Metrics.DoubleClickTime);
    double_click_timer_.SetEnabled(true);
}

// A handler may have kept the program busy until the button was up again. No release would then end the capture.
void TqvCustomEdit::ReplayMouse(TWinControl& window, ShiftState shift, TPoint at) {
    if (!shift.testFlag(Shift::Left))
        return SendMouseMessageAt(window, WM_LBUTTONUP, shift, at);
    SendMouseMessageAt(window, WM_MOUSEMOVE, {}, at);
    SendMouseMessageAt(window, WM_LBUTTONDOWN, shift, at);
    Desk& desk = Desk::Get();
    if (window.MouseCapture() && !desk.Shift().testFlag(Shift::Left))
        desk.CancelCapture();
}

bool TqvCustomEdit::Deactivate() {
    double_click_timer_.SetEnabled(false);
    const auto by_code = AsUserAction(false);
    if (!ValidateEdit())
        return false;
    SynchronizeDisplayValue();
    is_validated_ = true;
    return true;
}

void TqvCustomEdit::CheckClearedEditData() {
    if (activation_data_ && std::exchange(activation_data_->is_cleared_, false))
        HandleClearedEditData();
}

bool TqvCustomEdit::OwnsWindow(const TWinControl* window) const { return IsWindowInsideControl(this, window); }

// While it edits a cell it stands for the owner of the cells.
void TqvCustomEdit::GetTabOrderList(std::vector<TWinControl*>& list) const {
    TqvCustomEditContainer::GetTabOrderList(list);
    if (IsInplace() && Visible())
        std::erase(list, Parent());
}

}  // namespace kwv

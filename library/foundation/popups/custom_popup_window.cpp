#include "library/foundation/popups/custom_popup_window.h"

#include "library/foundation/popups/closing_rules.h"
#include "library/foundation/popups/open_popups.h"
#include "platform/base/scope.h"
#include "platform/windows/desk.h"
#include "platform/windows/in_sight.h"

namespace kwv {

namespace {

// Nothing opens from a control that isn't to be seen, or that is going with one of its parents.
bool CanCarryPopup(const TWinControl* owner) {
    for (const TWinControl* control = owner; control; control = control->Parent())
        if (control->Is(ComponentState::Destroying))
            return false;
    return owner && owner->IsWindowVisible();
}

}  // namespace

TqvCustomPopupWindow::TqvCustomPopupWindow(TComponent* owner, TWinControl& owner_control)
    : TqvPopupWindow(owner), owner_control_(owner_control) {
    SetStaysOnTop(false);
    KeyPreview = true;
    owner_control.FreeNotification(*this);
}

void TqvCustomPopupWindow::Initialize() {
    TqvPopupWindow::Initialize();
    style_ = GetStyleClass()(this, false, nullptr, ContainerState::Normal);
    style_->OnChanged = [this](TPersistent&) { StyleChanged(); };
    view_info_ = CreateViewInfo();
}

void TqvCustomPopupWindow::BeforeDestruction() {
    if (IsOpen())
        RemoveOpenPopupWindow(*this);
    TqvPopupWindow::BeforeDestruction();
}

void TqvCustomPopupWindow::Notification(TComponent& component, Operation operation) {
    TqvPopupWindow::Notification(component, operation);
    if (operation == Operation::Remove && !OwnerControl())
        CloseUp();
}

bool TqvCustomPopupWindow::IsOpen() const { return IsPopupWindowShown(*this); }

void TqvCustomPopupWindow::SetTakesFocus(bool value) {
    if (TakesFocus() != value)
        ChangeWhileClosed([&] { SetKind(value ? WindowKind::Popup : WindowKind::Passive); });
}

void TqvCustomPopupWindow::SetKeepTopmost(bool value) {
    if (keep_topmost_ != value)
        ChangeWhileClosed([&] { keep_topmost_ = value; });
}

void TqvCustomPopupWindow::ChangeWhileClosed(const std::function<void()>& change) {
    const bool was_open = IsOpen();
    CloseUp();
    if (IsReleased())
        return;
    change();
    if (was_open)
        Popup(focused_.Get());
}

// --- opening

void TqvCustomPopupWindow::Popup(TWinControl* focused) {
    if (IsOpen() || IsReleased() || !CanCarryPopup(OwnerControl()))
        return;
    try {
        Open(focused);
    } catch (...) {
        Guarded([&] { CloseUp(); });
        throw;
    }
    if (IsOpen() && TakesFocus() && RunsMessageLoop)
        RunUntilClosed();
}

void TqvCustomPopupWindow::Open(TWinControl* focused) {
    focused_ = focused;
    InitPopup();
    CalculateSize();
    if (IsReleased())
        return;
    TPoint at = CalculatePosition();
    FitToDesktopWorkArea(at);
    if (IsOpen() || IsReleased() || !CanCarryPopup(OwnerControl()))
        return;

    AddOpenPopupWindow(*this);
    NotifyShowing();
    if (!IsOpen())
        return;
    place_of_owner_ = GetOwnerScreenBounds();
    SetBounds(at.X, at.Y, Width(), Height());
    if (!IsOpen())
        return;
    CalculateViewInfo();
    TCustomForm* const form = GetParentForm(OwnerControl());
    SetOwnerForm(form);
    SetStaysOnTop(keep_topmost_ && (!form || form->StaysOnTop()));
    Result = mrNone;
    {
        const ActivationHeld held;
        const WeakLink<TWinControl> target(TakesFocus() ? FocusTarget(focused_.Get()) : focused_.Get());
        if (TakesFocus())
            SetActiveControl(target.Get());
        Show();
        if (IsOpen() && target)
            target->SetFocus();
    }
    if (IsOpen())
        NotifyShown();
}

TWinControl* TqvCustomPopupWindow::FocusTarget(TWinControl* wanted) {
    if (!wanted || (wanted->CanFocus() && wanted->TabStop()))
        return wanted ? wanted : this;
    TWinControl* const first = FindNextControl(nullptr, true, false, true);
    return first ? first : this;
}

// Only popups that shrink: the others were moved inside.
void TqvCustomPopupWindow::FitToDesktopWorkArea(TPoint& at) {
    if (!AdjustsSizeToDesktop())
        return;
    const TRect work = Desk::Get().WorkArea(at);
    const TRect fitting = RectFromBounds(at.X, at.Y, Width(), Height()).Intersected(work);
    SetBounds(Left(), Top(), fitting.Width(), fitting.Height());
    at = fitting.TopLeft();
    if (at.Y == work.Top)
        at.Y += fitting.Height() - Height();  // it may have chosen a smaller height: whole rows
}

void TqvCustomPopupWindow::TakePlace() {
    place_of_owner_ = GetOwnerScreenBounds();
    if (AnchorControl)
        AnchorBounds = place_of_owner_.MovedBy(TPoint{} - AnchorControl->ClientToScreen({0, 0}));
    TPoint at = CalculatePosition();
    FitToDesktopWorkArea(at);
    SetBounds(at.X, at.Y, Width(), Height());
}

bool TqvCustomPopupWindow::IsOwnerInSight() const {
    const auto* const anchor = dynamic_cast<const TWinControl*>(AnchorControl.Get());
    return !anchor || IsInSight(*anchor, GetOwnerScreenBounds());
}

// Live data, a splitter or a page that scrolls take the owner along. While the mouse is at work in the popup, nothing
// slips away from below it. One that has the keys doesn't close: what is being typed there would go on elsewhere.
void TqvCustomPopupWindow::FollowOwner() {
    if (GetOwnerScreenBounds() == place_of_owner_)
        return;
    // A table brings the cell in use back into view, and its editor there, only when it is painted.
    if (TCustomForm* const form = GetParentForm(OwnerControl()); form && !TakesFocus() && !IsOwnerInSight())
        form->UpdateWithChildren();
    if (!IsOpen())
        return;
    const Desk& desk = Desk::Get();
    const bool is_in_sight = IsOwnerInSight();
    if (!is_in_sight && !TakesFocus())
        CloseUp();
    else if (is_in_sight && !(desk.Shift() & AnyButton) && !BoundsRect().Contains(desk.Pointer()))
        TakePlace();
}

void TqvCustomPopupWindow::RunUntilClosed() {
    Desk::Get().RunLoop([this] {
        if (IsOpen() && Result != mrNone)
            AnswerResult();
        return !IsOpen();
    });
}

// A veto takes the result back, and so does an error.
void TqvCustomPopupWindow::AnswerResult() {
    Guarded([&] {
        if (CloseQuery() && !IsReleased())
            ModalCloseUp();
    });
    if (IsOpen())
        Result = mrNone;
}

// --- closing

void TqvCustomPopupWindow::CloseUp() {
    if (!IsOpen())
        return;
    RemoveOpenPopupWindow(*this);
    {
        const AtScopeEnd hide([&] {
            const ActivationHeld held;
            if (!IsReleased() && !IsOpen())
                Guarded([&] { Hide(); });
        });
        NotifyClosing();
    }
    if (!IsReleased() && !IsOpen())
        NotifyClosed();
}

// Whoever hides it has closed it. When none of the controls in the owner's window gets the focus back, the owner does.
void TqvCustomPopupWindow::VisibleChanged() {
    if (Visible())
        return;
    CloseUp();
    if (IsReleased() || !TakesFocus() || !OwnerControl())
        return;
    TCustomForm* const form = GetParentForm(OwnerControl());
    if (form && Desk::Get().Focus() == form && !OwnerControl()->Is(ComponentState::Designing))
        OwnerControl()->SetFocus();
}

void TqvCustomPopupWindow::PostPopup(TWinControl* focused) {
    focused_ = focused;
    Desk::Get().Post(*this, QVM_OPENPOPUP);
}

void TqvCustomPopupWindow::PostCloseUp() { Desk::Get().Post(*this, QVM_CLOSEPOPUP); }

void TqvCustomPopupWindow::Dispatch(TMessage& message) {
    switch (message.Msg) {
        case QVM_OPENPOPUP: return Popup(focused_.Get());
        case QVM_CLOSEPOPUP:
            CloseUp();
            if (!IsReleased() && OwnerControl())
                OwnerControl()->SetFocus();
            return;
        case WM_CLOSE: return HandleClose();
        case CM_DIALOGKEY:
            TqvPopupWindow::Dispatch(message);
            // Nothing in it has a use for Escape.
            if (message.Result == 0 && message.WParam == VK_ESCAPE && IsOpen() && TakesFocus() && RunsMessageLoop) {
                Result = mrCancel;
                message.Result = 1;
            }
            return;
        case CM_MOUSEENTER: MouseEnter(message.Control ? *message.Control : *this); break;
        case CM_MOUSELEAVE: MouseLeave(message.Control ? *message.Control : *this); break;
        case WM_SIZE:
            if (view_info_)
                CalculateViewInfo();  // aligned children will ask for it
            break;
        default: break;
    }
    TqvPopupWindow::Dispatch(message);
}

// Whoever closes the active window means the one that it belongs to. Qt also closes what is hidden, when the window
// goes that it stood above.
void TqvCustomPopupWindow::HandleClose() {
    if (!IsOpen() || !CloseQuery() || IsReleased())
        return;
    CloseUp();
    TCustomForm* const form = !IsReleased() && !IsOpen() ? GetParentForm(OwnerControl()) : nullptr;
    if (form && TakesFocus())
        form->Perform(WM_CLOSE);
}

// --- keys and focus

bool TqvCustomPopupWindow::AcceptsSysKey(int key) const { return (key >= VK_PRIOR && key <= VK_DOWN) || key == VK_F4; }

bool TqvCustomPopupWindow::Focused() const {
    return IsOpen() && TakesFocus() && ControlHasWindow(this, Desk::Get().Focus());
}

bool TqvCustomPopupWindow::IsShortCut(TMessage& key) {
    if (TqvPopupWindow::IsShortCut(key))
        return true;
    TCustomForm* const form = !IsReleased() ? GetParentForm(OwnerControl()) : nullptr;
    return form && form->IsShortCut(key);
}

void TqvCustomPopupWindow::KeyDown(int& key, ShiftState shift) {
    if (key != VK_ESCAPE || !MouseCapture())
        return TqvPopupWindow::KeyDown(key, shift);
    SetMouseCapture(false);
    key = 0;
}

// --- look

std::unique_ptr<TqvContainerViewInfo> TqvCustomPopupWindow::CreateViewInfo() const {
    return std::make_unique<TqvContainerViewInfo>();
}

void TqvCustomPopupWindow::AdjustClientRect(TRect& rect) const {
    if (view_info_)
        rect = view_info_->ClientRect;
}

void TqvCustomPopupWindow::CalculateViewInfo() {
    view_info_->Bounds = ClientRect();
    view_info_->BorderRect = view_info_->ClientRect = GetClientBounds();
    view_info_->SetBackgroundColor(Color());
}

void TqvCustomPopupWindow::PaintWindow(TCanvas& canvas) {
    view_info_->Paint(canvas);
    DrawFrame(canvas);
}

}  // namespace kwv

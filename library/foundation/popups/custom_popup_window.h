// The base of every drop-down window. It belongs to the control that opens it, and closes when the person turns to
// something else: closing_rules.h says when.
//
// Every event may close the popup, open it again, or destroy it.
#pragma once

#include "library/foundation/containers/container_style.h"
#include "library/foundation/containers/container_view_info.h"
#include "library/foundation/popups/popup_window.h"

namespace kwv {

// What PostCloseUp and PostPopup send. While one waits, the queue can be asked for it, and it can be taken back.
enum : int { QVM_CLOSEPOPUP = 0x807D, QVM_OPENPOPUP = 0x807E };

class TqvCustomPopupWindow : public TqvPopupWindow {
public:
    TqvCustomPopupWindow(TComponent* owner, TWinControl& owner_control);

    TWinControl* OwnerControl() const { return owner_control_.Get(); }  // null once it is gone
    TqvContainerStyle& Style() const { return *style_; }
    bool IsOpen() const;

    // The keys go to the given control: one inside, or the editor that a popup without the focus serves.
    virtual void Popup(TWinControl* focused);
    void CloseUp() override;
    void PostPopup(TWinControl* focused);
    void PostCloseUp();  // and its owner gets the focus

    void SetTakesFocus(bool value);  // an open one opens again
    // One that takes the focus can have a result, which closes it; Popup returns only then.
    bool RunsMessageLoop = true;
    // Whether it stays on top of other programs when its owner's window does. An open popup opens again for a change.
    bool KeepTopmost() const { return keep_topmost_; }
    void SetKeepTopmost(bool value);

    TNotifyEvent OnPopupShowing, OnPopupShown, OnPopupClosing, OnPopupClosed;

    // Asked by the closing rules.
    virtual bool AcceptsSysKey(int key) const;  // a key with Alt goes on to who has the focus
    virtual bool ConsumesOutsideClick(TWinControl& /*pressed*/, const TMessage& /*press*/) { return false; }
    // Whether a control outside gets the wheel, as an editor does that hands it on to its list.
    virtual bool LeavesWheelTo(const TWinControl& /*turned*/) const { return false; }
    // Called while it is open: what it stands beside may have moved.
    void FollowOwner();

    bool Focused() const override;
    bool IsShortCut(TMessage& key) override;  // also those of the owner's window

protected:
    virtual TqvContainerStyleClass GetStyleClass() const { return StyleOf<TqvContainerStyle>::Create; }
    virtual std::unique_ptr<TqvContainerViewInfo> CreateViewInfo() const;
    virtual void StyleChanged() {}
    virtual void CalculateViewInfo();  // its size or frame is another one
    TqvContainerViewInfo& ViewInfo() const { return *view_info_; }

    virtual void NotifyShowing() { OnPopupShowing(*this); }
    virtual void NotifyShown() { OnPopupShown(*this); }
    virtual void NotifyClosing() { OnPopupClosing(*this); }
    virtual void NotifyClosed() { OnPopupClosed(*this); }
    virtual void RunUntilClosed();              // its message loop
    virtual void ModalCloseUp() { CloseUp(); }  // it has a result, and nobody objects
    virtual void FitToDesktopWorkArea(TPoint& at);
    virtual void TakePlace();  // beside its owner, with the size that it has
    virtual void MouseEnter(TControl& /*control*/) {}
    virtual void MouseLeave(TControl& /*control*/) {}

    void Initialize() override;
    void BeforeDestruction() override;
    void Notification(TComponent& component, Operation operation) override;
    void Dispatch(TMessage& message) override;
    void InitPopup() override {}
    void VisibleChanged() override;
    void ActivationLost() override {}
    void KeyDown(int& key, ShiftState shift) override;
    void AdjustClientRect(TRect& rect) const override;
    void PaintWindow(TCanvas& canvas) override;

private:
    void Open(TWinControl* focused);
    void ChangeWhileClosed(const std::function<void()>& change);
    void AnswerResult();
    void HandleClose();
    bool IsOwnerInSight() const;
    TWinControl* FocusTarget(TWinControl* wanted);

    WeakLink<TWinControl> owner_control_;
    WeakLink<TWinControl> focused_;
    std::unique_ptr<TqvContainerStyle> style_;
    std::unique_ptr<TqvContainerViewInfo> view_info_;
    bool keep_topmost_ = false;
    TRect place_of_owner_;  // on the screen, when it took its own
};

}  // namespace kwv

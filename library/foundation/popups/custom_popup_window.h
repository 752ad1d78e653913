// The base of every drop-down window. It belongs to the control that opens it, and closes when the person turns to
// something else: closing_rules.h says when.
//
// Every event may close the popup, open it again, or destroy it.
#pragma once

#include "library/foundation/containers/container_style.h"
#include "library/foundation/containers/container_view_info.h"
#include "library/foundation/popups/popup_window.h"

// To a popup: it closes, and its owner gets the focus; or it opens, for the control that it was opened for last.
enum : int { QVM_CLOSEPOPUP = 0x807D, QVM_OPENPOPUP = 0x807E };

class TqvCustomPopupWindow : public TqvPopupWindow {
public:
    TqvCustomPopupWindow(TComponent* owner, TWinControl& owner_control);

    TWinControl* OwnerControl() const { return owner_control_.Get(); }   // null once it is gone
    TqvContainerStyle& Style() const { return *style_; }
    bool IsOpen() const;

    // One that takes the focus gives it to a control inside; Popup then returns when it has closed again, unless this is
    // turned off. A result closes it. One that doesn't leaves the keys to the given control, an editor for instance.
    void SetTakesFocus(bool value);
    bool RunsMessageLoop = true;
    virtual void Popup(TWinControl* focused);
    void CloseUp() override;
    void PostPopup(TWinControl* focused);
    void PostCloseUp();
    bool KeepTopmost = false;                                  // as its owner's window does, or when there is none

    TNotifyEvent OnPopupShowing, OnPopupShown, OnPopupClosing, OnPopupClosed;

    // Asked by the closing rules.
    virtual bool AcceptsSysKey(int key) const;                 // a key with Alt goes on to who has the focus
    virtual bool ConsumesOutsideClick(TWinControl& /*pressed*/, const TMessage& /*press*/) { return false; }

    bool Focused() const override;
    bool IsShortCut(TMessage& key) override;                   // also those of the owner's window

protected:
    virtual TqvContainerStyleClass GetStyleClass() const { return StyleOf<TqvContainerStyle>::Create; }
    virtual std::unique_ptr<TqvContainerViewInfo> CreateViewInfo() const;
    virtual void StyleChanged() {}
    virtual void CalculateViewInfo();                          // its size or frame is another one
    TqvContainerViewInfo& ViewInfo() const { return *view_info_; }

    virtual void NotifyShowing() { Notify(OnPopupShowing, *this); }
    virtual void NotifyShown() { Notify(OnPopupShown, *this); }
    virtual void NotifyClosing() { Notify(OnPopupClosing, *this); }
    virtual void NotifyClosed() { Notify(OnPopupClosed, *this); }
    virtual void ModalCloseUp() { CloseUp(); }                 // it has a result, and nobody objects
    virtual void FitToDesktopWorkArea(TPoint& at);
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
    void AdjustClientRect(TRect& rect) const override { rect = view_info_->ClientRect; }
    void PaintWindow(TCanvas& canvas) override;

private:
    void Open(TWinControl* focused);
    void RunUntilClosed();
    void AnswerResult();
    void HandleClose();
    TWinControl* FocusTarget(TWinControl* wanted);

    WeakLink<TWinControl> owner_control_;
    WeakLink<TWinControl> focused_;
    std::unique_ptr<TqvContainerStyle> style_;
    std::unique_ptr<TqvContainerViewInfo> view_info_;
};

// A drop-down editor whose popup shows any control of the application, and gives it the focus. The control is borrowed
// for one opening, and then stands where it stood before.
//
//     edit->Properties().SetPopupControl(panel);
//     ok->OnClick = [edit](TPersistent&) { edit->ClosePopupWithReason(TqvEditCloseUpReason::Accept); };
#pragma once

#include "library/base/free_notificator.h"
#include "library/editors/dropdown/borrowed_control.h"
#include "library/editors/dropdown/drop_down_edit.h"
#include "library/editors/dropdown/edit_popup_window.h"

namespace kwv {

class TqvCustomPopupEditProperties : public TqvCustomDropDownEditProperties {
public:
    explicit TqvCustomPopupEditProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // Null once that control is gone.
    TControl* PopupControl() const { return popup_control_.Get(); }
    // A popup that shows another control closes.
    void SetPopupControl(TControl* value);

    TqvCustomEditClass GetEditorClass() const override;
    TqvCustomEditPopupWindowClass GetPopupWindowClass() const override;
    bool IsLookupListPopup() const override { return false; }
    bool PopupCapturesFocus() const override { return true; }

protected:
    void AssignSettings(const TqvCustomEditProperties& source) override;

private:
    WeakLink<TControl> popup_control_;
    TqvFreeNotificator notificator_;
};

class TqvPopupEditProperties : public TqvCustomPopupEditProperties {
public:
    explicit TqvPopupEditProperties(TPersistent* owner = nullptr);

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

class TqvPopupEditPopupWindow : public TqvCustomEditPopupWindow {
public:
    using TqvCustomEditPopupWindow::TqvCustomEditPopupWindow;

protected:
    std::unique_ptr<TqvContainerViewInfo> CreateViewInfo() const override {
        return std::make_unique<TqvPopupEditPopupWindowViewInfo>();
    }
    void RunUntilClosed() override;
};

class TqvCustomPopupEdit : public EditorWith<TqvCustomDropDownEdit, TqvCustomPopupEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // For the controls in the popup. It closes once their handler has returned, and the editor has the focus again.
    virtual void ClosePopupWithReason(TqvEditCloseUpReason reason);

protected:
    // Takes the popup control into the window, and remembers how it stood. It runs once in each cycle.
    virtual void SavePopupControlData();
    // Puts the control back. It runs at every end of a cycle, and does nothing when none is borrowed.
    virtual void RestorePopupControl();

    bool CanDropDown() const override { return ActiveProperties().PopupControl() != nullptr; }
    // Raises EqvEditError when the editor would end up inside its own popup.
    void DoInitPopup() override;
    void DoFinalizePopup() override;
    void SetupPopupWindow() override;
    TSize GetPopupWindowClientPreferredSize() override;
    void PositionPopupWindowChildren(const TRect& client) override;
    TWinControl* GetPopupFocusedControl() const override;
    void ApplyPropertiesChange() override;

private:
    TControl* ShownControl() const { return borrowed_ ? borrowed_->Control() : nullptr; }
    void CheckPopupControl() const;

    std::optional<BorrowedControl> borrowed_;
};

class TqvPopupEdit : public EditorWith<TqvCustomPopupEdit, TqvPopupEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    bool AcceptsFreeText() const override { return IsFreeTextInput(); }
};

}  // namespace kwv

// The base of all editors that open a popup: combo box, popup edit, date, calculator. One opening is a cycle:
//
//   1. DropDown runs DoInitPopup, sets the window up, and posts the message that shows it. The popup is now pending.
//   2. The window shows, and DoPopup runs.
//   3. CloseUp takes what was chosen, if its reason says so, and hides the window. A press elsewhere only hides it.
//   4. DoFinalizePopup and DoCloseUp run.
//
// A cycle that never gets to step 2 still ends with DoFinalizePopup. A handler that throws leaves no popup open.
#pragma once

#include "library/editors/dropdown/drop_down_properties.h"
#include "library/editors/masks/mask_edit.h"

namespace kwv {

// The size that a person has given to the popup of an in-place editor.
class TqvCustomDropDownEditData : public TqvCustomEditData {
public:
    using TqvCustomEditData::TqvCustomEditData;

    bool PopupSizeStored = false;
    int PopupWidth = 0, PopupHeight = 0;
};

// The look of an editor's buttons, as a master for the controls in its popup.
class TqvEditPopupControlLookAndFeel : public TqvLookAndFeel {
public:
    explicit TqvEditPopupControlLookAndFeel(TqvCustomEdit& edit) : TqvLookAndFeel(&edit), edit_(edit) {}

    // Tells its followers if the editor looks different now.
    void CompareAndNotify() { UpdateValues(); }

protected:
    TqvLookAndFeelData EffectiveValues() const override;

private:
    TqvCustomEdit& edit_;
};

class TqvCustomDropDownEdit : public EditorWith<TqvCustomMaskEdit, TqvCustomDropDownEditProperties> {
public:
    using EditorWith::EditorWith;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the popup
    bool DroppedDown() const { return HasShownPopupWindow(); }
    // The popup shows when the program is back at its messages. False closes it and takes nothing from it.
    void SetDroppedDown(bool value);
    // Whether the popup has been asked for and doesn't show yet.
    bool IsPopupPending() const;
    // Closes a popup that shows. For Tab, Toggle and Accept the editor takes the item that is highlighted.
    virtual void CloseUp(TqvEditCloseUpReason reason);

    TqvCustomEditPopupWindow& PopupWindow() const { return *popup_window_; }
    TqvLookAndFeel& PopupLookAndFeel() { return popup_look_and_feel_; }
    // What the popup opens beside, in the client area of the parent.
    TRect GetPopupWindowRect() const;
    // Whether the popup keeps a size that a person has given it.
    bool PopupSizeStored() const { return is_popup_size_stored_; }

    // --- as an editor
    bool HasShownPopupWindow() const override;
    // An editor whose popup has the focus still counts as focused.
    bool Focused() const override;
    bool WantsTabKey() const override;
    void PasteFromClipboard() override;
    void Activate(TqvEditDataSlot& edit_data) override;
    void ActivateByKey(QChar key, TqvEditDataSlot& edit_data) override;
    void ActivateByMouse(ShiftState shift, TPoint at, TqvEditDataSlot& edit_data) override;
    bool Deactivate() override;

protected:
    friend class TqvCustomEditPopupWindow;

    // --- the cycle (drop_down_edit_popup.cpp)
    // Asked after DoInitPopup: whether there is anything to show.
    virtual bool CanDropDown() const { return false; }
    virtual void DropDown();
    virtual void DoInitPopup();
    virtual void DoPopup();
    virtual void DoFinalizePopup();
    virtual void DoCloseUp();
    // Ends the cycle wherever it stands, and takes nothing from the popup.
    void EndPopupCycle();
    void CancelPendingPopup();
    TqvEditCloseUpReason CloseReason() const { return close_reason_; }
    void SetCloseReason(TqvEditCloseUpReason value) { close_reason_ = value; }

    // The events of the window.
    virtual void PopupWindowShowing() {}
    virtual void PopupWindowShowed();
    virtual void PopupWindowCloseQuery(bool& can_close);
    virtual void PopupWindowClosing() {}
    virtual void PopupWindowClosed();

    // --- the window and its content (drop_down_edit.cpp)
    virtual void CreatePopupWindow();
    // Fills, sizes and places the window. It runs before each opening, and again when the settings change meanwhile.
    virtual void SetupPopupWindow();
    // Hands the settings to the window.
    virtual void InitializePopupWindow();
    virtual void InitializeLookupData();
    // The lookup data if the popup shows its list, otherwise null.
    TqvCustomTextEditLookupData* PopupLookupData() const;
    virtual TSize GetPopupWindowClientPreferredSize() { return {}; }
    virtual void PositionPopupWindowChildren(const TRect& client);
    // The control that gets the keys while the popup is open.
    virtual TWinControl* GetPopupFocusedControl() const;
    // Remembers the size that a person has given to the window.
    virtual void StorePopupSize();
    virtual void PopupLookAndFeelChanged() {}

    void Initialize() override;
    void BeforeDestruction() override;
    void CreateWnd() override;
    void DestroyWnd() override;
    void ApplyPropertiesChange() override;
    void BiDiModeChanged() override;
    void StyleChanged(TqvContainerStyle& style) override;
    TqvContainerStyleValues UnpublishedStyleValues() const override;
    void InitializeViewData(TqvCustomEditViewData& view_data) override;
    void DoUpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event) override;
    std::unique_ptr<TqvCustomEditData> CreateEditData() override;
    void HandleClearedEditData() override;

    // --- keys, mouse and focus (drop_down_edit_input.cpp)
    void Dispatch(TMessage& message) override;
    void DoEditKeyDown(int& key, ShiftState shift) override;
    void DoEditKeyPress(QChar& key) override;
    void TabPressed(ShiftState shift) override;
    bool IsOwnKey(int key, ShiftState shift) const override;
    bool CanForwardActivationKey(QChar key) const override;
    bool CanNavigateLookupItems() const override;
    void EnabledChanged() override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void DoButtonDown(int visible_index) override;
    bool DoMouseWheel(ShiftState shift, int delta, TPoint screen) override;
    void DoStartDrag(TDragObject*& object) override;
    void DoExit() override;
    void StoreOwnTyping() override;
    void FocusChanged() override;

private:
    TqvCustomDropDownEditData* DropDownData() const {
        return static_cast<TqvCustomDropDownEditData*>(ActivationData());
    }
    // Runs a change of the lookup data. Another item counts as a change by the person, and clicks once.
    void ChangeItem(void (TqvCustomTextEditLookupData::*change)());
    void TakePopupValue();
    void FinishClosing();

    void CloseByKey(int key);
    bool OpenByCharacter(QChar key);
    void SyncLookupWithText();

    TqvCustomEditPopupWindow* popup_window_ = nullptr;
    TqvEditPopupControlLookAndFeel popup_look_and_feel_{*this};
    TqvEditCloseUpReason close_reason_ = TqvEditCloseUpReason::None;
    bool is_popup_initialized_ = false;
    bool is_popup_closing_ = false;  // its window is being hidden
    bool is_popup_size_stored_ = false;
    bool is_activating_by_mouse_ = false;
    // A press on the editor closes the popup before it arrives. Until its release it must not open the popup again.
    bool hot_while_dropped_down_ = false;
};

// Whether the key opens a closed popup and closes an open one: F4, Alt+Up and Alt+Down.
bool IsPopupToggleKey(int key, ShiftState shift);

}  // namespace kwv

// The window that a drop-down editor opens. The editor makes it once, hands it its settings before each opening, and
// fills it. The window finds its size and place, draws its frame, and lets a person resize it by the grip.
#pragma once

#include "library/editors/dropdown/popup_view_info.h"
#include "library/foundation/popups/custom_popup_window.h"

namespace kwv {

class TqvCustomDropDownEdit;
class TqvSizeFrame;

class TqvCustomEditPopupWindow : public TqvCustomPopupWindow {
public:
    TqvCustomEditPopupWindow(TComponent* owner, TqvCustomDropDownEdit& edit);

    TqvCustomDropDownEdit& Edit() const { return edit_; }
    // Holds the settings of the frame too: border, shadow, system panel, and whether the window can be sized.
    TqvCustomEditPopupWindowViewInfo& ViewInfo() const {
        return static_cast<TqvCustomEditPopupWindowViewInfo&>(TqvCustomPopupWindow::ViewInfo());
    }

    // --- size and place (edit_popup_window.cpp)
    // Whether the window takes the size that its content prefers, and not PopupWidth and PopupHeight.
    bool ContentAutoSize = true;
    // With 0 the window is as wide as the editor, or as low as it may be.
    int PopupWidth = 0, PopupHeight = 0;
    // They count only for a window that can be sized.
    int MinWidth = 0, MinHeight = 0;

    virtual TSize GetMinSize() const { return ViewInfo().GetMinSize(); }
    // The largest content that fits on the screen beside the editor.
    TSize GetMaxClientSize() const;
    // Takes the size and place that it would open with.
    void Arrange();
    // Lays frame and content out for the present size.
    void Relayout();
    // Takes the bounds that a person has chosen. The editor remembers their size.
    void ApplySize(const TRect& bounds);

    void CalculateSize() final;
    TPoint CalculatePosition() override;
    TRect GetOwnerScreenBounds() const override;
    void Popup(TWinControl* focused) override;
    bool LeavesWheelTo(const TWinControl& turned) const override;

    // The character goes to the focused control once the window is open.
    void PostCharToFocused(QChar key);

    // --- resizing (edit_popup_window_mouse.cpp)
    bool IsResizing() const { return resizing_.has_value(); }
    // Ends a drag of the grip, and leaves the size as it is.
    void CancelResizing();

protected:
    // The size that the settings ask for, before the minimum sizes are applied.
    virtual TSize GetWantedSize();
    // The size of the window around the content that the editor prefers.
    TSize GetAutoSize() const;
    virtual void SendCharToFocused(QChar key);

    std::unique_ptr<TqvContainerViewInfo> CreateViewInfo() const override;
    void CalculateViewInfo() override;
    bool AdjustsSizeToDesktop() const override;
    void FitToDesktopWorkArea(TPoint& at) override;
    void TakePlace() override;
    bool CanResize(int& width, int& height) override;
    void NotifyShown() override;
    void NotifyClosing() override;
    void ModalCloseUp() override;
    void Dispatch(TMessage& message) override;

    void KeyDown(int& key, ShiftState shift) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseLeave(TControl& control) override;

private:
    // A drag of the grip. The window keeps its size until the end; an outline shows the new one.
    struct Resizing {
        TPoint Start;
        WeakLink<TqvSizeFrame> SizeFrame;
    };

    TSize FrameSize() const;
    TSize AtLeastMinSize(TSize size) const;
    void UpdateWindowRegion();

    void BeginResizing(TPoint at);
    void MoveOutline(TPoint at);
    bool ShowGripCursor(TPoint at) const;
    void UpdateCloseButton();

    TqvCustomDropDownEdit& edit_;
    bool is_calculating_size_ = false;
    std::optional<Resizing> resizing_;
};

// The class factory of a popup window: `return PopupWindowOf<TqvComboBoxPopupWindow>;`
template <class Window>
TqvCustomEditPopupWindow* PopupWindowOf(TComponent* owner, TqvCustomDropDownEdit& edit) {
    return Create<Window>(owner, edit);
}

}  // namespace kwv

// The base of all controls of the library that have a window. It has a look, an optional border and two scroll bars of
// its own, takes the focus when it is clicked, and knows three ways to drag: inside itself, to other controls, and its
// content with the middle button.
//
// Descendants say what they want in the virtual functions. Each may destroy the control, and so may every event.
#pragma once

#include "library/foundation/controls/content_scrolling.h"
#include "library/foundation/controls/control_scroll_bar.h"
#include "library/foundation/controls/drag_and_drop_object.h"
#include "platform/controls/memo.h"

namespace kwv {

class TqvControlChildComponent;
class TqvSizeGrip;

// Something inside a control that has the mouse for itself: the cell where a button is held down.
class IqvCaptureHolder : public Linkable {
public:
    virtual ~IqvCaptureHolder() = default;
    virtual void CaptureLost() = 0;
};

class TqvControl : public TCustomControl {
public:
    explicit TqvControl(TComponent* owner = nullptr);
    ~TqvControl() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- look
    TqvLookAndFeel& LookAndFeel() { return look_and_feel_; }
    const TqvPainter& Painter() const { return look_and_feel_.Painter(); }
    bool HasBorder() const { return has_border_; }
    void SetHasBorder(bool value);
    Listeners<const TFont&> FontListeners;

    // --- places, in client coordinates
    virtual TRect GetBounds() const { return ClientRect(); }
    virtual TRect GetClientBounds() const;  // without border and scroll bars

    // --- focus and keys
    bool FocusWhenClicked = true;
    void SetKeys(int wanted) { wanted_keys_ = wanted; }   // DLGC_…; Tab only while Ctrl is up
    virtual bool IsFocused() const { return Focused(); }  // itself, or what speaks for it
    bool CanFocusInForm() const;                          // also when the form isn't the active one
    virtual bool CanFocusOnScrollBarClick() const { return CanFocusOnClick(); }
    TNotifyEvent OnFocusChanged;

    // --- scrolling
    ScrollStyle ScrollBars() const { return scroll_bar_style_; }
    void SetScrollBars(ScrollStyle value);                     // which ones may show at all
    TqvControlScrollBar* ScrollBar(ScrollBarKind kind) const;  // null when it has none
    bool IsScrollBarVisible(ScrollBarKind kind) const;
    virtual void UpdateScrollBars();  // its content or its place has changed
    void LockScrollBars() { ++scroll_bar_locks_; }
    void UnlockScrollBars();  // what was asked for meanwhile is done now
    void ScrollContent(ScrollDirection direction, bool by_page = false);

    // --- mouse
    IqvCaptureHolder* CaptureHolder() const { return capture_holder_.Get(); }
    void SetCaptureHolder(IqvCaptureHolder* value);  // takes the mouse for it, or lets go
    bool IsNearLastPress(TPoint at) const;           // still a click, no drag
    void PostMouseMove();                            // things have moved under a resting mouse

    enum class DragPhase { None, Starting, Running };
    DragPhase DragAndDropPhase() const { return drag_phase_; }
    TqvDragAndDropObject* DragAndDropObject() const { return drag_object_.get(); }
    void FinishDragAndDrop(bool accepted);

protected:
    friend class TqvControlChildComponent;
    friend class TqvDragControlObject;

    void Initialize() override;
    void BeforeDestruction() override;
    void CreateWnd() override;
    virtual void InitControl() {}  // its window was made
    void WndProc(TMessage& message) override;
    void Dispatch(TMessage& message) override;
    int WantedKeys(ShiftState shift) const override;
    void Resize() override;

    // --- what has changed
    virtual void LookAndFeelChanged(TqvLookAndFeelValues) {}
    virtual void TranslationChanged() {}
    virtual void BoundsChanged();
    virtual void ColorChanged() {}
    virtual void CursorChanged() {}
    virtual void EnabledChanged() {}
    virtual void FocusChanged() { OnFocusChanged(*this); }
    virtual void FontChanged();
    virtual void TextChanged() {}
    virtual void VisibleChanged() {}
    virtual void AddChildComponent(TqvControlChildComponent& component);
    virtual void RemoveChildComponent(TqvControlChildComponent& component);

    // --- painting
    void EraseBackground(TCanvas& canvas) override;
    void Paint(TCanvas& canvas) override;  // the border. What follows is cut to the client bounds
    virtual int GetBorderSize() const;
    virtual bool NeedsRedrawOnResize() const { return false; }

    // --- mouse
    virtual bool MayFocus() const { return true; }
    virtual bool CanFocusOnClick() const;
    virtual bool CanFocusOnClickAt(TPoint) const { return CanFocusOnClick(); }
    virtual bool AllowMouseDownWithoutFocus() const { return false; }
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    bool DoMouseWheel(ShiftState shift, int delta, TPoint screen) override;
    virtual void BeforeMouseDown(MouseButton, ShiftState, int /*x*/, int /*y*/) {}
    virtual void AfterMouseDown(MouseButton button, TPoint at);  // the press has been handled
    virtual void MouseEnter(TControl* /*child*/) {}              // null: the mouse is on the control itself
    virtual void MouseLeave(TControl* /*child*/) {}
    virtual void EndMouseOperations();  // at the release
    virtual void CancelMouseOperations();
    virtual TCursor GetCurrentCursor(TPoint) const { return Cursor(); }

    // --- drags inside the control. A press begins one when there is an object for it.
    virtual std::unique_ptr<TqvDragAndDropObject> StartDragAndDrop(TPoint) { return nullptr; }
    virtual void BeginDragAndDrop();
    virtual void DragAndDrop(TPoint at, bool& accepted);
    virtual void EndDragAndDrop(bool accepted);

    // --- drags to other controls
    virtual bool CanDragAt(TPoint) const { return drag_phase_ == DragPhase::None; }
    virtual bool CanStartDrag(TDragObject&) const { return true; }
    virtual bool IsCopyDragDrop() const;
    virtual TSize GetDragImagesSize() const { return {}; }  // empty: no picture
    virtual void DrawDragImage(TCanvas&, const TRect&) {}
    void DoStartDrag(TDragObject*& object) override;

    // --- scroll bars
    virtual bool HasScrollBars() const { return true; }
    void UpdateScrollBarControls();             // makes them, or takes them away
    virtual void InitScrollBarsParameters() {}  // calls SetScrollBarInfo for both
    void SetScrollBarInfo(ScrollBarKind kind, ScrollBarInfo info);
    virtual bool IsPixelScrollBar(ScrollBarKind) const { return false; }  // it counts pixels, not rows
    virtual void Scroll(ScrollBarKind, ScrollCode, int& /*position*/) {}
    virtual bool CanScrollContentWithoutScrollBars(ScrollDirection) const { return false; }
    virtual std::optional<ScrollBarKind> GetMouseWheelScrollingKind() const;
    virtual TRect GetScrollBarBounds(ScrollBarKind kind) const;
    virtual void SetScrollBarsBounds();  // and of the corner
    virtual bool NeedsScrollBarsOnTop() const { return true; }
    bool IsInternalControl(const TControl& control) const;  // a scroll bar, or the corner between them

private:
    void CalculateScrollBars();
    void HideBarsThatNeedEachOther();
    void BringScrollBarsToFront();
    void FollowSettings(const TMessage& message);
    void ArmDragAndDrop(MouseButton button, ShiftState shift, TPoint at);

    TqvLookAndFeel look_and_feel_{this};
    bool has_border_ = false;
    int wanted_keys_ = 0;
    Listening texts_, settings_;

    std::array<Owned<TqvControlScrollBar>, 2> scroll_bars_;
    Owned<TqvSizeGrip> size_grip_;
    ScrollStyle scroll_bar_style_ = ScrollStyle::Both;
    int scroll_bar_locks_ = 0;
    bool scroll_bar_update_needed_ = false;
    bool is_calculating_scroll_bars_ = false;
    bool is_updating_scroll_bars_ = false;

    WeakLink<IqvCaptureHolder> capture_holder_;
    bool has_capture_holder_ = false;
    TPoint last_press_;
    DragPhase drag_phase_ = DragPhase::None;
    bool is_finishing_drag_ = false;
    TCursor cursor_before_drag_ = crDefault;
    std::shared_ptr<TqvDragAndDropObject> drag_object_;
};

}  // namespace kwv

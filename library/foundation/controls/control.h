// The base of all controls of the library that have a window. It has a look, an optional border and two scroll bars of
// its own, takes the focus when it is clicked, and knows three ways to drag: inside itself, to other controls, and its
// content with the middle button.
//
// A descendant overrides the named operations below; platform/windows/control.h tells when a message is needed instead.
#pragma once

#include "library/foundation/controls/content_scrolling.h"
#include "library/foundation/controls/control_scroll_bar.h"
#include "library/foundation/controls/drag_and_drop_object.h"
#include "platform/controls/inner_control.h"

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
    const TqvCustomLookAndFeelPainter& Painter() const { return look_and_feel_.Painter(); }
    bool HasBorder() const { return has_border_; }
    void SetHasBorder(bool value);
    Listeners<const TFont&> FontListeners;

    // --- places, in client coordinates
    virtual TRect GetBounds() const { return ExplicitBounds.IsEmpty() ? ClientRect() : ExplicitBounds; }
    // While it isn't empty, the control lays itself out in this rectangle, as for a picture of another size.
    TRect ExplicitBounds;
    // The bounds without the border and the scroll bars.
    virtual TRect GetClientBounds() const;

    // --- focus and keys
    bool FocusWhenClicked = true;
    // Sets the keys that the control takes before its form does, as DLGC_… flags. Ctrl+Tab stays with the form.
    void SetKeys(int wanted) { wanted_keys_ = wanted; }
    // Whether the control counts as focused. A descendant may answer for a window inside it.
    virtual bool IsFocused() const { return Focused(); }
    // Whether the control can be focused and its form is visible and enabled. The form need not be active.
    bool CanFocusInForm() const;
    virtual bool CanFocusOnScrollBarClick() const { return CanFocusOnClick(); }
    TNotifyEvent OnFocusChanged;

    // --- scrolling
    ScrollStyle ScrollBars() const { return scroll_bar_style_; }
    // Chooses which scroll bars may appear.
    void SetScrollBars(ScrollStyle value);
    // Null when the control has no scroll bars.
    TqvControlScrollBar* ScrollBar(ScrollBarKind kind) const;
    bool IsScrollBarVisible(ScrollBarKind kind) const;
    // Recomputes the scroll bars. Call it when the size of the content or the scroll position has changed.
    virtual void UpdateScrollBars();
    void LockScrollBars() { scroll_bar_updates_.BeginUpdate(); }
    // The last unlock runs an update that was asked for meanwhile.
    void UnlockScrollBars() { scroll_bar_updates_.EndUpdate(); }
    void ScrollContent(ScrollDirection direction, bool by_page = false);

    // --- mouse
    IqvCaptureHolder* CaptureHolder() const { return capture_holder_.Get(); }
    // Captures the mouse for a part of the control; null releases it. The former holder gets CaptureLost.
    void SetCaptureHolder(IqvCaptureHolder* value);
    TPoint LastPressPoint() const { return last_press_; }
    // Whether a release at this point is still a click, and not the end of an automatic drag.
    virtual bool IsClickPosition(TPoint at) const;
    // Whether the content is being scrolled with the middle button.
    bool ContentScrollingActive() const { return is_content_scrolling_; }
    // Whether a point is within the drag threshold of the last press.
    bool IsNearLastPressPoint(TPoint at) const;
    // Posts a mouse move at the present position. Call it when the content has moved under the mouse.
    void PostMouseMove();
    // Posts a mouse move at a point of the client area, unless somebody has captured the mouse.
    void PostMouseMoveAt(TPoint at);

    enum class DragPhase { None, Starting, Running };
    DragPhase DragDropPhase() const { return drag_phase_; }
    TqvDragAndDropObject* DragAndDropObject() const { return drag_object_.get(); }
    // Begins a drag inside the control by code, without a press on it. It ends like any other.
    void RunDragAndDrop(std::unique_ptr<TqvDragAndDropObject> object);
    void FinishDragAndDrop(bool accepted);

protected:
    friend class TqvControlChildComponent;
    friend class TqvDragControlObject;

    void Initialize() override;
    void BeforeDestruction() override;
    void CreateWnd() override;
    // Called each time the window has been created.
    virtual void InitControl() {}
    void WndProc(TMessage& message) override;
    void PressToDrag(TMessage& press) override;
    void Dispatch(TMessage& message) override;
    int WantedKeys(ShiftState shift) const override;
    void Resize() override;

    // --- what has changed
    virtual void LookAndFeelChanged(TqvLookAndFeelValues) {}
    virtual void TranslationChanged() {}
    virtual void BiDiModeChanged() {}
    virtual void BoundsChanged();
    virtual void ColorChanged() {}
    virtual void Ctl3DChanged() {}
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
    // Paints the border and clips the canvas to the client bounds. An override calls it first.
    void Paint(TCanvas& canvas) override;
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
    // Called when a press has been handled. It starts an automatic drag or middle-button scrolling.
    virtual void AfterMouseDown(MouseButton button, TPoint at);
    // The mouse has entered a child, or the control itself when the child is null. On its way from the one to the other
    // OnMouseLeave comes, and then OnMouseEnter.
    virtual void MouseEnter(TControl* child);
    virtual void MouseLeave(TControl* child);
    // Called at the release of a button. It drops what is dragged and ends the capture.
    virtual void EndMouseOperations();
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
    // The size of the picture that follows the mouse. With an empty size there is none.
    virtual TSize GetDragImagesSize() const { return {}; }
    virtual void DrawDragImage(TCanvas&, const TRect&) {}
    void DoStartDrag(TDragObject*& object) override;

    // --- scroll bars
    virtual bool HasScrollBars() const { return true; }
    // Creates each of the two bars. A descendant may give them another class.
    virtual Owned<TqvControlScrollBar> CreateScrollBar(ScrollBarKind);
    // Creates or removes the scroll bars after the answer of HasScrollBars has changed.
    void UpdateScrollBarControls();
    // An override calls SetScrollBarInfo for both bars.
    virtual void InitScrollBarsParameters() {}
    void SetScrollBarInfo(ScrollBarKind kind, ScrollBarInfo info);
    // Whether the positions of this bar are pixels rather than rows or columns.
    virtual bool IsPixelScrollBar(ScrollBarKind) const { return false; }
    virtual void Scroll(ScrollBarKind, ScrollCode, int& /*position*/) {}
    virtual bool CanScrollContentWithoutScrollBars(ScrollDirection) const { return false; }
    virtual std::optional<ScrollBarKind> GetMouseWheelScrollingKind() const;
    virtual TRect GetScrollBarBounds(ScrollBarKind kind) const;
    // Places both bars and the size grip between them.
    virtual void SetScrollBarsBounds();
    virtual bool NeedsScrollBarsOnTop() const { return true; }
    // Whether a child is one of the scroll bars or the size grip.
    bool IsInternalControl(const TControl& control) const;

private:
    void CalculateScrollBars();
    void HideBarsThatNeedEachOther();
    void BringScrollBarsToFront();
    void FollowSettings(const TMessage& message);
    void ArmDragAndDrop(MouseButton button, ShiftState shift, TPoint at);
    void PostMoveTo(TPoint at);

    TqvLookAndFeel look_and_feel_{this};
    bool has_border_ = false;
    int wanted_keys_ = 0;
    Listening texts_, settings_;

    std::array<Owned<TqvControlScrollBar>, 2> scroll_bars_;
    Owned<TqvSizeGrip> size_grip_;
    ScrollStyle scroll_bar_style_ = ScrollStyle::Both;
    ChangeLock scroll_bar_updates_{[this] { UpdateScrollBars(); }};
    bool is_calculating_scroll_bars_ = false;
    bool is_updating_scroll_bars_ = false;

    WeakLink<IqvCaptureHolder> capture_holder_;
    bool has_capture_holder_ = false;
    TPoint last_press_;
    bool is_content_scrolling_ = false;
    DragPhase drag_phase_ = DragPhase::None;
    bool is_finishing_drag_ = false;
    TCursor cursor_before_drag_ = crDefault;
    std::shared_ptr<TqvDragAndDropObject> drag_object_;
};

}  // namespace kwv

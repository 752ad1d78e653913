// The base of editors and list boxes: a frame around an inner control, which it places, colours and feeds with keys.
//
// Its look follows its state. Each change of focus, mouse, style or size runs one cycle: the view info is computed
// anew, the inner control is placed, the window gets its shape, and what looks different is painted.
#pragma once

#include "library/foundation/containers/container_style.h"
#include "library/foundation/containers/container_view_info.h"
#include "library/foundation/controls/control.h"

namespace kwv {

class TqvContainer;
template <class Base>
class TqvInnerControl;  // inner_control.h: passes on what happens to it

// The control inside a container, whatever its class.
class IqvContainerInnerControl {
public:
    virtual ~IqvContainerInnerControl() = default;
    virtual TWinControl& Control() = 0;
    virtual TqvContainer* Container() const = 0;
};

class TqvContainer : public TqvControl, public IqvStyledControl {
public:
    explicit TqvContainer(TComponent* owner = nullptr);
    ~TqvContainer() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- look
    TqvContainerStyle& Style(ContainerState state = ContainerState::Normal) const { return (*styles_)[state]; }
    virtual TqvContainerStyle& GetActiveStyle() const;
    TFont GetActiveDisplayFont() const;
    const TqvContainerViewInfo& ViewInfo() const { return *view_info_; }
    virtual bool IsNativeStyle() const;
    virtual bool HasShadow() const;
    virtual TColor GetBackgroundColor() const;

    // --- state
    void UpdateStateFromCursor(bool is_mouse_event = false);
    virtual void RefreshState() { UpdateStateFromCursor(); }
    bool IsInplace() const override { return false; }
    virtual bool IsReadOnly() const { return false; }
    virtual bool HasShownPopupWindow() const { return false; }

    // --- inner control
    TWinControl* InnerControl() const { return inner_control_.Get(); }
    // The keys and messages of the inner control come here first.
    virtual bool HandleInnerControlMenuKey(TMessage& message);
    bool InnerControlDefaultHandler(TMessage& message);

    // --- as a control
    bool Focused() const override;  // it, or its inner control
    bool CanFocusOnScrollBarClick() const override { return false; }
    void SetFocus() override;
    void SetDragMode(kwv::DragMode value) override;
    void SetDragKind(kwv::DragKind value) override;
    void Invalidate() override;
    void Update() override;
    void UpdateScrollBars() override;

    // --- what its styles ask
    bool DefaultParentColor() const override { return false; }
    std::optional<TColor> ColorFromParent() const override;
    bool HasFontFromParent() const override { return ParentFont(); }
    void FollowParent(bool color, bool font) override;
    bool IsStylePropertyPublished(const QString& name, bool of_state_style) const override;

    void DefineProperties(ExtraEntries& entries) override;

protected:
    template <class>
    friend class TqvInnerControl;
    void Initialize() override;
    void BeforeDestruction() override;
    void InitControl() override;
    void Loaded() override;
    void ChangeScale(int multiplier, int divisor) override;

    // --- the cycle. One that is asked for during another runs before the next painting.
    void UpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event);
    void EnsureStateUpdated();
    virtual bool CanUpdateState() const;
    virtual void DoUpdateState(TPoint at, MouseButton button, ShiftState shift, bool is_mouse_event);
    virtual void HandleMouseStateUpdate() {}
    virtual void CalculateViewInfo(TPoint at, bool can_be_hot);
    void UpdateWindowRegion();

    // --- what descendants decide
    virtual TqvContainerStyleClass GetStyleClass() const { return StyleOf<TqvContainerStyle>::Create; }
    virtual std::unique_ptr<TqvContainerViewInfo> CreateViewInfo() const;
    virtual void StyleChanged(TqvContainerStyle& style);
    virtual TqvContainerStyleValues UnpublishedStyleValues() const { return 0; }
    virtual StylePart GetNativePart() const;  // of the frame, in the present state
    virtual TColor GetBorderColor() const;
    virtual TRect GetBorderExtent() const;                      // how wide frame, margin and shadow are on each side
    virtual TRect GetShadowBounds() const;                      // the outer edge of the frame, …
    virtual TRect GetShadowBoundsExtent() const { return {}; }  // … and what its shadow leaves out of that
    virtual TRect GetHotTrackBounds() const;
    virtual bool NeedsBoundsInWindowRegion() const;
    virtual std::optional<QRegion> CreateWindowRegion() const;  // none: the window is a plain rectangle
    virtual bool HostsChildControls() const { return false; }   // it is a box for any controls, not for an inner one
    virtual bool HasTransparentBackground() const { return false; }
    virtual bool MovesFocusOnTab() const { return true; }
    virtual bool CanShowContextPopupAt(TPoint) const { return true; }
    virtual bool IsAlreadyFocused() const { return Focused(); }
    virtual void DataChange() {}  // a list takes its selection from what it is bound to, …
    virtual void UpdateData() {}  // … and writes it back

    // --- its inner control
    void SetInnerControl(TWinControl* control) { inner_control_ = control; }
    virtual void FocusInnerControl();
    virtual void AlignInnerControl();
    virtual void SyncInnerControlAppearance();
    virtual void SyncScrollBarsWithInnerControl();  // they lie over the strips that it keeps for them
    virtual bool DoInnerControlDefaultHandler(TMessage&) { return false; }

    // --- as a control
    bool HasScrollBars() const override { return false; }
    void Scroll(ScrollBarKind kind, ScrollCode code, int& position) override;
    void WndProc(TMessage& message) override;
    void Dispatch(TMessage& message) override;
    void Paint(TCanvas& canvas) override;
    void Resize() override;
    void KeyDown(int& key, ShiftState shift) override;
    void MouseDown(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseMove(ShiftState shift, int x, int y) override;
    void MouseUp(MouseButton button, ShiftState shift, int x, int y) override;
    void MouseEnter(TControl* child) override;
    void MouseLeave(TControl* child) override;
    void DoContextPopup(TPoint at, bool& handled) override;
    void ColorChanged() override;
    void CursorChanged() override;
    void EnabledChanged() override;
    void FocusChanged() override;
    void FontChanged() override;
    void TranslationChanged() override { UpdateStateFromCursor(); }
    bool MayFocus() const override;
    bool CanFocusOnClick() const override;
    TCursor GetCurrentCursor(TPoint at) const override;
    void GetTabOrderList(std::vector<TWinControl*>& list) const override;

private:
    bool HasNativeFrame() const;
    void FollowMouse(const TControl* child, const TNotifyEvent& event);
    void GiveFontToStyle();

    std::unique_ptr<TqvContainerStyles> styles_;
    std::unique_ptr<TqvContainerViewInfo> view_info_;
    WeakLink<TWinControl> inner_control_;
    bool is_state_due_ = true;  // asked for, and not yet taken up
    bool is_updating_state_ = false;
    bool is_handling_mouse_ = false;
    bool is_following_style_ = false;        // its colour or font comes from there
    bool is_inner_control_pressed_ = false;  // which passes the press on
};

// The container that this control is, or stands in as its inner control.
TqvContainer* GetContainerOfControl(TControl* control);
// A frame and its shadow, which leaves out the extent on each side.
QRegion RegionWithShadow(const TRect& frame, const TRect& extent = {});

}  // namespace kwv

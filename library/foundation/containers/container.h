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
class TqvInnerControl;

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
    TqvContainerViewInfo& ViewInfo() const { return *view_info_; }
    virtual bool IsNativeStyle() const;
    virtual bool HasShadow() const;
    virtual TColor GetBackgroundColor() const;
    // Those of a painter that the application has added.
    ContainerColors GetSkinColors() const;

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
    // While it is locked, the container neither aligns its children nor clips the inner control. Locks are counted.
    void LockAlignControls(bool lock) { align_locks_ = std::max(0, align_locks_ + (lock ? 1 : -1)); }

    // --- as a control
    // Whether the container or its inner control has the focus.
    bool Focused() const override;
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
    // The part of the native look that draws the frame in the present state.
    virtual StylePart GetNativePart() const;
    virtual TColor GetBorderColor() const;
    // The width of frame, margin and shadow on each side.
    virtual TRect GetBorderExtent() const;
    // The outer edge of the frame, which casts the shadow.
    virtual TRect GetShadowBounds() const;
    // How much of the shadow is left out on each side, as beside the caption of a group box.
    virtual TRect GetShadowBoundsExtent() const { return {}; }
    virtual TRect GetHotTrackBounds() const;
    virtual bool NeedsBoundsInWindowRegion() const;
    // The shape of the window. Without one it is a plain rectangle.
    virtual std::optional<QRegion> CreateWindowRegion() const;
    // Whether the container is a parent for any controls, like a group box, rather than a frame for an inner one.
    virtual bool HostsChildControls() const { return false; }
    virtual bool HasTransparentBackground() const { return false; }
    virtual bool MovesFocusOnTab() const { return true; }
    virtual bool CanShowContextPopupAt(TPoint) const { return true; }
    virtual bool IsAlreadyFocused() const { return Focused(); }
    // Called when the bound value has changed; a list takes its selection from it.
    virtual void DataChange() {}
    // Called to write the value back to the data binding.
    virtual void UpdateData() {}

    // --- its inner control
    // Creates a TqvInnerControl<…> without a frame and makes it the inner control. Call it from Initialize.
    template <class Inner, class... Args>
    Inner& CreateInnerControl(Args&&... args);
    void SetInnerControl(TWinControl* control) { inner_control_ = control; }
    // Keeps an inner control that is larger than its place from covering the frame. An override of AlignInnerControl
    // calls it when the control is placed.
    void ClipInnerControl(const TRect& client);
    // The part of a control that lies in the client rectangle, in its own coordinates; none when that is all of it.
    virtual std::optional<TRect> CalculateInnerControlRegion(const TRect& client, const TControl& control) const;
    virtual void FocusInnerControl();
    virtual void AlignInnerControl();
    virtual void SyncInnerControlAppearance();
    // Lays the container's scroll bars over the strips that the inner control keeps free for them.
    virtual void SyncScrollBarsWithInnerControl();
    virtual bool DoInnerControlDefaultHandler(TMessage&) { return false; }

    // --- as a control
    bool HasScrollBars() const override { return false; }
    void Scroll(ScrollBarKind kind, ScrollCode code, int& position) override;
    void PressToDrag(TMessage& press) override;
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
    void AlignControls(TControl* control, TRect& area) override;
    void ColorChanged() override;
    void Ctl3DChanged() override { UpdateStateFromCursor(); }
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
    void GiveFontToStyle();
    void AdoptInnerControl(TWinControl& control);

    std::unique_ptr<TqvContainerStyles> styles_;
    std::unique_ptr<TqvContainerViewInfo> view_info_;
    WeakLink<TWinControl> inner_control_;
    int align_locks_ = 0;
    // A cycle was asked for and has not run yet.
    bool is_state_due_ = true;
    bool is_updating_state_ = false;
    bool is_handling_mouse_ = false;
    // Colour or font is being set from the style, so the change must not go back there.
    bool is_following_style_ = false;
    // The inner control is passing a press on.
    bool is_inner_control_pressed_ = false;
};

template <class Inner, class... Args>
Inner& TqvContainer::CreateInnerControl(Args&&... args) {
    Inner& inner = *Create<Inner>(this, std::forward<Args>(args)...);
    inner.SetHasFrame(false);
    inner.SetContainer(this);
    AdoptInnerControl(inner);
    return inner;
}

// The container that this control is, or stands in as its inner control.
TqvContainer* GetContainerOfControl(TControl* control);
// A frame and its shadow. The shadow is narrowed by the extent on each side; the excluded rectangle is cut out of both.
QRegion RegionWithShadow(const TRect& frame, const TRect& extent = {}, const TRect& excluded = {});

}  // namespace kwv

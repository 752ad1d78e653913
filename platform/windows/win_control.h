// A control with a window: it holds others, can have the focus and keys, and owns the image of its last painting.
//
// "Has a window" is a state that is asked for everywhere. The window is made when it is first needed and can be made
// again; texts, bounds and children hold without one.
#pragma once

#include "platform/base/event.h"
#include "platform/windows/control.h"
#include "platform/windows/keys.h"

#include <memory>

namespace kwv {

class Surface;
class TDragDockObject;

enum class DragKind : std::uint8_t { Drag, Dock };
template <>
struct NamesOf<DragKind> {
    static constexpr const char* Names[] = {"dkDrag", "dkDock"};
};

class TWinControl : public TControl {
public:
    explicit TWinControl(TComponent* owner = nullptr);
    ~TWinControl() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- the tree
    int ControlCount() const { return int(controls_.size()); }
    TControl& Control(int index) const { return *controls_[index]; }
    const std::vector<TControl*>& Controls() const { return controls_; }  // back to front
    bool ContainsControl(const TControl* control) const;                  // itself or one inside it
    TControl* ControlAtPos(TPoint point, bool also_disabled, bool without_window_only = false) const;
    void Broadcast(TMessage& message);  // to all children, until one answers
    void DisableAlign() { ++align_lock_; }
    void EnableAlign();
    void Realign();
    bool IsAligning() const { return aligning_; }

    // --- the window
    bool HandleAllocated() const { return window_ != nullptr; }
    void HandleNeeded();  // makes its parents' windows too
    void RecreateWnd();
    using TControl::Perform;
    std::int64_t Perform(TMessage& message) override;
    void WndProc(TMessage& message) override;
    bool HasShape() const { return has_shape_; }
    const QRegion& Shape() const { return shape_; }
    void SetShape(const QRegion& region);  // cuts picture and clicks
    void ClearShape();
    bool IsWindowVisible() const { return showing_; }

    // --- focus and keys
    virtual bool CanFocus() const;  // it and its parents below the form
    virtual bool Focused() const;
    virtual void SetFocus();
    bool TabStop() const { return tab_stop_; }
    void SetTabStop(bool value) { tab_stop_ = value; }
    int TabOrder() const;
    void SetTabOrder(int value);
    TWinControl* FindNextControl(TWinControl* from, bool forward, bool tab_stops_only, bool own_children_only);
    void SelectNext(TWinControl* from, bool forward, bool tab_stops_only);

    TNotifyEvent OnEnter, OnExit;
    Event<TWinControl&, int& /*key*/, ShiftState> OnKeyDown, OnKeyUp;
    Event<TWinControl&, QChar& /*key*/> OnKeyPress;

    // --- docking (docking.h)
    kwv::DragKind DragKind() const { return drag_kind_; }
    virtual void SetDragKind(kwv::DragKind value) { drag_kind_ = value; }  // Dock: a drag docks it
    bool DockSite = false;                                                 // others can be docked here
    TWinControl* HostDockSite() const { return host_dock_site_.Get(); }    // where it is docked itself
    bool ManualDock(TWinControl* site);                                    // null: in a window of its own
    void Dock(TWinControl& site, const TRect& screen);                     // how a site takes it, in its DockDrop
    void SetParent(TWinControl* parent) override;

    TNotifyEvent OnStartDock, OnEndDock;
    Event<TWinControl&, TWinControl& /*client*/, TPoint /*at*/, bool& /*can_dock*/> OnGetSiteInfo;
    Event<TWinControl&, TDragDockObject& /*source*/, TPoint /*at*/, bool& /*accept*/> OnDockOver;
    Event<TWinControl&, TDragDockObject& /*source*/, TPoint /*at*/> OnDockDrop;
    Event<TWinControl&, TWinControl& /*client*/, TWinControl* /*new_site*/, bool& /*allow*/> OnUnDock;

    // --- painting
    void Invalidate() override;
    void InvalidateRect(const TRect& rect, bool erase = true);
    void InvalidateRegion(const QRegion& region, bool erase = true);
    void InvalidateWithChildren();
    void Update() override;  // at once, this control
    void UpdateWithChildren();
    // Moves a rectangle of the picture; child windows stay, the uncovered strip is painted anew.
    void ScrollWindow(int dx, int dy, const TRect& area);
    TColor PixelAt(int x, int y);  // paints first when something is dirty
    QImage Picture();              // with its children, as the screen shows it
    // Paints it into any canvas, at any offset, cut to its shape; children in z-order up to a given one.
    void PaintTo(TCanvas& canvas, TPoint offset, const TRect& part, bool with_children,
                 const TControl* stop_at = nullptr);
    bool IsPaintingCopy() const { return painting_copy_; }
    std::function<void(TCanvas&)> Overlay;  // drawn over the picture, never into it

    TRect ClientRect() const override;  // without the frame
    bool HitTest(TPoint point) const override;

protected:
    friend class Desk;
    friend class SurfaceWidget;
    friend class TControl;
    friend class TCustomForm;
    friend class TDragDockObject;

    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;

    virtual void CreateWnd();  // hooks run once for each window
    virtual void DestroyWnd();
    virtual TRect FrameInset() const { return {}; }  // width of the frame on each side
    virtual void PaintFrame(TCanvas&) {}             // in window coordinates
    virtual void EraseBackground(TCanvas& canvas);   // the parent's picture, or the colour
    virtual void PaintWindow(TCanvas&) {}
    virtual void PaintControls(TCanvas& canvas);  // the children that have no window

    virtual int WantedKeys(ShiftState) const { return 0; }  // DLGC_…
    // A key with Ctrl or Alt that it uses itself, before a menu of the window that hosts it.
    virtual bool UsesShortCut(TShortCut) const { return false; }
    virtual void KeyDown(int& key, ShiftState shift);
    virtual void KeyUp(int& key, ShiftState shift);
    virtual void KeyPress(QChar& key);
    virtual void DoEnter();
    virtual void DoExit();  // may throw: the focus stays
    // The input method: what is being composed is shown by the control; questions are answered in its coordinates.
    virtual bool WantsInputMethod() const { return WantedKeys({}) & DLGC_WANTCHARS; }
    virtual void Compose(const QString& text, int caret);
    virtual QVariant InputMethodQuery(Qt::InputMethodQuery query) const;
    void CaretMoved();  // the input method places its window there

    virtual void GetTabOrderList(std::vector<TWinControl*>& list) const;  // a container may rewrite it
    virtual void AlignControls(TControl* control, TRect& area);
    virtual void AdjustClientRect(TRect&) const {}  // shrinks the area for aligned children
    virtual void ControlsChanged(TControl&, bool) {}
    virtual void ShowControl(TControl& control);  // makes sure that it can be seen

    void DoStartDrag(TDragObject*& object) override;
    void DoEndDrag(TControl* target, TPoint at) override;
    // What a dock site decides, and what it hears of its clients.
    virtual bool GetSiteInfo(TWinControl& client, TPoint at);   // whether it takes this one at all, …
    virtual bool DockOver(TDragDockObject& source, TPoint at);  // … and here; may say where it would stand
    virtual void DockDrop(TDragDockObject& source, TPoint at);
    virtual void DoAddDockClient(TWinControl& client, const TRect& screen);
    virtual bool DoUnDock(TWinControl* new_site, TWinControl& client);  // false: it has to stay
    virtual void UnDockClient(TWinControl&) {}                          // it is about to leave, or to die
    virtual void DoRemoveDockClient() {}                                // it has left
    virtual void DockNotification(TWinControl&, int /*msg*/) {}         // CM_TEXTCHANGED or CM_VISIBLECHANGED

    void ChangeScale(int multiplier, int divisor) override;
    void ScaleControls(int multiplier, int divisor);
    void Loaded() override;
    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;
    void BeforeDestruction() override;
    void AfterLeaving() override;

    // The child without a window that a mouse message belongs to: it has the capture, or lies below the pointer.
    TControl* WindowlessReceiver(const TMessage& message) const;

private:
    struct Window;  // image, dirty region, painting state

    void DismissChildren();
    void InsertControl(TControl& control);
    void RemoveControl(TControl& control);
    void MoveInOrder(TControl& control, bool to_front);
    void TellOfChild(TControl& control, bool inserted);
    std::vector<WeakLink<TWinControl>> WindowedChildren() const;  // back to front
    void AlignChild(TControl& child);
    void AlignAround(TControl* child);
    std::vector<WeakLink<TControl>> AlignedTo(kwv::Align align, const TControl* moved) const;
    void PlaceAligned(TControl& child, TRect& area);
    void FollowAnchors(TControl& child);

    virtual bool CanShow() const { return Parent() && Parent()->showing_; }
    void UpdateShowing();
    void ReleaseInput(bool removing) override;
    virtual void ShapeChanged();

    void HandleKey(TMessage& message);
    void HandleCharacter(TMessage& message);
    void HandleKeyBefore(TMessage& message);  // CN_KEYDOWN: is it for somebody else?
    void HandleCharacterBefore(TMessage& message);
    void HandlePaint(TMessage& message);
    void HandleCursor(TMessage& message);

    TPoint ClientOffset() const override { return FrameInset().TopLeft(); }
    void Placed(const TRect& before) override;
    QRegion Area() const;         // what its shape leaves
    void Expose(QRegion region);  // the screen shows something else here now
    virtual void ShowChange(const QRegion&) {}
    void ForgetPicture();
    void PictureChanged(const QRegion& region);
    int PictureScale() const;
    bool IsPainting() const;
    bool PaintNow();
    bool PaintDirty(const TRect& seen);  // with its children; false: nothing was to do
    void PaintOn(TCanvas& canvas, bool erase);
    void CopyNow();
    void Compose(QPainter& painter, TPoint at, QRegion clip, bool smoothly) const;
    void DrawImage(QPainter& painter, TPoint at, const QRegion& clip, bool smoothly) const;
    void ComposeWithOverlay(QPainter& painter, TPoint at, const QRegion& clip, bool smoothly) const;

    std::vector<TControl*> controls_;
    std::vector<TWinControl*> tab_list_;
    int loaded_tab_order_ = -1;  // as read; sorted when all are there
    std::unique_ptr<Window> window_;
    QRegion shape_;
    bool has_shape_ = false;
    bool showing_ = false;
    bool tab_stop_ = false;
    bool painting_copy_ = false;
    mutable bool drawing_overlay_ = false;
    bool aligning_ = false;
    bool align_needed_ = false;
    int align_lock_ = 0;

    kwv::DragKind drag_kind_ = kwv::DragKind::Drag;
    WeakLink<TWinControl> host_dock_site_;
    Listening dock_notices_;  // tells the site of caption and visibility
};

// A window that paints itself.
class TCustomControl : public TWinControl {
public:
    using TWinControl::TWinControl;

protected:
    void PaintWindow(TCanvas& canvas) override { Paint(canvas); }
    virtual void Paint(TCanvas&) {}
};

// The outermost window around a control; null while it stands in none.
TCustomForm* GetParentForm(const TControl* control);

}  // namespace kwv

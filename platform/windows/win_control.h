// A control with a window: it holds others, can have the focus and keys, and owns the image of its last painting.
//
// "Has a window" is a state that is asked for everywhere. The window is made when it is first needed and can be made
// again; texts, bounds and children hold without one.
#pragma once

#include "platform/base/change_lock.h"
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
    TControl& Control(int index) const { return *controls_[std::size_t(index)]; }
    // The children in z-order, from back to front.
    const std::vector<TControl*>& Controls() const { return controls_; }
    // Whether the control is this one or stands anywhere inside it.
    bool ContainsControl(const TControl* control) const;
    TControl* ControlAtPos(TPoint point, bool also_disabled, bool without_window_only = false) const;
    // Sends the message to each child, until one of them sets its result.
    void Broadcast(TMessage& message);
    // For applications. Children that ask for it in between are aligned by the last EnableAlign.
    void DisableAlign() { alignments_.BeginUpdate(); }
    void EnableAlign() { alignments_.EndUpdate(); }
    // The same for a scope in which many children change their places: `const auto aligning = AlignLater();`
    [[nodiscard]] Updating<ChangeLock> AlignLater() { return Updating<ChangeLock>(alignments_); }
    void Realign();
    bool IsAligning() const { return aligning_; }

    // --- the window
    bool HandleAllocated() const { return window_ != nullptr; }
    // Creates the window, and those of its parents, unless it exists.
    void HandleNeeded();
    void RecreateWnd();
    using TControl::Perform;
    std::int64_t Perform(TMessage& message) override;
    void WndProc(TMessage& message) override;
    bool HasShape() const { return has_shape_; }
    const QRegion& Shape() const { return shape_; }
    // Clips the window to a region, for painting and for the mouse.
    void SetShape(const QRegion& region);
    void ClearShape();
    bool IsWindowVisible() const { return showing_; }

    // --- focus and keys
    // Whether the control and its parents below the form are visible and enabled.
    virtual bool CanFocus() const;
    virtual bool Focused() const;
    virtual void SetFocus();
    // Checks and stores what is being typed here or in a control inside, while focus, caret and selection stay. Raises
    // when the text is refused, and then nothing has changed. So ask this before you save the data, or take away what
    // the text belongs to.
    void StoreTyping();
    // Only what is being typed where the focus is. So a button that is pressed by its key posts no record that somebody
    // is still filling in.
    void StoreFocusedTyping();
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
    // With DragKind::Dock, dragging the control docks it.
    virtual void SetDragKind(kwv::DragKind value) { drag_kind_ = value; }
    // Whether other controls can be docked in this one.
    bool DockSite = false;
    // The site in which this control is docked, or null.
    TWinControl* HostDockSite() const { return host_dock_site_.Get(); }
    // Docks the control by code; a null site floats it in a window of its own. Returns whether that was allowed.
    bool ManualDock(TWinControl* site);
    // Its size in a window of its own: the present one, or while it is docked the one that it had before.
    TSize FloatingSize() const;
    // Moves the control into a site. A site calls this from its DockDrop.
    void Dock(TWinControl& site, const TRect& screen);
    void SetParent(TWinControl* parent) override;

    TNotifyEvent OnStartDock, OnEndDock;
    Event<TWinControl&, TWinControl& /*client*/, TPoint /*at*/, bool& /*can_dock*/> OnGetSiteInfo;
    Event<TWinControl&, TDragDockObject& /*source*/, TPoint /*at*/, bool& /*accept*/> OnDockOver;
    Event<TWinControl&, TDragDockObject& /*source*/, TPoint /*at*/> OnDockDrop;
    Event<TWinControl&, TWinControl& /*client*/, TWinControl* /*new_site*/, bool& /*allow*/> OnUnDock;

    // --- painting
    // Whether the parent's picture shows where the control paints nothing.
    bool ParentBackground() const { return Style.ParentBackground; }
    void SetParentBackground(bool value);
    void Invalidate() override;
    void InvalidateRect(const TRect& rect, bool erase = true);
    void InvalidateRegion(const QRegion& region, bool erase = true);
    void InvalidateWithChildren();
    // Paints the dirty region of this window at once, without its child windows.
    void Update() override;
    void UpdateWithChildren();
    // Moves a rectangle of the picture; child windows stay, the uncovered strip is painted anew.
    void ScrollWindow(int dx, int dy, const TRect& area);
    // Paints first if anything is dirty.
    TColor PixelAt(int x, int y);
    // The control with its children, as the screen shows it.
    QImage Picture();
    // Paints it into any canvas, at any offset, cut to its shape; children in z-order up to a given one.
    void PaintTo(TCanvas& canvas, TPoint offset, const TRect& part, bool with_children,
                 const TControl* stop_at = nullptr);
    bool IsPaintingCopy() const { return painting_copy_; }
    // Draws over the finished picture each time it is shown, and never into it.
    std::function<void(TCanvas&)> Overlay;

    void SetChildOrder(TComponent& child, int order) override;

    // The client area lies inside FrameInset.
    TRect ClientRect() const override;
    bool HitTest(TPoint point) const override;

protected:
    friend class Desk;
    friend class SurfaceWidget;
    friend class TControl;
    friend class TCustomForm;
    friend class TDragDockObject;

    void Dispatch(TMessage& message) override;
    void DefaultHandler(TMessage& message) override;

    // Runs once for each window of the control, as does DestroyWnd. An override calls the inherited one.
    virtual void CreateWnd();
    virtual void DestroyWnd();
    // The width of the non-client frame on each side.
    virtual TRect FrameInset() const { return {}; }
    // Paints the non-client frame. The canvas has window coordinates.
    virtual void PaintFrame(TCanvas&) {}
    // Fills the client area before painting: with the parent's picture under ParentBackground, else with Color.
    virtual void EraseBackground(TCanvas& canvas);
    virtual void PaintWindow(TCanvas&) {}
    virtual void ParentBackgroundChanged() {}
    // Paints the children that have no window.
    virtual void PaintControls(TCanvas& canvas);

    // The keys that the control takes before its form does, as DLGC_… flags.
    virtual int WantedKeys(ShiftState) const { return 0; }
    // Whether the control, which has the focus, has a use for a key at this moment. Then neither the buttons of its
    // form nor the shortcuts of the program get it. By default that follows from WantedKeys.
    virtual bool NeedsKey(int key, ShiftState shift);
    // Whether a key does something here or in a child although another control may have the focus: the letter of a
    // caption, Enter for a default button.
    virtual bool AnswersKey(int key, ShiftState shift);
    // Called by KeyDown when it clears a key of which it has only taken note. The window of Qt's around the form still
    // gets it.
    void LeaveKeyToOthers();
    virtual void KeyDown(int& key, ShiftState shift);
    virtual void KeyUp(int& key, ShiftState shift);
    virtual void KeyPress(QChar& key);
    virtual void DoEnter();
    // Fires OnExit. If it throws, the focus stays in the control.
    virtual void DoExit();
    // The control's own part of StoreTyping, which asks the innermost control first. Raise to refuse.
    virtual void StoreOwnTyping() {}
    // The rest of StoreTyping: stores what is still in edit though the focus has gone to another control, such as the
    // record of a table, here and in all controls inside. Raise to refuse.
    virtual void StoreKeptTyping();
    // Called after a refusal when the control goes nevertheless, and the text with it.
    virtual void DropOwnTyping() {}
    // Whether an input method is active while the control has the focus.
    virtual bool WantsInputMethod() const { return WantedKeys({}) & DLGC_WANTCHARS; }
    // Shows the text that an input method is composing, with the caret at that character.
    virtual void Compose(const QString& text, int caret);
    // Answers an input method's question. Rectangles are in the control's coordinates.
    virtual QVariant InputMethodQuery(Qt::InputMethodQuery query) const;
    // Tells the input method to move its candidate window to the caret.
    void CaretMoved();

    // Appends the children in tab order. A container may also replace its own entry, which is the last one.
    virtual void GetTabOrderList(std::vector<TWinControl*>& list) const;
    virtual void AlignControls(TControl* control, TRect& area);
    // Shrinks the area in which children are aligned.
    virtual void AdjustClientRect(TRect&) const {}
    virtual void ControlsChanged(TControl&, bool) {}
    // Makes a child visible to the user, for instance by turning to its page.
    virtual void ShowControl(TControl& control);

    void DoStartDrag(TDragObject*& object) override;
    void DoEndDrag(TControl* target, TPoint at) override;
    // Whether this dock site takes the client at all.
    virtual bool GetSiteInfo(TWinControl& client, TPoint at);
    // Whether this dock site takes the client at that point. It may tell the source where the client would stand.
    virtual bool DockOver(TDragDockObject& source, TPoint at);
    virtual void DockDrop(TDragDockObject& source, TPoint at);
    virtual void DoAddDockClient(TWinControl& client, const TRect& screen);
    // Asks this dock site to let a client go. Returning false keeps it.
    virtual bool DoUnDock(TWinControl* new_site, TWinControl& client);
    // Called before a client leaves this dock site or is destroyed.
    virtual void UnDockClient(TWinControl&) {}
    // Called after a client has left.
    virtual void DoRemoveDockClient() {}
    // Called with CM_TEXTCHANGED or CM_VISIBLECHANGED when a client's caption or visibility has changed.
    virtual void DockNotification(TWinControl&, int /*msg*/) {}

    void ChangeScale(int multiplier, int divisor) override;
    void ScaleControls(int multiplier, int divisor);
    void Loaded() override;
    void LoadingFailed() override;
    void GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const override;
    void BeforeDestruction() override;
    void AfterLeaving() override;

    // The child without a window that a mouse message belongs to: it has the capture, or lies below the pointer.
    TControl* WindowlessReceiver(const TMessage& message) const;

private:
    // The backing image, the dirty region and the painting state (window.h).
    struct Window;

    // Calls it on each control inside that what is being typed belongs to, the innermost first.
    void TellTypedInto(void (TWinControl::*call)());
    // Stores what is being typed inside. What is refused goes, with a message.
    void LetTypingGo();
    void DismissChildren();
    void InsertControl(TControl& control);
    void RemoveControl(TControl& control);
    void MoveInOrder(TControl& control, bool to_front);
    void TellOfChild(TControl& control, bool inserted);
    // From back to front.
    std::vector<WeakLink<TWinControl>> WindowedChildren() const;
    void AlignChild(TControl& child);
    void AlignAround(TControl* child);
    std::vector<WeakLink<TControl>> AlignedTo(kwv::Align align, const TControl* moved) const;
    void PlaceAligned(TControl& child, TRect& area);
    void FollowAnchors(TControl& child);

    virtual bool CanShow() const { return Parent() && Parent()->showing_; }
    void UpdateShowing();
    void ReleaseInput(bool removing) override;
    virtual void ShapeChanged();

    void ChangeWithChildren(int msg);
    void HandleKey(TMessage& message);
    void HandleCharacter(TMessage& message);
    // Offers a key to menus and to the form before the control gets it (CN_KEYDOWN).
    void HandleKeyBefore(TMessage& message);
    void HandleCharacterBefore(TMessage& message);
    void HandlePaint(TMessage& message);
    void HandleCursor(TMessage& message);

    TPoint ClientOffset() const override { return FrameInset().TopLeft(); }
    void Placed(const TRect& before) override;
    // The part of the window that its shape leaves.
    QRegion Area() const;
    // Has a region copied to the screen again, because something else shows there now.
    void Expose(QRegion region);
    virtual void ShowChange(const QRegion&) {}
    void ForgetPicture();
    void PictureChanged(const QRegion& region);
    int PictureScale() const;
    bool IsPainting() const;
    bool PaintNow();
    // Paints what is dirty here and in the children. Returns false when nothing was.
    bool PaintDirty(const TRect& seen);
    void PaintOn(TCanvas& canvas, bool erase);
    void CopyNow();
    void ComposeScaled(QPainter& painter, const QRegion& clip) const;
    void Compose(QPainter& painter, TPoint at, QRegion clip) const;
    void DrawImage(QPainter& painter, TPoint at, const QRegion& clip) const;
    void ComposeWithOverlay(QPainter& painter, TPoint at, const QRegion& clip) const;

    std::vector<TControl*> controls_;
    std::vector<TWinControl*> tab_list_;
    // The tab order as a form file gave it; siblings are sorted when all of them are read.
    int loaded_tab_order_ = -1;
    std::unique_ptr<Window> window_;
    QRegion shape_;
    bool has_shape_ = false;
    bool showing_ = false;
    bool tab_stop_ = false;
    bool painting_copy_ = false;
    mutable bool drawing_overlay_ = false;
    bool aligning_ = false;
    ChangeLock alignments_{[this] { Realign(); }};

    kwv::DragKind drag_kind_ = kwv::DragKind::Drag;
    WeakLink<TWinControl> host_dock_site_;
    // Tells the dock site of changes of caption and visibility.
    Listening dock_notices_;
    TSize size_before_docking_;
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

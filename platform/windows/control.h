// Everything that has a place in a window. What has no window of its own (a label, a line) is painted by its parent,
// which passes the mouse on.
//
// A message takes this way through a control:
//
//     Perform  →  WndProc  →  Dispatch  →  MouseDown, KeyDown, DoClick, …  →  the events
//                                 ↓
//                           DefaultHandler
//
// A descendant overrides the last stop that serves:
//  - MouseDown and the other named operations for nearly everything. The inherited one fires the event.
//  - DefaultHandler for built-in behaviour that a handler of a key event can cancel, as typing into an edit.
//  - Dispatch for a message that has no named operation.
//  - WndProc only to intercept a message before an automatic drag, or a child without a window, gets it.
// Perform is for sending. Call it, don't override it.
#pragma once

#include "platform/base/event.h"
#include "platform/base/listeners.h"
#include "platform/base/names_of.h"
#include "platform/drawing/canvas.h"
#include "platform/objects/component.h"
#include "platform/values/cursor_names.h"
#include "platform/windows/messages.h"

namespace kwv {

class TWinControl;
class TCustomForm;
class TAction;
class TPopupMenu;
struct ActionValues;
class TDragObject;
struct THintInfo;

enum class Align : std::uint8_t { None, Top, Bottom, Left, Right, Client, Custom };
enum class Anchor { Left = 1, Top = 2, Right = 4, Bottom = 8 };
Q_DECLARE_FLAGS(Anchors, Anchor)
Q_DECLARE_OPERATORS_FOR_FLAGS(Anchors)
template <>
struct NamesOf<Align> {
    static constexpr const char* Names[] = {"alNone", "alTop", "alBottom", "alLeft", "alRight", "alClient", "alCustom"};
};
template <>
struct NamesOf<Anchor> {
    static constexpr const char* Names[] = {"akLeft", "akTop", "akRight", "akBottom"};
};

enum class DragMode : std::uint8_t { Manual, Automatic };
enum class DragState : std::uint8_t { Enter, Move, Leave };

template <>
struct NamesOf<DragMode> {
    static constexpr const char* Names[] = {"dmManual", "dmAutomatic"};
};

// The direction of a control's texts. Each value but the first reads from right to left; RightToLeft also swaps left
// and right alignment.
enum class BiDiMode : std::uint8_t { LeftToRight, RightToLeft, RightToLeftNoAlign, RightToLeftReadingOnly };
template <>
struct NamesOf<BiDiMode> {
    static constexpr const char* Names[] = {"bdLeftToRight", "bdRightToLeft", "bdRightToLeftNoAlign",
                                            "bdRightToLeftReadingOnly"};
};

enum class HelpType : std::uint8_t { Keyword, Context };
template <>
struct NamesOf<HelpType> {
    static constexpr const char* Names[] = {"htKeyword", "htContext"};
};

struct TSizeConstraints {
    // A limit of 0 is no limit.
    int MinWidth = 0, MinHeight = 0, MaxWidth = 0, MaxHeight = 0;
    bool operator==(const TSizeConstraints&) const = default;
};

// What kind of control this is. Set by its class, not by its user.
struct ControlStyle {
    // A press of the left button captures the mouse until its release.
    bool CaptureMouse = true;
    bool ClickEvents = true;
    // Without it, the second press of a double click arrives as a plain press.
    bool DoubleClicks = true;
    // The control paints every one of its pixels.
    bool Opaque = false;
    // The control's background is the picture of its parent.
    bool ParentBackground = false;
    bool AcceptsControls = false;
    bool SetCaption = true;
    bool DisplayDragImage = false;
};

class TControl : public TComponent {
public:
    explicit TControl(TComponent* owner = nullptr);
    ~TControl() override;

    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    // --- place
    TWinControl* Parent() const { return parent_; }
    virtual void SetParent(TWinControl* parent);
    TRect BoundsRect() const { return RectFromBounds(left_, top_, width_, height_); }
    int Left() const { return left_; }
    int Top() const { return top_; }
    int Width() const { return width_; }
    int Height() const { return height_; }
    // Applies the constraints, then resizes and aligns at once, whether the control is shown or not.
    virtual void SetBounds(int left, int top, int width, int height);
    void SetBounds(const TRect& rect) { SetBounds(rect.Left, rect.Top, rect.Width(), rect.Height()); }
    void SetLeft(int value) { SetBounds(value, top_, width_, height_); }
    void SetTop(int value) { SetBounds(left_, value, width_, height_); }
    void SetWidth(int value) { SetBounds(left_, top_, value, height_); }
    void SetHeight(int value) { SetBounds(left_, top_, width_, value); }
    virtual TRect ClientRect() const { return {0, 0, width_, height_}; }
    TPoint ClientToScreen(TPoint point) const;
    TPoint ScreenToClient(TPoint point) const;
    kwv::Align Align() const { return align_; }
    // Along one side of the parent, or into what is left. Several at one side stand in the order of their places, and
    // of two at the same place the last comes outermost: so align the uppermost strip last.
    void SetAlign(kwv::Align value);
    kwv::Anchors Anchors() const { return anchors_; }
    void SetAnchors(kwv::Anchors value);
    const TSizeConstraints& Constraints() const { return constraints_; }
    void SetConstraints(const TSizeConstraints& value);
    void BringToFront();
    void SendToBack();

    // --- looks
    bool Visible() const { return visible_; }
    virtual void SetVisible(bool value);
    // Makes it visible, and has all that it stands in turn to it, as a page control does to its page.
    void Show();
    bool Enabled() const { return enabled_; }
    virtual void SetEnabled(bool value);
    // Whether the control and all its parents are visible.
    bool IsShowing() const;
    TColor Color() const { return color_; }
    // Also turns ParentColor off.
    void SetColor(TColor value);
    bool ParentColor() const { return parent_color_; }
    void SetParentColor(bool value);
    const TFont& Font() const { return font_; }
    // Also turns ParentFont off.
    void SetFont(const TFont& value);
    bool ParentFont() const { return parent_font_; }
    void SetParentFont(bool value);
    QString Text() const { return GetText(); }
    virtual QString GetText() const { return text_; }
    virtual void SetText(const QString& value);
    QString Caption() const { return GetText(); }
    void SetCaption(const QString& value) { SetText(value); }
    TCursor Cursor() const { return cursor_; }
    void SetCursor(TCursor value);
    // The tool tip. A longer text for a status bar may follow it: "short|long".
    QString Hint;
    bool ShowHint() const { return show_hint_; }
    // Also turns ParentShowHint off.
    void SetShowHint(bool value);
    bool ParentShowHint() const { return parent_show_hint_; }
    void SetParentShowHint(bool value);
    kwv::BiDiMode BiDiMode() const { return bidi_mode_; }
    // Also turns ParentBiDiMode off.
    void SetBiDiMode(kwv::BiDiMode value);
    bool ParentBiDiMode() const { return parent_bidi_mode_; }
    void SetParentBiDiMode(bool value);
    bool UseRightToLeftReading() const { return bidi_mode_ != kwv::BiDiMode::LeftToRight; }
    bool UseRightToLeftAlignment() const { return bidi_mode_ == kwv::BiDiMode::RightToLeft; }
    // Whether frames show depth, in the controls that have the choice.
    bool Ctl3D() const { return ctl3d_; }
    // Also turns ParentCtl3D off.
    void SetCtl3D(bool value);
    bool ParentCtl3D() const { return parent_ctl3d_; }
    void SetParentCtl3D(bool value);

    // --- the help topic, which is kept for the application
    kwv::HelpType HelpType = kwv::HelpType::Context;
    int HelpContext = 0;
    QString HelpKeyword;

    // --- painting
    virtual void Invalidate();
    // Invalidates the control and paints it before it returns.
    virtual void Repaint();
    virtual void Update();

    // --- messages
    std::int64_t Perform(int msg, std::int64_t wparam = 0, std::int64_t lparam = 0);
    // Sends a message and returns its result. The hooks and procedure chains of a window see it before WndProc does.
    virtual std::int64_t Perform(TMessage& message);
    std::int64_t Perform(TMessage&& message) { return Perform(message); }
    // Receives every message. It starts automatic drags and hands the rest to Dispatch.
    virtual void WndProc(TMessage& message);

    // --- mouse
    bool MouseCapture() const;
    void SetMouseCapture(bool value);
    void Click();
    void BeginDrag(bool immediate, int threshold = -1);
    void EndDrag(bool drop);
    bool IsDragging() const;
    kwv::DragMode DragMode() const { return drag_mode_; }
    virtual void SetDragMode(kwv::DragMode value) { drag_mode_ = value; }
    TCursor DragCursor = crDrag;
    TPopupMenu* PopupMenu() const { return popup_menu_; }
    void SetPopupMenu(TPopupMenu* value);

    // --- actions
    TAction* Action() const { return action_; }
    // The control shows the action's caption, hint and state from now on. A click without OnClick executes it.
    virtual void SetAction(TAction* value);
    // Whether the action is for this control, or for what it shows, and was done.
    virtual bool ExecuteAction(TAction& action);
    virtual bool UpdateAction(TAction& action);
    // Whether a member of ActionValues differs from the action's, so that a form has to store it.
    template <auto Value>
    bool IsOwnValue() const;

    TNotifyEvent OnClick, OnDblClick, OnResize, OnMouseEnter, OnMouseLeave;
    Event<TControl&, MouseButton, ShiftState, int /*x*/, int /*y*/> OnMouseDown, OnMouseUp;
    Event<TControl&, ShiftState, int /*x*/, int /*y*/> OnMouseMove;
    // Fires for each step of the wheel. Unless it is handled, one of the two events below follows.
    Event<TControl&, ShiftState, int /*delta*/, TPoint /*screen*/, bool& /*handled*/> OnMouseWheel;
    Event<TControl&, ShiftState, TPoint /*screen*/, bool& /*handled*/> OnMouseWheelDown, OnMouseWheelUp;
    Event<TControl&, TPoint /*at*/, bool& /*handled*/> OnContextPopup;
    Event<TControl&, TDragObject*& /*object*/> OnStartDrag;
    Event<TControl&, TPersistent& /*source*/, TPoint /*at*/, DragState, bool& /*accept*/> OnDragOver;
    Event<TControl&, TPersistent& /*source*/, TPoint /*at*/> OnDragDrop;
    Event<TControl&, TControl* /*target*/, TPoint /*at*/> OnEndDrag;

    TComponent* GetParentComponent() const override;
    void SetParentComponent(TComponent* value) override;

    // Whether any of it covers this point, for the mouse.
    virtual bool HitTest(TPoint point) const { return ClientRect().Contains(point); }

protected:
    friend class TWinControl;
    friend class TCustomForm;
    friend class Desk;
    friend class DragOperation;

    // Turns a message into a call of a named operation, and hands the others to DefaultHandler.
    virtual void Dispatch(TMessage& message);
    // The built-in behaviour of the class, such as an edit that inserts a character. Keys arrive here after their
    // events, unless a handler took them; presses arrive before theirs.
    virtual void DefaultHandler(TMessage&) {}
    // Called in place of the press of the left button where dragging begins by itself (DragMode).
    virtual void PressToDrag(TMessage& press);
    virtual void MouseDown(MouseButton button, ShiftState shift, int x, int y);
    virtual void MouseMove(ShiftState shift, int x, int y);
    virtual void MouseUp(MouseButton button, ShiftState shift, int x, int y);
    virtual void DoClick();
    virtual void DblClick();
    // One step of the wheel, away from the user when the delta is positive. Returns whether it was handled.
    virtual bool DoMouseWheel(ShiftState shift, int delta, TPoint screen);
    virtual bool DoMouseWheelDown(ShiftState shift, TPoint screen);
    virtual bool DoMouseWheelUp(ShiftState shift, TPoint screen);
    virtual void DoContextPopup(TPoint at, bool& handled);
    virtual void DoStartDrag(TDragObject*& object);
    virtual void DragOver(TPersistent& source, TPoint at, DragState state, bool& accept);
    virtual void DragDrop(TPersistent& source, TPoint at);
    virtual void DoEndDrag(TControl* target, TPoint at);
    // The control that the source hears of when something was dropped here. One inside an editor answers the editor.
    virtual TControl* DropTarget() { return this; }
    virtual void DragCanceled() {}
    // Keeps the release of the present press from becoming a click.
    void ForgetPress() { clicked_ = false; }

    // What it has in common with its action.
    virtual ActionValues ShownValues() const;
    virtual void ShowValues(const ActionValues& values);

    virtual void Resize();
    // Asked before the size changes. It may alter the new size, or return false to keep the old one.
    virtual bool CanResize(int& width, int& height);
    virtual void RequestAlign();
    virtual void ChangeScale(int multiplier, int divisor);
    // Paints a control without a window. The canvas is the parent's, with its origin at the control.
    virtual void PaintIn(TCanvas& canvas);
    void Notification(TComponent& component, Operation operation) override;
    void Loaded() override;
    void BeforeDestruction() override;
    void AfterLeaving() override;
    bool IsFreedLate() const override { return true; }

    ControlStyle Style;

private:
    // The upper left corner of the control on the screen.
    virtual TPoint ScreenOrigin() const;
    // The distance from that corner to the client area.
    virtual TPoint ClientOffset() const { return {}; }
    // Brings the screen up to date after the bounds have changed.
    virtual void Placed(const TRect& before);
    void LeaveTree();
    // Gives up the capture and the focus, as the control is hidden, disabled or removed.
    virtual void ReleaseInput(bool removing);
    bool FitSize(int& width, int& height);
    void RememberPlace();
    void HandleButton(TMessage& message);
    void HandleHover(TMessage& message);
    void AskForMenu(TPoint at);
    void HandleContextMenu(TMessage& message);
    void HandleDrag(TMessage& message);
    void FollowParent(int msg);
    void TakeParentValues();
    void FollowAction(const ActionValues& before, const ActionValues& now);
    template <class T>
    void Take(T& field, const T& value, bool& from_parent, bool is_parents, int msg);

    TWinControl* parent_ = nullptr;
    int left_ = 0, top_ = 0, width_ = 0, height_ = 0;
    kwv::Align align_ = kwv::Align::None;
    kwv::Anchors anchors_ = Anchor::Left | Anchor::Top;
    // Anchors are reckoned from these bounds and from the parent's client size at the time they were set.
    TRect anchored_bounds_;
    TSize anchored_in_;
    // An aligned control has no anchors, but a place among those at its edge: how far from the edge it stood when its
    // parent was laid out last. Whoever was moved since has none yet.
    std::optional<int> place_at_edge_;
    TSizeConstraints constraints_;
    bool visible_ = true, enabled_ = true;
    bool parent_color_ = true, parent_font_ = true, parent_show_hint_ = true, show_hint_ = false;
    bool parent_bidi_mode_ = true, parent_ctl3d_ = true, ctl3d_ = true;
    kwv::BiDiMode bidi_mode_ = kwv::BiDiMode::LeftToRight;
    bool clicked_ = false;
    TColor color_ = clWindow;
    TFont font_;
    QString text_;
    TCursor cursor_ = crDefault;
    kwv::DragMode drag_mode_ = kwv::DragMode::Manual;
    TPopupMenu* popup_menu_ = nullptr;
    TAction* action_ = nullptr;
    Listening action_changes_;
};

}  // namespace kwv

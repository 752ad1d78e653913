// Everything that has a place in a window. What has no window of its own (a label, a line) is painted by its parent,
// which passes the mouse on.
#pragma once

#include "platform/base/event.h"
#include "platform/base/listeners.h"
#include "platform/base/names_of.h"
#include "platform/drawing/canvas.h"
#include "platform/objects/component.h"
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

using TCursor = int;
constexpr TCursor crDefault = 0, crNone = -1, crArrow = -2, crCross = -3, crIBeam = -4, crSizeNESW = -6, crSizeNS = -7,
                  crSizeNWSE = -8, crSizeWE = -9, crHourGlass = -11, crDrag = -12, crNoDrop = -13, crHSplit = -14,
                  crVSplit = -15, crHandPoint = -21;

struct TSizeConstraints {
    int MinWidth = 0, MinHeight = 0, MaxWidth = 0, MaxHeight = 0;  // 0: none
    bool operator==(const TSizeConstraints&) const = default;
};

// What kind of control this is. Set by its class, not by its user.
struct ControlStyle {
    bool CaptureMouse = true;  // a press takes the capture until the release
    bool ClickEvents = true;
    bool DoubleClicks = true;       // else the second press of a double click is a plain one
    bool Opaque = false;            // paints all of itself
    bool ParentBackground = false;  // the parent's picture is its background
    bool AcceptsControls = false;
    bool SetCaption = true;
    bool FixedWidth = false, FixedHeight = false;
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
    TRect BoundsRect() const { return {left_, top_, left_ + width_, top_ + height_}; }
    int Left() const { return left_; }
    int Top() const { return top_; }
    int Width() const { return width_; }
    int Height() const { return height_; }
    virtual void SetBounds(int left, int top, int width,
                           int height);  // resize and alignment work at once, shown or not
    void SetBounds(const TRect& rect) { SetBounds(rect.Left, rect.Top, rect.Width(), rect.Height()); }
    void SetLeft(int value) { SetBounds(value, top_, width_, height_); }
    void SetTop(int value) { SetBounds(left_, value, width_, height_); }
    void SetWidth(int value) { SetBounds(left_, top_, value, height_); }
    void SetHeight(int value) { SetBounds(left_, top_, width_, value); }
    virtual TRect ClientRect() const { return {0, 0, width_, height_}; }
    TPoint ClientToScreen(TPoint point) const;
    TPoint ScreenToClient(TPoint point) const;
    kwv::Align Align() const { return align_; }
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
    bool Enabled() const { return enabled_; }
    virtual void SetEnabled(bool value);
    bool IsShowing() const;  // it and all its parents are visible
    TColor Color() const { return color_; }
    void SetColor(TColor value);  // ends ParentColor
    bool ParentColor() const { return parent_color_; }
    void SetParentColor(bool value);
    const TFont& Font() const { return font_; }
    void SetFont(const TFont& value);  // ends ParentFont
    bool ParentFont() const { return parent_font_; }
    void SetParentFont(bool value);
    QString Text() const { return GetText(); }
    virtual QString GetText() const { return text_; }
    virtual void SetText(const QString& value);
    QString Caption() const { return GetText(); }
    void SetCaption(const QString& value) { SetText(value); }
    TCursor Cursor() const { return cursor_; }
    void SetCursor(TCursor value);
    QString Hint;  // "short|long"
    bool ShowHint() const { return show_hint_; }
    void SetShowHint(bool value);  // ends ParentShowHint
    bool ParentShowHint() const { return parent_show_hint_; }
    void SetParentShowHint(bool value);

    // --- painting
    virtual void Invalidate();
    virtual void Repaint();  // invalidate and paint at once
    virtual void Update();

    // --- messages
    std::int64_t Perform(int msg, std::int64_t wparam = 0, std::int64_t lparam = 0);
    virtual std::int64_t Perform(TMessage& message);  // a window's hooks and procedures see it first
    virtual void WndProc(TMessage& message);          // everything comes through here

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
    void SetAction(TAction* value);  // shows its values; a click without a handler executes it
    // Whether the action is for this control, or for what it shows, and was done.
    virtual bool ExecuteAction(TAction& action);
    virtual bool UpdateAction(TAction& action);
    template <auto Value>
    bool IsOwnValue() const;  // one of ActionValues, and not the action's: it is stored

    TNotifyEvent OnClick, OnDblClick, OnResize, OnMouseEnter, OnMouseLeave;
    Event<TControl&, MouseButton, ShiftState, int /*x*/, int /*y*/> OnMouseDown, OnMouseUp;
    Event<TControl&, ShiftState, int /*x*/, int /*y*/> OnMouseMove;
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

    // What the procedure hands to by default. Each may destroy the control.
    virtual void Dispatch(TMessage& message);
    virtual void DefaultHandler(TMessage&) {}  // what the control itself makes of keys, mouse and the rest
    virtual void MouseDown(MouseButton button, ShiftState shift, int x, int y);
    virtual void MouseMove(ShiftState shift, int x, int y);
    virtual void MouseUp(MouseButton button, ShiftState shift, int x, int y);
    virtual void DoClick();
    virtual void DblClick();
    virtual bool DoMouseWheel(ShiftState shift, int delta, TPoint screen);
    virtual void DoContextPopup(TPoint at, bool& handled);
    virtual void DoStartDrag(TDragObject*& object);
    virtual void DragOver(TPersistent& source, TPoint at, DragState state, bool& accept);
    virtual void DragDrop(TPersistent& source, TPoint at);
    virtual void DoEndDrag(TControl* target, TPoint at);
    virtual void DragCanceled() {}
    void ForgetPress() { clicked_ = false; }  // the release that follows is no click

    // What it has in common with its action.
    virtual ActionValues ShownValues() const;
    virtual void ShowValues(const ActionValues& values);

    virtual void Resize();
    virtual bool CanResize(int& width, int& height);  // may change what was wanted; false: stays as it is
    virtual void RequestAlign();
    virtual void ChangeScale(int multiplier, int divisor);
    virtual void PaintIn(TCanvas& canvas);  // of a control without a window: parent's canvas, own origin
    void Notification(TComponent& component, Operation operation) override;
    void Loaded() override;
    void BeforeDestruction() override;
    void AfterLeaving() override;
    bool IsFreedLate() const override { return true; }

    ControlStyle Style;

private:
    virtual TPoint ScreenOrigin() const;                // its upper left corner
    virtual TPoint ClientOffset() const { return {}; }  // from there to the client area
    virtual void Placed(const TRect& before);           // bounds have changed: so does what the screen shows
    void LeaveTree();
    virtual void ReleaseInput(bool removing);  // mouse and focus leave it
    bool FitSize(int& width, int& height);
    void RememberPlace();
    void HandleButton(TMessage& message);
    void HandleHover(TMessage& message);
    void AskForMenu(TPoint at);
    void HandleContextMenu(TMessage& message);
    void HandleDrag(TMessage& message);
    void FollowParent(int msg);
    void FollowAction(const ActionValues& before, const ActionValues& now);
    template <class T>
    void Take(T& field, const T& value, bool& from_parent, bool is_parents, int msg);

    TWinControl* parent_ = nullptr;
    int left_ = 0, top_ = 0, width_ = 0, height_ = 0;
    kwv::Align align_ = kwv::Align::None;
    kwv::Anchors anchors_ = Anchor::Left | Anchor::Top;
    TRect anchored_bounds_;  // where it was put, …
    TSize anchored_in_;      // … and the parent's client size at that time
    TSizeConstraints constraints_;
    bool visible_ = true, enabled_ = true;
    bool parent_color_ = true, parent_font_ = true, parent_show_hint_ = true, show_hint_ = false;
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

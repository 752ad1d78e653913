// The tree of controls, and when each has a window and shows.
#include "platform/base/erase_from_back.h"
#include "platform/base/finally.h"
#include "platform/objects/circle.h"
#include "platform/objects/class_info.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/window.h"

namespace kwv {

const ClassInfo& TWinControl::Info() {
    static const ClassInfo info = Describe<TWinControl>("TWinControl", TControl::Info())
                                      .Property("TabOrder", &TWinControl::TabOrder, &TWinControl::SetTabOrder, -1)
                                      .Property("TabStop", &TWinControl::TabStop, &TWinControl::SetTabStop, false);
    return info;
}

TWinControl::TWinControl(TComponent* owner) : TControl(owner) {}

TWinControl::~TWinControl() {
    LeaveTree();
    if (window_)
        TWinControl::DestroyWnd();
    DismissChildren();
}

void TWinControl::AfterLeaving() {
    TControl::AfterLeaving();
    dock_notices_.Stop();
    DismissChildren();
}

// What has an owner is released with its parent; the others belong to somebody who still holds them. A form among these
// is hidden, or it would come up as a window of its own. A child whose own Release has led here just leaves.
void TWinControl::DismissChildren() {
    while (!controls_.empty()) {
        TControl* const child = controls_.back();
        const bool is_alive = !child->IsReleased() && !child->Is(ComponentState::Destroying);
        if (is_alive && child->Owner()) {
            Release(child);
        } else {
            if (is_alive && dynamic_cast<TCustomForm*>(child))
                child->SetVisible(false);
            child->SetParent(nullptr);
        }
        if (!controls_.empty() && controls_.back() == child)  // its own SetParent has kept it here
            RemoveControl(*child);
    }
}

void TWinControl::BeforeDestruction() {
    TControl::BeforeDestruction();
    if (window_)
        DestroyWnd();
}

// Asked of a form it answers the form itself, which the question doesn't change.
TCustomForm* GetParentForm(const TControl* control) {
    while (control && control->Parent())
        control = control->Parent();
    return dynamic_cast<TCustomForm*>(const_cast<TControl*>(control));
}

// --- the tree

bool TWinControl::ContainsControl(const TControl* control) const {
    while (control && control != this)
        control = control->Parent();
    return control;
}

std::vector<WeakLink<TWinControl>> TWinControl::WindowedChildren() const {
    std::vector<WeakLink<TWinControl>> windows;
    for (auto child = FirstWithWindow(controls_); child != controls_.end(); ++child)
        windows.emplace_back(static_cast<TWinControl*>(*child));
    return windows;
}

void TWinControl::InsertControl(TControl& control) {
    RefuseCircle(control, this);  // once more: the last handlers in its former place may have moved this window
    auto* const window = dynamic_cast<TWinControl*>(&control);
    control.parent_ = this;
    controls_.push_back(&control);
    MoveInOrder(control, true);
    if (window)
        tab_list_.push_back(window);

    const WeakLink<TControl> inserted(control);
    if (!control.Is(ComponentState::Reading))
        control.TakeParentValues();
    if (inserted && window)
        window->UpdateShowing();
    if (inserted)
        control.Invalidate();
    if (inserted)
        TellOfChild(control, true);
    if (inserted && control.parent_ == this) {
        control.RememberPlace();
        control.RequestAlign();
    }
}

// Its last handlers may take it out themselves, or destroy it or this window.
void TWinControl::RemoveControl(TControl& control) {
    const WeakLink<TControl> leaving(control);
    const bool dying = !leaving;
    Guarded([&] { control.ReleaseInput(true); });
    if ((!leaving && !dying) || control.parent_ != this)
        return;
    auto* const window = dynamic_cast<TWinControl*>(&control);
    if (window) {
        if (window->window_)
            window->DestroyWnd();
        // A popup that has closed with the window has given the focus back to it.
        if (TCustomForm* const form = GetParentForm(this); form && window->ContainsControl(form->ActiveControl()))
            Guarded([&] { form->DefocusControl(*window, true); });
        EraseFromBack(tab_list_, window);
    }
    EraseFromBack(controls_, &control);
    control.parent_ = nullptr;
    if (Is(ComponentState::Destroying))
        return;

    if (window)
        Expose(window->BoundsRect().MovedBy(ClientOffset()).ToQt());
    else
        InvalidateRect(control.BoundsRect());
    TellOfChild(control, false);
    if (!IsReleased() && control.Align() != kwv::Align::None)
        Realign();
}

void TWinControl::TellOfChild(TControl& control, bool inserted) {
    Perform({.Msg = CM_CONTROLCHANGE, .WParam = inserted, .Control = &control});
}

void TWinControl::MoveInOrder(TControl& control, bool to_front) {
    EraseFromBack(controls_, &control);
    const auto first_window = FirstWithWindow(controls_);
    const bool has_window = dynamic_cast<const TWinControl*>(&control);
    const auto back = has_window ? first_window : controls_.begin();
    const auto front = has_window ? controls_.end() : first_window;
    controls_.insert(to_front ? front : back, &control);
    control.Placed(control.BoundsRect());
}

TControl* TWinControl::ControlAtPos(TPoint point, bool also_disabled, bool without_window_only) const {
    for (auto place = controls_.rbegin(); place != controls_.rend(); ++place) {
        TControl* const child = *place;
        if (!child->Visible() || (!child->Enabled() && !also_disabled))
            continue;
        if (without_window_only && dynamic_cast<TWinControl*>(child))
            continue;
        if (child->HitTest(point - TPoint{child->Left(), child->Top()} - child->ClientOffset()))
            return child;
    }
    return nullptr;
}

void TWinControl::Broadcast(TMessage& message) {
    const std::vector<WeakLink<TControl>> children(controls_.begin(), controls_.end());
    for (const auto& child : children) {
        if (child)
            child->Perform(message);
        if (message.Result != 0)
            return;
    }
}

void TWinControl::GetChildren(const std::function<void(TComponent&)>& report, const TComponent& root) const {
    TControl::GetChildren(report, root);
    for (TControl* const child : std::vector<TControl*>(controls_))
        if (child->Owner() == &root)
            report(*child);
}

// Counts as GetChildren does: others may stand in between.
void TWinControl::SetChildOrder(TComponent& child, int order) {
    auto* const control = dynamic_cast<TControl*>(&child);
    if (!control || !EraseFromBack(controls_, control))
        return;
    const auto is_next = [&](const TControl* other) { return other->Owner() == child.Owner() && order-- == 0; };
    const auto place = std::ranges::find_if(std::as_const(controls_), is_next);
    const auto first_window = FirstWithWindow(controls_);
    const bool has_window = dynamic_cast<TWinControl*>(control);
    controls_.insert(has_window ? std::max(place, first_window) : std::min(place, first_window), control);
    control->Placed(control->BoundsRect());
}

void TWinControl::ShowControl(TControl&) {
    if (Parent())
        Parent()->ShowControl(*this);
}

// --- the window

// A handler may release the control while its window is made, or that of its parent.
void TWinControl::HandleNeeded() {
    if (window_)
        return;
    if (Parent())
        Parent()->HandleNeeded();
    if (window_ || IsReleased())
        return;
    CreateWnd();
    if (!window_ && !IsReleased())
        RefuseForgottenCall(typeid(*this), "CreateWnd");
}

void TWinControl::CreateWnd() { window_ = std::make_unique<Window>(); }

void TWinControl::DestroyWnd() {
    Perform(WM_DESTROY);
    ForgetPress();
    for (const auto& child : WindowedChildren())
        if (child && child->window_)
            child->DestroyWnd();
    Window::PassOnImage(*this);
    window_.reset();
    showing_ = false;
}

void TWinControl::RecreateWnd() {
    if (window_)
        Perform(CM_RECREATEWND);
}

// A window follows its parent: it is made when it shows for the first time, its children after it.
void TWinControl::UpdateShowing() {
    const bool showing = Visible() && CanShow() && !Is(ComponentState::Destroying);
    if (showing)
        HandleNeeded();
    if (IsReleased())
        return;
    const bool changed = std::exchange(showing_, showing) != showing;
    CallAll show;  // one that can't be shown keeps no other from it
    for (const auto& child : WindowedChildren())
        show([&] {
            if (child)
                child->UpdateShowing();
        });
    if (!IsReleased() && changed && window_)
        show([&] { Perform(CM_SHOWINGCHANGED, showing); });
    show.ThrowFirst();
}

// Whoever can't be used any more keeps neither the mouse nor the keys.
void TWinControl::ReleaseInput(bool removing) {
    Desk& desk = Desk::Get();
    if (ContainsControl(desk.Capture()))
        desk.CancelCapture();
    if (IsReleased() && !removing)
        return;
    for (TWinControl* around = Parent(); around; around = around->Parent())
        if (auto* const form = dynamic_cast<TCustomForm*>(around))
            form->DefocusControl(*this, removing);
}

void TWinControl::SetShape(const QRegion& region) {
    if (has_shape_ && shape_ == region)
        return;
    shape_ = region;
    has_shape_ = true;
    ShapeChanged();
}

void TWinControl::ClearShape() {
    if (!has_shape_)
        return;
    shape_ = {};
    has_shape_ = false;
    ShapeChanged();
}

void TWinControl::ShapeChanged() { Placed(BoundsRect()); }

QRegion TWinControl::Area() const {
    const QRegion all(0, 0, Width(), Height());
    return has_shape_ ? shape_ & all : all;
}

TRect TWinControl::ClientRect() const {
    const TRect frame = FrameInset();
    return {0, 0, std::max(Width() - frame.Left - frame.Right, 0), std::max(Height() - frame.Top - frame.Bottom, 0)};
}

bool TWinControl::HitTest(TPoint point) const {
    const TPoint at = point + ClientOffset();
    return TRect{0, 0, Width(), Height()}.Contains(at) && (!has_shape_ || shape_.contains(at.ToQt()));
}

}  // namespace kwv

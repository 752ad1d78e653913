// A container and the control inside it: they share the focus and the keys, and look like one.
#include "library/foundation/containers/container.h"
#include "library/foundation/containers/inner_scroll_bars.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/menu.h"

namespace kwv {

TqvContainer* GetContainerOfControl(TControl* control) {
    if (auto* const container = dynamic_cast<TqvContainer*>(control))
        return container;
    const auto* const inner = dynamic_cast<IqvContainerInnerControl*>(control);
    return inner ? inner->Container() : nullptr;
}

void TqvContainer::AdoptInnerControl(TWinControl& control) {
    control.Transient = true;  // each container makes its own
    control.SetCursor(Cursor());
    control.SetDragMode(DragMode());
    control.SetDragKind(DragKind());
    control.SetParent(this);
    SetInnerControl(&control);
    UpdateStateFromCursor();
}

// --- look

void TqvContainer::AlignInnerControl() {
    const TRect& place = view_info_->ClientRect;
    if (!inner_control_ || inner_control_->BoundsRect() == place)
        return;
    inner_control_->SetBounds(place);
    ClipInnerControl(place);
    UpdateScrollBars();
}

std::optional<TRect> TqvContainer::CalculateInnerControlRegion(const TRect& client, const TControl& control) const {
    const TRect bounds = control.BoundsRect(), inside = bounds.Intersected(client);
    if (inside == bounds)
        return {};
    return inside.MovedBy(-bounds.TopLeft());
}

void TqvContainer::ClipInnerControl(const TRect& client) {
    if (!inner_control_ || align_locks_ > 0)
        return;
    if (const std::optional<TRect> region = CalculateInnerControlRegion(client, *inner_control_))
        inner_control_->SetShape(region->ToQt());
    else
        inner_control_->ClearShape();
}

void TqvContainer::AlignControls(TControl* control, TRect& area) {
    if (HostsChildControls() || align_locks_ == 0)
        TqvControl::AlignControls(control, area);
}

void TqvContainer::SyncInnerControlAppearance() {
    const WeakLink<TWinControl> inner = inner_control_;
    if (inner)
        inner->SetColor(view_info_->BackgroundColor);
    if (inner)
        inner->SetFont(GetActiveDisplayFont());
}

void TqvContainer::Invalidate() {
    TqvControl::Invalidate();
    if (inner_control_)
        inner_control_->Invalidate();
}

void TqvContainer::Update() {
    TqvControl::Update();
    if (inner_control_)
        inner_control_->Update();
}

// --- focus

bool TqvContainer::Focused() const {
    if (Is(ComponentState::Designing))
        return false;
    return TqvControl::Focused() || (inner_control_ && inner_control_->Focused());
}

void TqvContainer::SetFocus() {
    if (!Is(ComponentState::Designing) && !IsAlreadyFocused())
        TqvControl::SetFocus();
}

void TqvContainer::FocusInnerControl() {
    if (inner_control_)
        inner_control_->SetFocus();
}

bool TqvContainer::MayFocus() const { return !inner_control_ || !inner_control_->Focused(); }
bool TqvContainer::CanFocusOnClick() const { return !is_inner_control_pressed_ && TqvControl::CanFocusOnClick(); }

// For Tab the inner control stands where the container does.
void TqvContainer::GetTabOrderList(std::vector<TWinControl*>& list) const {
    if (HostsChildControls())
        return TqvControl::GetTabOrderList(list);
    const TCustomForm* const form = GetParentForm(this);
    if (inner_control_ && form && inner_control_ == form->ActiveControl() && !list.empty() && list.back() == this)
        list.back() = inner_control_.Get();
}

// Whoever wants all keys gets this one too, and hands it back to the form.
void TqvContainer::KeyDown(int& key, ShiftState shift) {
    TqvControl::KeyDown(key, shift);
    if (key != VK_TAB || shift & (Shift::Alt | Shift::Ctrl) || !MovesFocusOnTab() || !Focused())
        return;
    TMessage tab{.Msg = CM_DIALOGKEY, .WParam = std::exchange(key, 0), .Shift = shift};
    if (TCustomForm* const form = GetParentForm(this))
        form->Perform(tab);
}

// --- messages of the inner control

bool TqvContainer::HandleInnerControlMenuKey(TMessage& message) {
    const bool is_key = message.Msg == CN_KEYDOWN || message.Msg == CN_SYSKEYDOWN;
    if (!is_key || !PopupMenu() || !PopupMenu()->IsShortCut(message))
        return false;
    message.Result = 1;
    return true;
}

bool TqvContainer::InnerControlDefaultHandler(TMessage& message) {
    return inner_control_ && !Is(ComponentState::Destroying) && DoInnerControlDefaultHandler(message);
}

// --- scroll bars

void TqvContainer::UpdateScrollBars() {
    if (inner_control_)
        SyncScrollBarsWithInnerControl();
    else
        TqvControl::UpdateScrollBars();
}

void TqvContainer::SyncScrollBarsWithInnerControl() {
    const auto* const inner = dynamic_cast<const TInnerControl*>(inner_control_.Get());
    for (const ScrollBarKind kind : {ScrollBarKind::Horizontal, ScrollBarKind::Vertical}) {
        TqvScrollBar* const bar = inner_control_ == inner ? ScrollBar(kind) : nullptr;
        if (!bar)
            return;
        const ScrollStrip strip = inner->Strip(kind);
        PlaceOverStrip(*bar, strip);
        if (ScrollBar(kind)->Visible())
            FollowStripValues(*bar, strip);
    }
}

void TqvContainer::Scroll(ScrollBarKind kind, ScrollCode code, int& position) {
    const auto* const inner = dynamic_cast<const TInnerControl*>(inner_control_.Get());
    if (!inner)
        return;
    const WeakLink<TWinControl> alive = inner_control_;
    alive->Perform(kind == ScrollBarKind::Vertical ? WM_VSCROLL : WM_HSCROLL, int(code), position);
    if (alive)
        position = inner->Strip(kind).Values.Position;
}

}  // namespace kwv

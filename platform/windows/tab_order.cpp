// The order in which Tab and the arrows go through the controls of a form.
#include "platform/windows/desk.h"
#include "platform/windows/focus_move.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"
#include "platform/windows/tab_stop.h"

namespace kwv {

namespace {

// What stands inside another control may have no place of its own, and counts as that one.
auto PlaceIn(const std::vector<TWinControl*>& list, const TWinControl* control) {
    auto place = std::ranges::find(list, control);
    while (control && place == list.end()) {
        control = control->Parent();
        place = std::ranges::find(list, control);
    }
    return place;
}

bool IsTabStop(const TWinControl& control) {
    const auto* const one = dynamic_cast<const OneOfSeveral*>(&control);
    return one ? one->IsStopOfAll() : control.TabStop();
}

void FocusByTab(TWinControl& control) {
    if (auto* const one = dynamic_cast<OneOfSeveral*>(&control))
        one->StopHere();
    else
        control.SetFocus();
}

}  // namespace

int TWinControl::TabOrder() const {
    if (!Parent())
        return -1;
    const auto& order = Parent()->tab_list_;
    return int(std::ranges::find(order, this) - order.begin());
}

// While a form is read, its controls come in another order: their places are settled when all are there.
void TWinControl::SetTabOrder(int value) {
    if (Is(ComponentState::Loading)) {
        loaded_tab_order_ = value;
        return;
    }
    if (!Parent() || value < 0)
        return;
    auto& order = Parent()->tab_list_;
    std::erase(order, this);
    order.insert(order.begin() + std::min<std::ptrdiff_t>(value, std::ssize(order)), this);
}

void TWinControl::Loaded() {
    TControl::Loaded();
    for (int i = 0; i < std::ssize(tab_list_); ++i)
        if (int& place = tab_list_[std::size_t(i)]->loaded_tab_order_; place < 0)
            place = i;  // nothing was read for it: it stays
    std::ranges::stable_sort(tab_list_, {}, &TWinControl::loaded_tab_order_);
    for (TWinControl* const child : tab_list_)
        child->loaded_tab_order_ = -1;
    Realign();
}

void TWinControl::GetTabOrderList(std::vector<TWinControl*>& list) const {
    for (TWinControl* const child : tab_list_) {
        list.push_back(child);
        child->GetTabOrderList(list);
    }
}

// Goes round from the given control, or from the end when there is none.
TWinControl* TWinControl::FindNextControl(TWinControl* from, bool forward, bool tab_stops_only,
                                          bool own_children_only) {
    std::vector<TWinControl*> list;
    GetTabOrderList(list);
    if (list.empty())
        return nullptr;
    const int count = int(list.size());
    const auto found = PlaceIn(list, from);
    int place = found != list.end() ? int(found - list.begin()) : forward ? -1 : count;
    for (int step = 0; step < count; ++step) {
        place = (place + (forward ? 1 : -1) + count) % count;
        TWinControl* const next = list[std::size_t(place)];
        if (next->CanFocus() && (!tab_stops_only || IsTabStop(*next)) && (!own_children_only || next->Parent() == this))
            return next;
    }
    return nullptr;
}

void TWinControl::SelectNext(TWinControl* from, bool forward, bool tab_stops_only) {
    if (TWinControl* const next = FindNextControl(from, forward, tab_stops_only, !tab_stops_only))
        tab_stops_only ? FocusByTab(*next) : next->SetFocus();
}

// --- the form's own keys

void TCustomForm::HandleDialogKey(TMessage& message) {
    const bool plain = !(message.Shift & (Shift::Ctrl | Shift::Alt));
    const int key = int(message.WParam);
    TWinControl* const control = ActiveControl();
    if (plain && key == VK_TAB) {
        StepFocus(!message.Shift.testFlag(Shift::Shift));
        message.Result = 1;
    } else if (plain && control && key >= VK_LEFT && key <= VK_DOWN) {
        control->Parent()->SelectNext(control, key == VK_RIGHT || key == VK_DOWN, false);
        message.Result = 1;
    } else {
        Broadcast(message);
    }
}

// In a window of the host, Tab goes on to the host's next widget after the last control. That is leaving the form.
void TCustomForm::StepFocus(bool forward) {
    TWinControl* const last = focus_.Place();
    TWinControl* const next = FindNextControl(last, forward, true, false);
    if (hosted_) {
        std::vector<TWinControl*> list;
        GetTabOrderList(list);
        const auto from = PlaceIn(list, last);
        const auto to = PlaceIn(list, next);
        const bool goes_round = last && (forward ? to <= from : to >= from);
        if (!next || goes_round) {
            // The exits follow the focus, as within the form. One that refuses has brought it back.
            const FocusWatch watch;
            StoreFocusedTyping();
            if (watch.HasMoved() || IsReleased() || surface_->LeaveByTab(forward) || watch.HasMoved())
                return;
        }
    }
    const WeakLink<TCustomForm> alive(this);
    if (next)
        FocusByTab(*next);
    if (alive && surface_)
        surface_->ShowFocusInHost();
}

void TCustomForm::EnterByTab(bool forward) {
    const WeakLink<TCustomForm> alive(this);
    focus_.BeginAt(FindNextControl(nullptr, forward, true, false));
    if (!ActiveControl() && surface_->LeaveByTab(forward))
        return;  // nothing here stops it
    Desk::Get().Activate(*this);
    if (alive && surface_)
        surface_->ShowFocusInHost();
}

}  // namespace kwv

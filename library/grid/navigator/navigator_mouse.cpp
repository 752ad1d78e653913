// The mouse on a navigator. A button clicks when it is released below the mouse; Prior and Next also click again and
// again while they are held. A click comes last in each operation, since it may change everything.
#include "library/foundation/look/look_and_feel.h"
#include "library/foundation/popups/hot_track.h"
#include "library/grid/navigator/navigator_buttons.h"
#include "library/grid/navigator/navigator_view_info.h"
#include "platform/windows/desk.h"
#include "platform/windows/hints.h"

namespace kwv {

namespace {

// In milliseconds.
constexpr int FirstRepeat = 400, NextRepeat = 100, HintDelay = 500;

Owned<TTimer> StartTimer(int interval, std::function<void()> tick) {
    Owned<TTimer> timer = MakeOwned<TTimer>();
    timer->SetInterval(interval);
    timer->SetOnTimer([tick = std::move(tick)](TPersistent&) { tick(); });
    return timer;
}

}  // namespace

void TqvNavigatorViewInfo::MouseDown(TPoint at) {
    MouseMove(at);
    HideHint();
    is_info_panel_pressed_ = info_panel_.Bounds.Contains(at);
    const TqvNavigatorButtonViewInfo* const button = GetButtonAt(at);
    pressed_ = button && button->Enabled ? button->Button : nullptr;
    if (pressed_) {
        press_timer_ = StartTimer(FirstRepeat, [this] { RepeatClick(); });
        SetFocusedButton(*button);
        Invalidate(pressed_);
    }
    UpdateSelected();
}

void TqvNavigatorViewInfo::MouseMove(TPoint at) {
    const TqvNavigatorButtonViewInfo* const below = GetButtonAt(at);
    if (TqvNavigatorButton* const button = below ? below->Button : nullptr; button != hot_) {
        Invalidate(std::exchange(hot_, button));
        Invalidate(hot_);
        if (hot_ && hint_window_)
            ShowHint();
        else
            WaitForHint();
    }
    UpdateSelected();
}

void TqvNavigatorViewInfo::MouseUp(TPoint at) {
    press_timer_.reset();
    const bool was_panel_pressed = std::exchange(is_info_panel_pressed_, false);
    const TqvNavigatorButtonViewInfo* const released = Find(std::exchange(pressed_, nullptr));
    if (released)
        Invalidate(released->Button);
    WaitForHint();
    UpdateSelected();

    if (released && released->Enabled && released->Bounds.Contains(at))
        released->Button->Click();
    else if (was_panel_pressed && info_panel_.Bounds.Contains(at) && VisibleInfoPanel())
        VisibleInfoPanel()->Click();
}

// The timer stands still during the click, so that it stays stopped after an error and doesn't tick in a dialog.
void TqvNavigatorViewInfo::RepeatClick() {
    if (!Desk::Get().Shift().testFlag(Shift::Left))
        return MouseUp(Outside);
    const WeakLink<TTimer> timer = press_timer_.get();
    timer->SetEnabled(false);
    const TqvNavigatorButtonViewInfo* const held = Find(pressed_);
    if (held && GetButtonState(*held) == TqvButtonState::Pressed && pressed_->Repeats())
        pressed_->Click();
    if (timer) {
        timer->SetInterval(NextRepeat);
        timer->SetEnabled(true);
    }
}

void TqvNavigatorViewInfo::UpdateSelected() {
    TWinControl& control = host_.GetNavigatorControl();
    if (!Painter().ButtonsHotTrack() || !control.HandleAllocated())
        return;
    const bool is_over_panel =
        placement_ == Placement::Alone && info_panel_.Bounds.Contains(control.ScreenToClient(Desk::Get().Pointer()));
    const bool is_selected = hot_ || pressed_ || host_.GetNavigatorFocused() || is_over_panel;
    if (std::exchange(is_selected_, is_selected) == is_selected)
        return;
    const TRect bounds = host_.GetNavigatorBounds();
    for (const QRect& edge : QRegion(bounds.ToQt()) - bounds.Inflated(-1, -1).ToQt())
        control.InvalidateRect(TRect::FromQt(edge), false);
}

// --- hints

void TqvNavigatorViewInfo::WaitForHint() {
    HideHint();
    if (hot_ && !pressed_ && host_.GetNavigatorShowHint())
        hint_timer_ = StartTimer(HintDelay, [this] { ShowHint(); });
}

void TqvNavigatorViewInfo::ShowHint() {
    HideHint();
    const Desk& desk = Desk::Get();
    THintInfo hint;
    hint.HintStr = hot_ ? GetShortHint(hot_->GetHint()) : QString();
    if (hint.HintStr.isEmpty() || !host_.GetNavigatorShowHint() || !CanControlHotTrack(host_.GetNavigatorControl()))
        return;
    hint.HintPos = desk.Pointer() + TPoint{0, GetCursorExtent().Height};
    hint.HintMaxWidth = desk.WorkArea(desk.Pointer()).Width();
    hint.HintColor = desk.Metrics.HintColor;
    const TRect place = FitHintWindow(hint_window_, hint);
    hint_window_->ActivateHint(place, hint.HintStr);
}

void TqvNavigatorViewInfo::HideHint() {
    hint_timer_.reset();
    hint_window_.reset();
}

}  // namespace kwv

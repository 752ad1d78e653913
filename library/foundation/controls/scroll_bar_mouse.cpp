// The mouse on a scroll bar. A held arrow or page repeats its step; the thumb follows the mouse and returns to where it
// was taken when the mouse goes too far away.
#include "library/foundation/controls/scroll_bar.h"
#include "platform/windows/desk.h"

namespace kwv {

namespace {

constexpr int FirstPause = 400, NextPause = 60;    // milliseconds
constexpr int ReachAlong = 34, ReachAcross = 136;  // how far the mouse may leave the bar while it drags the thumb

ScrollCode CodeOf(ScrollBarPart part) {
    switch (part) {
        case ScrollBarPart::FirstArrow: return ScrollCode::LineUp;
        case ScrollBarPart::SecondArrow: return ScrollCode::LineDown;
        case ScrollBarPart::PageBefore: return ScrollCode::PageUp;
        case ScrollBarPart::PageAfter: return ScrollCode::PageDown;
        case ScrollBarPart::Thumb: break;
    }
    return ScrollCode::Track;
}

}  // namespace

TPoint TqvScrollBar::Mouse() const { return ScreenToClient(Desk::Get().Pointer()); }

void TqvScrollBar::SetHot(std::optional<ScrollBarPart> part) {
    if (std::exchange(hot_, part) != part && (HasHotTrack() || pressed_))
        Invalidate();
}

void TqvScrollBar::MouseDown(MouseButton button, ShiftState shift, int x, int y) {
    TCustomControl::MouseDown(button, shift, x, y);
    if (button != MouseButton::Left)
        return;
    const ScrollBarLayout layout = Layout();
    const std::optional<ScrollBarPart> part = layout.PartAt({x, y});
    if (!part)
        return;
    pressed_ = hot_ = part;
    tracking_ = {{x, y}, Position(), layout.ThumbStart(), {}};
    Invalidate();
    ScrollBy(CodeOf(*part));
    if (!pressed_ || IsThumbTracked())
        return;
    repeat_.SetInterval(FirstPause);
    repeat_.SetEnabled(true);
}

void TqvScrollBar::RepeatStep() {
    if (!MouseCapture() || !pressed_ || IsThumbTracked())
        return EndScrolling();
    repeat_.SetInterval(NextPause);
    ScrollBy(CodeOf(*pressed_));
    repeat_.SetEnabled(pressed_ && Layout().PartAt(Mouse()) == pressed_);
}

void TqvScrollBar::MouseMove(ShiftState shift, int x, int y) {
    TCustomControl::MouseMove(shift, x, y);
    if (IsThumbTracked())
        return TrackThumb({x, y});
    const std::optional<ScrollBarPart> part = Layout().PartAt({x, y});
    if (pressed_)
        repeat_.SetEnabled(part == pressed_);
    SetHot(part);
}

// The value that a moved thumb stands for.
int TqvScrollBar::ThumbPosition() const {
    return tracking_.ThumbAt == tracking_.ThumbStart ? tracking_.Position : Layout().PositionOfThumb(values_);
}

void TqvScrollBar::TrackThumb(TPoint mouse) {
    const bool is_vertical = kind_ == ScrollBarKind::Vertical;
    const TRect reach =
        is_vertical ? ClientRect().Inflated(ReachAcross, ReachAlong) : ClientRect().Inflated(ReachAlong, ReachAcross);
    int position = tracking_.Position;
    if (UnlimitedTracking || reach.Contains(mouse)) {
        const int moved = is_vertical ? mouse.Y - tracking_.Mouse.Y : mouse.X - tracking_.Mouse.X;
        if (moved == 0 && !tracking_.ThumbAt)
            return;
        tracking_.ThumbAt = tracking_.ThumbStart + moved;
        position = ThumbPosition();
    } else {
        tracking_.ThumbAt.reset();
    }
    Invalidate();
    if (position == Position())
        return;
    SetPosition(position);
    ScrollBy(ScrollCode::Track);
}

void TqvScrollBar::MouseUp(MouseButton button, ShiftState shift, int x, int y) {
    TCustomControl::MouseUp(button, shift, x, y);
    EndScrolling();
    SetHot(Layout().PartAt({x, y}));
}

// The thumb has the last word: until now, a handler that scrolls only at the release has put the value back. A thumb
// that was only clicked leaves the value alone, because its place stands for more than one.
void TqvScrollBar::EndScrolling() {
    if (!pressed_ || Is(ComponentState::Destroying))
        return;
    const bool was_tracked = IsThumbTracked();
    const int position = was_tracked && tracking_.ThumbAt ? ThumbPosition() : Position();
    repeat_.SetEnabled(false);
    pressed_.reset();
    hot_.reset();
    Invalidate();
    SetPosition(position);
    if (was_tracked)
        ScrollBy(ScrollCode::Position);
    ScrollBy(ScrollCode::EndScroll);
}

}  // namespace kwv

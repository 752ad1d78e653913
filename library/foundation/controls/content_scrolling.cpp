#include "library/foundation/controls/content_scrolling.h"

#include "library/foundation/controls/control.h"
#include "library/foundation/controls/cursors.h"
#include "library/foundation/controls/scroll_mark.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

#include <QPainter>

namespace kwv {

namespace {

constexpr int MarkExtent = 28;    // across the mark, and so of the place where nothing moves
constexpr int TickInterval = 20;  // milliseconds
constexpr int TopSpeed = 12;

// The round mark where the button went down. Clicks go through it.
class MarkWindow : public TCustomForm {
public:
    MarkWindow(TComponent* owner, TPoint center, SideSet ways) : TCustomForm(owner), ways_(ways) {
        SetKind(WindowKind::Hint);
        SetBounds(center.X - MarkExtent / 2, center.Y - MarkExtent / 2, MarkExtent, MarkExtent);
        SetShape(QRegion(0, 0, MarkExtent, MarkExtent, QRegion::Ellipse));
    }

protected:
    void PaintWindow(TCanvas& canvas) override {
        canvas.FillRect(ClientRect(), clWindow);
        canvas.Brush.Color = clWindowText;
        canvas.FrameRegion(Shape(), 1, 1);
        canvas.Painter().fillPath(ScrollMark({MarkExtent / 2, MarkExtent / 2}, ways_), Qt::black);
    }

private:
    SideSet ways_;
};

TCursor CursorFor(ScrollDirection direction, bool horizontally, bool vertically) {
    switch (direction) {
        case ScrollDirection::Left: return crLeftScroll;
        case ScrollDirection::Right: return crRightScroll;
        case ScrollDirection::Up: return crUpScroll;
        case ScrollDirection::Down: return crDownScroll;
        case ScrollDirection::None: break;
    }
    return horizontally && vertically ? crFullScroll : horizontally ? crHorScroll : crVerScroll;
}

// From the press of the middle button until its end.
class MouseScrolling {
public:
    explicit MouseScrolling(TqvControl& control)
        : control_(control), horizontally_(control.IsScrollBarVisible(ScrollBarKind::Horizontal)),
          vertically_(control.IsScrollBarVisible(ScrollBarKind::Vertical)) {}

    // A handler of the press may have hidden the control, or opened a dialog, in which the button was released.
    bool IsPossible() const {
        return (horizontally_ || vertically_) && control_->IsWindowVisible() && control_->Enabled() &&
               Desk::Get().Shift().testFlag(Shift::Middle);
    }
    void Run();

private:
    Desk::Filtered Hear(const TMessage& message);
    Desk::Filtered HearButton(int msg);
    Desk::Filtered End(Desk::Filtered with);
    void FollowMouse();
    void Tick();
    bool HasMouse() const { return control_ && control_->MouseCapture(); }

    WeakLink<TqvControl> control_;
    bool horizontally_, vertically_;
    TPoint anchor_ = Desk::Get().Pointer();
    Owned<MarkWindow> mark_;
    ContentScrolling scrolling_;
    bool was_moved_ = false;
    int ticks_ = 0;
    MouseButton ended_by_ = MouseButton::None;  // it has been pressed and is still down
};

void MouseScrolling::Run() {
    const SideSet ways = (horizontally_ ? Sides::Left | Sides::Right : SideSet()) |
                         (vertically_ ? Sides::Top | Sides::Bottom : SideSet());
    mark_ = MakeOwned<MarkWindow>(anchor_, ways);
    mark_->Show();
    const auto timer = MakeOwned<TTimer>();
    timer->SetInterval(TickInterval);
    timer->SetOnTimer([this](TPersistent&) { Tick(); });

    Desk& desk = Desk::Get();
    control_->SetMouseCapture(true);
    FollowMouse();
    desk.RunFiltered([this](SeenMessage seen) { return Hear(seen.Message); });
    desk.ShowCursor(desk.ScreenCursor());
}

Desk::Filtered MouseScrolling::Hear(const TMessage& message) {
    if (!HasMouse())
        return Desk::Filtered::LastPassedOn;
    if ((message.Msg == WM_KEYDOWN || message.Msg == WM_KEYUP) && message.WParam == VK_ESCAPE)
        return End(Desk::Filtered::LastPassedOn);
    if (!IsMouseMessage(message.Msg))
        return Desk::Filtered::PassOn;
    if (IsButtonMessage(message.Msg))
        return HearButton(message.Msg);
    if (ended_by_ != MouseButton::None)
        return Desk::Filtered::UsedUp;
    if (message.Msg == WM_MOUSEWHEEL)
        return End(Desk::Filtered::LastUsedUp);
    FollowMouse();
    return Desk::Filtered::UsedUp;
}

// The press that ends it belongs to nobody, and neither does its release.
Desk::Filtered MouseScrolling::HearButton(int msg) {
    if (ended_by_ != MouseButton::None)
        return IsRelease(msg) && ButtonOf(msg) == ended_by_ ? End(Desk::Filtered::LastUsedUp) : Desk::Filtered::UsedUp;
    if (msg == WM_MBUTTONUP)
        return was_moved_ ? End(Desk::Filtered::LastPassedOn) : Desk::Filtered::PassOn;
    if (IsRelease(msg))
        return End(Desk::Filtered::LastUsedUp);
    ended_by_ = ButtonOf(msg);
    scrolling_ = {};
    mark_->Hide();
    return Desk::Filtered::UsedUp;
}

// What the person does next may arrive before the loop has returned: the mouse is free at once.
Desk::Filtered MouseScrolling::End(Desk::Filtered with) {
    control_->SetMouseCapture(false);
    scrolling_ = {};
    return with;
}

void MouseScrolling::FollowMouse() {
    scrolling_ = ScrollingAt(Desk::Get().Pointer() - anchor_, horizontally_, vertically_);
    was_moved_ |= scrolling_.Direction != ScrollDirection::None;
    Desk::Get().ShowCursor(CursorFor(scrolling_.Direction, horizontally_, vertically_));
}

void MouseScrolling::Tick() {
    if (HasMouse() && ++ticks_ % (TopSpeed + 1 - scrolling_.Speed) == 0)
        control_->ScrollContent(scrolling_.Direction);
}

}  // namespace

ContentScrolling ScrollingAt(TPoint offset, bool horizontally, bool vertically) {
    constexpr TRect Neutral{-MarkExtent / 2, -MarkExtent / 2, MarkExtent / 2, MarkExtent / 2};
    if (!horizontally)
        offset.X = 0;
    if (!vertically)
        offset.Y = 0;
    if (Neutral.Contains(offset))
        return {};
    const bool along_y = vertically && std::abs(offset.Y) >= std::abs(offset.X);
    const int distance = along_y ? offset.Y : offset.X;
    const ScrollDirection back = along_y ? ScrollDirection::Up : ScrollDirection::Left;
    const ScrollDirection forth = along_y ? ScrollDirection::Down : ScrollDirection::Right;
    return {distance < 0 ? back : forth, std::min((std::abs(distance) - MarkExtent / 2) / 5 + 1, TopSpeed)};
}

void ScrollContentByMouse(TqvControl& control) {
    MouseScrolling scrolling(control);
    if (scrolling.IsPossible())
        scrolling.Run();
}

}  // namespace kwv

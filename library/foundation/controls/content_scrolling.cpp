#include "library/foundation/controls/content_scrolling.h"

#include "library/foundation/controls/control.h"
#include "library/foundation/controls/cursors.h"
#include "library/foundation/controls/scroll_mark.h"
#include "platform/windows/desk.h"
#include "platform/windows/form.h"

#include <QPainter>

namespace {

constexpr int MarkExtent = 28;           // across the mark, and so of the place where nothing moves
constexpr int TickInterval = 20;         // milliseconds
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
    using enum Desk::Filtered;
    Desk& desk = Desk::Get();
    const bool horizontally = control.IsScrollBarVisible(ScrollBarKind::Horizontal);
    const bool vertically = control.IsScrollBarVisible(ScrollBarKind::Vertical);
    if (!horizontally && !vertically)
        return;

    const WeakLink<TqvControl> alive(control);
    const TPoint anchor = desk.Pointer();
    const SideSet ways = (horizontally ? Sides::Left | Sides::Right : SideSet()) |
                         (vertically ? Sides::Top | Sides::Bottom : SideSet());
    const auto mark = MakeOwned<MarkWindow>(anchor, ways);
    mark->Show();

    ContentScrolling scrolling;
    bool was_moved = false;
    MouseButton ended_by = MouseButton::None;
    int ticks = 0;
    const auto timer = MakeOwned<TTimer>();
    timer->SetInterval(TickInterval);
    timer->SetOnTimer([&](TPersistent&) {
        if (alive && ++ticks % (TopSpeed + 1 - scrolling.Speed) == 0)
            control.ScrollContent(scrolling.Direction);
    });

    control.SetMouseCapture(true);
    desk.ShowCursor(CursorFor(ScrollDirection::None, horizontally, vertically));
    desk.RunFiltered([&](SeenMessage seen) {
        const int msg = seen.Message.Msg;
        if ((msg == WM_KEYDOWN || msg == WM_KEYUP) && seen.Message.WParam == VK_ESCAPE)
            return LastUsedUp;
        if (!IsMouseMessage(msg))
            return PassOn;
        // The press that ends it belongs to nobody, and neither does its release.
        if (ended_by != MouseButton::None)
            return IsButtonMessage(msg) && IsRelease(msg) && ButtonOf(msg) == ended_by ? LastUsedUp : UsedUp;
        if (msg == WM_MOUSEMOVE) {
            scrolling = ScrollingAt(desk.Pointer() - anchor, horizontally, vertically);
            was_moved |= scrolling.Direction != ScrollDirection::None;
            desk.ShowCursor(CursorFor(scrolling.Direction, horizontally, vertically));
            return UsedUp;
        }
        if (msg == WM_MBUTTONUP)
            return was_moved ? LastPassedOn : PassOn;
        if (!IsButtonMessage(msg) || IsRelease(msg))
            return LastUsedUp;
        ended_by = ButtonOf(msg);
        scrolling = {};
        mark->Hide();
        return UsedUp;
    });
    if (alive)
        control.SetMouseCapture(false);
}

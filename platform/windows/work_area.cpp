#include "platform/windows/work_area.h"

#include "platform/windows/desk.h"

#include <QGuiApplication>
#include <QScreen>

namespace kwv {

namespace {

int DistanceFrom(QScreen* screen, TPoint point) {
    const TRect area = TRect::FromQt(screen->geometry());
    const TPoint nearest{std::clamp(point.X, area.Left, area.Right - 1),
                         std::clamp(point.Y, area.Top, area.Bottom - 1)};
    return (point - nearest).ToQt().manhattanLength();
}

}  // namespace

TRect Desk::WorkArea(TPoint near) const {
    const QList<QScreen*> screens = QGuiApplication::screens();
    const auto distance = [near](QScreen* screen) { return DistanceFrom(screen, near); };
    const auto nearest = std::ranges::min_element(screens, {}, distance);
    return TRect::FromQt((*nearest)->availableGeometry());
}

TRect MoveRectIntoWorkArea(const TRect& rect, TPoint near) {
    const TRect work = Desk::Get().WorkArea(near);
    const int left = std::max(std::min(rect.Left, work.Right - rect.Width()), work.Left);
    const int top = std::max(std::min(rect.Top, work.Bottom - rect.Height()), work.Top);
    return RectFromBounds(left, top, rect.Width(), rect.Height());
}

}  // namespace kwv

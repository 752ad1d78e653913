#include "platform/windows/work_area.h"

#include "platform/windows/desk.h"
#include "platform/windows/form.h"
#include "platform/windows/surface.h"

#include <QGuiApplication>
#include <QScreen>
#include <QWidget>

namespace kwv {

namespace {

TPoint NearestOn(const QScreen& screen, TPoint point) {
    const TRect area = TRect::FromQt(screen.geometry());
    return {std::clamp(point.X, area.Left, area.Right - 1), std::clamp(point.Y, area.Top, area.Bottom - 1)};
}

const QScreen& ScreenNear(TPoint point) {
    const auto distance = [point](const QScreen* screen) {
        return (point - NearestOn(*screen, point)).ToQt().manhattanLength();
    };
    const QList<QScreen*> screens = QGuiApplication::screens();
    return **std::ranges::min_element(screens, {}, distance);
}

}  // namespace

TRect Desk::WorkArea(TPoint near) const { return TRect::FromQt(ScreenNear(near).availableGeometry()); }

TPoint NearestInScaleOf(const TControl* owner, TPoint point) {
    const TCustomForm* const form = GetParentForm(owner);
    const QWidget* const window = form ? Surface::WindowOf(*form) : nullptr;
    const QScreen* const own = window ? window->screen() : nullptr;
    const bool is_same = !own || own->devicePixelRatio() == ScreenNear(point).devicePixelRatio();
    return is_same ? point : NearestOn(*own, point);
}

TRect MoveRectIntoWorkArea(const TRect& rect, TPoint near) {
    const TRect work = Desk::Get().WorkArea(near);
    const int left = std::max(std::min(rect.Left, work.Right - rect.Width()), work.Left);
    const int top = std::max(std::min(rect.Top, work.Bottom - rect.Height()), work.Top);
    return RectFromBounds(left, top, rect.Width(), rect.Height());
}

}  // namespace kwv

#include "platform/windows/in_sight.h"

#include "platform/windows/form.h"

#include <QWidget>

namespace kwv {

bool IsInSight(const TWinControl& control, const TRect& screen) {
    TRect seen = RectFromBounds(screen.Left, screen.Top, std::max(screen.Width(), 1), std::max(screen.Height(), 1));
    for (const TWinControl* each = &control; each; each = each->Parent())
        seen = seen.Intersected(each->ClientRect().MovedBy(each->ClientToScreen({0, 0})));
    TCustomForm* const form = GetParentForm(&control);
    const QWidget* const widget = form ? form->Widget() : nullptr;
    return widget && widget->visibleRegion().intersects(seen.MovedBy(TPoint{} - form->ClientToScreen({0, 0})).ToQt());
}

}  // namespace kwv

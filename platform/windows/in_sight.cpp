#include "platform/windows/in_sight.h"

#include "platform/windows/form.h"
#include "platform/windows/surface.h"

#include <QWidget>

namespace kwv {

bool IsInSight(const TWinControl& control, const TRect& screen) {
    TRect seen = RectFromBounds(screen.Left, screen.Top, std::max(screen.Width(), 1), std::max(screen.Height(), 1));
    for (const TWinControl* each = &control; each; each = each->Parent())
        seen = seen.Intersected(each->ClientRect().MovedBy(each->ClientToScreen({0, 0})));
    const TCustomForm* const form = GetParentForm(&control);
    const QWidget* const widget = form ? Surface::WidgetOf(*form) : nullptr;
    return widget && widget->visibleRegion().intersects(seen.MovedBy(TPoint{} - form->ClientToScreen({0, 0})).ToQt());
}

}  // namespace kwv

#include "library/foundation/drawing/parent_background.h"

namespace kwv {

namespace {

// The upper left corner of a window with its frame, on the screen.
TPoint WindowCorner(const TWinControl& window) {
    return window.Parent() ? window.Parent()->ClientToScreen({window.Left(), window.Top()}) : window.ClientToScreen({});
}

}  // namespace

void PaintParentBackground(TWinControl& control, TCanvas& canvas, const TRect& rect, bool with_siblings) {
    TWinControl* const parent = control.Parent();
    if (!parent)
        return;
    const TPoint place = control.ClientToScreen({}) - WindowCorner(*parent);
    parent->PaintTo(canvas, -place, rect.MovedBy(place), with_siblings, &control);
}

}  // namespace kwv

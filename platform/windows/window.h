// What the sources of TWinControl share: what a control has while it has a window, and the order of its children.
#pragma once

#include "platform/windows/win_control.h"

#include <QImage>

namespace kwv {

struct TWinControl::Window {
    std::shared_ptr<QImage>
        Image;      // the last painting; shared, because a control may die or be resized while it paints
    QRegion Dirty;  // in window coordinates, like the image
    bool Erase = true;
    bool Painting = false;
    bool Held = false;           // WM_SETREDRAW: changes wait
    bool FailureIsTold = false;  // until all of it has been painted well

    // Whether a child hides all of the control, so that it needs no image.
    static bool IsCovered(const TWinControl& control);
    // Called when the window ends. Until the next paint job is over, its image may serve a new window of that size.
    static void PassOnImage(const TWinControl& control);
};

// The first child that has a window. Those without one are painted by their parent, and so lie behind all others.
inline auto FirstWithWindow(const std::vector<TControl*>& children) {
    return std::ranges::partition_point(children,
                                        [](const TControl* child) { return !dynamic_cast<const TWinControl*>(child); });
}

}  // namespace kwv

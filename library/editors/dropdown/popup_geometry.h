// A popup beside its editor: where its size grip belongs, and where dragging that grip takes its edges. All
// rectangles lie on the screen.
#pragma once

#include "library/editors/dropdown/popup_view_info.h"
#include "library/foundation/popups/popup_window.h"

namespace kwv {

struct PopupSurroundings {
    TRect Owner;
    TRect WorkArea;
};

// The corner that is free to move: the one farthest from the editor, or from the edge of the screen that is in the way.
GripCorner FindGripCorner(const TRect& popup, const PopupSurroundings& around, TqvPopupPlacement horizontal,
                          TqvPopupPlacement vertical);

// The size that a popup would have after its grip was dragged so far.
TSize SizeAfterDrag(const TRect& popup, GripCorner corner, TPoint distance);

// The bounds of a popup that takes another size by its grip. It stays in the work area and in touch with its editor.
TRect ResizeAtGrip(const TRect& popup, GripCorner corner, TSize size, const PopupSurroundings& around);

}  // namespace kwv

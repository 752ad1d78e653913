// The hit test for a gesture that has begun in one view, and may pass over that view's details.
#pragma once

#include "library/grid/view/grid_controller.h"
#include "library/grid/view/view_info.h"

namespace kwv {

// A detail answers with its own cells and in its own coordinates. To its master there is nothing at such a point.
inline TqvGridHitTest OwnHitTestAt(TqvCustomGridViewInfo& layout, TPoint at) {
    const TqvGridHitTest hit = layout.GetHitTest(at);
    return layout.Controller().IsOwnHitTest(hit) ? hit : layout.MakeHitTest(TqvGridHitCode::None, at);
}

}  // namespace kwv

// The heights at which a list shows only whole rows.
#pragma once

#include "platform/drawing/geometry.h"

#include <functional>

namespace kwv {

struct ListMeasures {
    int Width = 0;
    TRect BorderExtent;  // Margins at the left, top, right and bottom.
    TSize ScrollBars;    // The width of the vertical bar and the height of the horizontal one.
    int ScrollWidth = 0;
    int Count = 0;
    std::function<int(int row)> RowHeight;  // Asked for rows beyond the count too.
};

// The greatest such height that is no greater than the wanted one, but at least that of one row. A horizontal scroll
// bar counts where it will show.
int IntegralListHeight(const ListMeasures& list, int wanted);

}  // namespace kwv

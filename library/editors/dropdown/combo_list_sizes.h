// The sizes of a combo box's list: the one it opens with, and those that a person can give it.
#pragma once

#include "platform/drawing/geometry.h"

#include <functional>

namespace kwv {

struct ComboListMetrics {
    int ItemCount = 0;
    std::function<int(int index)> ItemHeight;
    // The width that the longest item needs.
    int ContentWidth = 0;
    // The width of the vertical scroll bar and the height of the horizontal one.
    TSize ScrollBars;
    // The room on the screen. A limit of 0 is none.
    TSize Limit;
};

// The size that shows the first rows, which are so high together, and the scroll bars that are needed then.
TSize PreferredListSize(const ComboListMetrics& list, int rows, int rows_height);

// The size nearest to the wanted one that shows whole rows, at least one and at most all. It snaps towards the present
// height, so a move by less than a row changes nothing.
TSize FitToWholeRows(const ComboListMetrics& list, TSize wanted, int present_height);

}  // namespace kwv

// Fits things that stand side by side, such as columns, into a given width.
#pragma once

#include <span>

namespace kwv {

struct TqvAutoWidthItem {
    int BaseWidth = 0;
    int MinimumWidth = 0;
    bool IsFixed = false;  // keeps its base width
    int ResultWidth = -1;
};

// The items share the space in proportion to their base widths; none falls below its minimum, even if the space isn't
// enough for that. The results of the others add up to the space exactly.
void CalculateAutoWidths(std::span<TqvAutoWidthItem> items, int total_space);

}  // namespace kwv

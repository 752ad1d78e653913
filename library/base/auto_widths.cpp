#include "library/base/auto_widths.h"

#include "platform/values/rounding.h"

#include <functional>

namespace kwv {

namespace {

constexpr int NotYet = -1;

// Shares what the others have left among the items without a width. The border of each item is rounded, not its width,
// so that nothing is left over.
void ShareOut(std::span<TqvAutoWidthItem> items, int space, const std::function<void(TqvAutoWidthItem&, int)>& give) {
    int width = 0;
    for (const TqvAutoWidthItem& item : items) {
        if (item.ResultWidth == NotYet)
            width += item.BaseWidth;
        else
            space -= item.ResultWidth;
    }
    int sum = 0;
    int border = 0;
    for (TqvAutoWidthItem& item : items) {
        if (item.ResultWidth != NotYet)
            continue;
        sum += item.BaseWidth;
        const int next_border = width > 0 ? MulDiv(sum, space, width) : 0;
        give(item, next_border - border);
        border = next_border;
    }
}

}  // namespace

void CalculateAutoWidths(std::span<TqvAutoWidthItem> items, int total_space) {
    for (TqvAutoWidthItem& item : items)
        item.ResultWidth = item.IsFixed ? item.BaseWidth : NotYet;

    // Whoever gets no more than its minimum takes that, and leaves less to the others.
    for (bool is_settled = false; !is_settled;) {
        is_settled = true;
        ShareOut(items, total_space, [&](TqvAutoWidthItem& item, int share) {
            const int minimum = std::max(item.MinimumWidth, 0);
            if (share > minimum)
                return;
            item.ResultWidth = minimum;
            is_settled = false;
        });
    }
    ShareOut(items, total_space, [](TqvAutoWidthItem& item, int share) { item.ResultWidth = share; });
}

}  // namespace kwv

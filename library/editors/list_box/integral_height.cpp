#include "library/editors/list_box/integral_height.h"

namespace kwv {

namespace {

int HorizontalBarHeight(const ListMeasures& list, int shown_rows) {
    constexpr int TextIndents = 4;
    const int vertical_bar = list.Count > shown_rows ? list.ScrollBars.Width : 0;
    const int room = list.Width - list.BorderExtent.Left - list.BorderExtent.Right - vertical_bar;
    return list.ScrollWidth > 0 && list.ScrollWidth > room - TextIndents ? list.ScrollBars.Height : 0;
}

}  // namespace

int IntegralListHeight(const ListMeasures& list, int wanted) {
    std::int64_t without_bar = list.BorderExtent.Top + list.BorderExtent.Bottom;
    int fitting = 0;
    for (int row = 0;; ++row) {
        without_bar += std::max(1, list.RowHeight(row));
        const std::int64_t height = without_bar + HorizontalBarHeight(list, row + 1);
        if (height > wanted && row > 0)
            return fitting;
        fitting = int(height);
        if (height >= wanted)
            return fitting;
    }
}

}  // namespace kwv

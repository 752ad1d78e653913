#include "library/editors/dropdown/combo_list_sizes.h"

namespace kwv {

namespace {

bool Exceeds(int size, int limit) { return limit > 0 && size > limit; }

}  // namespace

TSize PreferredListSize(const ComboListMetrics& list, int rows, int rows_height) {
    TSize size{list.ContentWidth, rows_height};
    if (list.ItemCount > rows || Exceeds(size.Height, list.Limit.Height))
        size.Width += list.ScrollBars.Width;
    if (Exceeds(size.Width, list.Limit.Width))
        size.Height += list.ScrollBars.Height;
    return size;
}

TSize FitToWholeRows(const ComboListMetrics& list, TSize wanted, int present_height) {
    const bool is_growing = wanted.Height >= present_height;
    TSize fitting = wanted;
    for (int rows = 1, rows_height = 0; rows <= list.ItemCount; ++rows) {
        rows_height += list.ItemHeight(rows - 1);
        const int vertical_bar = rows < list.ItemCount ? list.ScrollBars.Width : 0;
        const int room = wanted.Width - vertical_bar;
        const bool scrolls_across = room < list.ContentWidth || Exceeds(room, list.Limit.Width);
        const TSize size{std::max(wanted.Width, vertical_bar + (scrolls_across ? list.ScrollBars.Width : 0)),
                         rows_height + (scrolls_across ? list.ScrollBars.Height : 0)};
        if (rows > 1 && (Exceeds(size.Height, list.Limit.Height) || (is_growing && size.Height > wanted.Height)))
            break;
        fitting = size;
        if (size.Height >= wanted.Height)
            break;
    }
    return fitting;
}

}  // namespace kwv

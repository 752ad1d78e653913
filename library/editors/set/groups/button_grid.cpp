#include "library/editors/set/groups/button_grid.h"

#include "library/base/geometry.h"
#include "platform/windows/keys.h"

namespace kwv {

int ButtonGrid::FilledColumns(int count, int wanted) {
    return count > 0 ? DivRoundUp(count, ButtonGrid{count, std::min(wanted, count)}.Rows()) : 0;
}

int ButtonGrid::Rows() const { return Count > 0 ? DivRoundUp(Count, Columns) : 0; }

int ButtonGrid::Neighbor(int index, int key) const {
    int next = -1;
    if (key == VK_LEFT)
        next = index - Rows();
    else if (key == VK_RIGHT)
        next = index + Rows();
    else if (key == VK_UP && RowOf(index) > 0)
        next = index - 1;
    else if (key == VK_DOWN && RowOf(index) < Rows() - 1)
        next = index + 1;
    return next >= 0 && next < Count ? next : -1;
}

TRect ButtonGrid::BoundsOf(int index, const TRect& area, int column_spacing) const {
    const int width = (area.Width() - (Columns - 1) * column_spacing) / Columns;
    const int height = area.Height() / Rows();
    return RectFromBounds(area.Left + ColumnOf(index) * (width + column_spacing),
                          area.Top + area.Height() % Rows() / 2 + RowOf(index) * height, width, height);
}

}  // namespace kwv

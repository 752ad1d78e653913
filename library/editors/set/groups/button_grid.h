// The buttons of a group in columns. Each column is filled from the top before the next one begins.
#pragma once

#include "platform/drawing/geometry.h"

namespace kwv {

struct ButtonGrid {
    int Count = 0;
    int Columns = 1;  // At least one, if there is a button.

    // Of the columns that were asked for, as many as the buttons fill.
    static int FilledColumns(int count, int wanted);

    int Rows() const;
    int ColumnOf(int index) const { return index / Rows(); }
    int RowOf(int index) const { return index % Rows(); }
    // The button to which an arrow key leads, or −1: at an edge, and for any other key.
    int Neighbor(int index, int key) const;
    // The columns share the width of the area and the rows its height. What is left over lies above and below them.
    TRect BoundsOf(int index, const TRect& area, int column_spacing) const;
};

}  // namespace kwv

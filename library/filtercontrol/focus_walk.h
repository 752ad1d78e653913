// Where a key takes the focus of the filter builder. It needs no window: each row says which parts it has.
#pragma once

#include "library/filtercontrol/filter_rows.h"

#include <span>

namespace kwv {

enum class FocusStep : std::uint8_t {
    // Along the parts of one row.
    Left,
    Right,
    // From row to row, to the item of a condition or the operator of a group.
    Up,
    Down,
    // Along all parts of all rows, as Tab does.
    Previous,
    Next,
    // From row to row as these two go on there: to the last part above, or to the first below.
    PreviousRow,
    NextRow,
};

// The rows are given in the order in which they are shown, and the add-condition button counts as one more. Where there
// is no way on, the focus stays.
TqvFilterControlHitTest WalkFocus(std::span<TqvCustomRowViewInfo* const> rows, const TqvFilterControlHitTest& from,
                                  FocusStep step);

// Where the focus enters a row from above or below.
TqvFilterControlHitTest MainPartOf(TqvCustomRowViewInfo& row);

// The index of the element's row. For the add-condition button that is the number of rows.
int LineOf(std::span<TqvCustomRowViewInfo* const> rows, const TqvFilterControlHitTest& element);

}  // namespace kwv

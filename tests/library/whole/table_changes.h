// What a handler may do to the table that asks it for a text, a style or a picture.
#pragma once

#include "library/grid/table/table_view.h"
#include "tests/library/whole/walk.h"

namespace kwv {

// Changes a column, the groups, the filter, an option or the scroll position, at random.
void ChangeTable(Walk& walk, TqvGridTableView& view);

}  // namespace kwv

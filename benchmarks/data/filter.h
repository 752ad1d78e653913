// The samples filtered as a user filters a grid, beside SQLite's WHERE.
#pragma once

namespace kwv {

void MeasureFilters();

}  // namespace kwv

// Check boxes as 700 cells, a check list of 10,000 items, and the value of such a list.
#pragma once

namespace kwv {

void MeasureChecks();

}  // namespace kwv

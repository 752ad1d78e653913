#pragma once

namespace kwv {

// What an application does to one column after the other, or in each of many details.
void MeasureGrids();

}  // namespace kwv

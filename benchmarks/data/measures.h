// The groups of figures about the data controller.
#pragma once

namespace kwv {

void MeasureFilters();
void MeasureSorting();
void MeasureChanges();

}  // namespace kwv

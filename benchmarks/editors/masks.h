// Masks: under the keys, in the matcher alone, and in 700 cells.
#pragma once

namespace kwv {

void MeasureMasks();

}  // namespace kwv

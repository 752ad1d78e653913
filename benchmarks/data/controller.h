// The figures of the data controller: the samples sorted, filtered, grouped and edited as a grid would have it.
#pragma once

namespace kwv {

void MeasureController();

}  // namespace kwv

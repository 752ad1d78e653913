// The figures of the data controller: the samples sorted, filtered, grouped and edited as a grid would have it.
#pragma once

void MeasureController();

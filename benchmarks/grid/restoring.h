// Restoring a sorted, grouped and filtered state, from the store to the picture.
#pragma once

namespace kwv {

class TqvGridTableView;

void MeasureRestoring(TqvGridTableView& many, TqvGridTableView& few);

}  // namespace kwv

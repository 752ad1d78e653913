// Keys that move and select, and the clipboard.
#pragma once

namespace kwv {

class TqvGridTableView;

void MeasureSelecting(TqvGridTableView& many, TqvGridTableView& few);

}  // namespace kwv

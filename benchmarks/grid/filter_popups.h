// The filter popup of a column with few, and with very many, different values.
#pragma once

namespace kwv {

class TqvGridTableView;

void MeasureFilterPopups(TqvGridTableView& many, TqvGridTableView& few);

}  // namespace kwv

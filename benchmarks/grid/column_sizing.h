// A column whose width changes.
#pragma once

namespace kwv {

class TqvGridTableView;

void MeasureColumnSizing(TqvGridTableView& many, TqvGridTableView& few);

}  // namespace kwv

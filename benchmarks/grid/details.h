// The same records as masters, each with five details of as many values, beside a tree of Qt's.
#pragma once

namespace kwv {

class TqvGridTableView;

void MeasureDetails(TqvGridTableView& many, TqvGridTableView& few);

}  // namespace kwv

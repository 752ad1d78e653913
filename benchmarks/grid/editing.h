// Opening an editor, posting a cell, and typing into the filter row.
#pragma once

namespace kwv {

class TqvGridTableView;

void MeasureEditing(TqvGridTableView& many, TqvGridTableView& few);

}  // namespace kwv

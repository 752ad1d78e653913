// Best fit: making an item just wide enough for what it shows.
#pragma once

namespace kwv {

class TqvCustomGridTableItem;

struct TqvGridBestFitOptions {
    // These two are set when it is a person who asks.
    bool CheckSizingAbility = false;  // an item that can't be sized stays as it is
    bool FireEvents = false;          // the view's event tells of the new width
    // Nothing but the widths of other items has changed since the last layout, and they make no difference.
    bool LayoutStands = false;
};

// The width of the item's widest cell among the rows that the view's BestFitMaxRecordCount allows, with the frame and
// the buttons of its editor. Rows get record objects only where a handler is to see them.
int MeasureWidestCell(TqvCustomGridTableItem& item);

}  // namespace kwv

// What a table view holds back while it is restored, because it only makes sense once all items are there.
#pragma once

#include "library/grid/table/custom_table_view.h"

#include <QStringList>

namespace kwv {

struct RestoredValues {
    // The items by the Index that they ask for, and those that ask to be grouped or sorted.
    std::multimap<int, WeakLink<TqvCustomGridTableItem>> Order;
    TqvCustomGridTableView::PendingPositions Positions;

    // Each of these is empty when the store has none.
    std::optional<bool> FilterActive;
    std::optional<QString> Filter;
    // The oldest first.
    QStringList RecentFilters;
};

}  // namespace kwv

// Spreads tabs over rows of one length, so that the rows come out about equally full.
#pragma once

#include "library/pagecontrol/tab_types.h"

#include <span>
#include <vector>

namespace kwv {

enum class RowFilling { Greedy, Balanced };

// Extents are those of the tabs along their row, and the spacing lies between two neighbours. The tabs keep their
// order. One that is as long as a row gets a row of its own, and what comes before and after it is balanced apart.
std::vector<TabRange> DistributeTabsToRows(std::span<const int> extents, int row_length, int spacing,
                                           RowFilling filling);

}  // namespace kwv

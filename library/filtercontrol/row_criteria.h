// From the conditions of a filter to the rows of the builder, and back.
#pragma once

#include "library/filtercontrol/filter_rows.h"

namespace kwv {

// Answers null for a link that isn't listed.
using FindFilterItem = std::function<std::shared_ptr<FilterItem>(const TPersistent* link)>;

// Fills a group that is still empty. EqvFilterControlError for a condition on an item that isn't found, and for a
// range or a list whose value is none.
void BuildRowsFromCriteria(const TqvFilterCriteriaItemList& list, TqvGroupViewInfo& group,
                           const FindFilterItem& find_item);

// Fills a list that is still empty. Of the two limits of a range the smaller comes first.
void BuildCriteriaFromRows(TqvFilterCriteriaItemList& list, const TqvGroupViewInfo& group);

}  // namespace kwv

// Asks a whole column at once whether its values fit a condition of a filter.
#pragma once

#include "library/data/filter/prepared_condition.h"
#include "library/data/storage/data_storage.h"

namespace kwv {

// A bit for each record. None when the values have to be asked one by one.
std::optional<Bits> AskColumn(const TqvDataStorage& storage, const TqvValueDef& def,
                              const PreparedCondition& condition);

}  // namespace kwv

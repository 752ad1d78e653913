// Which of a view's summaries are the stored ones. Their numbers differ as soon as the program has another summary, so
// the column that each serves and its kind tell.
#pragma once

#include "library/grid/state/view_state.h"

#include <functional>
#include <span>

namespace kwv {

struct StoredSummary {
    const ObjectState* State;
    QString Name;                      // here
    const ObjectState* Own = nullptr;  // the view's own one that it is, if any
};

using ColumnOfSummary = std::function<const TPersistent*(const ObjectState& summary)>;

// Names a summary of footers and groups by its column, kind and place. All others have none.
QString NameOfSummary(const ObjectState& summary);

std::vector<StoredSummary> WithTheirOwn(const std::vector<const ObjectState*>& stored,
                                        std::span<const ObjectState> present, const ColumnOfSummary& column_of);

}  // namespace kwv

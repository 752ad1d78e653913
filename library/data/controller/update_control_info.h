// What the data controller reports to the control that shows its records.
#pragma once

#include "library/data/controller/table/data_change.h"

#include <variant>
#include <vector>

namespace kwv {

// The same rows are shown in another order, or with other summaries or details. Not sent beside a TqvDataChangedInfo.
struct TqvLayoutChangedInfo {};
// The focused record is in edit now.
struct TqvUpdateRecordInfo {
    int RecordIndex;
};
struct TqvFocusedRowChangedInfo {
    int PreviousRow, Row;
    bool IsAlone = false;  // the focused record is the same, and has moved with the others
};
struct TqvFocusedRecordChangedInfo {
    int PreviousRecord, Record, PreviousRow, Row;
    bool NewItemRowChanged;  // it gained or lost the focus
};
struct TqvSelectionChangedInfo {
    std::vector<int> Rows;  // empty: any of them
};
struct TqvSearchChangedInfo {};
struct TqvBookmarkChangedInfo {};
// Comes before the groups are made anew, while the rows are still the old ones.
struct TqvGroupingChangingInfo {};

using TqvUpdateControlInfo =
    std::variant<TqvDataChangedInfo, TqvLayoutChangedInfo, TqvUpdateRecordInfo, TqvFocusedRowChangedInfo,
                 TqvFocusedRecordChangedInfo, TqvSelectionChangedInfo, TqvSearchChangedInfo, TqvBookmarkChangedInfo,
                 TqvGroupingChangingInfo>;

}  // namespace kwv

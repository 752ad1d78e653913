// What the data controller reports to the control that shows its records.
#pragma once

#include <QFlags>
#include <optional>
#include <variant>
#include <vector>

namespace kwv {

enum class DataChangeKind {
    Value,   // one value of one record
    Record,  // one record
    Added,   // there are more records, or they have changed in general
    Deleted,
    Everything,  // the items as well
};

struct TqvDataChangedInfo {
    DataChangeKind Kind = DataChangeKind::Everything;
    int ItemIndex = -1, RecordIndex = -1;
    bool operator==(const TqvDataChangedInfo&) const = default;
};

// One report for two changes: at least as much as either.
TqvDataChangedInfo JoinChanges(const TqvDataChangedInfo& a, const TqvDataChangedInfo& b);

struct TqvLayoutChangedInfo {};
struct TqvUpdateRecordInfo {
    int RecordIndex;
};
struct TqvFocusedRowChangedInfo {
    int PreviousRow, Row;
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
struct TqvGroupingChangingInfo {};  // comes before the groups are made anew

using TqvUpdateControlInfo =
    std::variant<TqvDataChangedInfo, TqvLayoutChangedInfo, TqvUpdateRecordInfo, TqvFocusedRowChangedInfo,
                 TqvFocusedRecordChangedInfo, TqvSelectionChangedInfo, TqvSearchChangedInfo, TqvBookmarkChangedInfo,
                 TqvGroupingChangingInfo>;

// ---- inside the controller ----

// What has to be worked out anew before it can be reported.
enum class ViewChange {
    Records = 1,         // all of them: filter, sort, group, sum up
    ChangedRecords = 2,  // a few, which are known
    Sorting = 4,         // the list, and its groups with it
    Expansion = 8,
    Focus = 16,
    Selection = 32,
    Summary = 64,
    Layout = 128,
    Value = 256,  // one that nothing depends on
    NewItemRow = 512,
    GroupOrder = 1024,  // by summaries
};
Q_DECLARE_FLAGS(ViewChanges, ViewChange)
Q_DECLARE_OPERATORS_FOR_FLAGS(ViewChanges)

// What waits to be reported.
enum class Report {
    Data = 1,
    Layout = 2,
    EditedRecord = 4,
    Focus = 8,
    Selection = 16,
    Search = 32,
    Bookmark = 64,
    Grouping = 128,
    Sorting = 256,
    Summary = 512,
};
Q_DECLARE_FLAGS(Reports, Report)
Q_DECLARE_OPERATORS_FOR_FLAGS(Reports)

}  // namespace kwv

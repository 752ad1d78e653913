// How much of a table has changed.
#pragma once

namespace kwv {

enum class DataChangeKind {
    Value,   // one value of one record
    Record,  // one record
    Added,   // there are more records, or they have changed in general
    Deleted,
    Everything,  // the items as well
};

// A value or a record that has changed may have moved its row, and changed groups and summaries.
struct TqvDataChangedInfo {
    DataChangeKind Kind = DataChangeKind::Everything;
    int ItemIndex = -1, RecordIndex = -1;
    bool operator==(const TqvDataChangedInfo&) const = default;
};

// One report for two changes: at least as much as either.
inline TqvDataChangedInfo JoinChanges(const TqvDataChangedInfo& a, const TqvDataChangedInfo& b) {
    using enum DataChangeKind;
    if (a == b)
        return a;
    const bool same_record = a.RecordIndex == b.RecordIndex && a.Kind <= Record && b.Kind <= Record;
    return same_record ? TqvDataChangedInfo{Record, -1, a.RecordIndex} : TqvDataChangedInfo{};
}

}  // namespace kwv

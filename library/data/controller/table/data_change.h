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
    int ItemIndex = -1, RecordIndex = -1;  // of Added: the record, if only one has come
    bool operator==(const TqvDataChangedInfo&) const = default;
};

// One report for two changes: at least as much as either. A new record and its values are one change of that record.
// What stood in the new-item row has become the record that is added.
inline TqvDataChangedInfo JoinChanges(const TqvDataChangedInfo& a, const TqvDataChangedInfo& b) {
    using enum DataChangeKind;
    const bool names_new = a.Kind == Added && a.RecordIndex >= 0;
    if (a == b && !names_new)
        return a;
    if (b.Kind == Added && a.Kind <= Record && a.RecordIndex < 0)
        return b;
    const bool same_record = a.RecordIndex == b.RecordIndex && (a.Kind <= Record || names_new) && b.Kind <= Record;
    return same_record ? TqvDataChangedInfo{Record, -1, a.RecordIndex} : TqvDataChangedInfo{};
}

}  // namespace kwv

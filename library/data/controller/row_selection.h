// The selected rows, in their order. Each is known by its record or its group as well, so that it can be found again
// when rows move.
#pragma once

#include "library/data/controller/table/record_shift.h"

#include <functional>
#include <vector>

namespace kwv {

struct SelectedRow {
    int Row;
    int Record;  // −1: it is the row of a group
    int Group;   // −1: it is the row of a record
};

class TqvDataSelection {
public:
    explicit TqvDataSelection(std::function<void()> changed) : changed_(std::move(changed)) {}

    const std::vector<SelectedRow>& Rows() const { return rows_; }
    int Count() const { return int(rows_.size()); }
    bool Contains(int row) const;

    void Add(const SelectedRow& row);
    void Remove(int row);  // and the anchor, when it is there
    void Clear();
    void Replace(std::vector<SelectedRow> rows);  // the same ones after rows have moved, in any order
    void ShiftRecords(const RecordShift& shift);  // deleted ones aren't selected any more

    int Anchor = -1;  // the row from which a range is selected; −1: none

private:
    std::vector<SelectedRow>::const_iterator PlaceOf(int row) const;

    std::vector<SelectedRow> rows_;
    std::function<void()> changed_;
};

}  // namespace kwv

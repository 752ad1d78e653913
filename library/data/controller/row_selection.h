// The selected rows, as ranges: a million rows that follow each other cost as much as one.
#pragma once

#include "library/data/controller/groups/index_range.h"

#include <functional>

namespace kwv {

class TqvDataSelection {
public:
    explicit TqvDataSelection(std::function<void()> changed) : changed_(std::move(changed)) {}

    // From top to bottom. No two touch each other.
    const std::vector<IndexRange>& Ranges() const { return ranges_; }
    int Count() const { return count_; }
    bool Contains(int row) const;
    int RowAt(int index) const;

    void Add(IndexRange rows);
    void Remove(int row);  // and the anchor, when it is there
    void Clear();
    void Forget();  // the anchor as well
    // The same ones after rows have moved. That is a change only when some have gone.
    void Replace(std::vector<IndexRange> rows);

    int Anchor = -1;  // the row from which a range is selected; −1: none

private:
    void SetCount(int count);

    std::vector<IndexRange> ranges_;
    int count_ = 0;
    mutable std::vector<int> counts_before_;  // of each range; made when RowAt asks for them
    std::function<void()> changed_;
};

}  // namespace kwv

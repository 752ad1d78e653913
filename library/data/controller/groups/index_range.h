// Rows, or places, that follow each other.
#pragma once

#include <vector>

namespace kwv {

struct IndexRange {
    int First = 0;
    int End = 0;  // behind the last one

    int Count() const { return End - First; }
    bool operator==(const IndexRange&) const = default;
};

// Adds a range behind those in a list, as part of the last one when it continues that.
inline void AppendRange(std::vector<IndexRange>& ranges, IndexRange range) {
    if (range.Count() <= 0)
        return;
    if (!ranges.empty() && ranges.back().End == range.First)
        ranges.back().End = range.End;
    else
        ranges.push_back(range);
}

}  // namespace kwv

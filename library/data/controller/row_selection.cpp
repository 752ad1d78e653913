#include "library/data/controller/row_selection.h"

#include <algorithm>
#include <numeric>

namespace kwv {

namespace {

int CountOf(auto first, auto last) {
    return std::accumulate(first, last, 0, [](int count, IndexRange range) { return count + range.Count(); });
}

}  // namespace

bool TqvDataSelection::Contains(int row) const {
    const auto range = std::ranges::upper_bound(ranges_, row, {}, &IndexRange::End);
    return range != ranges_.end() && range->First <= row;
}

int TqvDataSelection::RowAt(int index) const {
    if (counts_before_.empty())
        for (int count = 0; const IndexRange range : ranges_)
            counts_before_.push_back(std::exchange(count, count + range.Count()));
    const auto before = std::ranges::upper_bound(counts_before_, index) - 1;
    return ranges_[std::size_t(before - counts_before_.begin())].First + index - *before;
}

void TqvDataSelection::Add(IndexRange rows) {
    if (rows.Count() <= 0)
        return;
    const auto first = std::ranges::lower_bound(ranges_, rows.First, {}, &IndexRange::End);
    const auto last = std::ranges::upper_bound(ranges_, rows.End, {}, &IndexRange::First);
    if (first != last)
        rows = {std::min(rows.First, first->First), std::max(rows.End, (last - 1)->End)};
    const int added = rows.Count() - CountOf(first, last);
    ranges_.insert(ranges_.erase(first, last), rows);
    SetCount(count_ + added);
}

void TqvDataSelection::Remove(int row) {
    if (!Contains(row))
        return;
    const auto range = std::ranges::upper_bound(ranges_, row, {}, &IndexRange::End);
    std::vector<IndexRange> left;
    AppendRange(left, {range->First, row});
    AppendRange(left, {row + 1, range->End});
    ranges_.insert(ranges_.erase(range), left.begin(), left.end());
    if (Anchor == row)
        Anchor = -1;
    SetCount(count_ - 1);
}

void TqvDataSelection::Clear() {
    ranges_.clear();
    SetCount(0);
}

void TqvDataSelection::Forget() {
    Anchor = -1;
    Clear();
}

void TqvDataSelection::Replace(std::vector<IndexRange> rows) {
    ranges_ = std::move(rows);
    SetCount(CountOf(ranges_.begin(), ranges_.end()));
}

void TqvDataSelection::SetCount(int count) {
    counts_before_.clear();
    if (std::exchange(count_, count) != count)
        changed_();
}

}  // namespace kwv

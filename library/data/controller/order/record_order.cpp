#include "library/data/controller/order/record_order.h"

namespace kwv {

namespace {

using Run = std::span<SortEntry>;
using Tie = FieldOrder::Tie;

// Sorts by one field, then, within the runs of equal records, by the next one.
class Sorter {
public:
    Sorter(const RecordOrder& order, const std::vector<RecordOrder::Field>& fields, const std::vector<int>& records)
        : order_(order), fields_(fields), entries_(records.size()), room_(records.size()) {
        if (order.GroupLevels() > 0)
            differences_.resize(records.size(), std::uint16_t(order.GroupLevels()));
        for (std::size_t i = 0; i < records.size(); ++i)
            entries_[i].Record = records[i];
        for (const RecordOrder::Field& field : fields)
            field.Order->Prepare(entries_);
        SortRun(entries_, 0);
    }

    void TakeRecords(std::vector<int>& records) const {
        std::ranges::transform(entries_, records.begin(), &SortEntry::Record);
    }
    std::vector<std::uint16_t> TakeDifferences() { return std::move(differences_); }

private:
    // Records that have had the same keys up to a depth.
    struct Undecided {
        Run Part;
        std::size_t Depth;
    };

    void SortRun(Run run, std::size_t level) {
        if (run.size() < 2 || level == fields_.size())
            return;
        const std::size_t nulls = fields_[level].Order->HasNulls() ? MoveNulls(run, level) : 0;
        const bool are_last = fields_[level].IsDescending;
        const std::size_t border = are_last ? run.size() - nulls : nulls;
        const Run first = run.first(border), second = run.subspan(border);
        if (!first.empty() && !second.empty())
            MarkStart(second, level);
        SortRun(are_last ? second : first, level + 1);

        // No recursion: the length of texts would be its depth.
        const std::size_t of_outer_levels = undecided_.size();
        SortByKeys({are_last ? first : second, 0}, level);
        while (undecided_.size() > of_outer_levels) {
            const Undecided next = undecided_.back();
            undecided_.pop_back();
            SortByKeys(next, level);
        }
    }

    // To the front, or to the end when descending. Answers how many there are.
    std::size_t MoveNulls(Run run, std::size_t level) {
        const FieldOrder& order = *fields_[level].Order;
        std::size_t nulls = 0, values = 0;
        for (const SortEntry entry : run)
            (order.IsNull(entry.Record) ? room_[nulls++] : run[values++]) = entry;
        if (fields_[level].IsDescending) {
            std::copy_n(room_.begin(), nulls, run.subspan(values).begin());
        } else if (nulls > 0) {
            std::ranges::copy_backward(run.first(values), run.end());
            std::copy_n(room_.begin(), nulls, run.begin());
        }
        return nulls;
    }

    void SortByKeys(Undecided undecided, std::size_t level) {
        const Run run = undecided.Part;
        if (run.size() < 2)
            return;
        const FieldOrder& order = *fields_[level].Order;
        const std::uint64_t flip = fields_[level].IsDescending ? ~std::uint64_t(0) : 0;
        const std::size_t next_depth = order.FillKeys(run, undecided.Depth);
        if (flip)
            for (SortEntry& entry : run)
                entry.Key ^= flip;
        SortByKey(run, room_);
        const bool is_last = level + 1 == fields_.size() && level >= std::size_t(order_.GroupLevels());
        if (is_last && !order.HasTies())
            return;
        ForEachRun(run, [&](Run part) {
            if (part.data() != run.data())
                MarkStart(part, level);
            if (part.size() < 2)
                return;
            switch (order.TieOf(part[0].Key ^ flip, undecided.Depth)) {
                case Tie::Nothing: return SortRun(part, level + 1);
                case Tie::NextKey: return undecided_.push_back({part, next_depth});
                case Tie::Comparison: return SortByComparison(part, level);
            }
        });
    }

    // Merges longer and longer parts. Unlike a library's sort it stays within the run whatever a handler answers.
    void SortByComparison(Run run, std::size_t level) {
        const auto comes_later = [&](const SortEntry& a, const SortEntry& b) { return Compare(level, a, b) > 0; };
        for (std::size_t length = 1; length < run.size(); length *= 2)
            for (std::size_t start = 0, middle = length; middle < run.size();
                 start += 2 * length, middle += 2 * length) {
                if (!comes_later(run[middle - 1], run[middle]))
                    continue;
                const std::size_t end = std::min(middle + length, run.size());
                for (std::size_t place = 0, left = start, right = middle; place < end - start; ++place) {
                    const bool takes_right = left == middle || (right < end && comes_later(run[left], run[right]));
                    room_[place] = run[takes_right ? right++ : left++];
                }
                std::copy_n(room_.begin(), end - start, run.subspan(start).begin());
            }
        for (std::size_t first = 0, last = 0; first < run.size(); first = last) {
            for (last = first + 1; last < run.size() && Compare(level, run[first], run[last]) == 0;)
                ++last;
            const Run part = run.subspan(first, last - first);
            if (first > 0)
                MarkStart(part, level);
            SortRun(part, level + 1);
        }
    }

    std::weak_ordering Compare(std::size_t level, const SortEntry& a, const SortEntry& b) const {
        const std::weak_ordering order = fields_[level].Order->Compare(a.Record, b.Record);
        return fields_[level].IsDescending ? 0 <=> order : order;
    }

    // The part's first record differs from the one before it at this level.
    void MarkStart(Run part, std::size_t level) {
        if (level < std::size_t(order_.GroupLevels()))
            differences_[std::size_t(part.data() - entries_.begin())] = std::uint16_t(level);
    }

    const RecordOrder& order_;
    const std::vector<RecordOrder::Field>& fields_;
    Block<SortEntry> entries_, room_;
    std::vector<Undecided> undecided_;
    std::vector<std::uint16_t> differences_;
};

}  // namespace

std::weak_ordering RecordOrder::Compare(int record1, int record2) const {
    for (const Field& field : fields_)
        if (const auto order = field.Order->Compare(record1, record2); order != 0)
            return field.IsDescending ? 0 <=> order : order;
    return record1 <=> record2;
}

int RecordOrder::FirstDifference(int record1, int record2, int from_level) const {
    for (int level = from_level; level < group_levels_; ++level) {
        const Field& field = fields_[std::size_t(level)];
        if ((field.Groups ? field.Groups : field.Order)->Compare(record1, record2) != 0)
            return level;
    }
    return group_levels_;
}

std::vector<std::uint16_t> RecordOrder::Sort(std::vector<int>& records) const {
    Sorter sorter(*this, fields_, records);
    std::vector<std::uint16_t> differences = sorter.TakeDifferences();
    sorter.TakeRecords(records);
    for (int level = 0; level < group_levels_; ++level) {
        if (!fields_[std::size_t(level)].Groups)
            continue;
        // Records that are sorted apart may still be in one group.
        for (std::size_t i = 1; i < records.size(); ++i)
            if (differences[i] == level)
                differences[i] = std::uint16_t(FirstDifference(records[i - 1], records[i], level));
    }
    return differences;
}

}  // namespace kwv

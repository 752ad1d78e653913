#include "library/data/controller/order/record_order.h"

namespace kwv {

namespace {

using Run = std::span<SortEntry>;

// Sorts by one field, then, within the runs of equal records, by the next one.
class Sorter {
public:
    Sorter(const RecordOrder& order, const std::vector<RecordOrder::Field>& fields, const std::vector<int>& records)
        : order_(order), fields_(fields), memory_(std::make_unique_for_overwrite<SortEntry[]>(2 * records.size())),
          entries_(memory_.get(), records.size()), room_(memory_.get() + records.size(), records.size()) {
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
    void SortRun(Run run, std::size_t level) {
        if (run.size() < 2 || level == fields_.size())
            return;
        const FieldOrder& order = *fields_[level].Order;
        if (!order.HasKeys())
            return SortByComparison(run, level);
        const std::size_t nulls = MoveNulls(run, level);
        const bool are_last = fields_[level].IsDescending;
        const std::size_t border = are_last ? run.size() - nulls : nulls;
        const Run first = run.first(border), second = run.subspan(border);
        if (!first.empty() && !second.empty())
            MarkStart(second, level);
        SortRun(are_last ? second : first, level + 1);
        SortByWord(are_last ? first : second, level, 0);
    }

    // To the front, or to the end when descending. Answers how many there are.
    std::size_t MoveNulls(Run run, std::size_t level) {
        const FieldOrder& order = *fields_[level].Order;
        const bool are_last = fields_[level].IsDescending;
        std::size_t nulls = 0, kept = 0;
        for (const SortEntry& entry : run)
            nulls += order.IsNull(entry.Record);
        if (nulls == 0 || nulls == run.size())
            return nulls;
        const Run room = room_.first(run.size());
        std::size_t null = are_last ? run.size() - nulls : 0, value = are_last ? 0 : nulls;
        for (; kept < run.size(); ++kept)
            room[order.IsNull(run[kept].Record) ? null++ : value++] = run[kept];
        std::ranges::copy(room, run.begin());
        return nulls;
    }

    void SortByWord(Run run, std::size_t level, int word) {
        if (run.size() < 2)
            return;
        const FieldOrder& order = *fields_[level].Order;
        const std::uint64_t flip = fields_[level].IsDescending ? ~std::uint64_t(0) : 0;
        order.FillKeys(run, word);
        if (flip)
            for (SortEntry& entry : run)
                entry.Key ^= flip;
        SortByKey(run, room_);
        const bool is_last = level + 1 == fields_.size() && level >= std::size_t(order_.GroupLevels());
        if (is_last && order.HasOneWord())
            return;
        ForEachRun(run, [&](Run part) {
            if (part.data() != run.data())
                MarkStart(part, level);
            if (part.size() < 2)
                return;
            if (order.HasNextWord(part[0].Key ^ flip, word))
                SortByWord(part, level, word + 1);
            else
                SortRun(part, level + 1);
        });
    }

    // Merges longer and longer parts. Unlike a library's sort it stays within the run whatever a handler answers.
    void SortByComparison(Run run, std::size_t level) {
        const auto comes_later = [&](const SortEntry& a, const SortEntry& b) { return Compare(level, a, b) > 0; };
        const Run room = room_.first(run.size());
        for (std::size_t length = 1; length < run.size(); length *= 2) {
            for (std::size_t start = 0; start < run.size(); start += 2 * length) {
                const std::size_t middle = std::min(start + length, run.size());
                const std::size_t end = std::min(middle + length, run.size());
                std::size_t left = start, right = middle;
                for (std::size_t place = start; place < end; ++place) {
                    const bool takes_right = left == middle || (right < end && comes_later(run[left], run[right]));
                    room[place] = run[takes_right ? right++ : left++];
                }
            }
            std::ranges::copy(room, run.begin());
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

    // The part's first record differs from the one before it, and from that one only now that both have their places.
    void MarkStart(Run part, std::size_t level) {
        if (level < std::size_t(order_.GroupLevels()))
            differences_[std::size_t(part.data() - entries_.data())] = std::uint16_t(level);
    }

    const RecordOrder& order_;
    const std::vector<RecordOrder::Field>& fields_;
    std::unique_ptr<SortEntry[]> memory_;
    Run entries_, room_;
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

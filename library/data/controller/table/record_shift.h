// What happens to the numbers of records when others come or go, or when all of them change places.
#pragma once

#include <limits>
#include <span>
#include <vector>

namespace kwv {

constexpr int NoRecord = std::numeric_limits<int>::min();  // −1, −2 … are internal records

class RecordShift {
public:
    // So many have come before that one, or, when negative, have gone from there on.
    RecordShift(int from, int by) : from_(from), by_(by) {}
    // The new number of each. −1: it has gone.
    explicit RecordShift(std::vector<int> numbers) : numbers_(std::move(numbers)) {}

    bool KeepsOrder() const { return numbers_.empty(); }
    bool HasDeleted(int record) const { return record >= 0 && NumberOf(record) < 0; }

    // −1 for one that has gone. Negative numbers stay as they are.
    int NumberOf(int record) const {
        const bool is_listed = record >= 0 && record < int(numbers_.size());
        return is_listed ? numbers_[std::size_t(record)] : Shifted(record, from_, by_);
    }
    // Takes the new number over. NoRecord, and no internal record, is one that has gone.
    void Follow(int& record) const { record = HasDeleted(record) ? NoRecord : NumberOf(record); }
    void ApplyTo(std::span<int> records) const;

    // Applies many that keep the order, one after the other, in the time of a few.
    static void ApplyAll(std::span<const RecordShift> shifts, std::span<int> records);

private:
    static int Shifted(int record, int from, int by) {
        return record < from ? record : record < from - by ? -1 : record + by;
    }

    std::vector<int> numbers_;
    int from_ = 0, by_ = 0;
};

}  // namespace kwv

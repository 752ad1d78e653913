// What happens to the numbers of records when others come or go, or when all of them change places.
#pragma once

#include <vector>

namespace kwv {

class RecordShift {
public:
    // So many have come before that one, or, when negative, have gone from there on.
    RecordShift(int from, int by) : from_(from), by_(by) {}
    // The new number of each. −1: it has gone.
    explicit RecordShift(std::vector<int> numbers) : numbers_(std::move(numbers)) {}

    bool HasDeleted(int record) const {
        return IsListed(record) ? numbers_[std::size_t(record)] < 0 : record >= from_ && record < from_ - by_;
    }
    int NumberOf(int record) const {  // of one that is still there
        if (IsListed(record))
            return numbers_[std::size_t(record)];
        return record < from_ ? record : record + by_;
    }

private:
    bool IsListed(int record) const { return record >= 0 && record < int(numbers_.size()); }

    std::vector<int> numbers_;
    int from_ = 0, by_ = 0;
};

}  // namespace kwv

// The order of a list of records: by one field after the other, and by their numbers where all fields are equal. The
// first fields may be those by which the list is grouped.
#pragma once

#include "library/data/controller/order/field_order.h"

namespace kwv {

class RecordOrder {
public:
    struct Field {
        std::unique_ptr<FieldOrder> Order;
        bool IsDescending = false;
        std::unique_ptr<FieldOrder> Groups = {};  // which records are in one group; null: those that Order has as equal
    };
    RecordOrder(std::vector<Field> fields, int group_levels)
        : fields_(std::move(fields)), group_levels_(group_levels) {}

    bool HasFields() const { return !fields_.empty(); }
    int GroupLevels() const { return group_levels_; }

    std::weak_ordering Compare(int record1, int record2) const;

    // The outermost level at which the two are in different groups. GroupLevels() when they are in the same ones.
    int FirstDifference(int record1, int record2, int from_level = 0) const;

    // Sorts records that stand in ascending order. Answers, if there are groups, for each record its FirstDifference
    // from the one before it. A handler's exception leaves the records as they are.
    std::vector<std::uint16_t> Sort(std::vector<int>& records) const;

private:
    std::vector<Field> fields_;
    int group_levels_;
};

}  // namespace kwv

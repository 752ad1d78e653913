// How records are ordered by one field, always ascending. Records of the storage and its internal ones can be compared.
#pragma once

#include "library/data/controller/order/radix_sort.h"
#include "library/data/controller/order/text_keys.h"
#include "library/data/storage/data_storage.h"

namespace kwv {

// Two records are compared, and many are sorted by keys: numbers that stand in the order of the values. A long value
// has one key after the other, each at a greater depth, and the next is needed only where all before it were equal.
class FieldOrder {
public:
    virtual ~FieldOrder() = default;

    virtual std::weak_ordering Compare(int record1, int record2) const = 0;

    // Before these records, which stand in ascending order, are asked for keys.
    virtual void Prepare(std::span<const SortEntry>) {}

    // Null has no key and comes first.
    virtual bool HasNulls() const { return false; }
    virtual bool IsNull(int /*record*/) const { return false; }

    // Gives keys to records that were equal so far. The first depth is 0. Answers that of the keys behind these.
    virtual std::size_t FillKeys(std::span<SortEntry> entries, std::size_t depth) const = 0;

    // What tells apart the records that have this key at this depth.
    enum class Tie { Nothing, NextKey, Comparison };
    virtual Tie TieOf(std::uint64_t /*key*/, std::size_t /*depth*/) const { return Tie::Nothing; }
    // Whether that is ever anything.
    virtual bool HasTies() const { return true; }
};

using ValueOfRecord = std::function<Variant(int record)>;

// All three are in the order of SortOrder, but for texts, which follow the rules. By values of any kind:
std::unique_ptr<FieldOrder> OrderByValue(ValueOfRecord value_of, TextRules rules = {});
// By the values in the storage:
std::unique_ptr<FieldOrder> OrderByColumn(const TqvDataStorage& storage, const TqvValueDef& def, TextRules rules = {});
// By texts that a column holds for all but the internal records, and in which Null is an empty text:
std::unique_ptr<FieldOrder> OrderByShownTexts(const RecordSlots& slots, const TextColumn& texts, ValueOfRecord value_of,
                                              TextRules rules);

// By what a handler says. It may contradict itself.
std::unique_ptr<FieldOrder> OrderByHandler(std::function<std::weak_ordering(int record1, int record2)> compare);

}  // namespace kwv

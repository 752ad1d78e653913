// How records are ordered by one field, always ascending. Records of the storage and its internal ones can be compared.
#pragma once

#include "library/data/controller/order/radix_sort.h"
#include "library/data/storage/data_storage.h"

namespace kwv {

class FieldOrder {
public:
    virtual ~FieldOrder() = default;

    virtual std::weak_ordering Compare(int record1, int record2) const = 0;

    // Before many records are compared. What is kept for them holds until the order is destroyed.
    virtual void Prepare(std::span<const SortEntry>) {}

    // Orders that have keys are sorted by them. Where two records have the same one, the next word may tell them apart.
    virtual bool HasKeys() const { return false; }
    virtual bool IsNull(int /*record*/) const { return false; }  // has no key and comes first
    virtual void FillKeys(std::span<SortEntry>, int /*word*/) const {}
    virtual bool HasOneWord() const { return false; }  // each of them
    virtual bool HasNextWord(std::uint64_t /*key*/, int /*word*/) const { return false; }
};

// By the values in the storage, in the order of SortOrder.
std::unique_ptr<FieldOrder> OrderByColumn(const TqvDataStorage& storage, const TqvValueDef& def);

// By bytes: what is smaller in the first byte that differs comes first. The function adds those of a record to the key
// and answers false for Null.
using AppendRecordKey = std::function<bool(int record, std::string& key)>;
std::unique_ptr<FieldOrder> OrderByBytes(AppendRecordKey append_key);

// By values of any kind, in the order of SortOrder.
std::unique_ptr<FieldOrder> OrderByValue(std::function<Variant(int record)> get_value);

// By what a handler says. It may contradict itself.
std::unique_ptr<FieldOrder> OrderByHandler(std::function<std::weak_ordering(int record1, int record2)> compare);

}  // namespace kwv

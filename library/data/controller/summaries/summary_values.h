// One summary value, such as the sum of a field over some records.
#pragma once

#include "library/data/storage/data_storage.h"
#include "platform/base/names_of.h"

namespace kwv {

enum class TqvSummaryKind { None, Sum, Min, Max, Count, Average };
template <>
struct NamesOf<TqvSummaryKind> {
    static constexpr const char* Names[] = {"skNone", "skSum", "skMin", "skMax", "skCount", "skAverage"};
};

struct SummaryRule {
    TqvSummaryKind Kind = TqvSummaryKind::None;
    bool IgnoresNull = false;  // otherwise a record without a value counts, and is 0 in a sum
};

// Value by value, of any kind. Sums take texts that read as numbers for those numbers.
class SummaryValue {
public:
    explicit SummaryValue(SummaryRule rule) : rule_(rule) {}

    void Add(Variant value);
    Variant Result() const;

    // What a handler can put something else in place of.
    Variant Running;  // Empty: there was nothing yet
    int Count = 0;

private:
    SummaryRule rule_;
};

// The same over a column at once, in the order of the records. None when its values have to be taken one by one.
std::optional<Variant> SummarizeColumn(const TqvDataStorage& storage, const TqvValueDef& def, SummaryRule rule,
                                       std::span<const int> records);

}  // namespace kwv

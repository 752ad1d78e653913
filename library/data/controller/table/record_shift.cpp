#include "library/data/controller/table/record_shift.h"

#include "library/data/storage/gap_list.h"

#include <algorithm>

namespace kwv {

void RecordShift::ApplyTo(std::span<int> records) const {
    if (KeepsOrder())  // a loop of its own, which the compiler does several records at a time
        std::ranges::transform(records, records.begin(),
                               [from = from_, by = by_](int one) { return Shifted(one, from, by); });
    else
        std::ranges::transform(records, records.begin(), [this](int one) { return NumberOf(one); });
}

void RecordShift::ApplyAll(std::span<const RecordShift> shifts, std::span<int> records) {
    constexpr std::size_t FewShifts = 16;
    if (shifts.size() <= FewShifts || records.empty()) {
        for (const RecordShift& shift : shifts)
            shift.ApplyTo(records);
        return;
    }
    const int count = std::ranges::max(records) + 1;
    GapList former = GapList::Ascending(count);  // the number that each record had; −1 for a new one
    for (const RecordShift& shift : shifts) {
        if (shift.from_ >= former.Count())
            continue;
        for (int i = 0; i < shift.by_; ++i)
            former.Insert(shift.from_, -1);
        if (shift.by_ < 0)
            former.Remove(shift.from_, std::min(-shift.by_, former.Count() - shift.from_));
    }
    std::vector<int> numbers(std::size_t(count), -1);
    for (int record = 0; record < former.Count(); ++record)
        if (former[record] >= 0)
            numbers[std::size_t(former[record])] = record;
    RecordShift(std::move(numbers)).ApplyTo(records);
}

}  // namespace kwv

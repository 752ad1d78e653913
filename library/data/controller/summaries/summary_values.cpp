#include "library/data/controller/summaries/summary_values.h"

#include "library/data/values/order.h"
#include "library/data/values/text_order.h"

namespace kwv {

using Kind = TqvSummaryKind;

namespace {

bool IsSum(Kind kind) { return kind == Kind::Sum || kind == Kind::Average; }

// Null when the value can't be added.
Variant AsAddend(const Variant& value) {
    if (value.IsNumeric() || value.IsDate() || value.Type() == Variant::Kind::Boolean)
        return value;
    const auto number = value.IsText() ? value.TryToDouble() : std::nullopt;
    return number ? Variant(*number) : Variant::Null();
}

Variant AverageOf(const Variant& sum, int count) {
    if (count == 0)
        return sum;
    return sum.IsDate() ? Variant(DateValue{sum.ToDouble() / count}) : sum / Variant(count);
}

// ---- columns ----

// Columns of bare numbers.
template <class Column>
constexpr bool HoldsNumbers = false;
template <class Cell>
constexpr bool HoldsNumbers<FixedColumn<Cell>> =
    !std::is_same_v<Cell, std::uint8_t> && !std::is_same_v<Cell, TimeStamp>;

template <class Cell>
using Total = std::conditional_t<std::is_integral_v<Cell> || std::is_same_v<Cell, Currency>, std::int64_t, double>;

std::int64_t NumberOf(Currency cell) { return cell.TenThousandths; }
double NumberOf(DateValue cell) { return cell.Days; }
auto NumberOf(auto cell) { return Total<decltype(cell)>(cell); }

double PlaceOf(DateValue cell) { return TimeLine(cell.Days); }
auto PlaceOf(auto cell) { return NumberOf(cell); }

template <class Cell>
Variant ToVariant(Total<Cell> total) {
    if constexpr (std::is_same_v<Cell, Currency>)
        return Currency{total};
    else if constexpr (std::is_same_v<Cell, DateValue>)
        return DateValue{total};
    else if constexpr (std::is_same_v<Cell, std::int64_t>)
        return total;
    else if constexpr (std::is_integral_v<Cell>)
        return std::in_range<std::int32_t>(total) ? Variant(std::int32_t(total)) : Variant(total);
    else
        return total;
}

bool AddTo(std::int64_t& sum, std::int64_t value) { return !__builtin_add_overflow(sum, value, &sum); }
bool AddTo(double& sum, double value) {
    sum += value;
    return true;
}

template <class Cell>
class ColumnSummary {
public:
    ColumnSummary(const TqvDataStorage& storage, const FixedColumn<Cell>& column, std::span<const int> records)
        : slots_(storage.Slots()), column_(column), records_(records) {}

    // None when a whole number gets too large.
    std::optional<Variant> Sum(SummaryRule rule) const {
        Total<Cell> sum = 0;
        int values = 0;
        bool fits = true;
        ForEachValue([&](Cell cell) {
            fits &= AddTo(sum, NumberOf(cell));
            ++values;
        });
        if (!fits)
            return std::nullopt;
        const int count = rule.IgnoresNull ? values : int(records_.size());
        if (count == 0)
            return Variant::Null();
        const Variant total = values == 0 ? Variant(0) : ToVariant<Cell>(sum);
        return rule.Kind == Kind::Average ? AverageOf(total, count) : total;
    }

    Variant Extreme(Kind kind) const {
        const Cell* found = nullptr;
        ForEachValue([&](const Cell& cell) {
            if (!found || IsBeyond(kind, PlaceOf(cell), PlaceOf(*found)))
                found = &cell;
        });
        return found ? Variant(*found) : Variant::Null();
    }

private:
    // What is not a number gives way to any number.
    template <class Number>
    static bool IsBeyond(Kind kind, Number value, Number found) {
        return (kind == Kind::Min ? value < found : value > found) || (found != found && value == value);
    }

    template <class Work>
    void ForEachValue(const Work& work) const {
        const auto cells = column_.Cells();
        const Bits& has_value = column_.HasValue();
        for (const int record : records_)
            if (const int slot = slots_[record]; has_value[slot])
                work(cells[std::size_t(slot)]);
    }

    const RecordSlots& slots_;
    const FixedColumn<Cell>& column_;
    std::span<const int> records_;
};

Variant ExtremeText(const RecordSlots& slots, const TextColumn& column, Kind kind, std::span<const int> records) {
    int found = -1;
    std::string_view extreme;
    for (const int record : records) {
        const int slot = slots[record];
        if (!column.HasValue()[slot])
            continue;
        const std::string_view text = column.View(slot);
        const std::strong_ordering order = column.IsAscii() ? text <=> extreme : CompareOrdinal(text, extreme);
        if (found < 0 || (kind == Kind::Min ? order < 0 : order > 0)) {
            found = slot;
            extreme = text;
        }
    }
    return found < 0 ? Variant::Null() : column.Get(found);
}

int CountValues(const TqvDataStorage& storage, const TqvColumn& column, std::span<const int> records) {
    const auto has_value = [&](int record) { return column.HasValue()[storage.Slots()[record]]; };
    return int(std::ranges::count_if(records, has_value));
}

}  // namespace

void SummaryValue::Add(Variant value) {
    if (IsSum(rule_.Kind))
        value = AsAddend(value);
    if (rule_.Kind == Kind::None || (rule_.IgnoresNull && !value.HasValue()))
        return;
    ++Count;
    if (IsSum(rule_.Kind)) {
        if (Running.IsEmpty())
            Running = value.HasValue() ? value : Variant(0);
        else if (value.HasValue())
            Running = Running + value;
    } else if (rule_.Kind != Kind::Count && value.HasValue()) {
        const bool is_first = !Running.HasValue() || IsNotANumber(Running);  // which gives way to any number
        const auto is_beyond = [&] {
            const int order = CompareVariants(value, Running);
            return rule_.Kind == Kind::Min ? order < 0 && !IsNotANumber(value) : order > 0;
        };
        if (is_first || is_beyond())
            Running = value;
    }
}

Variant SummaryValue::Result() const {
    if (rule_.Kind == Kind::Count)
        return Count;
    if (!Running.HasValue())
        return Variant::Null();
    return rule_.Kind == Kind::Average ? AverageOf(Running, Count) : Running;
}

std::optional<Variant> SummarizeColumn(const TqvDataStorage& storage, const TqvValueDef& def, SummaryRule rule,
                                       std::span<const int> records) {
    const TqvColumn* const values = storage.Values(def);
    if (!values)
        return std::nullopt;
    if (rule.Kind == Kind::None)
        return Variant::Null();
    if (rule.Kind == Kind::Count)
        return rule.IgnoresNull ? CountValues(storage, *values, records) : int(records.size());
    return VisitColumn(*values, [&](const auto& column) -> std::optional<Variant> {
        if constexpr (HoldsNumbers<std::decay_t<decltype(column)>>) {
            const ColumnSummary summary(storage, column, records);
            return IsSum(rule.Kind) ? summary.Sum(rule) : summary.Extreme(rule.Kind);
        } else if constexpr (std::is_same_v<decltype(column), const TextColumn&>) {
            if (IsSum(rule.Kind) || column.HasPictures())
                return std::nullopt;
            return ExtremeText(storage.Slots(), column, rule.Kind, records);
        } else {
            return std::nullopt;
        }
    });
}

}  // namespace kwv

#include "library/data/controller/filtering/column_filter.h"

#include "library/data/controller/filtering/column_scan.h"
#include "library/data/values/order.h"
#include "library/data/values/text_order.h"
#include "library/data/values/utf8.h"

#include <bit>

namespace kwv {

namespace {

using Option = TqvFilterCriteriaOption;
using enum FilterComparison;

// The functions below answer, for each slot with a value, the comparison before "not" is applied to it.
using Answers = std::optional<Bits>;

bool AnswerFor(const Variant& value, const PreparedCondition& condition) {
    return condition.Matches(value) == condition.Operator->Expected;
}

// The values that a condition names. None when they aren't as many as its operator needs.
std::optional<Variant::Array> OperandsOf(const PreparedCondition& condition) {
    const FilterComparison comparison = condition.Operator->Comparison;
    if (comparison != Between && comparison != InList)
        return Variant::Array{condition.Value};
    if (!condition.Value.IsArray() || (comparison == Between && condition.Value.ToArray().size() != 2))
        return std::nullopt;
    return condition.Value.ToArray();
}

// ---- numbers ----

std::int64_t NumberOf(Currency cell) { return cell.TenThousandths; }
double NumberOf(DateValue cell) { return cell.Days; }
auto NumberOf(auto cell) { return cell; }

// All cells of a kind, counted in their order. Whatever a condition's value is, the cells that fit lie in one range,
// whose ends are found by bisection. So the rules for comparing values of different kinds aren't repeated here.
template <class Cell>
struct Scale {
    using Number = decltype(NumberOf(Cell()));
    static constexpr bool IsReal = std::is_same_v<Number, double>;
    static constexpr std::int64_t Infinity = 0x7FF0000000000000;
    static constexpr std::int64_t Last = [] {
        if constexpr (IsReal)
            return Infinity;
        else
            return std::is_same_v<Cell, std::uint8_t> ? 1 : std::numeric_limits<Number>::max();
    }();
    static constexpr std::int64_t First = IsReal ? -Infinity : std::is_signed_v<Number> ? -Last - 1 : 0;

    static Number NumberAt(std::int64_t step) {
        if constexpr (IsReal)
            return step < 0 ? -std::bit_cast<double>(-step) : std::bit_cast<double>(step);
        else
            return Number(step);
    }
    static Variant ValueOf(Number number) {
        if constexpr (std::is_same_v<Cell, std::uint8_t>)
            return number != 0;
        else
            return Cell{number};
    }

    // The first step from which on the test holds. None when it never does.
    using Test = std::function<bool(const Variant&)>;
    static std::optional<std::int64_t> FirstWhere(const Test& test) {
        if (!test(ValueOf(NumberAt(Last))))
            return std::nullopt;
        std::int64_t low = First, high = Last;
        while (low < high)
            if (const std::int64_t middle = std::midpoint(low, high); test(ValueOf(NumberAt(middle))))
                high = middle;
            else
                low = middle + 1;
        return low;
    }

    struct Range {
        Number Low, High;
    };
    static void AddRange(std::vector<Range>& ranges, const Test& has_begun, const Test& has_ended) {
        const auto begin = FirstWhere(has_begun), end = FirstWhere(has_ended);
        if (begin && (!end || *begin < *end))
            ranges.push_back({NumberAt(*begin), NumberAt(end ? *end - 1 : Last)});
    }

    // In ascending order.
    static std::vector<Range> RangesOf(const PreparedCondition& condition, const Variant::Array& operands) {
        const auto from = [](const Variant& limit) {
            return [&](const Variant& cell) { return CompareVariants(cell, limit) >= 0; };
        };
        const auto above = [](const Variant& limit) {
            return [&](const Variant& cell) { return CompareVariants(cell, limit) > 0; };
        };
        const auto from_day = [](TDateTime day) { return [=](const Variant& cell) { return cell.ToDouble() >= day; }; };
        std::vector<Range> ranges;
        switch (condition.Operator->Comparison) {
            case Less: AddRange(ranges, [](const Variant&) { return true; }, from(operands[0])); break;
            case Greater: AddRange(ranges, above(operands[0]), [](const Variant&) { return false; }); break;
            case Between:
                AddRange(
                    ranges, [&](const Variant& cell) { return CompareVariants(operands[0], cell) <= 0; },
                    above(operands[1]));
                break;
            case Dates: AddRange(ranges, from_day(condition.Dates.Begin), from_day(condition.Dates.End)); break;
            default:
                for (const Variant& operand : operands)
                    AddRange(ranges, from(operand), above(operand));
        }
        std::ranges::sort(ranges, {}, &Range::Low);
        for (std::size_t i = 1; i < ranges.size(); ++i)  // so that the last one to begin before a number decides
            ranges[i].High = std::max(ranges[i].High, ranges[i - 1].High);
        return ranges;
    }
};

template <class Cell>
Answers Ask(const RecordSlots& slots, const FixedColumn<Cell>& column, const PreparedCondition& condition) {
    using Cells = Scale<Cell>;
    using Number = typename Cells::Number;
    const FilterComparison comparison = condition.Operator->Comparison;
    const auto operands = OperandsOf(condition);
    if (!operands || comparison == Like || (comparison == Dates && !std::is_same_v<Cell, DateValue>))
        return std::nullopt;
    // Among days before 1899 the numbers aren't in the order of time.
    const auto is_early_day = [](const Variant& limit) {
        return (std::is_same_v<Cell, DateValue> || limit.IsDate()) && limit.TryToDate().value_or(0) < 0;
    };
    if (std::ranges::any_of(*operands, is_early_day))
        return std::nullopt;

    bool for_no_number = false;
    if constexpr (Cells::IsReal)
        for_no_number = AnswerFor(Cells::ValueOf(NAN), condition);
    const auto scan = [&, cells = column.Cells().data()](const auto& test) {
        return ScanSlots(slots, [=](int slot) {
            const Number number = NumberOf(cells[slot]);
            return bool(int(test(number)) | int(for_no_number && number != number));
        });
    };
    const auto ranges = Cells::RangesOf(condition, *operands);
    if (ranges.empty())
        return scan([](Number) { return false; });
    if (ranges.size() == 1)
        return scan(
            [range = ranges[0]](Number number) { return int(range.Low <= number) & int(number <= range.High); });
    return scan([&](Number number) {
        const auto* range = ranges.data();
        for (std::size_t count = ranges.size(); count > 1; count -= count / 2)  // a binary search without branches
            range += range[count / 2].Low <= number ? count / 2 : 0;
        return int(range->Low <= number) & int(number <= range->High);
    });
}

// ---- texts ----

// A hash table that is mostly empty, so that a text which isn't in it seldom costs a comparison.
class TextSet {
public:
    explicit TextSet(const std::vector<std::string>& texts) : slots_(std::bit_ceil(32 * texts.size() + 1)) {
        for (const std::string& text : texts)
            slots_[SlotOf(text)] = &text;
    }
    bool Contains(std::string_view text) const { return slots_[SlotOf(text)] != nullptr; }

private:
    std::size_t SlotOf(std::string_view text) const {
        const std::size_t last = slots_.size() - 1;
        std::size_t slot = std::hash<std::string_view>()(text) & last;
        while (slots_[slot] && *slots_[slot] != text)
            slot = (slot + 1) & last;
        return slot;
    }

    std::vector<const std::string*> slots_;
};

// The length and the first bytes turn most texts away, without a branch between them.
auto TestForEquality(std::string_view asked) {
    const std::size_t count = std::min(asked.size(), sizeof(std::uint64_t));
    std::uint64_t head = 0, mask = 0;
    std::memcpy(&head, asked.data(), count);
    std::memset(&mask, 0xFF, count);
    return [=](std::string_view text) {
        return (((qFromUnaligned<quint64>(text.data()) & mask) ^ head) | (text.size() ^ asked.size())) == 0 &&
               text == asked;
    };
}

template <class Test>
Bits ScanTexts(const RecordSlots& slots, const TextColumn& column, const PreparedCondition& condition,
               const Test& test) {
    if (!condition.Rules.Has(Option::CaseInsensitive) && !condition.Rules.Has(Option::SoftNull))
        return ScanSlots(slots, [&](int slot) { return test(column.View(slot)); });
    const bool ignores_case = condition.Rules.Has(Option::CaseInsensitive), for_empty = AnswerFor(QString(), condition);
    UpperCaser upper;
    return ScanSlots(slots, [&](int slot) {
        const std::string_view text = column.View(slot);
        return text.empty() ? for_empty : test(ignores_case ? upper(text) : text);
    });
}

Answers Ask(const RecordSlots& slots, const TextColumn& column, const PreparedCondition& condition) {
    const auto operands = OperandsOf(condition);
    const auto is_text = [](const Variant& value) { return value.IsText() && value.ToString().isValidUtf16(); };
    if (!operands || !std::ranges::all_of(*operands, is_text) || column.HasPictures())
        return std::nullopt;
    std::vector<std::string> asked;
    for (const Variant& operand : *operands)
        asked.push_back(operand.ToString().toStdString());

    using Text = std::string_view;
    const auto scan = [&](const auto& test) { return ScanTexts(slots, column, condition, test); };
    switch (condition.Operator->Comparison) {
        case Equal: return scan(TestForEquality(asked[0]));
        case Less: return scan([&](Text text) { return CompareOrdinal(text, asked[0]) < 0; });
        case Greater: return scan([&](Text text) { return CompareOrdinal(text, asked[0]) > 0; });
        case Between:
            return scan(
                [&](Text text) { return CompareOrdinal(asked[0], text) <= 0 && CompareOrdinal(text, asked[1]) <= 0; });
        case InList: return scan([set = TextSet(asked)](Text text) { return set.Contains(text); });
        case Like:
            return scan([pattern = LikePattern(condition.Value.ToString(), condition.Rules.Wildcards)](Text text) {
                return pattern.Fits(text);
            });
        default: return std::nullopt;
    }
}

// ---- all kinds ----

Answers Ask(const RecordSlots&, const FixedColumn<TimeStamp>&, const PreparedCondition&) { return std::nullopt; }
Answers Ask(const RecordSlots&, const TqvColumn&, const PreparedCondition&) { return std::nullopt; }

Answers AskForBlanks(const RecordSlots& slots, const TqvColumn& column, const FilterRules& rules) {
    if (!rules.Has(Option::SoftNull) || (column.Type.Cells != CellKind::Text && column.Type.Cells != CellKind::Variant))
        return Bits(slots.SlotCount());
    const auto* const texts = dynamic_cast<const TextColumn*>(&column);
    if (!texts || texts->HasPictures())
        return std::nullopt;
    return ScanSlots(slots, [&](int slot) { return texts->View(slot).empty(); });
}

}  // namespace

std::optional<Bits> AskColumn(const TqvDataStorage& storage, const TqvValueDef& def,
                              const PreparedCondition& condition) {
    const TqvColumn* const column = storage.Values(def);
    if (!column)
        return std::nullopt;
    const RecordSlots& slots = storage.Slots();
    const Answers answers = condition.Operator->Comparison == Blank
                                ? AskForBlanks(slots, *column, condition.Rules)
                                : VisitColumn(*column, [&](const auto& own) { return Ask(slots, own, condition); });
    if (!answers)
        return std::nullopt;

    Bits has_value = column->HasValue();
    has_value.Resize(slots.SlotCount());
    Bits fitting = condition.Operator->Expected ? *answers : ~*answers;
    fitting &= has_value;
    if (condition.Matches(Variant::Null()))
        fitting |= ~has_value;
    return ByRecord(slots, std::move(fitting));
}

}  // namespace kwv

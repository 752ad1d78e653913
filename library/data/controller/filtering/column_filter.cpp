#include "library/data/controller/filtering/column_filter.h"

namespace kwv {

namespace {

using Option = TqvFilterCriteriaOption;

constexpr std::int64_t LargestExactWhole = std::int64_t(1) << 53;  // a double holds all whole numbers up to here

// The number as a double, when it says exactly the same.
std::optional<double> ExactNumber(const Variant& value, bool is_date) {
    const bool is_real = value.Type() == Variant::Kind::Double || value.Type() == Variant::Kind::Single;
    const bool is_small = value.IsInteger() && std::abs(value.ToInt64()) <= LargestExactWhole;
    const bool fits = is_date ? value.Type() == Variant::Kind::Date : is_real || is_small;
    if (!fits || std::isnan(value.ToDouble()))
        return std::nullopt;
    return value.ToDouble();
}

template <class Cell>
double NumberOf(Cell cell) {
    return double(cell);
}
double NumberOf(DateValue cell) { return cell.Days; }

// Test(slot) is asked where there is a value, and for_null answers for the others.
template <class Test>
Bits AskAll(const TqvDataStorage& storage, const TqvColumn& column, const PreparedCondition& condition, bool for_null,
            const Test& test) {
    const bool expected = condition.Operator->Expected;
    const bool ignores_null =
        condition.Rules.Has(Option::IgnoreNull) && condition.Operator->Comparison != FilterComparison::Blank;
    const bool answer_for_null = !ignores_null && for_null == expected;
    Bits answers;
    answers.Resize(storage.RecordCount());
    // Without a branch for each answer: it can't be foreseen.
    for (int first = 0; first < answers.Count(); first += Bits::WordSize) {
        std::uint64_t fitting = 0;
        for (int record = first; record < std::min(first + Bits::WordSize, answers.Count()); ++record) {
            const int slot = storage.Slots()[record];
            const bool fits = column.HasValue()[slot] ? test(slot) == expected : answer_for_null;
            fitting |= std::uint64_t(fits) << (record - first);
        }
        for (; fitting != 0; fitting &= fitting - 1)
            answers.Set(first + std::countr_zero(fitting), true);
    }
    return answers;
}

template <class Cell>
std::optional<Bits> AskNumbers(const TqvDataStorage& storage, const FixedColumn<Cell>& column,
                               const PreparedCondition& condition) {
    constexpr bool IsDate = std::is_same_v<Cell, DateValue>;
    const auto cells = column.Cells();
    const auto ask = [&](bool for_null, const auto& test) {
        return AskAll(storage, column, condition, for_null,
                      [&](int slot) { return test(NumberOf(cells[std::size_t(slot)])); });
    };

    const FilterComparison comparison = condition.Operator->Comparison;
    if (IsDate && comparison == FilterComparison::Dates)
        return ask(false, [&](double value) { return condition.Dates.Contains(value); });
    if (comparison == FilterComparison::Between) {
        const auto& limits = condition.Value.IsArray() ? condition.Value.ToArray() : Variant::Array();
        const auto low = limits.size() == 2 ? ExactNumber(limits[0], IsDate) : std::nullopt;
        const auto high = limits.size() == 2 ? ExactNumber(limits[1], IsDate) : std::nullopt;
        if (!low || !high)
            return std::nullopt;
        return ask(false, [&](double value) { return *low <= value && value <= *high; });
    }

    const auto asked = ExactNumber(condition.Value, IsDate);
    if (!asked)
        return std::nullopt;
    switch (comparison) {
        case FilterComparison::Equal: return ask(false, [&](double value) { return value == *asked; });
        case FilterComparison::Less:  // Null comes before all numbers, and what is none behind them
            return ask(true, [&](double value) { return value < *asked; });
        case FilterComparison::Greater: return ask(false, [&](double value) { return !(value <= *asked); });
        default: return std::nullopt;
    }
}

std::optional<Bits> AskTexts(const TqvDataStorage& storage, const TextColumn& column,
                             const PreparedCondition& condition) {
    const bool is_plain = condition.Value.IsText() && !condition.Rules.Has(Option::CaseInsensitive) &&
                          !condition.Rules.Has(Option::SoftNull);
    if (!is_plain)
        return std::nullopt;
    const QString asked = condition.Value.ToString();
    if (condition.Operator->Comparison == FilterComparison::Like) {
        const LikePattern pattern(asked, condition.Rules.Wildcards);
        return AskAll(storage, column, condition, pattern.Fits({}),
                      [&](int slot) { return pattern.Fits(column.View(slot)); });
    }
    if (condition.Operator->Comparison != FilterComparison::Equal || !column.IsAscii())
        return std::nullopt;
    return AskAll(storage, column, condition, false,
                  [&, text = asked.toStdString()](int slot) { return column.View(slot) == text; });
}

}  // namespace

std::optional<Bits> AskColumn(const TqvDataStorage& storage, const TqvValueDef& def,
                              const PreparedCondition& condition) {
    const TqvColumn* const column = storage.Values(def);
    if (!column)
        return std::nullopt;
    switch (def.Type.Cells) {
        case CellKind::Int16:
            return AskNumbers(storage, static_cast<const FixedColumn<std::int16_t>&>(*column), condition);
        case CellKind::UInt16:
            return AskNumbers(storage, static_cast<const FixedColumn<std::uint16_t>&>(*column), condition);
        case CellKind::Int32:
            return AskNumbers(storage, static_cast<const FixedColumn<std::int32_t>&>(*column), condition);
        case CellKind::Double: return AskNumbers(storage, static_cast<const FixedColumn<double>&>(*column), condition);
        case CellKind::Date: return AskNumbers(storage, static_cast<const FixedColumn<DateValue>&>(*column), condition);
        case CellKind::Text: return AskTexts(storage, static_cast<const TextColumn&>(*column), condition);
        default: return std::nullopt;
    }
}

}  // namespace kwv

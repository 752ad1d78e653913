#include "library/grid/filter/grid_filter_value_list.h"

#include "library/data/controller/filtering/data_filter.h"
#include "library/data/values/order.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/dates/date_ranges.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/grid_strings.h"

#include <set>

namespace kwv {

namespace {

using Kind = FilterValueKind;
using Operator = TqvFilterOperatorKind;

struct RelativeEntry {
    TqvGridDateTimeFilter OfferedWith;
    Operator Asks;
    StringOf<GridStrings> Text;
};

using enum TqvGridDateTimeFilter;
// clang-format off
constexpr RelativeEntry RelativeEntries[] = {
    {RelativeDays,       Operator::Yesterday,    "sqvGridYesterday"},
    {RelativeDays,       Operator::Today,        "sqvGridToday"},
    {RelativeDays,       Operator::Tomorrow,     "sqvGridTomorrow"},
    {RelativeDayPeriods, Operator::Last30Days,   "sqvGridLast30Days"},
    {RelativeDayPeriods, Operator::Last14Days,   "sqvGridLast14Days"},
    {RelativeDayPeriods, Operator::Last7Days,    "sqvGridLast7Days"},
    {RelativeDayPeriods, Operator::Next7Days,    "sqvGridNext7Days"},
    {RelativeDayPeriods, Operator::Next14Days,   "sqvGridNext14Days"},
    {RelativeDayPeriods, Operator::Next30Days,   "sqvGridNext30Days"},
    {RelativeWeeks,      Operator::LastTwoWeeks, "sqvGridLastTwoWeeks"},
    {RelativeWeeks,      Operator::LastWeek,     "sqvGridLastWeek"},
    {RelativeWeeks,      Operator::ThisWeek,     "sqvGridThisWeek"},
    {RelativeWeeks,      Operator::NextWeek,     "sqvGridNextWeek"},
    {RelativeWeeks,      Operator::NextTwoWeeks, "sqvGridNextTwoWeeks"},
    {RelativeMonths,     Operator::LastMonth,    "sqvGridLastMonth"},
    {RelativeMonths,     Operator::ThisMonth,    "sqvGridThisMonth"},
    {RelativeMonths,     Operator::NextMonth,    "sqvGridNextMonth"},
    {RelativeYears,      Operator::LastYear,     "sqvGridLastYear"},
    {RelativeYears,      Operator::ThisYear,     "sqvGridThisYear"},
    {RelativeYears,      Operator::NextYear,     "sqvGridNextYear"},
    {PastFuture,         Operator::Past,         "sqvGridPast"},
    {PastFuture,         Operator::Future,       "sqvGridFuture"},
};
// clang-format on

}  // namespace

// --- loading

void TqvGridFilterValueList::LoadItemValues(TqvCustomGridTableItem& item, TqvGridFilterValuesOptions options) {
    item.DataBinding().GetFilterCriteria().LoadValues(*this, item.Index(), options.SortByText, options.FilteredOnly);
    if (item.UsesRelativeDateFilters())
        AddRelativeDateEntries(item);
    if (item.UsesFilteringDateRanges())
        AddItemDateRangeEntries(item);
}

void TqvGridFilterValueList::AddRelativeDateEntries(const TqvCustomGridTableItem& item) {
    std::vector<TqvFilterValueItem> added;
    for (const RelativeEntry& entry : RelativeEntries)
        if (item.GetDateTimeHandlingFilters().testFlag(entry.OfferedWith))
            added.push_back({Kind::Dates, int(entry.Asks), GridString(entry.Text)});
    added.push_back({Kind::Separator, Variant::Null(), {}});
    AddSpecialEntries(added);
}

void TqvGridFilterValueList::AddItemDateRangeEntries(TqvCustomGridTableItem& item) {
    item.InitFilteringDateRanges();
    const TqvGridDateRanges& ranges = item.FilteringDateRanges();
    for (int index = 0; item.GridView() && index < ranges.Count(); ++index)
        AddDateRangeEntries(ranges.Item(index), item.CanIgnoreTimeForFiltering());
}

void TqvGridFilterValueList::AddDateRangeEntries(const TqvCustomGridDateRange& range, bool ignore_time) {
    const auto is_less = [](const Variant& a, const Variant& b) { return CompareVariants(a, b) < 0; };
    std::set<Variant, decltype(is_less)> known;
    std::vector<TqvFilterValueItem> added;
    for (const TqvFilterValueItem& entry : Entries()) {
        if (entry.Kind == Kind::Dates)
            known.insert(entry.Value);
        const std::optional<TDateTime> date = entry.Kind == Kind::Value ? entry.Value.TryToDate() : std::nullopt;
        if (!date || !range.IncludesDate(*date))
            continue;
        if (const auto [value, is_new] = known.insert(range.GetFilterValue(*date, ignore_time)); is_new)
            added.push_back({Kind::Dates, *value, range.GetRangeText(*date)});
    }
    AddSpecialEntries(added);
}

// --- finding

bool TqvGridFilterValueList::IsDateOperator(TqvFilterOperatorKind kind) const {
    return kind >= Operator::Yesterday && kind <= Operator::Future;
}

int TqvGridFilterValueList::GetEntryIndexForCondition(const TqvFilterCriteriaItem* condition) const {
    const int usual = TqvFilterValueList::GetEntryIndexForCondition(condition);
    if (!condition || (usual >= 0 && Entries()[std::size_t(usual)].Kind != Kind::Custom))
        return usual;
    const Operator asks = condition->OperatorKind();
    int found = -1;
    if (IsDateOperator(asks))
        found = FindKindEntry(Kind::Dates, int(asks));
    else if (asks == Operator::Between && condition->Value().IsArray())
        found = FindKindEntry(Kind::Dates, condition->Value());
    else if (asks == Operator::Equal && SortByDisplayText && !condition->Value().IsNull())
        found = FindKindEntry(Kind::Value, condition->Value());  // the condition may show another text than the entry
    return found >= 0 ? found : usual;
}

// --- the values chosen last

bool TqvGridFilterMRUValueItem::operator==(const TqvGridFilterMRUValueItem& other) const {
    return CompareVariants(Value, other.Value) == 0;
}

void TqvGridFilterMRUValueItems::AddEntriesTo(TqvFilterValueList& list) const {
    for (const TqvGridFilterMRUValueItem& item : Items())
        list.AddEntry(Kind::Recent, item.Value, item.DisplayText);
}

}  // namespace kwv

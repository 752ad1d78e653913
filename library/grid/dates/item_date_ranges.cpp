// Which ranges of dates an item has, and how they come to stand in for its values when records are sorted, grouped and
// filtered.
#include "library/editors/description/edit_properties.h"
#include "library/grid/data/item_data_binding.h"
#include "library/grid/data/view_data.h"
#include "library/grid/dates/date_ranges.h"
#include "library/grid/options/date_time_handling.h"
#include "library/grid/table/custom_table_view.h"
#include "platform/values/dates.h"

namespace kwv {

namespace {

using enum TqvGridDataOperation;

constexpr TqvGridDateTimeFilters RangeFilters = TqvGridDateTimeFilter::Months | TqvGridDateTimeFilter::Years;

struct PlacedDate {
    TDateTime Date;
    const TqvCustomGridDateRange* Range;  // null when it lies in none
};

PlacedDate PlaceInGroup(const TqvCustomGridTableItem& item, const Variant& value) {
    const TqvGridDateRanges& ranges = item.GroupingDateRanges();
    const TDateTime date = ranges.AnyUsesTime() ? value.ToDate() : DateOf(value.ToDate());
    return {date, ranges.FindRange(date)};
}

bool IsBlank(const Variant& value) { return value.IsNull() || value.IsEmpty(); }

TqvGridDataOperation OperationOf(SortPurpose purpose) { return purpose == SortPurpose::Sorting ? Sorting : Grouping; }

// Null for a field that the data controller keeps for itself. The items of a released view may go before its records.
const TqvCustomGridTableItem* ItemOf(const TqvCustomGridTableView& view, const TqvCustomDataField& field) {
    return view.IsReleased() ? nullptr : static_cast<const TqvCustomGridTableItem*>(field.Item());
}

}  // namespace

// --- the item's two lists

std::unique_ptr<TqvGridFilteringDateRanges> TqvCustomGridTableItem::CreateFilteringDateRanges() {
    return std::make_unique<TqvGridFilteringDateRanges>();
}

std::unique_ptr<TqvGridGroupingDateRanges> TqvCustomGridTableItem::CreateGroupingDateRanges() {
    return std::make_unique<TqvGridGroupingDateRanges>();
}

bool TqvCustomGridTableItem::HasDates() const {
    const TqvValueType* const type = HasField() && data_binding_ ? data_binding_->ValueTypeClass() : nullptr;
    return type && type->IsDateTimeType();
}

TqvGridDateTimeFilters TqvCustomGridTableItem::GetDateTimeHandlingFilters() const {
    return view_ ? view_->DateTimeHandling().Filters() : TqvGridDateTimeFilters();
}

bool TqvCustomGridTableItem::UsesRelativeDateFilters() const {
    return HasDates() && (GetDateTimeHandlingFilters() & ~RangeFilters);
}

bool TqvCustomGridTableItem::UsesFilteringDateRanges() const {
    return HasDates() && ((GetDateTimeHandlingFilters() & RangeFilters) || OnInitFilteringDateRanges ||
                          view_->OnInitFilteringDateRanges);
}

bool TqvCustomGridTableItem::UsesGroupingDateRanges() const {
    return !grouping_date_ranges_->HasNoRanges() && HasDates();
}

void TqvCustomGridTableItem::InitFilteringDateRanges() {
    if (!view_)
        return;
    filtering_date_ranges_->PrepareForFilters(view_->DateTimeHandling(), GetDateTimeHandlingFilters());
    DoInitFilteringDateRanges();
}

void TqvCustomGridTableItem::InitGroupingDateRanges() {
    if (!view_)
        return;
    grouping_date_ranges_->PrepareForGrouping(view_->DateTimeHandling(), GetEffectiveDateTimeGrouping());
    DoInitGroupingDateRanges();
}

void TqvCustomGridTableItem::CheckGroupingDateRanges() {
    if (!HasDates())
        return;
    const bool is_new_day = UsesGroupingDateRanges() && grouping_date_ranges_->Today() != Today();
    if (is_new_day || OnInitGroupingDateRanges || view_->OnInitGroupingDateRanges)
        InitGroupingDateRanges();
}

void TqvCustomGridTableItem::DoInitFilteringDateRanges() {
    if (view_)
        view_->FireInitFilteringDateRanges(*this, *filtering_date_ranges_);
    CallHandler(OnInitFilteringDateRanges, *this, *filtering_date_ranges_);
}

void TqvCustomGridTableItem::DoInitGroupingDateRanges() {
    if (view_)
        view_->FireInitGroupingDateRanges(*this, *grouping_date_ranges_);
    CallHandler(OnInitGroupingDateRanges, *this, *grouping_date_ranges_);
}

void TqvCustomGridTableView::FireInitFilteringDateRanges(TqvCustomGridTableItem& item, TqvGridDateRanges& ranges) {
    if (!IsReleased())
        CallHandler(OnInitFilteringDateRanges, item, ranges);
}

void TqvCustomGridTableView::FireInitGroupingDateRanges(TqvCustomGridTableItem& item, TqvGridDateRanges& ranges) {
    if (!IsReleased())
        CallHandler(OnInitGroupingDateRanges, item, ranges);
}

void TqvCustomGridTableView::NotifyGroupingChanging() {
    for (const auto& item : GridItemList::LinksTo(Items()))
        if (item)
            item->CheckGroupingDateRanges();
}

// --- what stands in for a date

// A grouped item is sorted by its ranges, so that all dates of a group stand together.
bool TqvCustomGridTableViewData::HasCustomDataHandling(const TqvCustomGridTableItem& item,
                                                       TqvGridDataOperation operation) const {
    if (operation == Filtering)
        return item.CanIgnoreTimeForFiltering();
    if (!item.UsesGroupingDateRanges())
        return false;
    return operation == Grouping || item.GroupIndex() >= 0;
}

Variant TqvCustomGridTableViewData::PrepareValue(const TqvCustomGridTableItem& item, const Variant& value,
                                                 TqvGridDataOperation operation) const {
    if (IsBlank(value))
        return value;
    if (operation == Filtering)
        return DateValue{DateOf(value.ToDate())};
    const auto [date, range] = PlaceInGroup(item, value);
    if (!range)
        return DateValue{date};
    const bool as_group = operation == Grouping || range->SortsByTime();  // the time is for the records in a group
    return as_group ? range->GetGroupValue(date) : range->GetSortValue(date);
}

QString TqvCustomGridTableViewData::GetGroupOrFilterDisplayText(int record, TqvCustomGridTableItem& item,
                                                                TqvGridDataOperation operation) const {
    const Variant value = DataController().GetValue(record, item.Index());
    if (operation == Grouping && !IsBlank(value))
        if (const auto [date, range] = PlaceInGroup(item, value); range)
            if (QString text = range->GetRangeText(date); !text.isEmpty())
                return text;
    const Variant shown = PrepareValue(item, value, operation);
    const TqvCustomEditProperties* const properties = item.GetPropertiesForRecordIndex(record);
    return properties ? properties->ComposeDisplayText(shown) : IsBlank(shown) ? QString() : shown.ToString();
}

// --- the data controller's questions

bool TqvGridDataController::HasSortingValue(const TqvCustomDataField& field, SortPurpose purpose) const {
    const TqvCustomGridTableItem* const item = ItemOf(view_, field);
    if (!item || !view_.ViewData().HasCustomDataHandling(*item, OperationOf(purpose)))
        return false;
    return purpose != SortPurpose::InsideGroup || item->GroupingDateRanges().AnySortsByTime();
}

Variant TqvGridDataController::GetSortingValue(int record, const TqvCustomDataField& field, SortPurpose purpose) const {
    const Variant value = TqvDataController::GetSortingValue(record, field, purpose);
    if (!HasSortingValue(field, purpose))
        return value;
    const TqvCustomGridTableItem& item = *ItemOf(view_, field);
    if (purpose != SortPurpose::InsideGroup)
        return view_.ViewData().PrepareValue(item, value, OperationOf(purpose));
    const TqvCustomGridDateRange* const range = IsBlank(value) ? nullptr : PlaceInGroup(item, value).Range;
    return range && range->SortsByTime() ? range->GetSortValue(value.ToDate()) : value;
}

bool TqvGridDataController::HasFilterValue(const TqvCustomDataField& field) const {
    const TqvCustomGridTableItem* const item = ItemOf(view_, field);
    return item && view_.ViewData().HasCustomDataHandling(*item, Filtering);
}

Variant TqvGridDataController::GetFilterRecordValue(int record, const TqvCustomDataField& field) const {
    const Variant value = TqvDataController::GetFilterRecordValue(record, field);
    if (!value.IsDate() || !HasFilterValue(field))
        return value;
    return view_.ViewData().PrepareValue(*ItemOf(view_, field), value, Filtering);
}

QString TqvGridDataController::GetFilterDisplayText(int record, int item) const {
    TqvCustomGridTableItem* const filtered = FindItem(item);
    if (!filtered || !view_.ViewData().HasCustomDataHandling(*filtered, Filtering))
        return TqvDataController::GetFilterDisplayText(record, item);
    return view_.ViewData().GetGroupOrFilterDisplayText(record, *filtered, Filtering);
}

}  // namespace kwv

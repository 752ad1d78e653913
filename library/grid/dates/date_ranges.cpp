#include "library/grid/dates/date_ranges.h"

#include "library/data/dates/date_arithmetic.h"
#include "library/grid/options/date_time_handling.h"
#include "library/grid/view/grid_strings.h"

namespace kwv {

namespace {

// So many units from the one that today lies in.
struct RelativeSpan {
    DateSpan::Units Unit;
    int Offset;
    StringOf<GridStrings> Text;
};

// In the order of their kinds.
// clang-format off
constexpr RelativeSpan RelativeSpans[] = {
    {DateSpan::Days,   -1, "sqvGridYesterday"},
    {DateSpan::Days,    0, "sqvGridToday"},
    {DateSpan::Days,    1, "sqvGridTomorrow"},
    {DateSpan::Weeks,  -1, "sqvGridLastWeek"},
    {DateSpan::Weeks,   0, "sqvGridThisWeek"},
    {DateSpan::Weeks,   1, "sqvGridNextWeek"},
    {DateSpan::Months, -1, "sqvGridLastMonth"},
    {DateSpan::Months,  0, "sqvGridThisMonth"},
    {DateSpan::Months,  1, "sqvGridNextMonth"},
    {DateSpan::Years,  -1, "sqvGridLastYear"},
    {DateSpan::Years,   0, "sqvGridThisYear"},
    {DateSpan::Years,   1, "sqvGridNextYear"},
};
// clang-format on
static_assert(std::size(RelativeSpans) == TqvGridRelativeDateRange::KindCount);

QString FormatOrNothing(const QString& format, TDateTime date) {
    return format.isEmpty() ? QString() : FormatDateTime(format, date);
}

Variant Between(TDateTime first_day, TDateTime last_day, bool ignore_time) {
    return Variant::Array{DateValue{first_day}, DateValue{ignore_time ? last_day : EndOfDay(last_day)}};
}

}  // namespace

// --- the ranges

Variant TqvCustomGridDateRange::GetSortValue(TDateTime date) const {
    return SortsByTime() ? DateValue{TimeOf(date)} : GetGroupValue(date);
}

QString TqvGridHourRange::GetRangeText(TDateTime date) const {
    return FormatOrNothing(Container()->DateTimeHandling().GetHourFormat(), GetGroupValue(date).ToDate());
}

Variant TqvGridHourRange::GetGroupValue(TDateTime date) const {
    return DateValue{EncodeTime(DecodeTime(date).Hour, 0, 0, 0)};
}

QString TqvGridDayRange::GetRangeText(TDateTime date) const {
    return FormatOrNothing(Container()->DateTimeHandling().GetDateFormat(), date);
}

Variant TqvGridDayRange::GetGroupValue(TDateTime date) const { return DateValue{DateOf(date)}; }

QString TqvGridMonthRange::GetRangeText(TDateTime date) const {
    return FormatDateTime(Container()->DateTimeHandling().GetMonthFormat(), date);
}

Variant TqvGridMonthRange::GetGroupValue(TDateTime date) const { return DateValue{GetMonthStart(date)}; }

Variant TqvGridMonthRange::GetFilterValue(TDateTime date, bool ignore_time) const {
    return Between(GetMonthStart(date), GetMonthEnd(date), ignore_time);
}

QString TqvGridYearRange::GetRangeText(TDateTime date) const {
    return FormatDateTime(Container()->DateTimeHandling().GetYearFormat(), date);
}

Variant TqvGridYearRange::GetGroupValue(TDateTime date) const { return DateValue{GetYearStart(date)}; }

Variant TqvGridYearRange::GetFilterValue(TDateTime date, bool ignore_time) const {
    return Between(GetYearStart(date), GetYearEnd(date), ignore_time);
}

const DateRange& TqvGridRelativeDateRange::Days() const {
    const auto& [unit, offset, text] = RelativeSpans[kind_];
    if (const TDateTime today = Container()->Today(); today_ != today) {
        days_ = RangeOf({unit, offset, offset + 1}, today);
        today_ = today;
    }
    return days_;
}

QString TqvGridRelativeDateRange::GetRangeText(TDateTime) const { return GridString(RelativeSpans[kind_].Text); }

// A day, a week, a month and a year may all begin on the same day. A fraction keeps their groups apart.
Variant TqvGridRelativeDateRange::GetGroupValue(TDateTime) const {
    constexpr double Fractions[] = {0, 0.1, 0.2, 0.3};
    const DateSpan::Units unit = RelativeSpans[kind_].Unit;
    return unit == DateSpan::Days ? DateValue{Days().Begin} : Variant(Days().Begin + Fractions[unit]);
}

// --- the lists

void TqvGridDateRanges::Prepare(const TqvCustomGridTableDateTimeHandling& options) {
    options_ = &options;
    RefreshReferenceDates();
    Clear();
}

void TqvGridDateRanges::RefreshReferenceDates() { today_ = kwv::Today(); }
TDateTime TqvGridDateRanges::StartOfThisWeek() const { return GetWeekStart(today_); }
int TqvGridDateRanges::ThisYear() const { return DecodeDate(today_).Year; }
int TqvGridDateRanges::ThisMonth() const { return DecodeDate(today_).Month; }
int TqvGridDateRanges::ThisDay() const { return DecodeDate(today_).Day; }
int TqvGridDateRanges::ThisMonthNumber() const { return DateToMonthIndex(today_); }

TqvCustomGridDateRange& TqvGridDateRanges::Item(int index) const {
    CheckListIndex(index, Count());
    return *ranges_[std::size_t(index)];
}

void TqvGridDateRanges::Insert(int index, std::unique_ptr<TqvCustomGridDateRange> range) {
    CheckListIndex(index, Count() + 1);
    range->container_ = this;
    ranges_.insert(ranges_.begin() + index, std::move(range));
}

void TqvGridDateRanges::Remove(const TqvCustomGridDateRange& range) {
    std::erase_if(ranges_, [&](const auto& own) { return own.get() == &range; });
}

const TqvCustomGridDateRange* TqvGridDateRanges::FindRange(TDateTime date) const {
    const auto found = std::ranges::find_if(ranges_, [date](const auto& range) { return range->IncludesDate(date); });
    return found == ranges_.end() ? nullptr : found->get();
}

bool TqvGridDateRanges::AnySortsByTime() const {
    return std::ranges::any_of(ranges_, &TqvCustomGridDateRange::SortsByTime);
}

bool TqvGridDateRanges::AnyUsesTime() const { return std::ranges::any_of(ranges_, &TqvCustomGridDateRange::UsesTime); }

void TqvGridFilteringDateRanges::PrepareForFilters(const TqvCustomGridTableDateTimeHandling& options,
                                                   TqvGridDateTimeFilters filters) {
    Prepare(options);
    if (filters.testFlag(TqvGridDateTimeFilter::Years))
        Add(std::make_unique<TqvGridYearRange>());
    if (filters.testFlag(TqvGridDateTimeFilter::Months))
        Add(std::make_unique<TqvGridMonthRange>());
}

void TqvGridGroupingDateRanges::PrepareForGrouping(const TqvCustomGridTableDateTimeHandling& options,
                                                   TqvGridDateTimeGrouping grouping) {
    using enum TqvGridDateTimeGrouping;
    Prepare(options);
    switch (grouping) {
        case RelativeToToday:
            for (int kind = 0; kind < TqvGridRelativeDateRange::KindCount; ++kind)
                Add(std::make_unique<TqvGridRelativeDateRange>(TqvGridRelativeDateRange::Kinds(kind)));
            return;
        case ByHour: return Add(std::make_unique<TqvGridHourRange>());
        case ByDate: return Add(std::make_unique<TqvGridDayRange>());
        case ByMonth: return Add(std::make_unique<TqvGridMonthRange>());
        case ByYear: return Add(std::make_unique<TqvGridYearRange>());
        default: return;
    }
}

}  // namespace kwv

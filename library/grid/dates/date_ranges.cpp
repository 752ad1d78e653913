#include "library/grid/dates/date_ranges.h"

#include "library/data/dates/date_arithmetic.h"
#include "library/data/filter/date_span.h"
#include "library/grid/options/date_time_handling.h"
#include "library/grid/view/grid_strings.h"

namespace kwv {

namespace {

// One day, week, month or year, so many from the one that today lies in.
struct RelativeSpan {
    DateSpan::Units Unit;
    int Offset;
    StringOf<GridStrings> Text;
};

// The first that includes a date gets it, so the narrow ones come first.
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

class RelativeRange : public TqvCustomGridDateRange {
public:
    RelativeRange(const RelativeSpan& span, TDateTime today)
        : span_(span), days_(RangeOf({span.Unit, span.Offset, span.Offset + 1}, today)) {}

    bool IncludesDate(TDateTime date) const override { return days_.Contains(date); }
    QString GetRangeText(TDateTime) const override { return GridString(span_.Text); }

    // A day, a week, a month and a year may all begin on the same day. A fraction keeps their groups apart.
    Variant GetGroupValue(TDateTime) const override {
        constexpr double Fractions[] = {0, 0.1, 0.2, 0.3};
        return span_.Unit == DateSpan::Days ? DateValue{days_.Begin} : Variant(days_.Begin + Fractions[span_.Unit]);
    }

private:
    const RelativeSpan& span_;
    const DateRange days_;
};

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
            for (const RelativeSpan& span : RelativeSpans)
                Add(std::make_unique<RelativeRange>(span, Today()));
            return;
        case ByHour: return Add(std::make_unique<TqvGridHourRange>());
        case ByDate: return Add(std::make_unique<TqvGridDayRange>());
        case ByMonth: return Add(std::make_unique<TqvGridMonthRange>());
        case ByYear: return Add(std::make_unique<TqvGridYearRange>());
        default: return;
    }
}

}  // namespace kwv

// Dates are grouped and filtered by the ranges that they lie in: the hour, the month, "Last week". An item has one list
// of ranges for each of the two, and an application may add its own in OnInitGroupingDateRanges and
// OnInitFilteringDateRanges:
//
//     ranges.Insert(0, std::make_unique<Weekends>());
#pragma once

#include "library/data/filter/date_span.h"
#include "library/grid/options/date_time_kinds.h"
#include "platform/values/variant.h"

#include <memory>
#include <vector>

namespace kwv {

class TqvCustomGridTableDateTimeHandling;
class TqvGridDateRanges;

// One object may stand for many spans of time, as that for months does. Each operation is told a date that lies in one.
class TqvCustomGridDateRange {
public:
    virtual ~TqvCustomGridDateRange() = default;

    // The list in which it stands. It has one whenever it is asked.
    const TqvGridDateRanges* Container() const { return container_; }

    virtual bool IncludesDate(TDateTime date) const = 0;
    // With an empty text a group shows the date as its cells do.
    virtual QString GetRangeText(TDateTime date) const = 0;
    // Dates with the same answer make one group.
    virtual Variant GetGroupValue(TDateTime date) const = 0;
    virtual Variant GetSortValue(TDateTime date) const;
    // What a condition for the range holds: [first, last] makes it a "between".
    virtual Variant GetFilterValue(TDateTime date, bool /*ignore_time*/) const { return GetGroupValue(date); }

    // Whether records stand in the order of their time of day, whatever the day.
    virtual bool SortsByTime() const { return false; }
    // Unless a range of the list answers true, grouping gives all of them days without a time.
    virtual bool UsesTime() const { return SortsByTime(); }

private:
    friend class TqvGridDateRanges;
    const TqvGridDateRanges* container_ = nullptr;
};

// The same hour of all days.
class TqvGridHourRange : public TqvCustomGridDateRange {
public:
    bool IncludesDate(TDateTime) const override { return true; }
    QString GetRangeText(TDateTime date) const override;
    Variant GetGroupValue(TDateTime date) const override;
    bool SortsByTime() const override { return true; }
};

class TqvGridDayRange : public TqvCustomGridDateRange {
public:
    bool IncludesDate(TDateTime) const override { return true; }
    QString GetRangeText(TDateTime date) const override;
    Variant GetGroupValue(TDateTime date) const override;
};

class TqvGridMonthRange : public TqvCustomGridDateRange {
public:
    bool IncludesDate(TDateTime) const override { return true; }
    QString GetRangeText(TDateTime date) const override;
    Variant GetGroupValue(TDateTime date) const override;
    Variant GetFilterValue(TDateTime date, bool ignore_time) const override;
};

class TqvGridYearRange : public TqvCustomGridDateRange {
public:
    bool IncludesDate(TDateTime) const override { return true; }
    QString GetRangeText(TDateTime date) const override;
    Variant GetGroupValue(TDateTime date) const override;
    Variant GetFilterValue(TDateTime date, bool ignore_time) const override;
};

// One day, week, month or year around the day on which its list was prepared.
class TqvGridRelativeDateRange : public TqvCustomGridDateRange {
public:
    // The narrow ones come first, since the first range that includes a date gets it.
    // clang-format off
    enum Kinds : std::uint8_t {
        Yesterday, Today,     Tomorrow,
        LastWeek,  ThisWeek,  NextWeek,
        LastMonth, ThisMonth, NextMonth,
        LastYear,  ThisYear,  NextYear,
    };
    // clang-format on
    static constexpr int KindCount = NextYear + 1;
    explicit TqvGridRelativeDateRange(Kinds kind) : kind_(kind) {}

    bool IncludesDate(TDateTime date) const override { return Days().Contains(date); }
    QString GetRangeText(TDateTime date) const override;
    Variant GetGroupValue(TDateTime date) const override;

private:
    const DateRange& Days() const;

    const Kinds kind_;
    mutable DateRange days_;
    mutable std::optional<TDateTime> today_;  // for which the days have been worked out
};

template <TqvGridRelativeDateRange::Kinds kind>
struct TqvGridRelativeDateRangeOf : TqvGridRelativeDateRange {
    TqvGridRelativeDateRangeOf() : TqvGridRelativeDateRange(kind) {}
};
using TqvGridYesterdayRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::Yesterday>;
using TqvGridTodayRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::Today>;
using TqvGridTomorrowRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::Tomorrow>;
using TqvGridLastWeekRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::LastWeek>;
using TqvGridThisWeekRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::ThisWeek>;
using TqvGridNextWeekRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::NextWeek>;
using TqvGridLastMonthRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::LastMonth>;
using TqvGridThisMonthRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::ThisMonth>;
using TqvGridNextMonthRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::NextMonth>;
using TqvGridLastYearRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::LastYear>;
using TqvGridThisYearRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::ThisYear>;
using TqvGridNextYearRange = TqvGridRelativeDateRangeOf<TqvGridRelativeDateRange::NextYear>;

class TqvGridDateRanges {
public:
    TqvGridDateRanges() = default;
    virtual ~TqvGridDateRanges() = default;
    TqvGridDateRanges(const TqvGridDateRanges&) = delete;
    TqvGridDateRanges& operator=(const TqvGridDateRanges&) = delete;

    // Empties the list, and takes the present day for today.
    virtual void Prepare(const TqvCustomGridTableDateTimeHandling& options);
    // The formats of the ranges' texts. Only a prepared list has them.
    const TqvCustomGridTableDateTimeHandling& DateTimeHandling() const { return *options_; }

    // --- the day of the last preparation, for ranges that are relative to it
    TDateTime Today() const { return today_; }
    TDateTime StartOfThisWeek() const;
    int ThisYear() const;
    int ThisMonth() const;
    int ThisDay() const;
    // It counts the months of all years.
    int ThisMonthNumber() const;

    // --- the ranges. An index that doesn't exist is an EListError.
    int Count() const { return int(ranges_.size()); }
    bool HasNoRanges() const { return ranges_.empty(); }
    TqvCustomGridDateRange& Item(int index) const;
    void Add(std::unique_ptr<TqvCustomGridDateRange> range) { Insert(Count(), std::move(range)); }
    void Insert(int index, std::unique_ptr<TqvCustomGridDateRange> range);
    void Remove(const TqvCustomGridDateRange& range);
    void Clear() { ranges_.clear(); }

    // The first that includes the date, or null.
    const TqvCustomGridDateRange* FindRange(TDateTime date) const;
    bool AnySortsByTime() const;
    bool AnyUsesTime() const;

protected:
    virtual void RefreshReferenceDates();

private:
    std::vector<std::unique_ptr<TqvCustomGridDateRange>> ranges_;
    const TqvCustomGridTableDateTimeHandling* options_ = nullptr;
    TDateTime today_ = 0;
};

class TqvGridFilteringDateRanges : public TqvGridDateRanges {
public:
    // Years and then months, as far as the set has them. Its relative members are no ranges but operators.
    virtual void PrepareForFilters(const TqvCustomGridTableDateTimeHandling& options, TqvGridDateTimeFilters filters);
};

class TqvGridGroupingDateRanges : public TqvGridDateRanges {
public:
    virtual void PrepareForGrouping(const TqvCustomGridTableDateTimeHandling& options,
                                    TqvGridDateTimeGrouping grouping);
};

}  // namespace kwv

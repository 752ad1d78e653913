// How a table view groups and filters dates, and how it writes their ranges.
#pragma once

#include "library/grid/options/date_time_kinds.h"
#include "library/grid/view/grid_options.h"

namespace kwv {

class TqvCustomGridTableDateTimeHandling : public TqvCustomGridOptions {
public:
    using TqvCustomGridOptions::TqvCustomGridOptions;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }

    TqvGridDateTimeFilters Filters() const { return filters_; }
    void SetFilters(TqvGridDateTimeFilters value) { Change(filters_, value, TqvViewChangeKind::Properties); }
    // Default is taken as ByDateAndTime.
    TqvGridDateTimeGrouping Grouping() const { return grouping_; }
    void SetGrouping(TqvGridDateTimeGrouping value);
    bool IgnoreTimeForFiltering() const { return ignore_time_for_filtering_; }
    void SetIgnoreTimeForFiltering(bool value);

    // --- formats. Each may be empty.
    const QString& DateFormat() const { return date_format_; }
    void SetDateFormat(const QString& value) { Change(date_format_, value, TqvViewChangeKind::Size); }
    const QString& HourFormat() const { return hour_format_; }
    void SetHourFormat(const QString& value) { Change(hour_format_, value, TqvViewChangeKind::Size); }
    const QString& MonthFormat() const { return month_format_; }
    void SetMonthFormat(const QString& value) { Change(month_format_, value, TqvViewChangeKind::Size); }
    const QString& YearFormat() const { return year_format_; }
    void SetYearFormat(const QString& value) { Change(year_format_, value, TqvViewChangeKind::Size); }
    bool UseLongDateFormat() const { return use_long_date_format_; }
    void SetUseLongDateFormat(bool value) { Change(use_long_date_format_, value, TqvViewChangeKind::Size); }
    bool UseShortTimeFormat() const { return use_short_time_format_; }
    void SetUseShortTimeFormat(bool value) { Change(use_short_time_format_, value, TqvViewChangeKind::Size); }

    // --- the formats in force: an empty one is replaced by that of the locale or of the translation
    QString GetDateFormat() const;
    QString GetHourFormat() const;
    QString GetMonthFormat() const;
    QString GetYearFormat() const;

private:
    TqvGridDateTimeFilters filters_;
    TqvGridDateTimeGrouping grouping_ = TqvGridDateTimeGrouping::ByDateAndTime;
    bool ignore_time_for_filtering_ = false;
    QString date_format_;
    QString hour_format_;
    QString month_format_;
    QString year_format_;
    bool use_long_date_format_ = true;
    bool use_short_time_format_ = true;
};

class TqvGridTableDateTimeHandling : public TqvCustomGridTableDateTimeHandling {
public:
    using TqvCustomGridTableDateTimeHandling::TqvCustomGridTableDateTimeHandling;
    static const ClassInfo& Info();
    const ClassInfo& Class() const override { return Info(); }
};

}  // namespace kwv

#include "library/grid/options/date_time_handling.h"

#include "library/grid/columns/table_item.h"
#include "library/grid/table/custom_table_view.h"
#include "library/grid/view/grid_strings.h"
#include "platform/objects/class_info.h"
#include "platform/values/formats.h"

namespace kwv {

const ClassInfo& TqvCustomGridTableDateTimeHandling::Info() {
    using T = TqvCustomGridTableDateTimeHandling;
    static const ClassInfo info =
        Describe<T>("TqvCustomGridTableDateTimeHandling", TqvCustomGridOptions::Info())
            .Property("DateFormat", &T::DateFormat, &T::SetDateFormat, QString())
            .Property("Filters", &T::Filters, &T::SetFilters, TqvGridDateTimeFilters())
            .Property("Grouping", &T::Grouping, &T::SetGrouping, TqvGridDateTimeGrouping::ByDateAndTime)
            .Property("HourFormat", &T::HourFormat, &T::SetHourFormat, QString())
            .Property("IgnoreTimeForFiltering", &T::IgnoreTimeForFiltering, &T::SetIgnoreTimeForFiltering, false)
            .Property("MonthFormat", &T::MonthFormat, &T::SetMonthFormat, QString())
            .Property("UseLongDateFormat", &T::UseLongDateFormat, &T::SetUseLongDateFormat, true)
            .Property("UseShortTimeFormat", &T::UseShortTimeFormat, &T::SetUseShortTimeFormat, true)
            .Property("YearFormat", &T::YearFormat, &T::SetYearFormat, QString());
    return info;
}

void TqvCustomGridTableDateTimeHandling::SetGrouping(TqvGridDateTimeGrouping value) {
    if (value == TqvGridDateTimeGrouping::Default)
        value = TqvGridDateTimeGrouping::ByDateAndTime;
    if (std::exchange(grouping_, value) == value)
        return;
    auto& view = static_cast<TqvCustomGridTableView&>(GridView());
    const Updating updating(view);
    for (const WeakLink<TqvCustomGridTableItem>& item : GridItemList::LinksTo(view.Items()))
        if (item)
            item->DateTimeHandlingChanged();
    Changed(TqvViewChangeKind::Properties);
}

void TqvCustomGridTableDateTimeHandling::SetIgnoreTimeForFiltering(bool value) {
    if (std::exchange(ignore_time_for_filtering_, value) != value)
        GridView().DataController().Refresh();
}

QString TqvCustomGridTableDateTimeHandling::GetDateFormat() const {
    return date_format_.isEmpty() && use_long_date_format_ ? FormatSettings().LongDateFormat : date_format_;
}

QString TqvCustomGridTableDateTimeHandling::GetHourFormat() const {
    return hour_format_.isEmpty() && use_short_time_format_ ? FormatSettings().ShortTimeFormat : hour_format_;
}

QString TqvCustomGridTableDateTimeHandling::GetMonthFormat() const {
    return month_format_.isEmpty() ? GridString("sqvGridMonthFormat") : month_format_;
}

QString TqvCustomGridTableDateTimeHandling::GetYearFormat() const {
    return year_format_.isEmpty() ? GridString("sqvGridYearFormat") : year_format_;
}

const ClassInfo& TqvGridTableDateTimeHandling::Info() {
    static const ClassInfo info("TqvGridTableDateTimeHandling", &TqvCustomGridTableDateTimeHandling::Info());
    return info;
}

}  // namespace kwv

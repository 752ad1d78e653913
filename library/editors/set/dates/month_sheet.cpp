#include "library/editors/set/dates/month_sheet.h"

#include "library/data/dates/date_arithmetic.h"
#include "library/data/dates/format_controller.h"

namespace kwv {

namespace {

TDateTime EarliestDay(const TqvCustomCalendarTable& calendar) {
    return std::max<TDateTime>(calendar.EarliestDate, GetMinEditDate());
}

}  // namespace

MonthSheet::MonthSheet(TDateTime day, const TqvCustomCalendarTable& calendar) : calendar_(&calendar) {
    const TDateTime earliest = EarliestDay(calendar), latest = calendar.LatestDate;
    day = std::clamp(DateOf(day), earliest, latest);
    const TqvCalendarDate parts = calendar.Decompose(day);
    const TDateTime start = day - parts.Day + 1;
    first_date_ = std::max(start, earliest);
    last_date_ = std::min(start + calendar.MonthLength(parts.Year, parts.Month, parts.Era) - 1, latest);

    first_visible_date_ = GetWeekStart(first_date_);
    if (first_visible_date_ == first_date_ && first_date_ > GetMinEditDate())
        first_visible_date_ -= Columns;
}

int MonthSheet::MonthsInYear() const {
    const TqvCalendarDate parts = calendar_->Decompose(first_date_);
    return calendar_->MonthCount(parts.Year, parts.Era);
}

bool MonthSheet::CanChoose(TDateTime day) const {
    return calendar_->Accepts(day) && DateOf(day) >= EarliestDay(*calendar_);
}

std::optional<int> MonthSheet::WeekNumber(int row) const {
    if (!CanChoose(CellDate(0, row)))
        return std::nullopt;
    return calendar_->WeekNumber(CellDate(0, row), GetFirstDayOfWeek(), GetFormatController().FirstWeekRule);
}

// A shift stops at the calendar's end. It has done so if one month less leads to the same sheet.
std::optional<MonthSheet> MonthSheet::Shifted(int months) const {
    if (months == 0)
        return *this;
    const auto after = [this](int count) { return MonthSheet(calendar_->ShiftMonths(first_date_, count), *calendar_); };
    const MonthSheet sheet = after(months);
    if (sheet.first_date_ == after(months > 0 ? months - 1 : months + 1).first_date_)
        return std::nullopt;
    return sheet;
}

}  // namespace kwv

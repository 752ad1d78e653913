// The 42 days that a calendar shows for a month: six weeks, which begin with days of the month before.
#pragma once

#include "library/data/dates/calendar.h"

namespace kwv {

class MonthSheet {
public:
    static constexpr int Columns = 7, Rows = 6;

    // The sheet of the month in which the day lies. For a day that can't be chosen, that of the nearest one that can.
    explicit MonthSheet(TDateTime day, const TqvCustomCalendarTable& calendar = GetLocaleCalendarTable());

    // The days of the month itself. The calendar's first and last month may be cut short.
    TDateTime FirstDate() const { return first_date_; }
    TDateTime LastDate() const { return last_date_; }
    bool Contains(TDateTime day) const { return day >= first_date_ && day <= last_date_; }
    // The place of the month in its year, counted from 1, and how many months that year has.
    int Month() const { return calendar_->Decompose(first_date_).Month; }
    int MonthsInYear() const;

    TDateTime CellDate(int column, int row) const { return first_visible_date_ + Columns * row + column; }
    TDateTime FirstVisibleDate() const { return first_visible_date_; }
    TDateTime LastVisibleDate() const { return CellDate(Columns - 1, Rows - 1); }
    // Whether both the calendar and the editors have this day.
    bool CanChoose(TDateTime day) const;
    // Nothing for a row that begins before the earliest day.
    std::optional<int> WeekNumber(int row) const;

    // The sheet so many months later or earlier. Nothing beyond the calendar's ends.
    std::optional<MonthSheet> Shifted(int months) const;

private:
    const TqvCustomCalendarTable* calendar_;
    TDateTime first_date_ = 0, last_date_ = 0, first_visible_date_ = 0;
};

}  // namespace kwv

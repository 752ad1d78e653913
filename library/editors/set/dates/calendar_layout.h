// Where the parts of a calendar stand. All sizes follow from the font. With a time it has this shape:
//
//     |       5/1/2024 10:30:00 AM       |    the date and time as a text
//     | ‹ May › ‹ 2024 ›  |    clock     |    header
//     |   names and days  | time editor  |    grid
//     |  Now   Clear                 OK  |    button area
//
// Without one, only the left column and the buttons are there.
#pragma once

#include "library/editors/set/dates/month_sheet.h"
#include "platform/base/names_of.h"
#include "platform/drawing/font.h"
#include "platform/drawing/geometry.h"

namespace kwv {

enum class TqvCalendarKind : std::uint8_t { Date, DateTime };
template <>
struct NamesOf<TqvCalendarKind> {
    static constexpr const char* Names[] = {"ckDate", "ckDateTime"};
};

enum class CalendarArrow : std::uint8_t { PreviousMonth, NextMonth, PreviousYear, NextYear };
enum class CalendarHeaderPart : std::uint8_t { None, Month, Year };

struct CalendarLayoutSettings {
    TFont Font;
    TqvCalendarKind Kind = TqvCalendarKind::Date;
    bool ArrowsForYear = true;
    bool WeekNumbers = false;
    bool Flat = true;
    bool IsOffice11 = false;
    QStringList ButtonCaptions;  // Of those that are shown, from left to right.
    TSize TimeEditSize;
    int MonthNameWidth = 1, YearWidth = 1;  // Of the widest ones.

    bool HasTime() const { return Kind == TqvCalendarKind::DateTime; }
};

struct CalendarLayout {
    CalendarLayoutSettings Settings;
    TSize Size;
    int ColumnWidth = 0, RowHeight = 0, HeaderHeight = 0;

    TRect Header;
    std::array<TRect, 4> Arrows;      // In the order of CalendarArrow.
    TRect MonthCaption, YearCaption;  // Without arrows for the year, the first shows both.
    TRect DayNames, Days, WeekNumbers;
    TRect ButtonArea;
    std::vector<TRect> Buttons;  // One for each caption.

    // These are empty without a time.
    TRect DateTimeText, Clock, TimeEdit, TimeSeparator;

    TRect Cell(int column, int row) const;
    // The column and the row of the day at this point.
    std::optional<TPoint> CellAt(TPoint at) const;
    std::optional<CalendarArrow> ArrowAt(TPoint at) const;
    CalendarHeaderPart HeaderPartAt(TPoint at) const;
    TRect BoundsOf(CalendarHeaderPart part) const;
};

CalendarLayout LayOutCalendar(const CalendarLayoutSettings& settings);

// The font of the week numbers.
TFont WeekNumberFont(TFont font);

}  // namespace kwv

#include "library/editors/set/dates/calendar_layout.h"

#include "library/base/geometry.h"
#include "platform/drawing/text.h"
#include "platform/values/rounding.h"

namespace kwv {

namespace {

// What the font and the settings give, before anything has a place.
struct Metrics {
    explicit Metrics(const CalendarLayoutSettings& settings);

    int FontSize, TextHeight, DigitWidth;
    int ColumnWidth = 3 * DigitWidth, SideIndent = 2 * DigitWidth, RowHeight = TextHeight + 2;
    int DayNamesHeight = RowHeight + 1, GridHeight = DayNamesHeight + MonthSheet::Rows * RowHeight + 1;
    int HeaderHeight = TextHeight + 5, HeaderMargin = 0, WeekColumnWidth = 0, DatePartWidth = 0;

    int ButtonWidth = 0, ButtonHeight = MulDiv(TextHeight, 20, 13) + 1, ButtonAreaHeight = 0;
    int Spacing = FontSize / 2;                  // Above the buttons of a date, and below the grid beside a time.
    int ButtonGap = MulDiv(FontSize, 5, 4);      // Between the buttons of a date and time.
    int TimeMargin = MulDiv(FontSize, 3, 4);     // Around the date part and the time part.
    int TimePadding = DivRoundUp(ButtonGap, 2);  // Around clock, time editor and buttons.
};

Metrics::Metrics(const CalendarLayoutSettings& settings)
    : FontSize(std::abs(settings.Font.Size())), TextHeight(FontHeight(settings.Font)),
      DigitWidth(std::max(RunWidth(settings.Font, u"0"), 1)) {
    if (settings.IsOffice11 && !settings.HasTime()) {
        HeaderHeight -= 1;
        HeaderMargin = 2;
    }
    if (settings.WeekNumbers)
        WeekColumnWidth = RunWidth(WeekNumberFont(settings.Font), u"99") + 5;
    DatePartWidth = WeekColumnWidth + 2 * SideIndent + MonthSheet::Columns * ColumnWidth;

    for (const QString& caption : settings.ButtonCaptions)
        ButtonWidth = std::max(ButtonWidth, RunWidth(settings.Font, caption) + ColumnWidth);
    if (settings.HasTime())
        ButtonAreaHeight = 1 + 2 * TimePadding + ButtonHeight;
    else if (!settings.ButtonCaptions.isEmpty())
        ButtonAreaHeight = TimeMargin + ButtonHeight - 1 + Spacing;
}

// The two captions share what the arrows leave, in proportion to their widest texts.
void PlaceHeader(CalendarLayout& layout, const Metrics& metrics, TPoint origin) {
    const CalendarLayoutSettings& settings = layout.Settings;
    const int margin = metrics.HeaderMargin, arrow = metrics.ColumnWidth - 2;
    const int border = settings.HasTime() || !settings.Flat ? 1 : 0;
    layout.Header =
        RectFromBounds(origin.X + margin, origin.Y + margin, metrics.DatePartWidth - 2 * margin, metrics.HeaderHeight);

    int left = layout.Header.Left + border;
    const auto take = [&](int width) {
        left += width;
        return TRect{left - width, layout.Header.Top + border, left, layout.Header.Bottom - 1};
    };
    const int captions = layout.Header.Width() - 2 * border - (settings.ArrowsForYear ? 4 : 2) * arrow;
    const int month = settings.ArrowsForYear ? captions * settings.MonthNameWidth /
                                                   std::max(settings.MonthNameWidth + settings.YearWidth, 1)
                                             : captions;
    layout.Arrows[0] = take(arrow);
    layout.MonthCaption = take(month);
    layout.Arrows[1] = take(arrow);
    if (!settings.ArrowsForYear)
        return;
    layout.Arrows[2] = take(arrow);
    layout.YearCaption = take(captions - month);
    layout.Arrows[3] = take(arrow);
}

void PlaceGrid(CalendarLayout& layout, const Metrics& metrics, int left) {
    layout.DayNames = RectFromBounds(left + metrics.WeekColumnWidth + metrics.SideIndent, layout.Header.Bottom + 1,
                                     MonthSheet::Columns * metrics.ColumnWidth, metrics.DayNamesHeight);
    layout.Days = RectFromBounds(layout.DayNames.Left, layout.DayNames.Bottom, layout.DayNames.Width(),
                                 MonthSheet::Rows * metrics.RowHeight);
    if (layout.Settings.WeekNumbers)
        layout.WeekNumbers = RectFromBounds(layout.Days.Left - metrics.WeekColumnWidth, layout.Days.Top,
                                            metrics.WeekColumnWidth, layout.Days.Height());
}

// The gaps before, between and behind them are equal.
void PlaceDateButtons(CalendarLayout& layout, const Metrics& metrics) {
    const int count = int(layout.Settings.ButtonCaptions.size());
    const int gap = (layout.Size.Width - count * metrics.ButtonWidth) / (count + 1);
    for (int index = 0; index < count; ++index)
        layout.Buttons.push_back(RectFromBounds(index == 0 ? gap : layout.Size.Width - metrics.ButtonWidth - gap,
                                                layout.ButtonArea.Top + metrics.Spacing, metrics.ButtonWidth + 1,
                                                metrics.ButtonHeight));
}

// "OK" stands at the right. A single other button stands beside it, and several begin at the left.
void PlaceDateTimeButtons(CalendarLayout& layout, const Metrics& metrics) {
    const int count = int(layout.Settings.ButtonCaptions.size()), pitch = metrics.ButtonGap + metrics.ButtonWidth + 1;
    for (int index = 0; index < count; ++index) {
        const bool is_at_right = index == count - 1 || count == 2;
        const int left = is_at_right ? layout.Size.Width - (count - index) * pitch : metrics.ButtonGap + index * pitch;
        layout.Buttons.push_back(RectFromBounds(left, layout.ButtonArea.Top + 1 + metrics.TimePadding,
                                                metrics.ButtonWidth, metrics.ButtonHeight));
    }
}

void PlaceTimePart(CalendarLayout& layout, const Metrics& metrics, int clock_size, int offset) {
    const TSize edit = layout.Settings.TimeEditSize;
    const int width = std::max(clock_size, edit.Width), padding = metrics.TimePadding;
    const int left = layout.Size.Width - metrics.TimeMargin - padding - width - offset;
    const int inset = layout.Settings.IsOffice11 ? 2 : 0;
    layout.DateTimeText = {inset, inset, layout.Size.Width - inset, metrics.HeaderHeight};
    layout.Clock = RectFromBounds(left + (width - clock_size) / 2, metrics.TimeMargin + metrics.HeaderHeight + padding,
                                  clock_size, clock_size);
    layout.TimeEdit = RectFromBounds(left + (width - edit.Width) / 2, layout.ButtonArea.Top - padding - edit.Height,
                                     edit.Width, edit.Height);
    const int line = (layout.Header.Right + left) / 2;
    layout.TimeSeparator = {line, layout.DayNames.Top, line + 1, layout.TimeEdit.Bottom};
}

}  // namespace

TFont WeekNumberFont(TFont font) {
    font.SetSize(MulDiv(font.Size(), 2, 3));
    return font;
}

// The height comes first: it decides the size of the clock, and that the width.
CalendarLayout LayOutCalendar(const CalendarLayoutSettings& settings) {
    const Metrics metrics(settings);
    CalendarLayout layout;
    layout.Settings = settings;
    layout.ColumnWidth = metrics.ColumnWidth;
    layout.RowHeight = metrics.RowHeight;
    layout.HeaderHeight = metrics.HeaderHeight;

    const TPoint origin =
        settings.HasTime() ? TPoint{metrics.TimeMargin, metrics.HeaderHeight + metrics.TimeMargin} : TPoint();
    const int button_area_top = origin.Y + metrics.HeaderMargin + metrics.HeaderHeight + metrics.GridHeight +
                                (settings.HasTime() ? metrics.Spacing : 1);
    const int clock_size = button_area_top - origin.Y - settings.TimeEditSize.Height - 3 * metrics.TimePadding;
    int content_width = metrics.DatePartWidth;
    if (settings.HasTime())
        content_width += 2 * metrics.TimeMargin + metrics.ColumnWidth + 2 * metrics.TimePadding +
                         std::max(clock_size, settings.TimeEditSize.Width);
    const int buttons_width =
        metrics.ColumnWidth + (metrics.ButtonWidth + metrics.ColumnWidth) * int(settings.ButtonCaptions.size());
    layout.Size = {std::max(content_width, buttons_width), button_area_top + metrics.ButtonAreaHeight};
    layout.ButtonArea = {0, button_area_top, layout.Size.Width, layout.Size.Height};

    const int offset = (layout.Size.Width - content_width) / (settings.HasTime() ? 4 : 2);
    PlaceHeader(layout, metrics, {origin.X + offset, origin.Y});
    PlaceGrid(layout, metrics, origin.X + offset);
    if (settings.HasTime()) {
        PlaceTimePart(layout, metrics, clock_size, offset);
        PlaceDateTimeButtons(layout, metrics);
    } else {
        PlaceDateButtons(layout, metrics);
    }
    return layout;
}

// --- the hit test

TRect CalendarLayout::Cell(int column, int row) const {
    return RectFromBounds(Days.Left + column * ColumnWidth, Days.Top + row * RowHeight, ColumnWidth, RowHeight);
}

std::optional<TPoint> CalendarLayout::CellAt(TPoint at) const {
    if (!Days.Contains(at))
        return std::nullopt;
    return TPoint{(at.X - Days.Left) / ColumnWidth, (at.Y - Days.Top) / RowHeight};
}

std::optional<CalendarArrow> CalendarLayout::ArrowAt(TPoint at) const {
    const auto arrow = std::ranges::find_if(Arrows, [at](const TRect& bounds) { return bounds.Contains(at); });
    return arrow == Arrows.end() ? std::nullopt : std::optional(CalendarArrow(arrow - Arrows.begin()));
}

CalendarHeaderPart CalendarLayout::HeaderPartAt(TPoint at) const {
    using enum CalendarHeaderPart;
    return MonthCaption.Contains(at) ? Month : YearCaption.Contains(at) ? Year : None;
}

TRect CalendarLayout::BoundsOf(CalendarHeaderPart part) const {
    return part == CalendarHeaderPart::Month ? MonthCaption : part == CalendarHeaderPart::Year ? YearCaption : TRect();
}

}  // namespace kwv

#include "library/editors/set/dates/calendar_painting.h"

#include "library/base/geometry.h"
#include "library/data/dates/calendar_text.h"
#include "library/data/dates/date_arithmetic.h"
#include "library/data/dates/date_text.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/look/painters.h"
#include "library/foundation/look/shapes.h"

namespace kwv {

namespace {

class CalendarPainting {
public:
    CalendarPainting(TCanvas& canvas, const TqvCustomLookAndFeelPainter& painter, const CalendarLayout& layout,
                     const CalendarContent& content)
        : canvas_(canvas), painter_(painter), layout_(layout), settings_(layout.Settings), content_(content) {}

    void Paint() {
        canvas_.Font = settings_.Font;
        canvas_.TextBackground = clNone;
        canvas_.FillRect({0, 0, layout_.Size.Width, layout_.Size.Height}, content_.Color);
        PaintHeader();
        PaintDayNames();
        PaintDays();
        PaintButtonArea();
        if (settings_.HasTime())
            PaintTimePart();
        if (settings_.WeekNumbers)
            PaintWeekNumbers();
    }

private:
    using enum PainterColor;

    void PaintHeader() {
        if (&painter_ == &NativePainter())
            painter_.DrawRaisedFace(canvas_, layout_.Header);
        else
            canvas_.FillRect(layout_.Header, painter_.Color(CalendarHeader));
        for (std::size_t arrow = 0; arrow < layout_.Arrows.size(); ++arrow)
            if (!layout_.Arrows[arrow].IsEmpty())
                DrawArrow(canvas_, layout_.Arrows[arrow], arrow % 2 == 0 ? ArrowDirection::Left : ArrowDirection::Right,
                          painter_.Color(CalendarHeaderText));

        const TDateTime month = content_.Sheet.FirstDate();
        PaintCaption(CalendarHeaderPart::Month,
                     settings_.ArrowsForYear ? GetMonthNameText(month) : GetMonthYearCaption(month));
        if (settings_.ArrowsForYear)
            PaintCaption(CalendarHeaderPart::Year, GetYearText(month));
        PaintHeaderFrame();
    }

    void PaintCaption(CalendarHeaderPart part, const QString& text) {
        DrawCalendarCaption(canvas_, layout_.BoundsOf(part), text,
                            painter_.Color(part == content_.HotPart ? CalendarHotHeaderText : CalendarHeaderText));
    }

    // A date in the Office11 look has the margin around its header for a frame.
    void PaintHeaderFrame() {
        const TRect& header = layout_.Header;
        if (!settings_.Flat)
            canvas_.DrawEdge(header, EdgeStyle::RaisedInner);
        else if (settings_.HasTime())
            FrameRect(canvas_, header, settings_.IsOffice11 ? painter_.Color(CalendarHeader) : clBtnShadow);
        else if (!settings_.IsOffice11)
            FrameRect(canvas_, header, clBtnText, 1, Sides::Bottom);
    }

    void PaintDayNames() {
        const TRect& row = layout_.DayNames;
        const TColor below = painter_.Color(CalendarDayNamesLine);
        canvas_.FillRect({row.Left, row.Bottom - 2, row.Right, row.Bottom - 1}, painter_.Color(CalendarSeparator));
        if (below != clDefault)
            FrameRect(canvas_, row, below, 1, Sides::Bottom);
        for (int column = 0; column < MonthSheet::Columns; ++column) {
            const int from_monday = (DayOfWeek(content_.Sheet.CellDate(column, 0)) + 5) % 7 + 1;
            const TRect cell = layout_.Cell(column, 0).MovedBy(0, -row.Height() - 1);
            PaintAtRight(cell, GetWeekDayName(from_monday, settings_.Font.Charset), CalendarDayText);
        }
    }

    void PaintDays() {
        for (int row = 0; row < MonthSheet::Rows; ++row)
            for (int column = 0; column < MonthSheet::Columns; ++column)
                PaintDay(layout_.Cell(column, row), content_.Sheet.CellDate(column, row));
    }

    void PaintDay(const TRect& cell, TDateTime day) {
        const bool is_today = day == content_.Today;
        const bool is_selected = content_.Selected == NullDate ? is_today : day == DateOf(content_.Selected);
        if (is_selected)
            canvas_.FillRect(cell, painter_.Color(CalendarSelectedDay));
        if (is_today)
            FrameRect(canvas_, cell, painter_.Color(CalendarTodayFrame));
        const bool is_today_readable = IsReadableOn(content_.Color, painter_.Color(CalendarTodayText));
        const PainterColor color = is_selected                     ? CalendarSelectedDayText
                                   : !content_.Sheet.Contains(day) ? CalendarInactiveDayText
                                   : is_today && is_today_readable ? CalendarTodayText
                                                                   : CalendarDayText;
        if (content_.Sheet.CanChoose(day))
            PaintAtRight(cell, DateToDayText(day), color);
    }

    void PaintWeekNumbers() {
        const TRect& column = layout_.WeekNumbers;
        FrameRect(canvas_, column, painter_.Color(CalendarSeparator), 1, Sides::Right);
        canvas_.Font = WeekNumberFont(settings_.Font);
        for (int row = 0; row < MonthSheet::Rows; ++row)
            if (const std::optional<int> week = content_.Sheet.WeekNumber(row))
                PaintAtRight({column.Left, layout_.Cell(0, row).Top, column.Right, layout_.Cell(0, row).Bottom},
                             QString::number(*week), CalendarDayText);
    }

    void PaintButtonArea() {
        const TRect& area = layout_.ButtonArea;
        if (area.IsEmpty())
            return;
        if (!settings_.HasTime())
            return canvas_.FillRect({layout_.Days.Left, area.Top - 1, layout_.Days.Right, area.Top}, clBtnShadow);
        const TColor line = painter_.ContainerBorderColor(false);
        FrameRect(canvas_, area, line == clDefault ? clBtnText : line, 1, Sides::Top);
        if (!settings_.Flat)
            canvas_.DrawEdge(InflateRectEdges(area, 0, -1, 0, 0), EdgeStyle::RaisedInner);
    }

    void PaintTimePart() {
        DrawCalendarCaption(canvas_, painter_.DrawRaisedFace(canvas_, layout_.DateTimeText),
                            DateToLocaleText(content_.Selected), painter_.Color(CalendarHeaderText));
        canvas_.FillRect(layout_.TimeSeparator, painter_.Color(CalendarSeparator));
    }

    void PaintAtRight(const TRect& cell, const QString& text, PainterColor color) {
        constexpr int Indent = 3;
        canvas_.Font.Color = painter_.Color(color);
        DrawRun(canvas_, cell.Right - Indent - RunWidth(canvas_.Font, text),
                cell.Top + (cell.Height() - FontHeight(canvas_.Font)) / 2, text);
    }

    TCanvas& canvas_;
    const TqvCustomLookAndFeelPainter& painter_;
    const CalendarLayout& layout_;
    const CalendarLayoutSettings& settings_;
    const CalendarContent& content_;
};

}  // namespace

void PaintCalendar(TCanvas& canvas, const TqvCustomLookAndFeelPainter& painter, const CalendarLayout& layout,
                   const CalendarContent& content) {
    const SavedState saved(canvas);
    CalendarPainting(canvas, painter, layout, content).Paint();
}

TColor EffectiveCalendarColor(TColor color, const TqvCustomLookAndFeelPainter& painter) {
    const TColor of_look = painter.Color(PainterColor::EditorContent);
    return color == clWindow && of_look != clDefault ? of_look : color;
}

void DrawCalendarCaption(TCanvas& canvas, const TRect& rect, const QString& text, TColor color) {
    using enum CanvasTextFlag;
    canvas.Font.Color = color;
    DrawText(canvas, text, rect, CenterHorz | CenterVert | SingleLine);
}

}  // namespace kwv

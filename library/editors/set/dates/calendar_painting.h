// Paints a calendar from its layout. Buttons, clock and time editor are windows that paint themselves.
#pragma once

#include "library/editors/set/dates/calendar_layout.h"
#include "library/foundation/look/painter.h"

namespace kwv {

struct CalendarContent {
    MonthSheet Sheet;
    TDateTime Selected;  // With the time. NullDate: none, and today looks selected.
    TDateTime Today;
    CalendarHeaderPart HotPart;
    TColor Color;
};

// Covers every pixel.
void PaintCalendar(TCanvas& canvas, const TqvCustomLookAndFeelPainter& painter, const CalendarLayout& layout,
                   const CalendarContent& content);

// The background of a calendar or a clock that has this colour. The look may have its own in place of clWindow.
TColor EffectiveCalendarColor(TColor color, const TqvCustomLookAndFeelPainter& painter);

// In the middle of the rectangle, and cut off at its sides.
void DrawCalendarCaption(TCanvas& canvas, const TRect& rect, const QString& text, TColor color);

}  // namespace kwv

// The buttons that turn pages, and the heads of months.
#include "library/base/geometry.h"
#include "library/foundation/drawing/canvas_text.h"
#include "library/foundation/look/navigation.h"

namespace kwv {

// A double line that ends at the middle, and a bar where it points to.
void TqvCustomLookAndFeelPainter::DrawNavigationArrow(TCanvas& canvas, const TRect& rect, bool is_next,
                                                      TColor color) const {
    const int steps = (rect.Height() + 1) / 2;
    for (int step = 0; step < steps; ++step) {
        const int x = is_next ? rect.Left + step : rect.Right - 2 - step;
        canvas.FillRect(RectFromBounds(x, rect.Top + step, 2, 1), color);
        canvas.FillRect(RectFromBounds(x, rect.Bottom - 1 - step, 2, 1), color);
    }
    FrameRect(canvas, rect, color, 1, is_next ? Sides::Right : Sides::Left);
}

NavigationMetrics TqvCustomLookAndFeelPainter::NavigationButtonMetrics(bool is_next) const {
    return {.Borders = is_next ? TRect{2, 6, 0, 6} : TRect{0, 6, 2, 6}, .ArrowSize = {7, 7}};
}

TColor TqvCustomLookAndFeelPainter::NavigationButtonTextColor(bool, TqvButtonState state, TColor color) const {
    return ButtonGlyphColor(state, color);
}

void TqvCustomLookAndFeelPainter::CalculateNavigationButtonLayout(NavigationButton& button, bool with_text,
                                                                  int min_text_height) const {
    const auto [borders, arrow, has_text_area] = NavigationButtonMetrics(button.IsNext);
    const int arrow_room = 3 * arrow.Height;
    if (!with_text || !has_text_area) {
        const int height = borders.Top + arrow_room + borders.Bottom;
        button.Rect.Top = (button.Rect.Top + button.Rect.Bottom - height) / 2;
        button.Rect.Bottom = button.Rect.Top + height;
        button.TextRect = {};
        button.ArrowRect = CenterRectInRect(button.Rect, arrow);
        return;
    }
    const TRect content = RectInsideMargins(button.Rect, borders);
    button.ArrowRect = CenterRectInRect({content.Left, content.Top, content.Right, content.Top + arrow_room}, arrow);
    button.TextRect = {content.Left, content.Top + arrow_room + 5, content.Right, content.Bottom - 2 * arrow.Height};
    const int missing = std::max(0, min_text_height - button.TextRect.Height());
    button.ArrowRect = button.ArrowRect.MovedBy(0, -missing);
    button.TextRect = button.TextRect.Inflated(0, missing);
    button.Rect = button.Rect.Inflated(0, missing);
}

void TqvCustomLookAndFeelPainter::DrawNavigationButton(TCanvas& canvas, const NavigationButton& button) const {
    DrawNavigationButtonContent(canvas, button);
    const TColor color = NavigationButtonTextColor(button.IsNext, button.State);
    if (button.TextRect.IsEmpty() || color == clNone)
        return;
    using enum CanvasTextFlag;
    canvas.Font.Color = color;
    DrawText(canvas, button.Text, button.TextRect, CenterHorz | CenterVert | SingleLine, true, Rotation::Left);
}

void TqvCustomLookAndFeelPainter::DrawNavigationButtonContent(TCanvas& canvas, const NavigationButton& button) const {
    const bool is_pressed = button.State == TqvButtonState::Pressed;
    const SideSet sides = NavigationSides(button.IsNext);
    canvas.FillRect(button.Rect, clBtnFace);
    FrameRect(canvas, button.Rect, clBtnShadow, 1, sides);
    const TRect inside = InflateRectEdges(button.Rect, button.IsNext ? -1 : 0, -1, button.IsNext ? 0 : -1, -1);
    DrawTwoColorFrame(canvas, inside, is_pressed ? clBtnShadow : clBtnHighlight,
                      is_pressed ? clBtnHighlight : clBtnFace, sides);
    DrawNavigationArrow(canvas, button.ArrowRect, button.IsNext, ButtonGlyphColor(button.State));
}

void DrawPlainNavigationButton(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look, const NavigationButton& button,
                               TColor face, TColor border) {
    canvas.FillRect(button.Rect, face);
    FrameRect(canvas, button.Rect, border, 1, NavigationSides(button.IsNext));
    look.DrawNavigationArrow(canvas, button.ArrowRect, button.IsNext, look.ButtonGlyphColor(button.State));
}

// --- Months

void TqvCustomLookAndFeelPainter::DrawCalendarMonthHeader(TCanvas& canvas, const MonthHeader& header) const {
    DrawHeaderCell(canvas, CellOf(header, HeaderBorderSides(header.Neighbors)));
    DrawMonthArrows(canvas, header, ControlBorderWidth());
}

HeaderCell CellOf(const MonthHeader& header, SideSet borders) {
    HeaderCell cell;
    cell.Rect = cell.TextRect = header.Rect;
    cell.Text = header.Text;
    cell.Font = header.Params.Font;
    cell.TextColor = header.Params.TextColor;
    cell.Color = header.Params.Color;
    cell.Horz = Alignment::Center;
    cell.Neighbors = header.Neighbors;
    cell.Borders = borders;
    cell.IsRightMost = !(header.Neighbors & Sides::Right);
    cell.OnBackground = header.OnBackground;
    return cell;
}

void DrawMonthArrows(TCanvas& canvas, const MonthHeader& header, int border_width) {
    const TRect room{header.Rect.Left, header.Rect.Top + border_width + 1, header.Rect.Right, header.Rect.Bottom - 1};
    const int depth = (room.Height() / 2 + 1) / 2;  // the triangle is 2 × depth − 1 high
    const int top = (room.Top + room.Bottom - (2 * depth - 1)) / 2, indent = 1 + header.ArrowIndent;
    if (header.Arrows == MonthArrows::Previous || header.Arrows == MonthArrows::Both)
        FillArrow(canvas, {room.Left + indent, top}, depth, ArrowDirection::Left, clWindowText);
    if (header.Arrows == MonthArrows::Next || header.Arrows == MonthArrows::Both)
        FillArrow(canvas, {room.Right - indent - depth, top}, depth, ArrowDirection::Right, clWindowText);
}

}  // namespace kwv

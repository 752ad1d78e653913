// What the looks share of page buttons and heads of months.
#pragma once

#include "library/foundation/look/shapes.h"

namespace kwv {

constexpr SideSet NavigationSides(bool is_next) {  // it is open towards its page
    return Sides::Top | Sides::Bottom | (is_next ? Sides::Left : Sides::Right);
}
void DrawPlainNavigationButton(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look, const NavigationButton& button,
                               TColor face, TColor border);

HeaderCell CellOf(const MonthHeader& header, SideSet borders);
void DrawMonthArrows(TCanvas& canvas, const MonthHeader& header, int border_width);

}  // namespace kwv

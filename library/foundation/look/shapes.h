// The small shapes that all looks have in common: arrows, crosses, chevrons.
#pragma once

#include "library/foundation/look/painter.h"

namespace kwv {

// Depth is the number of rows from the tip to the base, which is 2 × depth − 1 long.
void FillArrow(TCanvas& canvas, TPoint corner, int depth, ArrowDirection direction, TColor color);
// In the middle, a quarter of the rectangle deep. Proportional: of the square in it.
void DrawArrow(TCanvas& canvas, const TRect& rect, ArrowDirection direction, TColor color, bool proportional = true);

void DrawExpanderCross(TCanvas& canvas, const TRect& rect, bool expanded, TColor color = clBtnText);
void DrawGroupExpanderMark(TCanvas& canvas, const TRect& rect, bool expanded, TColor color);
void DrawCloseCross(TCanvas& canvas, const TRect& rect, int size, TColor color);
// The light comes from the upper left.
void DrawSortMarkOutline(TCanvas& canvas, const TRect& rect, TSize size, bool ascending, TColor light, TColor dark);

// A band of that width in the middle, from one end to the other.
TRect CenterBandInRect(const TRect& rect, int width, Qt::Orientation orientation);

}  // namespace kwv

#include "library/foundation/drawing/gradients.h"

#include "library/foundation/drawing/color_schemes.h"

namespace kwv {

namespace {

constexpr int Cell = 4, Dot = 2;

TColor Chosen(TColor color, Office11 otherwise) { return color == clDefault ? Office11Color(otherwise) : color; }

}  // namespace

void DrawOffice11GripDots(TCanvas& canvas, const TRect& rect, bool horizontal, TColor dark, TColor light) {
    const int extent = horizontal ? rect.Height() : rect.Width();
    const int left_over = extent % Cell;
    int at = left_over < 2 ? left_over : left_over / 2;
    do {
        const int x = rect.Left + (horizontal ? 0 : at), y = rect.Top + (horizontal ? at : 0);
        canvas.FillRect({x + 1, y + 1, x + 1 + Dot, y + 1 + Dot}, Chosen(light, Office11::GripLight));
        canvas.FillRect(RectFromBounds(x, y, Dot, Dot), Chosen(dark, Office11::GripDark));
        at += Cell;
    } while (at + Cell <= extent);
}

void DrawOffice11SizeGrip(TCanvas& canvas, const TRect& rect, TColor dark, TColor light) {
    constexpr int Rows = 3;
    for (int row = 0; row < Rows; ++row) {
        const int bottom = rect.Bottom - row * Cell;
        DrawOffice11GripDots(canvas, {rect.Right - (Rows - row) * Cell, bottom - 3, rect.Right, bottom}, false, dark,
                             light);
    }
}

}  // namespace kwv

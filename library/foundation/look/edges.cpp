#include "library/foundation/look/edges.h"

namespace kwv {

void DrawRaisedHeaderFrame(TCanvas& canvas, const TRect& rect, SideSet neighbors) {
    DrawRaisedRing(canvas, rect);
    if (neighbors & Sides::Left) {
        canvas.SetPixel(rect.Left, rect.Top + 1, clBtnFace);
        canvas.SetPixel(rect.Left, rect.Bottom - 2, clBtnFace);
    }
    if (neighbors & Sides::Right) {
        canvas.SetPixel(rect.Right - 1, rect.Top, clBtnHighlight);
        canvas.SetPixel(rect.Right - 1, rect.Top + 1, clBtnFace);
        canvas.SetPixel(rect.Right - 1, rect.Bottom - 2, clBtnFace);
    }
}

void DrawRaisedFilterButton(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look, const TRect& rect,
                            TqvButtonState state, bool active) {
    const TRect face = state == TqvButtonState::Pressed ? DrawSunkenRing(canvas, rect) : DrawRaisedRing(canvas, rect);
    canvas.FillRect(face, clBtnFace);
    look.DrawDropDownTriangle(canvas, face, active ? clBlue : clBtnText);
}

void DrawRaisedTabFrame(TCanvas& canvas, const TRect& strip, Sides side, SideSet borders, bool vertical) {
    const bool has_top = bool(borders & Sides::Top), has_bottom = bool(borders & Sides::Bottom);
    const bool is_upright = side == Sides::Left || side == Sides::Right;
    TRect line = strip;
    if (!vertical && is_upright) {
        line.Top += has_top ? 2 : 0;
        line.Bottom -= has_bottom ? 1 : 0;
    } else if (!vertical && side == Sides::Top) {
        ++line.Left;
        --line.Right;
        canvas.SetPixel(line.Left - 1, line.Top + 1, clBtnHighlight);
        canvas.SetPixel(line.Right, line.Top + 1, clBtnHighlight);
    } else if (vertical && side == Sides::Left) {
        line.Top += has_top ? 2 : 1;
        line.Bottom -= has_bottom ? 2 : 1;
        canvas.SetPixel(line.Left + 1, line.Top - 1, clBtnHighlight);
        canvas.SetPixel(line.Left + 1, line.Bottom, clBtnHighlight);
    } else if (vertical && !is_upright) {
        line.Left += borders & Sides::Left ? 1 : 0;
    }
    const bool is_shaded = side == (vertical ? Sides::Bottom : Sides::Right);
    canvas.FillRect(line, is_shaded ? clBtnShadow : clBtnHighlight);
}

TRect DrawSplitterLines(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation, TColor first, TColor second) {
    const bool is_horizontal = orientation == Qt::Horizontal;
    DrawTwoColorFrame(canvas, rect, first, second,
                      is_horizontal ? Sides::Top | Sides::Bottom : Sides::Left | Sides::Right);
    return is_horizontal ? rect.Inflated(1, -1) : rect.Inflated(-1, 1);
}

}  // namespace kwv

#include "library/foundation/look/edges.h"

#include "library/foundation/look/shapes.h"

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

void DrawRaisedFilterButton(TCanvas& canvas, const TRect& rect, TqvButtonState state, bool active) {
    const TRect face =
        state == TqvButtonState::Pressed ? DrawSunkenRing(canvas, rect) : DrawRaisedRing(canvas, rect);
    canvas.FillRect(face, clBtnFace);
    DrawDropDownTriangle(canvas, face, active ? clBlue : clBtnText);
}

// The edges of the looks that show depth.
#pragma once

#include "library/foundation/look/painter.h"

namespace kwv {

// One pixel wide. Right and bottom have the corners. Answers what is inside.
inline TRect DrawRaisedRing(TCanvas& canvas, const TRect& rect, SideSet sides = Sides::All) {
    DrawTwoColorFrame(canvas, rect, clBtnHighlight, clBtnShadow, sides);
    return rect.Inflated(-1, -1);
}
inline TRect DrawSunkenRing(TCanvas& canvas, const TRect& rect, SideSet sides = Sides::All) {
    DrawTwoColorFrame(canvas, rect, clBtnShadow, clBtnHighlight, sides);
    return rect.Inflated(-1, -1);
}
inline TRect DrawPlainRing(TCanvas& canvas, const TRect& rect, TColor color, SideSet sides = Sides::All) {
    FrameRect(canvas, rect, color, 1, sides);
    return rect.Inflated(-1, -1);
}
inline void FillFrom(TCanvas& canvas, const TRect& rect, const TqvViewParams& params) {
    if (params.Bitmap)
        FillRectWithBitmap(canvas, rect, params.Bitmap);
    else
        canvas.FillRect(rect, params.Color);
}
// Two edges, both raised.
inline TRect DrawRaisedEdge(TCanvas& canvas, const TRect& rect, SideSet sides = Sides::All) {
    DrawTwoColorFrame(canvas, rect, clBtnHighlight, cl3DDkShadow, sides);
    DrawTwoColorFrame(canvas, rect.Inflated(-1, -1), cl3DLight, clBtnShadow, sides);
    return rect.Inflated(-2, -2);
}

// Raised, and open where it touches a neighbour.
void DrawRaisedHeaderFrame(TCanvas& canvas, const TRect& rect, SideSet neighbors);
void DrawRaisedFilterButton(TCanvas& canvas, const TqvCustomLookAndFeelPainter& look, const TRect& rect,
                            TqvButtonState state, bool active);

// A side of a tab with round corners.
void DrawRaisedTabFrame(TCanvas& canvas, const TRect& strip, Sides side, SideSet borders, bool vertical);
// Lines along the two long sides of a splitter. Answers what lies between them, open at its ends.
TRect DrawSplitterLines(TCanvas& canvas, const TRect& rect, Qt::Orientation orientation, TColor first, TColor second);

}  // namespace kwv

// The lines, arrows, pictures and colours that editors are painted with.
#pragma once

#include "library/editors/view/edit_kinds.h"

#include <span>

namespace kwv {

class TCustomImageList;

// --- Lines and frames. What takes a rectangle by reference moves each side that it draws inwards by a pixel.

void DrawEdgeLines(TCanvas& canvas, TRect& rect, SideSet sides, TColor color);
void DrawFrameAndShrink(TCanvas& canvas, TRect& rect, TColor color);
void Draw3DFrameAndShrink(TCanvas& canvas, TRect& rect, TColor left_top, TColor right_bottom);
// Fills a rectangle around an inner one, which may be empty.
void FillFrameRegion(TCanvas& canvas, const TRect& rect, const TRect& inner, TColor color);
// A line through the points, the last one included.
void DrawPolyLine(TCanvas& canvas, std::span<const TPoint> points, TColor color);

// --- Arrows

// The size of an arrow that suits a button of that size.
TSize CalculateArrowSize(TSize room, ArrowDirection direction);

struct EditArrow {
    ArrowDirection Direction = ArrowDirection::Down;
    int Size = 4;          // Rows from the tip of a triangle to its base.
    int ExtraArrows = 0;   // Triangles behind the first one.
    bool Shifted = false;  // A pixel down and to the right, as on a pressed button.
};
// In the middle of the rectangle.
void DrawEditArrow(TCanvas& canvas, const TRect& rect, const EditArrow& arrow, TColor color);

// Calls `draw(shift, color)` once, or twice for the etched look of what is disabled.
template <class Draw>
void DrawEnabledOrEtched(bool enabled, TColor color, Draw draw) {
    if (!enabled)
        draw(1, clBtnHighlight);
    draw(0, enabled ? color : clBtnShadow);
}

// --- Pictures. With the background clNone, what is there shows through.

void DrawTransparentGlyph(TCanvas& canvas, TPoint at, const TBitmap& glyph, TColor background = clNone);
void DrawImageListImage(TCanvas& canvas, TPoint at, const TCustomImageList& images, int index,
                        TColor background = clNone);
// Whether there is a list whose pictures have a size.
bool IsImageListNotEmpty(const TCustomImageList* images);

// --- Looks

// The border of an ultra-flat editor or button that is focused or hot.
TColor GetEditHighlightColor(bool is_office11);
// The face of a pressed or hot ultra-flat button.
TColor GetFlatButtonStateColor(TqvEditButtonState state, bool is_office11);
// The native painter if it is wanted and there is a native look, else the painter of that kind.
const TqvCustomLookAndFeelPainter& GetLookAndFeelPainter(TqvLookAndFeelKind kind, bool native = false);

TqvEditButtonStyle ButtonStyleOf(TqvLookAndFeelKind kind);
TqvLookAndFeelKind ButtonStyleToLookAndFeelKind(TqvEditButtonStyle style);
// The look that goes with the buttons of an editor, for what it shows in its popup.
TqvLookAndFeelKind ButtonStyleToLookAndFeelKind(const TqvCustomEditViewInfo& info, const TqvCustomEditStyle& style);

}  // namespace kwv

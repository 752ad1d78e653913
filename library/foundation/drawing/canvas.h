// What the library draws beyond the calls of a canvas: tiles, frames of chosen sides, regions in its coordinates.
//
// Saving and restoring: SavedState, for clip, origins and drawing tools alike.
#pragma once

#include "platform/drawing/bitmap.h"

namespace kwv {

// Under these names the library's interfaces speak of them.
using TqvCanvas = TCanvas;
using TqvRegion = QRegion;

// How one part of a view looks. clDefault: as the canvas or the font has it.
struct TqvStyleAttributes {
    const TBitmap* Bitmap = nullptr;  // tiled, in place of the colour; belongs to a style
    TColor Color = clDefault;
    TFont Font;
    TColor TextColor = clDefault;
};
using TqvViewParams = TqvStyleAttributes;

// Brush colour, font and its colour.
TqvStyleAttributes ReadStyleAttributes(const TCanvas& canvas);
void ApplyStyleAttributes(TCanvas& canvas, const TqvStyleAttributes& attributes);

// Tiles begin at the origin of the coordinates, wherever the rectangle lies, so that neighbours fit together. Without a
// bitmap the brush fills. What is excluded can't be drawn over until the clip region is restored.
void FillRectWithBitmap(TCanvas& canvas, const TRect& rect, const TBitmap* bitmap, bool exclude = false);
// Strips along the inside of the rectangle.
void FrameRect(TCanvas& canvas, const TRect& rect, TColor color = clDefault, int width = 1, SideSet sides = Sides::All,
               bool exclude = false);
void FillRectWithBorders(TCanvas& canvas, const TRect& rect, const TqvStyleAttributes& attributes, SideSet sides,
                         TColor border_color, int border_width = 1, bool exclude = false);
void DrawTwoColorFrame(TCanvas& canvas, const TRect& rect, TColor left_top, TColor right_bottom,
                       SideSet sides = Sides::All, int width = 1);
void DrawFocusRectWidth(TCanvas& canvas, const TRect& rect, int width);

// The canvas itself speaks of regions of its device; these lie in its coordinates, like all that is drawn.
QRegion GetClipRegion(const TCanvas& canvas);
void SetClipRegion(TCanvas& canvas, const QRegion& region, CombineRegion how = CombineRegion::Set);
QRegion PathToRegion(TCanvas& canvas);
void FillAndFrameRegion(TCanvas& canvas, const QRegion& region, TColor fill, TColor frame, int frame_width = 1,
                        int frame_height = 1);

}  // namespace kwv

// Glyphs on buttons and in cells: a bitmap, or one picture of an image list, drawn in one of six ways.
#pragma once

#include "library/foundation/drawing/bitmap.h"
#include "platform/drawing/image_list.h"

namespace kwv {

enum class GlyphDrawMode : std::uint8_t { Normal, Disabled, Faded, Grey, Light, Shadowed };

struct GlyphOptions {
    bool LeaveOutOwnColor = true;      // a bitmap's TransparentColor, unless it has alpha
    TColor TransparentColor = clNone;  // another one that doesn't show
    bool Smooth = true;                // when its size isn't that of the rectangle
};

void DrawGlyphOrImage(TCanvas& canvas, const TRect& rect, const TBitmap& glyph,
                      GlyphDrawMode mode = GlyphDrawMode::Normal, const GlyphOptions& options = {});
void DrawGlyphOrImage(TCanvas& canvas, const TRect& rect, const TCustomImageList& images, int index,
                      GlyphDrawMode mode = GlyphDrawMode::Normal, const GlyphOptions& options = {});

inline bool HasGlyph(const TBitmap* glyph) { return glyph && !glyph->IsEmpty(); }
inline bool HasImage(const TCustomImageList* images, int index) {
    return images && index >= 0 && index < images->Count();
}

// White where nothing shows, else black: the mask for an image list.
TBitmap CreateMaskFromBitmap32(const TBitmap& bitmap);
// A picture of a list with its mask. Both are empty when there is none.
void ReadImage(const TCustomImageList& images, int index, TBitmap& image, TBitmap& mask);

}  // namespace kwv

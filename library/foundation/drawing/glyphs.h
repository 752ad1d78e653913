// Glyphs on buttons and in cells: a bitmap, or one picture of an image list, drawn in one of six ways.
#pragma once

#include "library/foundation/drawing/bitmap.h"
#include "platform/drawing/image_list.h"

enum class GlyphDrawMode : std::uint8_t { Normal, Disabled, Faded, Grey, Light, Shadowed };

struct GlyphOptions {
    TColor TransparentColor = clNone;                      // beside what the glyph itself leaves out
    bool Smooth = true;                                    // when its size isn't that of the rectangle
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

// Who shows pictures of a list that isn't its own. OnChange runs for another list too.
struct ImageChangeLink {
    std::function<void()> OnChange;
    Listening Changes;
};
// The setter of every property that refers to an image list: the component hears of its changes and of its end.
void SetImageListProperty(TCustomImageList* value, TCustomImageList*& field, ImageChangeLink& link,
                          TComponent& component);

// A bitmap of 32 bits whose pixels are changed all at once: to fade a glyph, to grey it, or to make its mask.
#pragma once

#include "library/foundation/drawing/bitmap.h"

#include <vector>

namespace kwv {

// The first five leave transparent pixels as they are.
enum class AlphaTransform : std::uint8_t {
    Fade,
    Disable,
    AverageGrey,
    Grey,
    LuminanceGrey,
    Opaque,        // every alpha becomes 255
    Mask,          // white and opaque where it was transparent, else 0
    RestoreAlpha,  // what isn't transparent and has no alpha gets 255
    Clear,         // every pixel becomes TransparentBkColor
    ClearAlpha,
};

class TqvAlphaBitmap : public TqvBitmap32 {
public:
    TqvAlphaBitmap() : TqvAlphaBitmap(0, 0) {}
    TqvAlphaBitmap(int width, int height, QRgb transparent_background = 0);

    // A pixel is transparent when it equals the first, alpha included, or has one of the colours of the second.
    QRgb TransparentBkColor;
    std::vector<TColor> TransparentColors;

    // Makes this colour the only transparent one. All other pixels that have no alpha become opaque.
    void SetTransparentColor(TColor color) override;
    // Fills it with TransparentBkColor if that has an alpha, else with black.
    void Clear() override;
    // Also forgets the TransparentColors.
    void ResizeAndClear(int width, int height);
    void ApplyAlphaTransform(AlphaTransform transform);

private:
    bool IsTransparentPixel(QRgb pixel) const;
    QRgb Transform(QRgb pixel, AlphaTransform transform) const;
};

}  // namespace kwv

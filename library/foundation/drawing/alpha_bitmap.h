// A bitmap whose pixels are recoloured all at once, to show a glyph disabled, faded or grey.
#pragma once

#include "library/foundation/drawing/bitmap.h"

enum class AlphaTransform : std::uint8_t {
    Fade,
    Disable,
    AverageGrey,
    MakeOpaque,
    MakeMask,                      // transparent pixels white, all others 0
    Grey,
    LuminanceGrey,
    RestoreAlpha,                  // what is visible and has lost its alpha
    Clear = 9,
    ClearAlpha,
};

class TqvAlphaBitmap : public TqvBitmap32 {
public:
    TqvAlphaBitmap() = default;
    TqvAlphaBitmap(int width, int height, std::uint32_t transparent_pixel = 0);

    // Pixels that don't show: this one, and those of these colours whatever their alpha.
    std::uint32_t TransparentPixel = 0;
    std::vector<TColor> TransparentColors;
    void SetTransparentColor(TColor color);                // this one alone

    void Clear() override;
    void ResizeAndClear(int width, int height);
    void Apply(AlphaTransform transform);

private:
    bool IsTransparentPixel(std::uint32_t pixel) const;
};

// Puts one premultiplied pixel over another.
std::uint32_t BlendPixel(std::uint32_t source, std::uint32_t there, int alpha);

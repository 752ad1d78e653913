#include "library/foundation/drawing/alpha_bitmap.h"

#include "library/foundation/drawing/pixel_transforms.h"
#include "platform/drawing/pixels.h"

#include <algorithm>

namespace kwv {

TqvAlphaBitmap::TqvAlphaBitmap(int width, int height, QRgb transparent_background)
    : TqvBitmap32(width, height), TransparentBkColor(transparent_background) {
    TqvAlphaBitmap::Clear();
}

void TqvAlphaBitmap::SetTransparentColor(TColor color) {
    TqvBitmap32::SetTransparentColor(color);
    TransparentColors = {TransparentColor()};
    TransparentBkColor = ToPixel(TransparentColor()) & RGB_MASK;
    ApplyAlphaTransform(AlphaTransform::RestoreAlpha);
}

void TqvAlphaBitmap::Clear() {
    const QRgb background = qAlpha(TransparentBkColor) != 0 ? TransparentBkColor : 0;
    SetPixels(std::vector<std::uint32_t>(std::size_t(Width()) * std::size_t(Height()), background));
}

void TqvAlphaBitmap::ResizeAndClear(int width, int height) {
    SetSize(width, height);
    TransparentColors.clear();
    Clear();
}

void TqvAlphaBitmap::ApplyAlphaTransform(AlphaTransform transform) {
    std::vector<std::uint32_t> pixels = Pixels();
    for (std::uint32_t& pixel : pixels)
        pixel = Transform(pixel, transform);
    SetPixels(pixels);
}

bool TqvAlphaBitmap::IsTransparentPixel(QRgb pixel) const {
    const auto has_color = [pixel](TColor color) { return (ToPixel(color) & RGB_MASK) == (pixel & RGB_MASK); };
    return pixel == TransparentBkColor || std::ranges::any_of(TransparentColors, has_color);
}

QRgb TqvAlphaBitmap::Transform(QRgb pixel, AlphaTransform transform) const {
    const bool is_transparent = IsTransparentPixel(pixel);
    const auto recolored = [&](PixelTransform how) { return is_transparent ? pixel : Transformed(pixel, how); };
    switch (transform) {
        case AlphaTransform::Fade: return recolored(PixelTransform::Fade);
        case AlphaTransform::Disable: return recolored(PixelTransform::Disable);
        case AlphaTransform::AverageGrey: return recolored(PixelTransform::AverageGrey);
        case AlphaTransform::Grey: return recolored(PixelTransform::Grey);
        case AlphaTransform::LuminanceGrey: return recolored(PixelTransform::LuminanceGrey);
        case AlphaTransform::Opaque: return pixel | ~RGB_MASK;
        case AlphaTransform::Mask: return is_transparent ? ~QRgb() : 0;
        case AlphaTransform::RestoreAlpha: return is_transparent || qAlpha(pixel) != 0 ? pixel : pixel | ~RGB_MASK;
        case AlphaTransform::Clear: return TransparentBkColor;
        case AlphaTransform::ClearAlpha: break;
    }
    return pixel & RGB_MASK;
}

}  // namespace kwv

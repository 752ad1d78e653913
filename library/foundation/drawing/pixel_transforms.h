// How the pixels of a glyph change to show it faded, grey or disabled. Colours are premultiplied by their alpha.
#pragma once

#include <QImage>

namespace kwv {

enum class PixelTransform : std::uint8_t {
    Fade,
    Disable,  // grey below a veil of the shadow colour
    AverageGrey,
    Grey,
    LuminanceGrey,
};

QRgb Transformed(QRgb pixel, PixelTransform transform);
// Of QImage::Format_ARGB32_Premultiplied. What doesn't show at all stays as it is.
void TransformPixels(QImage& picture, PixelTransform transform);

// Puts one pixel over another; the alpha counts beside its own.
QRgb BlendPixel(QRgb source, QRgb there, int alpha = 255);

}  // namespace kwv

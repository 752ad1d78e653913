// The ways to reduce colours. Each takes the pixels of a canvas and answers one index a byte, with 256 colours.
//
// "First" means from the bottom row upwards, as bitmaps are stored.
#pragma once

#include "platform/drawing/pixels.h"

namespace kwv {

QImage ReduceByHistogram(const QImage& colors);
QImage ReduceByMedianCut(const QImage& colors);

constexpr int PaletteSize = 256;
constexpr QRgb UnusedColor = 0xFF808080;

// Asks for the index of each pixel.
template <class IndexOf>
QImage MapPixels(const QImage& colors, const QList<QRgb>& palette, IndexOf index_of) {
    QImage indexes(colors.size(), QImage::Format_Indexed8);
    indexes.setColorTable(palette);
    for (int y = 0; y < colors.height(); ++y) {
        const QRgb* const from = PixelRow(colors, y);
        std::uint8_t* const to = indexes.scanLine(y);
        for (int x = 0; x < colors.width(); ++x)
            to[x] = std::uint8_t(index_of(from[x], x, y));
    }
    return indexes;
}

}  // namespace kwv

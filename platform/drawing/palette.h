// Bitmaps of few colours: which colours they have, and which of them comes nearest to a pixel.
#pragma once

#include <QImage>

namespace kwv {

// Black and white for 1 bit. For 4 and 8 bits the picture's own colours, or a standard set when there are too many.
QList<QRgb> PaletteFor(const QImage& pixels, int bits);

int NearestColor(const QList<QRgb>& palette, QRgb color);

// Indexes of the nearest colours. A pixel that still has the colour of its index before keeps that index, so that
// equal colours in a palette stay apart.
QImage MatchPalette(const QImage& pixels, const QList<QRgb>& palette, const QImage& indexes_before = {});

}  // namespace kwv

// How pixels change: a brush, a picture and what is there meet by a truth table.
//
// A canvas draws on images of QImage::Format_RGB32, or of one of the two formats that Qt has for pixels with alpha: a
// file has plain colours beside it, what is computed has them multiplied. What is drawn is opaque in each of them (the
// soft edges of letters as far as they cover), and copies of whole pixels carry their alpha.
#pragma once

#include "platform/drawing/canvas.h"

namespace kwv {

constexpr QRgb NoAlpha = 0xFF000000;

inline QRgb ToPixel(TColor color) {
    const TColor rgb = ColorToRGB(color);
    return qRgb(RedOf(rgb), GreenOf(rgb), BlueOf(rgb));
}
inline QRgb* PixelRow(QImage& image, int y) { return reinterpret_cast<QRgb*>(image.scanLine(y)); }
inline const QRgb* PixelRow(const QImage& image, int y) {
    return reinterpret_cast<const QRgb*>(image.constScanLine(y));
}

// One pixel in 32 bits, its colour multiplied by its alpha.
inline QImage ToCanvasPixels(const QImage& picture) {
    return picture.convertToFormat(picture.hasAlphaChannel() ? QImage::Format_ARGB32_Premultiplied
                                                             : QImage::Format_RGB32);
}
QImage AsOpaque(QImage pixels);  // the colours stay as they stand there

// For pixels whose highest byte may be an alpha. It is none when it is 0 everywhere, as most programs leave it.
QImage WithAlphaIfUsed(QImage pixels, QImage::Format format);

// A small file can name a picture of any size. One that is packed and has more pixels than this is refused.
constexpr std::int64_t MostPackedPixels = 256 << 20;

// The truth table of a raster operation, for 32 bits at once.
class TruthTable {
public:
    constexpr explicit TruthTable(RasterOp rop) {
        for (std::size_t row = 0; row < 8; ++row)
            rows_[row] = rop >> (16 + row) & 1 ? 0xFFFFFFFF : 0;
    }
    constexpr QRgb operator()(QRgb brush, QRgb source, QRgb there) const {
        return Choose(brush, Choose(source, Choose(there, rows_[7], rows_[6]), Choose(there, rows_[5], rows_[4])),
                      Choose(source, Choose(there, rows_[3], rows_[2]), Choose(there, rows_[1], rows_[0])));
    }

private:
    static constexpr QRgb Choose(QRgb bits, QRgb set, QRgb cleared) { return (bits & set) | (~bits & cleared); }
    std::array<QRgb, 8> rows_{};
};
constexpr bool SameTable(RasterOp one, RasterOp other) { return ((one ^ other) & 0xFF0000) == 0; }

// What a pen or brush puts down: one colour, or tiles anchored at the device.
struct Ink {
    QRgb Color = NoAlpha;
    QImage Tile;

    // Its pixels from a place on, in an image of the given scale.
    void WriteTo(std::span<QRgb> row, int left, int y, int scale) const;
};

// Fills a rectangle, in the image's own pixels, that lies inside the image.
void FillPixels(QImage& image, int scale, const QRect& area, const Ink& ink, RasterOp rop);

}  // namespace kwv

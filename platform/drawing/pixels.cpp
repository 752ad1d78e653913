#include "platform/drawing/pixels.h"

namespace kwv {

namespace {

int Wrapped(int position, int size) {
    const int rest = position % size;
    return rest < 0 ? rest + size : rest;
}

// Most of what a window shows.
void FillPlain(QImage& image, const QRect& area, QRgb color) {
    QRgb* const first = PixelRow(image, area.top()) + area.left();
    const qsizetype next_row = image.bytesPerLine() / qsizetype(sizeof(QRgb));
    for (int y = 0; y < area.height(); ++y)
        std::fill_n(first + y * next_row, area.width(), color);
}

}  // namespace

QImage AsOpaque(QImage pixels) {
    for (int y = 0; y < pixels.height(); ++y)
        for (QRgb& pixel : std::span(PixelRow(pixels, y), std::size_t(pixels.width())))
            pixel |= NoAlpha;
    pixels.reinterpretAsFormat(QImage::Format_RGB32);
    return pixels;
}

QImage WithAlphaIfUsed(QImage pixels, QImage::Format format) {
    for (int y = 0; y < pixels.height(); ++y) {
        QRgb used = 0;
        for (const QRgb pixel : std::span(PixelRow(std::as_const(pixels), y), std::size_t(pixels.width())))
            used |= pixel & NoAlpha;
        if (used != 0) {
            pixels.reinterpretAsFormat(format);
            return pixels;
        }
    }
    return AsOpaque(std::move(pixels));
}

void Ink::WriteTo(std::span<QRgb> row, int left, int y, int scale) const {
    if (Tile.isNull()) {
        std::fill_n(row.data(), row.size(), Color);
        return;
    }
    const QRgb* tile = PixelRow(Tile, Wrapped(y / scale, Tile.height()));
    for (int x = left; QRgb & pixel : row)
        pixel = tile[Wrapped(x++ / scale, Tile.width())] | NoAlpha;
}

void FillPixels(QImage& image, int scale, const QRect& area, const Ink& ink, RasterOp rop) {
    const bool replaces = SameTable(rop, ropPattern);
    if (replaces && ink.Tile.isNull())
        return FillPlain(image, area, ink.Color);
    const TruthTable table(rop);
    std::vector<QRgb> brush(std::size_t(area.width()));
    for (int y = area.top(); y <= area.bottom(); ++y) {
        ink.WriteTo(brush, area.left(), y, scale);
        QRgb* there = PixelRow(image, y) + area.left();
        for (const QRgb color : brush) {
            *there = (replaces ? color : table(color, 0, *there)) | NoAlpha;
            ++there;
        }
    }
}

}  // namespace kwv

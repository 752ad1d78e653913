#include "platform/drawing/pixels.h"

namespace {

QRgb* Row(QImage& image, int y) { return reinterpret_cast<QRgb*>(image.scanLine(y)); }

int Wrapped(int position, int size) {
    const int rest = position % size;
    return rest < 0 ? rest + size : rest;
}

QImage WithInvertedAlpha(QImage image, QImage::Format format) {
    for (int y = 0; y < image.height(); ++y) {
        QRgb* row = Row(image, y);
        for (int x = 0; x < image.width(); ++x)
            row[x] ^= NoAlpha;
    }
    image.reinterpretAsFormat(format);
    return image;
}

}  // namespace

QImage ToCanvasPixels(const QImage& picture) {
    if (!picture.hasAlphaChannel())
        return picture.convertToFormat(QImage::Format_RGB32);
    return WithInvertedAlpha(picture.convertToFormat(QImage::Format_ARGB32_Premultiplied), QImage::Format_RGB32);
}

QImage FromCanvasPixels(const QImage& pixels) {
    return WithInvertedAlpha(pixels, QImage::Format_ARGB32_Premultiplied);
}

QRgb Ink::At(int x, int y) const {
    const auto* row = reinterpret_cast<const QRgb*>(Tile.constScanLine(Wrapped(y, Tile.height())));
    return row[Wrapped(x, Tile.width())];
}

void FillPixels(QImage& target, int scale, const QRect& area, const Ink& ink, RasterOp rop) {
    const bool plain = ink.Tile.isNull() && (rop & 0xFF0000) == (ropPattern & 0xFF0000);
    const TruthTable table(rop);
    const int left = area.left() * scale, width = area.width() * scale;
    for (int y = area.top() * scale; y < (area.top() + area.height()) * scale; ++y) {
        QRgb* row = Row(target, y) + left;
        if (plain) {
            std::fill_n(row, width, ink.Color);
        } else if (ink.Tile.isNull()) {
            for (int x = 0; x < width; ++x)
                row[x] = table(ink.Color, 0, row[x]) | NoAlpha;
        } else {
            for (int x = 0; x < width; ++x)
                if (const QRgb color = ink.At((left + x) / scale, y / scale))
                    row[x] = table(color, 0, row[x]) | NoAlpha;
        }
    }
}

#include "platform/drawing/pixels.h"

namespace {

int Wrapped(int position, int size) {
    const int rest = position % size;
    return rest < 0 ? rest + size : rest;
}

QImage WithInvertedAlpha(QImage image, QImage::Format format) {
    for (int y = 0; y < image.height(); ++y)
        for (QRgb& pixel : std::span(PixelRow(image, y), std::size_t(image.width())))
            pixel ^= NoAlpha;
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

bool HasAlpha(const QImage& pixels) {
    for (int y = 0; y < pixels.height(); ++y) {
        QRgb common = NoAlpha;
        for (const QRgb pixel : std::span(PixelRow(pixels, y), std::size_t(pixels.width())))
            common &= pixel;
        if (common != NoAlpha)
            return true;
    }
    return false;
}

void Ink::WriteTo(std::span<QRgb> row, int left, int y, int scale) const {
    if (Tile.isNull()) {
        std::fill_n(row.data(), row.size(), Color);
        return;
    }
    const QRgb* tile = PixelRow(Tile, Wrapped(y / scale, Tile.height()));
    for (int x = left; QRgb& pixel : row)
        pixel = tile[Wrapped(x++ / scale, Tile.width())] | NoAlpha;
}

void FillPixels(QImage& image, int scale, const QRect& area, const Ink& ink, RasterOp rop) {
    const bool replaces = SameTable(rop, ropPattern);
    const TruthTable table(rop);
    std::vector<QRgb> brush(replaces ? 0 : std::size_t(area.width()));
    QRgb* from = PixelRow(image, area.top()) + area.left();
    for (int y = area.top(); y <= area.bottom(); ++y, from += image.bytesPerLine() / qsizetype(sizeof(QRgb))) {
        const std::span row(from, std::size_t(area.width()));
        if (replaces) {
            ink.WriteTo(row, area.left(), y, scale);
            continue;
        }
        ink.WriteTo(brush, area.left(), y, scale);
        for (std::size_t x = 0; x < row.size(); ++x)
            row[x] = table(brush[x], 0, row[x]) | NoAlpha;
    }
}

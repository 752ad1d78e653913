#include "imaging/gif/color_reduction.h"

#include "imaging/gif/reduction_methods.h"
#include "platform/drawing/palette.h"

namespace kwv {

namespace {

// So many levels from 0 to 255, as far from each other as whole numbers allow.
int Level(int index, int count) { return (index * 510 + count - 1) / (2 * (count - 1)); }

// For each value of a channel the level that comes nearest, the lower one of two.
std::array<int, 256> NearestLevels(int count) {
    std::array<int, 256> nearest{};
    for (int value = 0, index = 0; value < 256; ++value) {
        if (index + 1 < count && Level(index + 1, count) - value < value - Level(index, count))
            ++index;
        nearest[std::size_t(value)] = index;
    }
    return nearest;
}

template <int Reds, int Greens, int Blues>
QImage ReduceToLevels(const QImage& colors) {
    QList<QRgb> palette(PaletteSize, UnusedColor);
    for (int i = 0; i < Reds * Greens * Blues; ++i)
        palette[i] = qRgb(Level(i / Blues / Greens, Reds), Level(i / Blues % Greens, Greens), Level(i % Blues, Blues));
    const auto reds = NearestLevels(Reds), greens = NearestLevels(Greens), blues = NearestLevels(Blues);
    return MapPixels(colors, palette, [&](QRgb color, int, int) {
        return (reds[std::size_t(qRed(color))] * Greens + greens[std::size_t(qGreen(color))]) * Blues +
               blues[std::size_t(qBlue(color))];
    });
}

QImage ReduceToTripel(const QImage& colors) {
    constexpr int Levels = 64;
    QList<QRgb> palette(PaletteSize, NoAlpha);
    for (int i = 0; i < Levels; ++i) {
        palette[i] = qRgb(4 * i, 0, 0);
        palette[Levels + i] = qRgb(0, 4 * i, 0);
        palette[2 * Levels + i] = qRgb(0, 0, 4 * i);
    }
    return MapPixels(colors, palette, [last = colors.height() - 1](QRgb color, int x, int y) {
        const int channels[] = {qRed(color), qGreen(color), qBlue(color)};
        const int channel = (last - y + x) % 3;
        return channel * Levels + channels[channel] / 4;
    });
}

QImage ReduceToGreys(const QImage& colors) {
    QList<QRgb> palette;
    for (int i = 0; i < PaletteSize; ++i)
        palette.push_back(qRgb(i, i, i));
    return MapPixels(colors, palette, [](QRgb color, int, int) {
        return (77 * qRed(color) + 150 * qGreen(color) + 29 * qBlue(color)) / 256;
    });
}

// In the order of TReductionMethod.
constexpr QImage (*Reducers[])(const QImage& colors) = {
    ReduceByHistogram,       ReduceByMedianCut, ReduceToLevels<7, 8, 4>,
    ReduceToLevels<6, 6, 6>, ReduceToTripel,    ReduceToGreys,
};

bool HasColor(const QImage& colors, QRgb color) {
    for (int y = 0; y < colors.height(); ++y)
        for (const QRgb pixel : std::span(PixelRow(colors, y), std::size_t(colors.width())))
            if ((pixel | NoAlpha) == color)
                return true;
    return false;
}

// Whoever shares the entry of that colour moves to the next best one.
QImage SetApart(const QImage& indexes, const QImage& colors, QRgb color) {
    QList<QRgb> palette = indexes.colorTable();
    const qsizetype found = palette.indexOf(color);
    if (found < 0 && !HasColor(colors, color))
        return indexes;
    const int own = int(found < 0 ? palette.size() - 1 : found);
    QList<QRgb> others = palette;
    others.removeAt(own);
    const int nearest = NearestColor(others, palette[own]);
    const int next_best = nearest < own ? nearest : nearest + 1;  // its place in the whole palette
    palette[own] = color;
    return MapPixels(colors, palette, [&](QRgb pixel, int x, int y) {
        const int index = indexes.constScanLine(y)[x];
        return (pixel | NoAlpha) == color ? own : index == own ? next_best : index;
    });
}

void MustHavePixels(const TBitmap& bitmap) {
    if (bitmap.IsEmpty())
        throw EInvalidGraphic(u"Bitmap image is not valid"_tr);
}

}  // namespace

TBitmap ReduceColors(const TBitmap& bitmap, TReductionMethod method, TColor kept) {
    MustHavePixels(bitmap);
    if (bitmap.Format() == PixelFormat::Bit8 && method != TReductionMethod::Grayscale)
        return bitmap;
    const QImage colors = ToCanvasPixels(bitmap.ToImage());
    const QImage indexes = Reducers[std::size_t(method)](colors);
    return TBitmap(kept == clNone ? indexes : SetApart(indexes, colors, ToPixel(kept)));
}

TMemoryStream BitmapToDibStream(const TBitmap& bitmap, PixelFormat format, TReductionMethod method) {
    MustHavePixels(bitmap);
    TBitmap converted = format == PixelFormat::Bit8 ? ReduceColors(bitmap, method) : bitmap;
    converted.SetFormat(format);
    TMemoryStream file;
    converted.SaveToStream(file);
    file.SetPosition(0);
    return file;
}

}  // namespace kwv

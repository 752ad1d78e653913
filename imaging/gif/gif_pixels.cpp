#include "imaging/gif/gif_pixels.h"

#include "imaging/gif/gif_errors.h"
#include "platform/base/large_pages.h"
#include "platform/drawing/pixels.h"

namespace kwv {

namespace {

// The rows in the order in which they are stored. Interlaced ones come in four passes, so that the whole picture shows
// early.
std::vector<int> StoredRows(int height, bool interlaced) {
    struct Pass {
        int First, Step;
    };
    constexpr Pass Single[] = {{0, 1}}, Interlaced[] = {{0, 8}, {4, 8}, {2, 4}, {1, 2}};
    std::vector<int> rows;
    rows.reserve(std::size_t(height));
    for (const Pass pass : interlaced ? std::span<const Pass>(Interlaced) : Single)
        for (int row = pass.First; row < height; row += pass.Step)
            rows.push_back(row);
    return rows;
}

PixelFormat FormatFor(std::size_t colors) {
    if (colors == 0 || colors > 256)
        FailGif(QStringLiteral("Wrong number of colors; must be a power of 2"));
    return colors <= 2 ? PixelFormat::Bit1 : colors <= 16 ? PixelFormat::Bit4 : PixelFormat::Bit8;
}

QList<QRgb> PaletteOf(const std::vector<TColor>& colors, int size) {
    constexpr QRgb Unused = 0xFF808080;
    QList<QRgb> palette(size, Unused);
    std::ranges::transform(colors, palette.begin(), ToPixel);
    return palette;
}

}  // namespace

BitmapPixels UnpackPixels(GifPicture& picture, const PercentDone& progress) {
    const auto [width, height] = picture.Size;
    if (width == 0 || height == 0)
        return {};
    const PixelFormat format = FormatFor(picture.Colors.size());
    const int bits = BitsPerPixel(format);
    QImage image(width, height, QImage::Format_Indexed8);
    if (image.isNull())
        FailGif(QStringLiteral("GIF encoded data is corrupt"));
    image.setColorTable(PaletteOf(picture.Colors, 1 << bits));
    PreferLargePages(image.bits(), std::size_t(image.sizeInBytes()));

    const std::vector<std::uint8_t> pixels = LzwDecode(picture.Data, std::int64_t(width) * height, bits, progress);
    const std::vector<int> rows = StoredRows(height, picture.Interlaced);
    const std::size_t whole_rows = pixels.size() / std::size_t(width);
    for (std::size_t i = 0; i < rows.size(); ++i) {
        if (i < whole_rows)
            std::copy_n(&pixels[i * std::size_t(width)], width, image.scanLine(rows[i]));
        else
            std::fill_n(image.scanLine(rows[i]), width, std::uint8_t(0));
    }
    if (whole_rows < rows.size()) {
        picture.Corrupted = true;
        ReportCorruption(QStringLiteral("Stream read error"));
    }
    return {image, format};
}

QByteArray PackPixels(const BitmapPixels& pixels, const PercentDone& progress) {
    const QImage& image = pixels.Image;
    LzwEncoder encoder(BitsPerPixel(pixels.Format));
    for (int y = 0; y < image.height(); ++y) {
        encoder.Add({image.constScanLine(y), std::size_t(image.width())});
        if (progress)
            progress((y + 1) * 100 / image.height());
    }
    return encoder.Finish();
}

}  // namespace kwv

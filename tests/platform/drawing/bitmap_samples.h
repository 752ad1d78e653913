// Good bitmap files of every kind that the reader knows, small enough to cut and to damage in every place.
#pragma once

#include "platform/base/stream.h"
#include "platform/drawing/bitmap_file.h"
#include "platform/drawing/pixels.h"

#include <random>

namespace kwv {

struct BitmapSample {
    const char* Name;
    QByteArray File;
};

// A file of another program's, put together by hand.
struct ForeignBitmap {
    std::uint32_t HeaderSize = 40;
    int Width = 0, Height = 0, Bits = 0;
    std::uint32_t Compression = 0;
    std::vector<std::uint32_t> Masks;  // behind the first 40 bytes, or a part of a longer header
    std::vector<std::uint32_t> Palette;
    QByteArray Pixels;

    QByteArray ToFile() const {
        const bool is_old = HeaderSize == 12;
        TMemoryStream file;
        file.WriteBytes("BM");
        file.SetPosition(14);
        file.WriteNumber(HeaderSize);
        if (is_old) {
            file.WriteNumber(std::uint16_t(Width));
            file.WriteNumber(std::uint16_t(Height));
        } else {
            file.WriteNumber(std::int32_t(Width));
            file.WriteNumber(std::int32_t(Height));
        }
        file.WriteNumber(std::uint16_t(1));
        file.WriteNumber(std::uint16_t(Bits));
        if (!is_old) {
            file.WriteNumber(Compression);
            file.SetPosition(46);
            file.WriteNumber(std::uint32_t(Palette.size()));
            file.WriteNumber(std::uint32_t(0));
        }
        for (const std::uint32_t mask : Masks)
            file.WriteNumber(mask);
        file.SetPosition(std::max<std::int64_t>(file.Position(), 14 + HeaderSize));
        for (const std::uint32_t color : Palette)
            file.WriteBuffer(&color, is_old ? 3 : 4);
        const auto pixels_at = std::uint32_t(file.Position());
        file.WriteBytes(Pixels);
        file.SetPosition(10);
        file.WriteNumber(pixels_at);
        return file.Bytes();
    }
};

// Whatever the dice give, for one of our own files.
inline BitmapPixels RandomPixels(PixelFormat format, int width, int height) {
    std::mt19937 random{std::uint32_t(format)};
    const unsigned colors = HasPalette(format) ? 1u << BitsPerPixel(format) : 0;
    QImage image(width, height,
                 colors                       ? QImage::Format_Indexed8
                 : BitsPerPixel(format) == 32 ? QImage::Format_ARGB32_Premultiplied
                                              : QImage::Format_RGB32);
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            if (colors)
                image.scanLine(y)[x] = std::uint8_t(random() % colors);
            else
                PixelRow(image, y)[x] = BitsPerPixel(format) == 32 ? random() : random() | NoAlpha;
    QList<QRgb> palette;
    for (unsigned i = 0; i < colors; ++i)
        palette.push_back(random() | NoAlpha);
    image.setColorTable(palette);
    return {image, format};
}

inline std::vector<BitmapSample> GoodBitmaps() {
    using enum PixelFormat;
    const auto own = [](PixelFormat format) { return WriteBitmapFile(RandomPixels(format, 13, 5)); };
    const auto hex = [](const char* digits) { return QByteArray::fromHex(digits); };
    const std::vector<std::uint32_t> colors = {0x000000, 0xFF0000, 0x00FF00, 0x0000FF, 0xFFFF00};
    const std::vector<std::uint32_t> rgb = {0xFF, 0xFF00, 0xFF0000}, argb = {0xFF000000, 0xFF0000, 0xFF00, 0xFF};
    const std::vector<std::uint32_t> four_bits = {0xF00, 0xF0, 0xF, 0xF000};
    const QByteArray two_by_two = hex("112233440F1E2D3CFFEEDDCCBBAA9988");
    // Five times 1; two pixels left out; 2, 3 and 4 one by one. Next row: four times 2. The end.
    const QByteArray runs8 = hex("0501"
                                 "00020200"
                                 "000302030400"
                                 "0000"
                                 "0402"
                                 "0001");
    // Five pixels of 1 and 2 in turn; 3, 4, 1, 2 and 3 one by one. Next row: ten times 3. The end.
    const QByteArray runs4 = hex("0512"
                                 "000534123000"
                                 "0000"
                                 "0A33"
                                 "0001");
    return {
        {"1 bit", own(Bit1)},
        {"4 bits", own(Bit4)},
        {"8 bits", own(Bit8)},
        {"15 bits", own(Bit15)},
        {"16 bits", own(Bit16)},
        {"24 bits", own(Bit24)},
        {"32 bits", own(Bit32)},
        {"top row first", ForeignBitmap{40, 3, -2, 8, 0, {}, colors, hex("0001020003040000")}.ToFile()},
        {"the oldest header", ForeignBitmap{12, 3, 2, 1, 0, {}, {0xFF, 0xFF00}, hex("A000000040000000")}.ToFile()},
        {"few colours", ForeignBitmap{124, 3, 2, 4, 0, {}, colors, hex("0120000034000000")}.ToFile()},
        {"masks behind the header", ForeignBitmap{40, 2, 2, 32, 3, rgb, {}, two_by_two}.ToFile()},
        {"masks with alpha", ForeignBitmap{108, 2, 2, 32, 3, argb, {}, two_by_two}.ToFile()},
        {"masks of 4 bits", ForeignBitmap{108, 2, 2, 16, 3, four_bits, {}, two_by_two.first(8)}.ToFile()},
        {"runs of 8 bits", ForeignBitmap{40, 10, 3, 8, 1, {}, colors, runs8}.ToFile()},
        {"runs of 4 bits", ForeignBitmap{40, 10, 2, 4, 2, {}, colors, runs4}.ToFile()},
    };
}

}  // namespace kwv

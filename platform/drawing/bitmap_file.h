// What a bitmap holds, and bitmap files: their bytes to pixels and back.
#pragma once

#include <QImage>

namespace kwv {

enum class PixelFormat : std::uint8_t { Device, Bit1, Bit4, Bit8, Bit15, Bit16, Bit24, Bit32 };

constexpr int BitsPerPixel(PixelFormat format) {
    constexpr int Bits[] = {32, 1, 4, 8, 16, 16, 24, 32};  // the screen has 32
    return Bits[std::size_t(format)];
}
constexpr bool HasPalette(PixelFormat format) { return BitsPerPixel(format) <= 8; }

struct BitmapPixels {
    // With a palette one index a byte, in QImage::Format_Indexed8 with all its 2, 16 or 256 colours; else what a canvas
    // can draw on, see pixels.h.
    QImage Image;
    PixelFormat Format = PixelFormat::Device;
};

// 1, 4, 8, 16, 24 and 32 bits, with runs or channel masks, rows in either order. Memory is taken only for pixels that
// the file has; one that isn't whole is an EInvalidGraphic.
BitmapPixels ReadBitmapFile(const QByteArray& file);

// The highest byte of 32-bit pixels is their alpha. Plain colours beside it are written as such, so that other programs
// see them, too.
QByteArray WriteBitmapFile(const BitmapPixels& pixels);

}  // namespace kwv

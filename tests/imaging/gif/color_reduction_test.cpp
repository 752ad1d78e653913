// Which 256 colours a picture gets, and which of them its pixels.
#include "imaging/gif/color_reduction.h"
#include "platform/drawing/pixels.h"
#include "tests/support/longer_runs.h"
#include "tests/support/picture.h"

#include <gtest/gtest.h>
#include <random>

namespace kwv {

namespace {

using enum TReductionMethod;

TBitmap Colored(int width, int height, const std::function<std::uint32_t(int index)>& color) {
    std::vector<std::uint32_t> pixels;
    for (int i = 0; i < width * height; ++i)
        pixels.push_back(color(i));
    TBitmap bitmap(width, height, PixelFormat::Bit24);
    bitmap.SetPixels(pixels);
    return bitmap;
}

int IndexAt(const TBitmap& bitmap, int x, int y) { return bitmap.Indexes().pixelIndex(x, y); }

}  // namespace

TEST(ColorReduction, FixedPalettesTakeTheNearestLevel) {
    const struct {
        TReductionMethod Method;
        std::uint32_t Color;
        int Index;
        TColor Result;
    } cases[] = {
        {Levels7R8G4B, 0xFFFFFF, 223, clWhite},
        {Levels7R8G4B, 0x15122A, 0, clBlack},  // 21, 18, 42: just below the middle
        {Levels7R8G4B, 0x16132B, 37, Rgb(43, 36, 85)},
        {Levels6R6G6B, 0xFFFFFF, 215, clWhite},
        {Levels6R6G6B, 0x19334D, 8, Rgb(0, 51, 102)},
        {Grayscale, 0xFF0000, 76, Rgb(76, 76, 76)},
        {Grayscale, 0xFFFFFF, 255, clWhite},
        {MedianCut, 0x808080, 0, Rgb(143, 143, 143)},  // the upper end of its cell
        {MedianCut, 0x0F0F0F, 0, clBlack},
    };
    for (const auto& [method, color, index, result] : cases) {
        const TBitmap reduced = ReduceColors(Colored(1, 1, [color](int) { return color; }), method);
        EXPECT_EQ(IndexAt(reduced, 0, 0), index) << std::hex << color;
        EXPECT_EQ(PixelOf(reduced.ToImage(), 0, 0), result) << std::hex << color;
    }
}

TEST(ColorReduction, TripelKeepsOneChannelInTurn) {
    const TBitmap reduced = ReduceColors(Colored(2, 4, [](int) { return 0x4080C0; }), Tripel);
    const int red = 0x40 / 4, green = 64 + 0x80 / 4, blue = 128 + 0xC0 / 4;
    const int from_below[][2] = {{red, green}, {green, blue}, {blue, red}, {red, green}};
    for (int y = 0; y < 4; ++y)
        for (int x = 0; x < 2; ++x)
            EXPECT_EQ(IndexAt(reduced, x, 3 - y), from_below[y][x]);
}

TEST(ColorReduction, HistogramKeepsFrequentColors) {
    // 256 colours stay exactly as they are; the more frequent ones come first.
    const TBitmap few = Colored(300, 10, [](int i) { return i % 300 < 255 ? unsigned(i) % 300 * 0x10305 : 0xABCDEF; });
    const TBitmap reduced = ReduceColors(few, Histogram);
    EXPECT_EQ(reduced.Pixels(), few.Pixels());
    EXPECT_EQ(reduced.Palette()[0], Rgb(0xAB, 0xCD, 0xEF));
    EXPECT_EQ(ReduceColors(few, Histogram, clGreen).Pixels(), few.Pixels());  // none of them is green

    // 3000 are too many to be counted one by one: the last bit of blue doesn't count any more, the others do.
    const TBitmap many = Colored(100, 40, [](int i) { return i < 1000 ? 0x010101u : 0x400000u + unsigned(i) % 3000; });
    EXPECT_EQ(ReduceColors(many, Histogram).Palette()[0], Rgb(1, 1, 0));
}

TEST(ColorReduction, MedianCutComesNear) {
    std::mt19937 random(WalkSeed(1));
    const TBitmap noise = Colored(100, 100, [&](int) { return std::uint32_t(random() & 0xFFFFFF); });
    const std::vector<std::uint32_t> before = noise.Pixels(), after = ReduceColors(noise, MedianCut).Pixels();
    for (std::size_t i = 0; i < before.size(); ++i)
        for (const int shift : {0, 8, 16})
            EXPECT_LE(std::abs(int(before[i] >> shift & 0xFF) - int(after[i] >> shift & 0xFF)), 64);
}

TEST(ColorReduction, LeavesIndexedBitmapsAlone) {
    TBitmap bitmap(2, 1, PixelFormat::Bit8);
    bitmap.SetPalette(std::array{clRed, clRed, clBlue});
    EXPECT_EQ(ReduceColors(bitmap, MedianCut).Palette(), bitmap.Palette());
    EXPECT_EQ(ReduceColors(bitmap, Grayscale).Palette()[1], Rgb(1, 1, 1));
    EXPECT_THROW(ReduceColors(TBitmap(), Histogram), EInvalidGraphic);
}

TEST(ColorReduction, MakesAFileOfEachDepth) {
    const TBitmap bitmap = Colored(2, 1, [](int i) { return i == 0 ? 0x0000FFu : 0xFF0000u; });
    for (const PixelFormat format : {PixelFormat::Bit1, PixelFormat::Bit4, PixelFormat::Bit8, PixelFormat::Bit24}) {
        TMemoryStream file = BitmapToDibStream(bitmap, format, Grayscale);
        TBitmap read;
        read.LoadFromStream(file);
        EXPECT_EQ(read.Format(), format);
        EXPECT_EQ(PixelOf(read.ToImage(), 1, 0) == Rgb(76, 76, 76), format == PixelFormat::Bit8);
    }
    EXPECT_THROW(BitmapToDibStream(TBitmap(), PixelFormat::Bit4), EInvalidGraphic);
}

}  // namespace kwv

// Bitmap files: written, read back, read from others, and damaged ones.
#include "tests/platform/drawing/bitmap_samples.h"
#include "tests/support/longer_runs.h"

#include <gtest/gtest.h>

namespace kwv {

TEST(BitmapFile, EveryDepthComesBackExactly) {
    using enum PixelFormat;
    for (const PixelFormat format : {Bit1, Bit4, Bit8, Bit24, Bit32, Device}) {
        for (const int width : {1, 7, 8, 33}) {
            const BitmapPixels pixels = RandomPixels(format, width, 3);
            const BitmapPixels read = ReadBitmapFile(WriteBitmapFile(pixels));
            EXPECT_EQ(read.Format, format == Device ? Bit32 : format);
            EXPECT_EQ(read.Image.colorTable(), pixels.Image.colorTable());
            for (int y = 0; y < 3; ++y)
                EXPECT_EQ(std::memcmp(read.Image.constScanLine(y), pixels.Image.constScanLine(y),
                                      std::size_t(width * pixels.Image.depth() / 8)),
                          0)
                    << BitsPerPixel(format);
        }
    }
}

TEST(BitmapFile, GoodFilesReadAsQtReadsThem) {
    for (const BitmapSample& sample : GoodBitmaps()) {
        SCOPED_TRACE(sample.Name);
        const BitmapPixels read = ReadBitmapFile(sample.File);
        // There Qt makes 31 of 31 a 248, we a 255, and nothing is clear.
        const bool has_16_bits = sample.File[28] == 16;
        const QImage pixels = ToCanvasPixels(read.Image), by_qt = QImage::fromData(sample.File, "bmp");
        const QImage expected = has_16_bits ? by_qt.convertToFormat(QImage::Format_RGB32) : ToCanvasPixels(by_qt);
        ASSERT_EQ(pixels.size(), expected.size());
        EXPECT_TRUE(!has_16_bits || !pixels.hasAlphaChannel());
        const QRgb mask = has_16_bits ? 0xF0F0F0 : 0xFFFFFF;
        for (int y = 0; y < pixels.height(); ++y)
            for (int x = 0; x < pixels.width(); ++x)
                EXPECT_EQ(PixelRow(pixels, y)[x] & mask, PixelRow(expected, y)[x] & mask) << x << " " << y;
        if (read.Format == PixelFormat::Bit15 || read.Format == PixelFormat::Bit16) {
            EXPECT_EQ(WriteBitmapFile(read), sample.File);
        }
        if (by_qt.hasAlphaChannel() && !has_16_bits) {
            EXPECT_EQ(QImage::fromData(WriteBitmapFile(read), "bmp"), by_qt);
        }
    }
}

TEST(BitmapFile, CutOrDamagedFilesGiveAPictureOrAnError) {
    std::mt19937 random(WalkSeed(1));
    int pictures = 0, errors = 0;
    const auto read = [&](const QByteArray& file) {
        try {
            const QImage image = ReadBitmapFile(file).Image;
            EXPECT_FALSE(image.isNull());
            EXPECT_LE(image.sizeInBytes(), 160 * file.size());
            ++pictures;
        } catch (const EInvalidGraphic&) {
            ++errors;
        }
    };
    for (const BitmapSample& sample : GoodBitmaps()) {
        for (qsizetype size = 0; size < sample.File.size(); ++size)
            read(sample.File.first(size));
        for (int i = 0; i < 1000; ++i) {
            QByteArray damaged = sample.File;
            for (unsigned bytes = 1 + random() % 4; bytes > 0; --bytes)
                damaged[qsizetype(random() % std::min<std::size_t>(damaged.size(), 150))] = char(random());
            read(damaged);
        }
    }
    EXPECT_GT(pictures, 1000);
    EXPECT_GT(errors, 1000);
}

TEST(BitmapFile, RunsLeadNeitherBeyondThePictureNorToAHugeOne) {
    ForeignBitmap bitmap;
    bitmap.Width = bitmap.Height = 100;
    bitmap.Bits = 8;
    bitmap.Compression = 1;
    bitmap.Palette = {0};
    bitmap.Pixels = QByteArray(2 * (INT_MAX / 255 + 10), '\xFF');  // as many pixels as an int can count, in one row
    EXPECT_THROW(ReadBitmapFile(bitmap.ToFile()), EInvalidGraphic);
    bitmap.Width = bitmap.Height = 30'000;
    EXPECT_THROW(ReadBitmapFile(bitmap.ToFile()), EInvalidGraphic);
}

}  // namespace kwv

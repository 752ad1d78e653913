// Bitmaps stored compressed, and what damaged ones do.
#include "library/foundation/drawing/bitmap.h"

#include "library/base/errors.h"
#include "library/foundation/drawing/alpha_bitmap.h"
#include "library/foundation/drawing/compressed_data.h"
#include "tests/platform/drawing/bitmap_samples.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

QByteArray Hex(const char* digits) { return QByteArray::fromHex(digits); }

TqvBitmap Sample(PixelFormat format) {
    TqvBitmap bitmap;
    bitmap.Assign(TBitmap(RandomPixels(format, 7, 5).Image));
    bitmap.SetFormat(format);
    bitmap.Canvas().FillRect({0, 1, 7, 4}, clTeal);
    bitmap.FreeCanvas();
    bitmap.CompressData = true;
    return bitmap;
}

QByteArray Stored(const TqvBitmap& bitmap) {
    TMemoryStream stream;
    bitmap.WriteData(stream);
    return stream.Bytes();
}

}  // namespace

TEST(CompressedBitmap, StoresRunsOfBlocks) {
    const struct {
        int BlockLength;
        QByteArray Data, Runs;
    } cases[] = {
        {1, Hex("4141414141424344"), Hex("054183424344")},
        {4, Hex("01020304").repeated(8), Hex("0801020304")},
        {1, QByteArray(130, 'a'),
         QByteArray("\x7D"
                    "a"
                    "\x05"
                    "a")},
        {1, "ABB",
         QByteArray("\x81"
                    "A"
                    "\x02"
                    "B")},
        {3, "abcabcdef",
         QByteArray("\x02"
                    "abc"
                    "\x81"
                    "def")},
        {1, {}, {}},
    };
    for (const auto& test : cases) {
        EXPECT_EQ(PackRuns(test.Data, test.BlockLength), test.Runs) << test.Runs.toHex().constData();
        EXPECT_EQ(UnpackRuns(test.Runs, test.BlockLength), test.Data) << test.Runs.toHex().constData();
    }
}

TEST(CompressedBitmap, SaysTheSameAsPlainData) {
    using enum PixelFormat;
    for (const PixelFormat format : {Bit1, Bit4, Bit8, Bit16, Bit24, Bit32}) {
        TqvBitmap bitmap = Sample(format), read, read_plain;
        TMemoryStream stream("before" + Stored(bitmap) + "behind");
        stream.SetPosition(6);
        read.ReadData(stream);
        EXPECT_EQ(stream.ReadBytes(6), "behind");

        bitmap.CompressData = false;
        TMemoryStream plain(Stored(bitmap));
        read_plain.ReadData(plain);
        EXPECT_EQ(read.Format(), format);
        EXPECT_EQ(read.Pixels(), read_plain.Pixels()) << int(format);
    }
}

TEST(CompressedBitmap, ReadsTheFirstVersionAndPlainData) {
    TqvBitmap bitmap = Sample(PixelFormat::Bit24), read;
    bitmap.CompressData = false;
    const QByteArray plain = Stored(bitmap), runs = PackRuns(plain, 1);
    TMemoryStream plain_stream(plain);
    read.ReadData(plain_stream);
    EXPECT_EQ(read.Pixels(), bitmap.Pixels());

    TMemoryStream old;
    old.WriteNumber(std::int32_t(runs.size()));
    old.WriteBytes("XDBM" + Hex("0100") + runs);
    old.SetPosition(0);
    read = {};
    read.ReadData(old);
    EXPECT_EQ(read.Pixels(), bitmap.Pixels());
}

TEST(CompressedBitmap, DamagedDataLeavesTheOldPicture) {
    const QByteArray good = Stored(Sample(PixelFormat::Bit24));
    std::vector<QByteArray> damaged;
    for (qsizetype length = 0; length < good.size(); ++length)
        damaged.push_back(good.first(length));
    const auto changed = [&](qsizetype at, const char* digits) {
        damaged.push_back(QByteArray(good).replace(at, qstrlen(digits) / 2, Hex(digits)));
    };
    changed(0, "FFFFFF7F");  // longer than the stream
    changed(0, "FFFFFFFF");
    changed(0, "00000000");  // nothing behind the head
    changed(8, "0300");      // an unknown version
    changed(10, "00");       // no block length
    changed(11, "FF");       // more raw bytes than a block has

    TqvBitmap bitmap = Sample(PixelFormat::Bit32);
    const auto before = bitmap.Pixels();
    for (const QByteArray& bytes : damaged) {
        TMemoryStream stream(bytes);
        EXPECT_THROW(bitmap.ReadData(stream), EReadError) << bytes.left(16).toHex().constData();
        EXPECT_EQ(bitmap.Pixels(), before);
    }
    EXPECT_THROW(UnpackRuns(QByteArray(2'200'000, 127), 1), EReadError) << "140 megabytes";
}

TEST(Bitmap32, Keeps32Bits) {
    TqvBitmap32 bitmap(2, 1);
    EXPECT_THROW(bitmap.SetFormat(PixelFormat::Bit24), EqkException);
    TMemoryStream file;
    TBitmap(3, 2, PixelFormat::Bit8).SaveToStream(file);
    file.SetPosition(0);
    bitmap.LoadFromStream(file);
    EXPECT_EQ(bitmap.Format(), PixelFormat::Bit32);
    EXPECT_EQ(bitmap.Width(), 3);
}

TEST(AlphaBitmap, TransformsTellTransparentPixelsFromTheOthers) {
    using Pixels = std::vector<std::uint32_t>;
    const std::pair<AlphaTransform, Pixels> cases[] = {
        {AlphaTransform::RestoreAlpha, {0x00FF00FF, 0xFF300000, 0x80000060}},
        {AlphaTransform::AverageGrey, {0x00FF00FF, 0xFF101010, 0x80202020}},
        {AlphaTransform::Mask, {0xFFFFFFFF, 0, 0}},
        {AlphaTransform::Opaque, {0xFFFF00FF, 0xFF300000, 0xFF000060}},
        {AlphaTransform::ClearAlpha, {0x00FF00FF, 0x00300000, 0x00000060}},
        {AlphaTransform::Clear, {0x00FF00FF, 0x00FF00FF, 0x00FF00FF}},
    };
    for (const auto& [transform, expected] : cases) {
        TqvAlphaBitmap bitmap(3, 1);
        bitmap.SetPixels(Pixels{0x00FF00FF, 0x00300000, 0x80000060});
        bitmap.SetTransparentColor(clFuchsia);
        bitmap.ApplyAlphaTransform(transform);
        EXPECT_EQ(bitmap.Pixels(), expected) << int(transform);
    }
    TqvAlphaBitmap black(1, 1, 0x00FF00FF);
    black.SetPixels(Pixels{0});
    black.ApplyAlphaTransform(AlphaTransform::Disable);
    EXPECT_NE(black.Pixels(), Pixels{0}) << "black isn't what is transparent here";

    TqvAlphaBitmap tinted(0, 0, 0x40102030);
    tinted.ResizeAndClear(2, 1);
    EXPECT_EQ(tinted.Pixels(), (Pixels{0x40102030, 0x40102030}));
}

TEST(LibraryBitmap, TellsOfSeveralChangesAtOnce) {
    TqvBitmap bitmap(2, 1);
    int told = 0;
    bitmap.OnChange = [&](TPersistent&) { ++told; };
    bitmap.Rotate(Rotation::Left);
    EXPECT_EQ(told, 1);
    bitmap.BeginUpdate();
    bitmap.SetSize(3, 3);
    bitmap.SetTransparentColor(clRed);
    const TqvBitmap copy = bitmap;
    EXPECT_EQ(told, 1);
    bitmap.EndUpdate();
    EXPECT_EQ(told, 2);
    bitmap.BeginUpdate();
    bitmap.EndUpdate(true);
    bitmap.EndUpdate(true);
    EXPECT_EQ(told, 3);
}

TEST(LibraryBitmap, CopiesAPartOfAnotherWithoutStretching) {
    TBitmap source(3, 1, PixelFormat::Bit24);
    source.Canvas().SetPixel(2, 0, clRed);
    TqvBitmap bitmap(2, 1);
    bitmap.CopyBitmapRect(source, {0, 0, 1, 1}, {2, 0});
    EXPECT_EQ(bitmap.Canvas().Pixel(0, 0), clRed);
    EXPECT_EQ(bitmap.Canvas().Pixel(1, 0), clWhite);
}

}  // namespace kwv

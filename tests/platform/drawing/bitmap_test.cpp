// Bitmaps: formats, drawing on them, computing with them, copies.
#include "platform/drawing/bitmap.h"

#include "platform/base/stream.h"
#include "platform/drawing/pixels.h"
#include "tests/platform/drawing/sheet.h"
#include "tests/support/longer_runs.h"

#include <gtest/gtest.h>
#include <random>

namespace kwv {

namespace {

TBitmap Saved(const TBitmap& bitmap) {
    TMemoryStream stream;
    bitmap.SaveToStream(stream);
    stream.SetPosition(0);
    TBitmap read;
    read.LoadFromStream(stream);
    return read;
}

}  // namespace

TEST(Bitmap, WhatIsDrawnIsStoredInEveryFormat) {
    using enum PixelFormat;
    for (const PixelFormat format : {Device, Bit1, Bit4, Bit8, Bit15, Bit16, Bit24, Bit32}) {
        TBitmap bitmap(4, 2, format);
        bitmap.Canvas().FillRect({1, 0, 3, 1}, clBlack);
        EXPECT_EQ(Show(bitmap.ToImage()), "\n.KK.\n....\n") << BitsPerPixel(format);
        bitmap.SetSize(5, 3);
        bitmap.Canvas().SetPixel(4, 2, clBlack);
        bitmap.FreeCanvas();
        EXPECT_EQ(Show(Saved(bitmap).ToImage()), "\n.KK..\n.....\n....K\n") << BitsPerPixel(format);
    }
}

TEST(Bitmap, FewColorsTakeTheNearestOne) {
    TBitmap bitmap(4, 1, PixelFormat::Bit8);
    const std::vector<TColor> palette = {clRed, clWhite, clRed, clBlue};  // red is there twice
    bitmap.SetPalette(palette);
    const std::vector<std::uint32_t> pixels = {0xFE0101, 0x0000FF, 0xFFFFFF, 0xFF0000};
    bitmap.SetPixels(pixels);
    EXPECT_EQ(Show(bitmap.ToImage()), "\nRB.R\n");

    QImage indexes = bitmap.Indexes();
    indexes.scanLine(0)[0] = 2;
    TBitmap other(indexes);
    other.Canvas().SetPixel(2, 0, clBlue);
    indexes = other.Indexes();
    const auto* const after = indexes.constScanLine(0);
    EXPECT_EQ(std::vector<int>(after, after + 4), (std::vector<int>{2, 3, 3, 0}));
}

TEST(Bitmap, ChangingTheFormatKeepsColorsThatFit) {
    TBitmap bitmap(300, 1, PixelFormat::Bit24);
    for (int x = 0; x < 300; ++x)
        bitmap.Canvas().SetPixel(x, 0, Rgb(x % 200, 7, 9));
    const auto before = bitmap.Pixels();
    bitmap.SetFormat(PixelFormat::Bit8);
    EXPECT_EQ(bitmap.Pixels(), before);
    bitmap.SetFormat(PixelFormat::Bit4);
    EXPECT_EQ(bitmap.Palette().size(), 16u);
    EXPECT_NE(bitmap.Pixels(), before);
    bitmap.SetFormat(PixelFormat::Bit1);
    EXPECT_EQ(bitmap.Palette(), (std::vector<TColor>{clBlack, clWhite}));
}

TEST(Bitmap, EachPixelOfAPhotographGetsTheNearestColor) {
    std::mt19937 random(WalkSeed(1));
    std::vector<std::uint32_t> photograph(5000);
    std::ranges::generate(photograph, [&] { return std::uint32_t(random() & 0xFFFFFF); });
    const auto distance = [](QRgb one, QRgb other) {
        const int red = qRed(one) - qRed(other), green = qGreen(one) - qGreen(other), blue = qBlue(one) - qBlue(other);
        return red * red + green * green + blue * blue;
    };
    for (const PixelFormat format : {PixelFormat::Bit4, PixelFormat::Bit8}) {
        TBitmap bitmap(100, 50, PixelFormat::Bit24);
        bitmap.SetPixels(photograph);
        bitmap.SetFormat(format);
        const QList<QRgb> palette = bitmap.Indexes().colorTable();
        const auto pixels = bitmap.Pixels();
        int wrong = 0;
        for (std::size_t i = 0; i < pixels.size(); ++i)
            wrong += std::ranges::any_of(palette, [&](QRgb color) {
                return distance(color, photograph[i]) < distance(pixels[i], photograph[i]);
            });
        EXPECT_EQ(wrong, 0) << BitsPerPixel(format);
    }
}

TEST(Bitmap, OnlyWholePixelCopiesCarryAlpha) {
    const std::vector<std::uint32_t> pixels = {0x80400000, 0xFF0000FF, 0x00000000, 0x12000000};
    TBitmap bitmap(2, 2, PixelFormat::Bit32);
    EXPECT_FALSE(bitmap.HasAlpha());
    bitmap.SetPixels(pixels);
    EXPECT_TRUE(bitmap.HasAlpha());
    EXPECT_EQ(Saved(bitmap).Pixels(), pixels);
    EXPECT_EQ(TBitmap(bitmap.ToImage()).Pixels(), pixels);
    EXPECT_EQ(bitmap.Pixels(false), (std::vector<std::uint32_t>{0, 0x12000000, 0x80400000, 0xFF0000FF}));

    TBitmap copy(2, 2, PixelFormat::Bit32), without(2, 2, PixelFormat::Bit24);
    copy.Canvas().CopyRect({0, 0, 2, 2}, bitmap.Canvas(), {0, 0, 2, 2});
    EXPECT_EQ(copy.Pixels(), pixels);
    without.Canvas().CopyRect({0, 0, 2, 2}, bitmap.Canvas(), {0, 0, 2, 2});
    EXPECT_EQ(without.Pixels(), (std::vector<std::uint32_t>{0x400000, 0xFF, 0, 0}));
    copy.Canvas().CopyRect({0, 0, 2, 1}, TBitmap(2, 1).Canvas(), {0, 0, 2, 1});
    EXPECT_EQ(copy.Pixels(), (std::vector<std::uint32_t>{0xFFFFFFFF, 0xFFFFFFFF, 0, 0x12000000}));
}

// A file's colours are plain, computed ones are multiplied by their alpha.
TEST(Bitmap, WhatIsDrawnOnOneWithAlphaIsOpaque) {
    QImage logo(7, 1, QImage::Format_ARGB32);
    logo.fill(qRgba(200, 100, 50, 128));
    logo.setPixel(6, 0, qRgba(9, 8, 7, 0));
    QImage veil(2, 1, QImage::Format_ARGB32_Premultiplied);
    veil.fill(0);
    veil.setPixel(1, 0, qRgba(0, 0, 51, 51));
    for (const bool is_plain : {true, false}) {
        TBitmap bitmap(is_plain ? logo : logo.convertToFormat(QImage::Format_ARGB32_Premultiplied));
        const auto before = bitmap.Pixels();
        TCanvas& canvas = bitmap.Canvas();
        canvas.FillRect({0, 0, 1, 1}, clBlack);
        canvas.Painter().fillRect(1, 0, 1, 1, Qt::blue);
        canvas.Draw(2, 0, TBitmap(1, 1));
        canvas.AlphaBlend({5, 0, 7, 1}, veil, {0, 0, 2, 1}, 255, true);
        auto expected = before;
        expected[0] = 0xFF000000;
        expected[1] = 0xFF0000FF;
        expected[2] = 0xFFFFFFFF;
        expected[6] = 0x33000033;
        EXPECT_EQ(bitmap.Pixels(), expected);
        EXPECT_EQ(Saved(bitmap).Pixels(), expected);
        EXPECT_EQ(bitmap.ToImage().pixel(4, 0) == logo.pixel(4, 0), is_plain);
        EXPECT_EQ(Saved(bitmap).ToImage(), bitmap.ToImage());
    }
}

// Else the sheet would be left with an alpha, by which all that stands beside the logo is clear.
TEST(Bitmap, OneWithAlphaIsDrawnOverWhatIsThere) {
    QImage logo(3, 1, QImage::Format_ARGB32);
    logo.setPixel(0, 0, qRgba(0, 0, 0, 0));
    logo.setPixel(1, 0, qRgba(255, 0, 0, 51));
    logo.setPixel(2, 0, qRgba(255, 0, 0, 255));
    TBitmap bitmap(logo);
    for (const bool transparent : {false, true}) {
        bitmap.SetTransparent(transparent);
        TBitmap sheet(4, 1);
        sheet.Canvas().SetPixel(3, 0, clBlue);
        sheet.Canvas().Draw(0, 0, bitmap);
        EXPECT_FALSE(sheet.HasAlpha());
        EXPECT_EQ(sheet.Pixels(), (std::vector<std::uint32_t>{0xFFFFFF, 0xFFCCCC, 0xFF0000, 0x0000FF}));
    }
}

TEST(Bitmap, CopiesShareUntilOneIsChanged) {
    TBitmap bitmap(3, 1, PixelFormat::Bit24);
    int changes = 0;
    bitmap.OnChange = [&](TPersistent&) { ++changes; };
    bitmap.Canvas().TextOut(0, 0, u"x"_s);  // the painter stays open
    TBitmap copy = bitmap;
    EXPECT_EQ(copy.ToImage().constBits(), bitmap.ToImage().constBits());
    bitmap.Canvas().FillRect({0, 0, 3, 1}, clRed);
    copy.Canvas().FillRect({1, 0, 2, 1}, clBlue);
    copy.SetSize(1, 1);
    EXPECT_EQ(Show(bitmap.ToImage()), "\nRRR\n");
    EXPECT_EQ(changes, 0);
    bitmap = copy;
    EXPECT_EQ(bitmap.Width(), 1);
    EXPECT_EQ(changes, 1);
}

TEST(Bitmap, TransparentColorIsLeftOut) {
    TBitmap bitmap(3, 1, PixelFormat::Bit24);
    bitmap.Canvas().SetPixel(0, 0, clRed);
    bitmap.Canvas().SetPixel(2, 0, clBlue);
    EXPECT_EQ(bitmap.TransparentColor(), clRed);
    TBitmap sheet(9, 1);
    sheet.Canvas().FillRect({0, 0, 9, 1}, clBlack);
    sheet.Canvas().Draw(0, 0, bitmap);
    bitmap.SetTransparent(true);
    sheet.Canvas().Draw(3, 0, bitmap);
    bitmap.SetTransparentColor(clWhite);
    sheet.Canvas().Draw(6, 0, bitmap);
    EXPECT_EQ(Show(sheet.ToImage()), "\nR.BK.BRKB\n");
}

TEST(Bitmap, SizesThatDontGo) {
    TBitmap bitmap(2, 2);
    EXPECT_THROW(bitmap.SetSize(2'000'000'000, 2'000'000'000), EInvalidGraphic);
    EXPECT_THROW(bitmap.SetPixels(std::vector<std::uint32_t>(3)), EInvalidOperation);
    EXPECT_EQ(bitmap.Width(), 2);
    bitmap.SetSize(-5, 10);
    EXPECT_EQ(bitmap.Width(), 0);
    EXPECT_EQ(bitmap.Height(), 10);
    EXPECT_TRUE(bitmap.IsEmpty());
    bitmap.Canvas().FillRect({0, 0, 1, 1}, clRed);
    EXPECT_TRUE(Saved(bitmap).IsEmpty());
}

}  // namespace kwv

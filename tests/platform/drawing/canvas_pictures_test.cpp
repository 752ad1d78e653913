// Pictures on a canvas: raster operations, stretching, masks, blending, and the byte that holds the alpha.
#include "platform/drawing/pixels.h"
#include "tests/platform/drawing/sheet.h"
#include "tests/support/longer_runs.h"

#include <gtest/gtest.h>
#include <random>

namespace kwv {

namespace {

QImage RandomPicture(std::mt19937& random, int width, int height, int scale = 1) {
    QImage picture = Sheet(width, height, scale);
    for (int y = 0; y < picture.height(); ++y)
        for (int x = 0; x < picture.width(); ++x)
            picture.setPixel(x, y, random());
    return picture;
}

// The new pixel, bit by bit, as the truth table says.
QRgb ByTable(int table, QRgb brush, QRgb source, QRgb there) {
    QRgb result = 0;
    for (int bit = 0; bit < 24; ++bit) {
        const int row = int(4 * (brush >> bit & 1) + 2 * (source >> bit & 1) + (there >> bit & 1));
        result |= QRgb(table >> row & 1) << bit;
    }
    return result | 0xFF000000;
}

// One row of red, blue, black and white pixels.
QImage Row(std::string_view letters) {
    QImage row = Sheet(int(letters.size()), 1);
    TCanvas canvas(row);
    const std::map<char, TColor> colors = {{'R', clRed}, {'B', clBlue}, {'K', clBlack}, {'.', clWhite}};
    for (int x = 0; const char letter : letters)
        canvas.SetPixel(x++, 0, colors.at(letter));
    return row;
}

}  // namespace

TEST(CanvasPictures, EveryRasterOperationFollowsItsTable) {
    std::mt19937 random(WalkSeed(1));
    for (const int scale : {1, 2}) {
        for (int table = 0; table < 256; ++table) {
            const QImage source = RandomPicture(random, 9, 5), before = RandomPicture(random, 9, 5, scale);
            QImage sheet = before.copy(), expected = before.copy();
            TCanvas canvas(sheet);
            canvas.Brush = {0, BrushStyle::Bitmap, {}, RandomPicture(random, 2, 3)};
            for (int y = 0; y < expected.height(); ++y)
                for (int x = 0; x < expected.width(); ++x)
                    expected.setPixel(x, y,
                                      ByTable(table, canvas.Brush.Picture.pixel(x / scale % 2, y / scale % 3),
                                              source.pixel(x / scale, y / scale), before.pixel(x, y)));
            canvas.DrawImage({0, 0, 9, 5}, source, {0, 0, 9, 5}, RasterOp(table) << 16);
            ASSERT_EQ(sheet, expected) << table << " at scale " << scale;
        }
    }
}

TEST(CanvasPictures, PensMeetWhatIsThereIn16Ways) {
    std::mt19937 random(WalkSeed(2));
    const QImage before = RandomPicture(random, 16, 1);
    QImage sheet = before.copy();
    TCanvas canvas(sheet);
    for (int mode = 0; mode < 16; ++mode) {
        canvas.Pen = {Rgb(0x12, 0x34, 0x56), 1, PenStyle::Solid, PenMode(mode)};
        canvas.Line(mode, 0, mode + 1, 0);
    }
    const QRgb pen = 0x123456;
    const auto there = [&](int x) { return before.pixel(x, 0); };
    const QRgb expected[] = {0,
                             ~0u,
                             there(2),
                             ~there(3),
                             pen,
                             ~pen,
                             pen | ~there(6),
                             pen & ~there(7),
                             ~pen | there(8),
                             ~pen & there(9),
                             pen | there(10),
                             ~(pen | there(11)),
                             pen & there(12),
                             ~(pen & there(13)),
                             pen ^ there(14),
                             ~(pen ^ there(15))};
    for (int mode = 0; mode < 16; ++mode)
        EXPECT_EQ(sheet.pixel(mode, 0), expected[mode] | 0xFF000000) << mode;
}

TEST(CanvasPictures, StretchingTakesTheNearestPixel) {
    const QImage source = Row("RBK.");
    const struct {
        TRect Target, Part;
        const char* Picture;
    } cases[] = {
        {{1, 0, 5, 1}, {0, 0, 4, 1}, ".RBK..."},  {{0, 0, 3, 1}, {0, 0, 4, 1}, "RBK...."},
        {{0, 0, 7, 1}, {0, 0, 3, 1}, "RRRBBKK"},  {{7, 0, 0, 1}, {0, 0, 3, 1}, "KKBBRRR"},  // mirrored
        {{0, 0, 3, 1}, {3, 0, 0, 1}, "KBR...."},  {{3, 1, 0, 0}, {3, 1, 0, 0}, "RBK...."},  // twice is not at all
        {{0, 0, 6, 1}, {-1, 0, 2, 1}, "..RRBB."},  // what the picture doesn't have is left out
        {{-2, 0, 4, 1}, {0, 0, 3, 1}, "BBKK..."}, {{0, 0, 4, 1}, {0, 0, 0, 1}, "......."},
        {{0, 0, 0, 1}, {0, 0, 4, 1}, "......."},
    };
    for (const auto& [target, part, picture] : cases) {
        QImage sheet = Sheet(7, 1);
        TCanvas(sheet).DrawImage(target, source, part);
        EXPECT_EQ(Show(sheet), std::string("\n") + picture + "\n");
    }
}

TEST(CanvasPictures, CopyingWithinOneImageReadsTheOldPixels) {
    QImage sheet = Row("RBK....");
    TCanvas canvas(sheet);
    canvas.SetWindowOrigin({-1, 0});
    canvas.CopyRect({0, 0, 5, 1}, canvas, {-1, 0, 4, 1});
    EXPECT_EQ(Show(sheet), "\nRRBK...\n");
}

TEST(CanvasPictures, TransparentColoursLeavePixelsOut) {
    QImage sheet = Row("KKKKKKKK");
    TCanvas canvas(sheet);
    canvas.DrawTransparent({5, 0, 8, 1}, Row("BR."), clRed);
    EXPECT_EQ(Show(sheet), "\nKKKKKBK.\n");
    canvas.DrawTransparent({0, 0, 4, 1}, Row("BR"), clDefault);
    canvas.DrawTransparent({4, 0, 8, 1}, Row("BB"), clBlue);
    EXPECT_EQ(Show(sheet), "\nKKRRKBK.\n");
}

TEST(CanvasPictures, Blending) {
    QImage glass(3, 1, QImage::Format_ARGB32);
    glass.setPixel(0, 0, qRgba(255, 0, 0, 0));
    glass.setPixel(1, 0, qRgba(255, 0, 0, 51));
    glass.setPixel(2, 0, qRgba(255, 0, 0, 255));
    QImage sheet = Sheet(8, 1);
    TCanvas canvas(sheet);
    canvas.AlphaBlend({0, 0, 3, 1}, glass, {0, 0, 3, 1}, 255, true);
    canvas.AlphaBlend({3, 0, 6, 1}, glass, {0, 0, 3, 1}, 102, true);
    canvas.AlphaBlend({6, 0, 7, 1}, Row("K"), {0, 0, 1, 1}, 51, true);  // has no alpha of its own
    canvas.AlphaBlend({7, 0, 8, 1}, Row("K"), {0, 0, 1, 1}, 255, false);
    const TColor expected[] = {
        clWhite, Rgb(255, 204, 204), clRed, clWhite, Rgb(255, 235, 235), Rgb(255, 153, 153), Rgb(204, 204, 204),
        clBlack};
    for (int x = 0; x < 8; ++x)
        EXPECT_EQ(canvas.Pixel(x, 0), expected[x]) << x;
}

TEST(CanvasPictures, CopiesCarryTheAlphaAndAllElseIsOpaque) {
    QImage glass(6, 1, QImage::Format_ARGB32_Premultiplied);
    glass.fill(qRgba(10, 20, 30, 40));
    QImage sheet = Sheet(7, 1);
    EXPECT_FALSE(sheet.hasAlphaChannel());
    TCanvas canvas(sheet);
    canvas.TextOut(0, 0, u"x"_s);  // the painter stays open
    canvas.DrawImage({0, 0, 6, 1}, glass, {0, 0, 6, 1});
    EXPECT_EQ(sheet.copy(0, 0, 6, 1), glass);

    canvas.FillRect({0, 0, 1, 1}, clRed);
    canvas.InvertRect({1, 0, 2, 1});
    canvas.DrawImage({2, 0, 3, 1}, glass, {0, 0, 1, 1}, ropAnd);
    canvas.Painter().fillRect(3, 0, 1, 1, Qt::blue);
    for (int x = 0; x < 7; ++x)
        EXPECT_EQ(PixelRow(sheet, 0)[x] >> 24, x == 4 || x == 5 ? 40u : 255u) << x;
}

}  // namespace kwv

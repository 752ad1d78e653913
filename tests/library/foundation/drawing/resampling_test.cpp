#include "library/foundation/drawing/resampling.h"

#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

TEST(Resampling, OneColorStaysWhatItIs) {
    for (const QRgb color : {0xFFFFFFFF, 0xFF336699, 0x80402010}) {
        for (const TSize from : {TSize{16, 16}, TSize{1, 1}, TSize{1, 5}, TSize{600, 2}}) {
            QImage picture(from.Width, from.Height, QImage::Format_ARGB32_Premultiplied);
            picture.fill(color);
            for (const TSize to : {TSize{32, 32}, TSize{3, 3}, TSize{1, 1}, TSize{4, 1}, TSize{2, 900}}) {
                const QImage stretched = StretchLanczos3(picture, to);
                ASSERT_EQ(stretched.size(), QSize(to.Width, to.Height));
                QImage expected(stretched.size(), picture.format());
                expected.fill(color);
                EXPECT_EQ(stretched, expected) << from.Width << " × " << from.Height << " to " << to.Width;
            }
        }
    }
    EXPECT_TRUE(StretchLanczos3({}, {3, 3}).isNull());
}

TEST(Resampling, KeepsTheCornersAndShadesBetweenThem) {
    QImage picture(2, 1, QImage::Format_RGB32);
    picture.setPixel(0, 0, 0xFF000000);
    picture.setPixel(1, 0, 0xFFFFFFFF);
    const QImage stretched = StretchLanczos3(picture, {9, 1});
    EXPECT_EQ(PixelOf(stretched, 0, 0), clBlack);
    EXPECT_EQ(PixelOf(stretched, 8, 0), clWhite);
    for (int x = 1; x < 9; ++x)
        EXPECT_GE(RedOf(PixelOf(stretched, x, 0)), RedOf(PixelOf(stretched, x - 1, 0))) << x;
}

TEST(Resampling, WorksOutOnlyWhatShows) {
    QImage picture(7, 5, QImage::Format_RGB32);
    for (int y = 0; y < 5; ++y)
        for (int x = 0; x < 7; ++x)
            picture.setPixel(x, y, qRgb(x * 40, y * 60, x * y * 10));
    for (const TSize size : {TSize{40, 30}, TSize{5, 4}}) {
        const TRect part{1, 2, size.Width - 1, size.Height};
        EXPECT_EQ(StretchLanczos3(picture, size, part), StretchLanczos3(picture, size).copy(part.ToQt()));
    }

    picture.fill(Qt::red);
    QImage sheet = Sheet(5, 4);
    TCanvas canvas(sheet);
    canvas.SetViewportOrigin({2, 1});
    DrawSmoothly(canvas, {-1, -9'000'000, 1'000'000'000, 2}, picture);
    EXPECT_EQ(Show(sheet), "\n.RRRR\n.RRRR\n.RRRR\n.....\n");
}

}  // namespace kwv

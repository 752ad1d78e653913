#include "imaging/gif/transparent_stretch.h"
#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

// Red, blue and black from left to right, with a red corner below.
TBitmap Flag(PixelFormat format) {
    TBitmap bitmap(3, 2, format);
    bitmap.Canvas().FillRect({0, 0, 1, 2}, clRed);
    bitmap.Canvas().FillRect({1, 0, 2, 2}, clBlue);
    bitmap.Canvas().FillRect({2, 0, 3, 2}, clBlack);
    return bitmap;
}

std::string Stretched(const TBitmap& bitmap, TColor transparent, const TRect& target, const TRect& part = {}) {
    QImage sheet = Sheet(6, 3);
    TCanvas canvas(sheet);
    TransparentStretchBitmap(canvas, bitmap, transparent, target, part);
    return Show(sheet);
}

}  // namespace

TEST(TransparentStretch, LeavesOneColorOut) {
    const TBitmap flag = Flag(PixelFormat::Bit24);
    EXPECT_EQ(Stretched(flag, clNone, {1, 0, 0, 0}), "\n.RBK..\n.RBK..\n......\n");
    EXPECT_EQ(Stretched(flag, clDefault, {1, 0, 1, 0}), "\n..BK..\n..BK..\n......\n");
    EXPECT_EQ(Stretched(flag, clBlue, {0, 0, 6, 3}), "\nRR..KK\nRR..KK\nRR..KK\n");
    EXPECT_EQ(Stretched(flag, clDefault, {0, 0, 4, 1}, {1, 0, 3, 1}), "\nBBKK..\n......\n......\n");

    TBitmap two_colors(2, 1, PixelFormat::Bit1);  // white
    two_colors.Canvas().SetPixel(0, 0, clBlack);
    QImage sheet = Sheet(2, 1);
    sheet.fill(Qt::red);
    TCanvas canvas(sheet);
    TransparentStretchBitmap(canvas, two_colors, clBlack, {});
    EXPECT_EQ(Show(sheet), "\nKR\n");
}

}  // namespace kwv

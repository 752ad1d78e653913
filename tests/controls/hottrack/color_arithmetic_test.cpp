#include "controls/hottrack/color_arithmetic.h"

#include <gtest/gtest.h>

namespace kwv {

using namespace hottrack;

TEST(ColorArithmetic, GoesToHueAndBack) {
    const struct {
        TColor color;
        Hsl hsl;
        // clang-format off
    } cases[] = {
        {clWhite, {0, 0, 240}},   {clBlack, {0, 0, 0}},        {clGray, {0, 0, 120}}, {clRed, {0, 240, 120}},
        {clLime, {80, 240, 120}}, {clBlue, {160, 240, 120}},   {clBtnFace, {0, 0, 226}},
        {Rgb(0xF0, 0x9B, 0x14), {25, 211, 122}},
    };
    // clang-format on
    for (const auto& one : cases)
        EXPECT_EQ(ColorToHsl240(one.color), one.hsl) << std::hex << one.color;

    EXPECT_EQ(Hsl240ToColor({0, 240, 120}), clRed);
    EXPECT_EQ(Hsl240ToColor({239, 240, 120}), clRed) << "the circle closes at 239";
    EXPECT_EQ(Hsl240ToColor({160, 240, 120}), Rgb(4, 0, 255)) << "hues come back slightly shifted";
    for (int hue = 0; hue <= 240; hue += 20)
        EXPECT_EQ(Hsl240ToColor({hue, 240, 240}), clWhite) << hue;
}

TEST(ColorArithmetic, Shades) {
    EXPECT_EQ(DarkenColor(clGray, 60), Rgb(64, 64, 64));
    EXPECT_EQ(DarkenColor(clRed, 200), clBlack);
    EXPECT_EQ(DarkenColor(clBtnFace, 20), Rgb(0xDB, 0xDB, 0xDB));
    EXPECT_EQ(LightenColor(clNavy, 240), clWhite);
    EXPECT_EQ(MixColors(clWhite, clBlack, 190), Rgb(190, 190, 190));
    EXPECT_EQ(MixColors(clRed, clBlue, 255), clRed);
    EXPECT_EQ(ComplementColor(clRed, 180), Hsl240ToColor({120, 240, 180}));
    EXPECT_EQ(ComplementColor(clBlue, 180), Hsl240ToColor({40, 240, 180}));
    EXPECT_TRUE(AreColorsTooClose(clGray, clGray));
    EXPECT_FALSE(AreColorsTooClose(clBlack, clWhite));
}

}  // namespace kwv

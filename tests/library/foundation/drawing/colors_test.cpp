// Mixed colours, colour schemes, gradients and grips.
#include "library/foundation/drawing/color_mixing.h"
#include "library/foundation/drawing/color_schemes.h"
#include "library/foundation/drawing/gradients.h"

#include "library/base/native_look.h"
#include "platform/base/scope.h"
#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

TEST(ColorMixing, ByWeights) {
    EXPECT_EQ(BlendColorsPercent(clWhite, clBlack, 20), Rgb(51, 51, 51));
    EXPECT_EQ(BlendColorsPercent(Rgb(255, 1, 0), Rgb(255, 2, 255), 50), Rgb(255, 2, 128));  // no component above 255
    EXPECT_EQ(ScaleColorPercent(Rgb(100, 255, 9), 90), Rgb(90, 229, 8));

    SystemColorTable colors = SystemColors();
    const SystemColorTable before = SetSystemColors(colors);
    const AtScopeEnd restore([&] { SetSystemColors(before); });
    const TColor light = GetLightSystemColor(-2, 30, 72);
    EXPECT_EQ(light, Rgb(179, 215, 244));
    colors[clBtnFace & 0xFF] = clBlack;
    SetSystemColors(colors);
    EXPECT_EQ(GetLightSystemColor(-2, 30, 72), ColorToRGB(clHighlight));
}

TEST(ColorSchemes, FollowTheNativeLook) {
    EXPECT_FALSE(Office11UsesThemeColors());
    EXPECT_EQ(Office11Color(Office11::HotBorder), ColorToRGB(clHighlight));

    auto before = SetVisualStyle(std::make_unique<RecordingStyle>());
    const AtScopeEnd restore([&] { SetVisualStyle(std::move(before)); });
    EXPECT_EQ(CurrentOffice11ColorScheme(), Office11ColorScheme::Blue);
    EXPECT_EQ(Office11Color(Office11::HotBorder), Rgb(0, 0, 128));
    SystemColorTable dark = SystemColors();
    std::swap(dark[clBtnText & 0xFF], dark[clBtnFace & 0xFF]);
    const SystemColorTable light = SetSystemColors(dark);
    EXPECT_EQ(CurrentOffice11ColorScheme(), Office11ColorScheme::None);
    SetSystemColors(light);
    const InScope olive(NativeColorSchemeName(), u"Homestead"_s);
    EXPECT_EQ(Office11Color(Office11::HotBorder), Rgb(63, 93, 56));
    NativeColorSchemeName() = u"another"_s;
    EXPECT_EQ(CurrentOffice11ColorScheme(), Office11ColorScheme::None);
}

TEST(Gradients, GoFromOneColorToTheOther) {
    QImage sheet = Sheet(10, 1);
    TCanvas canvas(sheet);
    FillRectWithGradient(canvas, {0, 0, 10, 1}, clBlack, clWhite, true);
    std::vector<int> levels;
    for (int x = 0; x < 10; ++x)
        levels.push_back(RedOf(canvas.Pixel(x, 0)));
    EXPECT_EQ(levels, (std::vector{0, 28, 57, 85, 113, 142, 170, 198, 227, 255}));
}

TEST(Gradients, GripsAreRowsOfDots) {
    QImage sheet = Sheet(16, 12);
    TCanvas canvas(sheet);
    DrawOffice11SizeGrip(canvas, {0, 0, 12, 12}, clBlack, clRed);
    DrawOffice11GripDots(canvas, {13, 0, 16, 9}, true, clBlack, clRed);
    EXPECT_EQ(Show(sheet), R"(
................
........KK...KK.
........KKR..KKR
.........RR...RR
................
....KK..KK...KK.
....KKR.KKR..KKR
.....RR..RR...RR
................
KK..KK..KK......
KKR.KKR.KKR.....
.RR..RR..RR.....
)");
}

}  // namespace kwv

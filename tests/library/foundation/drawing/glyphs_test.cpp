// Glyphs in their six ways to be drawn, on a button face.
#include "library/foundation/drawing/glyphs.h"

#include "library/foundation/drawing/pixel_transforms.h"
#include "platform/drawing/pixels.h"
#include "tests/platform/drawing/sheet.h"

#include <gtest/gtest.h>

namespace kwv {

namespace {

// Red, 3 × 3, with a black pixel in the middle; the bottom row has the colour that doesn't show.
TBitmap Glyph() {
    TBitmap glyph(4, 4, PixelFormat::Bit24);
    glyph.Canvas().FillRect({0, 0, 4, 4}, clFuchsia);
    glyph.Canvas().FillRect({0, 0, 3, 3}, clRed);
    glyph.Canvas().SetPixel(1, 1, clBlack);
    return glyph;
}

std::string Drawn(GlyphDrawMode mode, const GlyphOptions& options = {}) {
    QImage sheet = Sheet(7, 6);
    TCanvas canvas(sheet);
    canvas.FillRect({0, 0, 7, 6}, clBtnFace);
    DrawGlyphOrImage(canvas, {1, 1, 5, 5}, Glyph(), mode, options);
    const auto mixed = [](int red, int green, int blue) { return Rgb(red, green, blue); };
    return Letters(sheet, {{ColorToRGB(clBtnFace), '.'},
                           {clRed, 'R'},
                           {clBlack, 'K'},
                           {clWhite, 'H'},
                           {ColorToRGB(clBtnShadow), 'S'},
                           {clFuchsia, 'F'},
                           {mixed(85, 85, 85), 'g'},
                           {mixed(255, 77, 77), 'r'},
                           {mixed(77, 77, 77), 'k'}});
}

}  // namespace

TEST(Glyphs, ChangePixelByPixel) {
    using enum PixelTransform;
    const struct {
        QRgb Pixel;
        PixelTransform Transform;
        QRgb Result;
    } cases[] = {
        {qRgba(255, 0, 0, 255), Fade, qRgba(255, 77, 77, 255)},
        {qRgba(100, 50, 0, 128), Fade, qRgba(78, 39, 0, 100)},
        {qRgba(255, 0, 0, 255), Grey, qRgba(76, 76, 76, 255)},
        {qRgba(255, 0, 0, 255), AverageGrey, qRgba(85, 85, 85, 255)},
        {qRgba(0, 255, 0, 255), LuminanceGrey, qRgba(182, 182, 182, 255)},
        {qRgba(0, 0, 0, 255), Disable, qRgba(149, 149, 149, 255)},
        {qRgba(0, 0, 0, 0), Disable, qRgba(0, 0, 0, 0)},
    };
    for (const auto& test : cases) {
        QImage picture(1, 1, QImage::Format_ARGB32_Premultiplied);
        PixelRow(picture, 0)[0] = test.Pixel;
        TransformPixels(picture, test.Transform);
        EXPECT_EQ(PixelRow(picture, 0)[0], test.Result) << std::hex << test.Pixel;
    }
    EXPECT_EQ(BlendPixel(qRgba(128, 0, 0, 128), qRgba(0, 0, 255, 255)), qRgba(128, 0, 127, 255));
}

TEST(Glyphs, AreDrawnInTheirMode) {
    EXPECT_EQ(Drawn(GlyphDrawMode::Normal), R"(
.......
.RRR...
.RKR...
.RRR...
.......
.......
)");
    EXPECT_EQ(Drawn(GlyphDrawMode::Grey), R"(
.......
.ggg...
.gKg...
.ggg...
.......
.......
)");
    EXPECT_EQ(Drawn(GlyphDrawMode::Light), R"(
.......
.rrr...
.rkr...
.rrr...
.......
.......
)");
    EXPECT_EQ(Drawn(GlyphDrawMode::Shadowed), R"(
RRR....
RKR....
RRRSS..
..SSS..
..SSS..
.......
)");
    GlyphOptions options;
    options.LeaveOutOwnColor = false;
    options.TransparentColor = clBlack;
    EXPECT_EQ(Drawn(GlyphDrawMode::Normal, options), R"(
.......
.RRRF..
.R.RF..
.RRRF..
.FFFF..
.......
)");
}

TEST(Glyphs, OfAnImageListMayShowNothingAtAll) {
    const auto images = MakeOwned<TCustomImageList>();
    images->SetSize(4, 4);
    images->AddMasked(Glyph(), clFuchsia);
    images->AddMasked(TBitmap(4, 4), clWhite);
    QImage sheet = Sheet(9, 5);
    TCanvas canvas(sheet);
    canvas.FillRect({0, 0, 9, 5}, clBtnFace);
    DrawGlyphOrImage(canvas, {0, 0, 4, 4}, *images, 0);
    DrawGlyphOrImage(canvas, {5, 0, 9, 4}, *images, 1, GlyphDrawMode::Disabled);
    DrawGlyphOrImage(canvas, {5, 0, 9, 4}, *images, 2);
    EXPECT_EQ(Show(sheet), R"(
RRRFFFFFF
RKRFFFFFF
RRRFFFFFF
FFFFFFFFF
FFFFFFFFF
)");
}

}  // namespace kwv
